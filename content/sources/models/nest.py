"""The egg from which pets hatch, and the places where they sleep."""
from math import cos, pi, sin
from random import Random

from clay import Vertex, unit
from figure import Figure, colour

SIDES, RINGS = 36, 7      # of one half of an egg
CUT, TOOTH = 0.56, 0.045  # height and half depth of the shell's zigzag edge, as shares of the egg's height
WIDE, HIGH = 0.2, 0.28    # half the width and half the height of an egg


def wreath(radius, thick, high, twigs, hues, shift=0.0, around=12, sides=8):
    """A ring of short twigs that are thinner at their ends."""
    vertices, triangles = [], []
    for twig in range(twigs):
        start = len(vertices)
        for i in range(around + 1):
            part = i / around
            a = 2 * pi * (twig + part) / twigs + shift
            r = thick * (0.72 + 0.28 * sin(pi * part) ** 0.5)
            # Each twig's one end lies on top of its neighbour, the other end below.
            y = high + thick * 0.35 * (part - 0.5)
            for j in range(sides):
                b = 2 * pi * j / sides
                out = radius + r * cos(b)
                vertices.append(Vertex((out * sin(a), y + r * sin(b), out * cos(a)), unit((cos(b) * sin(a), sin(b), cos(b) * cos(a) + 1e-9)), tuple(c * (0.86 + 0.14 * sin(b)) for c in colour(hues[twig % len(hues)])), bones={"": 1.0}))
        for i in range(around):
            for j in range(sides):
                n, m, k = start + i * sides, start + (i + 1) * sides, (j + 1) % sides
                triangles += [(n + j, m + k, m + j), (n + j, n + k, m + k)]
    return vertices, triangles


def Nest(name):
    """Large enough for one egg. Its floor is at y = 0.12."""
    model = Figure(name)
    for n, (radius, high) in enumerate(((0.58, 0.02), (0.62, 0.16), (0.6, 0.3))):
        model.part(name, *wreath(radius, 0.1, high, 5, ("#A96F3F", "#8C5A33", "#C08A55", "#9A6238", "#B47A45"), 0.5 * n))
    model.piece(name, triangles=160, cell=0.06, melt=0.03)
    model.limb("", (0, 0.06, 0), (0, 0.06, 0), 0.55, 0.55, "#D9B56C", flat=(1, 0.14, 1))
    for n in range(5):
        a = 2 * pi * n / 5 + 0.4
        model.bead("", (0.7 * sin(a), 0.36, 0.7 * cos(a)), 0.1, "Leaf" if n % 2 else "LeafDark", flat=(1, 0.3, 0.6), rings=5)
    return model


def Basket(name):
    """A bed for a pet. The cushion is large enough for an adult."""
    model = Figure(name)
    for n in range(2):
        model.part(name, *wreath(0.9, 0.09, 0.04 + 0.13 * n, 8, ("#D9A265", "#C98F55") if n else ("#B47A45", "#C98F55"), 0.4 * n, around=7))
    model.piece("Cushion", triangles=420, cell=0.07, melt=0.05)
    model.limb("", (0, 0.13, 0), (0, 0.13, 0), 0.84, 0.84, "Cream", flat=(1, 0.16, 1))
    return model


def on_egg(share, angle, wider=1.0):
    """A position on an egg, given by the share of its height and an angle, and the normal there."""
    t = pi * share
    r = wider * WIDE * sin(t) * (1 + 0.16 * cos(t))
    position = r * sin(angle), HIGH - wider * HIGH * cos(t), r * cos(angle)
    return position, unit((position[0] / WIDE ** 2, (position[1] - HIGH) / HIGH ** 2, position[2] / WIDE ** 2 + 1e-9))


def shell(is_lower):
    """The lower or the upper half of the shell, with its inner side."""
    vertices, triangles = [], []
    for inside in (False, True):
        start = len(vertices)
        for ring in range(RINGS + 1):
            for n in range(SIDES):
                edge = CUT + (TOOTH if n % 4 < 2 else -TOOTH)
                position, out = on_egg(edge * ring / RINGS if is_lower else 1 + (edge - 1) * (1 - ring / RINGS), 2 * pi * n / SIDES, 0.97 if inside else 1)
                vertices.append(Vertex(position, tuple(-p for p in out) if inside else out, colour("Parchment") if inside else (1, 1, 1), (0, 0, 0) if inside else (1, 0, 0), bones={"": 1.0}))
        for ring in range(RINGS):
            for n in range(SIDES):
                a, b = start + ring * SIDES + n, start + ring * SIDES + (n + 1) % SIDES
                faces = [(a, b, b + SIDES), (a, b + SIDES, a + SIDES)]
                triangles += [face[::-1] for face in faces] if inside else faces
    return vertices, triangles


def spots(is_lower, sides=12):
    vertices, triangles = [], []
    rng = Random(4)
    for n in range(15):
        share, size = 0.1 + 0.8 * (n + 0.5) / 15, rng.uniform(0.03, 0.052)
        if abs(share - CUT) < TOOTH + size / HIGH / pi + 0.02 or (share < CUT) != is_lower:
            continue
        start, angle = len(vertices), 2.4 * n
        for k in range(sides + 1):
            up, aside = (0, 0) if k == 0 else (size * cos(2 * pi * k / sides), size * sin(2 * pi * k / sides))
            position, out = on_egg(share + up / HIGH / pi, angle + aside / (WIDE * sin(pi * share)), 1.008)
            vertices.append(Vertex(position, out, (1, 1, 1), (0, 1, 0), bones={"": 1.0}))
            if k:
                triangles.append((start, start + k % sides + 1, start + k))
    return vertices, triangles


def Egg(name):
    """An egg that can open: hide "Lid" and keep "Shell". The primary colour is the shell, the secondary one its spots."""
    model = Figure(name)
    for part, is_lower in (("Shell", True), ("Lid", False)):
        model.part(part, *shell(is_lower))
        model.part(part, *spots(is_lower))
        model.look(part, "Pet", _PrimaryColor="#FFF1D0", _SecondaryColor="#F2A65A")
    return model


ALL = [Nest, Basket, Egg]
