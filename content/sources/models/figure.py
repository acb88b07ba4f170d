"""A figure: bones, pieces of clay on them, a painted face, and clips."""
from dataclasses import replace
from math import acos, atan2, cos, pi, radians, sin, sqrt

from clay import Corner, Limb, Piece, ball, skin, touch, unit
from gltf import BYTE, FLOAT, SHORT, File
from palette import PALETTE

KEYS = 16        # of a clip's curve
MOST_BONES = 4   # that hold one corner
AXES = {"x": (1, 0, 0), "y": (0, 1, 0), "z": (0, 0, 1)}
STILL = (0, 0, 0, 1)
WRAP = 125       # degrees from the front to the edge of a picture around a ball


def colour(name):
    text = PALETTE.get(name, name)
    return tuple(int(text[i:i + 2], 16) / 255 for i in (1, 3, 5))


def wave(axis, degrees, phase=0.0, cycles=1, rest=0.0):
    """A bone swings about an axis: so many degrees to both sides, beginning at a phase from 0 to 1."""
    return lambda t: turn(AXES[axis], rest + degrees * sin(2 * pi * (cycles * t + phase)))


def keys(axis, *pairs):
    """A bone turns from value to value: pairs of (time from 0 to 1, degrees), softly."""
    return lambda t: turn(AXES[axis], between(pairs, t))


def hold(axis, degrees):
    return lambda t: turn(AXES[axis], degrees)


def rise(*pairs):
    """A bone moves up and down: pairs of (time from 0 to 1, metres), softly."""
    return lambda t: (0, between(pairs, t), 0)


def between(pairs, t):
    for (t0, v0), (t1, v1) in zip(pairs, pairs[1:]):
        if t <= t1:
            s = (t - t0) / (t1 - t0) if t1 > t0 else 1
            return v0 + (v1 - v0) * (3 * s * s - 2 * s * s * s)
    return pairs[-1][1]


def step(stride, lift, phase=0.0, ground=0.6, tip=25):
    """A foot's way: back along the ground for a share of the time, then forward through the air. Moves `stride / (ground * seconds)` metres a second."""
    def at(t):
        u = (t + phase) % 1
        if u < ground:
            return 0, 0, stride * (0.5 - u / ground), 0
        s = (u - ground) / (1 - ground)
        return 0, lift * sin(pi * s), stride * (s * s * (3 - 2 * s) - 0.5), tip * sin(2 * pi * s) * (1 - s * 0.5)
    return at


def stand(x=0.0, y=0.0, z=0.0, tip=0.0):
    """A foot that stays where it is, or so far from there; `tip` lowers its toes by degrees."""
    return lambda t: (x, y, z, tip)


def turn(axis, degrees):
    half = radians(degrees) / 2
    return tuple(a * sin(half) for a in axis) + (cos(half),)


def times(p, q):
    (px, py, pz, pw), (qx, qy, qz, qw) = p, q
    return (pw * qx + px * qw + py * qz - pz * qy, pw * qy - px * qz + py * qw + pz * qx,
            pw * qz + px * qy - py * qx + pz * qw, pw * qw - px * qx - py * qy - pz * qz)


def back(q):
    return -q[0], -q[1], -q[2], q[3]


def turned(q, v):
    return times(times(q, (*v, 0)), back(q))[:3]


def plus(p, q):
    return tuple(a + b for a, b in zip(p, q))


def minus(p, q):
    return tuple(a - b for a, b in zip(p, q))


def towards(p, q):
    """The shortest turn from one direction to another."""
    (ax, ay, az), (bx, by, bz) = unit(p), unit(q)
    w = 1 + ax * bx + ay * by + az * bz
    x, y, z = ay * bz - az * by, az * bx - ax * bz, ax * by - ay * bx
    length = sqrt(x * x + y * y + z * z + w * w) or 1
    return x / length, y / length, z / length, w / length


def spot(place, centre):
    """Where a place lies in a picture that is wrapped around a ball: its edge reaches WRAP degrees back."""
    x, y, z = minus(place, centre)
    side = sqrt(x * x + y * y) or 1
    far = min(1, atan2(side, z) / radians(WRAP)) / 2
    return 0.5 + far * x / side, 0.5 - far * y / side


