"""The room in which players dress their figure. It has no front wall, because the camera looks in from there."""
from math import cos, pi, radians, sin

from clay import Vertex
from figure import Figure, colour
from palette import light, mix

BACK, SIDE, FRONT, CORNER_RADIUS = 3.2, 3.8, -2.0, 1.2   # the walls, and the radius of the room's corners
WAINSCOT, ROOM_HEIGHT = 0.95, 3.2


def vertex(position, normal, hue, shade=1.0):
    """A vertex; `shade` below 1 darkens it towards a warm tone."""
    r, g, b = colour(hue)
    return Vertex(position, normal, (r * shade ** 0.8, g * shade, b * shade ** 1.15), bones={"": 1.0})


def wall_points(step):
    """Points along the walls from left to right, as (x, z, normal x, normal z)."""
    points = [(-SIDE, FRONT + step * n, 1, 0) for n in range(int((BACK - CORNER_RADIUS - FRONT) / step))]
    turns = 8
    points += [(-SIDE + CORNER_RADIUS - CORNER_RADIUS * cos(a), BACK - CORNER_RADIUS + CORNER_RADIUS * sin(a), cos(a), -sin(a)) for a in (radians(90 * n / turns) for n in range(turns))]
    wide = 2 * (SIDE - CORNER_RADIUS)
    count = round(wide / step)
    points += [(-SIDE + CORNER_RADIUS + wide * n / count, BACK, 0, -1) for n in range(count)]
    return points + [(SIDE - CORNER_RADIUS, BACK, 0, -1)] + [(-x, z, -nx, nz) for x, z, nx, nz in reversed(points[:-count])]


def quads(room, part, rows):
    """Adds quads of four vertices each. Their triangles face in the direction of the vertices' normals."""
    vertices, triangles = [], []
    for patch in rows:
        a = len(vertices)
        vertices += patch
        p, q, r = (c.position for c in patch[:3])
        u, v = [y - x for x, y in zip(p, q)], [y - x for x, y in zip(p, r)]
        across = (u[1] * v[2] - u[2] * v[1], u[2] * v[0] - u[0] * v[2], u[0] * v[1] - u[1] * v[0])
        faces_normal = sum(x * y for x, y in zip(across, patch[0].normal)) > 0
        triangles += [(a, a + 1, a + 2), (a, a + 2, a + 3)] if faces_normal else [(a, a + 2, a + 1), (a, a + 3, a + 2)]
    room.part(part, vertices, triangles)


def band(path, low, high, out, hue, dark=1.0, pale=1.0):
    """A strip along the walls between two heights, at the distance `out` from them. If `hue` is a list, the boards take its
    colours in turn."""
    for n, ((ax, az, anx, anz), (bx, bz, bnx, bnz)) in enumerate(zip(path, path[1:])):
        tone = hue[n % len(hue)] if isinstance(hue, list) else hue
        # The corners of the room are darker.
        left, right = (1 - 0.16 * max(0, 1 - abs(abs(x) - (SIDE - 0.5)) / 1.6) for x in (ax, bx))
        yield [vertex((ax + out * anx, low, az + out * anz), (anx, 0, anz), tone, dark * left), vertex((bx + out * bnx, low, bz + out * bnz), (bnx, 0, bnz), tone, dark * right),
               vertex((bx + out * bnx, high, bz + out * bnz), (bnx, 0, bnz), tone, pale * right), vertex((ax + out * anx, high, az + out * anz), (anx, 0, anz), tone, pale * left)]


def ledge(path, high, out, hue):
    """The upper side of a moulding that sticks out from the wall by `out`."""
    for (ax, az, anx, anz), (bx, bz, bnx, bnz) in zip(path, path[1:]):
        yield [vertex(position, (0, 1, 0), hue) for position in ((ax, high, az), (bx, high, bz), (bx + out * bnx, high, bz + out * bnz), (ax + out * anx, high, az + out * anz))]


