"""Ears. The pivot is where they join the head. They are drawn behind it; far ears are on the right of the picture."""
from .pen import curve, dark, light


def _pair(points, far):
    """Mirrors the points, which are given for the far (right) ear, if the near one is wanted."""
    s = 1 if far else -1
    return curve([(s * p[0], *p[1:]) for p in points])


def _inside(pen, c, d):
    return pen.fill(d, dark(c['belly'], .5), c['belly'], light(c['belly'], .4))


def fox(pen, c, far=False):
    tip = pen.fill(curve([(-60, -54), (0, -46), (60, -58), (60, -120), (-60, -120)]), dark(c['sock'], .1), c['sock']) \
        if 'sock' in c else ''
    ear = _inside(pen, c, _pair([(-14, 20), (-10, -24), (12, -58, 'c'), (26, -26), (28, 20)], far))
    return pen.solid(_pair([(-34, 14), (-26, -34), (14, -84, 'c'), (40, -40), (42, 14)], far), c['coat'], tip + ear, depth=.6)


def small(pen, c, far=False):
    """Small and round, low at the side."""
    ear = _inside(pen, c, _pair([(-10, 12), (-6, -12), (8, -20), (22, -10), (20, 14)], far))
    return pen.solid(_pair([(-24, 16), (-20, -16), (6, -32), (32, -18), (34, 10), (14, 26)], far), c['coat'], ear, depth=.5)


def bear(pen, c, far=False):
    ear = _inside(pen, c, _pair([(-14, 16), (-12, -14), (6, -26), (24, -14), (24, 14)], far))
    return pen.solid(_pair([(-34, 20), (-30, -22), (4, -46), (38, -28), (44, 8), (24, 30)], far), c['coat'], ear, depth=.6)


def leaf(pen, c, far=False):
    """Long, held out to the side like a deer's."""
    ear = _inside(pen, c, _pair([(0, 4), (22, -18), (58, -30, 'c'), (46, 0), (18, 16)], far))
    return pen.solid(_pair([(-16, -8), (16, -36), (52, -46), (84, -40, 'c'), (72, -4), (40, 22), (4, 26)], far), c['coat'], ear, depth=.6)


def tall(pen, c, far=False):
    """A rabbit's."""
    ear = _inside(pen, c, _pair([(-8, 10), (-8, -50), (8, -102), (20, -54), (18, 10)], far))
    return pen.solid(_pair([(-24, 14), (-26, -56), (8, -126), (38, -58), (34, 14)], far), c['coat'], ear, depth=.6)


def goblin(pen, c, far=False):
    """Long and pointed, with a nick."""
    ear = _inside(pen, c, _pair([(4, 4), (34, -18), (70, -26, 'c'), (44, 4), (14, 18)], far))
    return pen.solid(_pair([(-14, -22), (28, -42), (66, -50), (98, -46, 'c'), (74, -18), (66, -12, 'c'), (62, -2), (34, 26), (-8, 26)],
                           far), c['coat'], ear, depth=.6)


def droopy(pen, c, far=False):
    return pen.solid(_pair([(-20, -10), (12, -26), (40, -8), (50, 40), (40, 76), (18, 74), (8, 40), (-6, 18)], far), c['coat'], depth=.6)


def tuft(pen, c, far=False):
    """An owl's feather ears."""
    return pen.solid(_pair([(-30, 20), (-10, -18), (30, -56, 'c'), (26, -30), (44, -32, 'c'), (34, 20)], far), c.get('mark', c['coat']), depth=.5)


def fin(pen, c, far=False):
    rays = ''.join(pen.stroke(f'M0 0L{x if far else -x} {y}', dark(c['coat'], .6), 3, .6) for x, y in ((50, -40), (58, -8), (46, 22)))
    return pen.solid(_pair([(-12, -20), (24, -44), (62, -52, 'c'), (58, -28), (72, -8, 'c'), (56, 6), (56, 32, 'c'), (24, 28), (-10, 20)], far),
                     c['coat'], rays, depth=.6)


EARS = {'fox': fox, 'small': small, 'bear': bear, 'leaf': leaf, 'tall': tall, 'goblin': goblin, 'droopy': droopy, 'tuft': tuft, 'fin': fin}
