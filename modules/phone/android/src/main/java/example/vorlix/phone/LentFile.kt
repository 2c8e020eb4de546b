package example.vorlix.phone

import android.content.ContentResolver
import android.net.Uri
import android.os.CancellationSignal
import android.provider.OpenableColumns
import java.io.File
import java.io.IOException
import java.io.InputStream
import java.io.OutputStream
import kotlin.concurrent.thread
import kotlinx.coroutines.CompletableDeferred
import kotlinx.coroutines.completeWith
import kotlinx.coroutines.withTimeoutOrNull

/**
 * Name and size of a file as the other application tells them. The name may hold any characters. Either may be missing.
 */
internal class FileLabel(val name: String?, val size: Long?)

internal fun ContentResolver.readLabel(address: Uri, stop: CancellationSignal? = null): FileLabel {
  val columns = arrayOf(OpenableColumns.DISPLAY_NAME, OpenableColumns.SIZE)
  return query(address, columns, null, null, null, stop)?.use { cursor ->
    val find = { column: String -> cursor.getColumnIndex(column).takeIf { it >= 0 && !cursor.isNull(it) } }
    if (!cursor.moveToFirst()) return@use null
    FileLabel(find(OpenableColumns.DISPLAY_NAME)?.let(cursor::getString), find(OpenableColumns.SIZE)?.let(cursor::getLong))
  } ?: FileLabel(null, null)
}

/**
 * Copies a file of another application and returns its name and size. A file above the largest size is not copied. The
 * other application may answer late or never, and a thread that waits for it can't be interrupted. So each file gets
 * its own thread.
 */
internal suspend fun ContentResolver.takeLentFile(
  address: Uri,
  target: File,
  largest: Long,
  patience: Long
): Map<String, Any> {
  val stop = CancellationSignal()
  val taken = CompletableDeferred<Map<String, Any>>()
  thread {
    taken.completeWith(runCatching {
      val label = readLabel(address, stop)
      val size = label.size?.takeIf { it > largest } ?: copy(address, target, largest, stop)
      mapOf("name" to label.name.orEmpty(), "size" to size)
    })
  }
  try {
    return withTimeoutOrNull(patience) { taken.await() } ?: throw IOException("The file did not arrive in time")
  } finally {
    stop.cancel()
  }
}

private fun ContentResolver.copy(address: Uri, target: File, largest: Long, stop: CancellationSignal): Long {
  val source = openAssetFileDescriptor(address, "r", stop)?.createInputStream() ?: throw IOException("No such file")
  try {
    val size = source.use { target.outputStream().use { pass(source, it, largest, stop) } }
    if (size > largest) target.delete()
    return size
  } catch (failure: Exception) {
    target.delete()
    throw failure
  }
}

/** Copies, but stops above the largest size. */
private fun pass(source: InputStream, target: OutputStream, largest: Long, stop: CancellationSignal): Long {
  val part = ByteArray(64 * 1024)
  var size = 0L
  while (size <= largest) {
    val length = source.read(part)
    stop.throwIfCanceled()
    if (length < 0) break
    target.write(part, 0, length)
    size += length
  }
  return size
}
