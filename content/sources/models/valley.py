"""A small valley for walking: a terrace with a ledge, a ramp and stairs up to it, a pond and a hut."""
from math import hypot, pi, sin
from random import Random

import scenery
from clay import Vertex, colour_zones, simplify, slab, unit
from figure import Figure, colour

HALF_SIZE = 12.0          # distance from the middle to the edge, in metres
HILLS_HALF_SIZE = 17.4    # the same with the hills around
HUES = ("#E4CF9C", "#DDBB7C", "#B98654", "#A5D05F", "#8CC24C")  # shore, paths, walls, and two kinds of grass
TERRACE = 1.8        # height in metres
FOOT, STEP = -0.12, 0.35  # z where ramp and stairs begin, and the depth of each of the nine steps
POND, SHORE, WATER = (4.6, -2.6), 3.2, -0.22


def ramp(x, start, end):
    """Rises smoothly from 0 at `start` to 1 at `end`."""
    s = min(1, max(0, (x - start) / (end - start)))
    return s * s * (3 - 2 * s)


def between(x, start, end, soft=0.3):
    """1 between `start` and `end`, falling smoothly to 0 outside."""
    return ramp(x, start - soft, start) * (1 - ramp(x, end, end + soft))


def height(x, z):
    """The height of the ground, before `bend` moves it sideways."""
    top = ramp(z, 3.0, 3.35) * (1 - ramp(x, -2.6, -2.2))
    slope = min(1, max(0, (z - FOOT) / (9 * STEP))) * between(x, -9.4, -4.2)
    hills = (2.2 + 0.4 * sin(0.6 * x - 0.4 * z)) * ramp((x ** 4 + z ** 4) ** 0.25, 10.4, 12.2)
    basin = 1.1 * (1 - ramp(hypot(x - POND[0], z - POND[1]), 1.2, SHORE))
    rolling = 0.07 * (sin(0.9 * x + 1) + sin(0.8 * z)) * (1 - between(x, -10, -2, 1.0)) * ramp(hypot(x - POND[0], z - POND[1]), SHORE, SHORE + 1)
    return TERRACE * max(top, slope) + hills - basin + rolling


def bend(x, z):
    """Moves the points of the ground sideways, so that no edge is quite straight."""
    fade = 1 - ramp(max(abs(x), abs(z)), 9, HALF_SIZE)
    return x + fade * 0.3 * sin(0.55 * z + 0.5), z + fade * 0.35 * sin(0.5 * x + 1.2)


def grid_lines(*marks, low=-HALF_SIZE, high=HALF_SIZE, step=0.4):
    """The coordinates of the ground's grid lines: one every `step`, and additional ones at edges."""
    coordinates = {round(low + step * n, 3) for n in range(int((high - low) / step) + 1)} | {round(mark, 3) for mark in marks}
    ordered = sorted(coordinates)
    return [ordered[0]] + [line for before, line in zip(ordered, ordered[1:]) if line - before > 0.02]


def ground(triangle_count):
    xs = grid_lines(*(a + b * s for a, b in ((-2.6, 0.4), (-9.7, 0.3), (-4.2, 0.3)) for s in (0, 0.25, 0.5, 0.75, 1)))
    zs = grid_lines(*(3.0 + 0.35 * s / 4 for s in range(5)), FOOT)
    return build_ground(xs, zs, bend, height, zones, HUES, triangle_count)


def hills(triangle_count):
    """Hills beyond the edge, at the sides and in front, which players see but can't reach. They begin slightly below the
    ground, so that there is no gap."""
    inner, outer = HALF_SIZE - 0.3, HALF_SIZE + 0.3
    coordinates = grid_lines(-outer, -inner, inner, outer, low=-HILLS_HALF_SIZE, high=HILLS_HALF_SIZE, step=1.2)
    return build_ground(coordinates, [z for z in coordinates if z <= outer], bend, lambda x, z: height(x, z) - 0.1 * (max(abs(x), -z) < HALF_SIZE), zones, HUES, triangle_count, hole=lambda x, z: max(abs(x), -z) < inner)


