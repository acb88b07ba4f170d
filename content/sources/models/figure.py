"""A figure: bones, limbs on them, beads such as eyes, and clips."""
from math import cos, pi, radians, sin

from clay import Limb, ball, skin
from gltf import BYTE, FLOAT, SHORT, File
from palette import PALETTE

KEYS = 12        # of a clip's curve
MOST_BONES = 4   # that hold one corner
AXES = {"x": (1, 0, 0), "y": (0, 1, 0), "z": (0, 0, 1)}


def colour(name):
    text = PALETTE.get(name, name)
    return tuple(int(text[i:i + 2], 16) / 255 for i in (1, 3, 5))


def wave(axis, degrees, phase=0.0, cycles=1, rest=0.0):
    """A bone swings about an axis: so many degrees to both sides, beginning at a phase from 0 to 1."""
    return lambda t: turn(AXES[axis], rest + degrees * sin(2 * pi * (cycles * t + phase)))


def keys(axis, *pairs):
    """A bone turns from value to value: pairs of (time from 0 to 1, degrees), softly."""
    def at(t):
        for (t0, v0), (t1, v1) in zip(pairs, pairs[1:]):
            if t <= t1:
                s = (t - t0) / (t1 - t0) if t1 > t0 else 1
                return turn(AXES[axis], v0 + (v1 - v0) * (3 * s * s - 2 * s * s * s))
        return turn(AXES[axis], pairs[-1][1])
    return at


def turn(axis, degrees):
    half = radians(degrees) / 2
    return tuple(a * sin(half) for a in axis) + (cos(half),)


def times(p, q):
    (px, py, pz, pw), (qx, qy, qz, qw) = p, q
    return (pw * qx + px * qw + py * qz - pz * qy, pw * qy - px * qz + py * qw + pz * qx,
            pw * qz + px * qy - py * qx + pz * qw, pw * qw - px * qx - py * qy - pz * qz)


