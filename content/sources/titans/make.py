"""Makes the titans' pictures: a large one for the event, and a banner for the list of the best. Both lie in a bundle of the titan.

    content/sources/make titans
    PYTHONPATH=content/sources python3 content/sources/titans/make.py Undertow   (only that one)
"""
import os
import re
import subprocess
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
SOURCES = os.path.dirname(HERE)
sys.path[:0] = [os.path.join(SOURCES, folder) for folder in ('landscapes', 'characters', 'gamedata', '')]
import forest  # noqa: E402
import mood  # noqa: E402
import mountain  # noqa: E402
import shore  # noqa: E402
from design import CHARACTERS  # noqa: E402
from nature import move  # noqa: E402
from rig import Character  # noqa: E402
from titans import TITANS, cover  # noqa: E402

BUNDLES = os.path.join(SOURCES, '..', 'bundles', 'data')
STAGES = {'ForestStageBoss': forest.stage, 'ShoreStageBoss': shore.stage, 'MountainStageBoss': mountain.stage}


def layers(stage):
    return ''.join('<g>' + re.sub(r'(id="|url\(#)', rf'\g<1>l{i}-', layer[1]) + '</g>' for i, layer in enumerate([*stage(), *mood.boss()]))


def photo(svg, width, height, box, path):
    document = f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="{box}">{svg}</svg>'
    drawn = subprocess.run(['rsvg-convert', '--unlimited'], input=document.encode(), stdout=subprocess.PIPE, check=True).stdout
    subprocess.run(['convert', 'png:-', '-background', 'white', '-flatten', '-quality', '88', '-strip', path + '.jpg'], input=drawn, check=True)


for name, stage, *_ in TITANS:
    if sys.argv[1:] and name not in sys.argv[1:]:
        continue
    folder = os.path.join(BUNDLES, cover(name, CHARACTERS[name]['_ElementType']))
    os.makedirs(folder, exist_ok=True)
    figure = Character(os.path.join(SOURCES, 'characters', 'recipes', name + '.json')).picture()
    view = layers(STAGES[stage])
    photo(view + move(figure, 0, 800, sx=.82), 1440, 1080, '-480 110 960 720', os.path.join(folder, os.path.basename(folder)))
    photo(view + move(figure, 280, 716, sx=.5), 960, 300, '-480 330 960 300', os.path.join(folder, name + 'Banner'))
