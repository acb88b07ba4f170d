"""Draws the pictures of the user interface: panels, buttons, bars, tiles, frames, particles.

They share one style: light from above, round shapes with a darker outline of the same hue, a bright edge at the top and a thick
edge at the bottom. Sizes are in canvas units.
"""
import math

import items
from brushes import colour_stops, blur, circle, fade, glow, leaf, line, path, rect, shadow, star
from palette import PALETTE as P, dark, light, mix
from sheet import Sprite, pack, save, use_own_fonts
from treasures import treasures

sprites, large = [], []


def add(name, width, height, svg, border=None, pivot=(0.5, 0.5), extrude=False):
    if name.removesuffix("Open") in items.PICTURES:
        shown = 360 if width == 160 else items.SIZE  # chests are the largest
        large.append(Sprite(name, shown, shown, f'<g transform="scale({shown / width})">{svg}</g>'))
    else:
        sprites.append(Sprite(name, width, height, svg, border=border, pivot=pivot, extrude=extrude))


# ---- panels ----------------------------------------------------------------------------------------

def panels():
    # The drawing leaves room for the shadow: 6 units at the sides, 4 above, 10 below.
    paper = (shadow(8, 12, 112, 108, 26, 3.5, 0.4)
             + fade("paper", (0, "#FFF8E2"), (0.4, P["Parchment"]), (0.6, P["Parchment"]), (1, "#F6E2B4"))
             + rect(6, 4, 116, 114, 28, P["ParchmentEdge"])
             + rect(9, 7, 110, 106, 25, "url(#paper)")
             + rect(14.5, 12.5, 99, 95, 20, more=line("#E3BE82", 2.5, 0.75))
             + path("M34 9.5H94", more=line("#FFFFFF", 3, 0.8)))
    add("PanelParchment", 128, 128, paper, border=44)

    def wood(x, y, w, h, r, top=0.0):
        grain = "".join(path(d, more=line(P["WoodDark"], 2, 0.28)) for d in (
            f"M{x + 16} {y + 12}H{x + w - 22}", f"M{x + 9} {y + 22}H{x + w * .8}",
            f"M{x + 12} {y + h - 12}H{x + w - 14}", f"M{x + w * .15} {y + h - 23}H{x + w - 9}"))
        return (rect(x - 3, y - 3, w + 6, h + 7, r + 3, dark("WoodDark", 0.25))
                + fade("wood", (0, P["WoodLight"]), (0.3, P["Wood"]), (0.7, P["Wood"]), (1, mix("Wood", "WoodDark", 0.5)))
                + rect(x, y, w, h, r, "url(#wood)") + grain
                + rect(x + 2, y + 2, w - 4, h - 4, r - 2, more=line(light("WoodLight", 0.45), 2.5, 0.55)))

    add("PanelWood", 128, 128, shadow(8, 12, 112, 108, 26, 3.5, 0.4) + wood(9, 7, 110, 106, 25), border=44)

    # The frame of a popup: parchment with a wooden border, and leaves in two corners.
    size = 256
    nails = "".join(circle(x, y, 5.5, P["Gold"], line(P["GoldDark"], 2)) for x, y in ((size - 24, 24), (24, size - 30)))
    berry = lambda x, y, r: circle(x, y, r, P["Berry"], line(P["BerryDark"], 2.5)) + circle(x - r * .3, y - r * .35, r * .3, "#FFFFFF", 'opacity="0.8"')
    corner = (leaf(44, 26, 50, -4) + leaf(26, 44, 50, 94) + leaf(38, 30, 52, 24) + leaf(30, 38, 52, 66) + leaf(28, 28, 44, 45, "LeafLight")
              + berry(27, 27, 9) + berry(45, 20, 7.5) + berry(20, 45, 7.5))
    other = f'<g transform="translate({size} {size - 4}) rotate(180)">{corner}</g>'
    add("PanelStory", size, size,
        shadow(10, 16, size - 20, size - 22, 38, 4, 0.45) + wood(9, 7, size - 18, size - 22, 38)
        + rect(25, 23, size - 50, size - 54, 24, dark("Wood", 0.45))
        + fade("paper", (0, P["ParchmentDark"]), (0.1, P["Parchment"]), (0.7, P["Parchment"]), (1, "#FFF6DD"))
        + rect(28, 27, size - 56, size - 61, 21, "url(#paper)") + nails + corner + other, border=104)

    add("PanelDark", 96, 96,
        rect(2, 2, 92, 92, 24, P["Night"], 'opacity="0.82"') + rect(3.5, 3.5, 89, 89, 22.5, more=line("#9DB4E8", 2, 0.35)), border=32)
    add("PanelInset", 96, 96,
        fade("in", (0, "#DDBD84"), (0.22, "#EDD5A2"), (1, "#F3DFB2")) + rect(2, 2, 92, 92, 22, "url(#in)", line("#CBA066", 2.5))
        + path("M24 92.5H72", more=line("#FFFFFF", 3, 0.7)), border=32)
    add("PanelInsetWood", 96, 96,
        fade("in", (0, dark("WoodDark", 0.35)), (0.25, mix("WoodDark", "Wood", 0.1)), (1, mix("WoodDark", "Wood", 0.25)))
        + rect(2, 2, 92, 92, 22, "url(#in)", line(dark("WoodDark", 0.4), 3)) + path("M24 93H72", more=line(P["WoodLight"], 2.5, 0.7)), border=32)
    add("PanelRow", 96, 96,  # a list row: paler than its panel
        shadow(6, 9, 84, 82, 20, 2, 0.25) + rect(4, 3, 88, 86, 21, "#DDB77C") + rect(6, 5, 84, 81, 19, "#FFFAEB"), border=32)
    add("PanelWhite", 64, 64, rect(0, 0, 64, 64, 20, "#FFFFFF"), border=22)
    add("PanelOutline", 64, 64, rect(3, 3, 58, 58, 17, more=line("#FFFFFF", 6)), border=22)
    add("PanelLeaf", 128, 128,
        shadow(8, 12, 112, 108, 26, 3.5, 0.4) + rect(6, 4, 116, 114, 28, P["Moss"])
        + fade("leaf", (0, "#5C9C4A"), (0.5, "#3F7F3C"), (1, "#336C37")) + rect(9, 7, 110, 106, 25, "url(#leaf)")
        + rect(11.5, 9.5, 105, 101, 22.5, more=line("#B9E58B", 2.5, 0.5)), border=44)


