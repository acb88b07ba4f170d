"""Arms and legs. Pivot: shoulder or hip. Near limbs are on the left of the picture."""
from .pen import curve, dark, light, move

ARM = curve([(-12, -12), (10, -13), (15, 14), (16, 40), (10, 60), (-5, 65), (-19, 55), (-21, 34), (-18, 8)])


def _cuff(pen, colour, y, left=-60, right=60, low=90):
    """A differently coloured hand or foot with a zigzag rim."""
    return pen.fill(curve([(left, y), (-14, y + 4), (-6, y - 3, 'c'), (4, y + 5), (12, y - 2, 'c'), (right, y + 4), (right, low),
                           (left, low)]), light(colour, .12), dark(colour, .15))


def _join(far):
    return None if far else (6, -6, 27)


def paw_arm(pen, c, far=False):
    sock = c.get('sock', c['coat'])
    inner = _cuff(pen, sock, 34) if 'sock' in c else ''
    toes = ''.join(pen.stroke(f'M{x} 64Q{x - 1} 58 {x + 1} 54', dark(sock, .8), 3, .7) for x in (-8, 2))
    return move(pen.solid(ARM, c['coat'], inner + toes, depth=.6, fade=_join(far)), turn=24)


def wing_arm(pen, c, far=False):
    d = curve([(-14, -18), (16, -14), (24, 20), (22, 58), (6, 92, 'c'), (2, 78), (-10, 92, 'c'), (-12, 74), (-25, 80, 'c'),
               (-28, 44), (-26, 8)])
    rows = ''.join(pen.stroke(f'M-30 {y}Q-18 {y + 15} -8 {y + 2}Q2 {y + 15} 12 {y + 2}Q18 {y + 10} 28 {y}', dark(c['coat'], .6), 3.2, .6)
                   for y in (10, 34))
    tips = pen.fill(curve([(-40, 58), (0, 64), (40, 54), (40, 110), (-40, 110)]), c.get('mark', dark(c['coat'], .3)),
                    dark(c.get('mark', c['coat']), .3))
    return move(pen.solid(d, c['coat'], tips + rows, depth=.7), turn=14)


def claw_arm(pen, c, far=False):
    """Thin arm with three stubby fingers."""
    d = curve([(-10, -10), (8, -11), (11, 14), (10, 34), (22, 40), (24, 52), (12, 54), (10, 68), (-1, 70), (-6, 58), (-16, 66),
               (-26, 60), (-18, 46), (-14, 34), (-13, 8)])
    return move(pen.solid(d, c['coat'], depth=.5, fade=_join(far)), turn=34)


def bug_arm(pen, c, far=False):
    d = curve([(-9, -8), (8, -10), (12, 12), (22, 28), (36, 34), (40, 44), (28, 48), (8, 42), (-6, 22)])
    return pen.solid(d, c['sock'], depth=.5)


LEG = curve([(-21, -22), (20, -22), (21, 6), (37, 18), (39, 35), (26, 42), (-14, 42), (-25, 34), (-22, 10)])


def paw_leg(pen, c, far=False):
    sock = c.get('sock', c['coat'])
    inner = _cuff(pen, sock, 5) if 'sock' in c else ''
    toes = ''.join(pen.stroke(f'M{x} 41Q{x + 3} 34 {x} 28', dark(sock, .8), 3, .7) for x in (15, 27))
    return pen.solid(LEG, c['coat'], inner + toes, depth=.6)


def hoof_leg(pen, c, far=False):
    d = curve([(-17, -24), (17, -24), (16, 8), (19, 30), (24, 42), (-18, 42), (-17, 28), (-15, 8)])
    hoof = pen.fill('M-50 22Q0 30 60 20V60H-50Z', light(c['hoof'], .2), dark(c['hoof'], .3))
    return pen.solid(d, c['coat'], hoof + pen.stroke('M6 28V44', dark(c['hoof'], .9), 3, .6), depth=.6)


def bird_leg(pen, c, far=False):
    a = c['beak']
    leg = pen.solid(curve([(-7, -20), (7, -20), (7, 24), (-7, 24)]), a, depth=.4)
    toes = curve([(-16, 20), (6, 16), (22, 22), (36, 32), (36, 41), (22, 42), (14, 37), (6, 43), (-6, 42), (-12, 37), (-22, 42), (-28, 34)])
    return leg + pen.solid(toes, a, depth=.5)


def stub_leg(pen, c, far=False):
    d = curve([(-18, -22), (18, -22), (20, 4), (30, 22), (30, 38), (16, 42), (-14, 42), (-24, 36), (-20, 8)])
    return pen.solid(d, c.get('sock', c['coat']), depth=.6)


def bug_leg(pen, c, far=False):
    d = curve([(-12, -20), (12, -20), (10, 6), (14, 24), (32, 30), (34, 41), (-8, 42), (-12, 30), (-10, 4)])
    return pen.solid(d, c['sock'], pen.stroke('M-30 10Q0 16 30 8', dark(c['sock'], .9), 3, .6), depth=.5)


ARMS = {'paw': paw_arm, 'wing': wing_arm, 'claw': claw_arm, 'bug': bug_arm}
LEGS = {'paw': paw_leg, 'hoof': hoof_leg, 'bird': bird_leg, 'stub': stub_leg, 'bug': bug_leg}