def floor():
    boards = [mix("Wood", "WoodLight", share) for share in (0.55, 0.8, 0.4, 0.7, 0.6)]
    wide = 0.31
    for n in range(-13, 13):
        x = n * wide
        for start, end in ((FRONT - 1, 0.4 + 0.7 * (n % 3)), (0.4 + 0.7 * (n % 3), BACK)):
            for deep in (0, 1, 2, 3):
                a, b = (start + (end - start) * (deep + s) / 4 for s in (0, 1))
                far = [1 - 0.22 * max(0, (z - 1.8) / 1.4) for z in (a, b)]
                tone = boards[(7 * n + (start > FRONT)) % 5]
                yield [vertex((x + 0.008, 0, a + 0.008 * (deep == 0)), (0, 1, 0), tone, far[0]), vertex((x + wide - 0.008, 0, a + 0.008 * (deep == 0)), (0, 1, 0), tone, far[0]),
                       vertex((x + wide - 0.008, 0, b), (0, 1, 0), tone, far[1]), vertex((x + 0.008, 0, b), (0, 1, 0), tone, far[1])]
    yield [vertex((x, -0.012, z), (0, 1, 0), "WoodDark") for x, z in ((-4, -3), (4, -3), (4, BACK), (-4, BACK))]


def disc(room, x, y, z, size, hue, sides=28, low=None):
    """A disc parallel to the back wall; `low` is the colour at its bottom."""
    vertices = [vertex((x, y, z), (0, 0, -1), mix(low or hue, hue, 0.5))]
    for n in range(sides):
        a = 2 * pi * n / sides
        vertices.append(vertex((x + size * cos(a), y + size * sin(a), z), (0, 0, -1), mix(low or hue, hue, (1 + sin(a)) / 2)))
    room.part("Room", vertices, [(0, 1 + (n + 1) % sides, 1 + n) for n in range(sides)])


def hoop(room, x, y, z, size, thick, hue, start=0, end=360, parts=18):
    """A wooden ring, or a part of one between two angles in degrees."""
    room.piece("Room", triangles=26 * parts, cell=0.03, melt=0.012)
    for n in range(parts):
        a, b = (radians(start + (end - start) * k / parts) for k in (n, n + 1))
        room.limb("", (x + size * cos(a), y + size * sin(a), z), (x + size * cos(b), y + size * sin(b), z), thick, thick, hue)


def window(room, x, y, size):
    z = BACK - 0.012
    disc(room, x, y, z, size, "SkyLight", low="#EAF8FF")
    room.part("Room", [vertex((x + size * u, y + size * v, z - 0.004), (0, 0, -1), hue) for u, v, hue in ((-0.9, -0.43, "Leaf"), (-0.45, -0.13, "LeafLight"), (0.1, -0.3, "Leaf"), (0.5, -0.05, "LeafLight"), (0.95, -0.3, "Leaf"), (0.7, -0.71, "Leaf"), (0, -1, "LeafDark"), (-0.7, -0.71, "Leaf"))],
              [(6, a, b) for a, b in ((0, 1), (1, 2), (2, 3), (3, 4), (4, 5), (7, 0))])
    hoop(room, x, y, z - 0.02, size, 0.045, "Wood", parts=24)
    for a, b in (((-size, 0), (size, 0)), ((0, -size), (0, size))):
        room.piece("Room", triangles=60, cell=0.03, melt=0.01)
        room.limb("", (x + a[0], y + a[1], z - 0.015), (x + b[0], y + b[1], z - 0.015), 0.022, 0.022, "WoodLight")


