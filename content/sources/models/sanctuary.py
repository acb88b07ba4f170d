"""The valley of the player's pet: a meadow, a pond with a brook, a cliff for climbing and gliding, a playground and hills around.

Coordinates here are the game's, with x to the right. glTF files have x to the left; `to_gltf` converts positions.
"""
from math import cos, exp, hypot, log, pi, sin
from random import Random

import scenery
from clay import Vertex, ball, slab, unit
from figure import Figure, colour
from valley import between, build_ground, distance_to_line, grid_lines, ramp

CLIFF_HEIGHT = 9.0                 # in metres
POND, SHORE, WATER, DEEP = (24.0, 0.0), (9.0, 11.0), -0.4, 3.4
BROOK = ((24, 8), (25.5, 15), (23.5, 22), (26, 29), (25, 36))
TERRACE = 2.0
PATHS = (((0.6, -25), (0, -9)), ((0, -9), (0.5, 2)), ((0.5, 2), (0, 18)), ((0, -3), (-15, -3)), ((-15, -3), (-24, -2)), ((0.5, 0), (15.5, 0)), ((-12, 3), (-15, 16)), ((-15, 16), (-15, 33)), ((-4, -3), (-12, 3)))


def edge_distance(x, z):
    """0 in the middle of the valley, growing outwards; at 1 is the edge of the area that players can reach."""
    return (abs(x / 36) ** 6 + abs((z - 9) / 28) ** 6) ** (1 / 6)


def pond(x, z):
    """0 in the middle of the pond, 1 at its shore."""
    return hypot((x - POND[0]) / SHORE[0], (z - POND[1]) / SHORE[1])


def brook(x, z):
    """The distance to the middle of the brook."""
    return min(distance_to_line(x, z, a, b) for a, b in zip(BROOK, BROOK[1:]))


def height(x, z):
    """The height of the ground, before `bend` moves it sideways."""
    cliff = CLIFF_HEIGHT * ramp(z, 18.6, 19.5) * between(x, -11.4, 12.6, 1.0)
    path = CLIFF_HEIGHT * min(1, max(0, (z - 17) / 15)) * between(x, -17.5, -11.4, 0.9)
    terrace = TERRACE * ramp(z, 4.8, 5.1) * between(x, -31, -23, 0.4) * (1 - ramp(z, 12, 13.2))
    slope = TERRACE * min(1, max(0, (z - 0.8) / 4.2)) * between(x, -31, -28, 0.5) * (1 - ramp(z, 12, 13.2))
    hills = (7 + 1.6 * sin(0.21 * x - 0.17 * z) + 1.2 * sin(0.13 * z + 1)) * ramp(edge_distance(x, z), 0.93, 1.2)
    water = max(DEEP * (1 - ramp(pond(x, z), 0.2, 1.0)), 1.05 * (1 - ramp(brook(x, z), 0.5, 2.3)) * (1 - ramp(z, 34, 37)))
    wild = ramp(max(abs(x), abs(z)), 14, 18) * ramp(pond(x, z), 1, 1.3) * ramp(brook(x, z), 2.3, 4) * ramp(hypot((x + 27) / 7, (z - 7) / 9), 1, 1.2)
    return max(cliff, path, terrace, slope) + hills - water + 0.12 * wild * (1 + sin(0.7 * x + 1) * sin(0.6 * z))


def bend(x, z):
    """Moves the points of the ground sideways, so that the cliff is curved."""
    return x + 0.5 * sin(0.5 * z) * ramp(z, 15, 19), z + 0.7 * (sin(0.42 * x) - 0.4) * ramp(z, 14.2, 17.5) * ramp(abs(x), 2.2, 5)


