"""Drawing helpers for all parts of characters.

Parts are drawn in canvas units around their own pivot (0, 0), with y down. Characters look to the right; the light comes from
the upper left.
"""
import math


# ---- colour ---------------------------------------------------------------

def rgb(colour):
    colour = colour.lstrip('#')
    return [int(colour[i:i + 2], 16) for i in (0, 2, 4)]


def mix(a, b, t):
    """Blends two colours in linear light, which avoids muddy mixtures."""
    out = []
    for u, v in zip(rgb(a), rgb(b)):
        u, v = (u / 255) ** 2.2, (v / 255) ** 2.2
        out.append(round(255 * (u + (v - u) * t) ** (1 / 2.2)))
    return '#%02x%02x%02x' % tuple(out)


def dark(colour, t=0.45):
    """The colour in shadow: more saturated and slightly purple, never grey."""
    r, g, b = rgb(colour)
    deep = '#%02x%02x%02x' % (int(r * .5), int(g * .26), int(b * .28 + 14))
    return mix(colour, deep, t)


def light(colour, t=0.35):
    """The colour in bright light: brighter and towards warm cream."""
    parts = rgb(colour)
    k = 255 / max(1, *parts)
    bright = '#%02x%02x%02x' % tuple(int(v * k) for v in parts)
    return mix(colour, mix(bright, '#fff3cf', .55), t)


def line(colour):
    """The outline colour of a part."""
    return dark(colour, 0.93)


# ---- paths ----------------------------------------------------------------

def curve(points, closed=True, tension=1.0):
    """A smooth path through points (x, y). A point (x, y, 'c') is a sharp corner."""
    n = len(points)

    def at(i):
        return points[i % n] if closed else points[max(0, min(n - 1, i))]

    def handle(i, side):
        p = at(i)
        if len(p) > 2 and p[2] == 'c':
            return p[0], p[1]
        a, b = at(i - 1), at(i + 1)
        tx, ty = b[0] - a[0], b[1] - a[1]
        q = at(i + side)
        reach = math.hypot(q[0] - p[0], q[1] - p[1])
        whole = math.hypot(tx, ty) or 1
        k = side * tension * 0.36 * reach / whole
        return p[0] + tx * k, p[1] + ty * k

    d = 'M%.1f %.1f' % tuple(points[0][:2])
    for i in range(n if closed else n - 1):
        c1, c2, p = handle(i, 1), handle(i + 1, -1), at(i + 1)
        d += 'C%.1f %.1f %.1f %.1f %.1f %.1f' % (*c1, *c2, p[0], p[1])
    return d + ('Z' if closed else '')


def ellipse(cx, cy, rx, ry=None):
    ry = rx if ry is None else ry
    return (f'M{cx - rx:.1f} {cy:.1f}A{rx:.1f} {ry:.1f} 0 1 1 {cx + rx:.1f} {cy:.1f}'
            f'A{rx:.1f} {ry:.1f} 0 1 1 {cx - rx:.1f} {cy:.1f}Z')


def move(svg, x=0, y=0, rotation=0, sx=1, sy=None):
    sy = sx if sy is None else sy
    return f'<g transform="translate({x:.1f} {y:.1f}) rotate({rotation}) scale({sx} {sy})">{svg}</g>'


SPARKLE = 'M0 -11L3 -3L11 0L3 3L0 11L-3 3L-11 0L-3 -3Z'   # a star with four rays
BOLT = 'M6 -30L-16 4L-2 2L-8 30L16 -8L2 -6Z'


def sparkles(colour, *places):
    """Draws stars at (x, y, scale)."""
    return ''.join(move(f'<path d="{SPARKLE}" fill="{colour}"/>', x, y, 0, k) for x, y, k in places)


# ---- pen ------------------------------------------------------------------

