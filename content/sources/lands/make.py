"""Makes the world map: the sea, an island for each land, and the picture above the land's list of levels.

    content/sources/make lands
    python3 content/sources/lands/make.py Wood   (only this land)

Each land is a separate bundle, so that the map loads only the islands near the visible page.
"""
import os
import re
import subprocess
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
SOURCES = os.path.dirname(HERE)
sys.path[:0] = [HERE, os.path.join(SOURCES, 'landscapes'), SOURCES, os.path.join(SOURCES, 'characters')]
import forest  # noqa: E402
import mountain  # noqa: E402
import shore  # noqa: E402
from island import HEIGHT, WIDTH  # noqa: E402
from nature import move  # noqa: E402
from places import ISLANDS  # noqa: E402
from sea import sea  # noqa: E402
from sheet import Sprite, pack  # noqa: E402

BUNDLES = os.path.join(SOURCES, '..', 'bundles', 'data')
VIEWS = {'Wood': forest.stage, 'Shore': shore.stage, 'Peak': mountain.stage}


def island(name, draw):
    """Writes an island's picture. It is packed as a sprite sheet because that gives clean edges; the sheet's XML isn't needed."""
    folder = os.path.join(BUNDLES, 'land' + name.lower())
    os.makedirs(folder, exist_ok=True)
    pack(f'Land{name}', [Sprite(f'Land{name}', WIDTH, HEIGHT, move(draw(), (WIDTH - 960) / 2))], out=folder)
    os.remove(os.path.join(folder, f'Land{name}.sheet.xml'))
    return folder


def photo(svg, width, height, box, path):
    document = f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="{box}">{svg}</svg>'
    subprocess.run(['rsvg-convert', '--unlimited', '-o', path + '.png'], input=document.encode(), check=True)
    subprocess.run(['convert', path + '.png', '-background', 'white', '-flatten', '-quality', '88', '-strip', path + '.jpg'], check=True)
    os.remove(path + '.png')


def view(folder, name, layers):
    inner = ''.join('<g>' + re.sub(r'(id="|url\(#)', rf'\g<1>l{j}-', layer[1]) + '</g>' for j, layer in enumerate(layers))
    photo(inner, 1000, 664, '-500 40 1000 664', os.path.join(folder, f'View{name}'))


wanted = sys.argv[1:] or [*ISLANDS, 'Sea']
for name in wanted:
    if name == 'Sea':
        photo(sea(), 1320, 1920, '-120 0 1320 1920', os.path.join(BUNDLES, 'hubscreens', 'WorldSea'))
        continue
    place = island(name, ISLANDS[name])
    if name in VIEWS:
        view(place, name, VIEWS[name]())
