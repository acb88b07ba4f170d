"""Heads with their face markings. The pivot is the neck; the face looks a little to the right."""
from .folk import FOLK, blush
from .pen import curve, dark, ellipse, light, mix, sparkles

def nose(pen, x, y, r, colour='#4a2536'):
    d = curve([(x - r, y - r * .55), (x, y - r * .8), (x + r, y - r * .55), (x + r * .55, y + r * .35), (x, y + r * .7),
               (x - r * .55, y + r * .35)])
    return (pen.fill(d, mix(colour, '#ffffff', .12), colour, dark(colour, .5))
            + pen.flat(ellipse(x - pen.lit * r * .3, y - r * .36, r * .36, r * .2), '#ffffff', .75))


def tuft(pen, c):
    return pen.fill(curve([(-14, -170), (22, -170), (20, -140), (10, -118, 'c'), (4, -134), (-6, -126, 'c'), (-10, -146)]),
                    light(c['coat'], .6), light(c['coat'], .2))


def fox(pen, c):
    d = curve([(0, -162), (66, -142), (100, -92), (106, -62), (128, -36, 'c'), (108, -27), (110, -8, 'c'), (78, 0),
               (30, 12), (-28, 10), (-74, 0), (-106, -6, 'c'), (-103, -26), (-126, -38, 'c'), (-105, -66),
               (-100, -96), (-68, -142)])
    mask = curve([(-140, -62), (-92, -66), (-48, -40), (-2, -50), (22, -78), (48, -50), (82, -44), (112, -66), (140, -60),
                  (130, 30), (-130, 30)])
    inner = pen.fill(mask, light(c['belly'], .5), c['belly'], dark(c['belly'], .14))
    return pen.solid(d, c['coat'], inner + blush(pen) + tuft(pen, c)) + nose(pen, 27, -45, 15)


ROUND = curve([(0, -156), (62, -142), (100, -102), (114, -56), (98, -14), (52, 8), (0, 12), (-52, 8), (-98, -14),
               (-114, -56), (-100, -102), (-62, -142)])


def otter(pen, c):
    cheeks = curve([(-140, -40), (-96, -50), (-56, -36), (-20, -48), (26, -64), (60, -48), (90, -42), (140, -52), (140, 40),
                    (-140, 40)])
    inner = pen.fill(cheeks, light(c['belly'], .4), c['belly'], dark(c['belly'], .15)) + blush(pen, (-76, -22), (92, -24))
    muzzle = (pen.fill(ellipse(8, -31, 25, 20), light(c['belly'], .8), c['belly'])
              + pen.fill(ellipse(46, -31, 24, 20), light(c['belly'], .8), c['belly']))
    dots = ''.join(pen.flat(ellipse(x, y, 2.3), dark(c['belly'], .8), .7)
                   for x, y in ((-4, -32), (-8, -24), (3, -23), (56, -32), (60, -24), (50, -23)))
    hairs = ''.join(pen.stroke(p, light(c['belly'], .9), 2.6, .95) for p in (
        'M-20 -30Q-50 -36 -74 -32', 'M-18 -22Q-46 -20 -70 -12', 'M72 -30Q92 -35 106 -32', 'M70 -22Q90 -19 102 -12'))
    return pen.solid(ROUND, c['coat'], inner + muzzle + tuft(pen, c)) + hairs + dots + nose(pen, 27, -48, 18)


def bear(pen, c):
    muzzle = pen.fill(ellipse(27, -30, 50, 33), light(c['belly'], .5), c['belly'], dark(c['belly'], .2))
    return pen.solid(ROUND, c['coat'], blush(pen, (-70, -34), (92, -36), .45) + muzzle + tuft(pen, c)) + nose(pen, 27, -47, 17)


