"""A small software renderer for models, with the game's light."""
import json
import os
import struct
import subprocess
import zlib
from dataclasses import dataclass, field
from math import cos, radians, sin, sqrt

BUNDLES = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "..", "bundles", "data")
SUBPIXELS = 3                             # per pixel in each direction (anti-aliasing)
LIGHT = tuple(n / sqrt(1.52) for n in (-0.4, 1, 0.6))
SHADE = (0.5, 0.47, 0.55)                 # the same as in SurfaceLight
SKIN, EYES, PAINT = (255, 211, 174), (201, 138, 75), (229, 80, 92)
KINDS = {5126: "f", 5121: "B", 5123: "H"}
WIDTHS = {"SCALAR": 1, "VEC2": 2, "VEC3": 3, "VEC4": 4, "MAT4": 16}
TEXTURE_SIZE = 512                        # of face textures, in pixels


SHOULDER = (0.11, 0.735)                  # the point around which arms are rotated


@dataclass
class Look:
    """A model to be rendered: its position, the textures of its face, and how many degrees its arms are raised."""
    model: str
    position: tuple = (0, 0, 0)
    face: list = field(default_factory=list)
    arm_angle: float = 0


def pixels(name):
    """The RGBA bytes of a texture."""
    return subprocess.run(["convert", os.path.join(BUNDLES, name + ".png"), "-resize", f"{TEXTURE_SIZE}x{TEXTURE_SIZE}!", "-depth", "8", "RGBA:-"], check=True, stdout=subprocess.PIPE).stdout


def face_colour(names):
    """Returns a function from texture coordinates to the face's colour there. Textures are drawn over each other on the skin.
    Eyes are tinted where their mask is, face paint everywhere."""
    layers = [(pixels(name), pixels("avatar/EyesMask") if "Eyes" in name else None, PAINT if name.endswith("Paint") else EYES) for name in names]

    def at(u, v):
        uv = 4 * (min(TEXTURE_SIZE - 1, max(0, int(v * TEXTURE_SIZE))) * TEXTURE_SIZE + min(TEXTURE_SIZE - 1, max(0, int(u * TEXTURE_SIZE))))
        colour = SKIN
        for layer, mask, tint in layers:
            alpha = layer[uv + 3] / 255
            share = mask[uv + 3] / 255 if mask else 1 if tint is PAINT else 0
            if alpha:
                hue = [h * (1 + (t / 255 - 1) * share) for h, t in zip(layer[uv:uv + 3], tint)]
                colour = tuple(s + (h - s) * alpha for s, h in zip(colour, hue))
        return colour
    return at


def read_triangles(look):
    """Yields the triangles of a model, each with its vertices (position, normal, colour, texture coordinates) and its face
    texture."""
    with open(os.path.join(BUNDLES, look.model + ".glb"), "rb") as file:
        data = file.read()
    length = struct.unpack_from("<I", data, 12)[0]
    model, start = json.loads(data[20:20 + length]), 28 + length

    def rows(number):
        accessor = model["accessors"][number]
        view, width = model["bufferViews"][accessor["bufferView"]], WIDTHS[accessor["type"]]
        flat = struct.unpack_from(f"<{accessor['count'] * width}{KINDS[accessor['componentType']]}", data, start + view["byteOffset"])
        return [flat[i:i + width] for i in range(0, len(flat), width)]

    face = face_colour(look.face) if look.face else None
    for mesh in model["meshes"]:
        part = mesh["primitives"][0]
        extras = model["materials"][part["material"]].get("extras", {})
        tint = extras.get("_SkinColor", "#FFFFFF")
        tint = [int(tint[i:i + 2], 16) / 255 for i in (1, 3, 5)]
        attributes = {name: rows(number) for name, number in part["attributes"].items() if name in ("POSITION", "NORMAL", "COLOR_0", "TEXCOORD_0")}
        if look.arm_angle:
            names = [model["nodes"][joint]["name"] for joint in model["skins"][0]["joints"]]
            arm_weights = [sum(share for bone, share in zip(bones, shares) if names[bone][2:5] in ("Arm", "Elb", "Han")) for bones, shares in zip(rows(part["attributes"]["JOINTS_0"]), rows(part["attributes"]["WEIGHTS_0"]))]
            for name, pivot in (("POSITION", SHOULDER), ("NORMAL", (0, 0))):
                attributes[name] = [lift(v, look.arm_angle * share, pivot, 1 if at[0] > 0 else -1) for v, share, at in zip(attributes[name], arm_weights, rows(part["attributes"]["POSITION"]))]
        vertices = []
        for position, normal, hue, uv in zip(*(attributes[name] for name in ("POSITION", "NORMAL", "COLOR_0", "TEXCOORD_0"))):
            colour = [h * t for h, t in zip(hue, tint)]
            vertices.append((tuple(p + o for p, o in zip(position, look.position)), normal, colour, uv))
        numbers = [row[0] for row in rows(part["indices"])]
        for i in range(0, len(numbers), 3):
            yield [vertices[n] for n in numbers[i:i + 3]], face if mesh["name"] == "Head" else None


