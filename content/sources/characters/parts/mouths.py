"""Mouths. The pivot is just under the nose. `mood` is "calm", "open" (shouting) or "hurt"."""
from .pen import curve, dark, ellipse, light, move

INK = '#5a2638'


def shout(pen, w, h, teeth=''):
    y = 2
    d = curve([(-w, y, 'c'), (0, y + 3), (w, y, 'c'), (w * .72, y + h * .7), (0, y + h), (-w * .72, y + h * .7)])
    inner = pen.fill(d, '#7a1f3a', '#a83250', x1=.5, x2=.5) + pen.fill(
        ellipse(1, y + h * .95, w * .62, h * .45), '#ff9a98', '#f0667c') + teeth
    return pen.clip(d, inner) + pen.stroke(d, INK, 4.5)


def hurt(pen, w=16):
    return pen.stroke(f'M{-w} 14Q{-w * .5} 4 0 10T{w} 7', INK, 5.5)


def smile(pen, c, mood):
    if mood == 'hurt':
        return hurt(pen)
    if mood == 'open':
        return shout(pen, 22, 27)
    return pen.stroke('M-20 1Q-12 13 0 3Q12 13 20 1', INK, 5) + pen.stroke('M0 -5L0 3', INK, 4)


def happy(pen, c, mood):
    """A small open laugh."""
    if mood != 'calm':
        return smile(pen, c, mood)
    return shout(pen, 16, 17)


def buck(pen, c, mood):
    """Two friendly front teeth."""
    teeth = pen.fill('M-9 0H9V12Q4 15 0 12Q-4 15 -9 12Z', '#ffffff', '#f4e6d0') + pen.stroke('M0 2V12', '#cbb6a4', 2)
    if mood == 'hurt':
        return hurt(pen)
    if mood == 'open':
        return shout(pen, 23, 28, teeth)
    return move(teeth, 0, 5, sx=.8) + pen.stroke('M-20 1Q-12 12 0 4Q12 12 20 1', INK, 5)


def beak(pen, c, mood):
    b = c['beak']
    if mood == 'calm':
        return pen.solid(curve([(0, -16), (15, -6), (12, 8), (0, 26, 'c'), (-12, 8), (-15, -6)]), b, depth=.45, width=3.5)
    gap = 13 if mood == 'open' else 6
    low = pen.solid(curve([(-10, 4), (10, 4), (6, 14 + gap), (0, 18 + gap, 'c'), (-6, 14 + gap)]), dark(b, .2),
                    pen.flat(ellipse(0, 6, 9, gap * .8), '#a83250'), depth=.3, width=3.5)
    return low + pen.solid(curve([(0, -16), (16, -6), (14, 5), (0, 16, 'c'), (-14, 5), (-16, -6)]), b, depth=.45, width=3.5)


def _fang(pen, x, y, h=11):
    return pen.fill(f'M{x - 5} {y}Q{x} {y - 1} {x + 5} {y}L{x + .5} {y + h}Z', '#ffffff', '#f3e4cf')


def smirk(pen, c, mood):
    """A lopsided grin with one tooth."""
    if mood == 'hurt':
        return hurt(pen, 20)
    if mood == 'open':
        return shout(pen, 30, 32, _fang(pen, -16, 3, 13) + _fang(pen, 15, 3, 13))
    return _fang(pen, 15, 5) + pen.stroke('M-26 4Q4 18 30 -6Q34 -10 36 -14', c.get('lip', INK), 5.5)


def grin(pen, c, mood):
    """A wide grin full of blunt teeth."""
    if mood == 'hurt':
        return hurt(pen, 24)
    deep = 32 if mood == 'open' else 21
    d = curve([(-38, -6, 'c'), (0, 4), (38, -8, 'c'), (28, deep - 8), (0, deep), (-28, deep - 8)])
    teeth = pen.fill('M-60 -20H60V11H-60Z' if mood == 'open' else 'M-60 -20H60V60H-60Z', '#ffffff', '#f6e8cf')
    gaps = ''.join(pen.stroke(f'M{x} -10L{x * .9} 40', '#cdb39c', 2.4) for x in (-24, -12, 0, 12, 24)) if mood != 'open' else \
        ''.join(pen.stroke(f'M{x} -10V11', '#cdb39c', 2.4) for x in (-24, -12, 0, 12, 24)) + pen.fill(ellipse(0, 33, 22, 12), '#ff9a98', '#f0667c')
    return pen.clip(d, pen.flat(d, '#7a1f3a') + teeth + gaps) + pen.stroke(d, c.get('lip', INK), 5)


