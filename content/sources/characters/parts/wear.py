"""Things to wear. `on` says where each is attached: hat, ear, eyes, mouth, neck, back, waist or hand."""
import math

from .clothes import CLOTHES
from .drapes import DRAPES
from .hats import HATS
from .pen import curve, dark, ellipse, light, line, move, sparkles
from .tools import TOOLS


def scarf(pen, c):
    a = c['accent']
    end = pen.solid(curve([(12, 8), (34, 6), (40, 36), (46, 62), (34, 60, 'c'), (26, 70), (12, 62), (14, 34)]),
                    a, pen.flat('M-10 38L70 32V44L-10 50Z', light(a, .7), .8), depth=.6)
    band = pen.solid(curve([(-54, -16), (0, -4), (54, -16), (60, 6), (42, 24), (0, 33), (-42, 24), (-60, 6)]), a, depth=.6)
    return end + band + pen.stroke('M-34 8Q-6 20 16 19M12 8Q30 8 46 0', dark(a, .7), 3, .6)


def kerchief(pen, c):
    """A sailor's kerchief with a shell."""
    a = c['accent']
    d = curve([(-54, -14), (0, -2), (54, -14), (58, 4), (30, 24), (16, 52, 'c'), (0, 34), (-32, 22), (-58, 4)])
    shell = pen.solid(curve([(0, -12), (14, -6), (16, 6), (0, 15), (-16, 6), (-14, -6)]), '#fff0d8',
                      pen.stroke('M0 14V-12M0 14L-10 -8M0 14L10 -8', '#e7a98c', 2.4, .8), depth=.4, width=3.5)
    return pen.solid(d, a, pen.stroke('M-62 8Q-28 28 0 40L16 58M62 8Q38 28 16 58', '#ffffff', 4, .8), depth=.6) + move(shell, 10, 22)


def leaves(pen, c):
    """A collar of leaves."""
    text = ''
    for i, (x, y, rotation) in enumerate(((-52, -4, 62), (56, -4, -62), (-34, 8, 34), (38, 8, -36), (-12, 14, 12), (16, 14, -12))):
        a = c['accent'] if i % 2 else light(c['accent'], .25)
        d = curve([(0, -10, 'c'), (18, 8), (12, 34), (0, 48, 'c'), (-12, 34), (-18, 8)])
        text += move(pen.solid(d, a, pen.stroke('M0 -6V40M0 10L9 4M0 10L-9 4M0 24L8 17M0 24L-8 17', dark(a, .6), 2.6, .6), depth=.5, width=4), x, y, rotation)
    return text + pen.solid(ellipse(3, 12, 9), c.get('gem', '#ffc53a'), depth=.4, width=3.5)


def quill(pen, c):
    """A quill behind the ear."""
    a = c.get('quill', '#fff4da')
    d = curve([(4, 10), (-14, -14), (-26, -56), (-14, -104), (4, -122, 'c'), (20, -84), (22, -62), (12, -58, 'c'), (20, -44), (18, -26),
               (8, -26, 'c'), (12, -8)])
    tip = pen.fill('M-60 -74L60 -96V-160H-60Z', c['accent'], light(c['accent'], .2))
    return move(pen.solid(d, a, tip, depth=.5, outline=dark('#b06a3c', .7)) + pen.stroke('M3 -104Q-6 -48 5 26', '#8a5a3a', 3.4), rotation=-16)


def wizard(pen, c):
    """A pointed hat with a bent tip."""
    a = c['accent']
    cone = pen.solid(curve([(-62, 2, 'c'), (-46, -44), (-24, -92), (0, -126), (36, -138), (66, -122), (72, -106), (48, -108), (40, -92),
                            (54, -44), (68, 0, 'c'), (0, 14)]), a,
                     sparkles('#ffe58a', (-18, -62, 1.2), (24, -82, .8), (28, -46, 1), (-4, -100, .6))
                     + pen.fill(curve([(-80, -10), (0, 6), (80, -12), (80, -34), (0, -16), (-80, -32)]), '#ffe58a', '#f0a62c'))
    brim = pen.solid(curve([(-112, 4), (-60, -10), (0, 0), (62, -10), (112, 0), (104, 16), (50, 24), (0, 28), (-52, 26), (-106, 20)]), a, depth=.7)
    return brim + cone


def glasses(pen, c):
    g = c.get('metal', '#e7a52a')
    rims = ''.join(pen.flat(ellipse(x, 0, rx, 38), '#dff4ff', .22) + pen.stroke(ellipse(x, 0, rx, 38), line(g), 10)
                   + pen.stroke(ellipse(x, 0, rx, 38), g, 5) for x, rx in ((-52, 36), (52, 31)))
    return pen.stroke('M-16 -6Q2 -16 21 -6', line(g), 10) + pen.stroke('M-16 -6Q2 -16 21 -6', g, 5) + rims


