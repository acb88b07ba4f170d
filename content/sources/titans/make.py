"""Makes the titans' pictures: a large one for the event and a banner for the leaderboard, both in the titan's own bundle.

    content/sources/make titans
    python3 content/sources/titans/make.py Undertow   (only this one)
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
from nature import Brush, move  # noqa: E402
from rig import Character  # noqa: E402
from titans import TITANS, picture_bundle  # noqa: E402

BUNDLES = os.path.join(SOURCES, '..', 'bundles', 'data')
STAGES = {'ForestStageBoss': forest.stage, 'ShoreStageBoss': shore.stage, 'MountainStageBoss': mountain.stage}


def prefix_ids(svg, name):
    """Prefixes the ids in a drawing, so that several drawings can share one SVG."""
    return '<g>' + re.sub(r'(id="|url\(#)', rf'\g<1>{name}-', svg) + '</g>'


def layers(stage):
    return ''.join(prefix_ids(layer[1], f'l{i}') for i, layer in enumerate([*stage, *mood.boss()]))


def photo(svg, width, height, box, path):
    document = f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="{box}">{svg}</svg>'
    png = subprocess.run(['rsvg-convert', '--unlimited'], input=document.encode(), stdout=subprocess.PIPE, check=True).stdout
    subprocess.run(['convert', 'png:-', '-background', 'white', '-flatten', '-quality', '88', '-strip', path + '.jpg'], input=png, check=True)


def grim(figure):
    """The titan with an angry face and bared teeth."""
    for part, *_ in figure.all():
        if part.name == 'Mouth' and figure.recipe['mouth'] == 'grin':
            part.svg = move(part.svg, 0, 16, sx=1.1, sy=-1.1)
    return figure.picture()


def woods(b):
    """Small firs and mist in front of the titan, which make it look as tall as a mountain."""
    text = ''
    for y, size, tone, mist in ((722, 62, '#6a4a86', .85), (762, 84, '#4a3470', .8), (812, 116, '#2c2152', .6)):
        text += b.fill(f'M-700 {y - 74}H700V900H-700Z', (0, '#ffb08a', 0), (.5, '#d88aa0', mist), (1, '#3a2058', .9), x1=.5, x2=.5)
        for x in range(-690, 690, int(size * .36)):
            text += b.pine(x + b.between(-8, 8), y + b.between(-7, 9), size * b.between(.72, 1.2), tone)
    return text


for name, stage, *_ in TITANS:
    if sys.argv[1:] and name not in sys.argv[1:]:
        continue
    folder = os.path.join(BUNDLES, picture_bundle(name, CHARACTERS[name]['_ElementType']))
    os.makedirs(folder, exist_ok=True)
    figure = Character(os.path.join(SOURCES, 'characters', 'recipes', name + '.json'))
    view = STAGES[stage]()
    photo(layers(view) + move(figure.picture(), 280, 716, sx=.5), 960, 300, '-480 330 960 300', os.path.join(folder, name + 'Banner'))
    # Only the sky and the distant layer: flowers nearby would make the titan look small.
    brush = Brush(5)
    haze = brush.fill('M-700 380H700V900H-700Z', (0, '#8a5a8c', 0), (.3, '#8a5a8c', .95), (1, '#c98a9c', 1), x1=.5, x2=.5)
    aura, trees = haze + brush.glow(0, 420, 470, figure.colours['iris'], .6), woods(brush)
    photo(layers(view[:2]) + prefix_ids(aura, 'a') + move(grim(figure), 0, 880, sx=1.02) + prefix_ids(trees, 'w'), 1440, 1080, '-480 110 960 720', os.path.join(folder, os.path.basename(folder)))
