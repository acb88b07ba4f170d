"""Makes a sprite sheet and a rig for every character in recipes/, and the sheet of their portraits.

    content/sources/make characters
    python3 content/sources/characters/make.py EmberFox   (only this one; the overview of all parts isn't updated)

docs/characters.md says how to add a character.
"""
import base64
import os
import subprocess
import sys
import tempfile
from concurrent.futures import ThreadPoolExecutor
from xml.sax.saxutils import quoteattr

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
from palette import PALETTE, dark, light  # noqa: E402
from parts import bodies, ears, eyes, heads, horns, limbs, mouths, tails, wear, wings  # noqa: E402
from parts.pen import Pen, ellipse, move  # noqa: E402
from rig import Character  # noqa: E402
from sheet import SHEETS, Sprite, pack, rasterise, use_own_fonts  # noqa: E402

DENSITY = 1.5   # pixels per canvas unit; large figures don't get more pixels
REACH = 480   # the largest distance of any part's edge from its pivot, in canvas units
MARGIN = 2


def bounds(svg):
    """The bounding box of a drawing relative to its pivot: left, top, right, bottom, in canvas units."""
    size = REACH
    pixels = rasterise(f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{-REACH} {-REACH} {2 * REACH} {2 * REACH}">{svg}</svg>',
                       size, size)
    alpha = pixels[3::4]
    rows = [y for y in range(size) if alpha[y * size:(y + 1) * size].strip(b'\0')]
    lines = [alpha[y * size:(y + 1) * size] for y in rows]
    left = min(size - len(line.lstrip(b'\0')) for line in lines)
    right = max(len(line.rstrip(b'\0')) for line in lines)
    return (left * 2 - REACH - MARGIN, rows[0] * 2 - REACH - MARGIN,
            right * 2 - REACH + MARGIN, (rows[-1] + 1) * 2 - REACH + MARGIN)


def fitted_sprite(name, svg):
    """A sprite as large as its drawing, with its pivot at the drawing's (0, 0)."""
    left, top, right, bottom = bounds(svg)
    width, height = right - left, bottom - top
    return Sprite(name, width, height, move(svg, -left, -top),
                  pivot=(round(-left / width, 4), round(bottom / height, 4)))


def shadow(character, width):
    return (f'<radialGradient id="shade"><stop offset="0" stop-color="#2b2a3c" stop-opacity=".5"/>'
            f'<stop offset=".55" stop-color="#2b2a3c" stop-opacity=".32"/><stop offset="1" stop-color="#2b2a3c" stop-opacity="0"/>'
            f'</radialGradient><ellipse rx="{width:.0f}" ry="{width * .17:.0f}" fill="url(#shade)"/>')


def number(value):
    return f'{value:.1f}'.rstrip('0').rstrip('.').replace('-0', '0') if abs(value) < .05 else f'{value:.1f}'.rstrip('0').rstrip('.')


def make(character, folder=SHEETS):
    name, k = character.name, character.scale
    drawn = [(f'{name}{part.name}', move(part.svg, sx=k)) for part, _, _ in character.all()]
    duplicates = {n for n, _ in drawn if [m for m, _ in drawn].count(n) > 1}
    if duplicates:
        raise ValueError(f'{name}: parts named twice: {", ".join(sorted(duplicates))}')
    drawn.append((f'{name}Shadow', shadow(character, character.recipe.get('shadow', 118) * k)))
    with ThreadPoolExecutor(8) as pool:
        sprites = list(pool.map(lambda d: fitted_sprite(*d), drawn))
        left, top, right, bottom = bounds(move(character.picture(), sx=.5))
    pack(name, sprites, density=round(DENSITY / max(1, k), 3), out=folder)
    write_rig(folder, name, character, character.parts, f'width="{2 * (right - left)}" height="{-2 * top}" element="{character.element}"',
              [f'  <Part name="Shadow" sprite="{name}Shadow" x="0" y="0" order="0"/>'])


