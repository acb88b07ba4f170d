"""Things worn on the head."""
from .pen import curve, dark, ellipse, light, line, move


def flower(pen, colour, heart='#ffc53a', petals=5, size=1):
    """A flower seen from the front, around (0, 0)."""
    petal = curve([(0, 0, 'c'), (8, -8), (6, -19), (0, -22), (-6, -19), (-8, -8)])
    return move(''.join(move(pen.solid(petal, colour, depth=.3, width=3), rotation=i * 360 / petals) for i in range(petals))
                + pen.solid(ellipse(0, 0, 6), heart, depth=.3, width=2.5), sx=size)


def oak_leaf(pen, colour):
    """An oak leaf that points up from (0, 0)."""
    d = curve([(0, 6), (10, -8), (20, -10), (15, -22), (22, -32), (13, -40), (12, -54), (0, -62), (-12, -54), (-13, -40), (-22, -32), (-15, -22), (-20, -10), (-10, -8)])
    return pen.solid(d, colour, pen.stroke('M0 6V-50M0 -12L12 -22M0 -12L-12 -22M0 -30L11 -40M0 -30L-11 -40', dark(colour, .6), 2.6, .6), depth=.4, width=3.5)


def turf(pen, c):
    """A roof of moss with flowers and a sprout."""
    a = c['accent']
    bumps = curve([(-108, 14), (-116, -8), (-100, -30), (-86, -34), (-76, -56), (-50, -62), (-36, -80), (-4, -82), (14, -90), (40, -76), (58, -60), (82, -52), (92, -30),
                   (112, -10), (106, 14), (84, 22), (66, 12), (48, 26), (24, 14), (2, 28), (-22, 14), (-46, 26), (-66, 12), (-86, 24)])
    blades = ''.join(pen.stroke(f'M{x} {y}q-2 -8 -7 -11M{x} {y}q2 -9 7 -12', light(a, .7), 3.5, .7)
                     for x, y in ((-76, -12), (-46, -38), (-20, -10), (10, -52), (34, -14), (66, -26), (86, 2), (-10, -64)))
    stem = pen.stroke('M6 -80Q2 -104 8 -122', line(a), 11) + pen.stroke('M6 -80Q2 -104 8 -122', light(a, .2), 5)
    leaf = curve([(0, 0, 'c'), (14, -14), (38, -14), (50, 2, 'c'), (30, 10)])
    sprout = move(pen.solid(leaf, light(a, .35), pen.stroke('M0 0L42 1', dark(a, .4), 2.5, .6), depth=.4, width=3.5), 8, -120, -26)
    sprout += move(pen.solid(leaf, light(a, .5), pen.stroke('M0 0L42 1', dark(a, .4), 2.5, .6), depth=.4, width=3.5), 8, -118, 24, -.9, .9)
    return (stem + sprout + pen.solid(bumps, a, blades, depth=.9) + move(flower(pen, '#fff8ec'), -62, -34, 10, .8) + move(flower(pen, '#ff9ac0'), 62, -28, 30, .72)
            + move(flower(pen, '#fff8ec'), 32, -60, 0, .6))


def waterlily(pen, c):
    """A lily on its pad, with drops around."""
    pad = pen.solid(curve([(-106, 2), (-70, -18), (0, -24), (70, -18), (106, 0), (84, 18), (40, 26), (20, 12, 'c'), (4, 28), (-60, 24)]), '#58b26a',
                    pen.stroke('M10 10L-90 4M10 10L-50 -24M10 10L30 -30M10 10L96 -2', '#2f7a52', 3.5, .6), depth=.6)
    a = c['petal']
    petal = curve([(-13, 4), (-17, -26), (0, -62, 'c'), (17, -26), (13, 4)])
    lily = ''.join(move(pen.solid(petal, tint, depth=.5, width=4), x, -10, rotation, k)
                   for x, rotation, k, tint in ((-18, -66, .86, dark(a, .12)), (22, 66, .86, dark(a, .12)), (-12, -38, 1, a), (16, 38, 1, a), (2, 0, 1.1, light(a, .3)),
                                            (-8, -18, .74, light(a, .5)), (12, 18, .74, light(a, .5))))
    return pad + lily


