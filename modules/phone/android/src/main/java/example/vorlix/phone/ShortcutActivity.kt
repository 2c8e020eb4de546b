package example.vorlix.phone

import android.app.Activity
import android.content.Intent
import android.os.Bundle

/**
 * Opens the application for the launcher's shortcuts. Android closes all screens of the task in which a shortcut opens,
 * and with them a letter that is being written. So this activity has a task of its own.
 */
class ShortcutActivity : Activity() {
  override fun onCreate(savedInstanceState: Bundle?) {
    super.onCreate(savedInstanceState)
    val opening = Intent(Intent.ACTION_VIEW, intent.data).setPackage(packageName)
    startActivity(opening.addFlags(Intent.FLAG_ACTIVITY_NEW_TASK))
    finish()
  }
}
