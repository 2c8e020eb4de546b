package example.vorlix.phone

import android.content.ContentResolver
import android.content.ContentValues
import android.net.Uri
import android.provider.DocumentsContract
import android.provider.MediaStore
import java.io.File
import java.io.IOException

/** Copies the file into the document that the user chose: a new, empty one or an old one. */
internal fun ContentResolver.fillDocument(document: Uri, file: File) {
  val isNew = runCatching { readLabel(document).size == 0L }.getOrDefault(false)
  try {
    // Opened first: a file that can't be read must not cost an old document.
    file.inputStream().use { source ->
      // Emptied, because the old one may be longer than the file.
      val target = openOutputStream(document, "wt") ?: throw IOException("The document can't be written")
      target.use { source.copyTo(it) }
    }
  } catch (failure: Exception) {
    // The system has made it already, and half a file would pass for the whole one.
    if (isNew) runCatching { DocumentsContract.deleteDocument(this, document) }
    throw failure
  }
}

/** Answers the name that the file got: the system counts on where one of that name is there. */
internal fun ContentResolver.writeIntoDownloads(name: String, text: String): String {
  val about = ContentValues()
  about.put(MediaStore.MediaColumns.DISPLAY_NAME, name)
  about.put(MediaStore.MediaColumns.MIME_TYPE, "text/plain")
  val file = insert(MediaStore.Downloads.EXTERNAL_CONTENT_URI, about) ?: throw IOException("Downloads takes no file")
  try {
    val target = openOutputStream(file) ?: throw IOException("The file can't be written")
    target.use { it.write(text.toByteArray()) }
  } catch (failure: Exception) {
    runCatching { delete(file, null, null) }
    throw failure
  }
  return readLabel(file).name ?: name
}