def build_ground(xs, zs, bend, height, zones, hues, triangle_count, hole=lambda x, z: False):
    """Builds the ground on a grid. Each point takes the first colour whose zone value there is above 0, otherwise the last
    colour. The second zone is that of the paths, which must not get gaps when the mesh is simplified."""
    positions = [(*bend(x, z), height(x, z), x, z) for x in xs for z in zs]
    row_length = len(zs)
    triangles = []
    for i in range(len(xs) - 1):
        for j in range(row_length - 1):
            if hole((xs[i] + xs[i + 1]) / 2, (zs[j] + zs[j + 1]) / 2):
                continue
            a, b, c, d = i * row_length + j, i * row_length + j + 1, (i + 1) * row_length + j + 1, (i + 1) * row_length + j
            # Split along the diagonal with the smaller difference in height.
            triangles += [(a, b, c), (a, c, d)] if abs(positions[a][2] - positions[c][2]) <= abs(positions[b][2] - positions[d][2]) else [(a, b, d), (b, c, d)]
    normals = [[0.0, 1e-9, 0.0] for _ in positions]
    for face in triangles:
        (ax, az, ay, *_), (bx, bz, by, *_), (cx, cz, cy, *_) = (positions[n] for n in face)
        ux, uy, uz, vx, vy, vz = bx - ax, by - ay, bz - az, cx - ax, cy - ay, cz - az
        across = unit((uy * vz - uz * vy, uz * vx - ux * vz, ux * vy - uy * vx))
        for n in face:
            normals[n] = [p + q for p, q in zip(normals[n], across)]
    vertices = []
    for (x, z, y, u, v), normal in zip(positions, normals):
        near = sum(height(u + a, v + b) for a, b in ((0.6, 0), (-0.6, 0), (0, 0.6), (0, -0.6))) / 4
        light = 1 - 0.35 * min(1, max(0, near - y))
        vertices.append(Vertex((x, y, z), unit(normal), (light ** 0.9, light, light ** 1.1), bones={"": 1.0}, zones=zones(u, v)))
    return colour_zones([(colour(hue), (0, 0, 0)) for hue in hues], *simplify(vertices, triangles, triangle_count, overhangs=False, narrow=1))


def zones(x, z):
    """For each colour of the ground except the last, a value above 0 where it applies."""
    shore = SHORE + 0.1 + 0.15 * sin(3 * x) - hypot(x - POND[0], z - POND[1])
    path_zone = max(0.55 - distance_to_line(x, z, *part) for part in (((-7.9, 4.2), (-7.9, -1.4)), ((-7.9, -1.4), (-5.1, -2)), ((-5.1, -2), (-5.1, 0)), ((-5.1, -2), (0, -3)), ((0, -3), (-0.4, -9.5)), ((0, -3), (1, 2)), ((1, 2), (5.2, 4.3)), ((-5.1, 3.2), (-5.6, 5.6)), ((-5.6, 5.6), (-7.9, 4.2))))
    steep = hypot(height(x + 0.2, z) - height(x - 0.2, z), height(x, z + 0.2) - height(x, z - 0.2)) / 0.4
    return shore, path_zone + 0.1 * sin(1.7 * x + 1.3 * z), 0.3 * (steep - 1.1), 0.5 * (sin(0.7 * x + 2) * sin(0.8 * z + 0.5) - 0.25)


def distance_to_line(x, z, a, b):
    """The distance to the line from a to b."""
    dx, dz = b[0] - a[0], b[1] - a[1]
    t = min(1, max(0, ((x - a[0]) * dx + (z - a[1]) * dz) / (dx * dx + dz * dz)))
    return hypot(x - a[0] - t * dx, z - a[1] - t * dz)


