"""A sandy bay with a lighthouse, in the afternoon."""
import math

from forest import L, R, rays
from nature import Brush, curve, dark, ellipse, mix, move


def sky(b, horizon):
    text = b.fill(f'M{L} 0H{R}V1920H{L}Z', (0, '#3fa4e0', 1), (horizon / 1920 * .5, '#8fd6ee', 1), (horizon / 1920 * .9, '#fff0cc', 1), (1, '#ffe2b0', 1), x1=.5, x2=.5)
    text += b.glow(-240, 300, 640, '#fff6cf', .85) + b.glow(-240, 300, 150, '#fffef4', .95)
    for x, y, s in ((260, 330, 1.7), (-420, 600, 1.2), (470, 640, 1.1), (-80, 110, .9), (540, 130, 1)):
        for i in range(5):
            d = b.puff(x + (i - 2) * 52 * s, y - (2 - abs(i - 2)) * 17 * s, 62 * s, 34 * s, 8)
            text += b.fill(d, (0, '#ffffff', .95), (1, '#ffeeda', .2), x1=.4, x2=.6)
    return text


def lighthouse(b, x, y, s):
    tower = 'M-30 0L-19 -210H19L30 0Z'
    bands = ''.join(b.flat(f'M-40 {-v}H40V{-v - 42}H-40Z', '#e5604f') for v in (20, 104, 188))
    text = b.glow(0, -232, 110, '#fff0a0', .8)
    text += b.solid(tower, '#fff6e6', bands, depth=.7, width=3) + b.solid('M-25 -210H25V-218H-25Z', '#8a5a4c', depth=.3, width=2.5)
    text += b.solid('M-15 -218H15V-248H-15Z', '#ffe37a', depth=.4, width=2.5) + b.solid('M-22 -248L0 -276L22 -248Z', '#d8503f', depth=.4, width=2.5)
    return move(text + b.flat('M-7 0V-24a7 7 0 0 1 14 0V0Z', '#7a4a3c') + b.flat(ellipse(0, -82, 6, 8), '#6a86a8'), x, y, 0, s)


def sail(b, x, y, s):
    text = b.solid(curve([(-44, -8, 'c'), (46, -8, 'c'), (30, 12), (-28, 12)]), '#b5683c', depth=.5, width=2.5) + b.stroke('M0 -8V-92', '#7a4a30', 4)
    text += b.solid(curve([(-5, -90, 'c'), (-10, -50), (-40, -16, 'c'), (-5, -16, 'c')]), '#fff4dc', depth=.4, width=2)
    text += b.solid(curve([(5, -90, 'c'), (34, -50), (40, -16, 'c'), (5, -16, 'c')]), '#ff8a6a', depth=.4, width=2)
    return move(text, x, y, 0, s)


def far(b, horizon, stage):
    """The sea with an island and a sailing boat."""
    sea = horizon - 150
    text = b.fill(f'M{L} {sea}H{R}V{horizon + 150}H{L}Z', (0, '#5cc0e0', 1), (.4, '#45b4d4', 1), (1, '#7fe0d4', 1), x1=.5, x2=.5)
    text += move(b.glow(0, 0, 300, '#fff8d0', .8), -220, sea + 70, 0, 1, .3)
    for _ in range(120):
        k = b.between(0, 1) ** 1.3
        text += b.flat(ellipse(b.between(L, R), sea + 8 + k * 240, 10 + 34 * k, 1.3 + 3 * k), '#ffffff', b.between(.25, .7))
    hill = curve([(40, sea + 12), (100, sea - 40), (230, sea - 80), (400, sea - 70), (520, sea - 100), (760, sea - 70), (760, sea + 18, 'c'), (40, sea + 18, 'c')])
    text += b.shape(hill, '#86c47c', .5, .1)
    for x in range(250, 660, 42):
        text += b.crown(x, sea - 50 - b.between(0, 40), 32, 27, mix('#6cb86c', '#a0d070', b.rng.random()), 6, 0)
    return text + lighthouse(b, 178, sea - 52, .74 if stage else 1.2) + sail(b, -300, sea + 46, 1) + sail(b, -30, sea + 16, .5)


def beach(b, horizon):
    edge = [(L - 60, horizon + 80), (-400, horizon + 52), (-150, horizon + 72), (120, horizon + 50), (390, horizon + 70), (R + 60, horizon + 30)]
    low = [(R + 60, 1990, 'c'), (L - 60, 1990, 'c')]

    def down(k):
        return [(x, y + k) for x, y in edge]

    text = b.fill(curve(down(-30) + low), '#ffffff', '#e9fbf4', x1=.5, x2=.5, opacity=.75) + b.fill(curve(down(-12) + low), '#8fe4da', '#8fe4da', opacity=.7)
    text += b.flat(curve(down(2) + low), '#ffffff', .95) + b.flat(curve(down(12) + low), '#e2b87c')
    text += b.fill(curve(down(40) + low), (0, '#f7dca2', 1), (.15, '#ffeab8', 1), (.5, '#fbd998', 1), (1, '#eab56e', 1), x1=.45, x2=.55)
    text += move(b.glow(0, 0, 560, '#fffbe0', .7), 0, horizon + 235, 0, 1, .3)
    for _ in range(90):   # ripples in the sand
        k = b.between(0, 1) ** 1.4
        x, y, w = b.between(L, R), horizon + 130 + k * 900, 40 + 130 * k
        text += b.stroke(f'M{x:.0f} {y:.0f}q{w / 4:.0f} {-5 - 8 * k:.0f} {w / 2:.0f} 0t{w / 2:.0f} 0', b.rng.choice(['#d8a765', '#fff4cf']), 2 + 4 * k, .38)
    for k in sorted(b.between(0, 1) ** 1.3 for _ in range(74)):
        x, y, s = b.between(L, R), horizon + 130 + k * 880, .35 + .9 * k
        if y < horizon + 340 and abs(x) < 430:
            continue
        what = b.rng.random()
        if what < .3:
            text += move(shell(b, b.rng.choice(['#ffb3a0', '#fff0dc', '#ffc9d8'])), x, y, b.between(-40, 40), s * .8)
        elif what < .45:
            text += move(star(b), x, y, b.between(0, 70), s * .9, s * .7)
        elif what < .65:
            text += b.stone(x, y, 20 * s, b.rng.choice(['#c9b8a8', '#a9b4bc']))
        else:
            text += b.tuft(x, y, 46 * s, '#a8c25a')
    return text


