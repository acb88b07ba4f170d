"""Horns and antlers, drawn as a pair. Pivot: the middle between their roots."""
from .pen import curve, dark, ellipse, move


def _both(near, gap, far=.9):
    """The near (left) horn and its slightly smaller mirror image."""
    return move(near(-1), gap * .92, 0, sx=far) + move(near(1), -gap, 0)


def _side(points, s):
    """Points are given for the left horn."""
    return curve([(s * p[0], *p[1:]) for p in points])


ANTLER = [(10, 8), (6, -18), (2, -34), (16, -50), (14, -60), (4, -54), (-6, -44), (-18, -60), (-18, -84), (-12, -98), (-22, -102),
          (-32, -84), (-34, -66), (-50, -76), (-58, -72), (-52, -60), (-30, -44), (-16, -22), (-10, 8)]


def antlers(pen, c):
    return _both(lambda s: pen.solid(_side(ANTLER, s), c['horn'], depth=.45), 34)


def twigs(pen, c):
    """Antlers in leaf."""
    def leaf(x, y, turn):
        green = c.get('leaf', '#7cc243')
        return move(pen.solid(curve([(0, 0, 'c'), (12, -12), (8, -30), (0, -36, 'c'), (-10, -28), (-11, -12)]), green,
                              pen.stroke('M0 0V-28', dark(green, .6), 2.5, .7), depth=.4, width=3.5), x, y, turn)

    def one(s):
        return (pen.solid(_side(ANTLER, s), c['horn'], depth=.45) + leaf(-s * 17, -96, -s * 4) + leaf(-s * 54, -70, -s * 50)
                + leaf(s * 14, -54, s * 38) + leaf(-s * 34, -62, -s * 24))
    return _both(one, 34)


def stubs(pen, c):
    """Two small, round-tipped horns."""
    return _both(lambda s: pen.solid(_side([(14, 12), (10, -16), (-8, -42), (-14, -40), (-16, -12), (-16, 12)], s), c['horn'],
                                     pen.stroke('M-20 -4Q0 4 20 -4M-20 -16Q0 -8 20 -16', dark(c['horn'], .6), 3, .5), depth=.5), 46)


def ram(pen, c):
    points = [(18, 10), (8, -24), (-26, -40), (-62, -26), (-74, 8), (-58, 36), (-34, 34), (-28, 18), (-42, 16), (-50, 2), (-38, -12),
              (-18, -8), (-10, 12)]
    return _both(lambda s: pen.solid(_side(points, s), c['horn'], depth=.6), 52)


def beetle(pen, c):
    """One proud horn, bent forwards."""
    d = curve([(-32, 14), (-28, -20), (-8, -58), (28, -86), (74, -96, 'c'), (52, -66), (38, -38), (34, -12), (34, 14)])
    rings = pen.stroke('M-40 -4Q4 12 50 -6M-32 -26Q10 -10 56 -32M-16 -50Q14 -38 60 -58', dark(c['horn'], .6), 3.5, .5)
    return pen.solid(d, c['horn'], rings, depth=.7)


def antennae(pen, c):
    def one(s):
        stalk = f'M0 8C{-s * 2} -30 {-s * 10} -48 {-s * 30} -58'
        return (pen.stroke(stalk, dark(c['horn'], .93), 12) + pen.stroke(stalk, c['horn'], 5)
                + pen.solid(ellipse(-s * 32, -60, 10), c['horn'], depth=.4, width=3.5))
    return _both(one, 26)


def thorns(pen, c):
    """A crest of thorns."""
    return ''.join(move(pen.solid(curve([(-14, 12), (-6, -20), (4, -40, 'c'), (12, -16), (14, 12)]), c['horn'], depth=.45), x, y, turn, k)
                   for x, y, turn, k in ((-48, 8, -30, .8), (50, 8, 32, .75), (-24, -4, -14, .95), (28, -4, 18, .9), (2, -8, 2, 1.1)))


HORNS = {'antlers': antlers, 'twigs': twigs, 'stubs': stubs, 'ram': ram, 'beetle': beetle, 'antennae': antennae, 'thorns': thorns}