def zones(x, z):
    """For each colour of the ground, a value above 0 where it applies: shore, paths, dark and light layers of rock, light grass."""
    shore = max(2.2 * (1.02 + 0.03 * sin(1.3 * x + z) - pond(x, z)), 2.0 - brook(x, z) - 3 * ramp(z, 34, 37))
    # The smooth maximum rounds the corners where paths meet.
    path_zone = 0.5 * log(sum(exp(min(20, (0.8 - distance_to_line(x, z, *part)) / 0.5)) for part in PATHS)) + 0.1 * sin(0.9 * x + 0.7 * z)
    steep = hypot(height(x + 0.2, z) - height(x - 0.2, z), height(x, z + 0.2) - height(x, z - 0.2)) / 0.4
    rock = 0.3 * (steep - 1.25)
    return shore, path_zone, min(rock, 0.3 * sin(2.1 * height(x, z) + 0.4 * sin(0.5 * x))), rock, 0.5 * (sin(0.5 * x + 2) * sin(0.6 * z + 0.5) - 0.35) - 3 * ramp(edge_distance(x, z), 0.9, 1)


def to_gltf(x, y, z):
    return -x, y, z


def mirrored(take):
    return lambda x, z: take(-x, z)


def ground(triangle_count):
    xs = [-x for x in (12.6, 12.85, 13.1, 13.35, 13.6, -12.4, -12.15, -11.9, -11.65, -11.4, -18.4, -17.95, -17.5, -31.4, -31, -28, -27.75, -27.5, -23, -22.8, -22.6)]
    zs = [18.6, 18.8, 19.05, 19.3, 19.5, 4.8, 4.9, 5, 5.1, 0.8, 17, 32]

    def bent(x, z):
        u, v = bend(-x, z)
        return -u, v

    return build_ground(grid_lines(*xs, low=-43.2, high=43.2, step=0.6), grid_lines(*zs, low=-25.2, high=43.2, step=0.6), bent, mirrored(height), mirrored(zones), ("#E4CF9C", "#DDBB7C", "#C9A57A", "#DDBE93", "#A5D05F", "#8CC24C"), triangle_count)


def water():
    """The pond and the brook: transparent, and paler where the water is shallow."""
    vertices, triangles, sides = [], [], 40
    pale, blue = colour("#E6FBFF"), colour("#4DB2EA")

    def vertex(x, z):
        depth = min(1, max(0, (WATER - height(x, z)) / 1.2))
        vertices.append(Vertex(to_gltf(x, WATER, z), (0, 1, 0), tuple(p + (b - p) * depth ** 0.5 for p, b in zip(pale, blue)), bones={"": 1.0}, alpha=0.5 + 0.25 * depth))

    for ring, share in enumerate((0, 0.35, 0.6, 0.75, 0.85, 0.95)):
        for n in range(sides):
            vertex(POND[0] + share * SHORE[0] * sin(2 * pi * n / sides), POND[1] + share * SHORE[1] * cos(2 * pi * n / sides))
            if ring:
                a, b = (ring - 1) * sides + n, (ring - 1) * sides + (n + 1) % sides
                triangles += [(a, b + sides, a + sides)] + ([(a, b, b + sides)] if ring > 1 else [])
    start = len(vertices)
    for n in range(29):
        z = 10 + n
        a, b = next((a, b) for a, b in zip(BROOK, BROOK[1:]) if z <= b[1] or b is BROOK[-1])
        middle = a[0] + (b[0] - a[0]) * min(1, (z - a[1]) / (b[1] - a[1]))
        for sideways in (-2, -0.7, 0.7, 2):
            vertex(middle + sideways, z)
        for k in range(3 if n else 0):
            c = start + 4 * n - 4 + k
            triangles += [(c, c + 5, c + 4), (c, c + 1, c + 5)]
    return vertices, [(a, b, c) if up(vertices, a, b, c) else (a, c, b) for a, b, c in triangles]


def up(vertices, a, b, c):
    (ax, _, az), (bx, _, bz), (cx, _, cz) = (vertices[n].position for n in (a, b, c))
    return (bz - az) * (cx - ax) - (bx - ax) * (cz - az) > 0