def ribbons():
    for name, colour in (("Red", "Berry"), ("Green", "Leaf"), ("Blue", "Sky"), ("Gold", "Gold"), ("Purple", "Epic")):
        edge, fold = dark(colour, 0.5), dark(colour, 0.38)
        tail = (path("M6 38H74V112H6L28 75Z", "url(#tail)", line(edge, 4))
                + path("M52 98L74 112V98Z", dark(colour, 0.62), line(edge, 3)))
        add("Ribbon" + name, 320, 124,
            shadow(56, 26, 208, 82, 14, 4, 0.35)
            + fade("tail", (0, mix(colour, fold, 0.35)), (1, fold)) + tail
            + f'<g transform="translate(320 0) scale(-1 1)">{tail}</g>'
            + fade("face", (0, light(colour, 0.3)), (0.3, P[colour]), (0.75, P[colour]), (1, dark(colour, 0.18)))
            + rect(50, 10, 220, 88, 12, "url(#face)", line(edge, 4))
            + path("M62 19H258", more=line("#FFFFFF", 3, 0.45)) + path("M62 89H258", more=line(edge, 2.5, 0.35)),
            border=(100, 40, 100, 40))


# ---- buttons ---------------------------------------------------------------------------------------

BUTTONS = (("Green", "#79C63E"), ("Gold", "#FFC23A"), ("Blue", "#4BAEEA"), ("Red", "#EC5A62"), ("Purple", "#AD6CE2"),
           ("Wood", "#C98F55"), ("Grey", "#C3BDB0"))


def buttons():
    for name, colour in BUTTONS:
        edge, lip = dark(colour, 0.58), dark(colour, 0.32)
        face = fade("face", (0, light(colour, 0.42)), (0.45, colour), (0.62, colour), (1, dark(colour, 0.08)))
        soft = name == "Grey"

        def body(top, deep):
            h = 108 - top - deep
            return (face + rect(5, top, 118, 108 - top + 5, 34, edge) + rect(8.5, top + 12, 111, 108 - top - 10, 30, lip)
                    + rect(8.5, top + 3.5, 111, h, 30, "url(#face)")
                    + rect(11.5, top + 6.5, 105, h - 6, 27, more=line("#FFFFFF", 3, 0.28 if soft else 0.4))
                    + path(f"M36 {top + 12}H92", more=line("#FFFFFF", 5, 0.35 if soft else 0.6)))

        add("Button" + name, 128, 120, shadow(10, 22, 108, 94, 32, 2.6, 0.4) + body(3, 10), border=(44, 50, 44, 44))
        add(f"Button{name}Pressed", 128, 120, shadow(12, 26, 104, 88, 30, 1.6, 0.35) + body(10, 3), border=(44, 50, 44, 44))

        def round_body(y, deep):
            return (glow("ball", (0, light(colour, 0.5)), (0.55, colour), (1, dark(colour, 0.1)), centre="50% 22% 85%")
                    + circle(60, y + deep / 2, 52, edge) + rect(8, y - 1, 104, deep / 2 + 1, 0, edge)
                    + circle(60, y + deep / 2 - 0.5, 48.5, lip) + circle(60, y - deep / 2 + 0.5, 48.5, "url(#ball)")
                    + circle(60, y - deep / 2 + 0.5, 45.5, more=line("#FFFFFF", 3, 0.35))
                    + path(f"M37 {y - deep / 2 - 26}Q60 {y - deep / 2 - 47} 83 {y - deep / 2 - 26}", more=line("#FFFFFF", 5.5, 0.5)))

        add("Round" + name, 120, 124, shadow(14, 22, 92, 96, 46, 2.6, 0.4) + round_body(59, 9), pivot=(0.5, 0.5))
        add(f"Round{name}Pressed", 120, 124, shadow(16, 26, 88, 90, 44, 1.6, 0.35) + round_body(63, 3))

    for name, colour, height in (("TabActive", "#FCEFCF", 4), ("TabInactive", "#D3A871", 14)):
        add(name, 128, 104,
            fade("t", (0, light(colour, 0.6)), (0.5, colour), (1, colour if height == 4 else dark(colour, 0.15)))
            + path(f"M6 104V{height + 30}Q6 {height} 36 {height}H92Q122 {height} 122 {height + 30}V104Z", P["ParchmentEdge"] if height == 4 else dark("Wood", 0.3))
            + path(f"M9.5 104V{height + 30}Q9.5 {height + 3.5} 36 {height + 3.5}H92Q118.5 {height + 3.5} 118.5 {height + 30}V104Z", "url(#t)")
            + path(f"M38 {height + 8}H90", more=line("#FFFFFF", 3, 0.7)), border=(44, 20, 44, 48))


# ---- controls --------------------------------------------------------------------------------------


def knob(x, y, r, colour="#FFFDF4", edge="#A9763F"):
    return (glow("knob", (0, "#FFFFFF"), (0.6, colour), (1, mix(colour, edge, 0.3)), centre="50% 25% 80%")
            + circle(x, y + 3, r, "#3A1A10", 'opacity="0.3"') + circle(x, y, r, edge) + circle(x, y, r - 3, "url(#knob)"))


