"""Things held in a hand."""
from .hats import flower
from .pen import curve, dark, ellipse, light, move, sparkles


def lance(pen, c):
    """A lance of thorn wood, wound with a rose."""
    a = c['horn']
    shaft = pen.solid(curve([(-8, 66), (-13, 10), (-10, -60), (0, -190, 'c'), (10, -60), (13, 10), (8, 66)]), a,
                      pen.stroke('M-16 40L16 20M-16 0L16 -20M-14 -40L14 -58M-12 -78L12 -94', dark(a, .7), 4, .6), depth=.5)
    thorns = ''.join(move(pen.solid(curve([(-7, 4), (0, -20, 'c'), (7, 4)]), light(a, .3), depth=.3, width=3), x, y, rotation)
                     for x, y, rotation in ((9, -40, 66), (-9, -64, -66), (7, -92, 60), (-6, -116, -60)))
    guard = pen.solid(curve([(-26, 2), (0, -20), (26, 2), (0, 16)]), c['gold'], depth=.5)
    return thorns + shaft + guard


def shield(pen, c):
    """A green shield with a rose on it."""
    d = curve([(-48, -46, 'c'), (0, -58), (48, -46, 'c'), (50, -4), (30, 40), (0, 64, 'c'), (-30, 40), (-50, -4)])
    rim = pen.stroke(d, c['gold'], 16) + pen.stroke(d, dark(c['gold'], .6), 2.5, .5)
    leaf = curve([(0, 0, 'c'), (12, -10), (12, -26), (0, -38, 'c'), (-12, -26), (-12, -10)])
    leaves = ''.join(move(pen.solid(leaf, '#8fd04a', depth=.4, width=3), 0, 0, rotation) for rotation in (70, -70, 180))
    return pen.solid(d, c['accent'], rim, depth=.7) + move(leaves + flower(pen, '#ff7a9a', '#ffd25a', 6, 1.15), 0, -2)


def burning_quill(pen, c):
    """A burning quill."""
    d = curve([(3, 16), (-12, -10), (-26, -50), (-18, -100), (6, -142, 'c'), (24, -92), (26, -58), (14, -52, 'c'), (20, -36), (14, -16, 'c'), (10, 0)])
    hot = pen.fill('M-60 -74L60 -96V-190H-60Z', '#ffe58a', '#ff9a2a', '#e8502a')
    sparks = sparkles('#ffe58a', (-34, -112, .8), (34, -128, 1), (22, -160, .6), (-14, -158, .7))
    return (pen.glow(2, -104, 58, '#ff9a2a', .65) + pen.solid(d, '#5a3a44', hot, depth=.5, outline='#7a2418') + pen.stroke('M3 -120Q-6 -50 4 34', '#ffd9a0', 3.5) + sparks)


def pencil(pen, c):
    """A very long pencil with a chewed end."""
    a = c['accent']
    rod = pen.solid('M-12 62V-84H12V62Z', a, pen.flat('M-4 -84H4V62H-4Z', light(a, .6), .6), depth=.4)
    end = pen.solid('M-12 58H12V78Q0 86 -12 78Z', '#ff9aa8', depth=.3) + pen.solid('M-13 48H13V60H-13Z', '#c8c0b0', depth=.2, width=3.5)
    tip = pen.solid(curve([(-12, -82, 'c'), (-4, -88), (4, -80), (12, -84, 'c'), (0, -124, 'c')]), '#ffe0b0', depth=.3)
    return rod + end + tip + pen.flat('M-4.5 -110L0 -125L4.5 -110Z', '#3a2440')


def branch(pen, c):
    """A living branch, cut to a pen."""
    a = c.get('wood', '#8a5a34')
    staff = pen.solid(curve([(-8, 84), (-14, 40), (-4, 0), (-12, -50), (-4, -96), (-24, -132), (-16, -142), (4, -120), (12, -150), (24, -146), (16, -98), (8, -50), (12, 0),
                             (6, 40), (10, 84), (0, 116, 'c')]), a, pen.stroke('M0 70Q-4 30 3 0T-2 -60', dark(a, .7), 3.5, .6), depth=.5)
    nib = pen.solid(curve([(-11, 80), (11, 80), (10, 100), (0, 124, 'c'), (-10, 100)]), '#ffd25a', pen.stroke('M0 122V98', '#8a5212', 3), depth=.4, width=3.5)
    leaf = curve([(0, 0, 'c'), (14, -12), (12, -32), (0, -44, 'c'), (-12, -32), (-14, -12)])
    leaves = ''.join(move(pen.solid(leaf, tint, pen.stroke('M0 0V-34', dark(tint, .6), 2.5, .6), depth=.4, width=3.5), x, y, rotation, k) for x, y, rotation, k, tint in (
        (-22, -136, -40, 1.1, '#8cc04a'), (22, -146, 30, 1.15, '#8cc04a'), (-18, -138, 6, .9, '#e0a030'), (16, -96, 70, .9, '#7cab3c'), (-8, -60, -74, .8, '#e0a030')))
    return staff + nib + leaves


def drumsticks(pen, c):
    """One drumstick; the other one is drawn for the other hand."""
    return (pen.solid('M-5 30V-44H5V30Z', '#d9a265', depth=.3) + pen.solid(ellipse(0, -52, 15), '#fff4da', depth=.5))


def cane(pen, c):
    """A walking stick with a round, golden knob."""
    return pen.solid('M-6 64V-40H6V64Z', c['hat'], depth=.4) + pen.solid('M-8 -42H8V-30H-8Z', c['gold'], depth=.2, width=3.5) + pen.solid(ellipse(0, -54, 15), c['gold'], depth=.5)


def fan(pen, c):
    """A folding fan, painted with a blot."""
    text = ''
    for i in range(7):
        tint = c['accent'] if i % 2 else light(c['accent'], .35)
        text += move(pen.solid(curve([(-3, 4), (-15, -62), (-13, -84), (0, -92), (13, -84), (15, -62), (3, 4)]), tint, pen.flat('M-20 -78H20V-100H-20Z', c['gold']), depth=.3, width=3.5),
                     rotation=-66 + i * 22)
    return text + pen.solid(ellipse(0, 4, 8), c['gold'], depth=.3, width=3)


def book(pen, c):
    """An old, heavy book."""
    a = c['accent']
    pages = pen.solid('M-38 -24H40V30H-38Z', '#fff4da', pen.stroke('M-38 14H40M-38 22H40', '#c8a070', 2.5, .7), depth=.3)
    cover = pen.solid(curve([(-44, -36, 'c'), (44, -36, 'c'), (46, 18, 'c'), (-44, 18, 'c')]), a, pen.stroke('M-34 -26H34V8H-34Z', '#ffd25a', 4), depth=.5)
    return move(pages, 2, 2) + cover + sparkles('#ffd25a', (0, -9, 1.1))


TOOLS = {name: dict(draw=draw, on='hand', order=39) for name, draw in dict(
    lance=lance, shield=shield, burningquill=burning_quill, pencil=pencil, branch=branch, drumstick=drumsticks, cane=cane, fan=fan, book=book).items()}
