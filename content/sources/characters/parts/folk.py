"""Heads of imps, goblins, knights and the ink court. The pivot is the neck; the face looks a little to the right."""
from .pen import curve, dark, ellipse, light

BLUSH = '#ff7f6e'


def blush(pen, near=(-72, -28), far=(90, -30), opacity=.5, colour=BLUSH):
    return pen.glow(*near, 27, colour, opacity) + pen.glow(*far, 22, colour, opacity)


def helmet(pen, c):
    """A knight's helmet with an open visor; inside only the eyes are visible."""
    d = curve([(0, -162), (62, -148), (102, -106), (108, -58), (92, -14), (50, 14), (22, 26), (-10, 18), (-58, 8), (-96, -16), (-110, -58), (-104, -106),
               (-64, -148)])
    steel = c['steel']
    gap = curve([(-92, -94), (-30, -104), (22, -92), (60, -102), (96, -92), (98, -62), (84, -44), (40, -44), (22, -34), (0, -44), (-70, -42), (-94, -58)])
    text = pen.flat(gap, dark(steel, .4)) + pen.stroke(gap, light(steel, .7), 7, .8) + pen.clip(gap, pen.fill(gap, '#1d1626', '#3a2440'))
    text += pen.stroke('M20 -170V-100M22 -32V30', dark(steel, .7), 5, .6) + pen.stroke('M26 -164V-102', light(steel, .8), 3, .6)
    rivets = ''.join(pen.fill(ellipse(x, y, 5), light(c['gold'], .5), c['gold'], dark(c['gold'], .5)) for x, y in ((-88, -116), (-52, -126), (66, -124), (90, -114)))
    return pen.solid(d, steel, text + rivets)


def wax(pen, c):
    """The top of a candle with melted wax."""
    d = curve([(-62, -122), (0, -130), (64, -122), (88, -102), (86, -60), (92, -18), (74, 8), (0, 16), (-74, 8), (-92, -18), (-86, -60), (-90, -102)])
    runs = curve([(-120, -150), (120, -150), (120, -40), (84, -34), (78, -64), (72, -98), (50, -106), (30, -104), (16, -98), (0, -106), (-34, -108),
                  (-50, -98), (-58, -96), (-70, -98), (-76, -60), (-80, -22), (-90, -16), (-120, -60)])
    pool = pen.fill(runs, light(c['coat'], .9), light(c['coat'], .6)) + pen.stroke(runs, dark(c['coat'], .4), 3, .35)
    pool += pen.fill(ellipse(2, -116, 62, 10), light(c['accent'], .6), light(c['accent'], .2), opacity=.8)
    return pen.solid(d, c['coat'], blush(pen, (-60, -30), (80, -32), .55) + pool)


def hood(pen, c):
    """A pointed hood with a dark inside."""
    d = curve([(-62, -192, 'c'), (10, -168), (72, -140), (108, -90), (112, -40), (88, 2), (30, 22), (-30, 22), (-92, 2), (-116, -40), (-112, -92), (-92, -136),
               (-84, -160)])
    opening = curve([(14, -134), (66, -116), (92, -74), (86, -30), (56, -4), (14, 4), (-32, -4), (-64, -30), (-72, -74), (-40, -116)])
    face = pen.fill(opening, '#1f1420', '#341a22', '#6a2a1e', x1=.5, x2=.5) + pen.glow(16, 6, 70, c['iris'], .5)
    folds = pen.stroke('M-66 -176Q-96 -110 -92 -20M-40 -170Q20 -160 60 -134', dark(c['coat'], .7), 4, .5)
    return pen.solid(d, c['coat'], folds + pen.stroke(opening, c['accent'], 22) + pen.stroke(opening, dark(c['accent'], .6), 3, .8) + pen.clip(opening, face))


def goblin(pen, c):
    """Broad brow, pointed chin, a long nose."""
    d = curve([(0, -136), (62, -130), (104, -94), (108, -56), (76, -22), (46, 8), (24, 22), (0, 14), (-60, -10), (-102, -50), (-104, -94), (-62, -130)])
    nose = pen.solid(curve([(16, -66), (34, -68), (48, -50), (62, -36), (54, -24), (34, -26), (16, -34)]), light(c['coat'], .12), depth=.5, width=3.5,
                     fade=(22, -62, 18))
    return pen.solid(d, c['coat'], blush(pen, (-64, -36), (86, -40), .6, '#ff7a9a')) + nose