def controls():
    for name, colour, at in (("SwitchOn", "#79C63E", 100), ("SwitchOff", "#BFAE93", 40)):
        add(name, 140, 80,
            fade("s", (0, dark(colour, 0.35)), (0.35, colour), (1, light(colour, 0.25)))
            + rect(4, 8, 132, 64, 32, dark(colour, 0.5)) + rect(7.5, 11.5, 125, 57, 28.5, "url(#s)")
            + (path("M32 41l9 9l17 -18", more=line("#FFFFFF", 7, 0.95)) if at > 70 else
               circle(98, 40, 10, more=line("#FFFFFF", 6, 0.8)))
            + knob(at, 39, 32))
    box = (fade("b", (0, "#E2C58E"), (0.35, "#FAEBC8"), (1, "#FFF9E8")))
    add("CheckOff", 72, 72, box + rect(5, 5, 62, 62, 18, "url(#b)", line("#A9763F", 4)))
    add("CheckOn", 72, 72, fade("b", (0, "#9BDB5C"), (1, "#62AE30")) + rect(5, 5, 62, 62, 18, "url(#b)", line(P["LeafDark"], 4))
        + path("M21 37l11 12l20 -25", more=line("#2E6A1E", 12, 0.5)) + path("M21 35l11 12l20 -25", more=line("#FFFFFF", 9.5)))
    add("RadioOff", 72, 72, box + circle(36, 36, 30, "url(#b)", line("#A9763F", 4)))
    add("RadioOn", 72, 72, box + circle(36, 36, 30, "url(#b)", line(P["LeafDark"], 4))
        + fade("dot", (0, "#9BDB5C"), (1, "#5BA62B")) + circle(36, 36, 17, "url(#dot)", line(P["LeafDark"], 2.5)))

    track = fade("t", (0, dark("WoodDark", 0.4)), (0.4, P["WoodDark"]), (1, mix("WoodDark", "Wood", 0.4)))
    add("SliderTrack", 64, 32, track + rect(2, 2, 60, 28, 14, "url(#t)", line(dark("WoodDark", 0.45), 3)), border=(16, 14, 16, 14))
    add("SliderFill", 64, 32, fade("f", (0, "#B6EA72"), (0.5, "#79C63E"), (1, "#5BA62B")) + rect(5, 5, 54, 22, 11, "url(#f)")
        + path("M16 10H48", more=line("#FFFFFF", 3, 0.6)), border=(16, 14, 16, 14))
    add("SliderKnob", 72, 76, knob(36, 36, 32) + circle(36, 36, 13, "url(#core)", line(P["LeafDark"], 2.5))
        + fade("core", (0, "#9BDB5C"), (1, "#5BA62B")))

    add("BarFrame", 96, 56, shadow(5, 8, 86, 44, 22, 1.8, 0.35)
        + fade("t", (0, dark("WoodDark", 0.55)), (0.5, dark("WoodDark", 0.3)), (1, dark("WoodDark", 0.15)))
        + fade("rim", (0, "#FFE9B0"), (0.5, "#DDA65A"), (1, "#A86A2E"))
        + rect(2, 2, 92, 49, 24.5, dark("WoodDark", 0.35)) + rect(4, 4, 88, 45, 22.5, "url(#rim)")
        + rect(8.5, 8.5, 79, 36, 18, "url(#t)"), border=(28, 27, 28, 27))
    for name, colour in (("Health", "#EE5360"), ("Energy", "#FFC02E"), ("Experience", "#45B0F0"), ("Shield", "#A9BFD8"),
                         ("Leaf", "#7CCB40"), ("White", "#E8E8E8")):
        add("BarFill" + name, 64, 36,
            fade("f", (0, mix(colour, "#FFFFFF", 0.5)), (0.45, colour), (0.65, colour), (1, dark(colour, 0.2 if name != "White" else 0.08)))
            + rect(1, 1, 62, 34, 17, "url(#f)") + path("M17 9H47", more=line("#FFFFFF", 5, 0.55)), border=(18, 17, 18, 17))

    add("ScrollTrack", 24, 64, rect(4, 1, 16, 62, 8, P["WoodDark"], 'opacity="0.28"'), border=(8, 20, 8, 20))
    add("ScrollThumb", 24, 64, fade("s", (0, P["WoodLight"]), (1, P["Wood"]), across=True)
        + rect(2, 1.5, 20, 61, 10, "url(#s)", line(P["WoodDark"], 2.5)), border=(10, 20, 10, 20))
    for name, edge, width in (("InputField", "#B98650", 3.5), ("InputFieldFocus", "#5FAE2E", 5)):
        add(name, 96, 88, fade("in", (0, "#E9CF9C"), (0.2, "#FFF7E0"), (1, "#FFFCF0")) + rect(4, 4, 88, 80, 22, "url(#in)", line(edge, width)), border=32)
    add("DropDown", 160, 88, fade("in", (0, "#FFFCF0"), (0.6, "#FBEBC5"), (1, "#EFD6A2")) + rect(4, 4, 152, 80, 22, "url(#in)", line("#B98650", 3.5))
        + path("M104 16V72", more=line("#CBA066", 2.5, 0.7)) + path("M118 37l12 13l12 -13", more=line(P["WoodDark"], 8)), border=(32, 32, 64, 32))
    add("PageDotOn", 32, 32, fade("d", (0, "#FFE58A"), (1, "#FFB82A")) + circle(16, 16, 12, "url(#d)", line(P["GoldDark"], 3)))
    add("PageDotOff", 32, 32, circle(16, 16, 8.5, "#FFF3D2", line(P["WoodDark"], 2.5) + ' opacity="0.75"'))


# ---- bubbles, badges, stars ------------------------------------------------------------------------