def write_rig(folder, name, character, parts, size, more=()):
    """Writes the tree of parts. For creatures that can be dressed, also the layer of each part."""
    k = character.scale

    def lines(part, depth):
        text = (f'{"  " * depth}<Part name={quoteattr(part.name)} sprite="{part.sprite or name + part.name if part.svg else "none"}" x="{number(part.x * k)}" '
                f'y="{number(part.y * k)}" order="{part.order}"' + (' hidden="true"' if part.hidden else '')
                + (f' layer="{part.layer}"' if part.svg and character.recipe.get('dressed') else ''))
        if not part.parts:
            return [text + '/>']
        return [text + '>', *(line for p in part.parts for line in lines(p, depth + 1)), f'{"  " * depth}</Part>']

    with open(os.path.join(folder, f'{name}.rig.xml'), 'w', encoding='utf-8') as f:
        f.write('\n'.join([f'<Rig name="{name}" {size}>', *more, *(line for root in parts for line in lines(root, 1)), '</Rig>']) + '\n')


def embed_bitmap(svg, width, height):
    """Converts a drawing to an embedded bitmap. Drawing many soft shadows on one large sheet would take very long."""
    with tempfile.TemporaryDirectory() as folder:
        path = os.path.join(folder, 'a.png')
        document = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="0 0 {width} {height}">{svg}</svg>')
        subprocess.run(['rsvg-convert', '--unlimited', '-o', path], input=document.encode(), check=True)
        with open(path, 'rb') as f:
            data = base64.b64encode(f.read()).decode()
    return f'<image width="{width}" height="{height}" href="data:image/png;base64,{data}"/>'


def portrait(character):
    """The character's face and shoulders on a disc in the element's colour; only the head can reach beyond the disc's upper
    edge."""
    colour = PALETTE[character.element.capitalize()]
    names = {part.name for part, _, _ in character.all()} - {'Tail'}
    head = {part.name for found, _, _ in character.all() if found.name == 'Head' for part, _, _ in found.all()}
    left, top, right, _ = (2 * edge for edge in bounds(move(character.picture(head), sx=.5)))
    x, y = next((x - 20, y - 10) for part, x, y in character.all() if part.name == 'Eyes')
    x, y = x * character.scale, y * character.scale
    scale = min(.7 / character.scale, 151 / (-top - y), 124 / max(x - left, right - x))
    middle = max(136, (-top - y) * scale + 5)

    def place(wanted):
        return move(character.picture(wanted), 128 - x * scale, middle + y * scale, sx=scale)

    disc = ellipse(128, 140, 104)
    return Sprite(f'{character.name}Portrait', 256, 256, embed_bitmap(f'''
        <radialGradient id="disc" cx=".4" cy=".3" r=".8"><stop offset="0" stop-color="{light(colour, .72)}"/>
        <stop offset=".6" stop-color="{light(colour, .3)}"/><stop offset="1" stop-color="{dark(colour, .1)}"/></radialGradient>
        <clipPath id="inside"><path d="{disc}"/></clipPath>
        <clipPath id="above"><path d="M0 0H256V140H232A104 104 0 0 1 24 140H0Z"/></clipPath>
        <path d="{disc}" fill="{dark(colour, .45)}" stroke="{dark(colour, .45)}" stroke-width="16"/>
        <path d="{disc}" fill="url(#disc)" stroke="{light(colour, .6)}" stroke-width="8"/>
        <g clip-path="url(#inside)">{place(names - head)}</g><g clip-path="url(#above)">{place(head)}</g>''', 256, 256))