def smooth_path(nodes, steps=4):
    """Points along a smooth curve through the nodes. The game moves players along the same curve."""
    points = []
    for i in range(len(nodes) - 1):
        a, b = nodes[i], nodes[i + 1]
        before, after = nodes[max(i - 1, 0)], nodes[min(i + 2, len(nodes) - 1)]
        for n in range(steps):
            s = n / steps
            points.append(tuple((2 * s ** 3 - 3 * s * s + 1) * a[k] + (3 * s * s - 2 * s ** 3) * b[k] + (s ** 3 - 2 * s * s + s) * (b[k] - before[k]) / 2 + (s ** 3 - s * s) * (after[k] - a[k]) / 2 for k in range(3)))
    return points + [nodes[-1]]


def extrude(path, profile):
    """Extrudes a closed outline along a path. Its points are (sideways, up, colour), counter-clockwise when looking along the
    path."""
    vertices, triangles, count = [], [], len(profile)
    middle = sum(p[0] for p in profile) / count, sum(p[1] for p in profile) / count
    for i, position in enumerate(path):
        a, b = path[max(i - 1, 0)], path[min(i + 1, len(path) - 1)]
        ahead = unit((b[0] - a[0], 0, b[2] - a[2]))
        right = (ahead[2], 0, -ahead[0])
        for n, (sideways, up, hue) in enumerate(profile):
            (px, py, _), (qx, qy, _) = profile[n - 1], profile[(n + 1) % count]
            nx, ny = unit((qy - py, px - qx, 0))[:2]
            vertices.append(Vertex(to_gltf(*(p + sideways * r + up * u for p, r, u in zip(position, right, (0, 1, 0)))), to_gltf(nx * right[0], ny, nx * right[2]), colour(hue), bones={"": 1.0}))
            if i:
                c, d = (i - 1) * count + n, (i - 1) * count + (n + 1) % count
                triangles += [(c, d, d + count), (c, d + count, c + count)]
    return vertices, triangles


SLIDE = ((11.2, 9.15, 25.5), (13.4, 9.05, 25.4), (15.4, 8.2, 24.6), (17.0, 7.0, 22.8), (17.4, 5.7, 20.6), (16.5, 4.5, 18.6), (15.4, 3.4, 16.6), (15.2, 2.3, 14.4), (16.0, 1.2, 12.5), (17.2, 0.5, 11.0), (18.2, 0.3, 10.0))
ROPE = ((5.0, 12.0, 20.6), (11.0, 2.6, -4.0))


def slide():
    """A wooden slide on legs."""
    trough = [(0.62 * sin(a), 0.55 - 0.62 * cos(a), "#D9A265") for a in (-1.35, -0.9, -0.45, 0, 0.45, 0.9, 1.35)]
    outside = [(0.76 * sin(a), 0.55 - 0.76 * cos(a), "#A0673A") for a in (1.45, 0.9, 0.3, -0.3, -0.9, -1.45)]
    vertices, triangles = extrude(smooth_path(SLIDE), trough + outside)
    for x, y, z in SLIDE[2:-1:2]:
        for side in (-0.45, 0.45):
            low = height(x, z) - 0.2
            corners, faces = slab(to_gltf(x + side, (low + y) / 2, z), (0.1, max(0.12, (y - low) / 2), 0.1), 0.05, 0)
            triangles += [tuple(n + len(vertices) for n in face) for face in faces]
            vertices += [Vertex(position, normal, colour("#8A5532"), bones={"": 1.0}) for position, normal in corners]
    return vertices, triangles


def rope():
    return extrude(smooth_path(ROPE), [(0.035 * cos(a), 0.035 * sin(a), "#7A4A28") for a in (0, 1.57, 3.14, 4.71)])


def stairs(rng):
    """Eight steps up to the terrace."""
    vertices, triangles = [], []
    for n in range(8):
        corners, faces = slab(to_gltf(-25.4, TERRACE / 8 * (n + 1) - 0.3, 2.2 + 0.36 * n), (1.1 + rng.uniform(-0.06, 0.06), 0.3, 0.36), 0.07, rng.uniform(-3, 3))
        hue = colour(rng.choice(("#DCD0BA", "#D2C6B0", "#E2D8C4")))
        triangles += [tuple(number + len(vertices) for number in face) for face in faces]
        vertices += [Vertex(position, normal, hue, bones={"": 1.0}) for position, normal in corners]
    return vertices, triangles


