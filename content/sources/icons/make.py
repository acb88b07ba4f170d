"""Packs the icons listed in icons.txt into their sprite sheets.

If svg/ lacks the drawing of an icon, it is copied from the icon set, which npm then downloads once.
"""
import json
import os
import re
import subprocess
import sys
import tarfile
import tempfile
from concurrent.futures import ThreadPoolExecutor

import items
from outline import outlined
from sheet import Sprite, pack

HERE = os.path.dirname(os.path.abspath(__file__))
SET = "@iconify-json/fluent-emoji@1.2.7"
SIZE = 104
PLAIN = {"IconMusic"}  # It is so dark that an outline would only close its gaps.
# Shades of gold, and a sparkle, which tells it from the plain one without the colour
GILDED = ('<filter id="gild" x="-10%" y="-10%" width="120%" height="120%" color-interpolation-filters="sRGB">'
          '<feColorMatrix values=".5 .4 .1 0 0 .5 .4 .1 0 0 .5 .4 .1 0 0 0 0 0 1 0"/><feComponentTransfer>'
          '<feFuncR type="table" tableValues=".4 .75 .95 1 1"/><feFuncG type="table" tableValues=".2 .42 .62 .77 .9"/>'
          '<feFuncB type="table" tableValues="0 .03 .05 .15 .45"/></feComponentTransfer></filter><use href="#one" filter="url(#gild)"/>'
          '<path d="M7 1.5Q7.5 6 12 6.5Q7.5 7 7 11.5Q6.5 7 2 6.5Q6.5 6 7 1.5Z" fill="#fff" stroke="#a85b10" stroke-width=".6"/>')
HEAP = ((0.37, 0.32), (0.62, 0.49), (0.4, 0.68))  # where "three" drawings are


def read_list():
    icons = {}
    with open(os.path.join(HERE, "icons.txt"), encoding="utf-8") as f:
        for line in f:
            line = line.split("#")[0].strip()
            if line:
                name, glyph = (part.strip() for part in line.split("="))
                if name in icons:
                    sys.exit(f"icons.txt: {name} is there twice")
                icons[name] = glyph
    return icons


def drawing(glyph):
    return os.path.join(HERE, "svg", glyph + ".svg")


def sprite(name, glyph, size, density):
    change, _, glyph = glyph.rpartition(" ")
    drawn = Sprite(name, size, size, file=drawing(glyph))
    if change == "gilded":
        with open(drawing(glyph), encoding="utf-8") as f:
            body = re.search("<svg.*?>(.*)</svg>", f.read(), re.S)[1]
        drawn = Sprite(name, size, size, f'<defs><g id="one">{body}</g></defs><g transform="scale({size / 32})">{GILDED}</g>')
    if name not in PLAIN:
        drawn = outlined(drawn, density)
    if change == "three":
        drawn.svg = "".join(f'<g transform="translate({x * size} {y * size}) rotate(-12) scale(.7) translate({-size / 2} {-size / 2})">{drawn.svg}</g>' for x, y in HEAP)
    return drawn


def fetch(glyphs):
    print(f"fetching {len(glyphs)} drawings from {SET}")
    with tempfile.TemporaryDirectory() as folder:
        subprocess.run(["npm", "pack", "--silent", SET], cwd=folder, check=True, stdout=subprocess.DEVNULL)
        archive = os.path.join(folder, os.listdir(folder)[0])
        with tarfile.open(archive) as tar:
            icons = json.load(tar.extractfile("package/icons.json"))
    unknown = [g for g in glyphs if g not in icons["icons"]]
    if unknown:
        sys.exit(f"the icon set has no {', '.join(unknown)}")
    os.makedirs(os.path.join(HERE, "svg"), exist_ok=True)
    for glyph in glyphs:
        icon = icons["icons"][glyph]
        width, height = icon.get("width", icons["width"]), icon.get("height", icons["height"])
        with open(drawing(glyph), "w", encoding="utf-8") as f:
            f.write(f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {width} {height}">{icon["body"]}</svg>\n')


icons = read_list()
missing = sorted({g for g in (glyph.split()[-1] for glyph in icons.values()) if not os.path.exists(drawing(g))})
if missing:
    fetch(missing)
for sheet, size, density, are_items in (("icons", SIZE, 1.5, False), ("icons-large", items.SIZE, items.DENSITY, True)):
    names = [name for name in icons if (name in items.PICTURES) == are_items]
    with ThreadPoolExecutor(8) as pool:
        sprites = list(pool.map(lambda name: sprite(name, icons[name], size, density), names))
    pack(sheet, sprites, density=density, colours=None, step=4)
