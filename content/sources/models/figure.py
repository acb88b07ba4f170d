"""A figure: its bones, meshes, painted details and animation clips, written as a glTF file."""
from dataclasses import replace
from math import acos, atan2, cos, pi, radians, sin, sqrt

from clay import Limb, Piece, Vertex, ball, build_mesh, raycast, unit
from gltf import BYTE, FLOAT, SHORT, File
from palette import PALETTE

KEYS = 16        # intervals between the keyframes of a clip
MAX_BONES = 4   # per vertex
AXES = {"x": (1, 0, 0), "y": (0, 1, 0), "z": (0, 0, 1)}
NO_ROTATION = (0, 0, 0, 1)
WRAP = 125       # degrees from the front to the edge of a texture that is wrapped around a ball


def colour(name):
    text = PALETTE.get(name, name)
    return tuple(int(text[i:i + 2], 16) / 255 for i in (1, 3, 5))


def wave(axis, degrees, phase=0.0, cycles=1, rest=0.0):
    """A rotation curve: swings around an axis by up to `degrees` to both sides of `rest`. `phase` is a share of a cycle, from 0
    to 1."""
    return lambda t: quaternion(AXES[axis], rest + degrees * sin(2 * pi * (cycles * t + phase)))


def keys(axis, *pairs):
    """A rotation curve around an axis, smoothly interpolated between pairs of (time from 0 to 1, degrees)."""
    return lambda t: quaternion(AXES[axis], interpolate(pairs, t))


def hold(axis, degrees):
    return lambda t: quaternion(AXES[axis], degrees)


def rise(*pairs):
    """A position curve: moves a bone up and down, smoothly interpolated between pairs of (time from 0 to 1, metres)."""
    return lambda t: (0, interpolate(pairs, t), 0)


def interpolate(pairs, t):
    for (t0, v0), (t1, v1) in zip(pairs, pairs[1:]):
        if t <= t1:
            s = (t - t0) / (t1 - t0) if t1 > t0 else 1
            return v0 + (v1 - v0) * (3 * s * s - 2 * s * s * s)
    return pairs[-1][1]


def step(stride, lift, phase=0.0, ground=0.6, tip=25):
    """The path of a walking foot: on the ground it moves backwards for the share `ground` of the time, then forwards through
    the air. The figure walks at `stride / (ground * seconds)` metres per second."""
    def at(t):
        u = (t + phase) % 1
        if u < ground:
            return 0, 0, stride * (0.5 - u / ground), 0
        s = (u - ground) / (1 - ground)
        return 0, lift * sin(pi * s), stride * (s * s * (3 - 2 * s) - 0.5), tip * sin(2 * pi * s) * (1 - s * 0.5)
    return at


def stand(x=0.0, y=0.0, z=0.0, tip=0.0):
    """A foot that stays at a fixed offset from its rest position; `tip` lowers the toes, in degrees."""
    return lambda t: (x, y, z, tip)


def quaternion(axis, degrees):
    half = radians(degrees) / 2
    return tuple(a * sin(half) for a in axis) + (cos(half),)


def multiply(p, q):
    (px, py, pz, pw), (qx, qy, qz, qw) = p, q
    return (pw * qx + px * qw + py * qz - pz * qy, pw * qy - px * qz + py * qw + pz * qx,
            pw * qz + px * qy - py * qx + pz * qw, pw * qw - px * qx - py * qy - pz * qz)


def conjugate(q):
    return -q[0], -q[1], -q[2], q[3]


def rotate(q, v):
    return multiply(multiply(q, (*v, 0)), conjugate(q))[:3]


def plus(p, q):
    return tuple(a + b for a, b in zip(p, q))


def minus(p, q):
    return tuple(a - b for a, b in zip(p, q))


def rotation_between(p, q):
    """The shortest rotation from one direction to another."""
    (ax, ay, az), (bx, by, bz) = unit(p), unit(q)
    w = 1 + ax * bx + ay * by + az * bz
    x, y, z = ay * bz - az * by, az * bx - ax * bz, ax * by - ay * bx
    length = sqrt(x * x + y * y + z * z + w * w) or 1
    return x / length, y / length, z / length, w / length