def toadstool(pen, c):
    """A spotted mushroom cap, worn low over the forehead."""
    a = c['accent']
    under = pen.solid(curve([(-128, 2), (0, -16), (128, 0), (92, 26), (0, 34), (-92, 26)]), '#ffe9c9',
                      ''.join(pen.stroke(f'M{x * .4} -20L{x} 34', '#dcae84', 3, .8) for x in range(-120, 121, 20)), depth=.7)
    cap = pen.solid(curve([(-138, 0), (-122, -56), (-70, -104), (0, -122), (72, -104), (124, -56), (138, 0), (92, 12), (0, 17), (-92, 12)]), a,
                    ''.join(pen.fill(ellipse(x, y, rx, ry), '#ffffff', '#fff0d2', '#eac9a2')
                            for x, y, rx, ry in ((-74, -50, 24, 20), (2, -84, 27, 18), (44, -32, 25, 19), (104, -42, 15, 19), (-24, -14, 15, 10),
                                                 (-118, -10, 13, 14), (88, -2, 12, 8))))
    return under + cap


def crown(pen, c):
    """A crown folded from written paper."""
    d = curve([(-66, 10, 'c'), (-78, -58, 'c'), (-38, -28, 'c'), (-8, -84, 'c'), (26, -30, 'c'), (70, -60, 'c'), (64, 8, 'c'), (0, 20)])
    gold = c.get('metal', '#ffc53a')
    band = pen.fill(curve([(-90, -14), (0, -2), (90, -16), (90, 30), (-90, 30)]), light(gold, .3), dark(gold, .2))
    jewels = ''.join(pen.solid(ellipse(x, y, 8.5), t, depth=.35, width=3) for x, y, t in ((-40, 1, '#4db2ea'), (0, 6, '#e5505c'), (40, 0, '#72bf3c')))
    balls = ''.join(pen.solid(ellipse(x, y, 9), gold, depth=.4, width=4) for x, y in ((-78, -60), (-8, -88), (70, -62)))
    return pen.solid(d, gold, band, depth=.7) + balls + jewels


def satchel(pen, c):
    """A small bag of books at the hip, with its strap."""
    a = c.get('leather', '#a8683a')
    strap = 'M-34 -16Q6 36 48 66'
    bag = pen.solid(curve([(-26, -18), (26, -18), (30, 18), (0, 26), (-30, 18)]), a, pen.flat('M-40 -30H40V0Q0 16 -40 0Z', dark(a, .35), .6), depth=.6)
    return (pen.stroke(strap, line(a), 13) + pen.stroke(strap, a, 6) + move(bag + pen.solid(ellipse(0, 4, 5), '#ffc53a', depth=.3, width=2.5), 54, 80, -8))


def acorn(pen, c):
    """An acorn cup as a hat."""
    a = c.get('nut', '#b5763c')
    rows = ''.join(pen.stroke(f'M-90 {y}' + ''.join(f'q9 9 18 0' for _ in range(10)), dark(a, .6), 3, .6) for y in (-40, -24, -8))
    stalk = pen.solid(curve([(-7, -46), (-4, -72), (10, -78), (12, -68), (7, -46)]), dark(a, .3), depth=.4)
    return stalk + pen.solid(curve([(-72, 4), (-62, -30), (0, -56), (62, -30), (72, 4), (0, 18)]), a, rows, depth=.7)


def pen_staff(pen, c):
    """A large dip pen, carried like a spear."""
    a = c.get('wood', '#b5763c')
    shaft = pen.solid(curve([(-8, 70), (-10, -20), (-8, -110), (8, -110), (10, -20), (8, 70)]), a, depth=.4)
    nib = pen.solid(curve([(-15, -104), (15, -104), (18, -132), (0, -182, 'c'), (-18, -132)]), '#ffd25a',
                    pen.stroke('M0 -180V-138', '#8a5212', 3.5) + pen.flat(ellipse(0, -134, 4.5), '#8a5212'), depth=.6)
    return shaft + pen.solid(curve([(-14, -100), (14, -100), (14, -112), (-14, -112)]), '#e5505c', depth=.3) + nib


