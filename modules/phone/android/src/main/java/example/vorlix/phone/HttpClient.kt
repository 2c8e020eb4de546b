package example.vorlix.phone

import com.facebook.react.modules.network.OkHttpClientProvider
import okhttp3.MediaType
import okhttp3.OkHttpClient
import okhttp3.RequestBody
import okio.BufferedSink

private val READING = setOf("GET", "HEAD")

/**
 * The client of every request that the application makes. When a connection breaks that was used before, as it does between
 * Wi-Fi and mobile data, the client sends the request once more. The service may have received the first one, and a letter
 * would go out twice.
 */
internal fun createHttpClient(): OkHttpClient =
  OkHttpClientProvider.createClientBuilder()
    .addInterceptor { chain ->
      val request = chain.request()
      val isReading = request.method in READING
      chain.proceed(if (isReading) request else request.newBuilder().method(request.method, SentOnce(request.body)).build())
    }
    .build()

/** The client repeats no request whose body says that it can be sent only once. */
private class SentOnce(private val body: RequestBody?) : RequestBody() {
  override fun isOneShot() = true
  override fun contentType(): MediaType? = body?.contentType()
  override fun contentLength(): Long = body?.contentLength() ?: 0
  override fun writeTo(sink: BufferedSink) {
    body?.writeTo(sink)
  }
}
