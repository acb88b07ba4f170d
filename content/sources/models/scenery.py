"""What stands about."""
from figure import Figure


def Hat(name):
    """Its middle lies where it touches a head."""
    hat = Figure(name, cell=0.035)
    hat.limb("", (0, 0, 0), (0, 0.005, 0), 0.2, 0.2, "Berry", flat=(1, 0.16, 1))
    hat.limb("", (0, 0.05, 0), (0.01, 0.2, -0.02), 0.12, 0.07, "Berry")
    hat.limb("", (0, 0.05, 0), (0, 0.055, 0), 0.135, 0.135, "Gold", flat=(1, 0.2, 1))
    return hat


def Mushroom(name):
    it = Figure(name, cell=0.05)
    it.limb("", (0, 0, 0), (0, 0.3, 0), 0.11, 0.08, "Cream")
    it.limb("", (0, 0.34, 0), (0, 0.4, 0), 0.27, 0.2, "Berry", flat=(1, 0.62, 1))
    for x, y, z, r in [(0.12, 0.46, 0.14, 0.04), (-0.14, 0.45, 0.1, 0.035), (0, 0.52, -0.04, 0.045), (0.2, 0.4, -0.06, 0.03), (-0.1, 0.46, -0.15, 0.035)]:
        it.bead("", (x, y, z), r, "#FFFFFF")
    return it


def Tree(name):
    it = Figure(name, cell=0.16)
    it.limb("", (0, 0, 0), (0.05, 1.2, 0), 0.2, 0.13, "Wood")
    it.limb("", (0, 0.05, 0), (0.25, 0, 0.1), 0.12, 0.06, "Wood")
    it.limb("", (0, 0.05, 0), (-0.2, 0, 0.16), 0.12, 0.06, "Wood")
    for x, y, z, r, hue in [(0, 1.9, 0, 0.75, "Leaf"), (0.5, 1.6, 0.1, 0.5, "LeafDark"), (-0.5, 1.65, 0.15, 0.5, "LeafDark"), (0.1, 2.5, 0, 0.5, "LeafLight"), (0, 1.7, -0.5, 0.5, "LeafDark"), (0.05, 1.75, 0.5, 0.45, "Leaf")]:
        it.limb("", (x, y, z), (x, y, z), r, r, hue)
    return it


def Hut(name):
    """A hut in a mushroom, with a door to the front."""
    it = Figure(name, cell=0.14)
    it.limb("", (0, 0, 0), (0, 1.1, 0), 0.95, 0.75, "Parchment")
    it.limb("", (0, 1.45, 0), (0, 1.7, 0), 1.45, 1.0, "Berry", flat=(1, 0.6, 1))
    it.limb("", (0.55, 2.0, -0.2), (0.55, 2.6, -0.2), 0.16, 0.13, "StoneDark")
    it.limb("", (0, 0.1, 0.72), (0, 0.6, 0.68), 0.34, 0.33, "Wood", flat=(1, 1, 0.5))
    for x, y, z, r in [(0.8, 2.1, 0.6, 0.18), (-0.7, 2.15, 0.7, 0.16), (0, 2.45, 0.35, 0.2), (-0.4, 2.4, -0.5, 0.17), (1.1, 1.85, -0.2, 0.14)]:
        it.bead("", (x, y, z), r, "#FFFFFF")
    it.bead("", (0.2, 0.42, 0.87), 0.045, "Gold")
    return it


ALL = [Hat, Mushroom, Tree, Hut]