def wall(rng):
    """A climbing wall with coloured holds."""
    vertices, triangles = [], []

    def add(corners, faces, hue):
        nonlocal vertices, triangles
        triangles += [tuple(number + len(vertices) for number in face) for face in faces]
        vertices += [Vertex(position, normal, colour(hue), bones={"": 1.0}) for position, normal in corners]

    for row in range(5):
        add(*slab(to_gltf(0, 0.9 + 1.8 * row - 0.02 * (row == 4), 19.0), (2.3, 0.92, 0.75), 0.12, 0), ("#E3C79E", "#D6B587")[row % 2])
    for row in range(12):
        for x in (-1.7, -0.85, 0, 0.85, 1.7):
            if rng.random() < 0.7:
                add(*ball(to_gltf(x + rng.uniform(-0.25, 0.25), 0.5 + 0.7 * row + rng.uniform(-0.15, 0.15), 18.24), 0.11, 4, (1.2, 0.75, 0.8)), rng.choice(("Berry", "Gold", "Sky", "Leaf")))
    return vertices, triangles


def Bush(name):
    model = Figure(name)
    model.piece(name, triangles=90, cell=0.14, melt=0.08)
    for x, y, z, r in ((0, 0.45, 0, 0.62), (0.55, 0.3, 0.1, 0.45), (-0.55, 0.32, -0.05, 0.48), (0.1, 0.3, 0.4, 0.42)):
        model.limb("", (x, y, z), (x, y, z), r, r, "#5DA637")
    model.paint((0, 1.5, 0), (0, 1.5, 0), 0.85, 0.85, "#7FC248")
    return model


def Bramble(name):
    """Thorny vines."""
    model = Figure(name)
    model.piece(name, triangles=420, cell=0.06, melt=0.015)
    for turned in range(4):
        ways = [(0.75 * cos(turned * 0.8 + 0.25) * k, 0.08 + 0.42 * cos(1.45 * k) ** 2 + 0.06 * (turned % 2), 0.75 * sin(turned * 0.8 + 0.25) * k) for k in (-1, -0.5, 0, 0.5, 1)]
        for a, b in zip(ways, ways[1:]):
            model.limb("", a, b, 0.05, 0.05, "#6B4A7A")
            middle = tuple((p + q) / 2 for p, q in zip(a, b))
            model.limb("", middle, (middle[0] * 1.12, middle[1] + 0.17, middle[2] * 1.12), 0.032, 0.006, "Cream")
    for x, z in ((0.4, 0.2), (-0.35, 0.3), (0.05, -0.45)):
        model.bead("", (x, 0.4, z), 0.07, "Berry", rings=4)
    return model


def Blossom(name):
    """A flower as tall as a figure."""
    model = Figure(name)
    model.piece(name, triangles=110, cell=0.06, melt=0.02)
    model.limb("", (0, 0, 0), (0.05, 1.0, 0), 0.06, 0.045, "LeafDark")
    for side in (1, -1):
        model.limb("", (0, 0.25, 0), (side * 0.38, 0.4, 0.05), 0.09, 0.05, "Leaf", flat=(1, 0.3, 1))
    model.piece(name, triangles=300, cell=0.06, melt=0.02)
    for n in range(6):
        u, v = sin(pi * n / 3), cos(pi * n / 3)
        model.limb("", (0.05 + 0.12 * u, 1.05, 0.12 * v), (0.05 + 0.34 * u, 1.16, 0.34 * v), 0.1, 0.17, "#F7A8C8", flat=(1, 0.4, 1))
    model.bead("", (0.05, 1.1, 0), 0.17, "Gold", flat=(1, 0.7, 1), rings=5)
    return model