def goggles(pen, c):
    """A pilot's goggles on a leather strap, pushed up."""
    strap = curve([(-110, 10), (0, -8), (110, 10), (108, 30), (0, 14), (-108, 30)])
    text = pen.solid(strap, '#8a5436', depth=.5)
    for x, r in ((-32, 31), (38, 28)):
        text += pen.solid(ellipse(x, -2, r, 30), c.get('metal', '#ffc53a'), depth=.5)
        text += pen.fill(ellipse(x, -2, r - 9, 21), '#fffbe0', '#ffb43a', '#c85a2a') + pen.stroke(ellipse(x, -2, r - 9, 21), '#7a3a1e', 3.5)
        text += pen.flat(ellipse(x - pen.lit * 7, -10, 7, 5), '#ffffff', .9)
    return text


def plume(pen, c):
    """A knight's plume with a rose at its base."""
    a = c['accent']
    d = curve([(8, 10), (-10, -26), (-6, -66), (-26, -100), (-62, -112), (-104, -96), (-126, -56), (-132, -18, 'c'), (-112, -40), (-108, -18, 'c'), (-92, -48),
               (-82, -30, 'c'), (-72, -54), (-58, -40, 'c'), (-48, -52), (-38, -20), (-16, 12)])
    ribs = pen.stroke('M-4 0Q-14 -70 -62 -84Q-98 -84 -116 -50', light(a, .6), 4.5, .6)
    return pen.solid(d, a, ribs, depth=.7)


def flame(pen, c):
    """A candle's wick and flame."""
    d = curve([(0, 4), (-30, -6), (-38, -40), (-20, -74), (-10, -84), (2, -124, 'c'), (14, -86), (34, -60), (38, -32), (26, -4)])
    inner = curve([(0, -2), (-16, -10), (-18, -32), (0, -68, 'c'), (18, -32), (14, -8)])
    return (pen.glow(0, -44, 96, '#ffc53a', .55) + pen.stroke('M0 18V-14', '#5a2a28', 8) + pen.solid(d, '#ff9a2a', pen.glow(0, -20, 44, '#ffe07a', .9), depth=.5, outline='#c8451e')
            + pen.fill(inner, '#fffbe0', '#ffe88a') + pen.stroke('M0 16V-6', '#5a2a28', 6))


def scribble(pen, c):
    """Hair like a wild scribble."""
    way = ('M-84 18C-120 -40 -70 -84 -52 -44S-96 -8 -78 -54S-18 -112 -14 -58S-62 -26 -40 -74S16 -136 26 -74S-20 -30 2 -80S66 -120 70 -62S20 -20 42 -66'
           'S104 -84 100 -34S64 6 88 14')
    return pen.stroke(way, dark(c['hair'], .6), 15) + pen.stroke(way, c['hair'], 7.5)


def leaf_hat(pen, c):
    """A leaf as a rain hat."""
    a = c['accent']
    d = curve([(-100, 24, 'c'), (-84, -22), (-36, -50), (4, -62), (48, -48), (90, -16), (112, 30, 'c'), (60, 14), (0, 6), (-54, 14)])
    veins = pen.stroke('M-96 22Q0 -50 108 28M-40 -4L-52 -36M0 -14L2 -56M42 -6L58 -38', dark(a, .6), 3.5, .55)
    stalk = 'M2 -58Q0 -80 18 -92'
    return pen.stroke(stalk, line(a), 14) + pen.stroke(stalk, light(a, .2), 6) + pen.solid(d, a, veins, depth=.7)