def small_things():
    add("Bubble", 112, 112, shadow(7, 11, 98, 94, 32, 3, 0.3) + rect(5, 4, 102, 98, 34, "#8A5B34") + rect(9, 8, 94, 90, 30, "#FFFDF4"), border=44)
    # The tail of a speech bubble. It covers the bubble's lower edge; its top is 8 units inside the bubble.
    add("BubbleTail", 48, 44, path("M3 4Q14 20 8 40Q34 30 43 4Z", "#8A5B34") + path("M7 0Q17 17 14 33Q33 23 39 0Z", "#FFFDF4"), pivot=(0.5, 1))
    add("Tooltip", 80, 80, shadow(6, 9, 68, 66, 18, 2.4, 0.4) + rect(4, 3, 72, 70, 20, "#F5D38A") + rect(7, 6, 66, 64, 17, "#4B2E22"), border=28)
    add("TooltipTail", 40, 28, path("M2 0L20 26L38 0Z", "#F5D38A") + path("M6.5 0L20 20L33.5 0Z", "#4B2E22"), pivot=(0.5, 1))
    red = fade("r", (0, "#F0706E"), (0.4, "#CC3644"), (1, "#AE2A3E"))
    add("Badge", 60, 60, red + circle(30, 32, 27, "#3A1A10", 'opacity="0.3"') + rect(3, 2, 54, 54, 27, "#FFFFFF") + rect(7, 6, 46, 46, 23, "url(#r)"), border=(29, 29, 29, 29))
    add("NotificationDot", 40, 40, red + circle(20, 21.5, 17, "#3A1A10", 'opacity="0.3"') + circle(20, 19, 17, "#FFFFFF") + circle(20, 19, 13, "url(#r)")
        + circle(16, 14, 3.5, "#FFFFFF", 'opacity="0.7"'))

    gold = fade("g", (0, "#FFF0A0"), (0.45, "#FFC93C"), (1, "#F79B1E"))
    add("StarFull", 104, 104, gold + star(52, 58, 41, 23, more=line("#3A1A10", 17, 0.28)) + star(52, 54, 41, 23, more=line("#A85B10", 17))
        + star(52, 54, 41, 23, fill="url(#g)", more=line("url(#g)", 9)) + path("M51 18L42 40L24 43", more=line("#FFFFFF", 5, 0.75)))
    add("StarEmpty", 104, 104, fade("g", (0, "#6B4A33"), (1, "#8F6A49")) + star(52, 54, 41, 23, more=line("#F2D7A2", 17, 0.9))
        + star(52, 54, 41, 23, fill="url(#g)", more=line("url(#g)", 10)))

    for name, rotation in (("Right", 0), ("Down", 90), ("Left", 180), ("Up", 270)):
        turned = lambda svg, down=0: f'<g transform="translate(0 {down}) rotate({rotation} 40 40)">{svg}</g>'
        wedge = lambda colour, width, more="": path("M28 16L56 40L28 64Z", colour, line(colour, width) + more)
        shine = "M30 58L50 41" if rotation in (180, 270) else "M30 22L50 39"  # the side facing the light
        add("Arrow" + name, 80, 80, turned(wedge("#3A1A10", 20, ' opacity="0.28"'), 3) + turned(wedge("#A85B10", 20) + wedge("#FFC93C", 11))
            + turned(path(shine, more=line("#FFF3B8", 5, 0.9))))

    cross = "M{0} {0}L{1} {1}M{1} {0}L{0} {1}"
    colour = "#EC5A62"
    add("ButtonClose", 96, 100,
        shadow(12, 18, 72, 78, 36, 2.4, 0.4) + glow("ball", (0, light(colour, 0.5)), (0.55, colour), (1, dark(colour, 0.1)), centre="50% 22% 85%")
        + circle(48, 50, 43, dark(colour, 0.55)) + circle(48, 49.5, 40, dark(colour, 0.32)) + circle(48, 45, 39.5, "url(#ball)")
        + circle(48, 45, 37, more=line("#FFFFFF", 2.5, 0.4))
        + path(cross.format(34, 62), more=line(dark(colour, 0.45), 14) + ' transform="translate(0 -1)"')
        + path(cross.format(34, 62), more=line("#FFFFFF", 10) + ' transform="translate(0 -4)"'))

    leaves = ""
    for i in range(10):
        rotation = i * 36 - 90
        x, y = 64 + 27 * math.cos(math.radians(rotation)), 64 + 27 * math.sin(math.radians(rotation))
        colour = mix("LeafLight", "LeafDark", i / 9)
        leaves += f'<g opacity="{0.25 + 0.75 * i / 9:.2f}">{leaf(x, y, 32, rotation + 20, colour)}</g>'
    add("Spinner", 128, 128, leaves)


# ---- frames ----------------------------------------------------------------------------------------

RARITIES = ("Common", "Rare", "Epic", "Legendary")


def frames():
    for name in RARITIES:
        edge = dark(name, 0.55)
        rim = fade("rim", (0, light(name, 0.6)), (0.35, P[name]), (0.7, P[name]), (1, dark(name, 0.3)))
        gems = {"Common": 0, "Rare": 1, "Epic": 2, "Legendary": 3}[name]
        w, h = 176, 208
        corners = ""
        for x, y, sx, sy in ((0, 0, 1, 1), (w, 0, -1, 1), (0, h - 4, 1, -1), (w, h - 4, -1, -1)):
            if gems == 0:
                break
            gem = path("M11 11L36 9Q30 24 24 24Q24 30 9 36Z", light(name, 0.35), line(edge, 3))
            if gems > 1:
                gem += circle(20, 20, 6.5, "#FFF6D0" if gems == 3 else light(name, 0.75), line(edge, 2.5))
            corners += f'<g transform="translate({x} {y}) scale({sx} {sy})">{gem}</g>'
        back = shadow(9, 14, w - 18, h - 22, 26, 3, 0.4)
        base = (back + rim + fade("field", (0, light(name, 0.72)), (0.5, light(name, 0.45)), (1, mix(name, "#FFFBEA", 0.2)))
                + rect(6, 5, w - 12, h - 14, 28, edge) + rect(9.5, 8.5, w - 19, h - 21, 25, "url(#rim)")
                + rect(20, 19, w - 40, h - 42, 16, edge) + rect(23, 22, w - 46, h - 48, 13, "url(#field)"))
        add("Card" + name, w, h, base + corners, border=52)

        hole = 'fill-rule="evenodd"'

        def frame_path(inset_out, r_out, inset_in, r_in, s=128):
            def box(i, r):
                a, b = i, s - i
                return f"M{a + r} {a}H{b - r}Q{b} {a} {b} {a + r}V{b - r}Q{b} {b} {b - r} {b}H{a + r}Q{a} {b} {a} {b - r}V{a + r}Q{a} {a} {a + r} {a}Z"
            return box(inset_out, r_out) + box(inset_in, r_in)

        add("Frame" + name, 128, 128, rim + path(frame_path(2, 30, 17, 17), edge, hole) + path(frame_path(5, 27, 14, 20), "url(#rim)", hole)
            + path("M34 8H94", more=line("#FFFFFF", 3, 0.6)), border=40)
        add("Portrait" + name, 160, 160, rim + circle(80, 80, 68, more=line(edge, 20)) + circle(80, 80, 68, more=line("url(#rim)", 13))
            + path("M38 33Q80 0 122 33", more=line("#FFFFFF", 4, 0.6)))


