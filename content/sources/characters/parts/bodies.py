"""Bodies and the patterns that lie on them. Pivot: between the hips; y is down."""
from .pen import curve, dark, ellipse, light

# Each body: its outline, and where other parts join it.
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


def shell(pen, c):
    """Wing cases on the back, and a ringed belly before them."""
    front = curve([(20, -130), (80, -130), (90, 30), (-8, 34), (4, -10), (22, -50)])
    text = pen.fill(front, light(c['belly'], .35), c['belly'], dark(c['belly'], .25))
    for y in (-62, -38, -14):
        text += pen.stroke(f'M12 {y + 4}Q40 {y + 14} 74 {y}', dark(c['belly'], .5), 3.5, .6)
    text += pen.stroke(curve([(24, -130), (26, -70), (8, -14), (-8, 34)], closed=False), dark(c['coat'], .95), 5)
    text += pen.stroke(curve([(-34, -126), (-40, -70), (-44, -20), (-58, 24)], closed=False), dark(c['coat'], .8), 4, .6)
    mark = c.get('mark', dark(c['coat'], .5))
    for x, y, r in ((-72, -70, 13), (-16, -84, 10), (-22, -34, 13), (-74, -24, 10)):
        text += pen.flat(ellipse(x, y, r, r * 1.1), mark, .85)
    s = pen.lit
    return text + pen.flat(ellipse(-44 - s * 26, -100, 16, 6), '#ffffff', .55)


def plates(pen, c):
    """Broad belly scales."""
    text = belly(pen, c)
    return text + ''.join(pen.stroke(f'M-30 {y}Q8 {y + 12} 46 {y}', dark(c['belly'], .45), 3.5, .55) for y in (-62, -42, -22, -2))


PATTERNS = {'belly': belly, 'bib': bib, 'spots': spots, 'stripes': stripes, 'feathers': feathers, 'gloss': gloss,
            'shell': shell, 'plates': plates}
