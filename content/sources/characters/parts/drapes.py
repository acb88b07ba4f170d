"""Things worn around the neck, on the back and around the waist."""
import math

from .hats import flower, oak_leaf
from .pen import BOLT, curve, dark, ellipse, light, line, move, sparkles


def moss(pen, c):
    """A collar of moss and small flowers."""
    a = c['accent']
    d = curve([(-62, -10), (0, 2), (62, -10), (74, 8), (60, 28), (44, 22), (34, 42), (14, 34), (0, 50), (-14, 34), (-36, 42), (-44, 22), (-62, 28), (-74, 8)])
    blades = ''.join(pen.stroke(f'M{x} {y}q-2 -7 -6 -9M{x} {y}q2 -8 6 -10', light(a, .7), 3, .7) for x, y in ((-46, 10), (-16, 22), (14, 16), (44, 12)))
    return pen.solid(d, a, blades, depth=.6) + move(flower(pen, '#fff8ec'), -30, 20, 0, .6) + move(flower(pen, '#ff9ac0'), 30, 22, 20, .6)


def mane(pen, c):
    """A thick ruff of fur, longest in front."""
    a = c.get('mane', c['belly'])
    d = curve([(-76, -34), (0, -10), (80, -34), (98, -6), (78, 4, 'c'), (86, 28), (60, 26, 'c'), (56, 56), (34, 46, 'c'), (20, 84, 'c'), (4, 54, 'c'), (-12, 66, 'c'),
               (-22, 44, 'c'), (-48, 54), (-52, 26, 'c'), (-80, 30), (-72, 4, 'c'), (-96, -4)])
    return pen.solid(d, a, pen.stroke('M-40 4Q-38 20 -32 32M4 10Q8 34 18 60M44 4Q46 20 44 34', dark(a, .5), 4, .45), depth=.7)


def tresses(pen, c):
    """Long hair that flows like water, behind the body."""
    a = c['mane']
    d = curve([(-40, -140), (40, -140), (96, -96), (112, -36), (104, 20), (134, 66), (122, 104, 'c'), (96, 84), (84, 112, 'c'), (58, 70), (0, 60), (-60, 72), (-90, 116, 'c'),
               (-100, 86), (-130, 104, 'c'), (-138, 62), (-108, 18), (-116, -36), (-96, -96)])
    waves = pen.stroke('M-92 -60Q-110 10 -116 70M-72 0Q-84 44 -92 90M92 -60Q106 10 112 70M72 0Q80 44 86 88', light(a, .8), 5, .6)
    return pen.solid(d, a, waves)


def thundercloud(pen, c):
    """A collar of dark clouds with lightning."""
    places = ((-92, -4, 28), (94, -4, 28), (-66, 18, 30), (68, 18, 30), (-34, 32, 31), (36, 32, 31), (0, 40, 32), (-48, 0, 34), (50, 0, 34), (0, 12, 38))
    a = c['cloud']
    whole = ''.join(f'<path d="{ellipse(x, y, r + 4.5)}" fill="{line(a)}"/>' for x, y, r in places)
    whole += ''.join(pen.fill(ellipse(x, y, r), light(a, .45), a, dark(a, .35), cx=.36, cy=.3, r=.75) for x, y, r in places)
    for x, y, rotation, k in ((-40, 64, 12, 1), (46, 62, -10, 1)):
        whole += move(pen.stroke(BOLT, dark(c['horn'], .75), 9) + pen.flat(BOLT, c['horn']), x, y, rotation, k)
    return whole


def star_cape(pen, c):
    """A short cape with a night sky and a bright lining."""
    a = c['accent']
    d = curve([(-46, -14), (46, -14), (88, 24), (108, 78), (116, 108, 'c'), (84, 96), (52, 110, 'c'), (0, 94), (-52, 110, 'c'), (-84, 96), (-116, 108, 'c'), (-108, 78), (-88, 24)])
    return pen.solid(d, a, sparkles(c['star'], (-88, 62, 1), (-74, 90, .6), (90, 60, 1), (76, 88, .7), (-64, 36, .6), (66, 32, .6)) + pen.stroke(d, c['star'], 9, .9), depth=.8)


def star_clasp(pen, c):
    """The star that holds the cape together."""
    band = pen.solid(curve([(-58, -18), (0, -4), (58, -18), (64, 0), (0, 22), (-64, 0)]), c['accent'], depth=.5)
    points = [(22 * (1 if i % 2 else 2.1) * .55 * math.sin(i * math.pi / 5), -22 * (1 if i % 2 else 2.1) * .55 * math.cos(i * math.pi / 5), 'c') for i in range(10)]
    return band + move(pen.glow(0, 0, 44, c['star'], .6) + pen.solid(curve(points), c['star'], depth=.4, width=4), 4, 12)


