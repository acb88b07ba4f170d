"""Plants, buildings and other things for scenes. y is up, z the front; in metres."""
from math import cos, pi, sin

from figure import Figure


def Hat(name):
    """The origin is where it touches the head."""
    hat = Figure(name)
    hat.piece(name, triangles=420, cell=0.02, melt=0.02)
    hat.limb("", (0, 0, 0), (0, 0.005, 0), 0.17, 0.17, "LeafDark", flat=(1, 0.13, 1))
    hat.limb("", (0, 0.03, 0), (0, 0.14, -0.01), 0.1, 0.065, "LeafDark")
    hat.limb("", (0, 0.16, -0.015), (0.035, 0.25, -0.06), 0.05, 0.018, "LeafDark")
    hat.piece(name, triangles=160, cell=0.014, melt=0.01)
    for n in range(8):
        a, b = ((0.112 * sin(pi * k / 4), 0.035, 0.112 * cos(pi * k / 4)) for k in (n, n + 1))
        hat.limb("", a, b, 0.019, 0.019, "Gold")
    hat.piece(name, triangles=90, cell=0.014, melt=0.01)
    hat.limb("", (0.105, 0.03, 0.02), (0.135, 0.16, -0.03), 0.018, 0.034, "Cream", flat=(0.5, 1, 1))
    hat.limb("", (0.135, 0.16, -0.03), (0.145, 0.23, -0.07), 0.034, 0.01, "Berry", flat=(0.5, 1, 1))
    return hat


def Star(name):
    """The origin is its centre."""
    model = Figure(name)
    model.piece(name, triangles=420, cell=0.035, melt=0.045)
    for n in range(5):
        direction = (sin(2 * pi * n / 5), cos(2 * pi * n / 5))
        model.limb("", (0.07 * direction[0], 0.07 * direction[1], 0), (0.34 * direction[0], 0.34 * direction[1], 0), 0.15, 0.055, "Gold", flat=(1, 1, 0.8))
    for side in (1, -1):
        model.paint((0, 0, side * 0.16), (0, 0.01, side * 0.16), 0.1, 0.1, "GoldLight")
    return model


def Mushroom(name):
    model = Figure(name)
    model.piece(name, triangles=70, cell=0.05, melt=0.02)
    model.limb("", (0, 0, 0), (0, 0.28, 0), 0.1, 0.07, "Cream")
    model.piece(name, triangles=220, cell=0.04, melt=0.02)
    model.limb("", (0, 0.31, 0), (0, 0.36, 0), 0.26, 0.2, "Berry", flat=(1, 0.65, 1))
    model.paint((0, 0.1, 0), (0, 0.15, 0), 0.16, 0.16, "ParchmentDark")
    for turned, tilt, size in ((0.3, 1.1, 0.055), (1.5, 1.2, 0.05), (2.6, 1.1, 0.055), (3.9, 1.2, 0.06), (5.2, 1.1, 0.05), (0.8, 0.35, 0.06)):
        dot(model, (0, 0.33, 0), turned, tilt, size)
    return model


def dot(model, middle, turned, tilt, size, hue="Cream"):
    """A round spot on a curved surface, in the direction given by two angles in radians."""
    direction = (sin(turned) * sin(tilt) + 1e-3, cos(tilt), cos(turned) * sin(tilt))
    model.patch("", middle, (size, size), [(1, hue, hue)], out=direction, lift=0.011 + 0.05 * size, sides=10)


def Tree(name):
    model = Figure(name)
    model.piece(name, triangles=110, cell=0.1, melt=0.06)
    model.limb("", (0, 0, 0), (0.03, 1.1, 0), 0.17, 0.11, "Wood")
    for x, z in ((0.26, 0.08), (-0.2, 0.18), (0, -0.26)):
        model.limb("", (0, 0.12, 0), (x, 0, z), 0.1, 0.05, "Wood")
    model.piece(name, triangles=330, cell=0.13, melt=0.07)
    for x, y, z, r in [(0, 1.95, 0, 0.72), (0.52, 1.6, 0.1, 0.48), (-0.5, 1.65, 0.15, 0.48), (0.08, 2.5, 0, 0.48), (0, 1.65, -0.5, 0.48), (0.05, 1.7, 0.5, 0.45)]:
        model.limb("", (x, y, z), (x, y, z), r, r, "#6DB83C")
    model.paint((0.1, 3.1, 0), (0.1, 3.1, 0), 0.95, 0.95, "#93CF52")
    model.paint((0, 0.6, 0), (0, 0.6, 0), 1.0, 1.0, "#4C9433")
    return model


def Fir(name):
    model = Figure(name)
    model.piece(name, triangles=50, cell=0.08, melt=0.04)
    model.limb("", (0, 0, 0), (0, 0.6, 0), 0.14, 0.1, "WoodDark")
    for y, low, high, hue in ((0.62, 0.74, 0.34, "#2F7A46"), (1.2, 0.6, 0.24, "#3B8B4C"), (1.75, 0.44, 0.05, "#4B9D55")):
        model.piece(name, triangles=110, cell=0.1, melt=0.03)
        model.limb("", (0, y, 0), (0, y + 0.72, 0), low * 0.55, high * 0.5, hue, flat=(1.6, 1, 1.6))
    return model


def Stone(name):
    model = Figure(name)
    model.piece(name, triangles=90, cell=0.07, melt=0.05)
    model.limb("", (0, 0.1, 0), (0.16, 0.12, 0.05), 0.24, 0.2, "Stone", flat=(1, 0.8, 1))
    model.limb("", (-0.2, 0.05, 0.08), (-0.2, 0.05, 0.08), 0.15, 0.15, "Stone")
    model.paint((0.05, 0.48, -0.05), (0.1, 0.48, -0.05), 0.25, 0.22, "#9CBB5C")
    return model