def paper_boat(pen, c):
    """A hat folded from a written page."""
    paper = '#fff8e6'
    back = pen.solid(curve([(-44, -8, 'c'), (2, -82, 'c'), (48, -8, 'c')]), dark(paper, .12), depth=.5, outline=dark('#b98a5a', .6), width=4)
    words = ''.join(pen.stroke(f'M{x} {y}q4 -5 8 0t8 0t8 0t8 0', c['accent'], 2.6, .75) for x, y in ((-58, -10), (-50, 2), (16, -6), (22, 6)))
    fold = pen.solid(curve([(-84, -32, 'c'), (0, -14), (84, -32, 'c'), (58, 14, 'c'), (0, 24), (-58, 14, 'c')]), paper, words, depth=.5,
                     outline=dark('#b98a5a', .6), width=4)
    return back + pen.stroke('M2 -78V-20', dark(paper, .4), 2.6, .5) + fold


def ruff(pen, c):
    """The frilled ring of a mushroom."""
    d = 'M-50 -14' + 'Q0 2 50 -14' + 'L64 20' + ''.join(f'q-8 {13 if i % 2 else 12} -16 {3 if i < 4 else -3}' for i in range(8)) + 'Z'
    pleats = ''.join(pen.stroke(f'M{x * .72} -14L{x} 26', dark(c['belly'], .5), 3, .55) for x in range(-48, 49, 16))
    return pen.solid(d, light(c['belly'], .5), pleats, depth=.5)


def mantle(pen, c):
    """A king's ermine collar."""
    fur = pen.solid(frill(0, 6, 86, 27, 17), '#fff6e6', ''.join(
        move(pen.flat(curve([(0, -8, 'c'), (5, 4), (0, 8), (-5, 4)]), '#2a1050'), x, y, x * -.3)
        for x, y in ((-66, 4), (-44, 16), (-20, 8), (4, 20), (28, 9), (50, 17), (70, 2))), depth=.6, outline=dark('#b98a6a', .7))
    return fur + pen.solid(ellipse(2, 24, 14), c.get('metal', '#ffc53a'), pen.flat(ellipse(2, 24, 7), '#4db2ea'), depth=.5, width=4)


def cloak(pen, c):
    """A long cloak behind the body."""
    d = curve([(-50, -10), (50, -10), (104, 26), (128, 84), (146, 138), (110, 128), (70, 140), (0, 130), (-70, 140), (-110, 128), (-146, 138), (-128, 84), (-104, 26)])
    folds = pen.stroke('M-84 40Q-112 90 -112 130M-62 40Q-84 90 -78 134M84 40Q112 90 112 130M62 40Q84 90 78 134', dark(c['accent'], .6), 4, .5)
    return pen.solid(d, c['accent'], folds, depth=.9)


def frill(cx, cy, rx, ry, bumps):
    """An oval with a scalloped edge."""
    points = [(cx + rx * math.cos(i * 2 * math.pi / bumps), cy + ry * math.sin(i * 2 * math.pi / bumps)) for i in range(bumps)]
    d = 'M%.1f %.1f' % points[0]
    for i in range(bumps):
        (x, y), (u, v) = points[i], points[(i + 1) % bumps]
        r = math.hypot(u - x, v - y) * .58
        d += 'A%.1f %.1f 0 0 1 %.1f %.1f' % (r, r, u, v)
    return d + 'Z'


def spikes(pen, c):
    """Thorns along a beetle's back."""
    return ''.join(move(pen.solid(curve([(-14, 14), (-7, -8), (-4, -34, 'c'), (8, -10), (14, 14)]), c['horn'], depth=.45), x, y, rotation, k)
                   for x, y, rotation, k in ((-14, -118, 2, .95), (-56, -116, -20, 1.1), (-94, -92, -50, 1.1), (-106, -50, -82, .95), (-92, -12, -112, .75)))


WEAR = {
    'scarf': dict(draw=scarf, on='neck', order=45), 'kerchief': dict(draw=kerchief, on='neck', order=45),
    'leaves': dict(draw=leaves, on='neck', order=45), 'satchel': dict(draw=satchel, on='neck', order=35),
    'quill': dict(draw=quill, on='ear', order=72), 'wizard': dict(draw=wizard, on='hat', order=74), 'toadstool': dict(draw=toadstool, on='hat', order=74),
    'crown': dict(draw=crown, on='hat', order=74), 'acorn': dict(draw=acorn, on='hat', order=74), 'glasses': dict(draw=glasses, on='eyes', order=70),
    'paperboat': dict(draw=paper_boat, on='hat', order=74), 'ruff': dict(draw=ruff, on='neck', order=45),
    'mantle': dict(draw=mantle, on='neck', order=45), 'cloak': dict(draw=cloak, on='neck', order=8), 'spikes': dict(draw=spikes, on='back', order=28),
    'penstaff': dict(draw=pen_staff, on='hand', order=39), **HATS, **TOOLS, **DRAPES, **CLOTHES,
}