def flyer_scarf(pen, c):
    """A pilot's scarf whose ends blow backwards."""
    a = c['accent']
    ends = ''.join(move(pen.solid(curve([(0, -10), (-44, -22), (-84, -8), (-128, -22, 'c'), (-118, 0), (-126, 20, 'c'), (-84, 12), (-44, 6), (0, 12)]), tint,
                                      pen.stroke('M-104 -30V30M-92 -30V30', light(a, .8), 5, .7), depth=.5), -44, 4, rotation) for tint, rotation in ((dark(a, .25), -16), (a, 14)))
    band = pen.solid(curve([(-62, -18), (0, -4), (62, -18), (68, 6), (46, 26), (0, 34), (-46, 26), (-68, 6)]), a, pen.stroke('M-40 8Q-6 22 20 18', dark(a, .7), 3.5, .6), depth=.6)
    return ends + band


def saucer(pen, c):
    """The dish of a brass candlestick, with its ring."""
    g = c['metal']
    ring = ellipse(-108, 14, 21, 19)
    dish = pen.solid(curve([(-104, -4), (0, -18), (104, -4), (94, 22), (56, 34), (0, 38), (-56, 34), (-94, 22)]), g,
                     pen.fill(ellipse(0, -2, 90, 12), dark(g, .5), dark(g, .1)) + pen.stroke('M-100 8Q0 34 100 8', light(g, .7), 4, .6), depth=.7)
    return pen.stroke(ring, line(g), 17) + pen.stroke(ring, g, 8) + dish


def wax_drips(pen, c):
    """Runs of wax where a candle's head meets its body."""
    d = curve([(-62, -14), (0, -4), (62, -14), (70, 4), (64, 34), (54, 36), (48, 12), (30, 14), (26, 48), (14, 50), (8, 18), (-16, 16), (-22, 30), (-32, 30), (-38, 12), (-48, 14),
               (-54, 44), (-66, 42), (-70, 4)])
    return pen.solid(d, light(c['coat'], .45), depth=.5)


def paper_collar(pen, c):
    """A collar torn from a page of homework."""
    points = [(-70, -12, 'c'), (0, 0), (72, -12, 'c'), (88, 12, 'c'), (66, 16, 'c'), (62, 42, 'c'), (36, 28, 'c'), (18, 54, 'c'), (0, 32, 'c'), (-26, 50, 'c'), (-36, 26, 'c'), (-66, 38, 'c'),
              (-66, 14, 'c'), (-88, 8, 'c')]
    ruled = ''.join(pen.stroke(f'M-90 {y}Q0 {y + 14} 90 {y}', '#7ab0e0', 3, .7) for y in (-2, 12, 26))
    return pen.solid(curve(points), '#fffaf0', ruled, depth=.4, outline='#8a6a5a')


def petal_skirt(pen, c):
    """A skirt like a flower turned upside down."""
    a = c['petal']
    petal = curve([(-16, -6), (-25, 28), (-14, 56), (0, 64), (14, 56), (25, 28), (16, -6)])
    text = ''.join(move(pen.solid(petal, tint, pen.stroke('M0 0V44', light(a, .8), 4, .5), depth=.5), x, y, rotation)
                   for x, y, rotation, tint in ((-40, -4, 34, dark(a, .14)), (40, -4, -34, dark(a, .14)), (-22, 0, 17, a), (22, 0, -17, a), (0, 2, 0, light(a, .25))))
    return text + pen.solid(curve([(-50, -14), (0, -4), (50, -14), (52, 2), (0, 12), (-52, 2)]), c['accent'], depth=.4)


def drum(pen, c):
    """A drum worn in front of the belly."""
    a = c['accent']
    d = curve([(-50, -26, 'c'), (50, -26, 'c'), (54, 4), (50, 34, 'c'), (0, 46), (-50, 34, 'c'), (-54, 4)])
    cords = pen.stroke('M-50 -12L-34 34L-16 -8L2 42L20 -8L36 34L52 -12', '#fff4da', 4.5)
    return (pen.solid(d, a, cords + pen.flat('M-60 26Q0 46 60 26V60H-60Z', c['gold']), depth=.6) + pen.solid(ellipse(0, -26, 52, 17), '#fff4da', depth=.5)
            + move(pen.flat(BOLT, c['mark']), 0, -26, 0, .5))