def Cushion(name):
    """Springy moss with a ring of petals."""
    model = Figure(name)
    model.piece(name, triangles=260, cell=0.08, melt=0.04)
    model.limb("", (0, 0.1, 0), (0, 0.12, 0), 0.85, 0.85, "#7F62C9", flat=(1, 0.26, 1))
    model.paint((0, 0.4, 0), (0, 0.4, 0), 0.42, 0.42, "GoldLight")
    for n in range(8):
        u, v = sin(pi * n / 4), cos(pi * n / 4)
        model.limb("", (0.72 * u, 0.08, 0.72 * v), (0.98 * u, 0.06, 0.98 * v), 0.17, 0.13, "#B89BEA", flat=(1, 0.5, 1))
    return model


def Gate(name):
    """Two posts with a beam of leaves. Players walk through along z."""
    model = Figure(name)
    model.piece(name, triangles=420, cell=0.1, melt=0.06)
    for side in (1, -1):
        model.limb("", (side * 1.5, 0, 0), (side * 1.4, 2.5, 0), 0.2, 0.15, "Wood")
    model.limb("", (-1.4, 2.55, 0), (0, 2.95, 0), 0.17, 0.15, "Wood")
    model.limb("", (1.4, 2.55, 0), (0, 2.95, 0), 0.17, 0.15, "Wood")
    model.piece(name, triangles=420, cell=0.12, melt=0.06)
    for x, y, r in ((-1.6, 2.55, 0.3), (-1.1, 2.85, 0.34), (-0.45, 3.05, 0.33), (0.3, 3.1, 0.35), (0.95, 2.92, 0.34), (1.55, 2.6, 0.32), (1.55, 2.1, 0.2), (-1.6, 2.05, 0.22)):
        model.limb("", (x, y, 0), (x, y, 0), r, r, "#6DB83C", flat=(1, 0.85, 0.9))
    for x, y, z in ((-1.2, 2.95, 0.3), (-0.3, 3.15, 0.3), (0.6, 3.1, 0.3), (1.4, 2.7, 0.3), (-0.8, 2.95, -0.3), (0.2, 3.15, -0.3), (1.1, 2.9, -0.3)):
        model.bead("", (x, y, z), 0.09, "Berry" if x > 0 else "GoldLight", rings=4)
    return model


def SuitStand(name):
    """A stand with a cape that looks like wings."""
    model = Figure(name)
    model.piece(name, triangles=160, cell=0.07, melt=0.03)
    model.limb("", (0, 0, 0), (0, 1.5, 0), 0.07, 0.06, "Wood")
    model.limb("", (-0.45, 1.3, 0), (0.45, 1.3, 0), 0.05, 0.05, "Wood")
    model.limb("", (0, 0.03, 0), (0, 0.04, 0), 0.3, 0.3, "Wood", flat=(1, 0.25, 1))
    model.piece(name, triangles=260, cell=0.06, melt=0.03)
    for side in (1, -1):
        model.limb("", (side * 0.1, 1.25, 0.08), (side * 0.62, 1.2, 0.08), 0.12, 0.07, "Gold", flat=(1, 1, 0.4))
        model.limb("", (side * 0.12, 1.0, 0.08), (side * 0.4, 0.75, 0.08), 0.15, 0.1, "#F2B233", flat=(1, 1, 0.35))
    model.limb("", (0, 1.2, 0.08), (0, 0.62, 0.08), 0.14, 0.1, "Gold", flat=(1, 1, 0.4))
    return model


def Flute(name):
    """The origin is its middle, where the figure holds it; the mouthpiece is at the upper end."""
    model = Figure(name)
    model.piece(name, triangles=120, cell=0.02, melt=0.008)
    model.limb("", (0, -0.14, 0), (0, 0.14, 0), 0.016, 0.02, "WoodLight")
    model.limb("", (0, 0.1, 0), (0, 0.115, 0), 0.025, 0.025, "Gold")
    model.limb("", (0, -0.13, 0), (0, -0.14, 0), 0.024, 0.024, "Gold")
    for y in (-0.08, -0.04, 0.0, 0.04):
        model.bead("", (0, y, 0.017), 0.007, "WoodDark", rings=3)
    return model