class Pen:
    """Draws shaded shapes as SVG. Set `lit` to -1 for a part that will be mirrored afterwards."""

    def __init__(self):
        self.lit = 1
        self.count = 0

    def name(self):
        self.count += 1
        return 'i%d' % self.count

    def linear(self, *stops, x1=0.2, y1=0, x2=0.75, y2=1):
        """A gradient in the direction of the light. Stops are colours, or (offset, colour, opacity)."""
        if self.lit < 0:
            x1, x2 = 1 - x1, 1 - x2
        return self._gradient('linearGradient', f'x1="{x1}" y1="{y1}" x2="{x2}" y2="{y2}"', stops)

    def radial(self, *stops, cx=.5, cy=.5, r=.5):
        return self._gradient('radialGradient', f'cx="{cx}" cy="{cy}" r="{r}"', stops)

    def _gradient(self, tag, where, stops):
        key, text = self.name(), ''
        for i, stop in enumerate(stops):
            if isinstance(stop, str):
                stop = (i / max(1, len(stops) - 1), stop, 1)
            text += f'<stop offset="{stop[0]:.3f}" stop-color="{stop[1]}" stop-opacity="{stop[2]}"/>'
        return f'<{tag} id="{key}" {where}>{text}</{tag}>', f'url(#{key})'

    def fill(self, d, *stops, opacity=1, **where):
        """A path filled with a gradient."""
        make = self.radial if 'r' in where else self.linear
        definition, use = make(*stops, **where)
        return f'{definition}<path d="{d}" fill="{use}" opacity="{opacity}"/>'

    def flat(self, d, colour, opacity=1, blur=0):
        shape = f'<path d="{d}" fill="{colour}" opacity="{opacity}"/>'
        return self.blurred(shape, blur) if blur else shape

    def stroke(self, d, colour, width=5, opacity=1):
        return (f'<path d="{d}" fill="none" stroke="{colour}" stroke-width="{width}" '
                f'stroke-linecap="round" stroke-linejoin="round" opacity="{opacity}"/>')

    def blurred(self, svg, amount):
        key = self.name()
        return (f'<filter id="{key}" x="-50%" y="-50%" width="200%" height="200%">'
                f'<feGaussianBlur stdDeviation="{amount}"/></filter><g filter="url(#{key})">{svg}</g>')

    def clip(self, d, svg):
        key = self.name()
        return f'<clipPath id="{key}"><path d="{d}"/></clipPath><g clip-path="url(#{key})">{svg}</g>'

    def solid(self, d, colour, inner='', width=4.5, depth=1.0, shade=.62, rim=.6, outline=None,
              fade=None, top=None, bottom=None):
        """A shape that looks round: outline, gradient, inner markings, soft shadow and a bright edge.

        `depth` scales how far the shading reaches inwards (use less for small parts). `fade` = (x, y, radius) hides outline and shading
        where the part joins another one.
        """
        outline = outline or line(colour)
        s = self.lit
        hole = 'M-2600 -2600H2600V2600H-2600Z' + d
        edge = (f'<path d="{d}" fill="{outline}" stroke="{outline}" stroke-width="{2 * width}" '
                f'stroke-linejoin="round"/>')
        base = self.fill(d, top or light(colour, .30), colour, bottom or dark(colour, .20))

        def inside(dx, dy, tint, opacity, soft):
            return self.blurred(
                f'<path transform="translate({dx * s:.1f} {dy:.1f})" d="{hole}" fill-rule="evenodd" '
                f'fill="{tint}" opacity="{opacity}"/>', soft)

        shading = (inside(-9 * depth, -12 * depth, dark(colour, .85), shade, 9 * depth)
                   + inside(3.2 * depth, 4.2 * depth, light(colour, .85), rim, 2.2 * depth))
        if fade:
            x, y, r = fade
            key, grad = self.name(), self.name()
            mask = (f'<radialGradient id="{grad}" gradientUnits="userSpaceOnUse" cx="{x}" cy="{y}" r="{r}">'
                    f'<stop offset=".55" stop-color="#000"/><stop offset="1" stop-color="#fff"/></radialGradient>'
                    f'<mask id="{key}" maskUnits="userSpaceOnUse" x="-1200" y="-1200" width="2400" height="2400">'
                    f'<rect x="-1200" y="-1200" width="2400" height="2400" fill="url(#{grad})"/></mask>')
            edge = f'{mask}<g mask="url(#{key})">{edge}</g>'
            shading = f'<g mask="url(#{key})">{shading}</g>'
        return edge + base + self.clip(d, inner + shading)

    def glow(self, cx, cy, r, colour, opacity=1):
        definition, use = self.radial((0, colour, opacity), (1, colour, 0))
        return f'{definition}<circle cx="{cx}" cy="{cy}" r="{r}" fill="{use}"/>'