def leaf_cloak(pen, c):
    """A long cloak of oak leaves in many colours."""
    d = curve([(-54, -14), (54, -14), (104, 22), (128, 84), (134, 132), (0, 140), (-134, 132), (-128, 84), (-104, 22)])
    text = pen.solid(d, '#8a5a2c', depth=.9)
    tints = ('#7cab3c', '#e0a030', '#d8762c', '#a8b83c')
    for row, (y, half, count) in enumerate(((128, 116, 8), (88, 108, 7), (48, 88, 6), (12, 58, 4))):
        for i in range(count):
            x = -half + 2 * half * i / (count - 1)
            text += move(oak_leaf(pen, tints[(i * 3 + row) % 4]), x, y - 24, 180 - x * .16, .98)
    return text


def white_beard(pen, c):
    """A long, wavy beard."""
    a = c['hair']
    d = curve([(-60, -30), (-24, -14), (4, -22), (32, -14), (66, -30), (70, 8), (54, 44), (36, 66), (30, 100), (6, 126, 'c'), (-2, 98), (-22, 74), (-44, 48), (-66, 10)])
    return pen.solid(d, a, pen.stroke('M-36 4Q-30 44 -4 84M6 0Q10 44 10 100M42 4Q42 36 24 62', dark(a, .5), 4, .45), depth=.7)


def pearls(pen, c):
    """Two strings of pearls."""
    text = ''
    for sag, half, count in ((34, 50, 11), (14, 42, 9)):
        for i in range(count):
            t = -1 + 2 * i / (count - 1)
            text += pen.solid(ellipse(half * t, sag * (1 - t * t) - 8, 6.5), '#fff6f0', depth=.3, width=3, outline='#8a5a7a')
    return text


def feather_cape(pen, c):
    """Two rows of shoulder feathers."""
    text = ''
    for y, half, count, k in ((26, 74, 8, 1), (4, 60, 7, .85)):
        for i in range(count):
            x = -half + 2 * half * i / (count - 1)
            feather = curve([(-13, -8), (-14, 16), (0, 36, 'c'), (14, 16), (13, -8)])
            text += move(pen.solid(feather, c['horn'] if i % 2 else c['accent'], depth=.4, width=4), x, y - abs(x) * .34, -x * .5, k)
    return text + pen.solid(ellipse(3, 16, 15), c['gold'], pen.flat(ellipse(3, 16, 7), '#e5505c'), depth=.4, width=4)


def lace(pen, c):
    """A tall collar of stiff lace, spread behind the head."""
    points = [(150 * math.sin(t / 10), 8 - 128 * math.cos(t / 10)) for t in range(-16, 17, 4)]
    d = 'M-20 22L%.1f %.1f' % points[0] + ''.join('A24 24 0 0 1 %.1f %.1f' % p for p in points[1:]) + 'L20 22Z'
    a = c['accent']
    inner = pen.stroke(''.join('M0 10L%.1f %.1f' % p for p in points), dark(a, .4), 3.5, .6)
    inner += pen.stroke(ellipse(0, 8, 112, 92), '#ffffff', 6, .8) + ''.join(pen.flat(ellipse(x * .93, 8 + (y - 8) * .93, 7), c['coat'], .8) for x, y in points)
    return pen.solid(d, light(a, .7), inner, depth=.7, outline=dark(a, .9))


DRAPES = {
    'moss': dict(draw=moss, on='neck', order=45), 'mane': dict(draw=mane, on='neck', order=45), 'tresses': dict(draw=tresses, on='neck', order=9),
    'thundercloud': dict(draw=thundercloud, on='neck', order=45), 'starcape': dict(draw=star_cape, on='neck', order=11), 'starclasp': dict(draw=star_clasp, on='neck', order=45),
    'flyerscarf': dict(draw=flyer_scarf, on='neck', order=45), 'saucer': dict(draw=saucer, on='waist', order=33), 'waxdrips': dict(draw=wax_drips, on='neck', order=45),
    'papercollar': dict(draw=paper_collar, on='neck', order=45), 'petalskirt': dict(draw=petal_skirt, on='waist', order=32), 'drum': dict(draw=drum, on='waist', order=36),
    'leafcloak': dict(draw=leaf_cloak, on='neck', order=8), 'whitebeard': dict(draw=white_beard, on='mouth', order=65),
    'pearls': dict(draw=pearls, on='neck', order=45), 'feathercape': dict(draw=feather_cape, on='neck', order=45), 'lace': dict(draw=lace, on='neck', order=11),
}
