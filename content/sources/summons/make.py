"""Draws the pictures for summoning heroes: the crystal above its well, the bubble, and the seals."""
import math
import os
import sys

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "ui"))

from brushes import blur, circle, fade, glow, leaf, line, path, rect, star
from palette import PALETTE as P, dark, light, mix
from sheet import Sprite, pack


def ellipse(x, y, rx, ry, fill="none", more=""):
    return f'<ellipse cx="{x}" cy="{y}" rx="{rx}" ry="{ry}" fill="{fill}" {more}/>'


def facet(points, colour, opacity=1.0):
    return path("M" + "L".join(f"{x} {y}" for x, y in points) + "Z", colour, f'opacity="{opacity}" ' + line(light("#7FD8F0", 0.5), 3, 0.8))


def crystal():
    """A crystal that floats with its tip down. The light comes from the upper left."""
    top, tip = (150, 14), (150, 408)
    upper = [(30, 140), (104, 172), (204, 172), (270, 136)]
    lower = [(52, 268), (112, 302), (196, 300), (248, 264)]
    tones = ("#B9F3FF", "#7FE0F5", "#5DB9EE"), ("#8FE6FA", "#5FC3F0", "#7C8FE8"), ("#6FC4F2", "#6D8DE6", "#7F6BD8")
    hull = "M" + "L".join(f"{x} {y}" for x, y in (top, upper[3], lower[3], tip, lower[0], upper[0])) + "Z"
    out = path(hull, "#3E4FA8", line("#2E3C8A", 16)) + fade("body", (0, "#A9EEFF"), (0.5, "#66B9F0"), (1, "#7A63D6")) + path(hull, "url(#body)")
    for i in range(3):
        out += facet((top, upper[i], upper[i + 1]), tones[0][i]) + facet((upper[i], upper[i + 1], lower[i + 1], lower[i]), tones[1][i]) + facet((tip, lower[i], lower[i + 1]), tones[2][i])
    out += glow("heart", (0, "#FFFFFF", 0.95), (0.4, "#E9FDFF", 0.5), (1, "#CFF7FF", 0)) + circle(150, 210, 105, "url(#heart)")
    out += path("M58 142L138 40", more=line("#FFFFFF", 9, 0.9)) + path("M50 172L62 246", more=line("#FFFFFF", 7, 0.6)) + star(104, 96, 20, 5, 4, fill="#FFFFFF") + star(214, 246, 13, 4, 4, fill="#FFFFFF")
    return out


def well():
    """A ring of mossy stones around water, seen from above at an angle."""
    cx, cy, rx, ry = 400, 128, 340, 92
    out = blur("soft", 10) + ellipse(cx, 224, 372, 74, "#0E1630", 'opacity="0.55" filter="url(#soft)"')
    out += path(f"M{cx - 380} {cy}V196A380 108 0 0 0 {cx + 380} 196V{cy}Z", "#4C4658", line("#2B2436", 8))
    count = 13
    for i in range(count):  # the stones in front, drawn from the middle outwards
        a, b = (math.pi * (i + part) / count for part in (0.03, 0.97))
        x1, x2 = cx - 376 * math.cos(a), cx - 376 * math.cos(b)
        y1, y2 = cy + 104 * math.sin(a), cy + 104 * math.sin(b)
        tone = mix("#9A8F9E", "#6C6278", abs(i - 6) / 7 + (0.12 if i % 2 else 0))
        out += path(f"M{x1:.0f} {y1:.0f}L{x2:.0f} {y2:.0f}L{x2:.0f} {y2 + 66:.0f}L{x1:.0f} {y1 + 66:.0f}Z", tone, line(dark(tone, 0.45), 5))
        out += path(f"M{x1 + 8:.0f} {y1 + 12:.0f}L{x2 - 8:.0f} {y2 + 12:.0f}", more=line("#FFFFFF", 4, 0.22))
    out += fade("rim", (0, "#8D8496"), (1, "#C9BFCB")) + ellipse(cx, cy, 382, 110, "url(#rim)", line("#3A3148", 6))
    for i in range(22):
        a = 2 * math.pi * i / 22
        c, s = math.cos(a), math.sin(a)
        out += path(f"M{cx + 346 * c:.0f} {cy + 94 * s:.0f}L{cx + 378 * c:.0f} {cy + 107 * s:.0f}", more=line("#5E5470", 5, 0.8))
    out += glow("water", (0, "#D9FBFF"), (0.35, "#6FD3F2"), (0.75, "#3A74C8"), (1, "#27408C")) + ellipse(cx, cy + 4, rx, ry, "url(#water)", line("#2B2A52", 7))
    out += ellipse(cx, cy + 4, 250, 62, more=line("#E8FDFF", 4, 0.35)) + ellipse(cx, cy + 4, 160, 38, more=line("#FFFFFF", 4, 0.45))
    for x, y, size, rotation in ((66, 196, 52, 200), (58, 206, 60, 150), (84, 212, 48, 110), (724, 200, 58, 20), (716, 212, 52, 60), (736, 190, 46, -20), (330, 262, 44, 60), (352, 266, 40, 110)):
        out += leaf(x, y, size, rotation)
    return out


