"""The layers that cover a stage while a boss is there: dusk, a ring of ink clouds, and embers."""
from forest import L, R
from nature import Brush, mix


def dusk(b):
    """Darkness at the top and the sides. The ground where the fighters stand stays bright."""
    text = b.fill(f'M{L} 0H{R}V840H{L}Z', (0, '#24104a', .86), (.42, '#4a1a5a', .6), (.62, '#7a2a4a', .34), (.82, '#3a1440', .12), (1, '#2a1040', .4), x1=.5, x2=.5)
    for side in (-1, 1):
        text += b.glow(side * 640, 420, 430, '#1a0c38', .6)
    return text + b.glow(0, 470, 420, '#ff8a4a', .3)


def embers(b):
    text = ''
    for i in range(44):   # ink clouds at the top
        x = b.between(L, R)
        y = 10 + abs(x) * .16 * b.between(.3, 1)
        text += b.flat(b.puff(x, y, b.between(70, 130), b.between(34, 62), 9), mix('#2a1450', '#57307e', b.rng.random()), .55)
    for _ in range(90):
        x, y = b.between(L, R), 90 + 700 * b.rng.random()
        r, tone = b.between(1.6, 4.6), b.rng.choice(['#ffd27a', '#ff9a4a', '#ff6a5a'])
        text += b.glow(x, y, r * 5, tone, .55) + b.flat(f'M{x:.0f} {y - r * 1.5:.1f}L{x + r * .8:.1f} {y:.1f}L{x:.0f} {y + r * 1.5:.1f}L{x - r * .8:.1f} {y:.1f}Z', '#fff0c0', .95)
    return text


def boss():
    return [('Dusk', dusk(Brush(7)), .25, 0, None), ('Embers', embers(Brush(8)), .75, .7, 256)]
