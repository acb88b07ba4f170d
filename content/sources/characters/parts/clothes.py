"""The clothes that players can put on their creatures."""
import math

from .bodies import BODIES
from .pen import curve, dark, ellipse, light, line, move, sparkles


def paper_crown(pen, c):
    """A crown folded from a page of a fairy tale."""
    paper = '#fff6e0'
    d = curve([(-72, 12, 'c'), (-88, -56, 'c'), (-46, -26, 'c'), (-28, -84, 'c'), (4, -32, 'c'), (42, -86, 'c'), (54, -28, 'c'), (92, -54, 'c'), (72, 10, 'c'), (0, 24)])
    words = ''.join(pen.stroke(f'M{x} {y}' + 'q5 -6 10 0t10 0' * n, '#8a6a4a', 3, .7)
                    for x, y, n in ((-62, -8, 2), (-8, -4, 3), (-32, -34, 1), (30, -34, 1)))
    fold = pen.stroke('M-84 12Q0 32 84 10M-28 -84L-20 18M42 -86L30 18', dark(paper, .35), 2.6, .5)
    seal = pen.solid(ellipse(4, 8, 13), '#e5505c', pen.flat('M0 3L4 -3L9 3L6 14L1 13Z', '#ffffff', .5), depth=.5, width=3.5)
    return pen.solid(d, paper, words + fold, depth=.6, outline=dark('#b98a5a', .6)) + seal


def sunflower_hat(pen, c):
    """A straw hat, pulled far down, with a sunflower in front."""
    straw = '#f0c870'
    weave = ''.join(pen.stroke(f'M-150 {y}Q0 {y + 22} 150 {y}', dark(straw, .4), 2.6, .5) for y in (-112, -92, -72, -52, -32))
    dome = pen.solid(curve([(-92, 4), (-90, -52), (-58, -98), (0, -114), (58, -98), (90, -52), (92, 4), (0, 26)]), straw, weave, depth=.8)
    band = pen.clip('M-89 -34Q0 -6 89 -34L94 4Q0 36 -94 4Z', pen.fill('M-100 -50H100V40H-100Z', '#6fae3c', dark('#6fae3c', .3)))
    rays = ''.join(pen.stroke(f'M{x * .5} 0L{x} 40', dark(straw, .4), 2.6, .5) for x in range(-140, 141, 20))
    brim = pen.solid(curve([(-138, 16), (-96, -8), (-40, 6), (0, 10), (40, 6), (96, -8), (138, 14), (116, 36), (56, 42), (0, 40), (-56, 42), (-116, 36)]), straw, rays, depth=.7)
    petal = curve([(-9, -14), (-11, -32), (0, -50, 'c'), (11, -32), (9, -14)])
    ring = ''.join(move(pen.solid(petal, tint, depth=.35, width=3), rotation=i * 30 + half) for half, tint in ((15, '#f0962a'), (0, '#ffc53a')) for i in range(12))
    heart = pen.solid(ellipse(0, 0, 22), '#7a4428', ''.join(pen.flat(ellipse(9 * math.cos(i), 9 * math.sin(i), 2.2), '#c8844a', .8) for i in range(6)), depth=.5, width=3.5)
    return dome + band + brim + move(ring + heart, -44, -16, -8, .92)


def rosette(pen, c):
    """A first-prize rosette."""
    a = '#3c97e6'
    tails = ''.join(move(pen.solid(curve([(-9, 0, 'c'), (9, 0, 'c'), (11, 46, 'c'), (0, 36, 'c'), (-11, 46, 'c')]), a, depth=.4, width=3.5), 0, 8, rotation) for rotation in (16, -16))
    points = [((24 if i % 2 else 29) * math.cos(i * math.pi / 10), (24 if i % 2 else 29) * math.sin(i * math.pi / 10)) for i in range(20)]
    return tails + pen.solid(curve(points), a, depth=.5, width=3.5) + pen.solid(ellipse(0, 0, 17), '#fff6e0', depth=.4, width=2.5) + sparkles('#f0a62c', (0, 0, 1.15))


