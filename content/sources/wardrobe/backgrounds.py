"""Scenery for creatures: a picture behind the creature and one in front of its feet. Both are as wide as the area of the
creature."""
import math
import random

from parts.hats import flower
from parts.pen import Pen, curve, dark, ellipse, light, move, sparkles

SIZE, FRONT = 640, 120   # width and height of the picture behind, and height of the one in front
GROUND = 572             # y of the creature's feet


def round_view(pen, inner):
    """Cuts a picture to a circle."""
    rim, page = ellipse(320, 320, 308), ellipse(320, 320, 292)
    return pen.flat(rim, '#5a3a28', .35, blur=5) + pen.flat(rim, '#fcefcf') + pen.clip(page, inner) + pen.stroke(page, '#c8965a', 5)


def mound(pen, colour, width, height):
    """The ground on which the creature stands."""
    return pen.fill(ellipse(320, GROUND + 12, width, height), light(colour, .35), colour, dark(colour, .35))


def leaf(pen, colour):
    return pen.solid(curve([(0, -20, 'c'), (12, -6), (9, 10), (0, 20, 'c'), (-9, 10), (-12, -6)]), colour, pen.stroke('M0 -16V26', dark(colour, .5), 2.4, .7), depth=.4, width=2.5)


def grass(pen, colour, rng, left, right, count, width, height):
    """Tufts of grass along the lower edge of the ground."""
    text = ''
    for i in range(count):
        x = left + (right - left) * (i + rng.random() * .6) / count
        foot = GROUND + 12 - SIZE + FRONT + height * math.sqrt(1 - ((x - 320) / width) ** 2) - 3
        for lean in (-12, 0, 12):
            tall = rng.uniform(26, 48)
            text += pen.fill(f'M{x - 6:.0f} {foot:.0f}Q{x + lean * .3:.0f} {foot - tall * .6:.0f} {x + lean:.0f} {foot - tall:.0f}'
                             f'Q{x + lean * .6 + 4:.0f} {foot - tall * .4:.0f} {x + 6:.0f} {foot:.0f}Z', light(colour, .3), dark(colour, .2))
    return text


def morning(pen):
    rng = random.Random(4)
    rays = ''.join(f'M320 310L{320 + 300 * math.cos(a - .14):.0f} {310 + 300 * math.sin(a - .14):.0f}L{320 + 300 * math.cos(a + .14):.0f} {310 + 300 * math.sin(a + .14):.0f}Z'
                   for a in (i * math.pi / 6 for i in range(12)))
    rays = pen.fill(rays, (0, '#fffbe0', .7), (1, '#fffbe0', 0), cx=.5, cy=.5, r=.5)
    text = pen.glow(320, 310, 300, '#fff2a8', .8) + rays
    for i in range(26):
        angle = i / 26 * 2 * math.pi + rng.uniform(-.1, .1)
        if math.sin(angle) < .78:
            reach = rng.uniform(226, 284)
            text += move(leaf(pen, rng.choice(['#72bf3c', '#b4e06a', '#4f9a34', '#ffc53a'])), 320 + reach * math.cos(angle), 318 + reach * math.sin(angle) * .96,
                         math.degrees(angle) + rng.uniform(40, 130), rng.uniform(.7, 1.25))
    hill = 222, 40
    text += mound(pen, '#6fae3c', *hill)
    front = grass(pen, '#5fa838', rng, 128, 236, 5, *hill) + grass(pen, '#5fa838', rng, 420, 518, 5, *hill)
    return text, front + move(flower(pen, '#fff8ec'), 132, 76, 0, .9) + move(flower(pen, '#ff9ac0'), 506, 72, 20, .8) + move(flower(pen, '#fff8ec'), 470, 92, 40, .6)


