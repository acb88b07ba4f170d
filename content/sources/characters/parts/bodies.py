"""Bodies and their patterns. The pivot is between the hips; y is down."""
from .pen import curve, dark, ellipse, light

# Each body: its outline, and the positions where other parts are attached.
BODIES = {
    'pear': dict(
        path=curve([(-26, -116), (26, -116), (50, -76), (63, -32), (48, 6), (0, 16), (-48, 6), (-63, -32), (-50, -76)]),
        neck=(2, -110), arm_near=(-36, -84), arm_far=(36, -84), tail=(-42, -12), wings=(-12, -84), legs=27),
    'round': dict(
        path=curve([(-34, -112), (34, -112), (66, -78), (78, -34), (60, 8), (0, 20), (-60, 8), (-78, -34), (-66, -78)]),
        neck=(2, -106), arm_near=(-48, -80), arm_far=(48, -80), tail=(-54, -10), wings=(-20, -80), legs=33),
    'long': dict(
        path=curve([(-32, -126), (32, -126), (52, -88), (58, -40), (48, 6), (0, 16), (-48, 6), (-58, -40), (-52, -88)]),
        neck=(2, -118), arm_near=(-38, -92), arm_far=(38, -92), tail=(-40, -8), wings=(-12, -90), legs=27),
    'egg': dict(
        path=curve([(0, -132), (58, -112), (82, -62), (76, -10), (40, 18), (0, 22), (-40, 18), (-76, -10), (-82, -62),
                    (-58, -112)]),
        neck=(2, -96), arm_near=(-62, -86), arm_far=(62, -86), tail=(-50, 0), wings=(-24, -84), legs=28),
    'stem': dict(
        path=curve([(-28, -108), (28, -108), (38, -70), (52, -26), (50, 4), (0, 16), (-50, 4), (-52, -26), (-38, -70)]),
        neck=(0, -102), arm_near=(-32, -78), arm_far=(32, -78), tail=(-40, -10), wings=(-10, -80), legs=24),
    'drip': dict(
        path=curve([(-22, -104), (22, -104), (46, -66), (60, -22), (66, 10), (54, 26), (42, 10), (28, 8), (20, 24),
                    (10, 34), (0, 22), (-10, 8), (-26, 10), (-36, 30), (-50, 34), (-60, 14), (-60, -22), (-46, -66)]),
        neck=(0, -98), arm_near=(-34, -74), arm_far=(34, -74), tail=(-46, -8), wings=(-10, -76), legs=24),
    'shell': dict(
        path=curve([(-52, -118), (10, -120), (50, -92), (64, -40), (50, 4), (4, 18), (-56, 14), (-98, -18), (-106, -66),
                    (-88, -104)]),
        neck=(30, -92), arm_near=(4, -60), arm_far=(58, -58), tail=(-60, 0), wings=(-40, -110), legs=34, back=(0, 0)),
    'heap': dict(
        path=curve([(-34, -112), (34, -112), (74, -80), (92, -36), (104, 8), (130, 34), (116, 46), (84, 40), (66, 46), (40, 42), (14, 48),
                    (-22, 42), (-48, 48), (-78, 40), (-112, 47), (-132, 36), (-106, 10), (-92, -36), (-74, -80)]),
        neck=(2, -104), arm_near=(-64, -78), arm_far=(64, -78), tail=(-84, 10), wings=(-30, -84), legs=36),
    'chest': dict(
        path=curve([(-36, -138), (40, -138), (72, -102), (74, -62), (56, -20), (48, 6), (0, 16), (-48, 6), (-54, -20), (-70, -62), (-68, -102)]),
        neck=(4, -128), arm_near=(-50, -100), arm_far=(52, -100), tail=(-44, -14), wings=(-16, -100), legs=29),
    'candle': dict(
        path=curve([(-52, -112), (52, -112), (58, -88), (56, -30), (62, 6), (44, 20), (0, 22), (-44, 20), (-62, 6), (-56, -30), (-58, -88)]),
        neck=(0, -98), arm_near=(-48, -74), arm_far=(48, -74), tail=(-50, 0), wings=(-16, -80), legs=28),
    'robe': dict(
        path=curve([(-32, -112), (32, -112), (56, -76), (68, -30), (80, 10), (98, 40), (66, 46), (44, 40), (14, 48), (-16, 41), (-46, 48), (-72, 42),
                    (-98, 44), (-80, 10), (-68, -30), (-56, -76)]),
        neck=(0, -104), arm_near=(-44, -80), arm_far=(44, -80), tail=(-70, 10), wings=(-16, -84), legs=30),
    'gown': dict(
        path=curve([(-26, -128), (26, -128), (36, -104), (28, -74), (48, -44), (96, -6), (134, 34), (112, 48), (84, 40), (58, 49), (28, 41), (0, 50), (-28, 41),
                    (-58, 49), (-84, 40), (-112, 48), (-134, 34), (-96, -6), (-48, -44), (-28, -74), (-36, -104)]),
        neck=(0, -118), arm_near=(-32, -102), arm_far=(32, -102), tail=(-80, 20), wings=(-12, -100), legs=30),
    'barrel': dict(
        path=curve([(-44, -118), (44, -118), (92, -86), (114, -36), (106, 10), (66, 32), (0, 40), (-66, 32), (-106, 10), (-114, -36), (-92, -86)]),
        neck=(2, -108), arm_near=(-84, -78), arm_far=(84, -78), tail=(-90, 0), wings=(-30, -84), legs=44),
    'bottle': dict(
        path=curve([(-90, -126, 'c'), (90, -126, 'c'), (90, -96, 'c'), (76, -88), (106, -58), (122, -22), (120, 22), (104, 46), (0, 52), (-104, 46), (-120, 22), (-122, -22),
                    (-106, -58), (-76, -88), (-90, -96, 'c')]),
        neck=(0, -128), arm_near=(-74, -116), arm_far=(74, -116), tail=(-90, 0), wings=(-30, -90), legs=30),
    'seal': dict(
        path=curve([(-46, -136), (14, -134), (54, -98), (66, -40), (56, 6), (30, 16), (8, 14), (-10, 30), (-28, 14), (-52, 16), (-70, 34), (-88, 14), (-110, -16),
                    (-118, -66), (-94, -114)]),
        neck=(32, -94), arm_near=(6, -60), arm_far=(60, -58), tail=(-60, 0), wings=(-40, -118), legs=34, back=(-2, -6)),
}


