"""Draws the two start animations: a letter is folded, sealed, and signed with the product's name.

    python3 src/assets/animations/build-splash.py

Needs fonttools. The application takes the animations' lengths from the files, so a change of FRAMES changes how long
the start lasts.
"""

import base64
import json
import math
import struct
import zlib
from pathlib import Path

from fontTools.pens.recordingPen import RecordingPen
from fontTools.ttLib import TTFont

FOLDER = Path('src/assets/animations')
LETTERS = TTFont('src/assets/fonts/UncutSansSemibold.otf')

WIDTH, HEIGHT = 393, 852
CENTRE = WIDTH / 2
MARK_Y = 398
NAME_BASELINE = 492
NAME_SIZE = 27
PEN = 6.5


def still(value):
    return {'a': 0, 'k': value}


def moving(*frames):
    """Each frame is a time and its values; every move starts softly and ends more softly."""
    keys = []
    for index, (time, values) in enumerate(frames):
        key = {'t': time, 's': values}
        if index < len(frames) - 1:
            key |= {'o': {'x': [0.35], 'y': [0]}, 'i': {'x': [0.2], 'y': [1]}}
        keys.append(key)
    return {'a': 1, 'k': keys}


def transform(**changes):
    return {'o': still(100), 'r': still(0), 'p': still([0, 0, 0]), 'a': still([0, 0, 0]), 's': still([100, 100, 100])} | changes


def layer(name, kind, last, **properties):
    return {'ddd': 0, 'ty': kind, 'nm': name, 'sr': 1, 'ks': transform(), 'ao': 0, 'ip': 0, 'op': last, 'st': 0, 'bm': 0} | properties


def group(*shapes):
    place = {'ty': 'tr', 'p': still([0, 0]), 'a': still([0, 0]), 's': still([100, 100]), 'r': still(0), 'o': still(100)}
    return {'ty': 'gr', 'it': [*shapes, place]}


def path(vertices, closed, ins=None, outs=None):
    flat = [[0, 0]] * len(vertices)
    return {'ty': 'sh', 'ks': still({'c': closed, 'v': vertices, 'i': ins or flat, 'o': outs or flat})}


def line(color):
    return {'ty': 'st', 'c': still(color), 'o': still(100), 'w': still(PEN), 'lc': 2, 'lj': 2}


def fill(color):
    return {'ty': 'fl', 'c': still(color), 'o': still(100), 'r': 1}


def drawn(start, end):
    """The line appears as a pen would draw it."""
    return {'ty': 'tm', 's': still(0), 'e': moving((start, [0]), (end, [100])), 'o': still(0), 'm': 1}


def color(text):
    return [round(int(text[i : i + 2], 16) / 255, 4) for i in (1, 3, 5)] + [1]


def frame_shapes(ink, start, end):
    box = {'ty': 'rc', 'd': 1, 's': still([100, 74]), 'p': still([CENTRE, MARK_Y]), 'r': still(20)}
    return [group(box, drawn(start, end), line(ink))]


def flap_shapes(ink, start, end):
    fold = path([[CENTRE - 31, MARK_Y - 17], [CENTRE, MARK_Y + 11], [CENTRE + 31, MARK_Y - 17]], False)
    return [group(fold, drawn(start, end), line(ink))]


def seal_shapes(ink, start, end):
    """Pressed on a little too wide, as wax is."""
    size = moving((start, [0, 0]), ((start + end) / 2, [21, 21]), (end, [18, 18]))
    return [group({'ty': 'el', 'd': 1, 's': size, 'p': still([CENTRE, MARK_Y + 11])}, fill(ink))]


def letter_shapes(character, x, ink):
    """The outlines of one letter of the name, with its left edge at x."""
    glyphs = LETTERS.getGlyphSet()
    glyph = glyphs[LETTERS.getBestCmap()[ord(character)]]
    scale = NAME_SIZE / LETTERS['head'].unitsPerEm
    pen = RecordingPen()
    glyph.draw(pen)

    def place(point):
        return [round(x + point[0] * scale, 2), round(NAME_BASELINE - point[1] * scale, 2)]

    contours = []
    for command, points in pen.value:
        if command == 'moveTo':
            contours.append(([place(points[0])], [[0, 0]], [[0, 0]]))
        elif command in ('lineTo', 'curveTo'):
            vertices, ins, outs = contours[-1]
            corner = place(points[-1])
            first, second = (points[0], points[1]) if command == 'curveTo' else (None, None)
            if first:
                outs[-1] = [round(a - b, 2) for a, b in zip(place(first), vertices[-1])]
            vertices.append(corner)
            ins.append([round(a - b, 2) for a, b in zip(place(second), corner)] if second else [0, 0])
            outs.append([0, 0])
    shapes = [path(vertices, True, ins, outs) for vertices, ins, outs in contours]
    return [group(*shapes, fill(ink))], glyph.width * scale