def medals():
    """Round signs: the elements, the rarities, the places on a map."""
    def medal(colour, sign, rim="Gold"):
        return (shadow(8, 12, 80, 80, 40, 2, 0.4) + fade("rim", (0, light(rim, 0.6)), (0.5, P.get(rim, rim)), (1, dark(rim, 0.25)))
                + glow("f", (0, light(colour, 0.45)), (0.6, P.get(colour, colour)), (1, dark(colour, 0.22)), centre="50% 28% 78%")
                + circle(48, 46, 43, dark(rim, 0.6)) + circle(48, 46, 40, "url(#rim)") + circle(48, 46, 32.5, dark(colour, 0.5)) + circle(48, 46, 30, "url(#f)") + sign
                + path("M24 19.5A36 36 0 0 1 72 19.5", more=line("#FFFFFF", 4, 0.7)))

    def sign(d, colour, more=""):
        return path(d, "#FFFDF0", line(dark(colour, 0.45), 3.5)) + more

    signs = {
        "Fire": sign("M49 22C51 32 66 38 66 53A18 17 0 0 1 30 53C30 44 36 41 37 33C42 35 43 39 43 42C48 37 49 30 49 22Z", "Fire", path("M48 47C50 53 56 54 56 60A8 7.5 0 0 1 40 60C40 55 46 53 48 47Z", P["Fire"])),
        "Water": sign("M48 21C54 34 65 41 65 53A17 17 0 0 1 31 53C31 41 42 34 48 21Z", "Water", path("M39 54A9 9 0 0 0 47 62", more=line(P["Water"], 4))),
        "Nature": sign("M30 62C24 38 42 24 68 26C71 50 56 68 34 62Z", "Nature", path("M28 68C36 56 46 46 58 37", more=line(dark("Nature", 0.35), 4))),
        "Storm": sign("M53 20L32 49H46L41 71L65 41H50Z", "Storm"),
    }
    for name, drawn in signs.items():
        add("Element" + name, 96, 96, medal(name, drawn))

    gems = {"Common": (5, 0), "Rare": (4, 0), "Epic": (6, 0), "Legendary": (8, 22.5)}
    for name, (corners, rotation) in gems.items():
        def ring(r, cy=32):
            return [(32 + r * (0.86 if corners == 4 else 1) * math.cos(math.radians(rotation - 90 + i * 360 / corners)), cy + r * math.sin(math.radians(rotation - 90 + i * 360 / corners))) for i in range(corners)]
        outer, inner = ring(25, 31), ring(13, 31)
        facets = ""
        for i in range(corners):
            (x0, y0), (x1, y1), (x2, y2), (x3, y3) = outer[i], outer[(i + 1) % corners], inner[(i + 1) % corners], inner[i]
            up = ((y0 + y1) / 2 - 31) / 25
            colour = light(name, 0.15 - 0.5 * up) if up < 0.1 else dark(name, 0.32 * up)
            facets += path(f"M{x0:.1f} {y0:.1f}L{x1:.1f} {y1:.1f}L{x2:.1f} {y2:.1f}L{x3:.1f} {y3:.1f}Z", colour)
        edge = "M" + "L".join(f"{x:.1f} {y:.1f}" for x, y in outer) + "Z"
        core = "M" + "L".join(f"{x:.1f} {y:.1f}" for x, y in inner) + "Z"
        add("Gem" + name, 64, 64, path(edge, "#2A1420", line("#2A1420", 8) + ' opacity="0.3" transform="translate(0 3)"') + path(edge, dark(name, 0.55), line(dark(name, 0.55), 8))
            + facets + path(core, light(name, 0.35)) + circle(27, 24, 3.2, "#FFFFFF", 'opacity="0.9"'))

    add("NodeOpen", 96, 96, medal("#FFC23A", star(48, 47, 17, 9.5, fill="#FFFDF0", more=line(dark("#FFC23A", 0.45), 3)), "Parchment"))
    add("NodeDone", 96, 96, medal("#79C63E", path("M34 46L44 57L62 36", more=line(P["LeafDark"], 12) + ' transform="translate(0 2)"') + path("M34 46L44 57L62 36", more=line("#FFFFFF", 8.5)), "Parchment"))
    add("NodeLocked", 96, 96, medal("#A79F94", path("M39 45V38A9 9 0 0 1 57 38V45", more=line("#FFFDF0", 5.5)) + rect(34, 44, 28, 21, 6, "#FFFDF0") + path("M48 52V57", more=line("#857C6E", 5)), "#D6CDBD"))
    add("NodeBoss", 96, 96, medal("Berry", path("M30 58L27 33L39 43L48 27L57 43L69 33L66 58Z", "#FFE58A", line(P["BerryDark"], 3.5)) + path("M33 64H63", more=line("#FFE58A", 5))))
    add("NodeDot", 32, 24, '<ellipse cx="16" cy="13" rx="12" ry="8.5" fill="#7A4A28" opacity="0.55"/><ellipse cx="16" cy="11" rx="12" ry="8" fill="#FFF3D0"/>')
    add("MapPin", 72, 96, '<ellipse cx="36" cy="88" rx="16" ry="6" fill="#2A1420" opacity="0.35"/>' + glow("f", (0, "#FF9C94"), (0.6, P["Berry"]), (1, "#C4384A"), centre="45% 25% 80%")
        + path("M36 88C30 70 8 58 8 34A28 28 0 0 1 64 34C64 58 42 70 36 88Z", "url(#f)", line(P["BerryDark"], 4.5)) + circle(36, 34, 12.5, "#FFFDF0", line(P["BerryDark"], 3.5)), pivot=(0.5, 0.08))
    add("PortraitBack", 160, 160, fade("sky", (0, "#BFE8FA"), (0.58, "#EAF6CF"), (0.6, "#A6D36C"), (1, "#5E9E45")) + circle(80, 80, 67, "url(#sky)"))


# ---- letters and board -----------------------------------------------------------------------------