def page(name, cells, columns, width, height, colours=200, size=20):
    """Writes a picture for the docs with captioned drawings in rows. A cell is a caption and a drawing, whose (0, 0) is at the
    cell's bottom centre."""
    rows = -(-len(cells) // columns)
    text = f'<rect width="{columns * width}" height="{rows * height}" fill="{PALETTE["Parchment"]}"/>'
    with ThreadPoolExecutor(8) as pool:
        drawn = list(pool.map(lambda cell: embed_bitmap(move(cell[1], width / 2, height - 46), width, height), cells))
    for i, (caption, _) in enumerate(cells):
        text += (f'<g transform="translate({i % columns * width} {i // columns * height})">{drawn[i]}<text x="{width / 2}" y="{height - 12}" '
                 f'text-anchor="middle" font-family="Fredoka" font-weight="600" font-size="{size}" fill="{PALETTE["Ink"]}">{caption}</text></g>')
    use_own_fonts()
    folder = os.path.join(HERE, '..', '..', '..', 'docs', 'images')
    os.makedirs(folder, exist_ok=True)
    picture = os.path.join(folder, name)
    document = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{columns * width}" height="{rows * height}">{text}</svg>')
    subprocess.run(['rsvg-convert', '--unlimited', '-o', picture], input=document.encode(), check=True)
    subprocess.run(['pngquant', '--force', '--strip', '--output', picture, str(colours), picture], check=True)


def pages(characters, with_parts):
    def standing(c):
        k = min(.6, .61 / c.scale)
        shade = ellipse(0, 0, c.recipe.get('shadow', 118) * c.scale * k, 16 * c.scale * k)
        return pen.flat(shade, PALETTE['InkSoft'], .3) + move(c.picture(), sx=k)

    pen = Pen()
    page('characters.png', [(c.name, standing(c)) for c in characters], 6, 290, 390)
    if not with_parts:
        return
    colours = {'coat': '#f08a3c', 'belly': '#fff0d6', 'iris': '#3c97e6', 'accent': '#e5505c', 'horn': '#b98a5a', 'wing': '#8fc8f0', 'beak': '#ffb52e',
               'sock': '#8c3030', 'hoof': '#6a4030', 'mark': '#a8502c', 'gold': '#ffc53a', 'metal': '#ffc53a', 'star': '#ffd95a', 'steel': '#8db8a8',
               'ink': '#2f3f9a', 'hair': '#4a3a5a', 'mane': '#6f8fe0', 'cloud': '#575c88', 'petal': '#ff9ac4', 'lip': '#c82a6a', 'face': '#ffe0c0', 'hat': '#3c3246'}
    pen.skin = colours['coat']

    def draw(thing, *more, **options):
        return (thing['draw'] if isinstance(thing, dict) else thing)(pen, colours, *more, **options)

    bodies_for_patterns = {'shell': 'shell', 'bolts': 'shell', 'stamp': 'seal', 'waistcoat': 'barrel', 'glass': 'bottle', 'ruffles': 'gown'}
    groups = [
        ('body', bodies.BODIES, lambda n, p: bodies.body(pen, colours, n)),
        ('patterns', bodies.PATTERNS, lambda n, p: bodies.body(pen, colours, bodies_for_patterns.get(n, 'round'), [n])),
        ('head', heads.HEADS, lambda n, p: draw(p)), ('eyes', eyes.EYES, lambda n, p: draw(p, 0)),
        ('mouth', mouths.MOUTHS, lambda n, p: draw(p, 'calm')), ('ears', ears.EARS, lambda n, p: draw(p, far=True)),
        ('horns', horns.HORNS, lambda n, p: draw(p)), ('wings', wings.WINGS, lambda n, p: draw(p)),
        ('tail', tails.TAILS, lambda n, p: draw(p)), ('arms', limbs.ARMS, lambda n, p: draw(p)),
        ('legs', limbs.LEGS, lambda n, p: draw(p)), ('wear', wear.WEAR, lambda n, p: draw(p))]
    cells = []
    for slot, table, drawing in groups:
        for name, part in table.items():
            svg = drawing(name, part)
            left, top, right, bottom = bounds(svg)
            k = min(.66, 114 / (right - left), 84 / (bottom - top))
            cells.append((f'{slot}: {name}', move(svg, -(left + right) / 2 * k, -bottom * k, sx=k)))
    page('character-parts.png', cells, 12, 132, 140, 96, 15)


def main(wanted):
    recipes = os.path.join(HERE, 'recipes')
    characters = [Character(os.path.join(recipes, file)) for file in sorted(os.listdir(recipes)) if file.endswith('.json')]
    unknown = set(wanted) - {c.name for c in characters}
    if unknown:
        sys.exit(f'no recipe for {", ".join(sorted(unknown))}')
    for character in characters:
        if not wanted or character.name in wanted:
            make(character)
    with ThreadPoolExecutor(8) as pool:
        portraits = list(pool.map(portrait, characters))
    pack('portraits', portraits, density=1, colours=None, step=4)
    pages(characters, with_parts=not wanted)


if __name__ == '__main__':
    main(sys.argv[1:])