def Trapeze(name):
    """The origin is at the rope; the player holds on to the bar below."""
    model = Figure(name)
    model.piece(name, triangles=260, cell=0.035, melt=0.01)
    model.limb("", (0, -0.02, 0), (0, 0.04, 0), 0.07, 0.07, "Gold", flat=(0.5, 1, 1))
    for side in (1, -1):
        model.limb("", (0, 0, 0), (side * 0.3, -0.3, 0), 0.018, 0.018, "ParchmentEdge")
        model.limb("", (side * 0.3, -0.3, 0), (side * 0.29, -0.66, 0), 0.018, 0.018, "ParchmentEdge")
        model.limb("", (side * 0.29, -0.68, -0.05), (side * 0.29, -0.68, 0.05), 0.032, 0.032, "Gold")
    model.limb("", (-0.33, -0.3, 0), (0.33, -0.3, 0), 0.03, 0.03, "WoodLight")
    return model


def Post(name):
    """A post that holds the rope."""
    model = Figure(name)
    model.piece(name, triangles=120, cell=0.09, melt=0.04)
    model.limb("", (0, 0, 0), (0, 3.0, 0), 0.16, 0.11, "Wood")
    model.limb("", (0, 0.05, 0), (0, 0.1, 0), 0.34, 0.3, "Stone", flat=(1, 0.5, 1))
    return model


def Crate(name):
    """A light crate that players can push. The origin is its centre."""
    model = Figure(name)

    def board(position, half, hue, soft=0.04):
        corners, faces = slab(position, half, soft, 0)
        model.part(name, [Vertex(p, n, colour(hue), bones={"": 1.0}) for p, n in corners], faces)

    board((0, 0, 0), (0.43, 0.43, 0.43), "WoodLight", 0.05)
    for a in (-1, 1):
        for b in (-1, 1):
            board((a * 0.41, b * 0.41, 0), (0.07, 0.07, 0.48), "Wood")
            board((a * 0.41, 0, b * 0.41), (0.07, 0.48, 0.07), "Wood")
            board((0, a * 0.41, b * 0.41), (0.48, 0.07, 0.07), "Wood")
    return model


def LeafRaft(name):
    """A flying leaf. Players stand on it at y = 0."""
    model = Figure(name)
    model.piece(name, triangles=1300, cell=0.055, melt=0.03)
    model.limb("", (0, -0.13, -0.45), (0, -0.13, 0.75), 1.0, 0.55, "#A8D94F", flat=(1, 0.14, 1))
    model.limb("", (0, -0.13, 1.0), (0, -0.08, 1.9), 0.42, 0.03, "#A8D94F", flat=(1, 0.2, 1))
    model.limb("", (0, -0.14, -1.35), (0, -0.2, -1.9), 0.07, 0.05, "LeafDark")
    model.paint((0, 0, -1.5), (0, 0, 1.7), 0.12, 0.08, "LeafDark", flat=(0.5, 1, 1))
    for side in (1, -1):
        for z in (-0.8, -0.2, 0.4):
            model.paint((0, 0, z), (side * 0.72, 0, z + 0.4), 0.09, 0.07, "LeafDark", flat=(1, 1, 0.5))
    return model


def Cloud(name):
    model = Figure(name)
    model.piece(name, triangles=300, cell=0.05, melt=0.012)
    for x, y, r in ((-0.66, 0.1, 0.13), (-0.42, 0.17, 0.2), (-0.1, 0.3, 0.27), (0.24, 0.2, 0.22), (0.5, 0.13, 0.16), (0.7, 0.08, 0.1)):
        model.limb("", (x, y, 0), (x, y, 0), r, r, "#FFFFFF", flat=(1, 0.9, 0.7))
    model.limb("", (-0.62, 0.06, 0), (0.66, 0.06, 0), 0.1, 0.09, "#FFFFFF", flat=(1, 0.7, 1))
    model.paint((-0.9, -0.25, 0), (0.9, -0.25, 0), 0.36, 0.36, "#E3EFF7")
    return model