def tiles():
    kinds = (  # face, side, outline, how high it stands
        ("TileNormal", "#FFF3D0", "#D9A35C", "#7A4A28", 12), ("TilePressed", "#F7E3B4", "#C98F4C", "#7A4A28", 5),
        ("TileRaised", "#FFFAE6", "#E5AE5C", "#C27A12", 16), ("TilePlayed", "#FFE08A", "#D9932A", "#8A5212", 8),
        ("TileRight", "#CDEFA0", "#6FB23C", "#336C22", 10), ("TileWrong", "#FFC9BE", "#D9605A", "#8E2A38", 10),
        ("TileLocked", "#C9C6CF", "#8D879A", "#524B63", 10), ("TileFire", "#FFD0AE", "#E87A3C", "#94381A", 12),
        ("TileWater", "#C9E8FB", "#4F9FDE", "#1F5590", 12), ("TileNature", "#D6F0B4", "#6DB046", "#2E6A2A", 12),
        ("TileStorm", "#E2D8FB", "#9A7EDE", "#513A94", 12))
    for name, face, side, edge, deep in kinds:
        top = 20 - deep if name != "TilePressed" else 13
        raised = name == "TileRaised"
        h = 118 - deep - top
        svg = (shadow(10, top + 12, 108, 118 - top - 8, 22, 3.4 if raised else 2.2, 0.5 if raised else 0.35)
               + fade("f", (0, light(face, 0.75)), (0.5, face), (1, mix(face, side, 0.16)))
               + fade("side", (0, side), (1, dark(side, 0.2)))
               + rect(6, top - 3, 116, 118 - top + 5, 25, edge) + rect(9, top + 20, 110, 118 - top - 21, 22, "url(#side)")
               + rect(9, top, 110, h, 22, "url(#f)") + rect(11, top + 2, 106, h - 4, 20, more=line("#FFFFFF", 3, 0.65)))
        if name == "TileLocked":
            svg += (path(f"M96 {top + 19}v-4a7 7 0 0 1 14 0v4", more=line(edge, 4) + ' transform="translate(-5 3)"')
                    + rect(87, top + 21, 22, 17, 5, edge) + circle(98, top + 29, 3, "#FFF3D0"))
        if name == "TileRight":
            svg += circle(105, top + 15, 14, edge) + path(f"M98 {top + 15}L103 {top + 20}L112 {top + 9}", more=line("#FFFFFF", 4.5))
        add(name, 128, 128, svg)

    cells = (("CellEmpty", "#E9CF9F", "#C79F66", 0), ("CellDoubleLetter", "#A5DBF5", "#5FA9D6", 2), ("CellTripleLetter", "#5AA5E8", "#2F6FB5", 3),
             ("CellDoubleWord", "#FBB9B4", "#DC7C7C", 2), ("CellTripleWord", "#EE6A6E", "#B5394C", 3), ("CellStart", "#FFD766", "#D79A26", 0),
             ("CellBlocked", "#8C6A4C", "#5E4129", 0))
    for name, colour, edge, pips in cells:
        svg = (fade("c", (0, mix(colour, edge, 0.55)), (0.18, colour), (1, light(colour, 0.28)))
               + rect(3, 3, 90, 90, 17, edge) + rect(5.5, 6, 85, 84.5, 15, "url(#c)"))
        mark = "#FFFFFF" if name.startswith("CellT") else dark(edge, 0.15)
        for i in range(pips):
            svg += circle(48 + (i - (pips - 1) / 2) * 15, 80, 4.6, mark, 'opacity="0.8"')
        if name == "CellStart":
            svg += star(48, 50, 24, 13.5, fill="#FFF6D2", more=line("#D08A1A", 5)) + star(48, 50, 24, 13.5, fill="#FFF6D2", more=line("#FFF6D2", 2))
        if name == "CellBlocked":
            svg += leaf(44, 66, 40, -120, "#6FA045") + leaf(50, 68, 42, -58, "#5B8F3E") + circle(48, 68, 8, P["Berry"], line(P["BerryDark"], 2.5))
        add(name, 96, 96, svg)
    add("CellTarget", 96, 96, rect(6, 6, 84, 84, 15, "#FFFFFF", 'fill-opacity="0.25" ' + line("#FFFFFF", 7)))

    size = 176
    add("BoardFrame", size, size,
        shadow(9, 15, size - 18, size - 22, 32, 4, 0.45) + rect(4, 3, size - 8, size - 12, 34, dark("WoodDark", 0.3))
        + fade("w", (0, P["WoodLight"]), (0.3, P["Wood"]), (0.75, P["Wood"]), (1, mix("Wood", "WoodDark", 0.5)))
        + rect(7.5, 6.5, size - 15, size - 20, 30, "url(#w)") + rect(10, 9, size - 20, size - 25, 28, more=line(light("WoodLight", 0.5), 2.5, 0.6))
        + path(f"M40 16H{size - 52}M48 {size - 24}H{size - 36}", more=line(P["WoodDark"], 2, 0.35))
        + rect(25, 24, size - 50, size - 55, 18, dark("WoodDark", 0.2)) + rect(28, 28, size - 56, size - 61, 15, "#B98D5A")
        + "".join(circle(x, y, 4.2, P["Gold"], line(P["GoldDark"], 1.8)) for x in (20, size - 20) for y in (19, size - 27)), border=56)
    add("Rack", 160, 112,  # the shelf that holds the player's letters
        shadow(8, 14, 144, 92, 24, 3.5, 0.45) + rect(4, 4, 152, 100, 26, dark("WoodDark", 0.3))
        + fade("w", (0, P["WoodDark"]), (0.55, mix("WoodDark", "Wood", 0.45)), (1, P["Wood"])) + rect(7.5, 7.5, 145, 92, 23, "url(#w)")
        + fade("l", (0, P["WoodLight"]), (1, P["Wood"])) + rect(7.5, 74, 145, 25.5, 12.5, "url(#l)") + path("M24 79H136", more=line("#FFE9B8", 3, 0.6)),
        border=(44, 42, 44, 40))


# ---- light, shadow, particles: white, to be tinted --------------------------------------------------

def effects():
    def soft(*stops):
        return glow("g", *stops)

    add("White", 8, 8, rect(0, 0, 8, 8, 0, "#FFFFFF"), extrude=True)
    add("Disc", 128, 128, circle(64, 64, 63, "#FFFFFF"))
    add("Ring", 128, 128, circle(64, 64, 56, more=line("#FFFFFF", 13)))
    add("Glow", 192, 192, soft(*[(i / 10, "#FFFFFF", round((1 - i / 10) ** 2 * (1 + i / 5), 3)) for i in range(11)]) + circle(96, 96, 96, "url(#g)"))
    add("ShadowRound", 160, 80, soft(*[(i / 10, "#2A1420", round(0.6 * (1 - (i / 10) ** 2) ** 2, 3)) for i in range(11)])
        + '<ellipse cx="80" cy="40" rx="80" ry="40" fill="url(#g)"/>')
    add("ShadowBox", 96, 96, blur("b", 8) + rect(20, 20, 56, 56, 14, "#2A1420", 'opacity="0.6" filter="url(#b)"'), border=40)
    add("Vignette", 256, 256, glow("g", (0, "#1A0F22", 0), (0.55, "#1A0F22", 0), (0.75, "#1A0F22", 0.14), (0.9, "#1A0F22", 0.36), (1, "#1A0F22", 0.55), centre="50% 50% 71%")
        + rect(0, 0, 256, 256, 0, "url(#g)"), extrude=True)
    add("FadeDown", 8, 128, fade("f", (0, "#FFFFFF"), (1, "#FFFFFF", 0)) + rect(0, 0, 8, 128, 0, "url(#f)"), extrude=True)
    rays = "".join(path(f"M160 160L{160 + 158 * math.cos(a - .12):.1f} {160 + 158 * math.sin(a - .12):.1f}L{160 + 158 * math.cos(a + .12):.1f} {160 + 158 * math.sin(a + .12):.1f}Z", "url(#g)")
                   for a in (i * math.pi / 6 for i in range(12)))
    # They are enlarged so much that pixels would show at hard edges.
    add("Rays", 320, 320, f'<radialGradient id="g" gradientUnits="userSpaceOnUse" cx="160" cy="160" r="158">{colour_stops(((0, "#FFFFFF", .95), (.5, "#FFFFFF", .5), (1, "#FFFFFF", 0)))}</radialGradient>'
        + blur("b", 0.5) + f'<g filter="url(#b)">{rays}</g>')
    add("ParticleDot", 32, 32, soft((0, "#FFFFFF"), (0.45, "#FFFFFF", 0.9), (1, "#FFFFFF", 0)) + circle(16, 16, 16, "url(#g)"))
    add("ParticleSparkle", 64, 64, soft((0, "#FFFFFF", 0.8), (1, "#FFFFFF", 0)) + circle(32, 32, 20, "url(#g)")
        + path("M32 1Q34 30 63 32Q34 34 32 63Q30 34 1 32Q30 30 32 1Z", "#FFFFFF"))
    add("ParticleStar", 48, 48, star(24, 25, 17, 9.5, fill="#FFFFFF", more=line("#FFFFFF", 7)))
    add("ParticleLeaf", 48, 48, leaf(6, 40, 48, -45, "Leaf"))
    add("ParticleLeafGold", 48, 48, leaf(6, 40, 48, -45, "#F0A030"))
    add("ParticlePetal", 40, 40, path("M6 34C-2 12 18 2 34 6C38 22 28 42 6 34Z", "#FFB7C8") + path("M8 32C12 20 20 12 32 8", more=line("#FFFFFF", 3, 0.6)))
    add("ParticleSmoke", 64, 64, soft((0, "#FFFFFF", 0.85), (0.6, "#FFFFFF", 0.5), (1, "#FFFFFF", 0)) + "".join(
        circle(x, y, r, "url(#g)") for x, y, r in ((24, 36, 22), (40, 34, 23), (32, 23, 21), (33, 43, 20))))
    add("ParticleDrop", 40, 40, path("M20 2C26 14 33 19 33 27A13 12 0 0 1 7 27C7 19 14 14 20 2Z", "#FFFFFF"))
    add("ParticleConfetti", 24, 32, '<g transform="rotate(14 12 16)">' + rect(5, 4, 14, 24, 3, "#FFFFFF") + "</g>")


