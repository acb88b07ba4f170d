"""Gives the drawings of the icon set, which have no outline, the look of the game's own drawings."""
import base64
import math
import subprocess

import sheet
from palette import PALETTE

DIRECTIONS = [i * math.pi / 8 for i in range(16)]  # The outline is the drawing's shape, moved a little in each of them.


def outlined(sprite, density, share=0.035):
    """The sprite with a round outline, in a dark tone of the colours beside it, and with light on its upper left edges. It becomes a
    bitmap for a sheet of this density, because filters take very long on a large sheet.

    share  how wide the outline is, compared with the sprite; by default as on the potions
    """
    line = share * sprite.width
    drawing = sheet._nested(sprite, 0, line, line, sprite.width - 2 * line, sprite.height - 2 * line)
    svg = (f'<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="{sprite.width}" height="{sprite.height}">'
           f'{_filter(line)}<g filter="url(#outline)">{drawing}</g></svg>')
    # Twice as many pixels as the sheet has make the edges smooth.
    picture = subprocess.run(["rsvg-convert", "--zoom", str(2 * density)], input=svg.encode(), stdout=subprocess.PIPE, check=True).stdout
    image = f'<image width="{sprite.width}" height="{sprite.height}" href="data:image/png;base64,{base64.b64encode(picture).decode()}"/>'
    return sheet.Sprite(sprite.name, sprite.width, sprite.height, image)


def _filter(line):
    moved = "".join(f'<feOffset in="shape" dx="{line * math.cos(a):.3f}" dy="{line * math.sin(a):.3f}" result="moved{i}"/>' for i, a in enumerate(DIRECTIONS))
    red, green, blue = (round(0.75 * int(PALETTE["Ink"][i:i + 2], 16) / 255, 3) for i in (1, 3, 5))
    return f"""<filter id="outline" filterUnits="userSpaceOnUse" x="0" y="0" width="100%" height="100%" color-interpolation-filters="sRGB">
        <!-- the shape, without the faint haze around some drawings -->
        <feComponentTransfer in="SourceAlpha" result="shape"><feFuncA type="table" tableValues="0 0 0 .5 1 1 1 1 1"/></feComponentTransfer>
        <feComposite in="SourceGraphic" in2="shape" operator="in" result="drawing"/>
        {moved}<feMerge result="wide"><feMergeNode in="shape"/>{"".join(f'<feMergeNode in="moved{i}"/>' for i in range(len(DIRECTIONS)))}</feMerge>
        <!-- the nearest colours: blurred beyond the edge, made opaque, then darker, more saturated and warmer -->
        <feGaussianBlur in="SourceGraphic" stdDeviation="{line}"/>
        <feComponentTransfer><feFuncA type="table" tableValues="0{" 1" * 20}"/></feComponentTransfer>
        <feColorMatrix values=".48 -.24 -.02 0 {red} -.16 .33 -.02 0 {green} -.11 -.24 .5 0 {blue} 0 0 0 1 0"/>
        <feComposite in2="wide" operator="in" result="outline"/>
        <!-- the light -->
        <feOffset in="shape" dx="{line * 0.45}" dy="{line * 0.65}" result="lower"/>
        <feComposite in="shape" in2="lower" operator="out"/>
        <feGaussianBlur stdDeviation="{line * 0.18}"/>
        <feColorMatrix values="0 0 0 0 1 0 0 0 0 1 0 0 0 0 .92 0 0 0 .5 0"/>
        <feComposite in2="shape" operator="in" result="light"/>
        <feMerge><feMergeNode in="outline"/><feMergeNode in="drawing"/><feMergeNode in="light"/></feMerge></filter>"""