def body(pen, c, shape='pear', patterns=()):
    inner = ''.join(PATTERNS[p](pen, c) for p in patterns)
    return pen.solid(BODIES[shape]['path'], c['coat'], inner)


def belly(pen, c):
    return pen.fill(curve([(8, -90), (42, -62), (50, -18), (34, 12), (6, 18), (-24, 10), (-36, -20), (-26, -64)]),
                    light(c['belly'], .4), c['belly'], dark(c['belly'], .18))


def bib(pen, c):
    """Shaggy chest fur."""
    return pen.fill(curve([(-30, -130), (44, -130), (46, -78), (38, -66, 'c'), (34, -50, 'c'), (22, -52), (12, -30, 'c'),
                           (2, -50), (-10, -46, 'c'), (-14, -62), (-26, -62, 'c'), (-30, -84)]),
                    light(c['belly'], .4), c['belly'], dark(c['belly'], .15))


def spots(pen, c):
    places = [(-44, -64, 7), (-30, -40, 6), (-52, -34, 6), (-38, -14, 7), (-58, -8, 5), (-20, -78, 5), (52, -52, 5), (56, -24, 6)]
    return ''.join(pen.flat(ellipse(x, y, r, r * .85), light(c['belly'], .5), .9) for x, y, r in places)


def stripes(pen, c):
    tint = c.get('mark', dark(c['coat'], .5))
    return ''.join(pen.flat(curve([(-100, y), (-40, y + 10), (-14, y + 6, 'c'), (-40, y + 24), (-100, y + 18)]), tint, .75)
                   + pen.flat(curve([(100, y), (54, y + 10), (40, y + 6, 'c'), (54, y + 24), (100, y + 18)]), tint, .75)
                   for y in (-84, -52, -20))


def feathers(pen, c):
    """Rows of scallops on a pale breast."""
    text = pen.fill(ellipse(10, -40, 58, 76), light(c['belly'], .4), c['belly'], dark(c['belly'], .2))
    for row, y in enumerate((-74, -52, -30, -8)):
        for i in range(-3, 4):
            x = 10 + (i + row % 2 * .5) * 21
            if abs(x - 10) < 48 - abs(y + 36) * .35:
                text += pen.stroke(f'M{x - 8} {y}Q{x} {y + 13} {x + 8} {y}', c.get('mark', dark(c['coat'], .2)), 4, .65)
    return text