def Flower(name, petals="Cream", heart="Gold"):
    """Three flowers with one root."""
    model = Figure(name)
    model.piece(name)
    for x, z, high in ((0, 0.02, 0.24), (0.1, -0.03, 0.17), (-0.08, -0.05, 0.19)):
        model.bead("", (x, high / 2, z), high / 2, "LeafDark", flat=(0.07, 1, 0.07), rings=3)
        model.bead("", (x * 1.4 + 0.02, 0.05, z + 0.03), 0.07, "Leaf", flat=(0.25, 1, 0.16), rings=3)
    for x, z, high in ((0, 0.02, 0.24), (0.1, -0.03, 0.17), (-0.08, -0.05, 0.19)):
        model.piece(name, triangles=40, cell=0.013, melt=0.006)
        for n in range(5):
            u, v = sin(2 * pi * n / 5), cos(2 * pi * n / 5)
            model.limb("", (x + 0.012 * u, high, z + 0.012 * v), (x + 0.038 * u, high + 0.008, z + 0.038 * v), 0.01, 0.021, petals, flat=(1, 0.7, 1))
        model.bead("", (x, high + 0.012, z), 0.018, heart, rings=3)
    return model


def Bluebell(name):
    return Flower(name, "#8FB8F5", "Cream")


def Hut(name):
    """A mushroom-shaped hut with its door in front."""
    model = Figure(name)
    model.piece(name, triangles=260, cell=0.13, melt=0.06)
    model.limb("", (0, 0.5, 0), (0, 1.7, 0), 1.05, 0.85, "Parchment")
    model.paint((0, -0.9, 0), (0, -0.9, 0), 1.45, 1.45, "Stone")
    for side in (1, -1):
        model.patch("", (side * 0.72, 1.05, 0.75), (0.2, 0.24), [(1, "Wood", "WoodDark"), (0.78, "GoldLight", "Gold")], out=(side * 0.9, 0, 1), lift=0.03, sides=14)
        for turned in (0.0, 1.6):
            model.line("", [(side * 0.72 + 0.2 * cos(turned) * u, 1.05 + 0.24 * sin(turned) * u, 0.75 - side * 0.18 * cos(turned) * u) for u in (-0.8, 0, 0.8)], 0.04, "Wood", out=(side * 0.67, 0, 0.74), lift=0.045)
    model.piece(name, triangles=130, cell=0.06, melt=0.02)
    model.limb("", (0, 0.34, 1.0), (0, 0.88, 0.94), 0.4, 0.37, "WoodDark", flat=(1, 1, 0.3))
    model.piece(name, triangles=110, cell=0.05, melt=0.02)
    model.limb("", (0, 0.33, 1.07), (0, 0.85, 1.01), 0.32, 0.3, "WoodLight", flat=(1, 1, 0.3))
    model.bead("", (0.18, 0.6, 1.15), 0.045, "Gold", rings=4)
    model.piece(name, triangles=460, cell=0.12, melt=0.05)
    model.limb("", (0, 1.85, 0), (0, 1.86, 0), 1.6, 1.6, "Berry", flat=(1, 0.22, 1))
    model.limb("", (0, 1.95, 0), (0, 2.4, 0), 1.25, 0.75, "Berry", flat=(1, 0.8, 1))
    model.limb("", (0, 2.9, 0), (0.12, 3.25, -0.05), 0.4, 0.12, "Berry")
    model.paint((0, -2.25, 0), (0, -2.25, 0), 4.08, 4.08, "ParchmentDark")
    for turned, tilt, size in ((0.3, 1.0, 0.22), (-0.55, 1.2, 0.2), (1.2, 1.15, 0.22), (2.1, 1.0, 0.22), (3.0, 1.2, 0.2), (3.9, 1.0, 0.22), (4.8, 1.15, 0.2), (0.85, 0.72, 0.15), (2.9, 0.7, 0.16), (5.1, 0.7, 0.15)):
        dot(model, (0, 1.8, 0), turned, tilt, size)
    model.piece(name, triangles=90, cell=0.07, melt=0.03)
    model.limb("", (0.75, 2.3, -0.3), (0.78, 3.15, -0.3), 0.15, 0.13, "StoneDark")
    model.limb("", (0.78, 3.2, -0.3), (0.78, 3.22, -0.3), 0.19, 0.19, "Stone", flat=(1, 0.5, 1))
    return model


def Signpost(name):
    """A signpost whose board points to its own right, with room for a word on the front."""
    model = Figure(name)
    model.piece(name, triangles=130, cell=0.04, melt=0.02)
    model.limb("", (0, 0, 0), (0.01, 1.32, 0), 0.065, 0.05, "Wood")
    model.limb("", (0.01, 1.36, 0), (0.01, 1.37, 0), 0.075, 0.06, "WoodDark")
    model.piece(name, triangles=300, cell=0.03, melt=0.012)
    model.limb("", (0.42, 1.08, 0.075), (-0.36, 1.08, 0.075), 0.15, 0.15, "WoodLight", flat=(1, 1, 0.22))
    model.limb("", (-0.42, 1.08, 0.075), (-0.62, 1.08, 0.075), 0.17, 0.03, "WoodLight", flat=(1, 1, 0.22))
    model.piece(name, triangles=60, cell=0.03, melt=0.02)
    for x, z, size in ((-0.1, 0.06, 0.08), (0.1, 0.05, 0.07), (0.02, -0.1, 0.08)):
        model.limb("", (x, 0.01, z), (x, 0.03, z), size, size * 0.8, "LeafDark")
    return model


ALL = [Hat, Mushroom, Tree, Fir, Stone, Flower, Bluebell, Hut, Signpost, Star]
