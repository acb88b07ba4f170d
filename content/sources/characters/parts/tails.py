"""Tails. Pivot: the root; they sweep to the left, behind the body."""
from .pen import curve, dark, ellipse, light


def brush(pen, c):
    d = curve([(10, 12), (-36, 22), (-84, 6), (-116, -36), (-118, -88), (-92, -140, 'c'), (-84, -118), (-62, -128, 'c'),
               (-54, -90), (-60, -56), (-36, -28), (10, -20)])
    tip = pen.fill(curve([(-160, -84), (-112, -66), (-104, -84, 'c'), (-88, -62), (-78, -82, 'c'), (-64, -68), (-30, -84),
                          (-30, -180), (-160, -180)]), light(c['belly'], .5), c['belly'])
    return pen.solid(d, c['coat'], tip)


TAILS = {'brush': brush}
