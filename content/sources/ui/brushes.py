"""Helpers for the SVG drawings of the user interface: shapes, gradients, shadows, leaves, stars."""
import math

from palette import PALETTE as P, dark, light


def rect(x, y, w, h, r, fill="none", more=""):
    return f'<rect x="{x}" y="{y}" width="{w}" height="{h}" rx="{r}" fill="{fill}" {more}/>'


def circle(x, y, r, fill="none", more=""):
    return f'<circle cx="{x}" cy="{y}" r="{r}" fill="{fill}" {more}/>'


def path(d, fill="none", more=""):
    return f'<path d="{d}" fill="{fill}" {more}/>'


def line(colour, width, opacity=1.0):
    return (f'stroke="{colour}" stroke-width="{width}" stroke-opacity="{opacity}" '
            f'stroke-linecap="round" stroke-linejoin="round"')


def fade(name, *stops, across=False):
    """A gradient from top to bottom (or left to right). Stops are (offset, colour[, opacity])."""
    to = 'x2="1" y2="0"' if across else 'x2="0" y2="1"'
    return f'<linearGradient id="{name}" x1="0" y1="0" {to}>{colour_stops(stops)}</linearGradient>'


def glow(name, *stops, centre="50% 50% 50%"):
    x, y, r = centre.split()
    return f'<radialGradient id="{name}" cx="{x}" cy="{y}" r="{r}">{colour_stops(stops)}</radialGradient>'


def colour_stops(stops):
    return "".join(f'<stop offset="{s[0]}" stop-color="{s[1]}" stop-opacity="{s[2] if len(s) > 2 else 1}"/>'
                   for s in stops)


def blur(name, amount):
    return (f'<filter id="{name}" x="-40%" y="-40%" width="180%" height="180%">'
            f'<feGaussianBlur stdDeviation="{amount}"/></filter>')


def shadow(x, y, w, h, r, amount=3, opacity=0.35, colour="#3A1A10"):
    return blur("shade", amount) + rect(x, y, w, h, r, colour, f'opacity="{opacity}" filter="url(#shade)"')


def leaf(x, y, length, angle, colour="Leaf", outline=True):
    """A leaf that grows from (x, y) towards `angle` degrees (0 = right, 90 = down)."""
    w = length * 0.34
    d = f"M0 0C{length * .2} {-w * 1.2} {length * .7} {-w * 1.15} {length} 0C{length * .7} {w * 1.15} {length * .2} {w * 1.2} 0 0Z"
    upper = f"M0 0C{length * .2} {-w * 1.2} {length * .7} {-w * 1.15} {length} 0Z"
    stroke = line(dark(colour, 0.45), max(1.5, length * 0.06)) if outline else ""
    return (f'<g transform="translate({x} {y}) rotate({angle})">{path(d, colour if colour[0] == "#" else P[colour], stroke)}'
            f'{path(upper, light(colour, 0.45), "opacity=" + chr(34) + "0.7" + chr(34))}'
            f'{path(f"M{length * .12} 0L{length * .8} 0", more=line(dark(colour, 0.3), max(1, length * .035), .7))}</g>')


def star_points(x, y, outer, inner, points=5, rotation=-90):
    return [(x + (inner if i % 2 else outer) * math.cos(math.radians(rotation + i * 180 / points)),
             y + (inner if i % 2 else outer) * math.sin(math.radians(rotation + i * 180 / points)))
            for i in range(points * 2)]


def closed(points):
    return "M" + "L".join(f"{x:.2f} {y:.2f}" for x, y in points) + "Z"


def star(x, y, outer, inner=None, points=5, more="", fill="none"):
    return path(closed(star_points(x, y, outer, inner or outer * 0.52, points)), fill, more)