def gloss(pen, c):
    """Wet shine and bubbles."""
    s = pen.lit
    return (pen.flat(curve([(-s * 34, -80), (-s * 22, -84), (-s * 34, -50), (-s * 42, -24), (-s * 48, -36)]), '#ffffff', .55)
            + pen.flat(ellipse(-s * 42, -8, 4.5, 6), '#ffffff', .5)
            + pen.flat(ellipse(s * 24, -18, 9), light(c['coat'], .5), .4) + pen.flat(ellipse(s * 36, -40, 5), light(c['coat'], .5), .4))


def _cases(pen, c, marks):
    """Wing cases on the back, and a ringed belly in front of them."""
    text = marks + pen.stroke(curve([(-34, -146), (-40, -70), (-44, -20), (-58, 34)], closed=False), dark(c['coat'], .8), 4, .6)
    text += pen.fill(curve([(20, -140), (80, -140), (90, 30), (-8, 34), (4, -10), (22, -50)]), light(c['belly'], .35), c['belly'], dark(c['belly'], .25))
    for y in (-62, -38, -14):
        text += pen.stroke(f'M12 {y + 4}Q40 {y + 14} 74 {y}', dark(c['belly'], .5), 3.5, .6)
    text += pen.stroke(curve([(24, -140), (26, -70), (8, -14), (-8, 34)], closed=False), dark(c['coat'], .95), 5)
    return text + pen.flat(ellipse(-44 - pen.lit * 26, -100, 16, 6), '#ffffff', .55)


def shell(pen, c):
    """A beetle's back with round spots."""
    mark = c.get('mark', dark(c['coat'], .5))
    return _cases(pen, c, ''.join(pen.flat(ellipse(x, y, r, r * 1.1), mark, .85)
                                  for x, y, r in ((-72, -70, 13), (-16, -84, 10), (-22, -34, 13), (-74, -24, 10))))


def bolts(pen, c):
    """A beetle's back struck by lightning."""
    return _cases(pen, c, ''.join(pen.stroke(d, dark(c['mark'], .6), 17) + pen.stroke(d, c['mark'], 9)
                                  for d in ('M-120 -84L-84 -66L-90 -44L-52 -30L-62 -4L-30 20', 'M-42 -130L-20 -96L-32 -78L4 -54')))


def stamp(pen, c):
    """A back of sealing wax, stamped with a quill."""
    x, y = -56, -54
    ring = (pen.fill(ellipse(x, y, 45, 49), dark(c['coat'], .5), c['coat'], light(c['coat'], .25)) + pen.stroke(ellipse(x, y, 45, 49), dark(c['coat'], .8), 3.5, .7)
            + pen.stroke(ellipse(x + 1.5, y + 2.5, 45, 49), light(c['coat'], .8), 2.5, .6))
    feather = curve([(-22, 30), (-18, 2), (-2, -24), (24, -34, 'c'), (22, -8), (10, 4), (12, 10), (-6, 20)])
    feather = pen.flat(feather, light(c['coat'], .5)) + pen.stroke('M-27 38Q-10 0 18 -28', dark(c['coat'], .6), 4)
    return _cases(pen, c, ring + f'<g transform="translate({x} {y})">{feather}</g>')


def plates(pen, c):
    """Broad belly scales."""
    text = belly(pen, c)
    return text + ''.join(pen.stroke(f'M-30 {y}Q8 {y + 12} 46 {y}', dark(c['belly'], .45), 3.5, .55) for y in (-62, -42, -22, -2))


def armour(pen, c):
    """A breastplate with a rose, over a skirt of iron leaves."""
    text = pen.flat('M-120 -34Q0 -14 120 -34V60H-120Z', dark(c['coat'], .5))
    for x in (-56, -28, 0, 28, 56):
        text += pen.fill(curve([(x - 17, -34), (x + 17, -34), (x + 15, -4), (x, 18, 'c'), (x - 15, -4)]), light(c['coat'], .35), c['coat'], dark(c['coat'], .45))
        text += pen.stroke(f'M{x} -24V10', dark(c['coat'], .7), 3, .5)
    text += pen.stroke('M-90 -34Q0 -14 90 -34', c['gold'], 9) + pen.stroke('M-90 -29Q0 -9 90 -29', dark(c['gold'], .7), 2.5, .7)
    return text + pen.stroke('M8 -130V-30', light(c['coat'], .6), 4, .6)