def drop(pen, c):
    """A drop of dew, transparent at the top."""
    d = curve([(-14, -204, 'c'), (16, -160), (72, -118), (106, -66), (98, -18), (56, 8), (0, 14), (-56, 8), (-102, -18), (-108, -66), (-70, -122), (-30, -160)])
    s = pen.lit
    inner = (pen.fill(ellipse(6, -36, 96, 62), light(c['coat'], .5), light(c['coat'], .25), opacity=.6) + blush(pen, (-66, -30), (86, -32), .55, '#ff86b4')
             + pen.flat(curve([(-s * 34, -142), (-s * 20, -150), (-s * 50, -112), (-s * 78, -88), (-s * 74, -104)]), '#ffffff', .85)
             + pen.flat(ellipse(-s * 86, -72, 5, 7), '#ffffff', .8) + pen.flat(ellipse(s * 40, -126, 8), '#ffffff', .35) + pen.flat(ellipse(s * 58, -112, 4), '#ffffff', .4))
    return pen.solid(d, c['coat'], inner, shade=.45)


def octopus(pen, c):
    """A high, wise brow."""
    d = curve([(0, -212), (78, -194), (118, -144), (112, -92), (92, -58), (100, -18), (62, 8), (0, 14), (-62, 8), (-102, -18), (-94, -58), (-116, -92),
               (-122, -144), (-80, -194)])
    spots = ''.join(pen.flat(ellipse(x, y, r, r * .8), light(c['coat'], .45), .6)
                    for x, y, r in ((-62, -160, 13), (-30, -184, 8), (-86, -128, 8), (70, -166, 11), (88, -138, 7), (44, -190, 6)))
    lines = pen.stroke('M-34 -134Q10 -146 58 -134M-20 -150Q12 -158 44 -150', dark(c['coat'], .6), 4, .45)
    return pen.solid(d, c['coat'], spots + lines + blush(pen, (-70, -26), (88, -28), .55, '#ff86b4'))


def lady(pen, c):
    """A pale, heart-shaped mask on a dark drop of ink."""
    d = curve([(0, -156), (60, -144), (94, -100), (96, -56), (70, -14), (30, 12), (4, 18), (-24, 10), (-70, -14), (-96, -56), (-94, -100), (-60, -144)])
    face = curve([(22, -122, 'c'), (58, -138), (90, -104), (86, -56), (60, -16), (18, 10), (-26, -8), (-66, -30), (-84, -64), (-80, -108), (-34, -136)])
    inner = pen.fill(face, light(c['face'], .5), c['face'], dark(c['face'], .22)) + blush(pen, (-62, -34), (76, -36), .7, '#ff6aa8')
    return pen.solid(d, c['coat'], inner) + pen.flat(ellipse(66, -22, 4.5), dark(c['coat'], .6))


def duke(pen, c):
    """Small brow, mighty jowls."""
    d = curve([(0, -142), (50, -134), (76, -104), (90, -68), (124, -40), (122, 0), (66, 20), (0, 22), (-66, 20), (-124, 0), (-126, -40), (-92, -68), (-78, -104),
               (-50, -134)])
    s = pen.lit
    inner = (pen.flat(ellipse(0, 6, 104, 26), light(c['coat'], .5), .3, blur=7) + blush(pen, (-86, -26), (98, -28), .6, '#ff8a7a')
             + pen.stroke(f'M{-s * 66} -104Q{-s * 78} -84 {-s * 86} -70', '#ffffff', 7, .5) + pen.flat(ellipse(-s * 100, -50, 4.5), '#ffffff', .5))
    nose = pen.solid(ellipse(30, -50, 20, 16), light(c['coat'], .2), depth=.5, width=3.5)
    return pen.solid(d, c['coat'], inner) + nose


FOLK = {
    'helmet': dict(draw=helmet, eyes=(20, -68), mouth=(24, -18), ears=(-90, 88, -80), horns=(0, -140), hat=(0, -146)),
    'wax': dict(draw=wax, eyes=(20, -58), mouth=(24, -20), ears=(-86, 84, -70), horns=(0, -120), hat=(2, -120)),
    'hood': dict(draw=hood, eyes=(14, -72), mouth=(16, -32), ears=(-90, 88, -100), horns=(0, -150), hat=(0, -150)),
    'goblin': dict(draw=goblin, eyes=(18, -76), mouth=(26, -12), ears=(-92, 94, -76), horns=(0, -124), hat=(0, -120)),
    'drop': dict(draw=drop, eyes=(20, -62), mouth=(24, -24), ears=(-96, 94, -72), horns=(0, -150), hat=(-6, -176)),
    'octopus': dict(draw=octopus, eyes=(18, -76), mouth=(24, -30), ears=(-96, 94, -120), horns=(0, -196), hat=(0, -192)),
    'lady': dict(draw=lady, eyes=(16, -72), mouth=(20, -26), ears=(-88, 88, -60), horns=(0, -140), hat=(0, -130)),
    'duke': dict(draw=duke, eyes=(22, -84), mouth=(28, -18), ears=(-100, 100, -50), horns=(0, -124), hat=(0, -122)),
}
