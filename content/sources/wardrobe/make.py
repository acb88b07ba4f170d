"""Makes the clothes, paints and backgrounds of the player's creatures, each in its own bundle, and an overview for the docs.

    content/sources/make wardrobe
    python3 content/sources/wardrobe/make.py "Paper Crown"   (only these pieces)
"""
import os
import re
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor

HERE = os.path.dirname(os.path.abspath(__file__))
SOURCES = os.path.dirname(HERE)
sys.path[:0] = [os.path.join(SOURCES, 'characters'), SOURCES]
import items  # noqa: E402
import make as figures  # noqa: E402
from backgrounds import BACKGROUNDS, FRONT, GROUND, SIZE, drawn  # noqa: E402
from parts.pen import Pen, curve, dark, ellipse, light, move  # noqa: E402
from pieces import CLOTHES, PAINTS, SPECIES, is_one_for_all, without_spaces  # noqa: E402
from rig import Character, Part  # noqa: E402
from sheet import Sprite, pack  # noqa: E402

RECIPES = os.path.join(SOURCES, 'characters', 'recipes')
BUNDLES = os.path.join(SOURCES, '..', 'bundles', 'data')


def creature(species, **changes):
    return Character(os.path.join(RECIPES, species + '.json'), **changes)


def painted(paint, species):
    original = creature(species)
    character = creature(species, colours={**original.recipe['colours'], **PAINTS[paint].get(species, {})})
    character.name = without_spaces(paint) + species if PAINTS[paint] else species
    return character


def dressed(species, piece):
    """The creature that wears a piece, and its tree of parts, reduced to the drawings of that piece."""
    fit = {**CLOTHES[piece], **CLOTHES[piece].get(species, {})}
    if 'legs' in fit:
        character = creature(species, legs=fit['legs'], wear=[])
        for leg in (part for part in character.parts if part.name.startswith('Leg')):
            leg.parts = [Part(leg.name.replace('Leg', fit['layer']), leg.svg, 0, 0, 22, layer=fit['layer'])]
    else:
        entry = {'part': fit['wear'], 'colours': {'body': creature(species).recipe['body']}}
        character = creature(species, wear=[{**entry, **{key: fit[key] for key in ('x', 'y', 'scale', 'turn') if key in fit}}])
        next(part for part, _, _ in character.all() if part.name.lower() == fit['wear']).layer = fit['layer']
    return character, pruned(character.parts, fit['layer'])


def prefix_ids(svg, name):
    """Prefixes the ids in a drawing, so that several drawings can share one SVG."""
    return re.sub(r'(id="|url\(#)', rf'\g<1>{name}', svg)


def hides(piece, species):
    return {**CLOTHES[piece], **CLOTHES[piece].get(species, {})}.get('hides', [])


def pruned(parts, layer):
    """Removes all drawings that aren't on the layer, and all parts that are then empty."""
    kept = []
    for part in parts:
        part.parts = pruned(part.parts, layer)
        if part.layer != layer:
            part.svg = None
        if part.svg or part.parts:
            kept.append(part)
    return kept


def picture(species, paint, pieces):
    """The creature in these clothes, standing on (0, 0)."""
    hidden = {layer for piece in pieces for layer in hides(piece, species)}
    visible = [item for item in painted(paint, species).all() if item[0].layer not in hidden]
    for piece in pieces:
        worn = [item for root in dressed(species, piece)[1] for item in root.all() if item[0].svg]
        for part, _, _ in worn:
            part.svg = prefix_ids(part.svg, without_spaces(piece))
        visible += worn
    return ''.join(move(part.svg, x, -y) for part, x, y in sorted(visible, key=lambda item: item[0].order) if not part.hidden)


def bundle(piece):
    folder = os.path.join(BUNDLES, without_spaces(piece).lower())
    os.makedirs(folder, exist_ok=True)
    return folder


def write(folder, name, text):
    with open(os.path.join(folder, name), 'w', encoding='utf-8') as f:
        f.write(text + '\n')


def make_paint(paint):
    for species in SPECIES.values():
        if PAINTS[paint]:
            figures.make(painted(paint, species), bundle(paint))
        else:
            write(bundle(paint), f'{without_spaces(paint)}{species}.template.xml', f'<Object from="{species}"/>')


def make_clothes(piece):
    folder, drawings = bundle(piece), {}
    for species in SPECIES.values():
        name = without_spaces(piece) + species
        character, parts = dressed(species, piece)
        for part in (part for root in parts for part, _, _ in root.all() if part.svg):
            # Species that share a drawing share its sprite.
            look = re.sub(r'\bi\d+', 'i', part.svg)
            part.sprite = drawings.setdefault(look, (name + part.name, part.svg))[0]
        figures.write_rig(folder, name, character, parts, 'width="400" height="400"')
        if not is_one_for_all(piece):
            make_config(folder, f'{without_spaces(piece)}Parts{species}', hides(piece, species))
    if is_one_for_all(piece):
        make_config(folder, f'{without_spaces(piece)}Parts', hides(piece, ''))
    pack(without_spaces(piece), [figures.fitted_sprite(*drawing) for drawing in drawings.values()], density=figures.DENSITY, out=folder)


