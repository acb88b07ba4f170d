"""Turns limbs into one soft skin, as if they were rolled of clay and pressed together.

A limb is a cone with round ends. Near each other limbs melt: the surface lies where the sum of exp(-distance / MELT) is 1.
The same weights give each corner its colour and its bones.
"""
from dataclasses import dataclass
from math import exp, log, sqrt

MELT = 0.035      # how far limbs reach for each other, in metres
REACH = 6 * MELT  # beyond that a limb counts for nothing


@dataclass
class Limb:
    """A cone from a to b with two radii. `flat` presses it together along x, y, z; `part` names what can be taken off with it."""
    bone: str
    a: tuple
    b: tuple
    ra: float
    rb: float
    colour: tuple
    flat: tuple = (1, 1, 1)
    mask: tuple = (0, 0, 0)
    part: str = "Body"


def distance(limb, x, y, z):
    fx, fy, fz = limb.flat
    ax, ay, az = limb.a
    dx, dy, dz = (limb.b[0] - ax) / fx, (limb.b[1] - ay) / fy, (limb.b[2] - az) / fz
    px, py, pz = (x - ax) / fx, (y - ay) / fy, (z - az) / fz
    shrink = min(limb.flat)
    length = dx * dx + dy * dy + dz * dz
    lean = limb.ra - limb.rb
    if length <= lean * lean or length < 1e-9:
        radius = max(limb.ra, limb.rb)
        return (sqrt(px * px + py * py + pz * pz) - radius) * shrink
    a2 = length - lean * lean
    along = px * dx + py * dy + pz * dz
    beyond = along - length
    qx, qy, qz = px * length - dx * along, py * length - dy * along, pz * length - dz * along
    x2 = qx * qx + qy * qy + qz * qz
    y2, z2 = along * along * length, beyond * beyond * length
    edge = (1 if lean > 0 else -1 if lean < 0 else 0) * lean * lean * x2
    if (1 if beyond > 0 else -1) * a2 * z2 > edge:
        found = sqrt(x2 + z2) / length - limb.rb
    elif (1 if along > 0 else -1) * a2 * y2 < edge:
        found = sqrt(x2 + y2) / length - limb.ra
    else:
        found = (sqrt(x2 * a2 / length) + along * lean) / length - limb.ra
    return found * shrink


def pulls(limbs, x, y, z):
    """How strongly each limb holds a point."""
    return [exp(-min(distance(limb, x, y, z), 1) / MELT) for limb in limbs]


def height(limbs, x, y, z):
    total = sum(pulls(limbs, x, y, z))
    return -MELT * log(max(total, 1e-30))