def embers(pen, c):
    """Glowing cracks."""
    cracks = 'M-80 -6L-50 -18L-38 -2L-14 -12M24 50L30 22L48 12L52 -8L84 -16M-40 56L-30 34L-44 20M-14 -60L-2 -40L-10 -24'
    return pen.blurred(pen.stroke(cracks, c['iris'], 15, .7), 5) + pen.stroke(cracks, light(c['iris'], .5), 4)


def waistcoat(pen, c):
    """A waistcoat that is a little too tight, with a watch chain."""
    vest = curve([(-34, -130), (12, -84), (56, -130), (120, -90), (120, 4), (20, 18, 'c'), (8, 8, 'c'), (-6, 18, 'c'), (-120, 4), (-120, -90)])
    text = pen.fill(vest, light(c['accent'], .25), c['accent'], dark(c['accent'], .35)) + pen.stroke(vest, dark(c['accent'], .85), 4.5)
    text += pen.stroke('M10 -82Q14 -30 8 12', dark(c['accent'], .8), 3.5, .8)
    text += pen.stroke('M18 -30Q46 6 84 -24', dark(c['gold'], .7), 8) + pen.stroke('M18 -30Q46 6 84 -24', c['gold'], 4)
    return text + ''.join(pen.solid(ellipse(22, y, 6), c['gold'], depth=.3, width=2.5) for y in (-62, -34, -6))


def glass(pen, c):
    """Clear glass, half full of ink, with a gilded rim and a label."""
    s = pen.lit
    text = pen.fill('M-130 -140H130V60H-130Z', '#eefbff', '#bfe6f0', x1=.5, x2=.5) + pen.fill('M-130 -34Q-60 -48 0 -34T130 -34V60H-130Z', light(c['ink'], .2), c['ink'], dark(c['ink'], .5))
    text += pen.stroke('M-130 -34Q-60 -48 0 -34T130 -34', light(c['ink'], .6), 5, .8)
    text += pen.fill('M-120 -140H120V-92H-120Z', light(c['gold'], .4), c['gold'], dark(c['gold'], .4)) + pen.stroke('M-120 -92H120', dark(c['gold'], .8), 4.5, .9)
    label = curve([(-42, -24, 'c'), (0, -18), (42, -24, 'c'), (46, 4), (42, 30, 'c'), (0, 36), (-42, 30, 'c'), (-46, 4)])
    text += pen.solid(label, '#fff4da', pen.stroke('M-26 0q6 -9 12 0t12 0t12 0t12 0M-22 16q6 -8 12 0t12 0t12 0', '#8a6a4a', 3.5, .8), depth=.4, width=3.5)
    return text + pen.stroke(f'M{-s * 98} -40Q{-s * 108} -6 {-s * 98} 24', '#ffffff', 9, .75) + pen.flat(ellipse(s * 88, 20, 5, 8), '#ffffff', .5)


def ruffles(pen, c):
    """Tiers of silk with inky hems."""
    text = pen.fill('M-36 -140H36L26 -70H-26Z', dark(c['accent'], .1), dark(c['accent'], .4))
    for y, tint in ((-34, c['accent']), (0, light(c['accent'], .2))):
        hem = f'M-150 {y}' + 'q12 17 25 0' * 12
        text += pen.fill(hem + 'V-80H-150Z' if y < 0 else hem + 'V-22' + 'q-12 17 -25 0' * 12 + 'Z', light(tint, .35), tint, dark(tint, .3))
        text += pen.stroke(hem, dark(tint, .85), 4, .8)
    return text + pen.stroke('M-60 40Q-40 -20 -16 -66M60 40Q40 -20 16 -66', dark(c['accent'], .7), 3.5, .35)


PATTERNS = {'belly': belly, 'bib': bib, 'spots': spots, 'stripes': stripes, 'feathers': feathers, 'gloss': gloss, 'plates': plates,
            'shell': shell, 'bolts': bolts, 'stamp': stamp, 'armour': armour, 'embers': embers, 'waistcoat': waistcoat, 'glass': glass,
            'ruffles': ruffles}