def evening(pen):
    sky = pen.fill('M0 0H640V420H0Z', '#2a2f6a', '#7a4a9a', '#f0826a', '#ffd08a', x1=.5, x2=.5, y1=0, y2=1)
    sun = pen.glow(320, 400, 190, '#ffe9a8', .9) + pen.fill(ellipse(320, 396, 84), '#fffbe0', '#ffc86a')
    clouds = ''.join(pen.flat(curve([(x - w, y), (x - w * .4, y - 14), (x, y - 8), (x + w * .5, y - 18), (x + w, y), (x, y + 6)]), '#ffe2c8', .55)
                     for x, y, w in ((150, 200, 90), (470, 160, 110), (520, 280, 70), (120, 320, 60)))
    sea = pen.fill('M0 396Q320 388 640 396V640H0Z', '#f0a07a', '#5a4a9a', '#28306a', x1=.5, x2=.5, y1=0, y2=1)
    waves = ''.join(pen.stroke(f'M{x} {y}q14 -9 28 0t28 0t28 0', '#ffe6c0', 4, .6) for x, y in ((250, 420), (330, 440), (220, 462), (380, 474), (90, 440), (500, 450)))
    island = pen.flat(curve([(430, 398, 'c'), (470, 366), (520, 356), (566, 372), (600, 398, 'c')]), '#3a2f66', .9)
    island += pen.stroke('M512 360Q520 320 506 292', '#3a2f66', 7) + ''.join(pen.stroke(f'M506 292q{x} {y} {x * 2} {y + 18}', '#3a2f66', 7) for x, y in ((-20, -14), (20, -14), (-14, -4), (16, -2)))
    sand = mound(pen, '#f0cc90', 300, 52)
    shell = pen.solid(curve([(0, -18), (20, -10), (24, 10), (0, 20), (-24, 10), (-20, -10)]), '#ff9a8a', pen.stroke('M0 18V-16M0 18L-14 -12M0 18L14 -12', '#c85a5a', 2.6, .8), depth=.5, width=3)
    star = pen.solid(curve([((26 if i % 2 else 12) * math.sin(i * math.pi / 5), -(26 if i % 2 else 12) * math.cos(i * math.pi / 5)) for i in range(10)]), '#ffb43a', depth=.5, width=3)
    stones = ''.join(pen.solid(ellipse(x, y, r, r * .7), '#8a86b0', depth=.5, width=3) for x, y, r in ((168, 94, 15), (500, 92, 18), (468, 98, 11)))
    return round_view(pen, sky + clouds + sun + sea + waves + island + sand), stones + move(shell, 128, 84, -14) + move(star, 536, 80, 12)


def night(pen):
    rng = random.Random(11)
    sky = pen.fill('M0 0H640V640H0Z', '#141a44', '#2a3a7a', '#6a6ab0', x1=.5, x2=.5, y1=0, y2=1)
    stars = ''.join(pen.flat(ellipse(rng.uniform(30, 610), rng.uniform(30, 380), rng.uniform(1.5, 3.5)), '#fff6d8', rng.uniform(.5, 1)) for _ in range(70))
    stars += sparkles('#fff0b8', (130, 190, 1.6), (500, 250, 1.3), (250, 90, 1.2), (400, 150, .9), (90, 300, 1))
    moon = pen.glow(470, 140, 120, '#fff4c8', .6) + pen.fill(curve([(470, 84, 'c'), (520, 110), (524, 160), (484, 194, 'c'), (500, 150), (494, 112)]), '#fffbe6', '#ffe08a')

    def peaks(points, colour, snow):
        d = 'M0 640V%d' % points[0][1] + ''.join(f'L{x} {y}' for x, y in points) + 'V640Z'
        caps = ''.join(pen.flat(f'M{x} {y}L{x - 34} {y + 46}L{x - 12} {y + 36}L{x + 4} {y + 54}L{x + 18} {y + 36}L{x + 36} {y + 48}Z', snow, .9)
                       for (x, y), (_, before), (_, after) in zip(points[1:], points, points[2:]) if y < before and y < after)
        return pen.fill(d, light(colour, .2), dark(colour, .3), x1=.5, x2=.5, y1=0, y2=1) + caps

    far = peaks([(0, 420), (90, 330), (170, 410), (290, 270), (390, 400), (500, 300), (600, 410), (640, 380)], '#5a62a8', '#dfe6ff')
    near = peaks([(0, 470), (60, 440), (150, 500), (250, 430), (350, 500), (450, 420), (560, 490), (640, 450)], '#38407e', '#f2f5ff')
    snow = mound(pen, '#dfe8fc', 300, 52)
    pine = ''.join(pen.solid(f'M0 {y}L{w} {y + 34}H{-w}Z', '#2f5a6a', depth=.4, width=3) for y, w in ((22, 22), (2, 17), (-16, 12)))
    drift = pen.fill(curve([(90, 104), (130, 84), (190, 92), (220, 104)]), '#ffffff', '#c8d6f6') + pen.fill(curve([(430, 104), (480, 86), (530, 80), (560, 104)]), '#ffffff', '#c8d6f6')
    return round_view(pen, sky + stars + moon + far + near + snow), move(pine, 130, 44, 0, .95) + move(pine, 528, 38, 0, 1.1) + drift


BACKGROUNDS = {'Whisperleaf Morning': morning, 'Inkwash Evening': evening, 'Quillpeak Night': night}


def drawn(name):
    """The picture behind the creature, and the one in front."""
    return BACKGROUNDS[name](Pen())
