"""Makes the landscapes: for each a sheet per layer and a rig that says where the layers lie.

    content/sources/make landscapes
    PYTHONPATH=content/sources python3 content/sources/landscapes/make.py Forest   (only that one)

A landscape fills the portrait canvas of 1080 x 1920 units and reaches 120 units past both sides. In its rig, x and y
are the middle of a layer from the bottom middle of the canvas; `depth` is how much of the view's movement the layer
follows: 0 stays, 1 moves as the ground where the characters stand.
"""
import os
import re
import subprocess
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE), os.path.join(os.path.dirname(HERE), 'characters')]
import forest  # noqa: E402
import mountain  # noqa: E402
import shore  # noqa: E402
from sheet import SHEETS, Sprite, pack, rasterise  # noqa: E402

WIDTH, HEIGHT = 1320, 1920


def rows(svg):
    """The first and last row that a layer paints, in steps of 8 units."""
    w, h = WIDTH // 8, HEIGHT // 8
    alpha = rasterise(document(svg, 1), w, h)[3::4]
    painted = [y for y in range(h) if alpha[y * w:(y + 1) * w].strip(b'\0')]
    return max(0, painted[0] * 8 - 8), min(HEIGHT, painted[-1] * 8 + 16)


def document(svg, scale):
    return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{WIDTH * scale}" height="{HEIGHT * scale}" '
            f'viewBox="{-WIDTH / 2} 0 {WIDTH} {HEIGHT}">{svg}</svg>')


def make(name, layers):
    lines = [f'<Rig name="{name}" width="{WIDTH}" height="{HEIGHT}">']
    for order, (layer, svg, density, depth, colours) in enumerate(layers):
        top, bottom = rows(svg)
        sprite = Sprite(name + layer, WIDTH, bottom - top, f'<g transform="translate({WIDTH / 2} {-top})">{svg}</g>')
        pack(name + layer, [sprite], density=density, colours=colours, step=1)
        lines.append(f'  <Part name="{layer}" sprite="{name}{layer}" x="0" y="{HEIGHT - (top + bottom) / 2:g}" '
                     f'order="{order * 10}" depth="{depth}"/>')
    with open(os.path.join(SHEETS, f'{name}.rig.xml'), 'w', encoding='utf-8') as f:
        f.write('\n'.join(lines) + '\n</Rig>\n')


def overview(landscapes):
    """The landscapes side by side, as the canvas shows them, for the docs."""
    text = ''
    for i, layers in enumerate(landscapes):
        inner = ''.join('<g>' + re.sub(r'(id="|url\(#)', rf'\g<1>l{i}-{j}-', layer[1]) + '</g>' for j, layer in enumerate(layers))
        text += f'<svg x="{i * 1120}" width="1080" height="{HEIGHT}" viewBox="-540 0 1080 {HEIGHT}">{inner}</svg>'
    width = len(landscapes) * 1120 - 40
    picture = os.path.join(HERE, '..', '..', '..', 'docs', 'images', 'landscapes.png')
    document = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width / 4}" height="{HEIGHT / 4}" viewBox="0 0 {width} {HEIGHT}">{text}</svg>')
    subprocess.run(['rsvg-convert', '--unlimited', '-o', picture], input=document.encode(), check=True)
    subprocess.run(['pngquant', '--force', '--strip', '--output', picture, '256', picture], check=True)


LANDSCAPES = {'Forest': forest.clearing, 'ForestStage': forest.stage, 'Mountain': mountain.stage, 'Shore': shore.stage}


def main(wanted):
    unknown = set(wanted) - set(LANDSCAPES)
    if unknown:
        sys.exit(f'no landscape named {", ".join(sorted(unknown))}')
    drawn = {name: layers() for name, layers in LANDSCAPES.items()}
    for name, layers in drawn.items():
        if not wanted or name in wanted:
            make(name, layers)
    overview(list(drawn.values()))


if __name__ == '__main__':
    main(sys.argv[1:])
