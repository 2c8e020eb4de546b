package example.vorlix.phone

import android.content.Context
import android.content.Intent
import android.net.Uri
import android.os.Build
import android.provider.DocumentsContract
import android.provider.OpenableColumns
import expo.modules.kotlin.Promise
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.functions.Coroutine
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.io.File
import java.io.IOException
import kotlinx.coroutines.Dispatchers
import kotlinx.coroutines.withContext

private const val CHOOSE_DOCUMENT = 4601

/** The few questions to the phone that no library asks, or whose answer none understands. */
class PhoneModule : Module() {
  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

  private var choice: Promise? = null
  private var newestIntent: Intent? = null

  override fun definition() = ModuleDefinition {
    Name("VorlixPhone")

    // What the application that lends a file calls it: a label, which may hold anything.
    AsyncFunction("getDisplayName") { address: String ->
      val columns = arrayOf(OpenableColumns.DISPLAY_NAME)
      val name = context.contentResolver.query(Uri.parse(address), columns, null, null, null)?.use { cursor ->
        if (cursor.moveToFirst()) cursor.getString(0) else null
      }
      return@AsyncFunction name ?: ""
    }

    AsyncFunction("canInstallPackages") {
      return@AsyncFunction Build.VERSION.SDK_INT < Build.VERSION_CODES.O ||
        context.packageManager.canRequestPackageInstalls()
    }

    AsyncFunction("chooseDocument") { name: String, mimeType: String, promise: Promise ->
      val wish = Intent(Intent.ACTION_CREATE_DOCUMENT)
        .addCategory(Intent.CATEGORY_OPENABLE)
        .setType(mimeType)
        .putExtra(Intent.EXTRA_TITLE, name)
      appContext.throwingActivity.startActivityForResult(wish, CHOOSE_DOCUMENT)
      choice?.resolve(null)
      choice = promise
    }

    OnActivityResult { _, (requestCode, _, answer) ->
      if (requestCode != CHOOSE_DOCUMENT) return@OnActivityResult
      choice?.resolve(answer?.data?.toString())
      choice = null
    }

    OnNewIntent { newestIntent = it }

    // All that the system's own notification carried, when a press on it has opened the application. On the main queue:
    // by then the intent that brought it is known here as well.
    AsyncFunction("getPressedMessage") {
      val extras = (newestIntent ?: appContext.currentActivity?.intent)?.extras
      val texts = mutableMapOf<String, String>()
      for (name in extras?.keySet().orEmpty()) extras?.getString(name)?.let { texts[name] = it }
      return@AsyncFunction texts
    }.runOnQueue(Queues.MAIN)

    AsyncFunction("fillDocument") Coroutine { address: String, path: String ->
      withContext(Dispatchers.IO) { fill(Uri.parse(address), File(path)) }
    }
  }

  private fun fill(document: Uri, file: File) {
    val resolver = context.contentResolver
    try {
      // Emptied first: an old document that was chosen may be longer than the file.
      val target = resolver.openOutputStream(document, "wt") ?: throw IOException("The document can't be written")
      target.use { file.inputStream().use { source -> source.copyTo(it) } }
    } catch (failure: Exception) {
      // The system has made it already, and half a file would pass for the whole one.
      runCatching { DocumentsContract.deleteDocument(resolver, document) }
      throw failure
    }
  }
}
