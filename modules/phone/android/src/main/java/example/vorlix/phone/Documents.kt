package example.vorlix.phone

import android.content.ContentResolver
import android.content.ContentValues
import android.net.Uri
import android.provider.DocumentsContract
import android.provider.MediaStore
import android.webkit.MimeTypeMap
import java.io.File
import java.io.IOException
import java.io.InputStream

/**
 * The type by which the system keeps the name of a new file as it is. For any other type, such as the one that the
 * sender of "data.csv" has stated, it may add an extension: "data.csv.xls".
 */
internal fun getTypeByName(name: String): String {
  val extension = name.substringAfterLast('.', "").lowercase()
  return MimeTypeMap.getSingleton().getMimeTypeFromExtension(extension) ?: "application/octet-stream"
}

/** Copies the file into the document that the user chose. It is new and empty, or an old one that gets replaced. */
internal fun ContentResolver.fillDocument(document: Uri, file: File) {
  val isNew = runCatching { readLabel(document).size == 0L }.getOrDefault(false)
  try {
    // Opened before the document is emptied: if the file can't be read, an old document stays.
    file.inputStream().use { source ->
      // "t" empties the document first: the old content may be longer than the file.
      val target = openOutputStream(document, "wt") ?: throw IOException("The document can't be written")
      target.use { source.copyTo(it) }
    }
  } catch (failure: Exception) {
    // The system has already created the document. With half of the file in it, the user would take it for complete.
    if (isNew) runCatching { DocumentsContract.deleteDocument(this, document) }
    throw failure
  }
}

/**
 * Returns the name that the file got: when the name is taken, the system adds a number. After a failure no file is left.
 */
internal fun ContentResolver.writeIntoDownloads(name: String, content: InputStream): String = content.use { source ->
  val about = ContentValues()
  about.put(MediaStore.MediaColumns.DISPLAY_NAME, name)
  about.put(MediaStore.MediaColumns.MIME_TYPE, getTypeByName(name))
  val file = insert(MediaStore.Downloads.EXTERNAL_CONTENT_URI, about) ?: throw IOException("Downloads takes no file")
  try {
    val target = openOutputStream(file) ?: throw IOException("The file can't be written")
    target.use { source.copyTo(it) }
  } catch (failure: Exception) {
    runCatching { delete(file, null, null) }
    throw failure
  }
  readLabel(file).name ?: name
}
