"""Makes the landscapes: a sprite sheet for each layer, and a rig with the positions of the layers.

    content/sources/make landscapes
    python3 content/sources/landscapes/make.py Forest   (only this one)

A landscape fills the portrait canvas of 1080 x 1920 units; a battle stage fills its upper 840 units. Both are 120 units wider on
each side. In a rig, x and y are the centre of a layer, measured from the landscape's bottom centre. `depth` is how much a layer
moves with the view: 0 not at all, 1 like the ground on which the characters stand.
"""
import os
import re
import subprocess
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE), os.path.join(os.path.dirname(HERE), 'characters')]
import forest  # noqa: E402
import mood  # noqa: E402
import mountain  # noqa: E402
import shore  # noqa: E402
from sheet import SHEETS, Sprite, pack, rasterise  # noqa: E402

WIDTH, CANVAS, STAGE = 1320, 1920, 840


def rows(svg, height):
    """The first and the last row that a layer draws on, rounded outwards to 8 units."""
    w, h = WIDTH // 8, height // 8
    alpha = rasterise(f'<svg xmlns="http://www.w3.org/2000/svg" width="{w}" height="{h}" viewBox="{-WIDTH / 2} 0 {WIDTH} {height}">{svg}</svg>', w, h)[3::4]
    painted = [y for y in range(h) if alpha[y * w:(y + 1) * w].strip(b'\0')]
    return max(0, painted[0] * 8 - 8), min(height, painted[-1] * 8 + 16)


def make(name, height, layers):
    lines = [f'<Rig name="{name}" width="{WIDTH}" height="{height}">']
    for order, (layer, svg, density, depth, colours) in enumerate(layers):
        top, bottom = rows(svg, height)
        sprite = Sprite(name + layer, WIDTH, bottom - top, f'<g transform="translate({WIDTH / 2} {-top})">{svg}</g>')
        pack(name + layer, [sprite], density=density, colours=colours, step=1)
        lines.append(f'  <Part name="{layer}" sprite="{name}{layer}" x="0" y="{height - (top + bottom) / 2:g}" '
                     f'order="{order * 10}" depth="{depth}"/>')
    with open(os.path.join(SHEETS, f'{name}.rig.xml'), 'w', encoding='utf-8') as f:
        f.write('\n'.join(lines) + '\n</Rig>\n')


def overview(landscapes):
    """Writes the picture of all landscapes for the docs: full landscapes side by side, then the stages in rows of two."""
    text, places = '', {CANVAS: [(0, 0), (1120, 0), (2240, 0)], STAGE: [(3360, 0), (4480, 0), (3360, 880), (4480, 880)]}
    for i, (height, layers) in enumerate(landscapes):
        x, y = places[height].pop(0)
        inner = ''.join('<g>' + re.sub(r'(id="|url\(#)', rf'\g<1>l{i}-{j}-', layer[1]) + '</g>' for j, layer in enumerate(layers))
        text += f'<svg x="{x}" y="{y}" width="1080" height="{height}" viewBox="-540 0 1080 {height}">{inner}</svg>'
    picture = os.path.join(HERE, '..', '..', '..', 'docs', 'images', 'landscapes.png')
    document = f'<svg xmlns="http://www.w3.org/2000/svg" width="1390" height="480" viewBox="0 0 5560 {CANVAS}">{text}</svg>'
    subprocess.run(['rsvg-convert', '--unlimited', '-o', picture], input=document.encode(), check=True)
    subprocess.run(['pngquant', '--force', '--strip', '--output', picture, '256', picture], check=True)


LANDSCAPES = {'Forest': (CANVAS, forest.clearing), 'Shore': (CANVAS, shore.bay), 'Mountain': (CANVAS, mountain.climb), 'ForestStage': (STAGE, forest.stage),
              'ShoreStage': (STAGE, shore.stage), 'MountainStage': (STAGE, mountain.stage), 'BossMood': (STAGE, mood.boss)}


def main(wanted):
    unknown = set(wanted) - set(LANDSCAPES)
    if unknown:
        sys.exit(f'no landscape named {", ".join(sorted(unknown))}')
    drawn = {name: (height, layers()) for name, (height, layers) in LANDSCAPES.items()}
    for name, (height, layers) in drawn.items():
        if not wanted or name in wanted:
            make(name, height, layers)
    mountains = drawn['MountainStage'][1]
    drawn['BossMood'] = (STAGE, mountains + drawn['BossMood'][1])
    overview(list(drawn.values()))


if __name__ == '__main__':
    main(sys.argv[1:])
