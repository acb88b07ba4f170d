"""Arms and legs. The pivot is the shoulder or the hip. Near limbs are on the left of the picture."""
from .clothes import cloud_slipper, puddle_boot
from .pen import curve, dark, ellipse, light, move

ARM = curve([(-12, -12), (10, -13), (15, 14), (16, 40), (10, 60), (-5, 65), (-19, 55), (-21, 34), (-18, 8)])


def _cuff(pen, colour, y, left=-60, right=60, low=90):
    """A hand or foot in another colour, with a zigzag edge."""
    return pen.fill(curve([(left, y), (-14, y + 4), (-6, y - 3, 'c'), (4, y + 5), (12, y - 2, 'c'), (right, y + 4), (right, low),
                           (left, low)]), light(colour, .12), dark(colour, .15))


def _join(far):
    return None if far else (6, -6, 27)


def paw_arm(pen, c, far=False):
    sock = c.get('sock', c['coat'])
    inner = _cuff(pen, sock, 34) if 'sock' in c else ''
    toes = ''.join(pen.stroke(f'M{x} 64Q{x - 1} 58 {x + 1} 54', dark(sock, .8), 3, .7) for x in (-8, 2))
    return move(pen.solid(ARM, c['coat'], inner + toes, depth=.6, fade=_join(far)), rotation=24)


def wing_arm(pen, c, far=False):
    d = curve([(-14, -18), (16, -14), (24, 20), (22, 58), (6, 92, 'c'), (2, 78), (-10, 92, 'c'), (-12, 74), (-25, 80, 'c'),
               (-28, 44), (-26, 8)])
    rows = ''.join(pen.stroke(f'M-30 {y}Q-18 {y + 15} -8 {y + 2}Q2 {y + 15} 12 {y + 2}Q18 {y + 10} 28 {y}', dark(c['coat'], .6), 3.2, .6)
                   for y in (10, 34))
    tips = pen.fill(curve([(-40, 58), (0, 64), (40, 54), (40, 110), (-40, 110)]), c.get('mark', dark(c['coat'], .3)),
                    dark(c.get('mark', c['coat']), .3))
    return move(pen.solid(d, c['coat'], tips + rows, depth=.7), rotation=14)


def claw_arm(pen, c, far=False):
    """Thin arm with three stubby fingers."""
    d = curve([(-10, -10), (8, -11), (11, 14), (10, 34), (22, 40), (24, 52), (12, 54), (10, 68), (-1, 70), (-6, 58), (-16, 66),
               (-26, 60), (-18, 46), (-14, 34), (-13, 8)])
    return move(pen.solid(d, c['coat'], depth=.5, fade=_join(far)), rotation=34)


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


def sleeve_arm(pen, c, far=False):
    """A wide sleeve with a hand in it."""
    hand = pen.solid(curve([(-18, 48), (10, 48), (12, 62), (4, 74), (-8, 76), (-18, 68)]), c.get('hand', c['coat']), depth=.4, width=4)
    d = curve([(-12, -14), (12, -14), (20, 16), (28, 48), (24, 58), (0, 62), (-26, 58), (-30, 46), (-20, 14)])
    cuff = pen.fill('M-60 46Q0 58 60 46V90H-60Z', light(c['accent'], .3), c['accent']) + pen.stroke('M-60 46Q0 58 60 46', dark(c['accent'], .8), 3, .7)
    return move(hand + pen.solid(d, c.get('sleeve', c['coat']), cuff, depth=.6, fade=_join(far)), rotation=26)


def tentacle_arm(pen, c, far=False):
    """An octopus's arm, curling up at the end."""
    d = curve([(-18, -16), (16, -18), (26, 12), (14, 40), (-8, 58), (-40, 60), (-58, 42), (-62, 20), (-50, 8), (-40, 16), (-44, 30), (-34, 40), (-16, 34), (-10, 14)])
    cups = ''.join(pen.fill(ellipse(x, y, 5, 4), light(c['belly'], .5), c['belly']) for x, y in ((13, 22), (0, 42), (-20, 50), (-40, 49)))
    return pen.solid(d, c['coat'], cups, depth=.6)


def plate_arm(pen, c, far=False):
    """An armoured arm with a thorny shoulder."""
    steel = c['steel']
    arm = pen.solid(ARM, steel, pen.stroke('M-40 26Q0 34 40 24', dark(steel, .8), 4, .7) + pen.flat('M-40 40H40V90H-40Z', dark(steel, .3), .6), depth=.6)
    thorn = pen.solid(curve([(-10, 6), (-7, -12), (0, -30, 'c'), (7, -12), (10, 6)]), c['horn'], depth=.4, width=3.5)
    shoulder = pen.solid(curve([(-28, 6), (-22, -20), (0, -28), (22, -20), (28, 6), (0, 16)]), steel, pen.stroke('M-30 4Q0 14 30 4', c['gold'], 6), depth=.6)
    return move(arm, rotation=24) + move(thorn, -14, -18, -28) + shoulder


def boot_leg(pen, c, far=False):
    """A rubber boot for puddles."""
    a = c['accent']
    return pen.solid(curve([(-21, -22), (20, -22), (20, 8), (38, 18), (42, 34), (38, 42), (-18, 42), (-25, 32), (-21, 8)]), a,
                     pen.flat('M-60 34H60V60H-60Z', dark(a, .4)) + pen.stroke('M-40 -2H40', light(a, .7), 8, .8), depth=.6)


# Each arm, and the position of the hand's grip on the near one.
ARMS = {'paw': dict(draw=paw_arm, hand=(-26, 52)), 'wing': dict(draw=wing_arm, hand=(-16, 66)), 'claw': dict(draw=claw_arm, hand=(-32, 48)),
        'bug': dict(draw=bug_arm, hand=(32, 40)), 'sleeve': dict(draw=sleeve_arm, hand=(-30, 56)), 'tentacle': dict(draw=tentacle_arm, hand=(-44, 24)),
        'plate': dict(draw=plate_arm, hand=(-26, 52))}
LEGS = {'paw': paw_leg, 'hoof': hoof_leg, 'bird': bird_leg, 'stub': stub_leg, 'bug': bug_leg, 'boot': boot_leg, 'puddleboot': puddle_boot, 'cloudslipper': cloud_slipper}
