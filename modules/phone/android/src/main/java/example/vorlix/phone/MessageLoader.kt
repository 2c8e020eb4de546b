package example.vorlix.phone

import android.content.Context
import android.os.Handler
import android.os.Looper
import com.facebook.react.ReactApplication
import expo.modules.apploader.HeadlessAppLoader
import expo.modules.core.interfaces.Consumer
import expo.modules.core.interfaces.DoNotStrip

/**
 * Starts the application's code for a push message that arrives while the application is closed. Expo's own loader ends
 * that code two seconds after the message was shown. If the user has tapped the notification meanwhile, the open
 * application gets no more messages. With this loader the code runs until Android ends the process. It also serves the
 * screens, and the next message.
 */
class MessageLoader @DoNotStrip constructor() : HeadlessAppLoader {
  override fun loadApp(
    context: Context,
    params: HeadlessAppLoader.Params?,
    alreadyRunning: Runnable?,
    callback: Consumer<Boolean>?
  ) {
    val application = context.applicationContext as ReactApplication
    Handler(Looper.getMainLooper()).post { application.reactHost?.start() }
    callback?.apply(true)
  }

  /** False: nothing was ended, so the task manager stays registered. */
  override fun invalidateApp(appScopeKey: String?) = false

  /** False: a task manager that was started for a message can also serve the screens. */
  override fun isRunning(appScopeKey: String?) = false
}
