"""Icons that the icon set lacks in the game's style: coins, chests, potions, the quill, a blot."""
from brushes import circle, fade, glow, line, path, rect, star
from palette import PALETTE as P, dark, light, mix


def ellipse(x, y, rx, ry, fill, more=""):
    return f'<ellipse cx="{x}" cy="{y}" rx="{rx}" ry="{ry}" fill="{fill}" {more}/>'


def feather(colour="#FFF3C4", edge="#B56A12"):
    """A small quill around (0, 0), about 50 units long, pointing down and left."""
    return (path("M-19 22C-22 4 -8 -20 22 -25C24 -6 12 14 -12 16Z", colour, line(edge, 3.5))
            + path("M-22 27C-14 8 -2 -6 14 -17", more=line(edge, 3.5)) + path("M3 13L-2 -3M11 4L7 -10", more=line(edge, 2.2, .7)))


def coin(x, y, r):
    s = r / 46
    return (f'<g transform="translate({x} {y}) scale({s})">' + circle(0, 3, 46, "#A85B10") + circle(0, 0, 46, "#C97A12") + circle(0, -1, 43, "url(#rim)")
            + circle(0, 0, 33, "url(#face)", line("#D88A1A", 3)) + f'<g transform="scale(.86) translate(1 -1)">{feather("#FFF6CF", "#B96C10")}</g>'
            + path("M-31 -24Q-18 -40 4 -39", more=line("#FFFFFF", 5, .85)) + "</g>")


COIN = fade("rim", (0, "#FFF0A0"), (0.5, "#FFD04A"), (1, "#F5A423")) + fade("face", (0, "#F9B02C"), (1, "#FFD65C"))


def chest(body, band, opened, gem):
    """A chest, 160 x 160 units; `band` is the colour of its metal."""
    edge, metal = dark(body, 0.6), dark(band, 0.5)
    out = (fade("body", (0, light(body, 0.22)), (0.5, P.get(body, body)), (1, dark(body, 0.25))) + fade("band", (0, light(band, 0.55)), (0.5, P.get(band, band)), (1, dark(band, 0.25)))
           + fade("lid", (0, light(body, 0.45)), (0.7, P.get(body, body)), (1, dark(body, 0.12))) + ellipse(80, 146, 66, 10, "#2A1420", 'opacity="0.28"'))
    if opened:
        out += (glow("shine", (0, "#FFFBD8"), (0.4, "#FFE88A", 0.75), (1, "#FFD040", 0)) + path("M24 62L30 18Q34 8 46 8H114Q126 8 130 18L136 62Z", "url(#lid)", line(edge, 5))
                + path("M36 58L41 25Q43 20 50 20H110Q117 20 119 25L124 58Z", dark(body, 0.62))
                + path("M20 62H140V84H20Z", dark(body, 0.62), line(edge, 5)) + ellipse(80, 62, 74, 46, "url(#shine)")
                + COIN + "".join(coin(x, y, r) for x, y, r in ((46, 70, 16), (114, 70, 16), (66, 60, 17), (96, 60, 17), (81, 70, 18)))
                + star(56, 34, 7, 2.2, 4, fill="#FFFFFF") + star(106, 26, 9, 2.6, 4, fill="#FFFFFF") + star(84, 14, 6, 2, 4, fill="#FFFFFF"))
        top = 80
    else:
        out += path("M16 82V56Q16 22 50 22H110Q144 22 144 56V82Z", "url(#lid)", line(edge, 5)) + path("M48 30H108", more=line("#FFFFFF", 5, 0.5))
        out += "".join(path(f"M{x} 82V{y}Q{x} 23 {x + 12 * d} 23H{x + 30 * d}Q{x + 18 * d} 26 {x + 18 * d} 54V82Z", "url(#band)", line(metal, 3.5)) for x, y, d in ((26, 54, 1), (134, 54, -1)))
        top = 78
    out += (rect(17, top, 126, 142 - top, 12, "url(#body)", line(edge, 5)) + path(f"M50 {top + 24}H110M50 {top + 44}H110", more=line(edge, 2.5, .35))
            + rect(26, top + 1, 18, 140 - top, 3, "url(#band)", line(metal, 3.5)) + rect(116, top + 1, 18, 140 - top, 3, "url(#band)", line(metal, 3.5))
            + rect(14, top - 5, 132, 15, 6, "url(#band)", line(metal, 3.5)))
    y = top + 12
    out += (path(f"M62 {y - 18}H98V{y + 6}Q98 {y + 22} 80 {y + 28}Q62 {y + 22} 62 {y + 6}Z", "url(#band)", line(metal, 4))
            + glow("gem", (0, light(gem, 0.75)), (0.6, P.get(gem, gem)), (1, dark(gem, 0.25)), centre="40% 30% 75%") + circle(80, y + 3, 10.5, "url(#gem)", line(dark(gem, 0.5), 3)))
    return out


def heart(x, y, size, more):
    s = size / 32
    return path(f"M{x} {y + 14 * s}C{x - 30 * s} {y - 5 * s} {x - 11 * s} {y - 23 * s} {x} {y - 8 * s}C{x + 11 * s} {y - 23 * s} {x + 30 * s} {y - 5 * s} {x} {y + 14 * s}Z", "#FFFDF4", more)


