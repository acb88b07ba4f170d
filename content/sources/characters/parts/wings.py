"""Wings. The pivot is the shoulder. They are drawn behind the body; the near wing points to the left."""
from .pen import curve, dark, ellipse, light, move


def _side(points, far):
    s = -1 if far else 1
    return curve([(s * p[0], *p[1:]) for p in points])


def bird(pen, c, far=False):
    s = -1 if far else 1
    d = _side([(8, 16), (-6, -24), (-50, -70), (-104, -86, 'c'), (-96, -62), (-112, -54, 'c'), (-94, -34), (-104, -20, 'c'), (-80, -4),
               (-84, 10, 'c'), (-50, 18), (-20, 28)], far)
    lines = ''.join(pen.stroke(f'M{-s * 16} 4Q{-s * 50} {y * .6} {-s * x} {y}', dark(c['wing'], .6), 3.2, .55) for x, y in ((96, -58), (90, -26), (74, 4)))
    return pen.solid(d, c['wing'], lines, depth=.7)


def butterfly(pen, c, far=False):
    s = -1 if far else 1
    low = pen.solid(_side([(0, 4), (-40, 10), (-74, 34), (-66, 66), (-36, 66), (-8, 34)], far), dark(c['wing'], .15),
                    pen.flat(ellipse(-s * 46, 44, 13), c['accent'], .85), depth=.6)
    high = pen.solid(_side([(0, 10), (-20, -44), (-70, -86), (-112, -70), (-106, -20), (-60, 12)], far), c['wing'],
                     pen.flat(ellipse(-s * 78, -48, 18), c['accent'], .85) + pen.flat(ellipse(-s * 50, -24, 9), c['accent'], .85), depth=.7)
    return low + high


def bat(pen, c, far=False):
    s = -1 if far else 1
    d = _side([(6, 14), (-20, -40), (-64, -74, 'c'), (-100, -50), (-122, -6, 'c'), (-96, -16), (-78, 12, 'c'), (-56, -4), (-38, 26, 'c'), (-20, 12)], far)
    bones = ''.join(pen.stroke(f'M{-s * 64} -70Q{-s * x * .9} {y - 30} {-s * x} {y}', dark(c['wing'], .7), 4, .6) for x, y in ((78, 8), (40, 20)))
    return pen.solid(d, c['wing'], bones, depth=.7)


def gauze(pen, c, far=False):
    """Transparent insect wings."""
    s = -1 if far else 1
    text = ''
    for points in ([(0, 8), (-40, -10), (-84, 6), (-88, 28), (-50, 34)], [(0, 6), (-30, -50), (-92, -84), (-120, -62), (-84, -18)]):
        d = _side(points, far)
        text += pen.fill(d, '#ffffff', light(c['wing'], .5), c['wing'], opacity=.72) + pen.stroke(d, dark(c['wing'], .6), 4, .8)
    return text + pen.stroke(f'M0 4Q{-s * 50} -40 {-s * 104} -64M0 6Q{-s * 40} 8 {-s * 76} 18', dark(c['wing'], .5), 2.5, .6)


def leaf(pen, c, far=False):
    s = -1 if far else 1
    text = ''
    for x, y, rotation in ((-6, 4, -100), (-4, 0, -62)):
        d = curve([(0, 6, 'c'), (24, -28), (20, -78), (0, -112, 'c'), (-20, -78), (-24, -28)])
        veins = 'M0 4V-100M0 -20L14 -36M0 -20L-14 -36M0 -46L13 -62M0 -46L-13 -62M0 -70L9 -82M0 -70L-9 -82'
        text += move(pen.solid(d, c['wing'], pen.stroke(veins, dark(c['wing'], .55), 3, .6), depth=.6), s * x, y, s * rotation)
    return text


def dawn(pen, c, far=False):
    """Raised wings with three rows of feathers, from gold to red."""
    s = -1 if far else 1
    text = ''
    for length, tint, turns in ((150, 'wing', (-112, -92, -72, -52, -32, -14)), (112, 'accent', (-104, -82, -60, -38, -18)), (74, 'horn', (-94, -66, -38, -16))):
        for rotation in turns:
            feather = curve([(-10, 0), (-17, -length * .5), (-12, -length * .85), (0, -length, 'c'), (12, -length * .85), (17, -length * .5), (10, 0)])
            text += move(pen.solid(feather, c[tint], pen.stroke(f'M0 0V{-length * .8}', light(c[tint], .6), 3.5, .5), depth=.5, width=4), 0, 0, s * rotation)
    return text


def storm(pen, c, far=False):
    """Wings spread for take-off, with a streak of lightning."""
    s = -1 if far else 1
    d = _side([(10, 22), (-4, -26), (-44, -84), (-96, -122), (-146, -132, 'c'), (-138, -104), (-152, -92, 'c'), (-132, -72), (-140, -56, 'c'), (-116, -42),
               (-120, -24, 'c'), (-92, -14), (-92, 4, 'c'), (-60, 10), (-26, 34)], far)
    bolt = _side([(-20, -34, 'c'), (-62, -62, 'c'), (-60, -44, 'c'), (-124, -92, 'c'), (-78, -34, 'c'), (-80, -50, 'c'), (-28, -10, 'c')], far)
    lines = ''.join(pen.stroke(f'M{-s * 24} 8Q{-s * 60} {y * .5} {-s * x} {y}', dark(c['wing'], .6), 3.2, .5) for x, y in ((126, -64), (110, -34), (84, -4)))
    return pen.solid(d, c['wing'], lines + pen.flat(bolt, c['star']) + pen.stroke(bolt, light(c['star'], .8), 2.5, .8), depth=.7)


WINGS = {'bird': bird, 'butterfly': butterfly, 'bat': bat, 'gauze': gauze, 'leaf': leaf, 'dawn': dawn, 'storm': storm}
