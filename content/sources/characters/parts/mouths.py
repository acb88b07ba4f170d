"""Mouths. Pivot: just under the nose. `mood`: calm, open (a shout) or hurt."""
from .pen import curve, dark, ellipse, light

INK = '#5a2638'


def open_mouth(pen, w, h, x=0, y=2, teeth=''):
    d = curve([(x - w, y, 'c'), (x, y + 3), (x + w, y, 'c'), (x + w * .7, y + h * .7), (x, y + h), (x - w * .7, y + h * .7)])
    inner = pen.fill(d, '#7a1f3a', '#a83250', x1=.5, x2=.5) + pen.fill(
        ellipse(x + 1, y + h * .95, w * .62, h * .45), '#ff9a98', '#f0667c') + teeth
    return pen.clip(d, inner) + pen.stroke(d, INK, 4.5)


def hurt(pen, w=16):
    return pen.stroke(f'M{-w} 16Q{-w * .5} 6 0 12T{w} 9', INK, 5.5)


def smile(pen, c, mood):
    if mood == 'hurt':
        return hurt(pen)
    if mood == 'open':
        return open_mouth(pen, 21, 28)
    return pen.stroke('M-20 1Q-12 13 0 3Q12 13 20 1', INK, 5) + pen.stroke('M0 -5L0 3', INK, 4)


MOUTHS = {'smile': smile}