def potion(colour, sign=None):
    """A round flask, 104 x 104 units. A white sign on it tells it from the others without its colour."""
    glass = dark(colour, 0.5)
    edge = line(glass, 3.5)
    label = {
        None: circle(60, 72, 5, "#FFFFFF", 'opacity=".55"') + circle(46, 82, 3.5, "#FFFFFF", 'opacity=".5"') + circle(66, 83, 2.5, "#FFFFFF", 'opacity=".5"'),
        "heart": heart(52, 69, 34, edge),
        "hearts": heart(52, 58, 21, edge) + heart(40, 76, 21, edge) + heart(64, 76, 21, edge),
        "sun": star(52, 68, 20, 12, 8, fill="#FFFDF4", more=edge),
    }[sign]
    return (fade("drink", (0, light(colour, 0.35)), (0.5, colour), (1, dark(colour, 0.22))) + fade("cork", (0, P["WoodLight"]), (1, P["Wood"]))
            + ellipse(52, 97, 30, 5, "#2A1420", 'opacity="0.25"') + rect(41, 4, 22, 17, 5, "url(#cork)", line(P["WoodDark"], 3.5))
            + path("M42 22H62V39A30 30 0 1 1 42 39Z", "#EAF8FF", line(glass, 5)) + path("M26.5 58Q40 52 52 58T77.5 58A26.5 26.5 0 1 1 26.5 58Z", "url(#drink)")
            + rect(37, 19, 30, 8.5, 4, "#F4FCFF", line(glass, 3.5)) + label + path("M31 72Q30 56 42 47", more=line("#FFFFFF", 5.5, 0.85)))


def person(x, y, size, hood, skin="#FFDDB8"):
    s = size / 100
    return (f'<g transform="translate({x} {y}) scale({s})">' + path("M-42 48Q-42 8 0 8Q42 8 42 48Q42 54 36 54H-36Q-42 54 -42 48Z", hood, line(dark(hood, 0.5), 5))
            + circle(0, -16, 28, skin, line(dark(hood, 0.5), 5)) + path("M-28 -18C-30 -52 30 -52 28 -18C14 -20 8 -30 -4 -32C-8 -24 -18 -18 -28 -18Z", mix(hood, "#6B3F22", 0.75))
            + circle(-9, -12, 3.6, "#4A2C1A") + circle(10, -12, 3.6, "#4A2C1A") + path("M-7 -2Q1 5 9 -2", more=line("#4A2C1A", 3.5))
            + path("M-14 12Q0 26 14 12", more=line("#FFFFFF", 5, .6)) + "</g>")


def small_tile(x, y, size, rotation, letter, face="#FFF3D0", side="#D9A35C"):
    return (f'<g transform="translate({x} {y}) rotate({rotation}) scale({size / 60})">' + rect(-30, -30, 60, 64, 13, "#7A4A28") + rect(-27, -10, 54, 41, 11, side)
            + rect(-27, -27, 54, 50, 11, face) + path(letter, more=line(P["Ink"], 8)) + "</g>")