class Figure:
    def __init__(self, name, cell=0.04):
        self.name, self.cell = name, cell
        self.bones, self.limbs, self.beads, self.clips = {}, [], [], {}

    def bone(self, name, parent, *place):
        self.bones[name] = (parent, place)

    def limb(self, bone, a, b, ra, rb, hue, **more):
        self.limbs.append(Limb(bone, a, b, ra, rb, colour(hue), **more))

    def pair(self, bone, a, b, ra, rb, hue, **more):
        """A limb on each side; the bones are called "...L" and "...R", left is where x grows."""
        for side, sign in (("L", 1), ("R", -1)):
            name = bone + side if bone + side in self.bones else bone
            self.limb(name, (sign * a[0], *a[1:]), (sign * b[0], *b[1:]), ra, rb, hue, **more)

    def bead(self, bone, centre, radius, hue, flat=(1, 1, 1), part="Body"):
        self.beads.append((bone, centre, radius, colour(hue), flat, part))

    def clip(self, name, seconds, turns, moves=None):
        """Turns by bone, each one or several of wave() and keys(); moves by bone, as functions of the time from 0 to 1."""
        self.clips[name] = (seconds, turns, moves or {})

    def write(self, path):
        file = File()
        order = list(self.bones)
        nodes = {}
        for name in order:
            parent, place = self.bones[name]
            above = self.bones[parent][1] if parent else (0, 0, 0)
            nodes[name] = file.add_node(name=name, translation=[round(p - q, 5) for p, q in zip(place, above)])
            if parent:
                file.json["nodes"][nodes[parent]].setdefault("children", []).append(nodes[name])
        root = file.add_node(name=self.name, children=[nodes[n] for n in order if not self.bones[n][0]])
        if order:
            inverse = [(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, *(-p for p in self.bones[n][1]), 1) for n in order]
            file.json["skins"].append({"joints": [nodes[n] for n in order], "inverseBindMatrices": file.add(inverse, "MAT4", FLOAT)})
        file.json["materials"].append({"name": self.name, "pbrMetallicRoughness": {"metallicFactor": 0, "roughnessFactor": 1}})
        for part, (corners, triangles) in self._parts(order).items():
            file.json["meshes"].append({"name": part, "primitives": [{"attributes": self._attributes(file, corners), "indices": file.add([n for t in triangles for n in t], "SCALAR", SHORT, target=34963), "material": 0}]})
            node = {"name": part, "mesh": len(file.json["meshes"]) - 1}
            if order:
                node["skin"] = 0
            file.json["nodes"][root].setdefault("children", []).append(file.add_node(**node))
        for name, (seconds, turns, moves) in self.clips.items():
            self._animate(file, nodes, name, seconds, turns, moves)
        file.json["scenes"][0]["nodes"] = [root]
        file.write(path)
        return sum(len(m["primitives"]) and file.json["accessors"][m["primitives"][0]["indices"]]["count"] // 3 for m in file.json["meshes"])

    def _parts(self, order):
        """Corners and triangles of each part. Edges of neighbouring parts have the same places, so nothing gapes between them."""
        corners, triangles = skin(self.limbs, self.cell) if self.limbs else ([], [])
        parts = {}

        def put(part, triangle, make):
            own, faces, numbers = parts.setdefault(part, ([], [], {}))
            for corner in triangle:
                if corner not in numbers:
                    numbers[corner] = len(own)
                    own.append(make(corner))
            faces.append(tuple(numbers[c] for c in triangle))

        def of_skin(number):
            place, normal, pulls = corners[number]
            total = sum(pulls)
            # Colours part more sharply than bones.
            sharp = [(p / total) ** 3 for p in pulls]
            whole = sum(sharp)
            hue = [sum(s * l.colour[i] for s, l in zip(sharp, self.limbs)) / whole for i in range(3)]
            mask = [sum(s * l.mask[i] for s, l in zip(sharp, self.limbs)) / whole for i in range(3)]
            held = {}
            for pull, limb in zip(pulls, self.limbs):
                held[limb.bone] = held.get(limb.bone, 0) + pull / total
            return place, normal, hue, mask, held

        for triangle in triangles:
            pulls = [sum(corners[c][2][i] for c in triangle) for i in range(len(self.limbs))]
            put(self.limbs[pulls.index(max(pulls))].part, triangle, of_skin)
        for number, (bone, centre, radius, hue, flat, part) in enumerate(self.beads):
            beads, faces = ball(centre, radius, flat=flat)
            for face in faces:
                put(part, tuple((number, c) for c in face), lambda key: (*beads[key[1]], hue, (0, 0, 0), {bone: 1.0}))
        for part, (own, faces, _) in parts.items():
            for number, (place, normal, hue, mask, held) in enumerate(own):
                best = sorted(held.items(), key=lambda one: -one[1])[:MOST_BONES]
                whole = sum(weight for _, weight in best)
                best += [(best[0][0], 0.0)] * (MOST_BONES - len(best))
                own[number] = (place, normal, hue, mask, [order.index(b) if order else 0 for b, _ in best], [w / whole for _, w in best])
        return {part: (own, faces) for part, (own, faces, _) in parts.items()}

    def _attributes(self, file, corners):
        def add(rows, kind, component=FLOAT, normalized=False):
            return file.add(rows, kind, component, normalized, target=34962)

        lows = [min(c[0][i] for c in corners) for i in range(2)]
        spans = [max(c[0][i] for c in corners) - lows[i] or 1 for i in range(2)]
        found = {
            "POSITION": add([c[0] for c in corners], "VEC3"),
            "NORMAL": add([c[1] for c in corners], "VEC3"),
            # As seen from the front, so that faces can be painted on.
            "TEXCOORD_0": add([((c[0][0] - lows[0]) / spans[0], 1 - (c[0][1] - lows[1]) / spans[1]) for c in corners], "VEC2"),
            "COLOR_0": add([(*(round(h * 255) for h in c[2]), 255) for c in corners], "VEC4", BYTE, True),
        }
        if any(any(limb.mask) for limb in self.limbs):
            found["COLOR_1"] = add([(*(round(h * 255) for h in c[3]), 255) for c in corners], "VEC4", BYTE, True)
        if self.bones:
            found["JOINTS_0"] = add([c[4] for c in corners], "VEC4", BYTE)
            found["WEIGHTS_0"] = add([c[5] for c in corners], "VEC4")
        return found

    def _animate(self, file, nodes, name, seconds, turns, moves):
        steps = [n / KEYS for n in range(KEYS + 1)]
        clock = file.add([t * seconds for t in steps], "SCALAR", FLOAT)
        animation = {"name": name, "channels": [], "samplers": []}

        def channel(bone, path, rows, kind):
            animation["samplers"].append({"input": clock, "output": file.add(rows, kind, FLOAT)})
            animation["channels"].append({"sampler": len(animation["samplers"]) - 1, "target": {"node": nodes[bone], "path": path}})

        for bone, curves in turns.items():
            rows = []
            for t in steps:
                turned = (0, 0, 0, 1)
                for curve in curves if isinstance(curves, (list, tuple)) else (curves,):
                    turned = times(turned, curve(t))
                rows.append(turned)
            channel(bone, "rotation", rows, "VEC4")
        for bone, move in moves.items():
            rest = file.json["nodes"][nodes[bone]]["translation"]
            channel(bone, "translation", [[r + m for r, m in zip(rest, move(t))] for t in steps], "VEC3")
        file.json["animations"].append(animation)