def skin(limbs, cell):
    """The triangles of the surface: corners as (place, normal, pulls) and triples of their numbers, counter-clockwise from outside."""
    lows = [min(min(l.a[i], l.b[i]) - max(l.ra, l.rb) for l in limbs) - 2 * cell for i in range(3)]
    highs = [max(max(l.a[i], l.b[i]) + max(l.ra, l.rb) for l in limbs) + 2 * cell for i in range(3)]
    size = [int((highs[i] - lows[i]) / cell) + 2 for i in range(3)]
    sums = {}
    for limb in limbs:
        radius = max(limb.ra, limb.rb) + REACH
        spans = [range(max(0, int((min(limb.a[i], limb.b[i]) - radius - lows[i]) / cell)),
                       min(size[i], int((max(limb.a[i], limb.b[i]) + radius - lows[i]) / cell) + 2)) for i in range(3)]
        for i in spans[0]:
            x = lows[0] + i * cell
            for j in spans[1]:
                y = lows[1] + j * cell
                for k in spans[2]:
                    away = distance(limb, x, y, lows[2] + k * cell)
                    if away < REACH:
                        key = (i * size[1] + j) * size[2] + k
                        sums[key] = sums.get(key, 0) + exp(-away / MELT)

    def at(i, j, k):
        total = sums.get((i * size[1] + j) * size[2] + k, 0)
        return -MELT * log(total) if total > 1e-30 else REACH

    corners, numbers, triangles = [], {}, []
    edges = [((0, 0, 0), (1, 0, 0)), ((0, 1, 0), (1, 1, 0)), ((0, 0, 1), (1, 0, 1)), ((0, 1, 1), (1, 1, 1)),
             ((0, 0, 0), (0, 1, 0)), ((1, 0, 0), (1, 1, 0)), ((0, 0, 1), (0, 1, 1)), ((1, 0, 1), (1, 1, 1)),
             ((0, 0, 0), (0, 0, 1)), ((1, 0, 0), (1, 0, 1)), ((0, 1, 0), (0, 1, 1)), ((1, 1, 0), (1, 1, 1))]

    def corner(i, j, k):
        """One in each cell that the surface passes: the middle of where it crosses the edges, drawn onto the surface."""
        if (i, j, k) in numbers:
            return numbers[i, j, k]
        crossed = []
        for one, other in edges:
            u, v = at(i + one[0], j + one[1], k + one[2]), at(i + other[0], j + other[1], k + other[2])
            if (u < 0) != (v < 0):
                t = u / (u - v)
                crossed.append([one[n] + (other[n] - one[n]) * t for n in range(3)])
        place = [lows[n] + ((i, j, k)[n] + sum(c[n] for c in crossed) / len(crossed)) * cell for n in range(3)]
        for _ in range(2):
            off, normal = height(limbs, *place), slope(limbs, place)
            place = [place[n] - normal[n] * off for n in range(3)]
        numbers[i, j, k] = len(corners)
        corners.append((tuple(place), slope(limbs, place), pulls(limbs, *place)))
        return numbers[i, j, k]

    for key in list(sums):
        i, rest = divmod(key, size[1] * size[2])
        j, k = divmod(rest, size[2])
        inside = at(i, j, k) < 0
        for axis in range(3):
            step = [0, 0, 0]
            step[axis] = 1
            if (at(i + step[0], j + step[1], k + step[2]) < 0) == inside or min((i, j, k)[n] for n in range(3) if n != axis) == 0:
                continue
            around = []
            for du, dv in ((0, 0), (1, 0), (1, 1), (0, 1)):
                cellno = [i, j, k]
                cellno[(axis + 1) % 3] -= du
                cellno[(axis + 2) % 3] -= dv
                around.append(corner(*cellno))
            if not inside:
                around.reverse()
            a, b, c, d = around
            triangles += [(a, b, c), (a, c, d)]
    return corners, triangles


def slope(limbs, place):
    step = 1e-4
    x, y, z = place
    found = [height(limbs, x + step, y, z) - height(limbs, x - step, y, z),
             height(limbs, x, y + step, z) - height(limbs, x, y - step, z),
             height(limbs, x, y, z + step) - height(limbs, x, y, z - step)]
    length = sqrt(sum(f * f for f in found)) or 1
    return tuple(f / length for f in found)


def ball(centre, radius, rings=6, flat=(1, 1, 1)):
    """A small ball on its own, such as an eye: corners as (place, normal) and triangles."""
    from math import cos, pi, sin
    corners, triangles = [], []
    around = 2 * rings
    for ring in range(rings + 1):
        up = pi * ring / rings
        for step in range(around):
            turn = 2 * pi * step / around
            n = (sin(up) * cos(turn), cos(up), sin(up) * sin(turn))
            corners.append((tuple(centre[i] + n[i] * radius * flat[i] for i in range(3)), n))
    for ring in range(rings):
        for step in range(around):
            a, b = ring * around + step, ring * around + (step + 1) % around
            c, d = a + around, b + around
            if ring > 0:
                triangles.append((a, b, c))
            if ring < rings - 1:
                triangles.append((b, d, c))
    return corners, triangles
