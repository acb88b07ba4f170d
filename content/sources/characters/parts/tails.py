"""Tails. Pivot: the root; they sweep to the left, behind the body."""
from .pen import curve, dark, ellipse, light, move


def brush(pen, c):
    d = curve([(10, 12), (-36, 22), (-84, 6), (-116, -36), (-118, -88), (-92, -140, 'c'), (-84, -118), (-62, -128, 'c'),
               (-54, -90), (-60, -56), (-36, -28), (10, -20)])
    tip = pen.fill(curve([(-160, -84), (-112, -66), (-104, -84, 'c'), (-88, -62), (-78, -82, 'c'), (-64, -68), (-30, -84),
                          (-30, -180), (-160, -180)]), light(c['belly'], .5), c['belly'])
    return pen.solid(d, c['coat'], tip)


def rudder(pen, c):
    """An otter's: thick, tapering."""
    return pen.solid(curve([(14, -26), (-30, -14), (-66, -22), (-98, -56), (-116, -66), (-122, -50), (-108, -8), (-72, 24), (-24, 30), (14, 24)]),
                     c['coat'])


def puff(pen, c):
    """A deer's or rabbit's short tail."""
    return pen.solid(curve([(12, 12), (-16, 14), (-44, -4), (-56, -34, 'c'), (-40, -30), (-36, -46, 'c'), (-18, -32), (10, -18)]), c['coat'],
                     pen.fill(ellipse(-24, 8, 34, 15), light(c['belly'], .6), c['belly']), depth=.6)


def fan(pen, c):
    """Tail feathers."""
    return ''.join(move(pen.solid(curve([(12, -12), (-30, -18), (-66, -10), (-74, 0), (-64, 10), (-30, 14), (12, 12)]), tint,
                                  pen.flat(ellipse(-66, 0, 18, 20), c.get('mark', c['coat'])), depth=.5), 0, y, turn)
                   for tint, y, turn in ((dark(c['coat'], .25), 0, 24), (dark(c['coat'], .1), 0, -24), (c['coat'], 0, 0)))


def imp(pen, c):
    """Thin, with a leaf-shaped tip."""
    way = 'M8 4C-40 24 -84 10 -76 -30C-72 -52 -92 -58 -102 -66'
    tip = pen.solid(curve([(0, 8, 'c'), (20, 0), (22, -18), (0, -42, 'c'), (-22, -18), (-20, 0)]), c['coat'], depth=.5)
    return pen.stroke(way, dark(c['coat'], .93), 19) + pen.stroke(way, c['coat'], 11) + move(tip, -98, -62, -42)


def drop(pen, c):
    """A curl of ink."""
    return pen.solid(curve([(14, -16), (-30, -8), (-62, -26), (-72, -58), (-58, -80), (-40, -74), (-42, -60), (-52, -54), (-66, -74),
                            (-92, -68), (-98, -34), (-76, 8), (-30, 26), (14, 20)]), c['coat'], depth=.7)


def ringed(pen, c):
    """Bushy, with rings."""
    d = curve([(10, 14), (-40, 22), (-88, 2), (-112, -44), (-102, -96), (-76, -118), (-56, -98), (-62, -56), (-40, -26), (10, -18)])
    rings = ''.join(pen.stroke(p, c.get('mark', dark(c['coat'], .6)), 17, .9) for p in (
        'M-126 -92Q-84 -70 -40 -88', 'M-124 -44Q-84 -34 -52 -56', 'M-88 20Q-62 -4 -60 -30', 'M-40 40Q-26 10 -30 -40'))
    return pen.solid(d, c['coat'], rings)


TAILS = {'brush': brush, 'rudder': rudder, 'puff': puff, 'fan': fan, 'imp': imp, 'drop': drop, 'ringed': ringed}
