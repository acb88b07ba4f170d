"""Packs the icons listed in icons.txt into their sprite sheets.

If svg/ lacks the drawing of an icon, it is copied from the icon set, which npm then downloads once.
"""
import json
import os
import subprocess
import sys
import tarfile
import tempfile

import items
from sheet import Sprite, pack

HERE = os.path.dirname(os.path.abspath(__file__))
SET = "@iconify-json/fluent-emoji@1.2.7"
SIZE = 104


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
missing = sorted({g for g in icons.values() if not os.path.exists(drawing(g))})
if missing:
    fetch(missing)
for sheet, size, density, are_items in (("icons", SIZE, 1.5, False), ("icons-large", items.SIZE, items.DENSITY, True)):
    pack(sheet, [Sprite(name, size, size, file=drawing(glyph)) for name, glyph in icons.items() if (name in items.PICTURES) == are_items],
         density=density, colours=None, step=4)
