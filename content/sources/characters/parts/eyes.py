"""Pairs of eyes. The pivot is halfway between them. `lid`: 0 is open, 0.5 half closed, 1 closed."""
from .pen import curve, dark, ellipse, light, mix, sparkles

LASH = '#3a1d33'


def one_eye(pen, x, w, h, iris, lid, white='#ffffff', pupil=.56, slant=0, lash=LASH, slit=False):
    """One eye of half width w and half height h."""
    if lid >= 1:
        d = f'M{x - w:.1f} {h * .05:.1f}Q{x:.1f} {h * .72:.1f} {x + w:.1f} {h * .05:.1f}'
        return pen.stroke(d, lash, 6.5) + pen.stroke(
            f'M{x - w:.1f} {h * .05:.1f}L{x - w - 6:.1f} {-h * .05:.1f}', lash, 4.5)
    s = pen.lit
    d = ellipse(x, 0, w, h)
    ix, iw, ih = x + w * .12, w * .86, h * .88
    ball = pen.fill(d, mix(white, '#8c7ab8', .35), white, white, x1=.5, x2=.5)
    ball += pen.fill(ellipse(ix, h * .05, iw, ih), dark(iris, .95), dark(iris, .35), light(iris, .35), x1=.5, x2=.5)
    pw = iw * (.28 if slit else pupil)
    ball += pen.fill(ellipse(ix, 0, pw, ih * (.74 if slit else pupil + .06)), '#1d0f22', '#371d3c', x1=.5, x2=.5)
    ball += pen.glow(ix, h * .68, w * .75, light(iris, .8), .75)
    ball += pen.flat(ellipse(ix - s * w * .30, -h * .38, w * .31, h * .25), '#ffffff')
    ball += pen.flat(ellipse(ix + s * w * .34, h * .36, w * .15, h * .12), '#ffffff', .9)
    top = -h * (1 - lid * 1.05)
    if lid > 0:
        skin = pen.skin
        ball += (f'<path d="M{x - w * 2:.1f} {-h * 2:.1f}H{x + w * 2:.1f}V{top + 1:.1f}Q{x:.1f} {top - h * .1:.1f} '
                 f'{x - w * 2:.1f} {top + 1:.1f}Z" fill="{skin}"/>')
        below = f'M{x - w * 2:.1f} {top:.1f}H{x + w * 2:.1f}V{h * 2:.1f}H{x - w * 2:.1f}Z'
        return (pen.clip(below, pen.flat(ellipse(x, 0, w + 2, h + 2), lash, .55)) + pen.clip(d, ball)
                + pen.stroke(f'M{x - w:.1f} {top + 3:.1f}Q{x:.1f} {top - h * .12:.1f} {x + w:.1f} {top + 3:.1f}', lash, 6))
    lid_line = (f'M{x - w - 4:.1f} {-h * .28:.1f}C{x - w * .9:.1f} {-h * 1.22:.1f} {x + w * .9:.1f} {-h * 1.22:.1f} '
                f'{x + w + 1:.1f} {-h * .35:.1f}C{x + w * .8:.1f} {-h * 1.02:.1f} {x - w * .7:.1f} {-h * 1.02:.1f} '
                f'{x - w - 4:.1f} {-h * .28:.1f}Z')
    return (pen.flat(ellipse(x, 0, w + 2, h + 2), lash, .55) + pen.clip(d, ball)
            + f'<path d="{lid_line}" fill="{lash}" stroke="{lash}" stroke-width="2.5" stroke-linejoin="round"/>')


def brow(pen, x, y, w, slant, colour, width=7):
    return pen.stroke(f'M{x - w} {y + slant}Q{x} {y - 7} {x + w} {y - slant}', colour, width)


def hue(c):
    return dark(c['coat'], .8)


def round_eyes(pen, c, lid):
    drop = 9 * lid
    return (one_eye(pen, -50, 25, 33, c['iris'], lid) + one_eye(pen, 50, 21, 32, c['iris'], lid)
            + brow(pen, -55, -50 + drop, 14, 3, hue(c)) + brow(pen, 52, -50 + drop, 11, -3, hue(c)))


def almond(pen, c, lid):
    """Long lashes, gentle."""
    text = one_eye(pen, -50, 25, 32, c['iris'], lid) + one_eye(pen, 50, 21, 31, c['iris'], lid)
    y = 4 if lid >= 1 else -12 * (1 - lid)
    text += pen.stroke(f'M-75 {y}l-11 -8M-72 {y - 9}l-9 -11M72 {y}l9 -8M69 {y - 9}l8 -11', LASH, 4.5)
    return text