def treasures():
    """Yields (name, size, svg) for each icon."""
    yield "IconCoin", 104, COIN + coin(52, 51, 47)
    yield "IconCoins", 104, COIN + ellipse(52, 97, 44, 6, "#2A1420", 'opacity="0.25"') + coin(28, 70, 25) + coin(76, 70, 25) + coin(52, 38, 28) + coin(52, 76, 22)
    yield "IconMoneyBag", 104, (
        COIN + fade("bag", (0, "#D98A5A"), (1, "#A35432")) + ellipse(52, 98, 38, 5, "#2A1420", 'opacity="0.25"')
        + path("M36 26L28 8Q40 14 52 7Q64 14 76 8L68 26Z", "#C9754A", line("#6E3320", 4)) + path("M38 30C14 44 6 66 12 82Q16 96 52 96T92 82C98 66 90 44 66 30Z", "url(#bag)", line("#6E3320", 4.5))
        + path("M22 60Q26 48 36 41", more=line("#FFFFFF", 5, .4)) + rect(32, 24, 40, 9, 4.5, P["Gold"], line("#A85B10", 3)) + coin(52, 66, 20))
    for name, body, band, gem in (("Wood", "Wood", "#B9B3A6", "Leaf"), ("Silver", "#7FA3C4", "#DDE5EE", "Sky"), ("Gold", "#C9473F", "#FFC53A", "Berry"), ("Magic", "#8A55CC", "#FFC53A", "#4FD8D0")):
        yield "IconChest" + name, 160, chest(body, band, False, gem)
        yield f"IconChest{name}Open", 160, chest(body, band, True, gem)
    for name, colour, sign in (("Red", "#EC4A56", "heart"), ("Blue", "#3FA0EC", None), ("Green", "#6CC23A", "hearts"), ("Purple", "#A862E0", None), ("Gold", "#FFB92E", "sun")):
        yield "IconPotion" + name, 104, potion(colour, sign)
    yield "IconPerson", 104, person(52, 52, 90, "#72BF3C")
    yield "IconFriends", 104, person(33, 44, 62, "#4DB2EA", "#E9B98C") + person(73, 44, 62, "#E5505C", "#FFE2C4") + person(52, 62, 68, "#72BF3C")
    yield "IconShop", 104, (
        fade("wall", (0, "#FFF3D0"), (1, "#EBCB93")) + ellipse(52, 98, 46, 5, "#2A1420", 'opacity="0.25"') + rect(14, 40, 76, 56, 6, "url(#wall)", line(P["WoodDark"], 4))
        + rect(22, 54, 30, 24, 5, "#8FD3F2", line(P["WoodDark"], 3.5)) + path("M28 70L40 58", more=line("#FFFFFF", 4, .8)) + path("M60 95V62Q60 54 70 54T80 62V95Z", P["Wood"], line(P["WoodDark"], 3.5)) + circle(75, 76, 2.6, P["Gold"])
        + "".join(path(f"M{8 + i * 17.6 + (6 if i == 0 else 0)} 12H{25.6 + i * 17.6 - (6 if i == 4 else 0)}L{25.6 + i * 17.6} 40A8.8 9 0 0 1 {8 + i * 17.6} 40Z", "#E5505C" if i % 2 == 0 else "#FFF8E6", line("#8E2A38", 3)) for i in range(5))
        + path("M16 17H88", more=line("#FFFFFF", 3.5, .5)))
    yield "IconQuill", 104, (
        fade("ink", (0, "#6C7FC4"), (1, "#2E3C78")) + fade("plume", (0, "#FFFFFF"), (0.6, "#E6F3C8"), (1, "#9CCB62")) + ellipse(44, 97, 32, 5, "#2A1420", 'opacity="0.25"')
        + path("M45 66C40 34 62 8 98 5C100 32 84 56 54 60Z", "url(#plume)", line("#3B7D2A", 4)) + path("M42 76C52 46 66 30 84 18", more=line("#3B7D2A", 4)) + path("M66 46L60 30M78 36L74 20", more=line("#3B7D2A", 2.6, .6))
        + path("M24 66H62V72Q74 78 74 88Q74 97 64 97H22Q12 97 12 88Q12 78 24 72Z", "url(#ink)", line("#1F2B4A", 4)) + rect(22, 60, 42, 9, 4.5, "#8C9CD8", line("#1F2B4A", 3.5)) + path("M20 88Q20 82 28 78", more=line("#FFFFFF", 4.5, .7)))
    edge = line("#1F2B4A", 4)
    yield "IconBlot", 104, (
        glow("ink", (0, "#A3B4F2"), (1, "#4C61BE"), centre="40% 35% 65%")
        + path("M83 49Q91 50 91 56Q90 61 82 61Q74 62 76 67Q78 72 76 74Q75 76 70 75Q64 73 66 82Q68 90 63 92Q58 94 54 86Q49 78 44 82Q40 86 37 85Q34 84 34 78Q34 72 25 76Q17 80 14 76Q11 72 18 65Q25 58 19 55"
               "Q13 52 14 48Q14 44 20 43Q26 42 22 34Q17 27 19 24Q22 21 30 25Q38 29 38 20Q39 10 44 9Q49 8 52 18Q55 27 60 24Q65 20 67 22Q70 24 69 29Q68 34 76 32Q84 30 85 33Q87 37 81 42Q75 47 83 49Z", "url(#ink)", edge)
        + "".join(circle(x, y, r, "#7388DC", edge) for x, y, r in ((93, 21, 6), (11, 90, 5), (93, 89, 4.5))) + path("M34 48Q36 38 46 35", more=line("#FFFFFF", 5, .7)))
    yield "IconTiles", 104, (small_tile(35, 40, 46, -12, "M-13 14L0 -16L13 14M-8 5H8") + small_tile(72, 44, 46, 10, "M-9 -15V14M-9 -15H2A7 7 0 0 1 2 -1H-9M2 -1A7.5 7.5 0 0 1 2 14H-9", "#CFEBFB", "#4F9FDE")
                             + small_tile(52, 74, 48, -2, "M12 -10A15 15 0 1 0 12 10", "#D6F0B4", "#6DB046"))
    yield "IconRoster", 104, (  # a companion's card
        fade("c", (0, light("Epic", 0.7)), (1, P["Epic"])) + rect(30, 10, 58, 80, 12, "#7F93D8", line("#3A4C88", 4) + ' transform="rotate(9 60 50)"') + rect(16, 12, 60, 84, 12, "url(#c)", line("#55307A", 4.5))
        + rect(24, 20, 44, 52, 8, "#FFF8E6") + '<g transform="translate(46 48) scale(.5)">' + "".join(circle(x, y, r, "#7A4A28") for x, y, r in ((0, 12, 20), (-26, -6, 9.5), (-10, -24, 10), (12, -24, 10), (27, -6, 9.5))) + "</g>"
        + star(46, 84, 8, 4.5, fill=P["Gold"], more=line("#8A5212", 2)))
