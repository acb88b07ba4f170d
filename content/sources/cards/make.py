"""Makes the backgrounds of the characters' large cards, one for each element.

    content/sources/make cards
"""
import math
import os
import random
import subprocess
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, os.path.dirname(HERE))
from palette import PALETTE as C  # noqa: E402

CARDS = os.path.join(HERE, "..", "..", "bundles", "data", "pfcharactercards")
WIDTH, HEIGHT, GROUND = 1080, 940, 690


def hill(height, left, right, colour, opacity=1.0):
    return (f'<path d="M0 {height + left} C{WIDTH * 0.25} {height - 60} {WIDTH * 0.4} {height + 50} {WIDTH * 0.55} {height} '
            f'S{WIDTH * 0.85} {height - 40} {WIDTH} {height + right} V{HEIGHT} H0Z" fill="{colour}" opacity="{opacity}"/>')


def scatter(shape, seed, count, top, bottom, smallest, largest):
    """Copies of a shape at random positions with random sizes."""
    rng = random.Random(seed)
    marks = []
    for _ in range(count):
        x, y = rng.uniform(0, WIDTH), rng.uniform(top, bottom)
        if abs(x - WIDTH / 2) < 230 and y > 200:
            continue
        size = smallest + (largest - smallest) * rng.random()
        marks.append(f'<g transform="translate({x:.0f} {y:.0f}) rotate({rng.uniform(-40, 40):.0f}) scale({size:.2f})" opacity="{rng.uniform(0.35, 0.9):.2f}">{shape}</g>')
    return "".join(marks)


def trees(colour, seed):
    rng = random.Random(seed)
    drawn = []
    for x in range(-40, WIDTH + 80, 88):
        high = rng.uniform(170, 330) * (1 if abs(x - WIDTH / 2) > 220 else 0.55)
        foot, wide = 610 + rng.uniform(-14, 24), high * 0.3
        for step in range(3):
            top, base = foot - high + step * high * 0.22, foot - high * (0.52 - step * 0.2)
            half = wide * (0.55 + step * 0.25)
            drawn.append(f'<path d="M{x} {top:.0f} Q{x + half * 0.4:.0f} {base - 24:.0f} {x + half:.0f} {base:.0f} Q{x} {base + 18:.0f} {x - half:.0f} {base:.0f} Q{x - half * 0.4:.0f} {base - 24:.0f} {x} {top:.0f}Z" fill="{colour}"/>')
    return "".join(drawn)


def peaks(colour, seed):
    rng = random.Random(seed)
    return "".join(f'<path d="M{x - 190} 640 L{x - 24} {y:.0f} Q{x} {y - 16:.0f} {x + 24} {y:.0f} L{x + 190} 640Z" fill="{colour}"/>'
                   for x, y in ((x, rng.uniform(330, 470) + (90 if abs(x - WIDTH / 2) < 240 else 0)) for x in range(30, WIDTH + 60, 170)))


def waves(colours):
    drawn = []
    for number, colour in enumerate(colours):
        y = 470 + number * 54
        crests = "".join(f"q45 -34 90 0 t90 0 " for _ in range(8))
        drawn.append(f'<path d="M{-60 - number * 47} {y} {crests} V{HEIGHT} H-200Z" fill="{colour}"/>')
    return "".join(drawn)


def clouds(colour, seed):
    rng = random.Random(seed)
    return "".join(f'<g transform="translate({x} {rng.uniform(330, 540):.0f}) scale({rng.uniform(0.8, 1.5):.2f})" fill="{colour}" opacity="{rng.uniform(0.5, 0.9):.2f}">'
                   '<ellipse rx="90" ry="34"/><circle cx="-34" cy="-22" r="36"/><circle cx="20" cy="-34" r="46"/><circle cx="58" cy="-12" r="28"/></g>'
                   for x in range(0, WIDTH + 100, 150))


LEAF = f'<path d="M0 -26 Q18 -4 0 26 Q-18 -4 0 -26Z" fill="{C["LeafLight"]}"/>'
EMBER = f'<circle r="9" fill="{C["Gold"]}"/><circle r="19" fill="{C["Gold"]}" opacity="0.3"/>'
BUBBLE = f'<circle r="18" fill="#ffffff" opacity="0.16"/><circle r="18" fill="none" stroke="{C["SkyLight"]}" stroke-width="4"/><circle cx="-6" cy="-7" r="4" fill="#ffffff"/>'
SPARK = f'<path d="M4 -30 L-12 4 L0 4 L-6 30 L14 -8 L2 -8Z" fill="{C["GoldLight"]}"/>'

# Colours of the upper sky, the lower sky, distant things, the ground and its edge, and the shape that floats in the air
SCENES = {
    "Nature": ("#2f7a4d", "#b9e38a", trees("#2b6b45", 3) + hill(572, 20, 10, "#3c8a4a"), "#5aa349", "#8fcf5c", scatter(LEAF, 5, 34, 60, 640, 0.5, 1.1)),
    "Fire": ("#7c2f35", "#ffb45e", peaks("#8c3a36", 4) + hill(600, 10, 30, "#a8502f"), "#c9713a", "#f29b4e", scatter(EMBER, 8, 46, 60, 640, 0.4, 1.0)),
    "Water": ("#1f5590", "#a4e2f7", waves(["#5db4dd", "#4199cd", "#2f7fb8"]), "#e9d59c", "#fbeec4", scatter(BUBBLE, 2, 34, 60, 620, 0.5, 1.3)),
    "Storm": ("#34265f", "#b9a2ee", clouds("#6d56a8", 6) + hill(610, 30, 0, "#4f3d85"), "#6a559f", "#9b7be8", scatter(SPARK, 9, 26, 60, 620, 0.5, 1.1)),
}


def rays():
    angles = [math.radians(angle) for angle in range(-170, 0, 20)]
    return "".join(f'<path d="M540 520 L{540 + 1200 * math.cos(t - 0.07):.0f} {520 + 1200 * math.sin(t - 0.07):.0f} L{540 + 1200 * math.cos(t + 0.07):.0f} {520 + 1200 * math.sin(t + 0.07):.0f}Z" fill="#ffffff" opacity="0.07"/>' for t in angles)


os.makedirs(CARDS, exist_ok=True)
for name, (top_colour, bottom_colour, distant, ground, edge, floating) in SCENES.items():
    picture = os.path.join(CARDS, f"Card{name}.png")
    svg = f'''<svg xmlns="http://www.w3.org/2000/svg" width="{WIDTH}" height="{HEIGHT}">
<defs><linearGradient id="sky" x2="0" y2="1"><stop offset="0" stop-color="{top_colour}"/><stop offset="0.78" stop-color="{bottom_colour}"/></linearGradient>
<radialGradient id="light"><stop offset="0" stop-color="#fff8e0" stop-opacity="0.75"/><stop offset="1" stop-color="#fff8e0" stop-opacity="0"/></radialGradient></defs>
<rect width="{WIDTH}" height="{HEIGHT}" fill="url(#sky)"/>{rays()}{distant}<circle cx="540" cy="470" r="380" fill="url(#light)"/>
<ellipse cx="540" cy="{GROUND + 140}" rx="820" ry="190" fill="{edge}"/><ellipse cx="540" cy="{GROUND + 156}" rx="820" ry="190" fill="{ground}"/>{floating}</svg>'''
    subprocess.run(["rsvg-convert", "-o", picture], input=svg.encode(), check=True)
    subprocess.run(["pngquant", "--force", "--strip", "--output", picture, "128", picture], check=True)