def top_hat(pen, c):
    """A tilted top hat, much too small."""
    a = c['hat']
    tall = pen.solid(curve([(-48, 4), (-54, -50), (-62, -98, 'c'), (0, -110), (62, -98, 'c'), (54, -50), (48, 4)]), a,
                     pen.fill('M-90 -34Q0 -20 90 -34V-6Q0 8 -90 -6Z', light(c['accent'], .2), c['accent'], dark(c['accent'], .3)), depth=.7)
    brim = pen.solid(curve([(-92, -6), (-50, 0), (0, 4), (50, 0), (92, -6), (84, 14), (0, 24), (-84, 14)]), a, depth=.6)
    coronet = pen.solid(curve([(-30, -14, 'c'), (-34, -46, 'c'), (-16, -32, 'c'), (0, -54, 'c'), (16, -32, 'c'), (34, -46, 'c'), (30, -14, 'c'), (0, -8)]), c['gold'],
                        pen.flat(ellipse(0, -22, 6), '#e5505c'), depth=.4, width=3.5)
    return tall + brim + move(coronet, 14, 2)


def updo(pen, c):
    """A tower of curled, inky hair with a tiara and a small bow."""
    a = c['hair']
    tower = curve([(-92, 32), (-112, -8), (-96, -44), (-78, -56), (-84, -96), (-58, -132), (-34, -140), (-20, -172), (18, -188), (54, -172), (58, -142), (42, -128),
                   (72, -112), (82, -76), (72, -50), (98, -28), (106, 6), (92, 36), (74, 8), (30, -14), (-30, -14), (-72, 8)])
    curls = pen.stroke('M-70 -56Q-20 -86 66 -52M-52 -122Q0 -142 54 -112M40 -162A14 13 0 1 0 24 -146A22 20 0 0 0 50 -142M-88 -8A18 18 0 1 0 -70 -30', dark(a, .75), 5, .7)
    shine = pen.stroke('M-66 -78Q-40 -96 -14 -94M-72 -30Q-50 -44 -30 -44M-20 -150Q-10 -166 8 -168', light(a, .8), 6, .5)
    gold = c['gold']
    tiara = pen.solid(curve([(-66, 8, 'c'), (-74, -16, 'c'), (-44, -14, 'c'), (-32, -40, 'c'), (-14, -20, 'c'), (2, -56, 'c'), (18, -20, 'c'), (36, -40, 'c'), (48, -14, 'c'),
                             (78, -16, 'c'), (70, 8, 'c'), (0, -6)]), gold, depth=.5)
    gems = ''.join(pen.solid(ellipse(x, y, r), t, depth=.3, width=3) for x, y, r, t in ((2, -24, 8, '#ff6aa8'), (-32, -18, 5, '#bfe8fa'), (36, -18, 5, '#bfe8fa')))
    return pen.solid(tower, a, curls + shine) + move(tiara + gems, 2, -4)


def acorn_crown(pen, c):
    """An acorn cup in a wreath of oak leaves."""
    a = c.get('nut', '#a8703c')
    rows = ''.join(pen.stroke(f'M-100 {y}' + 'q9 9 18 0' * 12, dark(a, .6), 3.5, .6) for y in (-58, -40, -22, -4))
    stalk = pen.solid(curve([(-8, -70), (-4, -98), (14, -108), (18, -94), (9, -70)]), dark(a, .3), depth=.4)
    cup = pen.solid(curve([(-90, 4), (-78, -42), (0, -78), (78, -42), (90, 4), (0, 18)]), a, rows, depth=.8)
    wreath = ''.join(move(oak_leaf(pen, tint), x, y, rotation, k) for x, y, rotation, k, tint in (
        (-92, 10, -64, 1.05, '#d8862c'), (96, 8, 64, 1.05, '#d8862c'), (-64, 20, -34, .95, '#7cab3c'), (68, 20, 36, .95, '#7cab3c'), (-30, 26, -14, .85, '#e0a030'),
        (34, 26, 16, .85, '#e0a030')))
    nuts = ''.join(move(pen.solid(ellipse(0, 10, 9, 12), '#e0a04c', depth=.4, width=3) + pen.solid(curve([(-12, 4), (0, -8), (12, 4), (0, 8)]), a, depth=.3, width=3), x, y, rotation)
                   for x, y, rotation in ((-6, 16, 12), (10, 16, -14)))
    return stalk + cup + wreath + nuts


