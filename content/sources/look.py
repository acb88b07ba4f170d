"""Draws docs/images/look.png, two sample screens with the game's sprites, and updates the list of sprites in docs/look.md."""
import base64
import os
import re
import sys
import xml.etree.ElementTree as xml

import sheet
from palette import PALETTE as P

ROOT = os.path.dirname(os.path.dirname(sheet.SOURCES))
DOCS = os.path.join(ROOT, "docs")


class Sheets:
    """Draws sprites of the generated sheets into an SVG, as the game would draw them."""

    def __init__(self):
        self.sprites, self.sheets, self.used = {}, {}, set()
        for file in sorted(os.listdir(sheet.SHEETS)):
            if file.endswith(".sheet.xml"):
                root = xml.parse(os.path.join(sheet.SHEETS, file)).getroot()
                name = file[:-len(".sheet.xml")]
                self.sheets[name] = []
                for s in root:
                    self.sprites[s.get("name")] = (root.get("texture"), float(root.get("density")), s)
                    self.sheets[name].append(s.get("name"))

    def size(self, name):
        _, density, s = self.sprites[name]
        return int(s.get("width")) / density, int(s.get("height")) / density

    def draw(self, name, x, y, w=None, h=None, more=""):
        """Draws a sprite with its top left corner at (x, y). Sprites with a border are nine-sliced."""
        texture, density, s = self.sprites[name]
        self.used.add(texture)
        sx, sy, sw, sh = (int(s.get(k)) for k in ("x", "y", "width", "height"))
        w, h = w or sw / density, h or sh / density
        left, bottom, right, top = (int(b) for b in s.get("border", "0 0 0 0").split())
        out = []
        for y0, y1, ty0, ty1 in self._bands(sh, top, bottom, h, density):
            for x0, x1, tx0, tx1 in self._bands(sw, left, right, w, density):
                if x1 > x0 and y1 > y0 and tx1 > tx0 and ty1 > ty0:
                    out.append(f'<svg x="{x + tx0:.3f}" y="{y + ty0:.3f}" width="{tx1 - tx0:.3f}" height="{ty1 - ty0:.3f}" '
                               f'viewBox="{sx + x0} {sy + y0} {x1 - x0} {y1 - y0}" preserveAspectRatio="none">'
                               f'<use xlink:href="#{texture}"/></svg>')
        return f'<g {more} shape-rendering="crispEdges">{"".join(out)}</g>'

    @staticmethod
    def _bands(size, before, after, wanted, density):
        a, b = before / density, after / density
        if a + b > wanted:
            a, b = wanted * a / (a + b), wanted * b / (a + b)
        return (0, before, 0, a), (before, size - after, a, wanted - b), (size - after, size, wanted - b, wanted)

    def document(self, width, height, body):
        images = ""
        for texture in sorted(self.used):
            path = os.path.join(sheet.SHEETS, texture)
            with open(path, "rb") as f:
                data = f.read()
            w, h = int.from_bytes(data[16:20], "big"), int.from_bytes(data[20:24], "big")
            images += (f'<image id="{texture}" width="{w}" height="{h}" '
                       f'xlink:href="data:image/png;base64,{base64.b64encode(data).decode()}"/>')
        return (f'<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="{width}" '
                f'height="{height}" viewBox="0 0 {width} {height}"><defs>{images}</defs>{body}</svg>')


def text(x, y, size, words, colour="Ink", font="Baloo 2", weight=700, anchor="middle", outline=None, outline_width=0.16):
    style = f'x="{x}" y="{y}" font-family="{font}" font-weight="{weight}" font-size="{size}" text-anchor="{anchor}"'
    under = ""
    if outline:
        under = f'<text {style} fill="{outline}" stroke="{outline}" stroke-width="{size * outline_width:.1f}" stroke-linejoin="round">{words}</text>'
    return under + f'<text {style} fill="{P.get(colour, colour)}">{words}</text>'


def title(x, y, size, words, colour="Cream", outline="#4A2C1A", anchor="middle"):
    return text(x, y, size, words, colour, "Fredoka", 600, anchor, outline)


