"""Draws the mouse pointer. Its tip is in the upper left corner of the picture."""
import os
import sys

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "ui"))

from brushes import blur, fade, line, path, star
from palette import PALETTE as P
from sheet import Sprite, pack

ARROW = "M4 4L4 48Q4 51 6.5 49L16 41L22.5 55.5Q23.5 57.5 25.5 56.6L31 54Q33 53 32 51L25.5 37L37.5 36Q41 35.6 38.5 33Z"

arrow = (blur("shade", 1.6) + path(ARROW, "#3A1A10", 'opacity="0.4" filter="url(#shade)" transform="translate(2 3)"')
         + fade("face", (0, "#FFFFFF"), (1, P["ParchmentDark"])) + path(ARROW, "url(#face)", line(P["Ink"], 4)))

pack("cursors", [
    Sprite("CursorArrow", 48, 64, arrow, pivot=(0, 1)),
    Sprite("CursorActivate", 64, 72, arrow + star(48, 54, 13, 6, fill=P["Gold"], more=line(P["GoldDark"], 3)), pivot=(0, 1)),
], density=1.5, colours=None)