def sun(pen, c):
    """A rising sun behind the head."""
    rays = ''.join(move(pen.solid(curve([(-11, -118), (0, -118 - tall, 'c'), (11, -118)]), c['gold'], depth=.3, width=3.5), rotation=i * 20)
                   for i, tall in enumerate((46, 26) * 9))
    ring = pen.stroke(ellipse(0, 0, 112), dark(c['gold'], .8), 21) + pen.stroke(ellipse(0, 0, 112), c['gold'], 12) + pen.stroke(ellipse(0, 0, 115), '#fff3b8', 3.5, .9)
    return pen.glow(0, 0, 180, '#ffe07a', .7) + rays + ring


def monocle(pen, c):
    """A monocle on a chain, in front of the near eye."""
    g, (x, y) = c['gold'], (-50, 2)
    chain = f'M{x - 30} {y + 14}Q{x - 52} 60 {x - 40} 104'
    return (pen.stroke(chain, line(g), 6) + pen.stroke(chain, g, 3) + pen.flat(ellipse(x, y, 35, 39), '#dff4ff', .2)
            + pen.stroke(ellipse(x, y, 35, 39), line(g), 11) + pen.stroke(ellipse(x, y, 35, 39), g, 5.5))


def spectacles(pen, c):
    """Half-moon glasses, low on the nose."""
    g = c.get('gold', '#e7a52a')
    text = ''
    for d in ('M-86 14H-18Q-20 46 -52 46T-86 14Z', 'M24 14H82Q80 46 53 46T24 14Z', 'M-18 18Q3 8 24 18'):
        text += pen.flat(d, '#e8f8ff', .35) * d.endswith('Z') + pen.stroke(d, line(g), 9) + pen.stroke(d, g, 4.5)
    return text


def brows(pen, c):
    """Long, white, feathery eyebrows."""
    a = c['hair']
    one = curve([(-12, 2), (6, -16), (34, -20), (62, -6), (92, 16, 'c'), (70, 14), (76, 30, 'c'), (50, 12), (26, 4), (4, 12)])
    return move(pen.solid(one, a, depth=.4, width=3.5), 26, -38, -4, .92) + move(pen.solid(one, a, depth=.4, width=3.5), -22, -38, 4, -1, 1)


# Letters that look the same when mirrored.
LETTERS = {'A': 'M-7 9L0 -10L7 9M-4 3H4', 'O': 'M0 -10A9 10 0 1 0 .1 -10', 'T': 'M-8 -9H8M0 -9V10', 'W': 'M-10 -9L-5 9L0 -5L5 9L10 -9', 'X': 'M-7 -9L7 9M7 -9L-7 9'}


def letters(pen, c):
    """Letter tiles that float around a king's crown."""
    text = ''
    for letter, x, y, rotation, k in (('O', -104, -84, -16, 1.1), ('X', 110, -78, 14, 1.15), ('A', -156, -24, -30, .95), ('T', 160, -14, 26, .95), ('W', 56, -134, 8, .8)):
        tile = pen.solid(curve([(-20, -20), (0, -21), (20, -20), (21, 0), (20, 20), (0, 21), (-20, 20), (-21, 0)]), '#ffe9b8', pen.stroke(LETTERS[letter], '#5a2a4a', 5), depth=.5, width=4)
        text += move(pen.glow(0, 0, 36, c['iris'], .6) + tile, x, y, rotation, k)
    return text


HATS = {
    'letters': dict(draw=letters, on='hat', order=5),
    'turf': dict(draw=turf, on='hat', order=74), 'waterlily': dict(draw=waterlily, on='hat', order=74), 'goggles': dict(draw=goggles, on='hat', order=74),
    'plume': dict(draw=plume, on='hat', order=49), 'flame': dict(draw=flame, on='hat', order=74), 'scribble': dict(draw=scribble, on='hat', order=73),
    'leafhat': dict(draw=leaf_hat, on='hat', order=74), 'tophat': dict(draw=top_hat, on='hat', order=74), 'updo': dict(draw=updo, on='hat', order=73),
    'acorncrown': dict(draw=acorn_crown, on='hat', order=74), 'sun': dict(draw=sun, on='hat', order=5), 'monocle': dict(draw=monocle, on='eyes', order=70),
    'spectacles': dict(draw=spectacles, on='eyes', order=70), 'brows': dict(draw=brows, on='eyes', order=71),
}
