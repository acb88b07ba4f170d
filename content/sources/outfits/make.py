"""Makes the icons of clothes and pet items by rendering their models.

    content/sources/make outfits     (run "make models" first)
"""
import base64
import os
import sys
from concurrent.futures import ProcessPoolExecutor
from dataclasses import replace

HERE = os.path.dirname(os.path.abspath(__file__))
SOURCES = os.path.dirname(HERE)
sys.path[:0] = [HERE, os.path.join(SOURCES, "gamedata"), SOURCES]
import outfits  # noqa: E402
from shot import Look, shot  # noqa: E402
from palette import PALETTE  # noqa: E402
from sheet import Sprite, pack  # noqa: E402

SIZE, DENSITY = 104, 1.5
CROWN = (0, 1.2, -0.02)  # origin of hats and masks, see models/avatars.py
CHEST = (0, 0.58, 0)
FACES = ("Figure Eyes", "Freckles", "Face Paint")
FACE = (0, 0.985, 0.195)   # the face's centre in the picture, and half the size of the visible square
BOY_HEAD = [Look("avatar/HeadM", face=["avatar/FaceM", "avatar/EyesM"])]
GIRL_HEAD = [Look("avatar/HeadF", face=["avatar/FaceF", "avatar/EyesF"])]
ITEMS = {item[1]: (category, *item) for category, items in outfits.items().items() for item in items}
ITEMS["Stick"] = ("Pet Toys", 0, "Stick", "IconStick", "", "", {"model": "petthings/ToyStick"})  # found in the forest and never sold


def worn_models(name):
    """The models of an item, each at its position on the figure."""
    category, *_, more = ITEMS[name]
    position = CROWN if category in ("Figure Hats", "Figure Masks") else CHEST if category == "Figure Bags" else (0, 0, 0)
    return [Look(more[key].replace("/Pf", "/"), position) for key in ("model", "right") if more.get(key)]


def pictured_models(name):
    """The models in an item's picture, and their rotation in degrees."""
    category, *_, more = ITEMS[name]
    if "parts" in more:
        parts = more["parts"].split(", ")
        clothes = [*(look for part in parts for look in worn_models(part)), *worn_models(name)]
        if category == "Wing Suits":
            clothes = [replace(look, arm_angle=58) for look in clothes]
        return [*clothes, *BOY_HEAD, *([] if "Hat" in parts[0] else [Look("avatar/HairM")])], 0 if category == "Wing Suits" else -20
    if name.endswith(" Wings"):
        return [replace(look, arm_angle=58) for look in worn_models(name)], 0
    if category in FACES:
        picture = more["textures"]["Style"]
        kind = "F" if picture.endswith("F") else "M"
        return [Look("avatar/Head" + kind, face=["avatar/Face" + kind, *([] if "Eyes" in picture else ["avatar/EyesM"]), picture]), Look("avatar/Hair" + kind)], 0
    if category == "Figure Hair":
        return [*worn_models(name), *(GIRL_HEAD if name != "Tousled Hair" else BOY_HEAD)], -20
    return worn_models(name), {"Figure Shoes": -40, "Figure Masks": -15, "Figure Bags": -60, "Fish": -70, "Saddles": -50}.get(category, -20)


def icon(name):
    """The icon of an item. Faces are shown enlarged, in a round frame."""
    is_face = ITEMS[name][0] in FACES
    picture = shot(*pictured_models(name), round(SIZE * DENSITY), FACE if is_face else None)
    svg = f'<image width="{SIZE}" height="{SIZE}" href="data:image/png;base64,{base64.b64encode(picture).decode()}"/>'
    if is_face:
        svg = f'<clipPath id="round"><circle cx="52" cy="52" r="48"/></clipPath><g clip-path="url(#round)"><rect width="104" height="104" fill="{PALETTE["SkyLight"]}"/>{svg}</g><circle cx="52" cy="52" r="48" fill="none" stroke="{PALETTE["WoodLight"]}" stroke-width="5"/>'
    return Sprite(ITEMS[name][3], SIZE, SIZE, svg)


def is_own(name):
    """Whether the icon is made here. Some items use another icon of the game."""
    return "icon" not in ITEMS[name][-1]


if __name__ == "__main__":
    with ProcessPoolExecutor(4) as pool:
        pack("outfits", list(pool.map(icon, filter(is_own, ITEMS))), density=DENSITY)
