"""Builds one smooth triangle mesh from limbs: cones with round ends, blended where they are close together.

The surface is where the sum of exp(-distance / melt) over all limbs is 1. The same weights give each vertex its bones.
Colours don't blend: triangles are cut along the border between two colours.
"""
from dataclasses import dataclass, field
from heapq import heappop, heappush
from math import copysign, cos, exp, log, pi, radians, sin, sqrt

REACH = 6    # limbs farther away than this many times `melt` are ignored
SHADE = 0.28 # how much darker the surface gets in creases


@dataclass
class Limb:
    """A cone from a to b with the radii ra and rb and round ends. `flat` scales it along x, y and z."""
    bone: str
    a: tuple
    b: tuple
    ra: float
    rb: float
    colour: tuple
    flat: tuple = (1, 1, 1)
    mask: tuple = (0, 0, 0)

    def size(self):
        return max(self.ra, self.rb) * max(1, *self.flat)


@dataclass
class Piece:
    """Limbs that blend into each other. Paints add no volume, they only colour the surface inside them."""
    part: str
    triangles: int
    cell: float
    melt: float
    limbs: list = field(default_factory=list)
    paints: list = field(default_factory=list)


@dataclass
class Vertex:
    position: tuple
    normal: tuple
    colour: tuple = (1, 1, 1)
    mask: tuple = (0, 0, 0)
    bones: dict = field(default_factory=dict)
    zones: tuple = ()
    alpha: float = 1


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
        result = sqrt(x2 + z2) / length - limb.rb
    elif (1 if along > 0 else -1) * a2 * y2 < edge:
        result = sqrt(x2 + y2) / length - limb.ra
    else:
        result = (sqrt(x2 * a2 / length) + along * lean) / length - limb.ra
    return result * shrink


def surface_distance(limbs, melt, x, y, z):
    """The approximate distance of a point from the surface; negative inside."""
    total = sum(exp(-min(distance(limb, x, y, z), 1) / melt) for limb in limbs)
    return -melt * log(max(total, 1e-30))


def surface_normal(limbs, melt, position):
    step = 1e-4
    x, y, z = position
    return unit((surface_distance(limbs, melt, x + step, y, z) - surface_distance(limbs, melt, x - step, y, z),
                 surface_distance(limbs, melt, x, y + step, z) - surface_distance(limbs, melt, x, y - step, z),
                 surface_distance(limbs, melt, x, y, z + step) - surface_distance(limbs, melt, x, y, z - step)))


def unit(v):
    length = sqrt(sum(a * a for a in v)) or 1
    return tuple(a / length for a in v)


