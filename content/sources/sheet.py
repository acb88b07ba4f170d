"""Packs drawings into a sprite sheet: one PNG atlas and the XML that names its sprites.

    from sheet import Sprite, pack

    pack("ui", [
        Sprite("PanelWood", 96, 96, '<rect width="96" height="96" rx="24" fill="#a8703f"/>', border=32),
        Sprite("IconCoin", 64, 64, file="coin.svg"),
    ], density=1.5)

writes content/builtin/sheets/ui.png and ui.sheet.xml. Sizes and borders are in canvas units (the
game's canvas is 1080 x 1920 units); the sheet holds `density` pixels for each unit.

A drawing is either a fragment of SVG drawn in a box of width x height units (origin top left), or a
whole .svg file, fitted in that box. Drawings may use the same ids; packing makes
them unique. What a drawing paints outside its box is cut off, so leave room for shadows.

Needs: rsvg-convert (librsvg2-bin), pngquant, optipng, convert (imagemagick).
"""
import os
import re
import shutil
import struct
import subprocess
import sys
import tempfile
import zlib
from array import array
from xml.sax.saxutils import quoteattr

SOURCES = os.path.dirname(os.path.abspath(__file__))
BUILTIN = os.path.join(os.path.dirname(SOURCES), "builtin")
SHEETS = os.path.join(BUILTIN, "sheets")
MAX_SIZE = 2048
TOOLS = ("rsvg-convert", "pngquant", "optipng", "convert")
HIDDEN_COLOURS = 24  # palette entries reserved for the colours of transparent pixels


class Sprite:
    """One named picture of a sheet.

    border  canvas units that stay unstretched when nine-sliced: one number, or (left, bottom, right, top)
    pivot   fractions of the size from the bottom left
    extrude repeat the outermost pixels around the sprite: for pictures that are opaque up to their
            edge and are laid side by side or stretched
    """

    def __init__(self, name, width, height, svg=None, file=None, border=None, pivot=(0.5, 0.5), extrude=False):
        if not re.fullmatch(r"[A-Z][A-Za-z0-9]*", name):
            raise ValueError(f"sprite name {name!r} is not PascalCase")
        if (svg is None) == (file is None):
            raise ValueError(f"{name}: give either svg or file")
        self.name, self.width, self.height = name, width, height
        self.svg, self.file, self.pivot, self.extrude = svg, file, pivot, extrude
        self.border = (border,) * 4 if isinstance(border, (int, float)) else border


def pack(sheet, sprites, density=1.0, colours=256, padding=4, size=MAX_SIZE, out=SHEETS, step=1):
    """Writes <sheet>.png and <sheet>.sheet.xml. If one sheet is too small, also <sheet>-2 and so on. Other sheets whose names begin
    with <sheet>- are removed, so pack them afterwards.

    colours  the number of colours for a small indexed PNG, up to 256; None keeps all colours, for smoother edges and gradients
    step     with colours=None, rounds colour values to multiples of this: 4 saves a third and isn't visible in small pictures
    Returns the paths of the PNGs.
    """
    names = [s.name for s in sprites]
    duplicates = {n for n in names if names.count(n) > 1}
    if duplicates:
        raise ValueError(f"{sheet}: names used twice: {', '.join(sorted(duplicates))}")
    os.makedirs(out, exist_ok=True)
    for tool in TOOLS:
        if not shutil.which(tool):
            _report_missing(tool)  # before the old sheets are removed
    for old in os.listdir(out):
        if re.fullmatch(re.escape(sheet) + r"(-\w+)?\.(png|sheet\.xml)", old):
            os.remove(os.path.join(out, old))
    _refuse_names_of_other_sheets(names, out)

    rest = []
    for s in sprites:
        w, h = _pixels(s.width, density), _pixels(s.height, density)
        if max(w, h) + 2 * padding > size:
            raise ValueError(f"{s.name} is {w} x {h} pixels: more than a {size} x {size} sheet holds")
        rest.append((s, w, h))
    rest.sort(key=lambda r: (-max(r[1], r[2]), -r[1] * r[2], r[0].name))

    paths, number = [], 1
    while rest:
        placed, rest, width, height = _arrange(rest, padding, size)
        name = sheet if number == 1 else f"{sheet}-{number}"
        paths.append(_write(name, placed, width, height, density, colours, padding, out, step))
        number += 1
    return paths


