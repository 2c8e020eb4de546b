package example.vorlix.phone

import com.facebook.react.modules.network.OkHttpClientProvider
import java.io.IOException
import java.util.concurrent.TimeUnit
import okhttp3.Call
import okhttp3.ConnectionPool
import okhttp3.EventListener
import okhttp3.MediaType
import okhttp3.OkHttpClient
import okhttp3.Protocol
import okhttp3.RequestBody
import okio.BufferedSink

private val READING = setOf("GET", "HEAD")
private val LONG_WAIT_NS = TimeUnit.SECONDS.toNanos(5)

/** The open connections that no request uses now. */
private val connections = ConnectionPool()

/** Makes the next requests open connections of their own. The kept ones may be dead without a sign. */
internal fun closeKeptConnections() = connections.evictAll()

/**
 * Creates the client for all requests of the application. The application itself gives up a request after a silence.
 *
 * When a reused connection breaks, as between Wi-Fi and mobile data, the client would send the request again. The
 * service may have received the first one, and a letter would be sent twice.
 */
internal fun createHttpClient(): OkHttpClient =
  OkHttpClientProvider.createClientBuilder()
    // With HTTP/2 all requests share one connection, which stays open when a request is given up. After a tunnel they
    // would wait in vain for a quarter of an hour.
    .protocols(listOf(Protocol.HTTP_1_1))
    .connectionPool(connections)
    .eventListenerFactory(Silence)
    // In time to try the next address of the host.
    .connectTimeout(10, TimeUnit.SECONDS)
    // An upload may last as long as it moves, and the service may then think about it.
    .writeTimeout(1, TimeUnit.MINUTES)
    .readTimeout(3, TimeUnit.MINUTES)
    .addInterceptor { chain ->
      val request = chain.request()
      val isReading = request.method in READING
      chain.proceed(if (isReading) request else request.newBuilder().method(request.method, SentOnce(request.body)).build())
    }
    .build()

/** Where one connection has fallen silent, the kept ones have probably died, too. */
private class Silence : EventListener() {
  private val begin = System.nanoTime()

  override fun callFailed(call: Call, ioe: IOException) {
    if (System.nanoTime() - begin > LONG_WAIT_NS) closeKeptConnections()
  }

  companion object : EventListener.Factory {
    override fun create(call: Call): EventListener = Silence()
  }
}

/** The client doesn't repeat a request whose body is "one-shot". */
private class SentOnce(private val body: RequestBody?) : RequestBody() {
  override fun isOneShot() = true
  override fun contentType(): MediaType? = body?.contentType()
  override fun contentLength(): Long = body?.contentLength() ?: 0
  override fun writeTo(sink: BufferedSink) {
    body?.writeTo(sink)
  }
}
