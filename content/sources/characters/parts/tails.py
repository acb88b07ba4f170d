"""Tails. The pivot is where they join the body. They point to the left and are drawn behind the body."""
from .pen import curve, dark, ellipse, light, move, sparkles


def brush(pen, c):
    d = curve([(10, 12), (-36, 22), (-84, 6), (-116, -36), (-118, -88), (-92, -140, 'c'), (-84, -118), (-62, -128, 'c'),
               (-54, -90), (-60, -56), (-36, -28), (10, -20)])
    tip = pen.fill(curve([(-160, -84), (-112, -66), (-104, -84, 'c'), (-88, -62), (-78, -82, 'c'), (-64, -68), (-30, -84),
                          (-30, -180), (-160, -180)]), light(c['belly'], .5), c['belly'])
    return pen.solid(d, c['coat'], tip)


def rudder(pen, c):
    """An otter's thick, tapering tail."""
    return pen.solid(curve([(14, -26), (-30, -14), (-66, -22), (-98, -56), (-116, -66), (-122, -50), (-108, -8), (-72, 24), (-24, 30), (14, 24)]),
                     c['coat'])


def puff(pen, c):
    """A deer's or rabbit's short tail."""
    return pen.solid(curve([(12, 12), (-16, 14), (-44, -4), (-56, -34, 'c'), (-40, -30), (-36, -46, 'c'), (-18, -32), (10, -18)]), c['coat'],
                     pen.fill(ellipse(-24, 8, 34, 15), light(c['belly'], .6), c['belly']), depth=.6)


def fan(pen, c):
    """Tail feathers."""
    return ''.join(move(pen.solid(curve([(12, -12), (-30, -18), (-66, -10), (-74, 0), (-64, 10), (-30, 14), (12, 12)]), tint,
                                  pen.flat(ellipse(-66, 0, 18, 20), c.get('mark', c['coat'])), depth=.5), 0, y, rotation)
                   for tint, y, rotation in ((dark(c['coat'], .25), 0, 24), (dark(c['coat'], .1), 0, -24), (c['coat'], 0, 0)))


def imp(pen, c):
    """Thin, with a leaf-shaped tip."""
    way = 'M8 4C-40 24 -84 10 -76 -30C-72 -52 -92 -58 -102 -66'
    tip = pen.solid(curve([(0, 8, 'c'), (20, 0), (22, -18), (0, -42, 'c'), (-22, -18), (-20, 0)]), c['coat'], depth=.5)
    return pen.stroke(way, dark(c['coat'], .93), 19) + pen.stroke(way, c['coat'], 11) + move(tip, -98, -62, -42)


def drop(pen, c):
    """A tail like a curl of ink."""
    return pen.solid(curve([(14, -16), (-30, -8), (-62, -26), (-72, -58), (-58, -80), (-40, -74), (-42, -60), (-52, -54), (-66, -74),
                            (-92, -68), (-98, -34), (-76, 8), (-30, 26), (14, 20)]), c['coat'], depth=.7)


def ringed(pen, c):
    """A bushy tail with rings."""
    d = curve([(10, 14), (-40, 22), (-88, 2), (-112, -44), (-102, -96), (-76, -118), (-56, -98), (-62, -56), (-40, -26), (10, -18)])
    rings = ''.join(pen.stroke(p, c.get('mark', dark(c['coat'], .6)), 17, .9) for p in (
        'M-126 -92Q-84 -70 -40 -88', 'M-124 -44Q-84 -34 -52 -56', 'M-88 20Q-62 -4 -60 -30', 'M-40 40Q-26 10 -30 -40'))
    return pen.solid(d, c['coat'], rings)


def comet(pen, c):
    """Two tails with a night sky and a star each."""
    def one(k):
        d = curve([(12, 12), (-40, 24), (-94, 8), (-130, -40), (-136, -100), (-112, -156, 'c'), (-100, -124), (-80, -136, 'c'), (-66, -92), (-66, -58), (-40, -28), (10, -20)])
        glow = pen.fill(curve([(-170, -86), (-124, -70), (-114, -92, 'c'), (-94, -68), (-84, -90, 'c'), (-66, -74), (-30, -90), (-30, -190), (-170, -190)]),
                        '#fffbe0', c['star'], light(c['star'], .2))
        return pen.solid(d, k, glow + sparkles('#ffffff', (-104, -24, .7), (-76, -8, .5), (-108, -50, .45)))
    return (move(one(dark(c['coat'], .25)), 0, -8, 34, .86) + move(one(c['coat']), 0, 0, -6)
            + pen.glow(-122, -164, 44, c['star'], .7) + sparkles('#fffbe0', (-126, -160, 2.6)))


def fluke(pen, c):
    """A broad, flat tail like a paddle."""
    d = curve([(14, -24), (-28, -14), (-62, -28), (-84, -64), (-80, -104, 'c'), (-106, -92), (-120, -68), (-152, -66, 'c'), (-136, -30), (-106, 0), (-66, 24), (14, 24)])
    return pen.solid(d, c['coat'], pen.fill(curve([(-60, -60), (-100, -34), (-170, -20), (-170, -130), (-60, -130)]), light(c['accent'], .5), c['accent'], opacity=.85)
                     + pen.stroke('M-88 -40Q-92 -64 -84 -88M-100 -34Q-118 -48 -138 -56', dark(c['accent'], .5), 3.5, .6))


def plumes(pen, c):
    """Long feathers with a fiery spot at each end."""
    text = ''
    for rotation, k, tint in ((58, .92, 'wing'), (-14, .92, 'wing'), (22, 1.1, 'accent')):
        feather = pen.solid(curve([(10, -10), (-50, -18), (-104, -26), (-150, 0, 'c'), (-104, 24), (-50, 16), (10, 10)]), c[tint],
                            pen.stroke('M10 0H-120', light(c[tint], .6), 4, .6) + pen.fill(ellipse(-112, -1, 20, 15), light(c['horn'], .4), c['horn'])
                            + pen.flat(ellipse(-114, -1, 9, 7), c['mark']), depth=.5)
        text += move(feather, 0, 0, rotation, k)
    return text


def beard(pen, c):
    """A short, frayed tail of mossy feathers."""
    return ''.join(move(pen.solid(curve([(10, -12), (-30, -16), (-62, -6), (-72, 4, 'c'), (-50, 8), (-58, 18, 'c'), (-30, 18), (10, 14)]), tint, depth=.5), 0, y, rotation)
                   for tint, y, rotation in ((dark(c['coat'], .3), 4, 20), (dark(c['coat'], .1), -2, -20), (c.get('leaf', c['coat']), 0, 0)))


TAILS = {'brush': brush, 'rudder': rudder, 'puff': puff, 'fan': fan, 'imp': imp, 'drop': drop, 'ringed': ringed, 'comet': comet, 'fluke': fluke,
         'plumes': plumes, 'beard': beard}