def SanctuarySky(name):
    """The background beyond the hills: sky, clouds and distant blue hills. Its colours don't depend on the scene's light."""
    model = Figure(name)
    for part in ("Sky", "Hills", "Cloud"):
        model.look(part, "Self-Illumin/Diffuse")
    vertices, triangles, sides = [], [], 24
    tones = [(-0.2, "#EAF7E4"), (0.0, "#FFF6DC"), (0.06, "#E3F5F6"), (0.2, "#BFE8FA"), (0.5, "#86CDF2"), (1.0, "#5DB9EC")]
    for ring, (up, hue) in enumerate(tones):
        flat = (1 - min(1, abs(up)) ** 2) ** 0.5
        for n in range(sides):
            way = (flat * sin(2 * pi * n / sides), up, flat * cos(2 * pi * n / sides))
            vertices.append(Vertex(tuple(180 * w for w in way), tuple(-w for w in way), colour(hue), bones={"": 1.0}))
            if ring:
                a, b = (ring - 1) * sides + n, (ring - 1) * sides + (n + 1) % sides
                triangles += [(a, b, b + sides), (a, b + sides, a + sides)]
    model.part("Sky", vertices, orient_triangles(vertices, triangles))
    vertices, triangles, sides = [], [], 64
    for row, (far, hue) in enumerate(((70, "#8FC98A"), (95, "#A6D6B4"), (130, "#C2E4DC"))):
        for n in range(sides):
            a = 2 * pi * n / sides
            top = (9 + 3 * row) + (2.5 + row) * sin(3 * a + 2.1 * row) + 1.8 * sin(7 * a + row) + sin(11 * a)
            for high, tone in ((-6, 0.97), (top * 0.6, 1), (top, 1.03)):
                vertices.append(Vertex((far * sin(a), high, far * cos(a) + 9), (-sin(a), 0, -cos(a)), tuple(min(1, c * tone) for c in colour(hue)), bones={"": 1.0}))
            base, beside = 3 * (row * sides + n), 3 * (row * sides + (n + 1) % sides)
            for k in (0, 1):
                triangles += [(base + k, beside + k, beside + k + 1), (base + k, beside + k + 1, base + k + 1)]
    # The land between the valley and the distant hills, which is only visible when flying.
    first = len(vertices)
    for far, hue in ((30, "#8FC98A"), (70, "#8FC98A"), (132, "#B4DDC8")):
        for n in range(sides):
            a = 2 * pi * n / sides
            vertices.append(Vertex((far * sin(a), -6, far * cos(a) + 9), (0, 1, 0), colour(hue), bones={"": 1.0}))
    for n in range(2 * sides):
        base, beside = first + n, first + n // sides * sides + (n + 1) % sides
        triangles += [(base, beside, beside + sides), (base, beside + sides, base + sides)]
    model.part("Hills", vertices, orient_triangles(vertices, triangles))
    rng = Random(3)
    cloud = Cloud("Cloud")
    for n in range(11):
        a, far = 2 * pi * n / 11 + rng.uniform(-0.25, 0.25), rng.uniform(105, 135)
        model.place(cloud, far * sin(a), rng.uniform(24, 44), far * cos(a), 360 * a / (2 * pi), rng.uniform(14, 24))
    return model


def orient_triangles(vertices, triangles):
    """Flips triangles where needed, so that they face in the direction of their vertices' normals."""
    def faces_normal(a, b, c):
        p, q, r = (vertices[n].position for n in (a, b, c))
        u, v = [y - x for x, y in zip(p, q)], [y - x for x, y in zip(p, r)]
        return sum(n * w for n, w in zip(vertices[a].normal, (u[1] * v[2] - u[2] * v[1], u[2] * v[0] - u[0] * v[2], u[0] * v[1] - u[1] * v[0]))) > 0
    return [face if faces_normal(*face) else (face[0], face[2], face[1]) for face in triangles]


