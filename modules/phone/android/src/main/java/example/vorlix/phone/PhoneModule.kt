package example.vorlix.phone

import android.app.Activity
import android.content.ClipData
import android.content.ClipDescription
import android.content.ClipboardManager
import android.content.Context
import android.content.Intent
import android.net.Uri
import android.os.Build
import android.os.PersistableBundle
import android.view.WindowManager.LayoutParams.FLAG_SECURE
import expo.modules.kotlin.Promise
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.functions.Coroutine
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.io.File
import kotlinx.coroutines.Dispatchers
import kotlinx.coroutines.withContext

/** Functions of Android that no library offers, or that the libraries get wrong. */
class PhoneModule : Module() {
  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

  private var newestIntent: Intent? = null
  private var isPictureHidden = false

  override fun definition() = ModuleDefinition {
    Name("VorlixPhone")

    AsyncFunction("takeLentFile") Coroutine { address: String, path: String, largest: Long, patience: Long ->
      context.contentResolver.takeLentFile(Uri.parse(address), File(path), largest, patience)
    }

    AsyncFunction("canInstallPackages") {
      return@AsyncFunction Build.VERSION.SDK_INT < Build.VERSION_CODES.O ||
        context.packageManager.canRequestPackageInstalls()
    }

    AsyncFunction("saveAs") { name: String, path: String, promise: Promise ->
      SaveActivity.open(appContext.throwingActivity, name, path, promise)
    }

    OnNewIntent { newestIntent = it }

    // The data of the system's notification that the user pressed to open the application. Runs on the main queue, so
    // that the intent with the data has arrived.
    AsyncFunction("getPressedMessage") {
      val extras = (newestIntent ?: appContext.currentActivity?.intent)?.extras
      val texts = mutableMapOf<String, String>()
      for (name in extras?.keySet().orEmpty()) extras?.getString(name)?.let { texts[name] = it }
      return@AsyncFunction texts
    }.runOnQueue(Queues.MAIN)

    // From Android 10 on, as the next one.
    AsyncFunction("writeIntoDownloads") Coroutine { name: String, text: String ->
      withContext(Dispatchers.IO) { context.contentResolver.writeIntoDownloads(name, text.byteInputStream()) }
    }

    AsyncFunction("copyIntoDownloads") Coroutine { name: String, path: String ->
      withContext(Dispatchers.IO) { context.contentResolver.writeIntoDownloads(name, File(path).inputStream()) }
    }

    AsyncFunction("getTypeByName") { name: String -> getTypeByName(name) }

    // Android shows a preview of copied text, and keyboards store it, unless it is marked as sensitive.
    AsyncFunction("copySecret") { text: String ->
      val clip = ClipData.newPlainText(null, text)
      clip.description.extras = PersistableBundle().apply { putBoolean(ClipDescription.EXTRA_IS_SENSITIVE, true) }
      (context.getSystemService(Context.CLIPBOARD_SERVICE) as ClipboardManager).setPrimaryClip(clip)
    }

    AsyncFunction("closeKeptConnections") { closeKeptConnections() }

    AsyncFunction("hideInRecentApplications") { isHidden: Boolean ->
      isPictureHidden = isHidden
      appContext.currentActivity?.let { hidePicture(it, isAway = false) }
    }.runOnQueue(Queues.MAIN)

    // A new activity doesn't inherit the flag.
    OnActivityEntersForeground { appContext.currentActivity?.let { hidePicture(it, isAway = false) } }
    OnActivityEntersBackground { appContext.currentActivity?.let { hidePicture(it, isAway = true) } }
  }

  /** The list of recent applications shows a picture of the last screen, also to a person without the PIN. */
  private fun hidePicture(activity: Activity, isAway: Boolean) {
    when {
      Build.VERSION.SDK_INT >= Build.VERSION_CODES.TIRAMISU -> activity.setRecentsScreenshotEnabled(!isPictureHidden)
      // Set only in the background, because the flag also forbids screenshots.
      isPictureHidden && isAway -> activity.window.addFlags(FLAG_SECURE)
      else -> activity.window.clearFlags(FLAG_SECURE)
    }
  }
}
