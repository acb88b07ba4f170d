"""Makes the wallpapers of rooms, which can be tiled, and the colour fields of the dressing room.

    content/sources/make room
"""
import os
import subprocess
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, os.path.dirname(HERE))
from palette import PALETTE as C  # noqa: E402

BUNDLES = os.path.join(HERE, "..", "..", "bundles")
ROOM = os.path.join(BUNDLES, "data", "room")
SIZE = 256


def scattered(shape, places):
    """Copies of a shape, each as (x, y, rotation, size). What crosses an edge is repeated at the opposite one, so that the
    picture can be tiled."""
    return "".join(f'<g transform="translate({x + dx} {y + dy}) rotate({rotation}) scale({size})">{shape}</g>'
                   for x, y, rotation, size in places for dx in (-SIZE, 0, SIZE) for dy in (-SIZE, 0, SIZE))


LEAF = f'<path d="M0 -30 Q22 -6 0 30 Q-22 -6 0 -30Z" fill="{C["LeafLight"]}"/><path d="M0 -22 V34" stroke="{C["Leaf"]}" stroke-width="4" stroke-linecap="round"/>'
STAR = f'<path d="M0 -24 L7 -8 L24 -7 L11 4 L15 21 L0 12 L-15 21 L-11 4 L-24 -7 L-7 -8Z" fill="{C["GoldLight"]}" stroke="{C["GoldLight"]}" stroke-width="5" stroke-linejoin="round"/>'

WALLPAPERS = {
    "WallpaperLeaves": (C["Parchment"], scattered(LEAF, [(64, 60, 25, 1), (192, 70, -30, 1), (128, 150, 160, 0.9), (10, 190, -20, 1), (215, 215, 40, 0.8)])),
    "WallpaperStars": (C["NightLight"], scattered(STAR, [(60, 60, 10, 1), (190, 90, -12, 0.7), (110, 190, 25, 0.8), (235, 215, 0, 0.5), (20, 150, 15, 0.45)])),
}

for name, (ground, pattern) in WALLPAPERS.items():
    picture = os.path.join(ROOM, name + ".png")
    svg = f'<svg xmlns="http://www.w3.org/2000/svg" width="{SIZE}" height="{SIZE}"><rect width="{SIZE}" height="{SIZE}" fill="{ground}"/>{pattern}</svg>'
    subprocess.run(["rsvg-convert", "-o", picture], input=svg.encode(), check=True)
    subprocess.run(["pngquant", "--force", "--strip", "--output", picture, "32", picture], check=True)

# Hues from left to right; each gets lighter towards the top and darker towards the bottom.
FIELDS = {
    "ColorField": ["#8A4B2A", "#E5505C", "#F2703A", "#FFC53A", "#72BF3C", "#3FB8A8", "#4DB2EA", "#5468D6", "#9B7BE8", "#E86FB4", "#B9B3A6"],
    "SkinField": ["#FFD9C2", "#FFD3AE", "#F0B98D", "#DDA173", "#C58A5C", "#A66B42", "#855432", "#6B4129"],
}

for name, hues in FIELDS.items():
    stops = "".join(f'<stop offset="{n / (len(hues) - 1):.3f}" stop-color="{hue}"/>' for n, hue in enumerate(hues))
    shades = '<stop offset="0" stop-color="#FFF8E6" stop-opacity="0.75"/><stop offset="0.5" stop-color="#FFF8E6" stop-opacity="0"/><stop offset="0.5" stop-color="#2A1420" stop-opacity="0"/><stop offset="1" stop-color="#2A1420" stop-opacity="0.7"/>'
    svg = (f'<svg xmlns="http://www.w3.org/2000/svg" width="500" height="44"><defs><linearGradient id="hues">{stops}</linearGradient>'
           f'<linearGradient id="shades" x2="0" y2="1">{shades}</linearGradient></defs><rect width="500" height="44" fill="url(#hues)"/><rect width="500" height="44" fill="url(#shades)"/></svg>')
    subprocess.run(["rsvg-convert", "-o", os.path.join(BUNDLES, "scene", "avatarroom", name + ".png")], input=svg.encode(), check=True)