def door(room, x, wide, high):
    """A door with a round top, a knob and a doormat."""
    z, top = BACK - 0.085, high - wide
    disc(room, x, top, z + 0.015, wide, "Ink")
    quads(room, "Room", [[vertex((x + u, v, z + 0.015), (0, 0, -1), "Ink") for u, v in ((-wide, 0), (wide, 0), (wide, top), (-wide, top))]])
    boards = ["#9C6439", "#AA7045", "#94602F", "#A66C40", "#9C6439", "#AA7045"]
    for n, hue in enumerate(boards):
        a, b = (-wide + 2 * wide * (n + s) / len(boards) for s in (0, 1))
        tops = [top + max(0, wide ** 2 - u ** 2) ** 0.5 for u in (a, (a + b) / 2, b)]
        positions = [(a + 0.004, 0.01), (b - 0.004, 0.01), (b - 0.004, tops[2]), ((a + b) / 2, tops[1]), (a + 0.004, tops[0])]
        room.part("Room", [vertex((x + u, v, z), (0, 0, -1), hue, 0.85 + 0.15 * v / high) for u, v in positions], [(0, 2, 1), (0, 3, 2), (0, 4, 3)])
    room.piece("Room", triangles=520, cell=0.035, melt=0.012)
    points = [(-wide, 0.03), (-wide, top / 2)] + [(-wide * cos(pi * n / 14), top + wide * sin(pi * n / 14)) for n in range(15)] + [(wide, top / 2), (wide, 0.03)]
    for (ax, ay), (bx, by) in zip(points, points[1:]):
        room.limb("", (x + ax, ay, z), (x + bx, by, z), 0.062, 0.062, "WoodLight")
    room.bead("", (x - wide + 0.15, 0.72, z - 0.05), 0.042, "Gold", rings=5)
    for y in (0.35, 1.0):
        room.piece("Room", triangles=60, cell=0.025, melt=0.01)
        room.limb("", (x + wide - 0.04, y, z - 0.01), (x + 0.1, y, z - 0.01), 0.028, 0.014, "StoneDark")
    rings(room, x, BACK - 0.3, [(0.42, "LeafDark"), (0.37, "Leaf")], deep=0.55)


def rings(room, x, z, sizes, deep=1.0, waves=0):
    """Flat concentric discs on the floor, such as a rug, from the largest to the smallest."""
    sides = 72
    for number, (size, hue) in enumerate(sizes):
        y = 0.006 + 0.003 * number
        edge = [(size * (1 + (0.025 * abs(cos(waves * pi * n / sides)) if waves and not number else 0)), 2 * pi * n / sides) for n in range(sides)]
        vertices = [vertex((x, y, z), (0, 1, 0), hue)] + [vertex((x + r * cos(a), y, z + deep * r * sin(a)), (0, 1, 0), hue) for r, a in edge]
        room.part("Room", vertices, [(0, 1 + (n + 1) % sides, 1 + n) for n in range(sides)])


def garland(room, y, deep):
    """A garland of little flags along the back wall."""
    z, hues = BACK - 0.1, ["Berry", "Gold", "Leaf", "Sky", "Fire", "Storm"]
    at = lambda s: (-2.4 + 4.8 * s, y + deep * (abs(2 * ((2 * s) % 1) - 1) ** 2 - 1) , z)
    for n in range(40):
        room.piece("Room", triangles=16, cell=0.03, melt=0.006)
        room.limb("", at(n / 40), at((n + 1) / 40), 0.008, 0.008, "WoodDark")
    for n in range(20):
        (ax, ay, _), (bx, by, _) = at((n + 0.12) / 20), at((n + 0.88) / 20)
        hue = hues[n % len(hues)]
        room.part("Room", [vertex((ax, ay, z - 0.01), (0, 0, -1), hue), vertex((bx, by, z - 0.01), (0, 0, -1), hue), vertex(((ax + bx) / 2, (ay + by) / 2 - 0.2, z - 0.02), (0, 0, -1), light(hue, 0.25))], [(0, 1, 2)])


