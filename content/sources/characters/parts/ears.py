"""Ears. Pivot: the root; drawn behind the head. Far ears (right) are a little narrower."""
from .pen import curve, dark, ellipse, light, move


def fox(pen, c, far=False):
    s = 1 if far else -1
    d = curve([(-s * 34, 14), (-s * 26, -34), (s * 14, -84, 'c'), (s * 40, -40), (s * 42, 14)])
    tip = pen.fill(curve([(-60, -54), (0, -46), (60, -58), (60, -120), (-60, -120)]), dark(c['sock'], .1), c['sock']) \
        if 'sock' in c else ''
    ear = pen.fill(curve([(-s * 14, 20), (-s * 10, -24), (s * 12, -58, 'c'), (s * 26, -26), (s * 28, 20)]),
                   dark(c['belly'], .5), c['belly'], light(c['belly'], .4))
    return pen.solid(d, c['coat'], tip + ear, depth=.6)


EARS = {'fox': fox}