def stairs(rng):
    vertices, triangles = [], []
    for n in range(9):
        x, z = bend(-5.2, FOOT + STEP * (n + 0.75))
        corners, faces = slab((x, TERRACE / 9 * (n + 1) - 0.17, z), (0.95 + rng.uniform(-0.06, 0.06), 0.17, 0.34), 0.07, 3 + rng.uniform(-3, 3))
        hue = colour(rng.choice(("#DCD0BA", "#D2C6B0", "#E2D8C4")))
        triangles += [tuple(number + len(vertices) for number in face) for face in faces]
        vertices += [Vertex(position, normal, hue, bones={"": 1.0}) for position, normal in corners]
    return vertices, triangles


def water():
    """A transparent disc, paler where the water is shallow."""
    vertices, triangles, sides = [], [], 32
    for ring, share in enumerate((0, 0.45, 0.75, 0.88, 1.0)):
        for n in range(sides):
            x, z = POND[0] + share * SHORE * sin(2 * pi * n / sides), POND[1] + share * SHORE * sin(2 * pi * n / sides + pi / 2)
            depth = min(1, max(0, (WATER - height(x, z)) / 0.5))
            pale, blue = colour("#E6FBFF"), colour("#4DB2EA")
            bx, bz = bend(x, z)
            vertices.append(Vertex((bx, WATER, bz), (0, 1, 0), tuple(p + (b - p) * depth ** 0.5 for p, b in zip(pale, blue)), bones={"": 1.0}, alpha=0.55 + 0.2 * depth))
            if ring:
                a, b = (ring - 1) * sides + n, (ring - 1) * sides + (n + 1) % sides
                triangles += [(a, a + sides, b + sides)] + ([(a, b + sides, b)] if ring > 1 else [])
    return vertices, triangles


def Valley(name):
    """The whole valley: Ground, Hills, Stairs and Water, and plants and other things as separate objects."""
    model = Figure(name)
    model.part("Ground", *ground(3500))
    model.part("Hills", *hills(400))
    rng = Random(5)
    model.part("Stairs", *stairs(rng))
    model.part("Water", *water())
    things = {make.__name__: make(make.__name__) for make in scenery.ALL}

    def put(thing, x, z, turned=None, size=1.0, sunk=0.03):
        bx, bz = bend(x, z)
        model.place(things[thing], bx, height(x, z) - sunk, bz, rng.uniform(0, 360) if turned is None else turned, size)

    put("Hut", 5.6, 6.6, 195, 1.0, 0.1)
    for x, z in ((-9.2, 8.8), (-5.2, 9.2), (-3.6, 6.4), (1.2, 8.8), (8.9, 8.6), (9.2, 2.6), (-9.0, -6.6), (3.0, -8.6)):
        put("Tree", x, z, size=rng.uniform(0.9, 1.25))
    for x, z in ((-7.3, 9.3), (-1.0, 9.4), (8.9, -8.6), (9.4, -6.6), (-9.4, -9.2), (-7.2, -9.2), (9.4, 5.4), (-9.5, -3.2)):
        put("Fir", x, z, size=rng.uniform(0.9, 1.4))
    for x, z in ((3.2, 5.0), (7.9, 5.6), (-3.2, 8.0), (-8.0, -5.6), (2.2, -7.9), (8.6, 1.5), (-1.6, 2.4)):
        put("Mushroom", x, z, size=rng.uniform(0.7, 1.3))
    for x, z in ((1.3, -1.6), (7.7, -4.0), (7.9, -0.9), (-6.2, -1.0), (-1.7, 3.6), (3.0, -6.0), (-2.7, -6.8), (-9.3, 5.9)):
        put("Stone", x, z, size=rng.uniform(0.7, 1.5), sunk=0.08)
    for number in range(26):
        x, z = rng.uniform(-9, 9), rng.uniform(-9, 9)
        if max(zones(x, z)[:3]) < -0.2 and hypot(x - 5.6, z - 6.6) > 1.8:
            put("Flower" if number % 2 else "Bluebell", x, z, size=rng.uniform(0.9, 1.3), sunk=0.01)
    return model


ALL = [Valley]