def hub(s):
    d = s.draw
    out = ['<linearGradient id="sky" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#8AD0EE"/><stop offset=".45" stop-color="#E9F3C4"/>'
           '<stop offset=".46" stop-color="#9CCB62"/><stop offset="1" stop-color="#3F7F3C"/></linearGradient><rect width="1080" height="1920" fill="url(#sky)"/>']
    out += [d("PanelWood", 16, 16, 1048, 132), d("PortraitBack", 24, 8, 148, 148), d("IconOwl", 50, 34, 96, 96), d("PortraitEpic", 24, 8, 148, 148)]
    out += [d("BarFrame", 180, 54, 240, 56), d("BarFillExperience", 189, 63, 150, 36), title(300, 92, 30, "Level 7")]
    for i, (icon, amount) in enumerate((("IconEnergy", "24/30"), ("IconCoin", "1,250"), ("IconGem", "86"))):
        x = 450 + i * 205
        out += [d("PanelDark", x, 48, 190, 66), d(icon, x - 14, 42, 78, 78), text(x + 118, 94, 36, amount, "Cream")]
    out += [d("PanelStory", 60, 250, 960, 900), d("RibbonGreen", 240, 196, 600, 124), title(540, 270, 52, "Mossy Hollow", outline="#27512F")]
    out += [text(540, 392, 36, "The lantern moths have lost their words.", weight=500), d("Divider", 420, 412)]
    for i, (card, icon, name) in enumerate((("CardCommon", "IconFox", "Fern"), ("CardRare", "IconOwl", "Hoot"), ("CardEpic", "IconWolf", "Ash"), ("CardLegendary", "IconDragon", "Ember"))):
        x = 122 + i * 212
        out += [d(card, x, 484, 200, 270), d(icon, x + 38, 522, 124, 124), text(x + 100, 704, 36, name)]
        out += [d("Element" + ("Nature", "Storm", "Water", "Fire")[i], x - 14, 466, 72, 72), d("Gem" + card[4:], x + 146, 474, 56, 56)]
        out += [d("StarFull" if j <= i else "StarEmpty", x + 16 + j * 42, 744, 44, 44) for j in range(4)]
    out += [d("PanelInset", 120, 812, 840, 150), text(150, 900, 36, "Music", anchor="start"), d("SliderTrack", 300, 872, 330, 32), d("SliderFill", 300, 872, 210, 32), d("SliderKnob", 476, 850),
            d("SwitchOn", 660, 848), d("SwitchOff", 808, 848)]
    out += [d("ButtonGreen", 560, 984, 390, 124), title(755, 1054, 46, "Play", outline="#2E6A1E"), d("ButtonGold", 130, 984, 400, 124), title(330, 1054, 46, "Rewards", outline="#8A5212")]
    out += [d("Badge", 486, 968), text(516, 1012, 36, "3", "Cream"), d("ButtonClose", 950, 222)]
    for i, (tab, icon, name) in enumerate((("TabInactive", "IconShop", "Shop"), ("TabInactive", "IconBook", "Book"), ("TabActive", "IconHouse", "Home"), ("TabInactive", "IconSwords", "Battle"), ("TabInactive", "IconFriends", "Friends"))):
        out += [d(tab, i * 216, 1730, 216, 190), d(icon, i * 216 + 62, 1754, 92, 92), text(i * 216 + 108, 1890, 34, name)]
    out += [d("Bubble", 360, 1190, 640, 170), d("BubbleTail", 430, 1344), text(400, 1262, 36, "A word a day keeps the", anchor="start", weight=500), text(400, 1308, 36, "goblins away!", anchor="start", weight=500)]
    out += [d("ShadowRound", 120, 1520, 260, 90), d("IconBear", 130, 1330, 230, 230)]
    for i, c in enumerate(("Green", "Gold", "Blue", "Red", "Purple", "Wood", "Grey")):
        out += [d("Round" + c, 392 + i * 96, 1420, 92, 95), d("Sign" + ("Play", "Plus", "Search", "Cross", "Shuffle", "Back", "Lock")[i], 392 + i * 96 + 22, 1441, 48, 48)]
    out += [d("InputField", 400, 1540, 340, 88), text(430, 1596, 36, "Name", "InkSoft", weight=500, anchor="start"), d("DropDown", 750, 1540, 290, 88), text(780, 1596, 36, "English", anchor="start")]
    return "".join(out)