def ball_uv(position, centre):
    """Texture coordinates of a position on a ball, seen from the front. The texture's edge is WRAP degrees from the front."""
    x, y, z = minus(position, centre)
    side = sqrt(x * x + y * y) or 1
    far = min(1, atan2(side, z) / radians(WRAP)) / 2
    return 0.5 + far * x / side, 0.5 - far * y / side


class Figure:
    """Bones, meshes and clips of one model. Limbs, paints and details are added to the piece that `piece` created last."""

    def __init__(self, name, bones=()):
        self.name, self.size, self.sizes, self.bend = name, 1, {}, None
        self.bones, self.legs, self.pieces, self.details, self.clips, self.things = {}, {}, [], [], {}, {}
        self.node_names, self.looks, self.around, self.aliases = {}, {}, {}, {}
        for bone, parent, *position in bones:
            self.bones[bone] = (parent, tuple(position))

    def leg(self, upper, lower, foot, bend):
        """Declares a leg whose foot clips can move (inverse kinematics). The knee bends forwards (1) or backwards (-1)."""
        for side in "LR":
            self.legs[upper + side] = (lower + side, foot + side, bend)

    def look(self, part, shader, **values):
        """Sets the shader of a part and its values. Without it, the part shows its vertex colours."""
        self.looks[part] = {"shader": shader, **values}

    def wrap(self, part, centre):
        """Wraps textures around this part as around a ball, with their middle in front; see `ball_uv`."""
        self.around[part] = centre

    def piece(self, part="Body", triangles=800, cell=0.025, melt=0.03):
        """Begins a new piece: limbs blend only with others of the same piece. Each part becomes a separate mesh. The surface is
        built from grid cells of size `cell`, then simplified to about `triangles` triangles."""
        self.pieces.append(Piece(part, triangles, cell, melt))

    def limb(self, bone, a, b, ra, rb, hue, **more):
        self.pieces[-1].limbs.append(Limb(bone, a, b, ra, rb, colour(hue), **more))

    def pair(self, bone, a, b, ra, rb, hue, **more):
        """Adds a limb on each side, for the bones "...L" and "...R". Left is +x."""
        for side, sign in (("L", 1), ("R", -1)):
            name = bone + side if bone + side in self.bones else bone
            self.limb(name, (sign * a[0], *a[1:]), (sign * b[0], *b[1:]), ra, rb, hue, **more)

    def paint(self, a, b, ra, rb, hue, both=False, **more):
        """Colours the surface inside a limb's shape; with `both`, also on the other side."""
        for sign in (1, -1) if both else (1,):
            self.pieces[-1].paints.append(Limb("", (sign * a[0], *a[1:]), (sign * b[0], *b[1:]), ra, rb, colour(hue), **more))

    def bead(self, bone, centre, radius, hue, flat=(1, 1, 1), rings=5, mask=(0, 0, 0)):
        vertices, triangles = ball(centre, radius, rings, flat)
        self._detail([Vertex(position, normal, colour(hue), mask, bones={bone: 1.0}) for position, normal in vertices], triangles)

    def patch(self, bone, centre, size, rings, out=(0, 0, 1), bulge=0.0, lift=0.002, sides=14, part=""):
        """Adds an oval on the surface, projected against the direction `out`. Rings go from the edge inwards; each is (share of
        the size, colour at the top, colour at the bottom, shift to the side, shift up)."""
        piece, vertices, triangles = self.pieces[-1], [], []
        across = unit((out[2], 0, -out[0]))
        up = unit((-out[1] * across[2], out[2] * across[0] - out[0] * across[2], out[1] * across[0]))

        def vertex(ring, angle, share, hue):
            u, v = (ring[3] if len(ring) > 3 else 0) + share * cos(angle), (ring[4] if len(ring) > 4 else 0) + share * sin(angle)
            at = tuple(c + u * size[0] * a + v * size[1] * b for c, a, b in zip(centre, across, up))
            position, normal = raycast(piece, at, unit(out))
            high = lift + bulge * max(0, 1 - u * u - v * v)
            tone = (1 + sin(angle) * share / ring[0]) / 2
            vertices.append(Vertex(tuple(p + n * high for p, n in zip(position, normal)), unit(tuple(n + 4 * bulge / size[0] * (u * a + v * b) for n, a, b in zip(normal, across, up))),
                                  tuple(f + (t - f) * tone for t, f in zip(colour(hue[1]), colour(hue[2]))), bones={bone: 1.0}))

        for number, ring in enumerate(rings):
            start = len(vertices)
            inner = rings[number + 1] if number + 1 < len(rings) else None
            for i in range(sides):
                vertex(ring, 2 * pi * i / sides, ring[0], ring)
            for i in range(sides if inner else 1):
                vertex(inner or ring, 2 * pi * i / sides, inner[0] if inner else 0, ring)
            for i in range(sides):
                a, b = start + i, start + (i + 1) % sides
                triangles += [(a, b, b + sides), (a, b + sides, a + sides)] if inner else [(a, b, start + sides)]
        self._detail(vertices, triangles, part)

    def line(self, bone, points, width, hue, out=(0, 0, 1), lift=0.001, part=""):
        """Adds a line on the surface through points (x, y, z), thinner at its ends."""
        vertices, triangles = [], []
        for i, point in enumerate(points):
            along = unit(minus(points[min(i + 1, len(points) - 1)], points[max(i - 1, 0)]))
            side = unit((along[1] * out[2] - along[2] * out[1], along[2] * out[0] - along[0] * out[2], along[0] * out[1] - along[1] * out[0]))
            thick = width / 2 * (0.45 if i in (0, len(points) - 1) else 1)
            for sign in (-1, 0, 1):
                position, normal = raycast(self.pieces[-1], tuple(p + s * sign * thick for p, s in zip(point, side)), out)
                vertices.append(Vertex(tuple(p + n * (lift if sign else lift + 0.15 * width) for p, n in zip(position, normal)), normal, colour(hue), bones={bone: 1.0}))
            if i:
                for k in (3 * i - 3, 3 * i - 2):
                    triangles += [(k, k + 1, k + 4), (k, k + 4, k + 3)]
        self._detail(vertices, triangles, part)

    def _detail(self, vertices, triangles, part=""):
        self.part(part or self.pieces[-1].part, vertices, triangles)

    def part(self, name, vertices, triangles):
        """Adds a finished mesh to a part."""
        self.details.append((name, vertices, triangles))

    def clip(self, name, seconds, rotations, moves=None, feet=None, loops=True):
        """Adds an animation clip. `rotations` has for each bone one or several of wave(), keys() and hold(); `moves` has
        functions from time (0 to 1) to an offset. `feet` has step() or stand() by the upper bone of the leg; feet that it
        doesn't name stay on the ground. Without `feet`, the clip doesn't animate legs. Rotations of bones that the figure
        lacks are ignored."""
        self.clips[name] = (seconds, {bone: curves for bone, curves in rotations.items() if bone in self.bones}, moves or {}, feet, loops)

    def alias(self, **names):
        """Adds further names for clips: alias(Idle="IdleStand Rest")."""
        self.aliases.update({other: clip for clip, others in names.items() for other in others.split()})

    def grow(self, **sizes):
        """Scales bones together with their children, for another age or build. Call it last."""
        size = {}
        before, self.bones = self.bones, {}
        for bone, (parent, position) in before.items():
            size[bone] = sizes.get(bone, size.get(parent, 1))
            at = plus(self.bones[parent][1], tuple(size[parent] * p for p in minus(position, before[parent][1]))) if parent else tuple(size[bone] * p for p in position)
            self.bones[bone] = (parent, at)
        self.size, self.sizes = size[next(iter(size))], size
        self.bend = lambda position, bones: tuple(sum(share * (self.bones[b][1][i] + size[b] * (position[i] - before[b][1][i])) for b, share in bones.items()) for i in range(3))

    def place(self, thing, x, y, z, turned=0.0, size=1.0):
        """Adds a copy of another figure (without bones) as a separate object, named "Tree1", "Tree2" and so on."""
        self.things.setdefault(thing.name, (thing, []))[1].append((x, y, z, turned, size))

    def write(self, path):
        """Writes the glTF file and returns the number of triangles."""
        file = File()
        order = list(self.bones)
        nodes = {}
        for name in order:
            parent, position = self.bones[name]
            above = self.bones[parent][1] if parent else (0, 0, 0)
            nodes[name] = file.add_node(name=self.node_names.get(name, name), translation=[round(p, 5) for p in minus(position, above)])
            if parent:
                file.json["nodes"][nodes[parent]].setdefault("children", []).append(nodes[name])
        children = [nodes[n] for n in order if not self.bones[n][0]]
        if order:
            inverse = [(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, *(-p for p in self.bones[n][1]), 1) for n in order]
            file.json["skins"].append({"joints": [nodes[n] for n in order], "inverseBindMatrices": file.add(inverse, "MAT4", FLOAT)})
        file.json["materials"].append({"name": self.name, "pbrMetallicRoughness": {"metallicFactor": 0, "roughnessFactor": 1}})
        triangle_count = 0
        for part, (vertices, triangles) in self._parts().items():
            node = {"name": part, "mesh": self._mesh(file, part, vertices, triangles, order)}
            if order:
                node["skin"] = 0
            children.append(file.add_node(**node))
            triangle_count += len(triangles)
        for thing, positions in self.things.values():
            vertices, triangles = thing._whole()
            mesh = self._mesh(file, thing.name, vertices, triangles, ())
            for number, (x, y, z, degrees, size) in enumerate(positions):
                children.append(file.add_node(name=f"{thing.name}{number + 1}", mesh=mesh, translation=[round(x, 4), round(y, 4), round(z, 4)], rotation=quaternion(AXES["y"], degrees), scale=[size] * 3))
            triangle_count += len(triangles) * len(positions)
        for name, clip in self.clips.items():
            self._animate(file, nodes, name, *clip)
        for name, clip in self.aliases.items():
            file.json["animations"].append({**next(a for a in file.json["animations"] if a["name"] == clip), "name": name})
        file.json["scenes"][0]["nodes"] = [file.add_node(name=self.name, children=children)]
        file.write(path)
        return triangle_count

    def _mesh(self, file, name, vertices, triangles, order):
        material = 0
        if any(vertex.alpha < 1 for vertex in vertices):
            material = len(file.json["materials"])
            file.json["materials"].append({"name": name, "alphaMode": "BLEND", "pbrMetallicRoughness": {"metallicFactor": 0, "roughnessFactor": 1}})
        if name in self.looks:
            material = len(file.json["materials"])
            file.json["materials"].append({"name": name, "pbrMetallicRoughness": {"metallicFactor": 0, "roughnessFactor": 1}, "extras": self.looks[name]})
        file.json["meshes"].append({"name": name, "primitives": [{"attributes": self._attributes(file, vertices, order, self.around.get(name)), "indices": file.add([n for t in triangles for n in t], "SCALAR", SHORT, target=34963), "material": material}]})
        return len(file.json["meshes"]) - 1

    def _whole(self):
        """All parts as one mesh."""
        vertices, triangles = [], []
        for part_vertices, faces in self._parts().values():
            triangles += [tuple(n + len(vertices) for n in face) for face in faces]
            vertices += part_vertices
        return vertices, triangles

    def _parts(self):
        """The vertices and triangles of each part."""
        parts = {}
        for part, vertices, triangles in [(piece.part, *build_mesh(piece)) for piece in self.pieces if piece.limbs] + self.details:
            part_vertices, faces = parts.setdefault(part, ([], []))
            faces += [tuple(n + len(part_vertices) for n in face) for face in triangles]
            part_vertices += [replace(c, position=self.bend(c.position, c.bones)) for c in vertices] if self.bend else vertices
        return parts

    def _attributes(self, file, vertices, order, centre=None):
        def add(rows, kind, component=FLOAT, normalized=False):
            return file.add(rows, kind, component, normalized, target=34962)

        lows = [min(c.position[i] for c in vertices) for i in range(2)]
        spans = [max(c.position[i] for c in vertices) - lows[i] or 1 for i in range(2)]
        attributes = {
            "POSITION": add([c.position for c in vertices], "VEC3"),
            "NORMAL": add([c.normal for c in vertices], "VEC3"),
            # Projected from the front, so that faces can be painted on.
            "TEXCOORD_0": add([ball_uv(c.position, centre) if centre else ((c.position[0] - lows[0]) / spans[0], 1 - (c.position[1] - lows[1]) / spans[1]) for c in vertices], "VEC2"),
            "COLOR_0": add([(*(round(h * 255) for h in c.colour), round(c.alpha * 255)) for c in vertices], "VEC4", BYTE, True),
        }
        if any(any(c.mask) for c in vertices):
            attributes["COLOR_1"] = add([(*(round(h * 255) for h in c.mask), 255) for c in vertices], "VEC4", BYTE, True)
        if order:
            weights = []
            for vertex in vertices:
                best = sorted(vertex.bones.items(), key=lambda one: -one[1])[:MAX_BONES]
                total = sum(weight for _, weight in best)
                weights.append([(order.index(bone), weight / total) for bone, weight in best] + [(0, 0.0)] * (MAX_BONES - len(best)))
            attributes["JOINTS_0"] = add([[bone for bone, _ in one] for one in weights], "VEC4", BYTE)
            attributes["WEIGHTS_0"] = add([[weight for _, weight in one] for one in weights], "VEC4")
        return attributes

    def _poses(self, rotations, moves, feet, t):
        """The local rotation of each bone at a time from 0 to 1. Legs are bent so that their feet reach the positions of the
        clip."""
        pose, world = {}, {}

        def put(bone, rotation):
            parent, position = self.bones[bone]
            at, turned_by = world[parent] if parent else ((0, 0, 0), NO_ROTATION)
            offset = plus(minus(position, self.bones[parent][1] if parent else (0, 0, 0)), self._moved(bone, moves[bone], t) if bone in moves else (0, 0, 0))
            world[bone] = plus(at, rotate(turned_by, offset)), multiply(turned_by, rotation)
            pose[bone] = rotation

        for bone in self.bones:
            if bone in pose:
                continue
            rotation = NO_ROTATION
            for curve in rotations.get(bone, ()) if isinstance(rotations.get(bone), (list, tuple)) else [rotations[bone]] if bone in rotations else []:
                rotation = multiply(rotation, curve(t))
            put(bone, rotation)
            if feet is not None and bone in self.legs:
                lower, foot, bend = self.legs[bone]
                *shift, tip = feet.get(bone, stand())(t)
                hip, above = world[bone][0], world[self.bones[bone][0]][1]
                direction = rotate(conjugate(above), minus(plus(self.bones[foot][1], (self.size * s for s in shift)), hip))
                a, b = minus(self.bones[lower][1], self.bones[bone][1]), minus(self.bones[foot][1], self.bones[lower][1])
                # The knee angle at which the leg is as long as the distance from hip to foot.
                p, q = a[1] * b[1] + a[2] * b[2], a[2] * b[1] - a[1] * b[2]
                target = (sum(w * w for w in direction) - sum(v * v for v in a) - sum(v * v for v in b)) / 2 - a[0] * b[0]
                knee = atan2(-q, p) + bend * acos(max(-1, min(1, target / sqrt(p * p + q * q))))
                bent = (sin(knee / 2), 0, 0, cos(knee / 2))
                put(bone, rotation_between(plus(a, rotate(bent, b)), direction))
                put(lower, bent)
                put(foot, multiply(conjugate(world[lower][1]), quaternion(AXES["x"], tip)))
        return pose

    def _moved(self, bone, move, t):
        """The offset of a bone at a time, scaled with its parent bone."""
        size = self.sizes.get(self.bones[bone][0] or bone, self.size)
        return tuple(size * m for m in move(t))

    def _animate(self, file, nodes, name, seconds, rotations, moves, feet, loops):
        steps = [n / KEYS for n in range(KEYS + 1)]
        clock, ends = (file.add([t * seconds for t in moments], "SCALAR", FLOAT) for moments in (steps, (0, 1)))
        animation = {"name": name, "channels": [], "samplers": [], "extras": {"wrap": "Loop" if loops else "Once"}}

        def channel(bone, path, rows, kind):
            # A constant track needs only two keys.
            is_constant = all(abs(a - b) < 1e-6 for row in rows for a, b in zip(row, rows[0]))
            animation["samplers"].append({"input": ends if is_constant else clock, "output": file.add(rows[:2] if is_constant else rows, kind, FLOAT)})
            animation["channels"].append({"sampler": len(animation["samplers"]) - 1, "target": {"node": nodes[bone], "path": path}})

        poses = [self._poses(rotations, moves, feet, t) for t in steps]
        for bone in self.bones:
            if bone in rotations or feet is not None and any(bone in (upper, *rest) for upper, rest in self.legs.items()):
                channel(bone, "rotation", [pose[bone] for pose in poses], "VEC4")
        for bone, move in moves.items():
            rest = file.json["nodes"][nodes[bone]]["translation"]
            channel(bone, "translation", [plus(rest, self._moved(bone, move, t)) for t in steps], "VEC3")
        file.json["animations"].append(animation)