def name_letters(ink):
    """Every letter of the name with its outlines, in the middle of the page."""
    def lay_out(x):
        for character in 'Vorlix Mail':
            shapes, width = letter_shapes(character, x, ink)
            if character != ' ':
                yield character, shapes
            x += width
        end.append(x)

    end = []
    list(lay_out(0))
    return list(lay_out(CENTRE - end[0] / 2))


def glow(width, height, ink):
    """A soft light behind the seal: a picture, since no player draws blurred shapes alike."""
    red, green, blue = (round(part * 255) for part in ink[:3])
    rows = bytearray()
    for y in range(height):
        rows.append(0)
        for x in range(width):
            distance = math.hypot((x + 0.5) / width - 0.5, (y + 0.5) / height - 0.5) * 2
            strength = max(0.0, 1 - distance) ** 2
            rows += bytes((red, green, blue, round(120 * strength)))

    def chunk(kind, data):
        return struct.pack('>I', len(data)) + kind + data + struct.pack('>I', zlib.crc32(kind + data))

    header = struct.pack('>IIBBBBB', width, height, 8, 6, 0, 0, 0)
    png = b'\x89PNG\r\n\x1a\n' + chunk(b'IHDR', header) + chunk(b'IDAT', zlib.compress(bytes(rows), 9)) + chunk(b'IEND', b'')
    return 'data:image/png;base64,' + base64.b64encode(png).decode()


class Animation:
    def __init__(self, frames):
        self.frames = frames
        self.last = math.ceil(frames)
        self.assets = []
        self.layers = []

    def add(self, name, shapes):
        self.layers.append(layer(name, 4, self.last, shapes=shapes))

    def add_composition(self, name, inner, place=None):
        identity = f'composition-{len(self.assets)}'
        self.assets.append({'id': identity, 'nm': name, 'layers': [inner]})
        self.layers.append(layer(name, 0, self.last, refId=identity, w=WIDTH, h=HEIGHT, ks=place or transform()))

    def add_name(self, ink, start, step, duration):
        for index, (character, shapes) in enumerate(name_letters(ink)):
            begin = start + index * step
            rise = transform(
                o=moving((begin, [0]), (begin + duration, [100])),
                p=moving((begin, [0, 9, 0]), (begin + duration, [0, 0, 0])),
            )
            self.add_composition(character, layer(character, 4, self.last, shapes=shapes), rise)

    def save(self, name):
        content = {'v': '5.7.4', 'fr': 60, 'ip': 0, 'op': self.frames, 'w': WIDTH, 'h': HEIGHT, 'nm': name, 'ddd': 0}
        # The first layer lies on top.
        content |= {'assets': self.assets, 'layers': self.layers, 'markers': []}
        for index, part in enumerate(self.layers):
            part['ind'] = index + 1
        (FOLDER / f'{name}.json').write_text(json.dumps(content, separators=(',', ':')) + '\n')


def draw_light():
    ink = color('#000000')
    light = Animation(90)
    light.add('seal', seal_shapes(color('#767BED'), 36, 54))
    light.add('flap', flap_shapes(ink, 16, 42))
    light.add('frame', frame_shapes(ink, 0, 34))
    light.add_name(ink, 32, 1.5, 22)
    light.save('splash-light')


def draw_dark():
    ink, neon = color('#EAEBED'), color('#0DF189')
    dark = Animation(185.4)
    last = dark.last
    dark.add_composition('flap and seal', layer('flap and seal', 4, last, shapes=[*seal_shapes(neon, 78, 112), *flap_shapes(ink, 34, 88)]))
    dark.add_composition('frame', layer('frame', 4, last, shapes=frame_shapes(ink, 0, 70)))
    dark.add_name(ink, 66, 3, 44)
    shine = transform(
        o=moving((84, [0]), (124, [100]), (180, [55])),
        a=still([80, 82, 0]),
        p=still([CENTRE, MARK_Y + 11, 0]),
    )
    dark.add_composition('glow', layer('glow', 2, last, refId='glow', ks=shine))
    dark.assets.append({'id': 'glow', 'w': 160, 'h': 164, 'u': '', 'p': glow(160, 164, neon), 'e': 1})
    dark.save('splash-dark')


draw_light()
draw_dark()
