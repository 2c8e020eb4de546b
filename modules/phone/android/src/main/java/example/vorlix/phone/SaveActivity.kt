package example.vorlix.phone

import android.app.Activity
import android.content.ActivityNotFoundException
import android.content.Context
import android.content.Intent
import android.os.Bundle
import android.view.WindowManager.LayoutParams.FLAG_SECURE
import android.widget.Toast
import expo.modules.kotlin.Promise
import java.io.File
import java.util.UUID
import java.util.concurrent.ConcurrentHashMap
import kotlin.concurrent.thread

private const val NAME = "name"
private const val PATH = "path"
private const val ASKER = "asker"

/**
 * Lets the user choose a place for a file, and copies the file there. Android may end the application while the user
 * chooses. It then creates this activity again, with the same intent, and gives it the user's answer.
 */
class SaveActivity : Activity() {
  /** False in an activity that was created again, until it gets the user's answer. */
  private var hasBegun = false
  private var isCopying = false

  override fun onCreate(savedInstanceState: Bundle?) {
    super.onCreate(savedInstanceState)
    // The activity is transparent: the list of recent applications would show the mail behind it.
    window.addFlags(FLAG_SECURE)
    if (savedInstanceState == null) ask()
  }

  private fun ask() {
    hasBegun = true
    val name = intent.getStringExtra(NAME).orEmpty()
    val wish = Intent(Intent.ACTION_CREATE_DOCUMENT)
      .addCategory(Intent.CATEGORY_OPENABLE)
      .setType(getTypeByName(name))
      .putExtra(Intent.EXTRA_TITLE, name)
    try {
      startActivityForResult(wish, 0)
    } catch (failure: ActivityNotFoundException) {
      end(Result.failure(failure))
    }
  }

  override fun onActivityResult(requestCode: Int, resultCode: Int, data: Intent?) {
    hasBegun = true
    val document = data?.data ?: return end(Result.success(false))
    isCopying = true
    // The permission to write the document ends with this activity, so it stays until the copy is complete.
    thread {
      val copy = runCatching { contentResolver.fillDocument(document, File(intent.getStringExtra(PATH).orEmpty())) }
      runOnUiThread { end(copy.map { true }) }
    }
  }

  /** The user's answer arrives before this. Without one, Android has ended the application during the copy. */
  override fun onResume() {
    super.onResume()
    if (!hasBegun) finish()
  }

  /** Opening the application by its icon closes this activity, and the chooser above it. */
  override fun onDestroy() {
    if (isFinishing && !isCopying) takeAsker()?.resolve(false)
    super.onDestroy()
  }

  private fun takeAsker(): Promise? = askers.remove(intent.getStringExtra(ASKER).orEmpty())

  private fun end(outcome: Result<Boolean>) {
    val asker = takeAsker()
    outcome.fold(
      onSuccess = { isSaved ->
        if (asker != null) asker.resolve(isSaved) else if (isSaved) show("File saved")
      },
      onFailure = { failure ->
        if (asker != null) asker.reject("ERR_SAVE", failure.message, failure)
        else show("Couldn't save the file. Please try again.")
      }
    )
    finish()
  }

  /** Android has ended the application since the user was asked: nobody else can tell the outcome. */
  private fun show(text: String) = Toast.makeText(applicationContext, text, Toast.LENGTH_LONG).show()

  companion object {
    private val askers = ConcurrentHashMap<String, Promise>()

    /** Resolves to false when the user cancels. */
    fun open(context: Context, name: String, path: String, asker: Promise) {
      val id = UUID.randomUUID().toString()
      askers[id] = asker
      val opening = Intent(context, SaveActivity::class.java)
      context.startActivity(opening.putExtra(NAME, name).putExtra(PATH, path).putExtra(ASKER, id))
    }
  }
}