def owl(pen, c, lid):
    """Very large, ringed."""
    rim = light(c['coat'], .2) if lid >= 1 else c.get('mark', dark(c['coat'], .2))
    ring = pen.flat(ellipse(-56, 0, 40, 42), rim) + pen.flat(ellipse(54, 0, 34, 41), rim)
    return ring + one_eye(pen, -56, 34, 36, c['iris'], lid, pupil=.62) + one_eye(pen, 54, 28.5, 35, c['iris'], lid, pupil=.62)


def button(pen, c, lid):
    """Bright black beads."""
    if lid >= 1:
        return one_eye(pen, -48, 17, 20, LASH, 1) + one_eye(pen, 48, 15, 20, LASH, 1)
    text = ''
    for x, w, h in ((-48, 18, 25), (48, 15.5, 24)):
        h *= 1 - lid * .5
        d = ellipse(x, 0, w, h)
        text += pen.fill(d, '#3c2236', '#1d0f22', dark(c['iris'], .2), x1=.5, x2=.5)
        text += pen.flat(ellipse(x - pen.lit * w * .28, -h * .4, w * .38, h * .28), '#ffffff')
        text += pen.flat(ellipse(x + pen.lit * w * .3, h * .42, w * .2, h * .14), '#ffffff', .8)
    return text + brow(pen, -50, -38 + 8 * lid, 11, 2, hue(c), 6) + brow(pen, 50, -38 + 8 * lid, 9, -2, hue(c), 6)


def sly(pen, c, lid):
    """Glowing slits under lowered brows."""
    text = (one_eye(pen, -50, 27, 30, c['iris'], lid, c.get('white', '#fff6c4'), slit=True)
            + one_eye(pen, 48, 23, 29, c['iris'], lid, c.get('white', '#fff6c4'), slit=True))
    if lid >= 1:
        return text + _frown(pen, c, 10)
    return text + _frown(pen, c, 7 * lid)


def _frown(pen, c, drop):
    """Heavy brows that slope towards the nose and cover the top of the eyes."""
    near = curve([(-88, -38 + drop), (-54, -44 + drop), (-20, -14 + drop, 'c'), (-24, -28 + drop), (-52, -56 + drop)])
    far = curve([(80, -38 + drop), (52, -44 + drop), (22, -14 + drop, 'c'), (26, -28 + drop), (52, -56 + drop)])
    tint = c.get('brow', hue(c))
    return ''.join(f'<path d="{d}" fill="{tint}" stroke="{tint}" stroke-width="5" stroke-linejoin="round"/>' for d in (near, far))


def odd(pen, c, lid):
    """One large and one small eye: silly."""
    return (one_eye(pen, -46, 33, 37, c['iris'], lid, c.get('white', '#fffbe0'), pupil=.44)
            + one_eye(pen, 48, 21, 24, c['iris'], lid, c.get('white', '#fffbe0'), pupil=.5)
            + brow(pen, -52, -54 + 9 * lid, 19, -5, c.get('brow', hue(c)), 9) + brow(pen, 50, -42 + 9 * lid, 13, 6, c.get('brow', hue(c)), 9))


def sleepy(pen, c, lid):
    return (one_eye(pen, -50, 26, 30, c['iris'], max(.35, lid)) + one_eye(pen, 50, 22, 29, c['iris'], max(.35, lid))
            + brow(pen, -55, -42, 15, -3, hue(c)) + brow(pen, 52, -42, 12, 3, hue(c)))


def starry(pen, c, lid):
    """Round eyes with a star in them."""
    text = round_eyes(pen, c, lid)
    if lid:
        return text
    return text + sparkles('#fff6b8', (-46, 6, 1), (54, 6, 1))


def glow(pen, c, lid):
    """Two lights in the dark of a hood or a helmet."""
    text = ''
    for x, w in ((-42, 21), (46, 18)):
        d = (f'M{x - w} 2Q{x} 12 {x + w} 2' if lid >= 1 else
             curve([(x - w, 4), (x - w * .5, -22 * (1 - lid)), (x + w * .5, -24 * (1 - lid)), (x + w, 2), (x + w * .5, 18), (x - w * .5, 19)]))
        text += pen.glow(x, 0, 42, c['iris'], .55)
        text += (pen.stroke(d, c['iris'], 7) if lid >= 1 else
                 pen.fill(d, light(c['iris'], 1), light(c['iris'], .5), c['iris'], x1=.5, x2=.5) + pen.flat(ellipse(x - pen.lit * 5, -5, 5, 7), '#ffffff', .9))
    return text


EYES = {'round': round_eyes, 'almond': almond, 'owl': owl, 'button': button, 'sly': sly, 'odd': odd, 'sleepy': sleepy,
        'starry': starry, 'glow': glow}
