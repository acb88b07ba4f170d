"""The lands as islands on the world map, seen slightly from above."""
import math

from nature import Brush, curve, dark, ellipse, light, mix, move

WIDTH, HEIGHT = 1016, 900   # with its margin, a whole number of a sheet's steps
X, Y, RX, RY = 480, 560, 400, 236


class Island(Brush):
    """An island. The things on it are drawn from back to front."""

    def __init__(self, seed, shape):
        super().__init__(seed)
        self.radii = shape
        self.standing = []

    def outline(self, size=1.0, dx=0, dy=0):
        n = len(self.radii)
        return curve([(X + dx + RX * size * r * math.cos(i * 2 * math.pi / n), Y + dy + RY * size * r * math.sin(i * 2 * math.pi / n))
                      for i, r in enumerate(self.radii)])

    def at(self, rotation, share):
        """A position on the island by its angle (degrees clockwise from the east) and its distance from the middle (1 is the
        edge)."""
        k, f = divmod(rotation % 360 / 360 * len(self.radii), 1)
        r = self.radii[int(k)] * (1 - f) + self.radii[(int(k) + 1) % len(self.radii)] * f
        a = math.radians(rotation)
        return X + RX * r * share * math.cos(a), Y + RY * r * share * math.sin(a)

    def random_position(self):
        return self.at(self.between(0, 360), math.sqrt(self.between(0, .8)))

    def put(self, y, svg):
        """Adds a thing. Those with a higher y are drawn in front."""
        self.standing.append((y, svg))

    def shore(self, shallow='#a6f0e6', cliff='#b98a62', sand='#ffe6ad', grass=('#d8e878', '#8fcb58', '#4f9f4e'), reach=1.16):
        text = self.flat(self.outline(reach, 0, 40), shallow, .5, 14) + self.flat(self.outline(1.09, 0, 46), '#ffffff', .85, 5)
        text += self.flat(self.outline(1.0, 0, 78), '#1f6f94', .35, 8)
        rock = ''
        for i in range(46):
            x, y = self.at(8 + i * 164 / 45, 1)
            rock += self.stroke(f'M{x:.0f} {y:.0f}l{self.between(-6, 6):.0f} {self.between(26, 60):.0f}', self.rng.choice([dark(cliff, .5), light(cliff, .4)]), self.between(4, 9), .45)
        for band in (22, 40):
            rock += self.stroke(self.outline(1, 0, band), light(cliff, .35), 4, .5)
        text += self.solid(self.outline(1, 0, 56), cliff, rock, depth=2, width=5)
        text += self.solid(self.outline(), sand, depth=1, width=4)
        text += self.fill(self.outline(.94, 0, -3), *grass, x1=.35, x2=.65)
        for _ in range(26):
            x, y = self.random_position()
            text += self.clip(self.outline(.94, 0, -3), self.flat(ellipse(x, y, self.between(40, 110), self.between(9, 22)), self.rng.choice([grass[0], grass[2]]), .22))
        return text

    def path(self, points, colour='#fbe3aa', width=17):
        """A path that gets wider towards the front."""
        edge = [(x, y, width * (.45 + .75 * (y - 330) / 420)) for x, y in points]
        d = curve([(x - w, y) for x, y, w in edge] + [(x + w, y) for x, y, w in reversed(edge)])
        return f'<path d="{d}" fill="{dark(colour, .4)}" stroke="{dark(colour, .4)}" stroke-width="7" opacity=".55"/>' + self.fill(d, light(colour, .3), colour)

    def pond(self, x, y, rx, ry, colour='#56bfe0'):
        d = self.puff(x, y, rx, ry, 9)
        text = self.flat(self.puff(x, y + 2, rx + 9, ry + 7, 9), '#e9d49a', .95) + self.fill(d, light(colour, .2), colour, dark(colour, .2), x1=.4, x2=.6)
        for _ in range(7):
            text += self.flat(ellipse(x + self.between(-.6, .6) * rx, y + self.between(-.6, .6) * ry, self.between(8, 24), 2), '#ffffff', .6)
        return text

    def hut(self, x, y, s, roof='#d9604a', wall='#fbe2b4'):
        text = self.flat(ellipse(8, 2, 52, 11), '#2f6a3c', .35)
        text += self.solid('M-34 0V-46H34V0Z', wall, self.flat('M-10 0V-28a10 10 0 0 1 20 0V0Z', '#8a5a3c') + self.flat(ellipse(24, -28, 6, 7), '#fff2a0'), depth=.7, width=3)
        text += self.solid(curve([(-48, -40, 'c'), (-30, -64), (0, -98, 'c'), (30, -64), (48, -40, 'c'), (0, -46)]), roof, depth=.7, width=3)
        return move(text, x, y, 0, s)

    def finish(self):
        return ''.join(svg for _, svg in sorted(self.standing, key=lambda item: item[0]))


def cloud(b, x, y, s, tone='#ffffff', opacity=.95):
    text = ''
    for i in range(5):
        text += b.fill(b.puff((i - 2) * 52, -(2 - abs(i - 2)) * 17, 62, 34, 8), (0, tone, opacity), (1, tone, opacity * .3), x1=.4, x2=.6)
    return move(text, x, y, 0, s)