def shell(b, colour):
    return b.solid(curve([(0, -22), (20, -14), (25, 6), (8, 18), (0, 22), (-8, 18), (-25, 6), (-20, -14)]), colour,
                   b.stroke('M0 22V-20M0 22L-13 -16M0 22L13 -16M0 22L-22 -4M0 22L22 -4', dark(colour, .5), 2.4, .6), depth=.5, width=2.5)


def star(b):
    points = []
    for i in range(10):
        r, a = (29 if i % 2 == 0 else 12), i * math.pi / 5 - math.pi / 2
        points.append((r * math.cos(a), r * math.sin(a)))
    return b.solid(curve(points, tension=.8), '#ff8d5c', ''.join(b.flat(ellipse(x * .5, y * .5, 2.6), '#ffd9b8') for x, y in points[::2]), depth=.5, width=2.5)


def palm(b, x, y, h, lean):
    """A leaning palm tree with hanging leaves."""
    top = (x + lean, y - h)
    points = [(x + lean * (i / 8) ** 1.7, y - h * i / 8, 44 - 20 * i / 8) for i in range(9)]
    d = curve([(u - w, v) for u, v, w in points] + [(u + w, v) for u, v, w in reversed(points)])
    rings = ''.join(b.stroke(f'M{x + lean * k ** 1.7 - 50:.0f} {y - h * k:.0f}q50 18 100 0', '#6a3f2a', 4, .45) for k in (i / 17 for i in range(1, 17)))
    text = b.solid(d, '#b98250', rings, depth=1.6, width=4.5)
    fronds = ''
    for rotation, size in ((-128, .8), (128, .82), (-100, 1), (102, 1), (-66, 1.05), (70, 1.02), (-30, .9), (34, .9), (4, .75)):
        fronds += b.fern(*top, max(300, h * .4) * size, rotation, mix('#3f9f4c', '#7cc44a', b.rng.random() * .7), 17, .85)
    nuts = ''.join(b.solid(ellipse(top[0] + u, top[1] + v, 21), '#96603c', depth=.6, width=3.5) for u, v in ((-20, 20), (20, 24), (2, 36)))
    return text + fronds + nuts


def near(b, stage):
    text = b.flat(ellipse(-500, 1316, 250, 32), '#b9854c', .5, 10) + b.flat(ellipse(520, 1322, 250, 32), '#b9854c', .5, 10)
    text += (palm(b, -585, 1320, 560, 90) + palm(b, 610, 1322, 470, -70) if stage else palm(b, -560, 1320, 1010, 150) + palm(b, 620, 1322, 760, -96))
    for x, y, w in ((-600, 1334, 130), (-440, 1348, 66), (560, 1340, 118), (420, 1352, 52)):
        text += b.stone(x, y, w, '#b9a898')
    for side in (-1, 1):
        for i in range(13):
            text += b.tuft(side * (360 + i * 22), 1352 + b.between(-6, 10), b.between(50, 110), mix('#8fba4c', '#5fa04c', b.rng.random()))
    return text + move(star(b), -350, 1362, 12, 1.1, .85) + move(shell(b, '#ffb3a0'), 344, 1366, -16, 1)


def front(b):
    text = ''
    for side in (-1, 1):
        text += b.stone(side * 560, 1962, 190, '#8f8fa0')
        for i in range(26):
            x = side * b.between(250, 650)
            text += b.tuft(x, 1940, b.between(90, 260) * (.4 + abs(x) / 900), mix('#3f8a58', '#8fb84c', b.rng.random()), 5)
    return text + move(shell(b, '#ffc9d8'), -350, 1880, -20, 2.1) + move(star(b), 350, 1886, 14, 2, 1.7)


def bay():
    horizon, seed = 900, 91
    return [
        ('Sky', sky(Brush(seed), horizon), .25, 0, None),
        ('Far', far(Brush(seed + 1), horizon, False), .6, .2, 256),
        ('Middle', beach(Brush(seed + 2), horizon), .75, 1, 256),
        ('Rays', rays(Brush(seed + 3), horizon, .5), .25, .7, None),
        ('Near', move(near(Brush(seed + 4), False), 0, -175), .75, 1, 256),
        ('Front', front(Brush(seed + 5)), .75, 1.3, 256),
    ]


def stage():
    horizon, seed = 430, 191
    return [
        ('Sky', sky(Brush(seed), horizon), .25, 0, None),
        ('Far', far(Brush(seed + 1), horizon, True), .75, .2, 256),
        ('Middle', beach(Brush(seed + 2), horizon), 1, 1, 256),
        ('Rays', rays(Brush(seed + 3), horizon, .5), .25, .7, None),
        ('Near', move(near(Brush(seed + 4), True), 0, -735), 1, 1, 256),
    ]