def battle(s):
    d = s.draw
    out = ['<linearGradient id="wood" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#3A4C78"/><stop offset=".35" stop-color="#B9789A"/>'
           '<stop offset=".4" stop-color="#5F8F4E"/><stop offset="1" stop-color="#27512F"/></linearGradient><rect width="1080" height="1920" fill="url(#wood)"/>']
    out += [d("Glow", 640, 120, 420, 420, 'opacity="0.5"'), d("ShadowRound", 100, 450, 260, 80), d("IconFox", 120, 270, 220, 220), d("ShadowRound", 720, 450, 280, 80), d("IconDragon", 740, 240, 250, 250)]
    for x, health, name, element in ((60, 0.8, "Fern", "ElementNature"), (640, 0.45, "Ember", "ElementFire")):
        out += [d("PanelDark", x, 100, 380, 120), d(element, x + 10, 104, 60, 60), text(x + 80, 152, 38, name, "Cream", anchor="start"), d("BarFrame", x + 14, 160, 352, 48),
                d("BarFillHealth", x + 22, 168, 336 * health, 29)]
    n, size = 9, 108
    out += [d("BoardFrame", 26, 540, 1028, 1040)]
    bonus = {(0, 0): "CellTripleWord", (8, 0): "CellTripleWord", (0, 8): "CellTripleWord", (8, 8): "CellTripleWord", (4, 4): "CellStart", (2, 2): "CellDoubleWord", (6, 6): "CellDoubleWord",
             (6, 2): "CellDoubleWord", (2, 6): "CellDoubleWord", (4, 1): "CellTripleLetter", (4, 7): "CellTripleLetter", (1, 4): "CellTripleLetter", (7, 4): "CellTripleLetter",
             (3, 0): "CellDoubleLetter", (5, 0): "CellDoubleLetter", (3, 8): "CellDoubleLetter", (5, 8): "CellDoubleLetter", (0, 6): "CellBlocked", (8, 2): "CellBlocked"}
    word = {(2 + i, 4): ("TilePlayed", c) for i, c in enumerate("FOREST")}
    word.update({(3, 5 + i): ("TileRight", c) for i, c in enumerate("WL")})
    word[(5, 5)] = ("TileLocked", "A")
    word[(5, 6)] = ("TileNormal", "T")
    for i in range(n):
        for j in range(n):
            x, y = 54 + i * size, 568 + j * size
            cell = bonus.get((i, j), "CellEmpty")
            out.append(d(cell, x, y, size, size))
            label = {"CellTripleWord": "3W", "CellDoubleWord": "2W", "CellTripleLetter": "3L", "CellDoubleLetter": "2L"}.get(cell)
            if (i, j) in word:
                tile, letter = word[i, j]
                out += [d(tile, x, y, size, size), title(x + 54, y + 67, 60, letter, "Ink", None)]
            elif label:
                out.append(title(x + 54, y + 64, 40, label, "Cream" if label[0] == "3" else "Ink", None))
    out += [d("CellTarget", 54 + 7 * size, 568 + 5 * size, size, size)]
    out += [d("Rack", 16, 1600, 1048, 164)]
    for i, (tile, c) in enumerate((("TileNormal", "Q"), ("TileNormal", "U"), ("TileRaised", "I"), ("TileFire", "L"), ("TileWater", "L"), ("TileNature", "E"), ("TileStorm", "R"))):
        y = 1608 - (14 if tile == "TileRaised" else 0)
        out += [d(tile, 40 + i * 144, y, 136, 136), title(40 + i * 144 + 64, y + 84, 76, c, "Ink", None), text(40 + i * 144 + 108, y + 100, 28, "10" if c == "Q" else "1")]
    out += [d("RoundBlue", 40, 1776, 124, 128), d("SignShuffle", 70, 1806), d("RoundWood", 180, 1776, 124, 128), d("SignRecall", 210, 1806), d("ButtonGreen", 330, 1778, 470, 124), title(565, 1848, 48, "Play word  24", outline="#2E6A1E"),
            d("ButtonGrey", 820, 1778, 230, 124), title(935, 1848, 44, "Pass", "#F4F1EA", "#857C6E")]
    return "".join(out)


def list_sprites(s):
    """Writes the names and sizes of the shared sprites between the markers in docs/look.md."""
    families = {}
    for sheet_name, names in s.sheets.items():
        if re.match(r"(start|ui|icons)(-\w+)?$", sheet_name):
            for name in names:
                width, height = s.size(name)
                size = f"{width:g} x {height:g}" + (", sliced" if s.sprites[name][2].get("border") else "")
                family = re.match(r"[A-Z][a-z]+", name).group(0)
                families.setdefault(family, {}).setdefault(size, []).append(name)
    lines = ""
    for _, sizes in sorted(families.items()):
        lines += "- " + "; ".join(f"{', '.join(sorted(names))} ({size})" for size, names in sorted(sizes.items())) + "\n"
    path = os.path.join(DOCS, "look.md")
    with open(path, encoding="utf-8") as f:
        page = f.read()
    start, end = "<!-- sprites: written by content/sources/look.py -->\n", "<!-- end of sprites -->"
    with open(path, "w", encoding="utf-8") as f:
        f.write(page[:page.index(start) + len(start)] + lines + page[page.index(end):])


def main():
    sheet.use_own_fonts()
    s = Sheets()
    left, right = hub(s), battle(s)
    body = f'<svg width="1080" height="1920">{left}</svg><svg x="1110" width="1080" height="1920">{right}</svg>'
    os.makedirs(os.path.join(DOCS, "images"), exist_ok=True)
    picture = os.path.join(DOCS, "images", "look.png")
    source = os.path.join(sheet.SHEETS, ".look.svg")
    with open(source, "w", encoding="utf-8") as f:
        f.write(s.document(2190, 1920, body))
    sheet._run("rsvg-convert", "--unlimited", "-o", picture, source)
    os.remove(source)
    if "--full" not in sys.argv:
        sheet._run("convert", picture, "-resize", "50%", picture)
    sheet._run("pngquant", "--force", "--speed", "1", "--strip", "--output", picture, "256", picture)
    list_sprites(s)


if __name__ == "__main__":
    main()