# ---- white symbols for buttons ---------------------------------------------------------------------

def signs():
    s = lambda d, width=9: path(d, more=line("#FFFFFF", width))
    f = lambda d: path(d, "#FFFFFF", line("#FFFFFF", 4))
    shapes = {
        "Check": s("M14 34L27 47L51 19", 11), "Cross": s("M17 17L47 47M47 17L17 47", 11), "Plus": s("M32 13V51M13 32H51", 11),
        "Minus": s("M13 32H51", 11), "Back": s("M28 14L11 32L28 50M13 32H53", 10), "Forward": s("M36 14L53 32L36 50M51 32H11", 10),
        "ChevronLeft": s("M40 12L20 32L40 52", 11), "ChevronRight": s("M24 12L44 32L24 52", 11),
        "ChevronUp": s("M12 42L32 22L52 42", 11), "ChevronDown": s("M12 24L32 44L52 24", 11),
        "Play": f("M20 12L50 32L20 52Z"), "Pause": s("M22 15V49M42 15V49", 12), "Menu": s("M12 17H52M12 32H52M12 47H52", 9),
        "Shuffle": s("M9 20H17C32 20 31 45 47 45H53M9 45H17C22 45 25 42 28 38M35 27C38 23 41 20 47 20H53", 7) + f("M47 12L57 20L47 28Z") + f("M47 37L57 45L47 53Z"),
        "Recall": s("M12 50H52", 9) + s("M32 10V36M20 26L32 38L44 26", 9),
        "Refresh": s("M50 32A18 18 0 1 1 43 17.5", 8) + f("M37 8L51 14L40 25Z"),
        "Undo": s("M18 24H38A13 13 0 0 1 38 50H24", 9) + f("M23 11L9 24L23 37Z"),
        "Lock": path("M20 30V22A12 12 0 0 1 44 22V30", more=line("#FFFFFF", 7)) 
            + path("M20 29H44Q52 29 52 37V48Q52 56 44 56H20Q12 56 12 48V37Q12 29 20 29ZM28.5 39V46A3.5 3.5 0 0 0 35.5 46V39A3.5 3.5 0 0 0 28.5 39Z", "#FFFFFF", 'fill-rule="evenodd"'),
        "Search": circle(27, 27, 16, more=line("#FFFFFF", 8)) + s("M40 40L53 53", 10),
        "Info": circle(32, 13, 6.5, "#FFFFFF") + s("M32 29V52", 11), "Question": s("M20 22A12.5 12.5 0 1 1 37 32C33 34 32 36 32 41", 9) + circle(32, 54, 5.8, "#FFFFFF"),
        "Home": f("M9 31L32 11L55 31H49V53H38V39H26V53H15V31Z"), "Sort": s("M12 17H52M12 32H40M12 47H28", 9),
        "Edit": s("M14 50L17 39L42 14L50 22L25 47Z", 6) + f("M14 50L17 39L25 47Z"), "Trash": s("M12 18H52M25 18V11H39V18", 7) + f("M17 24H47L44 54H20Z"),
        "FullScreen": s("M12 24V12H24M40 12H52V24M52 40V52H40M24 52H12V40", 8),
    }
    for name, svg in shapes.items():
        add("Sign" + name, 64, 64, svg)