def SanctuaryLand(name):
    """The whole valley: Ground, Stairs, Wall, Slide, Rope and Water, and plants and other things as separate objects."""
    model = Figure(name)
    rng = Random(7)
    model.part("Ground", *ground(8000))
    model.part("Stairs", *stairs(rng))
    model.part("Wall", *wall(rng))
    for part, made in (("Slide", slide()), ("Rope", rope())):
        model.part(part, made[0], orient_triangles(*made))
    model.part("Water", *water())
    things = {make.__name__: make(make.__name__) for make in scenery.ALL + [Bush, Bramble, Blossom, Cushion, Gate, SuitStand, Post]}

    def put(thing, x, z, turned=None, size=1.0, sunk=0.03):
        u, v = bend(x, z)
        model.place(things[thing], *to_gltf(u, height(x, z) - sunk, v), rng.uniform(0, 360) if turned is None else turned, size)

    put("Gate", 0, -17.2, 0)
    put("Post", 5, 20.6, 0, sunk=0)
    put("Post", 11, -4, 0)
    put("SuitStand", 2.9, 21.2, 0)
    put("Cushion", -18.5, -6, 0)
    put("Mushroom", -23.5, -8, 20, 4.2)
    put("Blossom", -19, -11, 0, 1.2)
    for x, z, turned in ((-28.5, -6, 0), (-29.6, -4.9, 50), (-28.2, -4.2, 110)):
        put("Bramble", x, z, turned, 1.25)
    # The first ten trees stand around the meadow, the others farther out.
    for x, z in ((-14.6, -6.5), (-14.8, 10.5), (-9.0, 15.6), (6.9, 15.9), (13.4, 14.6), (14.8, -12.2), (8.0, -15.4), (-5.5, -15.6), (-13.2, -14.8), (-15.2, 3.0)):
        put("Tree", x, z, size=rng.uniform(1.5, 2.0), sunk=0.06)
    for x, z in ((-9, 30), (1, 33), (9, 32), (-31, 17), (-24, 20), (31, 14), (20, 31), (31, -13), (-30, -13), (20, -14)):
        put("Tree", x, z, size=rng.uniform(1.4, 2.2), sunk=0.06)
    for x, z in ((-5, 34), (5, 29.5), (-33, 4), (-33, -2), (33, 7), (34, -6), (28.5, 22), (-22, 30), (14, -16.5), (-20, -16)):
        put("Fir", x, z, size=rng.uniform(1.6, 2.6), sunk=0.06)
    for x, z in ((22, 23), (27.5, 12.5), (29, 31), (13.8, 10.4), (-13.5, 13.4), (-16.5, -13), (-21.5, 2.8), (33, 0), (3.6, 17.3), (-3.4, 17.3), (21, 12.3)):
        put("Stone", x, z, size=rng.uniform(1.2, 2.6), sunk=0.12)
    # A hedge along the edge of the valley.
    for n in range(42):
        a = 2 * pi * n / 42 + rng.uniform(-0.04, 0.04)
        far = (abs(cos(a) / 38.6) ** 6 + abs(sin(a) / 30.7) ** 6) ** (-1 / 6)
        put("Bush", far * cos(a), 9 + far * sin(a), size=rng.uniform(1.5, 2.6), sunk=0.25)
    placed = 0
    while placed < 32:
        x, z = rng.uniform(-33, 33), rng.uniform(-17, 34)
        if max(zones(x, z)[:4]) < -0.2 and edge_distance(x, z) < 0.97 and hypot(x + 8, z - 4) > 5.5:
            placed += 1
            put("Flower" if placed % 2 else "Bluebell", x, z, size=rng.uniform(1.0, 1.7), sunk=0.01)
    return model


ALL = [SanctuaryLand, SanctuarySky, Crate, LeafRaft, Trapeze]
