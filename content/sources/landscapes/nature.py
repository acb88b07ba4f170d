"""Trees, plants and ground for landscapes. In canvas units with y down; the light comes from the upper left."""
import math
import random

from parts.pen import Pen, curve, dark as plum, ellipse, light, mix, move, rgb

__all__ = ['Brush', 'curve', 'dark', 'ellipse', 'light', 'mix', 'move']


def dark(colour, t=.45):
    """The colour in shadow: greens become a deep teal, others slightly purple."""
    r, g, b = rgb(colour)
    return mix(colour, '#0f4f48', t * .85) if g > r and g > b else plum(colour, t)


class Brush(Pen):
    """A pen with its own random numbers (`rng`), so that each layer always looks the same."""

    def __init__(self, seed):
        super().__init__()
        self.rng = random.Random(seed)
        self.tints = {}

    def between(self, a, b):
        return self.rng.uniform(a, b)

    def tint(self, colour, up=.4, down=.35):
        """A gradient for shapes of one colour, bright at the top and dark at the bottom. It is created once per colour."""
        key = (colour, up, down)
        if key in self.tints:
            return '', self.tints[key]
        definition, self.tints[key] = self.linear(light(colour, up), colour, dark(colour, down), x1=.25, x2=.7)
        return definition, self.tints[key]

    def shape(self, d, colour, up=.4, down=.35, extra=''):
        definition, use = self.tint(colour, up, down)
        return f'{definition}<path d="{d}" fill="{use}" {extra}/>'

    # ---- leaves ----

    def puff(self, cx, cy, rx, ry, bumps):
        """An outline with a scalloped edge, like a cloud or a bush."""
        start, points = self.between(0, 1), []
        for i in range(bumps):
            a = (i + start + self.between(-.22, .22)) / bumps * 2 * math.pi
            k = self.between(.92, 1.06)
            points.append((cx + rx * k * math.cos(a), cy + ry * k * math.sin(a)))
        d = 'M%.0f %.0f' % points[0]
        for i in range(bumps):
            (x, y), (u, v) = points[i], points[(i + 1) % bumps]
            r = math.hypot(u - x, v - y) * self.between(.54, .66)
            d += 'A%.0f %.0f 0 0 1 %.0f %.0f' % (r, r, u, v)
        return d + 'Z'

    def crown(self, cx, cy, rx, ry, colour, clumps=12, leaves=5, glow='#f4ee6a', size=.42):
        """The crown of a tree: clumps of leaves, drawn from dark to bright."""
        text = self.shape(self.puff(cx, cy, rx, ry, 15), dark(colour, .42), .1, .35)
        spots = []
        for i in range(clumps):
            a, k = i * 2.4 + self.between(-.3, .3), math.sqrt((i + .5) / clumps) * .74
            spots.append((cx + rx * k * math.cos(a), cy + ry * k * math.sin(a)))
        spots.sort(key=lambda p: -(p[0] - cx) / rx - 1.6 * (p[1] - cy) / ry, reverse=False)
        for x, y in spots:
            lit = .5 - .28 * (x - cx) / rx - .5 * (y - cy) / ry   # 1 at the upper left
            lit = max(0, min(1, lit))
            tone = mix(dark(colour, .5 * (1 - lit)), glow, .42 * lit * lit)
            k = self.between(.85, 1.15) * size
            text += self.shape(self.puff(x, y, rx * k, ry * k * .92, 10), tone, .28, .34)
            for _ in range(leaves):
                a = self.between(-2.9, -.5)
                lx, ly = x + rx * k * .72 * math.cos(a), y + ry * k * .66 * math.sin(a)
                s = self.between(.07, .12) * min(rx, ry)
                text += (f'<path transform="translate({lx:.0f} {ly:.0f}) rotate({self.between(-50, 30):.0f})" '
                         f'd="M{-s:.1f} 0Q0 {-s * .8:.1f} {s:.1f} 0Q0 {s * .8:.1f} {-s:.1f} 0" fill="{light(tone, .5)}" opacity=".6"/>')
        return text

    def pine(self, x, y, h, colour):
        w, text = h * .24, ''
        text += self.flat(f'M{x - h * .025} {y}L{x - h * .015} {y - h * .2}H{x + h * .015}L{x + h * .025} {y}Z', dark(colour, .6))
        for i in range(4):
            top, low, half = y - h * (.46 + .18 * i), y - h * (.12 + .17 * i), w * (1 - i * .2)
            d = curve([(x, top, 'c'), (x + half * .45, (top + low) / 2), (x + half, low, 'c'), (x + half * .45, low - h * .02),
                       (x, low + h * .035), (x - half * .45, low - h * .02), (x - half, low, 'c'), (x - half * .45, (top + low) / 2)])
            text += self.shape(d, colour, .45, .3)
        return text

    def fir(self, x, y, h, colour, tiers=8):
        """A large fir in the foreground, with rows of hanging branches."""
        text = self.solid(curve([(x - h * .03, y - h * .2), (x + h * .03, y - h * .2), (x + h * .045, y), (x, y + 8), (x - h * .045, y)]), '#8a5a3c', width=4)
        for i in range(tiers):
            k = i / (tiers - 1)
            half, low, top = h * (.25 - .19 * k), y - h * (.09 + .72 * k), y - h * (.32 + .68 * k ** .96)
            n = 7 if i < tiers - 2 else 5
            hem = []
            for j in range(n):
                u = 1 - 2 * (j + .5) / n
                hem += [(x + half * (u + 1 / n), low - h * .022 + abs(u + 1 / n) * -h * .012), (x + half * u, low + h * .016 - u * u * h * .03, 'c')]
            d = curve([(x, top, 'c'), (x + half * .36, top + (low - top) * .52), (x + half * 1.04, low - h * .03, 'c'), *hem[1:], (x - half * 1.04, low - h * .03, 'c'),
                       (x - half * .36, top + (low - top) * .52)])
            needles = ''
            for _ in range(16):
                u, v = self.between(-.85, .8), self.between(.45, .95)
                nx, ny = x + half * u * v, top + (low - top) * v
                needles += f'M{nx:.0f} {ny:.0f}q{u * 14:.0f} 10 {u * 20 - 3:.0f} 25'
            tone = mix(colour, '#b4dc5a', .2 * k + .04 * (i % 2))
            text += self.solid(d, tone, self.stroke(needles, light(tone, .5), 4, .45), depth=h / 620, width=2.5, rim=.5, shade=.75)
        return text

    def tree(self, x, y, h, colour, bark='#8a5a3c', clumps=9):
        """A round tree in the distance."""
        w = h * .055
        trunk = curve([(x - w * 1.7, y + 4), (x - w * .8, y - h * .14), (x - w * .7, y - h * .5), (x + w * .7, y - h * .5),
                       (x + w * .8, y - h * .14), (x + w * 1.8, y + 4)])
        return (self.flat(ellipse(x + h * .06, y, h * .26, h * .035), dark(colour, .7), .35) + self.shape(trunk, bark)
                + self.crown(x, y - h * .64, h * self.between(.27, .34), h * self.between(.31, .37), colour, clumps, 3))

    # ---- ground ----

    def tuft(self, x, y, h, colour, blades=6):
        text = ''
        for i in range(blades):
            lean = (i - (blades - 1) / 2) / blades * h * 1.1 + self.between(-.1, .1) * h
            k, w = self.between(.65, 1) * h, h * .075
            base = x + lean * .3
            text += f'M{base - w:.1f} {y:.1f}Q{base - w + lean * .2:.1f} {y - k * .6:.1f} {base + lean:.1f} {y - k:.1f}Q{base + w + lean * .3:.1f} {y - k * .5:.1f} {base + w:.1f} {y:.1f}Z'
        return self.shape(text, colour, .45, .2)

    def flower(self, x, y, r, colour, stalk=0, leaf='#5a9c3c'):
        text = self.stroke(f'M{x} {y}Q{x + 2} {y + stalk / 2} {x} {y + stalk}', leaf, r * .28) if stalk else ''
        petals = ''.join(ellipse(x + r * .62 * math.cos(a), y + r * .5 * math.sin(a), r * .45, r * .38)
                         for a in (i * 2 * math.pi / 5 - 1.57 for i in range(5)))
        return text + self.shape(petals, colour, .5, .12) + self.flat(ellipse(x, y, r * .3, r * .26), '#ffd04a')

    def fern(self, x, y, length, rotation, colour, pairs=15, bend=.5):
        """A single fern leaf that bends over."""
        text, stem, a = '', f'M{x:.0f} {y:.0f}', math.radians(rotation - 90)
        step = length / pairs
        for i in range(pairs):
            a += math.copysign(bend, rotation or 1) * (i / pairs) * .25
            x, y = x + step * math.cos(a), y + step * math.sin(a)
            stem += f'L{x:.0f} {y:.0f}'
            size = length * .27 * math.sin(math.pi * (.14 + .84 * (i + 1) / (pairs + .6)))
            for side in (-1, 1):
                b = a + side * 1.12
                tx, ty = x + size * math.cos(b), y + size * math.sin(b)
                nx, ny = -math.sin(b) * size * .3, math.cos(b) * size * .3
                mx, my = (x + tx) / 2, (y + ty) / 2
                tone = mix(colour, '#9fdc4c', .38) if side * math.copysign(1, rotation or 1) < 0 else colour
                text += self.shape(f'M{x:.0f} {y:.0f}Q{mx + nx:.0f} {my + ny:.0f} {tx:.0f} {ty:.0f}Q{mx - nx:.0f} {my - ny:.0f} {x:.0f} {y:.0f}Z',
                                   tone, .25, .3)
        return self.stroke(stem, dark(colour, .35), max(2, length * .02)) + text

    def ferns(self, x, y, length, colour, fronds=7, spread=75):
        text = ''
        order = sorted(range(fronds), key=lambda i: -abs(i - (fronds - 1) / 2))
        for i in order:
            rotation = (i - (fronds - 1) / 2) / ((fronds - 1) / 2) * spread + self.between(-6, 6)
            text += self.fern(x + rotation * .12, y, length * self.between(.82, 1.05), rotation or 3, mix(colour, dark(colour, .4), self.between(0, .6)))
        return text

    def toadstool(self, x, y, h, colour='#e5483c', rotation=0):
        w = h * .5
        stem = self.solid(curve([(-w * .26, -h * .62), (w * .26, -h * .62), (w * .3, -h * .2), (w * .42, 0), (0, h * .05), (-w * .42, 0), (-w * .3, -h * .2)]),
                          '#ffeacb', depth=h / 190, width=h / 42)
        cap = curve([(-w, -h * .52), (-w * .84, -h * .82), (0, -h * 1.04), (w * .84, -h * .82), (w, -h * .52), (w * .5, -h * .45), (0, -h * .42), (-w * .5, -h * .45)])
        dots = ''.join(self.flat(ellipse(w * u, -h * v, w * r, w * r * .8), '#fff6e2', .95)
                       for u, v, r in ((-.5, .72, .17), (.06, .86, .2), (.56, .68, .15), (-.1, .58, .11), (-.82, .56, .09), (.84, .55, .08)))
        return move(stem + self.solid(cap, colour, dots, depth=h / 150, width=h / 42), x, y, rotation)

    def stone(self, x, y, w, colour='#a9a79a'):
        d = curve([(x - w, y), (x - w * .8, y - w * .5), (x - w * .1, y - w * .72), (x + w * .7, y - w * .46), (x + w, y), (x, y + w * .12)])
        moss = self.flat(curve([(x - w * 1.2, y - w * .3), (x - w * .4, y - w * .42), (x + w * .1, y - w * .34), (x + w * .5, y - w), (x - w, y - w)]), '#8fbf4f', .8)
        return self.solid(d, colour, moss, depth=w / 60, width=w / 26)

    # ---- great trees ----

    def trunk(self, points, bark, lines=14):
        """The trunk of a large tree, as rows of (y, left, right) from top to bottom, with lines of bark."""
        low, l, r = points[-1]
        w = (r - l) / 8
        roots = [(l + w * i, low + (15 if i % 2 else -8) * (1 + .3 * (i % 3))) for i in range(1, 8)]
        d = curve([(l, y) for y, l, _ in points] + roots + [(r, y) for y, _, r in reversed(points)])
        text = ''
        for i in range(lines):
            k = (i + .5) / lines
            bark_line = [(l + (r - l) * (k + self.between(-.03, .03)), y + self.between(-20, 20)) for y, l, r in points]
            a = self.rng.randrange(0, len(bark_line) - 2)
            b = min(len(bark_line), a + self.rng.randrange(3, 6))
            tone = light(bark, .3) if k < .35 else dark(bark, .6)
            text += self.stroke(curve(bark_line[a:b], closed=False), tone, self.between(3, 8), .42)
        return self.solid(d, bark, text, depth=2.6, width=5, rim=.75)

    def hanging(self, x, y, length, colour):
        """A hanging twig with leaves."""
        text, sway = '', self.between(-.12, .12)
        n = int(length / 19)
        for i in range(n):
            px, py = x + math.sin(i * .5 + x) * 5 + sway * i * 19, y + i * 19
            s = 15 * (1 - .45 * i / n)
            for side in (-1, 1):
                text += (f'<path transform="translate({px:.0f} {py:.0f}) rotate({side * 52 + self.between(-9, 9):.0f})" '
                         f'd="M0 0Q{s * .62:.0f} {s:.0f} 0 {s * 2:.0f}Q{-s * .62:.0f} {s:.0f} 0 0" fill="{light(colour, .3) if side > 0 else colour}"/>')
        return text