def pout(pen, c, mood):
    if mood == 'open':
        return shout(pen, 15, 22)
    if mood == 'hurt':
        return hurt(pen, 14)
    return pen.stroke('M-13 9Q0 -3 13 9', c.get('lip', INK), 5.5)


def mandibles(pen, c, mood):
    """Two little pincers beside a smile."""
    spread = {'calm': 0, 'open': 16, 'hurt': -6}[mood]
    middle = shout(pen, 18, 20) if mood == 'open' else smile(pen, c, mood) if mood == 'calm' else hurt(pen, 12)
    one = pen.solid(curve([(-8, -4), (8, -6), (16, 8), (10, 26, 'c'), (4, 14), (-6, 8)]), c['horn'], depth=.4, width=3.5)
    return middle + move(one, -36, 6, spread) + move(one, 36, 6, -spread, -1, 1)


def hooked(pen, c, mood):
    """A bird of prey's beak."""
    b = c['beak']
    gap = {'calm': 0, 'open': 14, 'hurt': 6}[mood]
    low = '' if mood == 'calm' else pen.solid(curve([(-14, 2), (14, 2), (8, 12 + gap), (0, 15 + gap), (-8, 12 + gap)]), dark(b, .2),
                                              pen.flat(ellipse(0, 5, 10, gap * .8), '#a83250'), depth=.3, width=3.5)
    top = curve([(-24, -6), (-10, -22), (10, -22), (26, -6), (18, 8), (9, 14), (6, 30, 'c'), (-4, 18), (-16, 8)])
    return low + pen.solid(top, b, pen.stroke('M-8 -8l5 2M12 -8l-5 2', dark(b, .8), 3.5, .7), depth=.5, width=3.5)


def ember(pen, c, mood):
    """A jagged, glowing smile in the dark."""
    tall = {'calm': 6, 'open': 20, 'hurt': 3}[mood]
    d = f'M-28 -2L-14 6L-5 0L5 7L15 0L30 -6L20 {6 + tall}L10 {2 + tall}L1 {9 + tall}L-9 {3 + tall}L-18 {8 + tall}Z'
    if mood == 'hurt':
        d = 'M-22 10L-10 2L0 10L10 2L22 8L10 8L0 15L-10 8Z'
    return pen.blurred(pen.flat(d, c['iris'], .8), 5) + pen.fill(d, light(c['iris'], .8), c['iris'])


def grille(pen, c, mood):
    """Breathing slits in a visor."""
    tall = {'calm': 15, 'open': 24, 'hurt': 9}[mood]
    return ''.join(pen.stroke(f'M{x} {-4 + abs(x) * .12:.1f}v{tall - abs(x) * .2:.1f}', '#1d1626', 6.5) for x in (-32, -18, -4, 10, 24))


def moustache(pen, c, mood):
    """Waxed and curled up at the ends."""
    low = {'calm': pen.stroke('M-12 18Q0 26 14 17', INK, 5), 'open': move(shout(pen, 22, 26), 0, 8), 'hurt': move(hurt(pen, 14), 0, 14)}[mood]
    half = curve([(0, -8), (24, -8), (46, 2), (62, -8), (60, -24), (68, -26), (76, -8), (58, 16), (30, 18), (0, 8)])
    return low + ''.join(move(pen.solid(half, c['hair'], depth=.4, width=3.5), 0, 0, 0, s * .95, .95) for s in (-1, 1))


def lips(pen, c, mood):
    """Painted, with a knowing smile."""
    if mood == 'open':
        return shout(pen, 20, 25)
    if mood == 'hurt':
        return hurt(pen, 13)
    d = curve([(-20, -3, 'c'), (-7, -4), (0, -1), (7, -5), (23, -9, 'c'), (10, 10), (-6, 9)])
    return pen.fill(d, light(c['lip'], .3), c['lip']) + pen.stroke('M-20 -3Q2 6 23 -9', dark(c['lip'], .8), 3)


MOUTHS = {'smile': smile, 'happy': happy, 'buck': buck, 'beak': beak, 'smirk': smirk, 'grin': grin, 'pout': pout,
          'mandibles': mandibles, 'hooked': hooked, 'ember': ember, 'grille': grille, 'moustache': moustache, 'lips': lips}