def build_mesh(piece):
    """Returns the surface of a piece as vertices and triangles (three vertex indices, counter-clockwise seen from outside)."""
    limbs, cell, melt, reach = piece.limbs, piece.cell, piece.melt, REACH * piece.melt
    # The grid is shifted by half a cell along x, so that the left and the right half of a figure get mirrored triangles.
    lows = [min(min(l.a[i], l.b[i]) - l.size() for l in limbs) - 2 * cell for i in range(3)]
    highs = [max(max(l.a[i], l.b[i]) + l.size() for l in limbs) + 2 * cell for i in range(3)]
    lows[0] = (int(lows[0] / cell) - 0.5) * cell
    size = [int((highs[i] - lows[i]) / cell) + 2 for i in range(3)]
    sums = {}
    for limb in limbs:
        radius = limb.size() + reach
        spans = [range(max(0, int((min(limb.a[i], limb.b[i]) - radius - lows[i]) / cell)),
                       min(size[i], int((max(limb.a[i], limb.b[i]) + radius - lows[i]) / cell) + 2)) for i in range(3)]
        for i in spans[0]:
            x = lows[0] + i * cell
            for j in spans[1]:
                y = lows[1] + j * cell
                for k in spans[2]:
                    away = distance(limb, x, y, lows[2] + k * cell)
                    if away < reach:
                        key = (i * size[1] + j) * size[2] + k
                        sums[key] = sums.get(key, 0) + exp(-away / melt)

    def at(i, j, k):
        total = sums.get((i * size[1] + j) * size[2] + k, 0)
        return -melt * log(total) if total > 1e-30 else reach

    vertices, cell_vertices, triangles = [], {}, []
    edges = [((0, 0, 0), (1, 0, 0)), ((0, 1, 0), (1, 1, 0)), ((0, 0, 1), (1, 0, 1)), ((0, 1, 1), (1, 1, 1)),
             ((0, 0, 0), (0, 1, 0)), ((1, 0, 0), (1, 1, 0)), ((0, 0, 1), (0, 1, 1)), ((1, 0, 1), (1, 1, 1)),
             ((0, 0, 0), (0, 0, 1)), ((1, 0, 0), (1, 0, 1)), ((0, 1, 0), (0, 1, 1)), ((1, 1, 0), (1, 1, 1))]

    def vertex(i, j, k):
        """Returns the index of the cell's vertex: the average of the points where the surface crosses the cell's edges, moved
        onto the surface."""
        if (i, j, k) in cell_vertices:
            return cell_vertices[i, j, k]
        crossings = []
        for one, other in edges:
            u, v = at(i + one[0], j + one[1], k + one[2]), at(i + other[0], j + other[1], k + other[2])
            if (u < 0) != (v < 0):
                t = u / (u - v)
                crossings.append([one[n] + (other[n] - one[n]) * t for n in range(3)])
        position = [lows[n] + ((i, j, k)[n] + sum(c[n] for c in crossings) / len(crossings)) * cell for n in range(3)]
        near = [limb for limb in limbs if distance(limb, *position) < reach + cell]
        for _ in range(2):
            offset, normal = surface_distance(near, melt, *position), surface_normal(near, melt, position)
            position = [position[n] - normal[n] * offset for n in range(3)]
        cell_vertices[i, j, k] = len(vertices)
        vertices.append(make_vertex(piece, near, tuple(position), surface_normal(near, melt, position)))
        return cell_vertices[i, j, k]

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
                cell_index = [i, j, k]
                cell_index[(axis + 1) % 3] -= du
                cell_index[(axis + 2) % 3] -= dv
                around.append(vertex(*cell_index))
            if not inside:
                around.reverse()
            a, b, c, d = around
            # Split along the shorter diagonal.
            if squared_distance(vertices[a], vertices[c]) <= squared_distance(vertices[b], vertices[d]):
                triangles += [(a, b, c), (a, c, d)]
            else:
                triangles += [(a, b, d), (b, c, d)]
    return colour_zones([(paint.colour, paint.mask) for paint in reversed(piece.paints)] + hues_of(piece), *simplify(vertices, triangles, piece.triangles))


def squared_distance(one, other):
    return sum((p - q) ** 2 for p, q in zip(one.position, other.position))


def simplify(vertices, triangles, wanted, overhangs=True, narrow=None):
    """Simplifies a mesh to the wanted number of triangles. Repeatedly merges a vertex into a neighbour, where that changes the
    shape least."""
    faces = dict(enumerate(triangles))
    around = [set() for _ in vertices]
    errors = [[0.0] * 10 for _ in vertices]
    state = [0] * len(vertices)

    def plane(a, b, c):
        u, v = [q - p for p, q in zip(a, b)], [q - p for p, q in zip(a, c)]
        return u[1] * v[2] - u[2] * v[1], u[2] * v[0] - u[0] * v[2], u[0] * v[1] - u[1] * v[0]

    for number, face in faces.items():
        positions = [vertices[n].position for n in face]
        across = plane(*positions)
        size = sqrt(sum(n * n for n in across))
        if size < 1e-12:
            continue
        x, y, z = (n / size for n in across)
        w = -sum(n * p for n, p in zip((x, y, z), positions[0]))
        for n in face:
            around[n].add(number)
            errors[n] = [e + q * size for e, q in zip(errors[n], (x * x, x * y, x * z, x * w, y * y, y * z, y * w, z * z, z * w, w * w))]
    # Vertices are only merged within the same colour. Merging along colour borders costs more, otherwise the borders get
    # crooked.
    sides = [tuple(z > 0 for z in vertex.zones) for vertex in vertices]
    border = [any(sides[m] != sides[n] for f in around[n] for m in faces[f]) for n in range(len(vertices))]

    # Vertices may be merged along a narrow zone but not across it, otherwise gaps appear in the zone.
    depth = [0.0 if narrow is None else min(1.0, max(-0.5, vertex.zones[narrow])) for vertex in vertices]

    def cost(a, b):
        x, y, z = vertices[b].position
        xx, xy, xz, xw, yy, yz, yw, zz, zw, ww = (p + q for p, q in zip(errors[a], errors[b]))
        error = xx * x * x + yy * y * y + zz * z * z + 2 * (xy * x * y + xz * x * z + yz * y * z + xw * x + yw * y + zw * z) + ww
        squared_length = squared_distance(vertices[a], vertices[b])
        return abs(error) + squared_length * squared_length * (1 if border[a] else 0.01) + 5 * (depth[a] - depth[b]) ** 2

    def push(a, b):
        if sides[a] == sides[b]:
            heappush(heap, (cost(a, b), a, b, state[a], state[b]))

    def offer(a):
        for b in {n for f in around[a] for n in faces[f]} - {a}:
            push(a, b)

    heap = []
    for a in range(len(vertices)):
        offer(a)
    # Vertices on the mesh's open edges are never merged into others.
    edge = [len(around[n]) != len({m for f in around[n] for m in faces[f]}) - 1 for n in range(len(vertices))]
    while len(faces) > wanted and heap:
        _, a, b, was_a, was_b = heappop(heap)
        if edge[a] or state[a] != was_a or state[b] != was_b:
            continue
        near_a, near_b = ({n for f in around[m] for n in faces[f]} for m in (a, b))
        if len(near_a & near_b) != 4:
            continue
        moved = {f: tuple(b if n == a else n for n in faces[f]) for f in around[a] if b not in faces[f]}
        if any(not keeps_direction(plane(*(vertices[n].position for n in faces[f])), plane(*(vertices[n].position for n in face)), overhangs) for f, face in moved.items()):
            continue
        for f in around[a] - moved.keys():
            for n in faces.pop(f):
                if n != a:
                    around[n].discard(f)
        faces.update(moved)
        around[b] |= moved.keys()
        around[a] = set()
        errors[b] = [p + q for p, q in zip(errors[a], errors[b])]
        state[a] = -1
        state[b] += 1
        offer(b)
        for n in {n for f in around[b] for n in faces[f]} - {b}:
            push(n, b)
    return vertices, list(faces.values())


