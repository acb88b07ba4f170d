"""Eye pairs. Pivot: the middle between the eyes. `lid`: 0 open, 0.5 half, 1 closed."""
from .pen import curve, dark, ellipse, light, mix, move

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
        return (pen.flat(ellipse(x, 0, w + 2, h + 2), lash, .55) + pen.clip(d, ball)
                + pen.stroke(f'M{x - w:.1f} {top + 3:.1f}Q{x:.1f} {top - h * .12:.1f} {x + w:.1f} {top + 3:.1f}', lash, 6))
    lid_line = (f'M{x - w - 4:.1f} {-h * .28:.1f}C{x - w * .9:.1f} {-h * 1.22:.1f} {x + w * .9:.1f} {-h * 1.22:.1f} '
                f'{x + w + 1:.1f} {-h * .35:.1f}C{x + w * .8:.1f} {-h * 1.02:.1f} {x - w * .7:.1f} {-h * 1.02:.1f} '
                f'{x - w - 4:.1f} {-h * .28:.1f}Z')
    return (pen.flat(ellipse(x, 0, w + 2, h + 2), lash, .55) + pen.clip(d, ball)
            + f'<path d="{lid_line}" fill="{lash}" stroke="{lash}" stroke-width="2.5" stroke-linejoin="round"/>')


def brow(pen, x, y, w, turn, colour, width=7):
    return pen.stroke(f'M{x - w} {y + turn}Q{x} {y - 7} {x + w} {y - turn}', colour, width)


def round_eyes(pen, c, lid):
    drop = 9 * lid
    return (one_eye(pen, -50, 22, 29, c['iris'], lid) + one_eye(pen, 50, 18.5, 28, c['iris'], lid)
            + brow(pen, -55, -46 + drop, 14, 3, line_of(c)) + brow(pen, 52, -46 + drop, 11, -3, line_of(c)))


def line_of(c):
    return dark(c['coat'], .8)


EYES = {'round': round_eyes}