def lift(v, degrees, pivot, side):
    """Rotates a vector of an arm upwards around `about`."""
    c, s = cos(radians(degrees)), sin(radians(degrees))
    x, y = side * v[0] - pivot[0], v[1] - pivot[1]
    return side * (c * x - s * y + pivot[0]), s * x + c * y + pivot[1], v[2]


def shot(looks, rotation, size, frame=None):
    """Renders models as a square PNG, seen slightly from above. The picture shows all of them, or only `frame`: the centre x
    and y, and half the size."""
    c, s, d, u = cos(radians(rotation)), sin(radians(rotation)), cos(radians(12)), sin(radians(12))

    def view(v):
        x, z = c * v[0] + s * v[2], c * v[2] - s * v[0]
        return x, d * v[1] - u * z, d * z + u * v[1]

    triangles = []
    for look in looks:
        for vertices, face in read_triangles(look):
            triangles.append(([(view(position), shade(view(normal)), hue, uv) for position, normal, hue, uv in vertices], face))
    positions = [corner[0] for vertices, _ in triangles for corner in vertices]
    left, right = (f(p[0] for p in positions) for f in (min, max))
    low, high = (f(p[1] for p in positions) for f in (min, max))
    wide = size * SUBPIXELS
    x, y, half = frame or ((left + right) / 2, (low + high) / 2, max(right - left, high - low) / 1.88)
    scale = wide / half / 2
    depth, pixels = [-1e9] * (wide * wide), [None] * (wide * wide)
    for vertices, face in triangles:
        points = [((p[0] - x) * scale + wide / 2, wide / 2 - (p[1] - y) * scale, p[2]) for p, _, _, _ in vertices]
        fill(points, vertices, face, wide, depth, pixels)
    return png(size, pixels, wide)


def shade(normal):
    """The light on a surface. It comes from the upper left, even if the figure is rotated."""
    facing = sum(n * l for n, l in zip(normal, LIGHT)) / (sqrt(sum(n * n for n in normal)) or 1) * 0.5 + 0.5
    return tuple(s + (1 - s) * facing for s in SHADE)


def fill(points, vertices, face, wide, depth, pixels):
    (ax, ay, az), (bx, by, bz), (cx, cy, cz) = points
    area = (bx - ax) * (cy - ay) - (by - ay) * (cx - ax)
    if area >= 0:  # the back of a triangle
        return
    (_, la, ha, ta), (_, lb, hb, tb), (_, lc, hc, tc) = vertices
    for y in range(max(0, int(min(ay, by, cy))), min(wide, int(max(ay, by, cy)) + 1)):
        for x in range(max(0, int(min(ax, bx, cx))), min(wide, int(max(ax, bx, cx)) + 1)):
            px, py = x + 0.5, y + 0.5
            b = ((px - ax) * (cy - ay) - (py - ay) * (cx - ax)) / area
            c = ((bx - ax) * (py - ay) - (by - ay) * (px - ax)) / area
            a = 1 - b - c
            if a < 0 or b < 0 or c < 0:
                continue
            z, at = a * az + b * bz + c * cz, y * wide + x
            if z > depth[at]:
                depth[at] = z
                hue = face(a * ta[0] + b * tb[0] + c * tc[0], a * ta[1] + b * tb[1] + c * tc[1]) if face else [a * ha[i] + b * hb[i] + c * hc[i] for i in range(3)]
                pixels[at] = [hue[i] * (a * la[i] + b * lb[i] + c * lc[i]) for i in range(3)]


def png(size, pixels, wide):
    rows = bytearray()
    for y in range(size):
        rows.append(0)
        for x in range(size):
            samples = [pixels[(y * SUBPIXELS + j) * wide + x * SUBPIXELS + i] for j in range(SUBPIXELS) for i in range(SUBPIXELS)]
            samples = [hue for hue in samples if hue]
            rows += bytes(min(255, round(sum(hue[i] for hue in samples) / len(samples))) for i in range(3)) if samples else b"\0\0\0"
            rows.append(round(255 * len(samples) / SUBPIXELS ** 2))

    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))
    return b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", struct.pack(">IIBBBBB", size, size, 8, 6, 0, 0, 0)) + chunk(b"IDAT", zlib.compress(bytes(rows))) + chunk(b"IEND", b"")