def keeps_direction(before, after, overhangs):
    """Whether a triangle still faces roughly the same direction and has an area."""
    if not overhangs and after[1] <= 0:
        return False
    lengths = [sqrt(sum(n * n for n in direction)) for direction in (before, after)]
    return sum(p * q for p, q in zip(before, after)) > 0.5 * lengths[0] * lengths[1] and lengths[1] > 1e-9


def make_vertex(piece, limbs, position, normal):
    """Creates the vertex at a point of the surface, with its bone weights. Its colour is only the shading until `colour_zones` adds
    the zone's colour."""
    weights = [exp(-min(distance(limb, *position), 1) / piece.melt) for limb in limbs]
    total = sum(weights)
    bones, hues = {}, {}
    for weight, limb in zip(weights, limbs):
        bones[limb.bone] = bones.get(limb.bone, 0) + weight / total
        hues[limb.colour, limb.mask] = hues.get((limb.colour, limb.mask), 0) + weight
    strengths = [piece.melt * log(max(hues.get(hue, 0), 1e-9)) for hue in hues_of(piece)]
    zones = [-distance(paint, *position) for paint in reversed(piece.paints)]
    zones += [strengths[i] - max(strengths[i + 1:]) for i in range(len(strengths) - 1)]
    wide = 3 * piece.melt
    openness = surface_distance(limbs, piece.melt, *(p + n * wide for p, n in zip(position, normal))) / wide
    light = 1 - SHADE * min(1, max(0, 1 - openness))
    return Vertex(position, normal, (light ** 0.8, light ** 1.2, light ** 1.4), bones=bones, zones=tuple(zones))


def hues_of(piece):
    return list(dict.fromkeys((limb.colour, limb.mask) for limb in piece.limbs))


