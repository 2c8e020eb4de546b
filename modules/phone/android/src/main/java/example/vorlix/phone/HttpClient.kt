package example.vorlix.phone

import com.facebook.react.modules.network.OkHttpClientProvider
import okhttp3.MediaType
import okhttp3.OkHttpClient
import okhttp3.RequestBody
import okio.BufferedSink

private val READING = setOf("GET", "HEAD")

/**
 * Creates the client for all requests of the application. When a reused connection breaks, as between Wi-Fi and mobile
 * data, the client would send the request again. The service may have received the first one, and a letter would be
 * sent twice.
 */
internal fun createHttpClient(): OkHttpClient =
  OkHttpClientProvider.createClientBuilder()
    .addInterceptor { chain ->
      val request = chain.request()
      val isReading = request.method in READING
      chain.proceed(if (isReading) request else request.newBuilder().method(request.method, SentOnce(request.body)).build())
    }
    .build()

/** The client doesn't repeat a request whose body is "one-shot". */
private class SentOnce(private val body: RequestBody?) : RequestBody() {
  override fun isOneShot() = true
  override fun contentType(): MediaType? = body?.contentType()
  override fun contentLength(): Long = body?.contentLength() ?: 0
  override fun writeTo(sink: BufferedSink) {
    body?.writeTo(sink)
  }
}