def make_config(folder, name, layers):
    write(folder, name + '.asset.xml', f'<WumblePartConfig _RestrictedParts="{", ".join(layers)}"/>' if layers else '<WumblePartConfig/>')


def make_background(name):
    back, front = drawn(name)
    for picture, svg, height in ((without_spaces(name), back, SIZE), (without_spaces(name) + 'Front', front, FRONT)):
        path = os.path.join(bundle(name), picture + '.png')
        document = f'<svg xmlns="http://www.w3.org/2000/svg" width="{SIZE}" height="{height}" viewBox="0 0 {SIZE} {height}">{svg}</svg>'
        subprocess.run(['rsvg-convert', '--unlimited', '-o', path], input=document.encode(), check=True)
        subprocess.run(['pngquant', '--force', '--strip', '--output', path, '256', path], check=True)


def pot(paint):
    """An overflowing paint pot. For the creature's own colours it is orange."""
    pen = Pen()
    colour = PAINTS[paint].get('EmberFox', {}).get('coat', '#f47b2c')
    glass = pen.solid(curve([(-34, -20, 'c'), (34, -20, 'c'), (38, 20), (28, 40), (0, 44), (-28, 40), (-38, 20)]), '#fff6e0', depth=.6)
    paint = pen.solid(curve([(-40, -26), (0, -34), (40, -26), (42, -10), (34, 2), (30, 16), (22, 4), (10, 2), (4, 24), (-6, 26), (-10, 4), (-24, 0), (-30, 8), (-40, -6)]), colour, depth=.5)
    return glass + paint + pen.fill(ellipse(0, -24, 30, 6), light(colour, .5), dark(colour, .2))


def icon(piece):
    if piece in BACKGROUNDS:
        return Sprite('Icon' + without_spaces(piece), items.SIZE, items.SIZE, figures.embed_bitmap(move(drawn(piece)[0], sx=items.SIZE / SIZE), items.SIZE, items.SIZE))
    svg = pot(piece) if piece in PAINTS else ''.join(
        move(part.svg, x, -y) for root in dressed('EmberFox', piece)[1] for part, x, y in root.all() if part.svg)
    left, top, right, bottom = (2 * edge for edge in figures.bounds(move(svg, sx=.5)))
    k = min((items.SIZE - 12) / (right - left), (items.SIZE - 12) / (bottom - top))
    return Sprite('Icon' + without_spaces(piece), items.SIZE, items.SIZE, move(svg, (items.SIZE - (left + right) * k) / 2, (items.SIZE - (top + bottom) * k) / 2, sx=k))


def page():
    """Writes the overview of all species, paints, clothes and backgrounds for the docs."""
    outfits = [('Own Colours', ['Acorn Cap', 'Woolly Scarf']), ('Strawberry Milk', ['Sunflower Hat', 'Spelling Bee Rosette', 'Cloud Slippers']),
               ('Peppermint Ink', ['Paper Crown', 'Amulet of Adjectives', 'Rope Belt', 'Puddle Boots'])]
    cells = []
    for row, (paint, pieces) in enumerate(outfits):
        for column, species in enumerate(SPECIES.values()):
            name = list(BACKGROUNDS)[(row + column) % len(BACKGROUNDS)]
            back, front = (prefix_ids(svg, part) for svg, part in zip(drawn(name), ('back', 'front')))
            svg = move(back, -SIZE / 2, -SIZE) + move(picture(species, paint, pieces), 0, GROUND - SIZE, sx=1.1) + move(front, -SIZE / 2, -FRONT)
            cells.append((f'{species}, {paint}', move(svg, sx=.52)))
    figures.page('wardrobe.png', cells, 4, 360, 400)


def main(wanted):
    unknown = set(wanted) - {*PAINTS, *CLOTHES, *BACKGROUNDS}
    if unknown:
        sys.exit(f'no piece named {", ".join(sorted(unknown))}')
    for table, make_piece in ((PAINTS, make_paint), (CLOTHES, make_clothes), (BACKGROUNDS, make_background)):
        for piece in table:
            if not wanted or piece in wanted:
                make_piece(piece)
    pack('wardrobe', [icon(piece) for piece in (*PAINTS, *CLOTHES, *BACKGROUNDS) if PAINTS.get(piece) != {}], density=items.DENSITY)
    with ThreadPoolExecutor(8) as pool:
        portraits = list(pool.map(figures.portrait, [painted(paint, species) for paint in PAINTS if PAINTS[paint] for species in SPECIES.values()]))
    pack('paintedportraits', portraits, density=1, colours=None, step=4)
    page()


if __name__ == '__main__':
    main(sys.argv[1:])