def logo():
    """The game's name in a curve, letter by letter, with a quill and leaves."""
    word, size = "Quillhaven", 168
    widths = {"Q": 792, "u": 560, "i": 242, "l": 301, "h": 554, "a": 563, "v": 564, "e": 537, "n": 563}
    steps = [widths[c] * size / 1000 for c in word]
    x, letters, centre = 480 - sum(steps) / 2, [], 480
    for c, step in zip(word, steps):
        middle = x + step / 2
        off = (middle - centre) / 480
        letters.append((c, middle, 264 + 52 * off * off, off * 12))
        x += step

    def write(fill, more="", down=0.0):
        return "".join(f'<text transform="translate({mx:.1f} {my + down:.1f}) rotate({rotation:.1f})" font-family="Fredoka" font-weight="600" font-size="{size}" '
                       f'text-anchor="middle" fill="{fill}" {more}>{c}</text>' for c, mx, my, rotation in letters)

    wide = lambda colour, width: f'stroke="{colour}" stroke-width="{width}" stroke-linejoin="round"'
    quill = ('<g transform="translate(806 170) rotate(4) scale(1.15)">' + path("M-38 66C-58 8 -16 -66 66 -92C84 -34 44 34 -18 52Z", "url(#plume)", line(P["Moss"], 8))
             + path("M-54 104C-30 36 6 -24 48 -66", more=line(P["Moss"], 7)) + path("M6 34L-8 0M32 6L22 -30M52 -24L48 -50", more=line(P["LeafDark"], 5, .7)) + "</g>")
    sprig = lambda x, y, rotation: f'<g transform="translate({x} {y}) rotate({rotation})">' + leaf(0, 0, 66, -48) + leaf(0, 0, 70, 0, "LeafLight") + leaf(0, 0, 62, 46) + circle(0, 0, 12, P["Berry"], line(P["BerryDark"], 4)) + circle(-4, -5, 3.5, "#FFFFFF", 'opacity=".8"') + "</g>"
    add("Logo", 960, 370,
        blur("soft", 7) + fade("plume", (0, "#FFFFFF"), (0.5, "#DDF0B4"), (1, "#8CC454"))
        + '<linearGradient id="gold" gradientUnits="userSpaceOnUse" x1="0" y1="-130" x2="0" y2="10"><stop offset="0" stop-color="#FFF6C0"/><stop offset=".5" stop-color="#FFD04A"/><stop offset="1" stop-color="#F4961E"/></linearGradient>'
        + f'<g filter="url(#soft)" opacity="0.45">{write("#1A0F22", wide("#1A0F22", 42), 14)}</g>' + quill
        + write(P["Moss"], wide(P["Moss"], 44), 9) + write("#3F7F3C", wide("#3F7F3C", 42))
        + "".join(f'<ellipse cx="{mx}" cy="{my - h:.0f}" rx="34" ry="34" fill="#3F7F3C"/>' for c, mx, my, _ in letters for h in (56 if c == "Q" else 40,) if c in "Qa")
        + write("#7A3E12", wide("#7A3E12", 20), 5) + write("#FFF8E0", wide("#FFF8E0", 15)) + write("url(#gold)")
        + sprig(84, 312, 196) + sprig(888, 318, -16))


def app_icon():
    """The icon of the window and the taskbar: a letter tile in the grass."""
    add("AppIcon", 128, 128,
        fade("g", (0, "#A6DB62"), (1, "#3F8A35")) + rect(2, 2, 124, 124, 30, P["Moss"]) + rect(6, 5, 116, 114, 26, "url(#g)") + path("M34 10H94", more=line("#FFFFFF", 4, 0.5))
        + '<g transform="rotate(-6 64 64)">' + fade("f", (0, "#FFFDF2"), (1, "#FFE9B4")) + rect(21, 21, 86, 92, 21, "#7A4A28") + rect(25, 50, 78, 59, 18, "#D9A35C") + rect(25, 25, 78, 73, 18, "url(#f)")
        + '<text x="63" y="84" font-family="Fredoka" font-weight="600" font-size="68" text-anchor="middle" fill="#4A2C1A">Q</text></g>'
        + leaf(84, 112, 40, -62) + leaf(86, 112, 38, -14, "LeafLight") + circle(86, 110, 8, P["Berry"], line(P["BerryDark"], 3)))


def ornaments():
    pattern = "".join(f'<g opacity="{o}">{leaf(x, y, n, a, "#FFFFFF", False)}</g>' for x, y, n, a, o in (
        (30, 60, 52, -40, .5), (92, 26, 34, 30, .35), (150, 78, 56, -15, .5), (214, 30, 30, 80, .35), (60, 130, 40, 75, .4), (120, 190, 54, -60, .5), (196, 140, 42, 35, .4), (176, 214, 50, 5, .5), (24, 222, 36, -20, .35)))
    add("PatternLeaves", 256, 256, pattern)  # a white pattern that can be tiled faintly over a plain colour
    twig = (path("M100 26H20", more=line("#8A5B34", 4)) + leaf(84, 26, 26, -150) + leaf(66, 26, 26, 150) + leaf(48, 26, 24, -150) + leaf(34, 26, 22, 152)
            + leaf(22, 26, 18, 180, "LeafLight"))
    add("Divider", 240, 52, twig + f'<g transform="translate(240 0) scale(-1 1)">{twig}</g>' + path("M100 26H140", more=line("#8A5B34", 4))
        + star(120, 26, 13, 7.5, fill=P["Gold"], more=line(P["GoldDark"], 3.5)))
    add("DividerLine", 64, 8, fade("d", (0, "#C8965A", 0), (0.35, "#C8965A"), (0.65, "#C8965A"), (1, "#C8965A", 0), across=True) + rect(0, 2, 64, 4, 2, "url(#d)"), border=(28, 0, 28, 0))
    vine = (path("M6 6C40 10 70 4 112 16M6 6C10 40 4 70 16 112", more=line("#6E8A3A", 5)) + leaf(28, 8, 34, 40) + leaf(52, 8, 32, -14) + leaf(74, 9, 34, 42) + leaf(100, 13, 26, 5, "LeafLight")
            + leaf(8, 28, 34, 50) + leaf(8, 52, 32, 104) + leaf(9, 74, 34, 48) + leaf(13, 100, 26, 85, "LeafLight") + leaf(8, 8, 38, 45, "LeafLight")
            + circle(13, 13, 8, P["Berry"], line(P["BerryDark"], 2.5)) + circle(27, 18, 6.5, P["Berry"], line(P["BerryDark"], 2.5)) + circle(10.5, 10, 2.4, "#FFFFFF", 'opacity=".8"'))
    add("VineCorner", 136, 136, vine, pivot=(0, 1))


use_own_fonts()
for name, size, svg in treasures():
    add(name, size, size, svg)
for draw in (panels, ribbons, buttons, controls, small_things, frames, medals, tiles, effects, signs, ornaments, logo, app_icon):
    draw()
# The first screen has its own sheet, so that it can be shown before the large sheets are loaded.
first = ("Logo", "Spinner")
# Rewards enlarge these, so they have more pixels. Drawing them larger instead would enlarge the corners of the sliced ones.
rewards = ("Badge", *("Card" + name for name in RARITIES))
pack("ui", [s for s in sprites if s.name not in (*first, *rewards, "Rays")], density=1.5, colours=None)
pack("start", [s for s in sprites if s.name in first], density=1.5, colours=None)
pack("ui-large", large, density=items.DENSITY, colours=None)
pack("ui-rewards", [s for s in sprites if s.name in rewards], density=3, colours=None, padding=8)
# The game needs the rays, but not the other sprites of rewards, before its first screen can be used.
pack("ui-rays", [s for s in sprites if s.name == "Rays"], density=2, colours=None)
# The window needs its icon before any sheet is loaded.
save("WindowIcon", next(s for s in sprites if s.name == "AppIcon"))