def deer(pen, c):
    d = curve([(0, -158), (58, -144), (92, -104), (98, -64), (80, -28), (62, 0), (22, 14), (-18, 8), (-54, -10), (-84, -36),
               (-98, -70), (-90, -110), (-56, -144)])
    inner = pen.fill(curve([(-60, -6), (-28, -34), (10, -50), (28, -62), (46, -50), (74, -38), (92, -10), (60, 30), (-30, 30)]),
                     light(c['belly'], .5), c['belly'], dark(c['belly'], .15))
    inner += blush(pen, (-66, -40), (82, -42), .5)
    inner += pen.fill(curve([(-10, -170), (26, -170), (26, -130), (16, -104, 'c'), (4, -130)]), c.get('mark', dark(c['coat'], .3)), c['coat'])
    for x, y, r in ((-30, -134, 6), (-52, -120, 5), (-12, -118, 4), (44, -132, 5), (58, -118, 4)):
        inner += pen.flat(ellipse(x, y, r, r * .85), light(c['belly'], .6), .9)
    return pen.solid(d, c['coat'], inner) + nose(pen, 27, -42, 17)


def vixen(pen, c):
    """A slender fox with long cheeks and a star on the brow."""
    d = curve([(0, -160), (60, -144), (96, -98), (104, -66), (150, -34, 'c'), (118, -26), (128, 4, 'c'), (84, 2), (30, 16), (-28, 14),
               (-80, 2), (-126, 6, 'c'), (-114, -24), (-148, -34, 'c'), (-103, -68), (-96, -100), (-62, -144)])
    mask = curve([(-160, -50), (-96, -56), (-54, -26), (-4, -44), (24, -74), (50, -44), (84, -30), (112, -56), (160, -50), (140, 40), (-140, 40)])
    inner = pen.fill(mask, light(c['belly'], .5), c['belly'], dark(c['belly'], .14)) + blush(pen, (-78, -22), (94, -24), .45, '#ff8ac0')
    return pen.solid(d, c['coat'], inner) + nose(pen, 27, -41, 14) + sparkles(c.get('star', '#ffe58a'), (22, -126, 1.7))


def stag(pen, c):
    """An adult stag with a long muzzle and a pale stripe on the face."""
    d = curve([(0, -166), (56, -150), (90, -112), (92, -72), (76, -34), (72, -2), (54, 24), (28, 32), (0, 26), (-24, 4), (-56, -16), (-84, -42),
               (-96, -76), (-88, -114), (-56, -150)])
    inner = pen.fill(curve([(-8, -10), (-4, -44), (14, -62), (42, -62), (66, -40), (90, -6), (66, 44), (20, 50), (-20, 20)]),
                     light(c['belly'], .4), c['belly'], dark(c['belly'], .2))
    inner += pen.fill(curve([(2, -180), (36, -180), (34, -130), (22, -92, 'c'), (8, -130)]), light(c['belly'], .3), c['belly'])
    return pen.solid(d, c['coat'], inner + blush(pen, (-62, -34), (84, -40), .4)) + nose(pen, 31, -30, 20)


def bird(pen, c):
    """Round and smooth, pale around the eyes."""
    cheeks = pen.fill(curve([(-120, -20), (-92, -80), (-50, -112), (-4, -92), (24, -66), (50, -92), (84, -108), (110, -70), (120, -20), (60, 40), (-60, 40)]),
                      light(c['belly'], .5), c['belly'], dark(c['belly'], .25))
    return pen.solid(ROUND, c['coat'], cheeks + blush(pen, (-78, -28), (94, -30), .6))


def owl(pen, c):
    d = curve([(0, -150), (50, -150), (96, -158, 'c'), (112, -110), (118, -62), (100, -16), (50, 8), (0, 12), (-50, 8),
               (-102, -16), (-118, -62), (-112, -110), (-98, -160, 'c'), (-50, -150)])
    disc = (pen.fill(ellipse(-36, -68, 60, 62), light(c['belly'], .5), c['belly'], dark(c['belly'], .3))
            + pen.fill(ellipse(76, -68, 50, 60), light(c['belly'], .5), c['belly'], dark(c['belly'], .3)))
    brows = pen.fill(curve([(20, -78, 'c'), (4, -118), (-50, -142), (-112, -176, 'c'), (-20, -178), (22, -150), (60, -178),
                            (112, -176, 'c'), (80, -142), (38, -118)]), light(c['coat'], .1), dark(c['coat'], .25))
    ticks = ''.join(pen.stroke(f'M{x} {y}l0 8', light(c['belly'], .5), 5, .7) for x, y in ((8, -140), (20, -128), (33, -140)))
    return pen.solid(d, c['coat'], disc + blush(pen, (-76, -26), (98, -28), .35) + brows + ticks)


