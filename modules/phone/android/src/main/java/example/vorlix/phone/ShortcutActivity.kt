package example.vorlix.phone

import android.app.Activity
import android.content.Intent
import android.os.Bundle

/**
 * Stands between the launcher's shortcuts and the application. Android ends every screen of the task in which a shortcut
 * opens something, and a letter that is being written must stay: so that task is one of its own.
 */
class ShortcutActivity : Activity() {
  override fun onCreate(savedInstanceState: Bundle?) {
    super.onCreate(savedInstanceState)
    val opening = Intent(Intent.ACTION_VIEW, intent.data).setPackage(packageName)
    startActivity(opening.addFlags(Intent.FLAG_ACTIVITY_NEW_TASK))
    finish()
  }
}
