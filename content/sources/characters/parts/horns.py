"""Horns and antlers, drawn as a pair. The pivot is halfway between their roots."""
from .pen import curve, dark, ellipse, light, move, sparkles


def _both(near, gap, far=.9):
    """A near (left) horn and its mirror image, slightly smaller."""
    return move(near(-1), gap * .92, 0, sx=far) + move(near(1), -gap, 0)


def _side(points, s):
    """Mirrors the points, which are given for the left horn, if the right one is wanted."""
    return curve([(s * p[0], *p[1:]) for p in points])


ANTLER = [(10, 8), (6, -18), (2, -34), (16, -50), (14, -60), (4, -54), (-6, -44), (-18, -60), (-18, -84), (-12, -98), (-22, -102),
          (-32, -84), (-34, -66), (-50, -76), (-58, -72), (-52, -60), (-30, -44), (-16, -22), (-10, 8)]


def antlers(pen, c):
    return _both(lambda s: pen.solid(_side(ANTLER, s), c['horn'], depth=.45), 34)


def twigs(pen, c):
    """Antlers with leaves."""
    def leaf(x, y, rotation):
        green = c.get('leaf', '#7cc243')
        return move(pen.solid(curve([(0, 0, 'c'), (12, -12), (8, -30), (0, -36, 'c'), (-10, -28), (-11, -12)]), green,
                              pen.stroke('M0 0V-28', dark(green, .6), 2.5, .7), depth=.4, width=3.5), x, y, rotation)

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
    return ''.join(move(pen.solid(curve([(-14, 12), (-6, -20), (4, -40, 'c'), (12, -16), (14, 12)]), c['horn'], depth=.45), x, y, rotation, k)
                   for x, y, rotation, k in ((-48, 8, -30, .8), (50, 8, 32, .75), (-24, -4, -14, .95), (28, -4, 18, .9), (2, -8, 2, 1.1)))


GRAND = [(14, 10), (10, -24), (14, -50), (34, -70), (44, -96), (36, -104), (20, -86), (4, -74), (-4, -92), (2, -124), (20, -150), (12, -158), (-12, -136),
         (-24, -104), (-34, -96), (-56, -116), (-66, -150), (-78, -148), (-76, -112), (-60, -86), (-80, -86), (-102, -104), (-108, -94), (-88, -70), (-52, -62),
         (-26, -50), (-14, -24), (-12, 10)]


def lanterns(pen, c):
    """Large antlers with lanterns."""
    def lantern(x, y, k):
        frame = c['metal']
        glass = pen.solid(curve([(-12, -13), (12, -13), (14, 0), (10, 14), (-10, 14), (-14, 0)]), '#ffd25a', pen.glow(0, 2, 12, '#fffbe0', .95), depth=.3, width=3.5,
                          outline=dark(frame, .6))
        lid = pen.solid(curve([(-14, -12, 'c'), (0, -24), (14, -12, 'c')]), frame, depth=.3, width=3) + pen.solid('M-11 13H11V18H-11Z', frame, depth=.3, width=3)
        return (pen.stroke(f'M{x} {y}V{y + 14 * k}', dark(frame, .7), 4) + pen.glow(x, y + 36 * k, 46 * k, '#ffcf5a', .55)
                + move(glass + lid, x, y + 36 * k, 0, k))

    def one(s):
        return (pen.solid(_side(GRAND, s), c['horn'], depth=.45) + lantern(-s * 102, -96, 1.15) + lantern(s * 40, -98, .9))
    return _both(one, 40)


def storm(pen, c):
    """Antlers of lightning."""
    points = [(16, 12, 'c'), (12, -34, 'c'), (32, -44, 'c'), (26, -62, 'c'), (54, -96, 'c'), (12, -74, 'c'), (16, -58, 'c'), (-2, -50, 'c'), (-10, -84, 'c'),
              (10, -98, 'c'), (2, -116, 'c'), (26, -168, 'c'), (-22, -118, 'c'), (-16, -102, 'c'), (-38, -84, 'c'), (-34, -66, 'c'), (-62, -82, 'c'), (-62, -102, 'c'),
              (-100, -136, 'c'), (-80, -92, 'c'), (-84, -72, 'c'), (-48, -42, 'c'), (-20, -34, 'c'), (-14, 12, 'c')]

    def one(s):
        d = _side(points, s)
        return pen.blurred(pen.stroke(d, c['horn'], 16, .5), 7) + pen.solid(d, c['horn'], depth=.4, top='#fffbe0', outline=dark(c['horn'], .75))
    return _both(one, 42, .94)


def crescent(pen, c):
    """A narrow crescent moon that floats above the forehead."""
    moon = curve([(-66, -108, 'c'), (-64, -62), (-34, -28), (0, -18), (34, -28), (64, -62), (66, -108, 'c'), (44, -70), (0, -52), (-44, -70)])
    return (pen.glow(0, -66, 110, c['horn'], .5) + pen.solid(moon, c['horn'], depth=.5, outline=dark(c['horn'], .62))
            + sparkles('#ffffff', (0, -92, 1.7), (-22, -118, .7), (24, -122, .9)))


def pincers(pen, c):
    """A stag beetle's pincers."""
    points = [(14, 14), (14, -14), (2, -36), (6, -58), (22, -78), (34, -104, 'c'), (4, -96), (-4, -84), (-12, -86, 'c'), (-14, -74), (-30, -50), (-26, -16), (-14, 14)]
    return _both(lambda s: pen.solid(_side(points, s), c['horn'], pen.stroke(f'M{s * 4} 4Q{-s * 22} -40 {s * 8} -80', light(c['horn'], .6), 4, .5), depth=.6), 50)


def sealer(pen, c):
    """The wooden handle of a seal, with the stamp on the forehead."""
    wood, brass = c.get('wood', '#a8683a'), c.get('metal', '#ffc53a')
    handle = pen.solid(curve([(-12, -22), (-9, -44), (-18, -62), (-16, -86), (0, -98), (16, -86), (18, -62), (9, -44), (12, -22)]), wood, depth=.6)
    return handle + pen.solid(curve([(-40, 8), (-38, -14), (-16, -24), (16, -24), (38, -14), (40, 8), (0, 18)]), brass,
                              pen.stroke('M-44 -4Q0 8 44 -4', dark(brass, .6), 3.5, .7), depth=.6)


def crest(pen, c):
    """A crown of feathers like the rising sun."""
    text = ''
    for x, y, rotation, k, tint in ((-58, 6, -62, .82, 'wing'), (60, 6, 62, .78, 'wing'), (-38, -6, -38, 1, 'accent'), (42, -6, 40, .96, 'accent'), (-17, -14, -16, 1.16, 'horn'),
                                (22, -14, 18, 1.12, 'horn'), (2, -14, 1, 1.36, 'accent')):
        feather = curve([(-8, 14), (-15, -34), (-12, -70), (0, -98, 'c'), (12, -70), (15, -34), (8, 14)])
        text += move(pen.solid(feather, c[tint], pen.stroke('M0 6V-76', light(c[tint], .7), 4, .6), depth=.5), x, y, rotation, k)
    return text


HORNS = {'antlers': antlers, 'twigs': twigs, 'stubs': stubs, 'ram': ram, 'beetle': beetle, 'antennae': antennae, 'thorns': thorns,
         'lanterns': lanterns, 'storm': storm, 'crescent': crescent, 'pincers': pincers, 'sealer': sealer, 'crest': crest}