def imp(pen, c):
    """A pale, chubby face to be worn under a cap."""
    d = curve([(0, -130), (62, -122), (92, -84), (98, -46), (80, -10), (40, 8), (0, 10), (-40, 8), (-82, -10), (-100, -46),
               (-92, -84), (-62, -122)])
    freckles = ''.join(pen.flat(ellipse(x, y, 3), dark(c['coat'], .5), .6) for x, y in ((-62, -44), (-52, -36), (-70, -34), (82, -44), (76, -36)))
    return pen.solid(d, c['coat'], blush(pen, (-62, -34), (82, -36), .6) + freckles)


def blob(pen, c):
    """A glossy drop with a curl on top."""
    d = curve([(-10, -138), (-4, -164), (18, -184), (46, -182), (54, -168), (40, -164), (34, -152), (50, -138), (92, -104),
               (112, -56), (100, -12), (60, 8), (0, 12), (-60, 8), (-102, -12), (-114, -56), (-94, -104), (-50, -130)])
    s = pen.lit
    shine = (pen.stroke(f'M{-s * 99} -64Q{-s * 102} -46 {-s * 96} -30', '#ffffff', 7, .6) + pen.flat(ellipse(-s * 88, -17, 4.5), '#ffffff', .55)
             + pen.stroke('M6 -160Q10 -172 24 -175' if s > 0 else 'M38 -175Q30 -178 22 -176', '#ffffff', 6, .65))
    low = pen.flat(ellipse(0, 4, 92, 26), light(c['coat'], .5), .35, blur=7)
    return pen.solid(d, c['coat'], low + blush(pen, (-64, -28), (84, -30), .55, '#ff77b8') + shine)


def bug(pen, c):
    d = curve([(0, -122), (56, -112), (88, -76), (92, -38), (70, -4), (26, 10), (-26, 8), (-70, -8), (-88, -44), (-80, -84), (-50, -114)])
    plate = pen.fill(curve([(-120, -60), (-70, -86), (-10, -98), (24, -84), (60, -96), (120, -70), (120, -160), (-120, -160)]),
                     light(c['sock'], .2), c['sock'])
    return pen.solid(d, c.get('face', c['belly']), plate + blush(pen, (-58, -26), (78, -28), .5))


# The positions of other parts on each head: eyes, mouth, ears (x near, x far, y), horns and hat.
HEADS = {
    'fox': dict(draw=fox, eyes=(22, -76), mouth=(27, -32), ears=(-58, 56, -128), horns=(0, -140), hat=(0, -140)),
    'otter': dict(draw=otter, eyes=(22, -80), mouth=(27, -31), ears=(-84, 84, -116), horns=(0, -140), hat=(0, -136)),
    'bear': dict(draw=bear, eyes=(22, -80), mouth=(27, -33), ears=(-74, 74, -130), horns=(0, -140), hat=(0, -136)),
    'deer': dict(draw=deer, eyes=(20, -80), mouth=(27, -28), ears=(-76, 76, -112), horns=(2, -142), hat=(0, -138)),
    'owl': dict(draw=owl, eyes=(22, -70), mouth=(24, -46), ears=(-84, 84, -140), horns=(0, -140), hat=(2, -136)),
    'imp': dict(draw=imp, eyes=(20, -56), mouth=(24, -20), ears=(-90, 88, -60), horns=(0, -110), hat=(-2, -104)),
    'blob': dict(draw=blob, eyes=(18, -70), mouth=(24, -28), ears=(-96, 94, -72), horns=(0, -126), hat=(0, -126)),
    'bug': dict(draw=bug, eyes=(18, -56), mouth=(24, -16), ears=(-70, 70, -84), horns=(6, -104), hat=(0, -100)),
    'vixen': dict(draw=vixen, eyes=(22, -78), mouth=(27, -28), ears=(-58, 56, -126), horns=(0, -140), hat=(0, -140)),
    'stag': dict(draw=stag, eyes=(16, -82), mouth=(30, -10), ears=(-74, 74, -118), horns=(2, -146), hat=(0, -142)),
    'bird': dict(draw=bird, eyes=(22, -74), mouth=(25, -44), ears=(-84, 84, -120), horns=(0, -138), hat=(0, -136)),
    **FOLK,
}