def save(name, sprite, density=1.0):
    """Writes a drawing as a separate picture, content/builtin/pictures/<name>.png."""
    width, height = _pixels(sprite.width, density), _pixels(sprite.height, density)
    path = os.path.join(BUILTIN, "pictures", name + ".png")
    _write_png(path, width, height, rasterise(
        f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {width} {height}">{_nested(sprite, 0, 0, 0, width, height)}</svg>', width, height))
    _run("optipng", "-quiet", "-o2", "-nc", "-nb", "-np", path)


def _pixels(units, density):
    return max(1, int(units * density + 0.999))


def _refuse_names_of_other_sheets(names, out):
    new_names = set(names)
    for file in sorted(os.listdir(out)):
        if file.endswith(".sheet.xml"):
            with open(os.path.join(out, file), encoding="utf-8") as f:
                taken = new_names & set(re.findall(r'<Sprite name="([^"]+)"', f.read()))
            if taken:
                raise ValueError(f"{file} already has sprites named {', '.join(sorted(taken))}")


# ---- arranging -------------------------------------------------------------------------------------

def _arrange(items, padding, size):
    """Finds the smallest sheet that holds all items. If there is none, fills one of the largest size and returns the remaining
    items."""
    widths = sorted({w for w in (64, 128, 256, 384, 512, 768, 1024, 1280, 1536, 1792, 2048, size) if w <= size})
    best = None
    for width in widths:
        placed, left = _fill(items, padding, width, size)
        if left:
            continue
        height = max(y + h for _, _, y, _, h in placed) + padding
        score = width * height * (1 + 0.05 * (max(width, height) / min(width, height)))
        if best is None or score < best[0]:
            best = (score, placed, width, height)
    if best:
        return best[1], [], best[2], (best[3] + 3) // 4 * 4
    placed, left = _fill(items, padding, size, size)
    return placed, left, size, size


def _fill(items, padding, width, height):
    """Places each rectangle in the free space where its bottom edge is highest."""
    free = [(padding, padding, width - padding, height - padding)]
    placed, left = [], []
    for sprite, w, h in items:
        need_w, need_h = w + padding, h + padding
        spots = [(y + need_h, min(fw - need_w, fh - need_h), x, y)
                 for x, y, fw, fh in free if fw >= need_w and fh >= need_h]
        if not spots:
            left.append((sprite, w, h))
            continue
        _, _, x, y = min(spots)
        placed.append((sprite, x, y, w, h))
        pieces = []
        for fx, fy, fw, fh in free:
            if x >= fx + fw or x + need_w <= fx or y >= fy + fh or y + need_h <= fy:
                pieces.append((fx, fy, fw, fh))
                continue
            if x > fx:
                pieces.append((fx, fy, x - fx, fh))
            if x + need_w < fx + fw:
                pieces.append((x + need_w, fy, fx + fw - x - need_w, fh))
            if y > fy:
                pieces.append((fx, fy, fw, y - fy))
            if y + need_h < fy + fh:
                pieces.append((fx, y + need_h, fw, fy + fh - y - need_h))
        pieces = sorted(set(pieces))
        free = [a for a in pieces if not any(
            a != b and b[0] <= a[0] and b[1] <= a[1] and b[0] + b[2] >= a[0] + a[2] and b[1] + b[3] >= a[1] + a[3]
            for b in pieces)]
    return placed, left


# ---- drawing ---------------------------------------------------------------------------------------

def _nested(sprite, number, x, y, w, h):
    """The drawing as an <svg> element at its position in the sheet, with unique ids."""
    if sprite.file:
        with open(sprite.file, encoding="utf-8") as f:
            text = f.read()
        head = re.search(r"<svg\b[^>]*>", text, re.S)
        attributes = dict(re.findall(r'([\w:-]+)\s*=\s*"([^"]*)"', head.group(0)))
        view = attributes.get("viewBox") or "0 0 {} {}".format(
            *(re.match(r"[\d.]+", attributes[k]).group(0) for k in ("width", "height")))
        spaces = "".join(f' {k}="{v}"' for k, v in attributes.items() if k.startswith("xmlns:"))
        paint = "".join(f' {k}="{v}"' for k, v in attributes.items() if k in ("fill", "stroke"))
        body = text[head.end():text.rindex("</svg>")]
    else:
        view, spaces, paint, body = f"0 0 {sprite.width} {sprite.height}", "", "", sprite.svg
    prefix = f"s{number}-"
    body = re.sub(r'(\sid=")', rf"\g<1>{prefix}", body)
    body = re.sub(r"url\(\s*['\"]?#", f"url(#{prefix}", body)
    body = re.sub(r"(url\(#[^)'\"]+)['\"]\)", r"\1)", body)
    body = re.sub(r'(href="#)', rf"\g<1>{prefix}", body)
    return (f'<svg x="{x}" y="{y}" width="{w}" height="{h}" viewBox="{view}"{spaces}{paint} '
            f'overflow="hidden">{body}</svg>')


def use_own_fonts():
    """Makes the game's fonts available to drawings by name, and no others."""
    cache = os.path.join(tempfile.gettempdir(), f"quillhaven-fonts-{os.getuid()}")
    os.makedirs(cache, exist_ok=True)
    config = os.path.join(cache, "fonts.conf")
    with open(config, "w", encoding="utf-8") as f:
        f.write('<?xml version="1.0"?><!DOCTYPE fontconfig SYSTEM "fonts.dtd"><fontconfig>'
                f'<dir>{os.path.join(BUILTIN, "fonts")}</dir><cachedir>{cache}</cachedir></fontconfig>')
    os.environ["FONTCONFIG_FILE"] = config


def rasterise(svg, width, height):
    """Renders an SVG document at the given size and returns its RGBA bytes."""
    with tempfile.TemporaryDirectory() as folder:
        source, picture = os.path.join(folder, "a.svg"), os.path.join(folder, "a.png")
        with open(source, "w", encoding="utf-8") as f:
            f.write(svg)
        _run("rsvg-convert", "--unlimited", "-w", str(width), "-h", str(height), "-o", picture, source)
        return picture_bytes(picture)


def picture_bytes(path):
    return _run("convert", path, "-depth", "8", "RGBA:-")


def _write(name, placed, width, height, density, colours, padding, out, step):
    drawings = [_nested(s, i, x, y, w, h) for i, (s, x, y, w, h) in enumerate(placed)]
    pixels = rasterise(
        f'<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" '
        f'width="{width}" height="{height}" viewBox="0 0 {width} {height}">{"".join(drawings)}</svg>', width, height)
    path = os.path.join(out, name + ".png")
    if colours:
        _write_png(path, width, height, pixels)
        _run("pngquant", "--force", "--speed", "1", "--strip", "--output", path, str(min(colours, 256) - HIDDEN_COLOURS), path)
        pixels = picture_bytes(path)
    elif step > 1:
        pixels = pixels.translate(bytes(min(255, round(i / step) * step) if i < 255 else 255 for i in range(256)))
    cells = array("I", pixels)
    for s, x, y, w, h in placed:
        if s.extrude:
            _extrude(cells, width, x, y, w, h, padding // 2)  # half of the padding; the other half belongs to the neighbour
    _bleed(cells, width, height, colours, padding)
    _write_png(path, width, height, cells.tobytes(), indexed=bool(colours))
    _run("optipng", "-quiet", "-o2", "-nc", "-nb", "-np", path)

    lines = [f'<SpriteSheet texture="{name}.png" density="{density:g}">']
    for s, x, y, w, h in sorted(placed, key=lambda p: p[0].name):
        line = f'  <Sprite name={quoteattr(s.name)} x="{x}" y="{y}" width="{w}" height="{h}"'
        if s.border:
            line += ' border="{} {} {} {}"'.format(*(round(b * density) for b in s.border))
        if tuple(s.pivot) != (0.5, 0.5):
            line += ' pivot="{:g} {:g}"'.format(*s.pivot)
        lines.append(line + "/>")
    with open(os.path.join(out, name + ".sheet.xml"), "w", encoding="utf-8") as f:
        f.write("\n".join(lines) + "\n</SpriteSheet>\n")
    print(f"{name}.png  {width} x {height}, {len(placed)} sprites, {os.path.getsize(path) // 1024} KB")
    return path


# ---- pixels: one little-endian 32-bit number each, alpha in the top byte ---------------------------

def _extrude(cells, stride, x, y, w, h, reach):
    for row in range(y, y + h):
        at = row * stride
        for i in range(1, reach + 1):
            cells[at + x - i] = cells[at + x]
            cells[at + x + w - 1 + i] = cells[at + x + w - 1]
    left, right = x - reach, x + w + reach
    for i in range(1, reach + 1):
        for source, target in ((y, y - i), (y + h - 1, y + h - 1 + i)):
            cells[target * stride + left:target * stride + right] = cells[source * stride + left:source * stride + right]


def _bleed(cells, width, height, colours, reach):
    """Gives transparent pixels next to visible ones the colour of their neighbours.

    Smooth scaling and mipmaps mix neighbouring pixels; without this, edges would get a dark rim.
    """
    count = width * height
    # One byte for each pixel in a large integer, so that shifting it finds the neighbours of all pixels at once.
    solid = int.from_bytes(bytes(cells.tobytes()[3::4]).translate(bytes([0]) + bytes([1]) * 255), "little")
    full = (1 << (8 * count)) - 1
    hidden = {}
    for _ in range(reach):
        near = (solid << 8 | solid >> 8 | solid << 8 * width | solid >> 8 * width) & full
        rim = (near & ~solid).to_bytes(count, "little")
        known = solid.to_bytes(count, "little")
        new_colours = {}
        at = rim.find(1)
        while at >= 0:
            r = g = b = n = 0
            for other in (at - 1, at + 1, at - width, at + width):
                if 0 <= other < count and known[other]:
                    c = hidden.get(other, cells[other])
                    r += c & 255
                    g += c >> 8 & 255
                    b += c >> 16 & 255
                    n += 1
            new_colours[at] = r // n | g // n << 8 | b // n << 16
            at = rim.find(1, at + 1)
        hidden.update(new_colours)
        solid |= near & ~solid
    if colours:
        hidden = _reduce_colours(hidden)
    for at, colour in hidden.items():
        cells[at] = colour & 0xF0F0F0 | 0x080808  # fewer different colours compress better, and the difference isn't visible


def _reduce_colours(hidden):
    """Reduces the colours of transparent pixels to the HIDDEN_COLOURS - 1 most frequent ones."""
    counts = {}
    for c in hidden.values():
        counts[c & 0xE0E0E0] = counts.get(c & 0xE0E0E0, 0) + 1
    chosen = sorted(counts, key=lambda c: (-counts[c], c))[:HIDDEN_COLOURS - 1]
    nearest = {}

    def match(c):
        if c not in nearest:
            nearest[c] = min(chosen, key=lambda o: sum(((c >> s & 255) - (o >> s & 255)) ** 2 for s in (0, 8, 16)))
        return nearest[c]

    return {at: match(c) for at, c in hidden.items()}


def _write_png(path, width, height, pixels, indexed=False):
    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))

    if indexed:
        cells = array("I", pixels)
        palette = sorted(set(cells), key=lambda c: (c >> 24, c))
        if len(palette) > 256:
            raise ValueError(f"{path}: {len(palette)} colours do not fit an indexed picture")
        index_of = {c: i for i, c in enumerate(palette)}
        rows, step, kind = bytes(map(index_of.__getitem__, cells)), width, 3
        extra = chunk(b"PLTE", b"".join(bytes((c & 255, c >> 8 & 255, c >> 16 & 255)) for c in palette))
        extra += chunk(b"tRNS", bytes(c >> 24 for c in palette))
    else:
        rows, step, kind, extra = pixels, width * 4, 6, b""
    data = b"".join(b"\0" + rows[y * step:(y + 1) * step] for y in range(height))
    with open(path, "wb") as f:
        f.write(b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", struct.pack(">IIBBBBB", width, height, 8, kind, 0, 0, 0))
                + extra + chunk(b"IDAT", zlib.compress(data, 9 if indexed else 6)) + chunk(b"IEND", b""))


def _report_missing(tool):
    sys.exit(f"{tool} is missing: apt-get install librsvg2-bin pngquant optipng imagemagick")


def _run(*command):
    try:
        return subprocess.run(command, check=True, stdout=subprocess.PIPE, stderr=subprocess.PIPE).stdout
    except FileNotFoundError:
        _report_missing(command[0])
    except subprocess.CalledProcessError as e:
        sys.exit(f"{' '.join(command)}: {e.stderr.decode(errors='replace').strip()}")
