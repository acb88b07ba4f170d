"""The sea of the world map, with the decorations of an old map."""
from island import cloud
from nature import Brush, curve, ellipse, move


def compass(b, x, y, s):
    text = b.flat(ellipse(0, 0, 92), '#fff3cf', .22) + b.stroke(ellipse(0, 0, 92), '#fff3cf', 5, .8) + b.stroke(ellipse(0, 0, 76), '#fff3cf', 2.5, .7)
    for i in range(8):
        long = 118 if i % 2 == 0 else 62
        text += f'<g transform="rotate({i * 45})">' + b.flat(f'M0 {-long}L15 -15L0 0Z', '#fff3cf', .95) + b.flat(f'M0 {-long}L-15 -15L0 0Z', '#e5884c' if i == 0 else '#8fc4d8', .95) + '</g>'
    return move(text + b.flat(ellipse(0, 0, 9), '#ffc53a'), x, y, 12, s)


def serpent(b, x, y, s):
    """A friendly sea serpent with one loop above the water."""
    text = ''
    for cx, r in ((0, 40), (86, 30), (154, 20)):
        text += b.solid(f'M{cx - r} 0A{r} {r} 0 0 1 {cx + r} 0H{cx + r * .5:.0f}A{r * .5:.0f} {r * .5:.0f} 0 0 0 {cx - r * .5:.0f} 0Z', '#5fc4a4', depth=.6, width=3.5)
    head = b.solid(curve([(-74, 0), (-82, -44), (-104, -60), (-96, -82), (-66, -84), (-50, -60), (-52, -20), (-54, 0)]), '#5fc4a4', depth=.6, width=3.5)
    return move(text + head + b.flat(ellipse(-80, -68, 5), '#2a3a4c') + b.stroke('M-100 -56q10 8 20 2', '#2a6a5c', 3) + b.stroke('M-100 6h270', '#ffffff', 6, .7), x, y, 0, s)


def sea():
    b = Brush(3)
    text = b.fill('M-120 0H1200V1920H-120Z', (0, '#3a9fd0', 1), (.32, '#57c3e0', 1), (.62, '#4bb8dc', 1), (1, '#2b86bf', 1), x1=.5, x2=.5)
    text += b.fill(ellipse(540, 900, 700, 620), (0, '#a4f0e6', .7), (1, '#a4f0e6', 0), r=.5)
    for _ in range(150):   # small waves, as on old maps
        x, y, w = b.between(-120, 1200), b.between(140, 1900), b.between(16, 34)
        text += b.stroke(f'M{x - w:.0f} {y:.0f}q{w / 2:.0f} {-w * .5:.0f} {w:.0f} 0t{w:.0f} 0', b.rng.choice(['#ffffff', '#ffffff', '#1f78b0']), b.between(3, 5), b.between(.16, .42))
    route = [(-140, 1270), (60, 1300), (260, 1270), (540, 1290), (820, 1310), (1020, 1280), (1220, 1300)]
    text += f'<path d="{curve(route, closed=False)}" fill="none" stroke="#fff3cf" stroke-width="11" stroke-linecap="round" stroke-dasharray="2 34" opacity=".9"/>'
    text += compass(b, 900, 1560, .95) + serpent(b, 220, 1590, .95)
    for x, y, s in ((40, 250, 1.5), (330, 205, 1.1), (1010, 260, 1.6), (720, 200, 1.0), (-20, 1800, 1.6), (300, 1880, 1.5), (700, 1890, 1.6), (1080, 1820, 1.7)):
        text += cloud(b, x, y, s)
    rim = b.fill('M-120 0H1200V1920H-120Z', (0, '#0f3a70', 0), (.72, '#0f3a70', 0), (1, '#0f3a70', .5), r=.72)
    return text + rim
