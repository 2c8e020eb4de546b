package example.vorlix.phone

import android.content.Context
import android.os.Handler
import android.os.Looper
import com.facebook.react.ReactApplication
import expo.modules.apploader.HeadlessAppLoader
import expo.modules.core.interfaces.Consumer
import expo.modules.core.interfaces.DoNotStrip

/**
 * Starts the application's code for a message that arrives while the application is closed. Expo's own loader ends that code
 * two seconds after the message was shown. Where somebody has tapped the notification by then, it cuts off the open application
 * from all later messages instead. Here the code runs on until Android ends the process: whoever opens the application finds
 * it loaded, and the next message finds it listening.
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

  /** False: nothing was ended, and the task manager stays known. */
  override fun invalidateApp(appScopeKey: String?) = false

  /** False: a task manager that was started for a message serves the screens as well. */
  override fun isRunning(appScopeKey: String?) = false
}