def amulet(pen, c):
    """A large jewel on a golden chain."""
    gold = '#ffc53a'
    chain = 'M-50 -12Q-34 26 2 40Q38 26 52 -12'
    stone = pen.solid(curve([(-20, -8, 'c'), (-10, -22, 'c'), (10, -22, 'c'), (20, -8, 'c'), (0, 20, 'c')]), '#a760de',
                      pen.stroke('M-20 -8H20M-8 -8L0 18L8 -8M-8 -8L-10 -22M8 -8L10 -22', light('#a760de', .7), 2.4, .7), depth=.5, width=3)
    setting = pen.solid(ellipse(0, -2, 30, 29), gold, depth=.5, width=4)
    return (pen.stroke(chain, line(gold), 11) + pen.stroke(chain, gold, 5.5) + f'<g stroke-dasharray="2 9">{pen.stroke(chain, dark(gold, .7), 4, .9)}</g>'
            + move(setting + stone, 2, 48) + sparkles('#ffffff', (16, 34, .8)))


def woolly_scarf(pen, c):
    """A long scarf, knitted in two colours."""
    a, b = '#3f9a8a', '#ffe7b0'
    end = curve([(-40, 10), (-16, 8), (-14, 44), (-18, 80), (-44, 80), (-42, 44)])
    stripes = ''.join(pen.flat(f'M-60 {y}H10V{y + 11}H-60Z', b, .9) for y in (26, 48, 70))
    fringe = ''.join(pen.stroke(f'M{x} 80v11', line(a), 7) + pen.stroke(f'M{x} 80v11', b, 3.5) for x in (-41, -33, -25))
    knots = ''.join(pen.flat(f'M{x - 5} -40L{x + 7} -40L{x + 5} 60L{x - 7} 60Z', b, .9) for x in (-48, -22, 22, 48))
    band = pen.solid(curve([(-58, -20), (0, -6), (58, -20), (66, 6), (46, 27), (0, 36), (-46, 27), (-66, 6)]), a, knots, depth=.6)
    return fringe + pen.solid(end, a, stripes, depth=.6) + band


def rope_belt(pen, c):
    """A belt around the body whose shape is given by the colours' entry "body"."""
    rope = '#d8a860'
    shape = BODIES[c.get('body', 'pear')]['path']
    band = 'M-150 -12Q0 22 150 -12V8Q0 44 -150 8Z'
    turns = ''.join(pen.stroke(f'M{x} -16L{x + 15} 40', dark(rope, .7), 3.2, .75) for x in range(-140, 141, 15))
    around = (f'<g transform="translate(0 34)">{pen.clip(shape, move(pen.solid(band, rope, turns, depth=.5), 0, -34))}</g>')
    ends = ''.join(pen.stroke(d, line(rope), 14) + pen.stroke(d, rope, 7) for d in ('M16 14Q10 34 2 44', 'M20 14Q28 32 40 38'))
    return around + ends + pen.solid(ellipse(18, 12, 13, 11), rope, pen.stroke('M8 4Q18 14 28 6M8 14Q18 24 28 16', dark(rope, .7), 3, .7), depth=.4, width=3.5)


def puddle_boot(pen, c, far=False):
    """A high rubber boot."""
    a = '#ffc53a'
    return pen.solid(curve([(-25, -14), (0, -9), (25, -14), (25, 8), (43, 16), (47, 34), (42, 45), (-22, 45), (-30, 33), (-27, 8)]), a,
                     pen.flat('M-60 35H60V60H-60Z', '#e5505c') + pen.stroke('M-40 -4Q0 4 40 -4', '#e5505c', 8), depth=.6)


def cloud_slipper(pen, c, far=False):
    """A slipper shaped like a small cloud."""
    puffs = ((-19, 27, 15), (2, 22, 17), (24, 26, 15), (36, 32, 11), (-4, 34, 14), (18, 35, 13))
    a = '#dcecff'
    return (''.join(pen.flat(ellipse(x, y, r + 4.5), '#6f8cc0') for x, y, r in puffs)
            + ''.join(pen.fill(ellipse(x, y, r), '#ffffff', a, dark(a, .15), cx=.38, cy=.3, r=.75) for x, y, r in puffs))


CLOTHES = {
    'papercrown': dict(draw=paper_crown, on='hat', order=74, layer='HatFront'), 'sunflowerhat': dict(draw=sunflower_hat, on='hat', order=74, layer='HatFront'),
    'rosette': dict(draw=rosette, on='neck', order=46, layer='Jacket'), 'amulet': dict(draw=amulet, on='neck', order=45, layer='Necklace'),
    'woollyscarf': dict(draw=woolly_scarf, on='neck', order=46, layer='Collar'), 'ropebelt': dict(draw=rope_belt, on='waist', order=31, layer='Belt'),
}
