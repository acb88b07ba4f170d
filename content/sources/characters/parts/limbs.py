"""Arms and legs. Pivot: shoulder or hip. Near limbs are on the left of the picture."""
from .pen import curve, dark, ellipse, light, move


def arm_paw(pen, c, far=False):
    d = curve([(-13, -12), (9, -13), (15, 14), (15, 40), (9, 60), (-6, 64), (-19, 54), (-20, 34), (-18, 10)])
    sock = c.get('sock', c['coat'])
    inner = pen.fill(curve([(-40, 30), (-14, 34), (-6, 28, 'c'), (4, 35), (12, 29, 'c'), (40, 36), (40, 90), (-40, 90)]),
                     light(sock, .2), dark(sock, .2)) if 'sock' in c else ''
    toes = ''.join(pen.stroke(f'M{x} 63Q{x - 1} 57 {x + 1} 53', dark(sock, .8), 3, .7) for x in (-8, 2))
    return pen.solid(d, c['coat'], inner + toes, depth=.6, fade=(-2, -2, 30))


def leg_paw(pen, c, far=False):
    d = curve([(-21, -22), (20, -22), (21, 6), (37, 18), (39, 35), (26, 42), (-14, 42), (-25, 34), (-22, 10)])
    sock = c.get('sock', c['coat'])
    inner = pen.fill(curve([(-50, 4), (-14, 8), (-4, 1, 'c'), (8, 8), (16, 2, 'c'), (60, 6), (60, 70), (-50, 70)]),
                     light(sock, .2), dark(sock, .2)) if 'sock' in c else ''
    toes = ''.join(pen.stroke(f'M{x} 41Q{x + 3} 34 {x} 28', dark(sock, .8), 3, .7) for x in (15, 27))
    return pen.solid(d, c['coat'], inner + toes, depth=.6)


ARMS = {'paw': arm_paw}
LEGS = {'paw': leg_paw}
