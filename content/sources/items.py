"""The names of the pictures that are shown much larger than other icons, and so have sheets of their own: those of the items (in rewards,
offers and the shop) and a few others."""
import os
import sys

sys.path.append(os.path.join(os.path.dirname(os.path.abspath(__file__)), "gamedata"))
from catalogue import ITEMS  # noqa: E402

UNUSED = ("Furniture", "Wallpaper")
OTHERS = {
    "IconCalendar", "IconQuill", "IconScroll", "IconStrength", "IconTarget",  # news
    "IconBread", "IconMoon", "IconMushroom", "IconSnail",  # ads
    "IconCollision",  # a critical hit
    "StarFull",  # a new level
}
PICTURES = {item[2] for category, items in ITEMS.items() if category not in UNUSED for item in items if item[2].startswith("Icon")} | OTHERS
SIZE, DENSITY = 208, 1.125
