"""Makes the application's font files from the packages in which the two families are published.

    python3 src/assets/fonts/build-fonts.py INTER UNCUT_SANS

INTER is the unpacked package @fontsource-variable/inter, UNCUT_SANS is @fontsource/uncut-sans. Needs fonttools and
brotli. The phone gets one whole file for each face, in this folder; the page gets the letters that it always shows and
the rest of the alphabets apart, in public/fonts with the rules that name them. android-fonts.json says under which
names the phone installs the files: a registered name, unlike a bare file, also answers a style that asks for a weight,
where a bare file would give way to the system's font.
"""

import json
import sys
from pathlib import Path
from tempfile import TemporaryDirectory

from fontTools.merge import Merger
from fontTools.subset import Options, Subsetter
from fontTools.ttLib import TTFont
from fontTools.varLib.instancer import instantiateVariableFont

PHONE_FONTS = Path('src/assets/fonts')
PAGE_FONTS = Path('public/fonts')

INTER_SCRIPTS = ['latin', 'latin-ext', 'vietnamese', 'cyrillic', 'cyrillic-ext', 'greek', 'extra']
INTER = {
    'Inter_18pt-Light': 300,
    'Inter_18pt-Regular': 400,
    'Inter_18pt-Medium': 500,
    'Inter_18pt-SemiBold': 600,
    'Inter_18pt-Bold': 700,
}
UNCUT_SANS = {'UncutSansRegular': 400, 'UncutSansMedium': 500, 'UncutSansSemibold': 600, 'UncutSansBold': 700}

LATIN = 'U+0020-007E, U+00A0-00FF, U+0131, U+0152-0153, U+02C6, U+02DA, U+02DC, U+2009-2044, U+20AC, U+2122, U+2190-2193, U+2212'
LATIN_EXTENDED = 'U+0100-0130, U+0132-0151, U+0154-017F, U+018F, U+0192, U+01A0-01A1, U+01AF-01B0, U+0218-021B, U+0259, U+02BB-02BC, U+02C7, U+02D8-02D9, U+02DB, U+02DD, U+1E80-1E85, U+1E9E, U+1EA0-1EF9, U+20A6-20BF'
GREEK_AND_CYRILLIC = 'U+0300-0309, U+0323, U+0370-03FF, U+0400-04FF, U+2116'

# A face that answers for every weight is never thickened by the browser.
ANY_WEIGHT = '100 900'


def code_points(ranges):
    for part in ranges.replace('U+', '').split(', '):
        first, _, last = part.partition('-')
        yield from range(int(first, 16), int(last or first, 16) + 1)


def write(source, ranges, target, flavor=None):
    options = Options()
    options.hinting = False
    # Countdowns must not jump. Contextual letters would show "9x2" as a product and "->" as an arrow: in an address
    # every letter counts.
    options.layout_features = [feature for feature in options.layout_features if feature != 'calt'] + ['tnum']
    options.name_IDs += [13, 14]  # the licence travels inside the files
    options.flavor = flavor
    font = TTFont(source)
    subsetter = Subsetter(options)
    subsetter.populate(unicodes=code_points(ranges))
    subsetter.subset(font)
    font.flavor = flavor
    font.save(target)


def cut_inter(package, weight, folder):
    """One face of the 18 point size, with the alphabets that the package keeps apart brought together."""
    parts = []
    for script in INTER_SCRIPTS:
        part = folder / f'{script}.ttf'
        font = instantiateVariableFont(
            TTFont(package / f'files/inter-{script}-opsz-normal.woff2'), {'opsz': 18, 'wght': weight}
        )
        font.flavor = None
        font.save(part)
        parts.append(str(part))
    whole = folder / 'inter.ttf'
    Merger().merge(parts).save(whole)
    return whole


def rule(family, weight, file, ranges):
    return (
        f"@font-face {{ font-family: '{family}'; font-weight: {weight}; font-display: block; "
        f"src: url('/fonts/{file}.woff2') format('woff2'); unicode-range: {ranges}; }}"
    )


def android_font(family, definitions):
    return {
        'fontFamily': family,
        'fontDefinitions': [
            {'path': f'./{PHONE_FONTS / file}', 'weight': weight} for file, weight in definitions
        ],
    }


def main(inter_package, uncut_sans_package):
    PAGE_FONTS.mkdir(parents=True, exist_ok=True)
    rules = []
    android_fonts = [android_font('Inter', [(f'{face}.ttf', weight) for face, weight in INTER.items()])]
    other_scripts = {}
    with TemporaryDirectory() as scratch:
        for face, weight in INTER.items():
            source = cut_inter(inter_package, weight, Path(scratch))
            other = other_scripts[weight] = f'{face}-other'
            write(source, f'{LATIN}, {LATIN_EXTENDED}, {GREEK_AND_CYRILLIC}', PHONE_FONTS / f'{face}.ttf')
            write(source, LATIN, PAGE_FONTS / f'{face}.woff2', 'woff2')
            write(source, f'{LATIN_EXTENDED}, {GREEK_AND_CYRILLIC}', PAGE_FONTS / f'{other}.woff2', 'woff2')
            android_fonts.append(android_font(face, [(f'{face}.ttf', weight)]))
            for family, family_weight in [(face, ANY_WEIGHT), ('Inter', weight)]:
                rules.append(rule(family, family_weight, face, LATIN))
                rules.append(rule(family, family_weight, other, f'{LATIN_EXTENDED}, {GREEK_AND_CYRILLIC}'))

    for face, weight in UNCUT_SANS.items():
        source = uncut_sans_package / f'files/uncut-sans-latin-{weight}-normal.woff2'
        write(source, f'{LATIN}, {LATIN_EXTENDED}', PHONE_FONTS / f'{face}.otf')
        write(source, f'{LATIN}, {LATIN_EXTENDED}', PAGE_FONTS / f'{face}.woff2', 'woff2')
        for family in [face, face.replace('Sans', 'Sans-')]:
            android_fonts.append(android_font(family, [(f'{face}.otf', weight)]))
            rules.append(rule(family, ANY_WEIGHT, face, f'{LATIN}, {LATIN_EXTENDED}'))
            # The family has no other alphabets; its sister's are closer to it than what the system would take.
            rules.append(rule(family, ANY_WEIGHT, other_scripts[weight], GREEK_AND_CYRILLIC))
    (PHONE_FONTS / 'android-fonts.json').write_text(json.dumps(android_fonts, indent=2) + '\n')
    (PAGE_FONTS / 'fonts.css').write_text('\n'.join(rules) + '\n')


main(Path(sys.argv[1]), Path(sys.argv[2]))
