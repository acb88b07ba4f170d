"""Heads with their face markings. Pivot: neck; the face looks a little to the right."""
from .pen import curve, dark, ellipse, light, mix, move


def fox(pen, c):
    d = curve([(0, -162), (66, -142), (100, -92), (106, -62), (128, -36, 'c'), (108, -27), (110, -8, 'c'), (78, 0),
               (30, 12), (-28, 10), (-74, 0), (-106, -6, 'c'), (-103, -26), (-126, -38, 'c'), (-105, -66),
               (-100, -96), (-68, -142)])
    mask = curve([(-140, -62), (-92, -66), (-48, -40), (-2, -50), (22, -78), (48, -50), (82, -44), (112, -66), (140, -60),
                  (130, 30), (-130, 30)])
    inner = pen.fill(mask, light(c['belly'], .5), c['belly'], dark(c['belly'], .14))
    inner += pen.glow(-72, -28, 27, '#ff7f6e', .5) + pen.glow(90, -30, 22, '#ff7f6e', .5)
    tuft = pen.fill(curve([(-14, -170), (22, -170), (20, -140), (10, -118, 'c'), (4, -134), (-6, -126, 'c'), (-10, -146)]),
                    light(c['coat'], .6), light(c['coat'], .2))
    return pen.solid(d, c['coat'], inner + tuft) + nose(pen, 27, -45, 15)


def nose(pen, x, y, r, colour='#4a2536'):
    d = curve([(x - r, y - r * .55), (x, y - r * .8), (x + r, y - r * .55), (x + r * .55, y + r * .35), (x, y + r * .7),
               (x - r * .55, y + r * .35)])
    return (pen.fill(d, mix(colour, '#ffffff', .12), colour, dark(colour, .5))
            + pen.flat(ellipse(x - pen.lit * r * .3, y - r * .36, r * .36, r * .2), '#ffffff', .75))


HEADS = {
    'fox': dict(draw=fox, eyes=(22, -76), mouth=(27, -32), ears=(-58, 56, -128), horns=(0, -140), hat=(0, -150)),
}