def swirl():
    """Spiral arms of light, which the game lays flat and rotates as the whirl in the pool."""
    out = ""
    for arm in range(5):
        points = []
        for i in range(28):
            r = 24 + i * 8
            a = 2 * math.pi * arm / 5 + i * 0.13
            points.append(f"{256 + r * math.cos(a):.1f} {256 + r * math.sin(a):.1f}")
        out += path("M" + "L".join(points), more=line("#FFFFFF", 15, 0.5)) + path("M" + "L".join(points[4:22]), more=line("#FFFFFF", 6, 0.9))
    return out


def bubble():
    return (glow("skin", (0, "#FFFFFF", 0.10), (0.62, "#CFF3FF", 0.16), (0.86, "#9FDBFF", 0.42), (0.96, "#E3C6FF", 0.85), (1, "#FFFFFF", 0.95))
            + circle(200, 200, 188, "url(#skin)", line("#FFFFFF", 6, 0.85))
            + path("M74 150Q96 84 160 62", more=line("#FFFFFF", 22, 0.85)) + circle(66, 188, 11, "#FFFFFF", 'opacity="0.8"')
            + path("M318 268Q296 322 240 340", more=line("#FFD8F4", 14, 0.7)) + path("M330 220Q334 240 328 254", more=line("#C9F6FF", 9, 0.7)))


def seal(wax, emblem, ribbon, grand=False):
    """A wax seal on two ends of a ribbon, 200 x 200 units."""
    edge = dark(wax, 0.5)
    rim = []
    for i in range(72):
        a = 2 * math.pi * i / 72
        r = 80 + 4.5 * math.sin(7 * a + 0.6) + 2.5 * math.sin(11 * a)
        rim.append(f"{100 + r * math.cos(a):.1f} {92 + r * math.sin(a):.1f}")
    blob = "M" + "L".join(rim) + "Z"
    out = (blur("soft", 4) + ellipse(100, 178, 60, 12, "#2A1420", 'opacity="0.35" filter="url(#soft)"')
           + path("M62 130L40 190L66 180L82 196L96 140Z", ribbon, line(dark(ribbon, 0.5), 5)) + path("M138 130L160 190L134 180L118 196L104 140Z", dark(ribbon, 0.12), line(dark(ribbon, 0.5), 5)))
    if grand:
        out += "".join(f'<g transform="rotate({a} 100 92)">{path("M92 12L100 -2L108 12Z", P["GoldLight"], line(P["GoldDark"], 4))}</g>' for a in range(0, 360, 30))
    return (out + glow("wax", (0, light(wax, 0.45)), (0.55, P.get(wax, wax)), (1, dark(wax, 0.22)), centre="38% 30% 75%") + path(blob, "url(#wax)", line(edge, 6))
            + circle(100, 92, 57, dark(wax, 0.16), line(dark(wax, 0.32), 4)) + path("M52 112A54 54 0 0 0 148 112", more=line(light(wax, 0.55), 4, 0.75))
            + path("M44 64Q56 36 88 27", more=line("#FFFFFF", 9, 0.7)) + emblem)


def quill(colour, edge):
    return (f'<g transform="translate(100 94) scale(1.5)">' + path("M-19 22C-22 4 -8 -20 22 -25C24 -6 12 14 -12 16Z", colour, line(edge, 3.5))
            + path("M-22 27C-14 8 -2 -6 14 -17", more=line(edge, 3.5)) + "</g>")


SEALS = {
    "SealLeaf": seal("#6FB43C", leaf(74, 120, 74, -50, "#D9F2A4"), "#E9D39A"),
    "SealSilver": seal("#8FA6BF", quill("#FFFFFF", "#4B627C"), "#5FA8DE"),
    "SealGold": seal("#F2AE2B", quill("#FFF6CF", "#9A5A0C"), "#D9505C"),
    "SealStar": seal("#8A5FD0", star(100, 92, 42, 20, fill=P["GoldLight"], more=line("#5A3590", 5)), "#F2B93A"),
    "SealGrand": seal("#D0404F", path("M64 112L56 66L82 84L100 54L118 84L144 66L136 112Z", P["Gold"], line("#7E1F30", 5)) + rect(64, 112, 72, 12, 5, P["GoldLight"], line("#7E1F30", 4)), "#FFC53A", grand=True),
}

pack("summons", [Sprite("SummonCrystal", 300, 420, crystal()), Sprite("SummonWell", 800, 320, well()), Sprite("SummonSwirl", 512, 512, swirl()), Sprite("SummonBubble", 400, 400, bubble())]
     + [Sprite(name, 200, 200, svg) for name, svg in SEALS.items()], density=1.25, colours=None, step=4)
