/*
 * Writes ZIP, workbook and tar.gz files byte by byte, each exactly as long as asked. Both formats
 * allow a comment that readers skip, so the real content is built first and the comment takes up
 * the bytes that are left. A size too small for the content makes the comment's length negative,
 * and Buffer.alloc throws.
 */
import { crc32, deflateRawSync } from 'node:zlib';

function zipEntry(name: string, content: Buffer, offset: number): { local: Buffer; central: Buffer } {
  // The 26 bytes that the local and the central header have in common. The method stays 0, which
  // means stored, so both size fields hold the same length.
  const common = Buffer.alloc(26);
  common.writeUInt16LE(20, 0);
  // The date 1 January 1980, the earliest that ZIP can express; a zero would be no valid day.
  common.writeUInt16LE(0x21, 8);
  common.writeUInt32LE(crc32(content), 10);
  common.writeUInt32LE(content.length, 14);
  common.writeUInt32LE(content.length, 18);
  // Counts characters, while the header needs bytes. The two agree only for ASCII names.
  common.writeUInt16LE(name.length, 22);
  const tail = Buffer.alloc(14);
  tail.writeUInt32LE(offset, 10);
  const path = Buffer.from(name);
  // The central header has one more field, the version that made it, so those two bytes are
  // written along with its signature.
  return {
    local: Buffer.concat([Buffer.from('PK\x03\x04'), common, path, content]),
    central: Buffer.concat([Buffer.from('PK\x01\x02\x14\0'), common, tail, path]),
  };
}

/** A ZIP archive of exactly `size` bytes, padded by its comment. */
function zip(files: Record<string, string>, size: number): Buffer {
  // Where the next local header starts. Each entry needs the value before its own length is added;
  // after the last one it is the start of the central directory.
  let offset = 0;
  const entries = Object.entries(files).map(([name, content]) => {
    const entry = zipEntry(name, Buffer.from(content), offset);
    offset += entry.local.length;
    return entry;
  });
  const central = Buffer.concat(entries.map((entry) => entry.central));
  const end = Buffer.alloc(22);
  end.write('PK\x05\x06', 'latin1');
  end.writeUInt16LE(entries.length, 8);
  end.writeUInt16LE(entries.length, 10);
  end.writeUInt32LE(central.length, 12);
  end.writeUInt32LE(offset, 16);
  // The length field has 16 bits, so the padding can be at most 65535 bytes; beyond that the write
  // below throws.
  const comment = Buffer.alloc(size - offset - central.length - end.length, ' ');
  end.writeUInt16LE(comment.length, 20);
  return Buffer.concat([...entries.map((entry) => entry.local), central, end, comment]);
}

const XML = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
const PACKAGE = 'http://schemas.openxmlformats.org/package/2006';
const OFFICE = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
const SHEETS = 'http://schemas.openxmlformats.org/spreadsheetml/2006/main';
const SHEET_TYPES = 'application/vnd.openxmlformats-officedocument.spreadsheetml';

/** A workbook with one sheet of names and amounts. */
export function makeWorkbook(rows: [string, number][], size: number): Buffer {
  // Names go into the XML unescaped, so they must hold no < or &. Inline strings save a separate
  // table of shared strings.
  const cells = rows.map(
    ([name, amount]) => `<row><c t="inlineStr"><is><t>${name}</t></is></c><c><v>${amount}</v></c></row>`,
  );
  // A relationship's target is relative to the folder of the part it belongs to, so sheet1.xml
  // means xl/sheet1.xml.
  return zip(
    {
      '[Content_Types].xml': `${XML}<Types xmlns="${PACKAGE}/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/xl/workbook.xml" ContentType="${SHEET_TYPES}.sheet.main+xml"/><Override PartName="/xl/sheet1.xml" ContentType="${SHEET_TYPES}.worksheet+xml"/></Types>`,
      '_rels/.rels': `${XML}<Relationships xmlns="${PACKAGE}/relationships"><Relationship Id="r1" Type="${OFFICE}/officeDocument" Target="xl/workbook.xml"/></Relationships>`,
      'xl/workbook.xml': `${XML}<workbook xmlns="${SHEETS}" xmlns:r="${OFFICE}"><sheets><sheet name="Budget" sheetId="1" r:id="r1"/></sheets></workbook>`,
      'xl/_rels/workbook.xml.rels': `${XML}<Relationships xmlns="${PACKAGE}/relationships"><Relationship Id="r1" Type="${OFFICE}/worksheet" Target="sheet1.xml"/></Relationships>`,
      'xl/sheet1.xml': `${XML}<worksheet xmlns="${SHEETS}"><sheetData>${cells.join('')}</sheetData></worksheet>`,
    },
    size,
  );
}

const TAR_BLOCK = 512;

/**
 * The name must fit into 100 bytes, or the mode written at 100 would overwrite its end.
 */
function tar(name: string, content: Buffer): Buffer {
  const header = Buffer.alloc(TAR_BLOCK);
  header.write(name, 0);
  header.write('0000644\0' + '0000000\0' + '0000000\0', 100);
  header.write(`${content.length.toString(8).padStart(11, '0')}\0`, 124);
  // The checksum field is filled with eight spaces for now, because the sum is defined over the
  // header in that state. The real sum replaces them afterwards.
  header.write(`${'0'.repeat(11)}\0${' '.repeat(8)}0`, 136);
  header.write('ustar\x0000', 257);
  const sum = header.reduce((total, byte) => total + byte, 0);
  header.write(`${sum.toString(8).padStart(6, '0')}\0 `, 148);
  // Fills the last block: 600 bytes leave 88 in it, so 424 follow. The outer remainder turns a
  // full 512 into 0 when the content already ends on a block.
  const rest = Buffer.alloc((TAR_BLOCK - (content.length % TAR_BLOCK)) % TAR_BLOCK);
  return Buffer.concat([header, content, rest, Buffer.alloc(2 * TAR_BLOCK)]);
}

/** A compressed archive of exactly `size` bytes, padded by a comment in its header. */
export function makeTarGz(name: string, size: number): Buffer {
  // Held back for the tar blocks, the gzip header and trailer, and the frames of the stored data.
  // The comment uses up what remains of it.
  const roomForFrames = 4096;
  const packed = tar(name, Buffer.alloc(size - roomForFrames, 'A quiet backup of quiet days.\n'));
  // Level 0 stores without compressing. Otherwise the repeated sentence would shrink to almost
  // nothing and the comment would make up nearly the whole file.
  const body = deflateRawSync(packed, { level: 0 });
  const trailer = Buffer.alloc(8);
  trailer.writeUInt32LE(crc32(packed), 0);
  trailer.writeUInt32LE(packed.length, 4);
  // The flag 0x10 announces a comment after these ten bytes.
  const head = Buffer.from([0x1f, 0x8b, 8, 0x10, 0, 0, 0, 0, 0, 0xff]);
  const comment = Buffer.alloc(size - head.length - body.length - trailer.length, ' ');
  // The comment ends at its first zero byte; without it a reader would take the packed data for
  // more comment.
  comment[comment.length - 1] = 0;
  return Buffer.concat([head, comment, body, trailer]);
}