class Figure:
    """What a method makes belongs to the piece that `piece` began last."""

    def __init__(self, name, bones=()):
        self.name, self.size, self.sizes, self.bend = name, 1, {}, None
        self.bones, self.legs, self.pieces, self.details, self.clips, self.things = {}, {}, [], [], {}, {}
        self.called, self.looks, self.around, self.same = {}, {}, {}, {}
        for bone, parent, *place in bones:
            self.bones[bone] = (parent, tuple(place))

    def leg(self, upper, lower, foot, bend):
        """Clips can say where this foot is. The joint bends forwards (1) or backwards (-1)."""
        for side in "LR":
            self.legs[upper + side] = (lower + side, foot + side, bend)

    def look(self, part, shader, **values):
        """How a part's surface is drawn; otherwise it shows the colours of the clay."""
        self.looks[part] = {"shader": shader, **values}

    def wrap(self, part, centre):
        """Pictures lie around this part as on a ball, with their middle in front; see `spot`."""
        self.around[part] = centre

    def piece(self, part="Body", triangles=800, cell=0.025, melt=0.03):
        """Begins a piece of clay: limbs melt only with those of the same piece. A part is a mesh of its own that can be taken off.
        It is formed of cells of that size, then thinned out to about so many triangles."""
        self.pieces.append(Piece(part, triangles, cell, melt))

    def limb(self, bone, a, b, ra, rb, hue, **more):
        self.pieces[-1].limbs.append(Limb(bone, a, b, ra, rb, colour(hue), **more))

    def pair(self, bone, a, b, ra, rb, hue, **more):
        """A limb on each side; the bones are called "...L" and "...R", left is where x grows."""
        for side, sign in (("L", 1), ("R", -1)):
            name = bone + side if bone + side in self.bones else bone
            self.limb(name, (sign * a[0], *a[1:]), (sign * b[0], *b[1:]), ra, rb, hue, **more)

    def paint(self, a, b, ra, rb, hue, both=False, **more):
        """Colours what lies within a limb's form, on the other side too with `both`."""
        for sign in (1, -1) if both else (1,):
            self.pieces[-1].paints.append(Limb("", (sign * a[0], *a[1:]), (sign * b[0], *b[1:]), ra, rb, colour(hue), **more))

    def bead(self, bone, centre, radius, hue, flat=(1, 1, 1), rings=5, mask=(0, 0, 0)):
        corners, triangles = ball(centre, radius, rings, flat)
        self._detail([Corner(place, normal, colour(hue), mask, bones={bone: 1.0}) for place, normal in corners], triangles)

    def patch(self, bone, centre, size, rings, out=(0, 0, 1), bulge=0.0, lift=0.002, sides=14, part=""):
        """An oval on the skin, seen against `out`: rings from the rim inwards, each as (share of the size, colour at its top, colour at its foot, shift to the side, shift up)."""
        piece, corners, triangles = self.pieces[-1], [], []
        across = unit((out[2], 0, -out[0]))
        up = unit((-out[1] * across[2], out[2] * across[0] - out[0] * across[2], out[1] * across[0]))

        def corner(ring, angle, share, hue):
            u, v = (ring[3] if len(ring) > 3 else 0) + share * cos(angle), (ring[4] if len(ring) > 4 else 0) + share * sin(angle)
            at = tuple(c + u * size[0] * a + v * size[1] * b for c, a, b in zip(centre, across, up))
            place, normal = touch(piece, at, unit(out))
            high = lift + bulge * max(0, 1 - u * u - v * v)
            tone = (1 + sin(angle) * share / ring[0]) / 2
            corners.append(Corner(tuple(p + n * high for p, n in zip(place, normal)), unit(tuple(n + 4 * bulge / size[0] * (u * a + v * b) for n, a, b in zip(normal, across, up))),
                                  tuple(f + (t - f) * tone for t, f in zip(colour(hue[1]), colour(hue[2]))), bones={bone: 1.0}))

        for number, ring in enumerate(rings):
            start = len(corners)
            inner = rings[number + 1] if number + 1 < len(rings) else None
            for i in range(sides):
                corner(ring, 2 * pi * i / sides, ring[0], ring)
            for i in range(sides if inner else 1):
                corner(inner or ring, 2 * pi * i / sides, inner[0] if inner else 0, ring)
            for i in range(sides):
                a, b = start + i, start + (i + 1) % sides
                triangles += [(a, b, b + sides), (a, b + sides, a + sides)] if inner else [(a, b, start + sides)]
        self._detail(corners, triangles, part)

    def line(self, bone, points, width, hue, out=(0, 0, 1), lift=0.001, part=""):
        """A stroke on the skin through points (x, y, z), thinner at its ends."""
        corners, triangles = [], []
        for i, point in enumerate(points):
            along = unit(minus(points[min(i + 1, len(points) - 1)], points[max(i - 1, 0)]))
            side = unit((along[1] * out[2] - along[2] * out[1], along[2] * out[0] - along[0] * out[2], along[0] * out[1] - along[1] * out[0]))
            thick = width / 2 * (0.45 if i in (0, len(points) - 1) else 1)
            for sign in (-1, 0, 1):
                place, normal = touch(self.pieces[-1], tuple(p + s * sign * thick for p, s in zip(point, side)), out)
                corners.append(Corner(tuple(p + n * (lift if sign else lift + 0.15 * width) for p, n in zip(place, normal)), normal, colour(hue), bones={bone: 1.0}))
            if i:
                for k in (3 * i - 3, 3 * i - 2):
                    triangles += [(k, k + 1, k + 4), (k, k + 4, k + 3)]
        self._detail(corners, triangles, part)

    def _detail(self, corners, triangles, part=""):
        self.part(part or self.pieces[-1].part, corners, triangles)

    def part(self, name, corners, triangles):
        """Adds triangles made elsewhere."""
        self.details.append((name, corners, triangles))

    def clip(self, name, seconds, turns, moves=None, feet=None, loops=True):
        """Turns by bone, each one or several of wave(), keys() and hold(); moves by bone, as functions of the time from 0 to 1.
        Feet by the upper bone of their legs, as step() or stand(): all other feet then stay where they stand. Without `feet` legs have no tracks.
        Bones that the figure lacks are left out."""
        self.clips[name] = (seconds, {bone: turn for bone, turn in turns.items() if bone in self.bones}, moves or {}, feet, loops)

    def also(self, **names):
        """Further names of clips: names by what they are the same as, several in one text."""
        self.same.update({other: clip for clip, others in names.items() for other in others.split()})

    def grow(self, **sizes):
        """Another age or build: sizes by bone, which count for all below it as well. Comes last."""
        size = {}
        before, self.bones = self.bones, {}
        for bone, (parent, place) in before.items():
            size[bone] = sizes.get(bone, size.get(parent, 1))
            at = plus(self.bones[parent][1], tuple(size[parent] * p for p in minus(place, before[parent][1]))) if parent else tuple(size[bone] * p for p in place)
            self.bones[bone] = (parent, at)
        self.size, self.sizes = size[next(iter(size))], size
        self.bend = lambda place, bones: tuple(sum(share * (self.bones[b][1][i] + size[b] * (place[i] - before[b][1][i])) for b, share in bones.items()) for i in range(3))

    def place(self, thing, x, y, z, turned=0.0, size=1.0):
        """Another figure without bones stands here, as an object of its own: "Tree1", "Tree2"."""
        self.things.setdefault(thing.name, (thing, []))[1].append((x, y, z, turned, size))

    def write(self, path):
        """Answers how many triangles are drawn."""
        file = File()
        order = list(self.bones)
        nodes = {}
        for name in order:
            parent, place = self.bones[name]
            above = self.bones[parent][1] if parent else (0, 0, 0)
            nodes[name] = file.add_node(name=self.called.get(name, name), translation=[round(p, 5) for p in minus(place, above)])
            if parent:
                file.json["nodes"][nodes[parent]].setdefault("children", []).append(nodes[name])
        children = [nodes[n] for n in order if not self.bones[n][0]]
        if order:
            inverse = [(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, *(-p for p in self.bones[n][1]), 1) for n in order]
            file.json["skins"].append({"joints": [nodes[n] for n in order], "inverseBindMatrices": file.add(inverse, "MAT4", FLOAT)})
        file.json["materials"].append({"name": self.name, "pbrMetallicRoughness": {"metallicFactor": 0, "roughnessFactor": 1}})
        drawn = 0
        for part, (corners, triangles) in self._parts().items():
            node = {"name": part, "mesh": self._mesh(file, part, corners, triangles, order)}
            if order:
                node["skin"] = 0
            children.append(file.add_node(**node))
            drawn += len(triangles)
        for thing, places in self.things.values():
            corners, triangles = thing._whole()
            mesh = self._mesh(file, thing.name, corners, triangles, ())
            for number, (x, y, z, degrees, size) in enumerate(places):
                children.append(file.add_node(name=f"{thing.name}{number + 1}", mesh=mesh, translation=[round(x, 4), round(y, 4), round(z, 4)], rotation=turn(AXES["y"], degrees), scale=[size] * 3))
            drawn += len(triangles) * len(places)
        for name, clip in self.clips.items():
            self._animate(file, nodes, name, *clip)
        for name, clip in self.same.items():
            file.json["animations"].append({**next(a for a in file.json["animations"] if a["name"] == clip), "name": name})
        file.json["scenes"][0]["nodes"] = [file.add_node(name=self.name, children=children)]
        file.write(path)
        return drawn

    def _mesh(self, file, name, corners, triangles, order):
        material = 0
        if any(corner.alpha < 1 for corner in corners):
            material = len(file.json["materials"])
            file.json["materials"].append({"name": name, "alphaMode": "BLEND", "pbrMetallicRoughness": {"metallicFactor": 0, "roughnessFactor": 1}})
        if name in self.looks:
            material = len(file.json["materials"])
            file.json["materials"].append({"name": name, "pbrMetallicRoughness": {"metallicFactor": 0, "roughnessFactor": 1}, "extras": self.looks[name]})
        file.json["meshes"].append({"name": name, "primitives": [{"attributes": self._attributes(file, corners, order, self.around.get(name)), "indices": file.add([n for t in triangles for n in t], "SCALAR", SHORT, target=34963), "material": material}]})
        return len(file.json["meshes"]) - 1

    def _whole(self):
        """All parts as one."""
        corners, triangles = [], []
        for own, faces in self._parts().values():
            triangles += [tuple(n + len(corners) for n in face) for face in faces]
            corners += own
        return corners, triangles

    def _parts(self):
        """Corners and triangles of each part."""
        found = {}
        for part, corners, triangles in [(piece.part, *skin(piece)) for piece in self.pieces if piece.limbs] + self.details:
            own, faces = found.setdefault(part, ([], []))
            faces += [tuple(n + len(own) for n in face) for face in triangles]
            own += [replace(c, place=self.bend(c.place, c.bones)) for c in corners] if self.bend else corners
        return found

    def _attributes(self, file, corners, order, centre=None):
        def add(rows, kind, component=FLOAT, normalized=False):
            return file.add(rows, kind, component, normalized, target=34962)

        lows = [min(c.place[i] for c in corners) for i in range(2)]
        spans = [max(c.place[i] for c in corners) - lows[i] or 1 for i in range(2)]
        found = {
            "POSITION": add([c.place for c in corners], "VEC3"),
            "NORMAL": add([c.normal for c in corners], "VEC3"),
            # As seen from the front, so that faces can be painted on.
            "TEXCOORD_0": add([spot(c.place, centre) if centre else ((c.place[0] - lows[0]) / spans[0], 1 - (c.place[1] - lows[1]) / spans[1]) for c in corners], "VEC2"),
            "COLOR_0": add([(*(round(h * 255) for h in c.colour), round(c.alpha * 255)) for c in corners], "VEC4", BYTE, True),
        }
        if any(any(c.mask) for c in corners):
            found["COLOR_1"] = add([(*(round(h * 255) for h in c.mask), 255) for c in corners], "VEC4", BYTE, True)
        if order:
            held = []
            for corner in corners:
                best = sorted(corner.bones.items(), key=lambda one: -one[1])[:MOST_BONES]
                whole = sum(weight for _, weight in best)
                held.append([(order.index(bone), weight / whole) for bone, weight in best] + [(0, 0.0)] * (MOST_BONES - len(best)))
            found["JOINTS_0"] = add([[bone for bone, _ in one] for one in held], "VEC4", BYTE)
            found["WEIGHTS_0"] = add([[weight for _, weight in one] for one in held], "VEC4")
        return found

    def _poses(self, turns, moves, feet, t):
        """Each bone's own turn at a time. Legs are bent so that their feet get where the clip wants them."""
        found, world = {}, {}

        def put(bone, own):
            parent, place = self.bones[bone]
            at, turned_by = world[parent] if parent else ((0, 0, 0), STILL)
            offset = plus(minus(place, self.bones[parent][1] if parent else (0, 0, 0)), self._moved(bone, moves[bone], t) if bone in moves else (0, 0, 0))
            world[bone] = plus(at, turned(turned_by, offset)), times(turned_by, own)
            found[bone] = own

        for bone in self.bones:
            if bone in found:
                continue
            own = STILL
            for curve in turns.get(bone, ()) if isinstance(turns.get(bone), (list, tuple)) else [turns[bone]] if bone in turns else []:
                own = times(own, curve(t))
            put(bone, own)
            if feet is not None and bone in self.legs:
                lower, foot, bend = self.legs[bone]
                *shift, tip = feet.get(bone, stand())(t)
                hip, above = world[bone][0], world[self.bones[bone][0]][1]
                way = turned(back(above), minus(plus(self.bones[foot][1], (self.size * s for s in shift)), hip))
                a, b = minus(self.bones[lower][1], self.bones[bone][1]), minus(self.bones[foot][1], self.bones[lower][1])
                # The leg is as long as its way for one angle of the knee.
                p, q = a[1] * b[1] + a[2] * b[2], a[2] * b[1] - a[1] * b[2]
                want = (sum(w * w for w in way) - sum(v * v for v in a) - sum(v * v for v in b)) / 2 - a[0] * b[0]
                knee = atan2(-q, p) + bend * acos(max(-1, min(1, want / sqrt(p * p + q * q))))
                bent = (sin(knee / 2), 0, 0, cos(knee / 2))
                put(bone, towards(plus(a, turned(bent, b)), way))
                put(lower, bent)
                put(foot, times(back(world[lower][1]), turn(AXES["x"], tip)))
        return found

    def _moved(self, bone, move, t):
        """By how much a bone leaves its place, in the size of what it hangs on."""
        size = self.sizes.get(self.bones[bone][0] or bone, self.size)
        return tuple(size * m for m in move(t))

    def _animate(self, file, nodes, name, seconds, turns, moves, feet, loops):
        steps = [n / KEYS for n in range(KEYS + 1)]
        clock, ends = (file.add([t * seconds for t in times], "SCALAR", FLOAT) for times in (steps, (0, 1)))
        animation = {"name": name, "channels": [], "samplers": [], "extras": {"wrap": "Loop" if loops else "Once"}}

        def channel(bone, path, rows, kind):
            # What rests needs no more than two keys.
            rests = all(abs(a - b) < 1e-6 for row in rows for a, b in zip(row, rows[0]))
            animation["samplers"].append({"input": ends if rests else clock, "output": file.add(rows[:2] if rests else rows, kind, FLOAT)})
            animation["channels"].append({"sampler": len(animation["samplers"]) - 1, "target": {"node": nodes[bone], "path": path}})

        poses = [self._poses(turns, moves, feet, t) for t in steps]
        for bone in self.bones:
            if bone in turns or feet is not None and any(bone in (upper, *rest) for upper, rest in self.legs.items()):
                channel(bone, "rotation", [pose[bone] for pose in poses], "VEC4")
        for bone, move in moves.items():
            rest = file.json["nodes"][nodes[bone]]["translation"]
            channel(bone, "translation", [plus(rest, self._moved(bone, move, t)) for t in steps], "VEC3")
        file.json["animations"].append(animation)