def colour_zones(hues, vertices, triangles):
    """Gives each triangle a colour and mask: those of the first zone whose value is above 0, otherwise the last ones. Triangles
    on a border are cut in two; neighbouring triangles share the new vertices."""
    coloured_vertices, final_indices, cuts, faces = [], {}, {}, []

    def final_vertex(number, zone):
        if (number, zone) not in final_indices:
            final_indices[number, zone] = len(coloured_vertices)
            vertex, (colour, mask) = vertices[number], hues[zone]
            coloured_vertices.append(Vertex(vertex.position, vertex.normal, tuple(c * s for c, s in zip(colour, vertex.colour)), mask, vertex.bones))
        return final_indices[number, zone]

    def cut(a, b, zone):
        """Returns the index of a new vertex where the zone's border crosses the edge between two vertices."""
        a, b = min(a, b), max(a, b)
        if (a, b, zone) not in cuts:
            one, other = vertices[a], vertices[b]
            t = min(0.97, max(0.03, one.zones[zone] / (one.zones[zone] - other.zones[zone])))
            mix = lambda p, q: tuple(u + (v - u) * t for u, v in zip(p, q))
            cuts[a, b, zone] = len(vertices)
            bones = {bone: one.bones.get(bone, 0) * (1 - t) + other.bones.get(bone, 0) * t for bone in {**one.bones, **other.bones}}
            vertices.append(Vertex(mix(one.position, other.position), unit(mix(one.normal, other.normal)), mix(one.colour, other.colour), bones=bones, zones=mix(one.zones, other.zones)))
        return cuts[a, b, zone]

    def colour(triangle, zone):
        if zone == len(hues) - 1:
            faces.append(tuple(final_vertex(n, zone) for n in triangle))
            return
        inside = [vertices[n].zones[zone] > 0 for n in triangle]
        if all(inside):
            faces.append(tuple(final_vertex(n, zone) for n in triangle))
        elif not any(inside):
            colour(triangle, zone + 1)
        else:
            # Rotate the vertices until the one that is alone on its side of the border comes first.
            alone = next(i for i in range(3) if inside.count(inside[i]) == 1)
            a, b, c = triangle[alone:] + triangle[:alone]
            ab, ac = cut(a, b, zone), cut(a, c, zone)
            for part, is_in in (((a, ab, ac), inside[alone]), ((ab, b, c), not inside[alone]), ((ab, c, ac), not inside[alone])):
                if is_in:
                    faces.append(tuple(final_vertex(n, zone) for n in part))
                else:
                    colour(part, zone + 1)

    for triangle in triangles:
        colour(triangle, 0)
    return coloured_vertices, faces


def raycast(piece, position, out):
    """Casts a ray from outside, against the direction `out`, and returns the hit point on the piece and its normal."""
    far = 2 * max(limb.size() for limb in piece.limbs)
    at = [p + far * o for p, o in zip(position, out)]
    for _ in range(60):
        away = surface_distance(piece.limbs, piece.melt, *at)
        if away < 2e-4:
            break
        at = [p - away * o for p, o in zip(at, out)]
    return tuple(at), surface_normal(piece.limbs, piece.melt, at)


def ball(centre, radius, rings=6, flat=(1, 1, 1)):
    """A separate small ball, such as a nose: vertices as (position, normal), and triangles."""
    vertices, triangles = [], []
    around = 2 * rings
    for ring in range(rings + 1):
        up = pi * ring / rings
        for step in range(around):
            turn = 2 * pi * step / around
            n = (sin(up) * cos(turn), cos(up), sin(up) * sin(turn))
            vertices.append((tuple(centre[i] + n[i] * radius * flat[i] for i in range(3)), unit(tuple(a / f for a, f in zip(n, flat)))))
    for ring in range(rings):
        for step in range(around):
            a, b = ring * around + step, ring * around + (step + 1) % around
            c, d = a + around, b + around
            if ring > 0:
                triangles.append((a, b, c))
            if ring < rings - 1:
                triangles.append((b, d, c))
    return vertices, triangles


def slab(centre, half, soft, turned):
    """A stone slab with round edges. `half` is half its width, height and depth; `turned` rotates it around y, in degrees."""
    vertices, triangles, rings, around = [], [], 5, 12
    u, v = cos(radians(turned)), sin(radians(turned))
    for ring in range(rings + 1):
        up = pi * ring / rings
        for step in range(around):
            turn = 2 * pi * (step + 0.5) / around
            n = sin(up) * cos(turn), cos(up), sin(up) * sin(turn)
            x, y, z = (copysign(h - soft, direction) + soft * a for h, direction, a in zip(half, (cos(turn), cos(up), sin(turn)), n))
            vertices.append(((centre[0] + x * u + z * v, centre[1] + y, centre[2] - x * v + z * u), (n[0] * u + n[2] * v, n[1], -n[0] * v + n[2] * u)))
    for a in range(rings * around):
        b = a + 1 if (a + 1) % around else a + 1 - around
        triangles += [(a, b, a + around), (b, b + around, a + around)]
    quarter = around // 4
    for first, order in ((0, (0, 3, 2, 1)), (rings * around, (0, 1, 2, 3))):
        a, b, c, d = (first + quarter * n for n in order)
        triangles += [(a, b, c), (a, c, d)]
    positions = [tuple(round(p, 6) for p in position) for position, _ in vertices]
    return vertices, [face for face in triangles if len({positions[n] for n in face}) == 3]
