"""A mountain meadow under snowy peaks, early in the morning."""
from forest import L, R, front, path, rays
from nature import Brush, curve, ellipse, light, mix, move


def sky(b, horizon):
    text = b.fill(f'M{L} 0H{R}V1920H{L}Z', (0, '#5b95dc', 1), (horizon / 1920 * .5, '#a8d2f0', 1), (horizon / 1920 * .85, '#ffe3cf', 1), (1, '#ffd0b8', 1), x1=.5, x2=.5)
    text += b.glow(-260, 330, 700, '#fff2cf', .85) + b.glow(-260, 330, 170, '#fffdf2', .95)
    for x, y, s in ((300, 210, 1.3), (-470, 560, 1), (520, 470, 1), (60, 90, .8)):
        for i in range(5):
            d = b.puff(x + (i - 2) * 52 * s, y - (2 - abs(i - 2)) * 15 * s, 62 * s, 30 * s, 8)
            text += b.fill(d, (0, '#ffffff', .9), (1, '#ffe6dc', .15), x1=.4, x2=.6)
    return text


def peak(b, x, y, w, h, rock, snow='#fbfdff'):
    """A snowy mountain, bright on the left side and dark on the right."""
    left = [(x - w, y), (x - w * .62, y - h * .36), (x - w * .5, y - h * .42), (x - w * .2, y - h * .82), (x - w * .12, y - h * .85)]
    right = [(x + w * .16, y - h * .78), (x + w * .3, y - h * .62), (x + w * .42, y - h * .56), (x + w * .7, y - h * .24), (x + w, y)]
    top = (x, y - h)
    ridge = [(x + w * .06, y - h * .84), (x - w * .05, y - h * .66), (x + w * .1, y - h * .45), (x - w * .04, y - h * .22), (x + w * .12, y)]

    def poly(points):
        return 'M' + 'L'.join(f'{u:.0f} {v:.0f}' for u, v in points) + 'Z'

    whole = poly([*left, top, *right])
    cap, n = [], 9
    for i in range(n):
        cap.append((x - w * .62 + i * w * 1.24 / (n - 1), y - h * (.62 if i % 2 else .46) + b.between(-.05, .05) * h))
    white = poly([(x - w, y - h * 1.1), (x + w, y - h * 1.1), *reversed(cap)])
    shade = poly([top, *right, *reversed(ridge)])
    inner = b.fill(whole, light(rock, .5), rock, light(rock, .4), x1=.4, x2=.6) + b.flat(white, snow)
    inner += b.flat(shade, '#5a78b8', .34)
    for _ in range(7):
        u, k = b.between(-.6, .6), b.between(.1, .42)
        inner += b.flat(poly([(x + u * w, y - h * k), (x + u * w + 30, y - h * k + 46), (x + u * w - 16, y - h * k + 60)]), light(rock, .7), .4)
    return f'<g stroke-linejoin="round">{b.clip(whole, inner)}</g>'


def far(b, horizon):
    text = peak(b, -480, horizon + 10, 260, 270, '#9db4d8') + peak(b, 500, horizon + 10, 280, 320, '#9db4d8')
    text += peak(b, 210, horizon + 20, 250, 270, '#8fa8d0') + peak(b, -130, horizon + 20, 300, 390, '#8ba3cc')
    haze = b.fill(f'M{L} {horizon - 260}H{R}V{horizon + 120}H{L}Z', (0, '#ffe9d6', 0), (.75, '#ffeedd', .8), (1, '#ffeedd', .8), x1=.5, x2=.5)
    text += haze
    for i in range(70):
        x = b.between(L, R)
        y = horizon + 26 - abs(x) * .07 + b.between(-14, 26)
        text += b.pine(x, y, b.between(60, 105), mix('#8fc0a8', '#a9d0a0', b.rng.random()))
    return text


def fall(b, x, top, low):
    """A waterfall that flows into the meadow's stream."""
    d = curve([(x - 17, top, 'c'), (x + 17, top, 'c'), (x + 24, (top + low) / 2), (x + 34, low, 'c'), (x - 34, low, 'c'), (x - 22, (top + low) / 2)])
    lines = ''.join(b.stroke(f'M{x + k * .6} {top}Q{x + k * .8} {(top + low) / 2} {x + k} {low}', '#ffffff', 4, .7) for k in (-20, -8, 6, 20))
    foam = ''.join(b.flat(b.puff(x + k, low, 22, 12, 7), '#ffffff', .75) for k in (-32, -8, 14, 36))
    return b.fill(d, '#dff4ff', '#8fd0f2', '#c8ecfb') + lines + foam


