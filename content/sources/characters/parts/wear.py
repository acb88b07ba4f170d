"""Things to wear. Neck things: pivot at the neck. Hats: pivot at the middle of the brim."""
from .pen import curve, dark, ellipse, light, line, mix, move


def scarf(pen, c):
    a = c['accent']
    end = pen.solid(curve([(-34, 0), (-12, 2), (-14, 34), (-22, 62), (-36, 54, 'c'), (-44, 62), (-54, 50), (-42, 26)]),
                    a, pen.flat('M-70 34L0 42V52L-70 44Z', light(a, .7), .8), depth=.6)
    band = pen.solid(curve([(-54, -16), (0, -4), (54, -16), (58, 2), (40, 18), (0, 26), (-40, 18), (-58, 2)]),
                     a, depth=.6)
    folds = pen.stroke('M-30 2Q-6 12 14 12M10 0Q28 0 44 -6', dark(a, .7), 3, .6)
    return end + band + folds


def quill(pen, c):
    """A writing feather behind the ear."""
    a = c.get('quill', '#fff6e0')
    d = curve([(0, 6), (-16, -22), (-20, -62), (2, -112, 'c'), (20, -70), (18, -48, 'c'), (10, -44), (15, -24, 'c'), (6, -8)])
    tip = pen.fill('M-40 -70L40 -86V-140H-40Z', c['accent'], light(c['accent'], .3))
    return pen.solid(d, a, tip, depth=.5) + pen.stroke('M2 -94Q-4 -44 3 14', dark(a, .7), 3.2)


WEAR = {'scarf': dict(draw=scarf, on='neck'), 'quill': dict(draw=quill, on='ear')}
