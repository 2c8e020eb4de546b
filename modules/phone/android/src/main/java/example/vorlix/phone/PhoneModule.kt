package example.vorlix.phone

import android.content.Context
import android.net.Uri
import android.os.Build
import android.provider.OpenableColumns
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** The few questions to the phone that no library asks. */
class PhoneModule : Module() {
  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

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
  }
}