def plant(room, x, z):
    room.piece("Room", triangles=220, cell=0.035, melt=0.015)
    room.limb("", (x, 0.06, z), (x, 0.3, z), 0.13, 0.17, "Fire", flat=(1, 1, 1))
    room.limb("", (x, 0.36, z), (x, 0.37, z), 0.19, 0.19, "#F58A4E", flat=(1, 0.25, 1))
    room.paint((x, 0.42, z), (x, 0.44, z), 0.15, 0.15, "WoodDark", flat=(1, 0.4, 1))
    for n in range(9):
        angle, up = 2.4 * n, 0.32 + 0.045 * n
        u, v = sin(angle) * (0.3 - 0.022 * n), cos(angle) * (0.3 - 0.022 * n)
        room.piece("Room", triangles=70, cell=0.03, melt=0.01)
        room.limb("", (x, 0.4, z), (x + 0.6 * u, 0.45 + up * 0.8, z + 0.6 * v), 0.02, 0.045, "LeafDark", flat=(1, 1, 1))
        room.limb("", (x + 0.6 * u, 0.45 + up * 0.8, z + 0.6 * v), (x + 1.2 * u, 0.42 + up * 0.9, z + 1.2 * v), 0.07, 0.02, "Leaf" if n % 2 else "#5FA836", flat=(1, 0.5, 1))


def trunk(room, x, z):
    """An open trunk with clothes hanging out of it."""
    room.piece("Room", triangles=420, cell=0.035, melt=0.012)
    for y in (0.1, 0.2, 0.28):
        for v in (-0.1, 0.0, 0.1):
            room.limb("", (x - 0.3, y, z + v), (x + 0.3, y, z + v), 0.07, 0.07, "Wood")
    for u in (-0.22, 0.22):
        room.paint((x + u, 0.2, z), (x + u + 0.001, 0.2, z), 0.035, 0.035, "WoodDark", flat=(1, 14, 14))
    room.piece("Room", triangles=300, cell=0.035, melt=0.012)
    for angle in (0, 0.35, 0.7):
        room.limb("", (x - 0.3, 0.42 + 0.32 * sin(angle + 0.5) - 0.1, z + 0.2 - 0.1 * cos(angle)), (x + 0.3, 0.42 + 0.32 * sin(angle + 0.5) - 0.1, z + 0.2 - 0.1 * cos(angle)), 0.055, 0.055, "WoodLight")
    room.bead("", (x, 0.27, z - 0.18), 0.035, "Gold", rings=4)
    for u, hue, high in ((-0.2, "Berry", 0.16), (-0.02, "Sky", 0.1), (0.17, "GoldLight", 0.18)):
        room.piece("Room", triangles=110, cell=0.03, melt=0.02)
        room.limb("", (x + u, 0.37, z + 0.05), (x + u + 0.04, 0.38, z - 0.1), 0.09, 0.08, hue, flat=(1, 0.6, 1))
        room.limb("", (x + u + 0.02, 0.34, z - 0.17), (x + u + 0.03, 0.35 - high, z - 0.2), 0.06, 0.045, hue, flat=(1, 1, 0.4))


def DressingRoom(name):
    room = Figure(name)
    quads(room, "Room", floor())
    path, boards = wall_points(0.3), wall_points(0.17)
    quads(room, "Room", band(boards, 0, WAINSCOT, 0.0, [mix("WoodLight", "Wood", share) for share in (0.25, 0.5, 0.35, 0.6, 0.4)], 0.8))
    quads(room, "Room", band(path, 0, 0.13, 0.035, "Wood", 0.8))
    quads(room, "Room", ledge(path, 0.13, 0.035, "WoodLight"))
    quads(room, "Room", band(path, WAINSCOT - 0.04, WAINSCOT + 0.04, 0.045, "Wood"))
    quads(room, "Room", ledge(path, WAINSCOT + 0.04, 0.045, "WoodLight"))
    quads(room, "Room", band(path, WAINSCOT + 0.04, 2.1, 0.0, "#FFE4B4", 0.95))
    quads(room, "Room", band(path, 2.1, ROOM_HEIGHT, 0.0, "#FFE4B4", 1.0, 0.85))
    window(room, 0, 1.82, 0.36)
    door(room, 1.22, 0.4, 1.5)
    garland(room, 2.33, 0.14)
    trunk(room, -1.15, 2.75)
    plant(room, -1.95, 2.5)
    plant(room, 2.1, 2.5)
    rings(room, 0, 0, [(0.86, "BerryDark"), (0.82, "Berry"), (0.7, "Cream"), (0.66, "Berry"), (0.4, "Gold"), (0.36, "#F0717A")], waves=24)
    return room


ALL = [DressingRoom]
