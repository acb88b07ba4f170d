"""Bodies and the patterns that lie on them. Pivot: between the hips; y is down."""
from .pen import curve, dark, ellipse, light, mix

# Each body: outline, and where the other parts join it.
BODIES = {
    'pear': dict(
        path=curve([(-24, -116), (24, -116), (48, -76), (61, -32), (46, 6), (0, 16), (-46, 6), (-61, -32), (-48, -76)]),
        neck=(2, -104), arm_near=(-41, -86), arm_far=(41, -86), tail=(-42, -12), wings=(-12, -84), legs=27),
}


def body(pen, c, shape='pear', patterns=()):
    d = BODIES[shape]['path']
    inner = ''.join(PATTERNS[p](pen, c) for p in patterns)
    return pen.solid(d, c['coat'], inner)


def _belly(pen, c):
    return pen.fill(curve([(8, -84), (40, -60), (46, -18), (30, 10), (6, 16), (-20, 8), (-32, -20), (-24, -60)]),
                    light(c['belly'], .4), c['belly'], dark(c['belly'], .18))


def _bib(pen, c):
    """Shaggy chest fur."""
    return pen.fill(curve([(-30, -120), (44, -120), (46, -78), (36, -70, 'c'), (36, -54, 'c'), (22, -52), (14, -32, 'c'),
                           (2, -50), (-8, -48, 'c'), (-14, -64), (-26, -64, 'c'), (-30, -84)]),
                    light(c['belly'], .4), c['belly'], dark(c['belly'], .15))


PATTERNS = {'belly': _belly, 'bib': _bib}