def meadow(b, horizon):
    text = ''
    cliff = [(206, horizon + 60), (222, horizon - 40), (250, horizon - 95), (330, horizon - 118), (520, horizon - 140), (760, horizon - 155), (760, horizon + 80, 'c'), (206, horizon + 80, 'c')]
    text += b.solid(curve(cliff), '#a3a5b8', b.fill(f'M200 {horizon - 200}H800V{horizon - 90}H200Z', (0, '#9ed060', 1), (.8, '#84bf55', 1), (1, '#84bf55', .2), x1=.5, x2=.5), depth=2, width=3)
    text += fall(b, 318, horizon - 114, horizon + 44)
    for x, h in ((-620, 420), (-540, 330), (-450, 380), (-365, 270), (-290, 200), (560, 300), (640, 380), (440, 200), (490, 250)):
        up = 130 if x > 400 else 0
        text += b.pine(x, horizon + 34 - up, h * .7, mix('#3f9a68', '#6cb45a', b.rng.random()))
    ground = curve([(L - 60, horizon + 20), (-330, horizon + 22), (0, horizon + 10), (330, horizon + 30), (R + 60, horizon + 40), (R + 60, 1990, 'c'), (L - 60, 1990, 'c')])
    text += b.fill(ground, (0, '#e6ec8e', 1), (.12, '#b4dc6c', 1), (.45, '#7cc25c', 1), (1, '#479a58', 1), x1=.45, x2=.55)
    text += move(b.glow(0, 0, 560, '#fff6c0', .6), 0, horizon + 235, 0, 1, .3)
    for _ in range(50):
        k = b.between(0, 1) ** 1.4
        text += b.flat(ellipse(b.between(L, R), horizon + 60 + k * 980, 60 + 190 * k, 5 + 17 * k), b.rng.choice(['#f0f6a0', '#2f8a58']), .13)
    for k in sorted(b.between(0, 1) ** 1.5 for _ in range(300)):
        y, x = horizon + 44 + k * (1880 - horizon), b.between(L, R)
        if horizon + 130 < y < horizon + 340 and abs(x) < 430 and b.rng.random() < .75:
            continue
        h = 14 + 42 * k
        if b.rng.random() < .06:
            text += b.stone(x, y, 10 + 36 * k, '#b4b4c2')
            continue
        text += b.tuft(x, y, h, mix('#a9dc6c', '#43a05a', min(1, k * 1.3) * b.between(.6, 1)))
        if b.rng.random() < .36:
            text += b.flower(x + h * .5, y - h * .7, 5 + 12 * k, b.rng.choice(['#ffffff', '#8fb4ff', '#b79bff', '#ffd0ea', '#6f9cf4']), h * .7)
    return text


def near(b):
    """Rocks and old firs on both sides."""
    text, rock = '', '#a9a6bc'
    for side in (-1, 1):
        text += b.flat(ellipse(side * 540, 1320, 260, 34), '#226a4c', .5, 10)
        for x, h, tone in ((640, 700, '#2f8a5c'), (500, 520, '#3b9a5e')):
            text += b.fir(side * x, 1316, h * (1 if side < 0 else .8), tone)
        for x, y, w in ((600, 1330, 150), (448, 1346, 78), (350, 1352, 36)):
            text += b.stone(side * x, y, w, rock)
        text += b.ferns(side * 520, 1356, 110, '#4fa85a')
        for i in range(7):
            text += b.flower(side * (330 + i * 40) + b.between(-10, 10), 1322 + b.between(0, 34), 15, b.rng.choice(['#8fb4ff', '#b79bff', '#ffffff']), 30)
    return text


def stage():
    horizon, seed = 430, 71
    return [
        ('Sky', sky(Brush(seed), horizon), .25, 0, None),
        ('Far', far(Brush(seed + 1), horizon), .75, .2, 256),
        ('Middle', meadow(Brush(seed + 2), horizon), 1, 1, 256),
        ('Rays', rays(Brush(seed + 3), horizon, .55), .25, .7, None),
        ('Near', move(near(Brush(seed + 4)), 0, -735), 1, 1, 256),
    ]


def climb():
    """The full landscape, with a path up to the peaks."""
    horizon, seed = 860, 171
    ground = Brush(seed + 2)
    return [
        ('Sky', sky(Brush(seed), horizon), .25, 0, None),
        ('Far', move(far(Brush(seed + 1), 0), 0, horizon, 0, 1.5), .5, .2, 256),
        ('Middle', meadow(ground, horizon) + path(ground, horizon + 10), .75, .5, 256),
        ('Rays', rays(Brush(seed + 3), horizon, .7), .25, .7, None),
        ('Near', move(near(Brush(seed + 4)), 0, 60), .75, .8, 256),
        ('Front', front(Brush(seed + 5)), .75, 1.3, 256),
    ]
