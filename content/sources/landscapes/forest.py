"""A storybook forest in warm evening light: a clearing, and the same place as a battle stage."""
from nature import Brush, curve, dark, ellipse, light, mix, move

L, R = -660, 660


def sky(b, horizon):
    text = b.fill(f'M{L} 0H{R}V1920H{L}Z', (0, '#6aa6da', 1), (horizon / 1920 * .4, '#b4cfe0', 1), (horizon / 1920 * .74, '#ffe0ac', 1),
                  (horizon / 1920, '#ffb77c', 1), (1, '#f6b87c', 1), x1=.5, x2=.5)
    text += b.glow(-190, horizon - 250, 760, '#ffeaa8', .95) + b.glow(-190, horizon - 250, 230, '#fffdf0', .95)
    for x, y, s in ((-420, 300, 1.1), (240, 420, 1.3), (480, 190, .9), (-120, 150, .8), (-500, 560, .8), (420, 610, .9)):
        for i in range(5):
            d = b.puff(x + (i - 2) * 52 * s, y - (2 - abs(i - 2)) * 15 * s, 62 * s, 30 * s, 8)
            text += b.fill(d, (0, '#fffaf0', .85), (1, '#ffdcae', .12), x1=.4, x2=.6)
    return text


def ridge(b, y, height, colour, steps=9, low=1500):
    points = [(L - 80, y)]
    for i in range(1, steps):
        points.append((L + i * (R - L) / steps, y - height * b.between(0, 1)))
    points += [(R + 80, y), (R + 80, low, 'c'), (L - 80, low, 'c')]
    return b.fill(curve(points), light(colour, .45), colour, light(colour, .35), x1=.45, x2=.55)


def castle(b, x, y, s, colour):
    """A distant town with pointed towers."""
    text = ''
    for dx, w, h, roof in ((-46, 22, 62, 40), (46, 24, 72, 46), (-20, 26, 96, 56), (24, 22, 84, 48), (2, 30, 128, 74)):
        text += b.shape(f'M{dx - w / 2} 20V{-h}H{dx + w / 2}V20Z', colour, .5, .15)
        text += b.shape(curve([(dx - w * .78, -h, 'c'), (dx, -h - roof, 'c'), (dx + w * .78, -h, 'c'), (dx, -h + 5)]), '#c98a8e', .45, .15)
        text += b.flat(f'M{dx - 3} {-h + 26}v-9a3 3 0 0 1 6 0v9Z', '#fff2b0')
    return move(text, x, y, 0, s)


def far(b, horizon, stage):
    text = ridge(b, horizon - 150, 190, '#a6c8c6') + castle(b, 150, horizon - 176, .72 if stage else 1.25, '#d9c8b8')
    text += b.fill(ellipse(150, horizon - 40, 250, 132), '#cfe3a8', '#b4d49a') + ridge(b, horizon - 70, 90, '#a8cc9c')
    trees = sorted((b.between(L, R) for _ in range(46)), key=lambda x: b.rng.random())
    for x in trees:
        y = horizon - 46 + b.between(-26, 40) + abs(x) * -.05
        if b.rng.random() < .5:
            text += b.pine(x, y, b.between(100, 175), mix('#8fbf94', '#b9d08a', b.rng.random()))
        else:
            text += b.crown(x, y - 50, b.between(38, 62), b.between(44, 66), mix('#9cc88c', '#c4d684', b.rng.random()), 6, 0)
    haze = b.fill(f'M{L} {horizon - 160}H{R}V{horizon + 140}H{L}Z', (0, '#ffe7b0', 0), (.7, '#ffe7b0', .7), (1, '#ffe7b0', .75), x1=.5, x2=.5)
    return text + ridge(b, horizon - 10, 20, '#c3dc86') + haze


def path(b, horizon):
    """A sandy path from the foreground to the distant trees."""
    points = [(14, 6, 10), (44, 50, 19), (14, 120, 34), (-62, 200, 52), (-70, 290, 70), (10, 400, 92), (70, 540, 118), (40, 740, 150), (0, 1110, 190)]
    points = [(x, horizon + y, w) for x, y, w in points]
    d = curve([(x - w, y) for x, y, w in points] + [(x + w, y) for x, y, w in reversed(points)])
    rim = f'<path d="{d}" fill="#b98a4e" stroke="#6fa544" stroke-width="13" opacity=".55"/>'
    text = ''
    for i in range(70):
        k = b.between(0, 1) ** 1.3 * (len(points) - 1.01)
        (x, y, w), (u, v, q) = points[int(k)], points[int(k) + 1]
        f = k % 1
        x, y, w = x + (u - x) * f, y + (v - y) * f, w + (q - w) * f
        tone = b.rng.choice(['#c08f56', '#fff3cc', '#d8ac70'])
        text += b.flat(ellipse(x + b.between(-.8, .8) * w, y, w * b.between(.05, .15), w * b.between(.02, .05)), tone, .55)
        side = b.rng.choice((-1, 1))
        text += b.tuft(x + side * w * b.between(1, 1.08), y + 4, 10 + w * .2, mix('#a4d458', '#5fae4a', b.rng.random()))
    return rim + b.fill(d, '#fff0c0', '#f5d898', '#dfb273', x1=.4, x2=.6) + text


def meadow(b, horizon, stage):
    """The sunlit ground and the trees around it."""
    text = ''
    for x, h in ((-600, 520), (-470, 430), (620, 540), (490, 440), (-350, 330), (370, 340), (-250, 250), (285, 260)):
        text += b.tree(x + b.between(-16, 16), horizon + 26 + abs(h) * .05, h * (.72 if stage else 1), mix('#5fb84c', '#94cc48', b.between(0, 1)), clumps=15)
    for x in range(L, R, 62):
        if abs(x) > 210:
            text += b.crown(x + b.between(-12, 12), horizon + 26, b.between(48, 66), b.between(34, 50), mix('#58b04a', '#84c650', b.rng.random()), 7, 2)
    ground = curve([(L - 60, horizon + 34), (-330, horizon + 16), (0, horizon + 4), (330, horizon + 16), (R + 60, horizon + 36), (R + 60, 1990, 'c'), (L - 60, 1990, 'c')])
    text += b.fill(ground, (0, '#f4e684', 1), (.12, '#c8de66', 1), (.45, '#8cc654', 1), (1, '#5aa24a', 1), x1=.45, x2=.55)
    shade = b.flat(ellipse(-560, horizon + 190, 300, 70), '#3f8a4a', .35, 26) + b.flat(ellipse(590, horizon + 210, 320, 80), '#3f8a4a', .4, 26)
    text += shade
    if stage:
        text += move(b.glow(0, 0, 560, '#fff6b0', .62), 0, horizon + 235, 0, 1, .3)
    for _ in range(60):   # soft light and dark waves in the grass
        k = b.between(0, 1) ** 1.4
        tone = b.rng.choice(['#e8f08a', '#3f9448'])
        text += b.flat(ellipse(b.between(L, R), horizon + 60 + k * 980, 60 + 190 * k, 5 + 17 * k), tone, .13)
    if not stage:
        text += path(b, horizon)
    tufts = sorted(b.between(0, 1) ** 1.5 for _ in range(330))
    for k in tufts:
        y, x = horizon + 40 + k * (1880 - horizon), b.between(L, R)
        if not stage and abs(x) < 100 + 150 * k:
            continue
        if stage and horizon + 130 < y < horizon + 340 and abs(x) < 430 and b.rng.random() < .75:
            continue
        h = 14 + 44 * k
        text += b.tuft(x, y, h, mix('#a9d65c', '#55a046', min(1, k * 1.3) * b.between(.6, 1)))
        if b.rng.random() < .3:
            text += b.flower(x + h * .5, y - h * .7, 5 + 12 * k, b.rng.choice(['#ffffff', '#ffd6e4', '#ff9fb0', '#c9b0ff', '#fff0a0']), h * .7)
    return text


BARK = '#9a6644'


def great_trees(b, horizon, stage):
    """Two old trees at the sides, whose crowns meet at the top."""
    text = ''
    left = [(-60, -640, -470), (200, -640, -486), (480, -634, -494), (760, -640, -490), (980, -654, -476), (1120, -690, -446), (1220, -760, -380), (1262, -800, -330)]
    right = [(-60, 480, 660), (220, 500, 654), (500, 506, 648), (780, 498, 654), (1010, 482, 668), (1150, 446, 700), (1250, 372, 780), (1290, 330, 820)]
    lift = -818 if stage else 60
    for points in (left, right):
        side = 1 if points is left else -1
        shifted = [(y + lift, l + side * 66, r + side * 66) for y, l, r in points]
        y = points[-1][0] + lift
        # On the stage, the plants in front of the roots are too small to hide a wider shadow.
        text += b.flat(ellipse(side * -500, y - 14, 260 if stage else 330, 44), '#2f6a3c', .55, 12)
        x = -434 if side > 0 else 440
        branch = [(x, 250), (x + side * 90, 170), (x + side * 220, 110), (x + side * 230, 134), (x + side * 110, 222), (x, 350)]
        text += b.solid(curve(branch), BARK, depth=1.6, width=5) + b.trunk(shifted, BARK)
    if not stage:
        text += door(b, 474, 1262 + lift)
    # a roof of leaves, with the sun shining through its lower edge
    arch = [(-620, 250, 130), (620, 240, 135), (-480, 215, 165), (490, 205, 165), (-330, 110, 150), (340, 100, 150), (-170, 20, 150), (180, 15, 150), (0, -20, 150),
            (-560, 60, 190), (570, 50, 190), (-390, -10, 170), (400, -15, 170)]
    for i, (x, y, r) in enumerate(arch):
        text += b.crown(x, y - 70 * stage, r * 1.2, r * .86, (('#7cc43e', '#66b840') if i < 9 else ('#409f44', '#379248'))[i % 2], 17, 7, size=.34)
    for x in (-410, -362, -300, -220, 270, 342, 390, 208):
        text += b.hanging(x, 120 - 70 * stage + abs(x) * .2, b.between(90, 210) * (.6 if stage else 1), '#5fa548')
    if stage:   # all behind the fighters, who stand between 490 and 625
        ferns = (-590, 512, 190), (-325, 470, 105), (605, 524, 180), (318, 494, 105)
        toadstools = (-238, 480, 60), (-206, 486, 40), (492, 516, 62)
        stones = (62, 484, 18), (-60, 476, 14)
    else:
        ferns = (-545, 1360, 210), (-310, 1378, 130), (640, 1390, 150), (330, 1396, 110)
        toadstools = (-250, 1372, 92), (-200, 1384, 58), (268, 1404, 70), (-404, 1382, 66)
        stones = (214, 1402, 32), (-152, 1390, 22)
    for x, y, n in ferns:
        text += b.ferns(x, y, n, '#4f9e48')
    for x, y, h in toadstools:
        text += b.toadstool(x, y, h, rotation=b.between(-7, 7))
    return text + ''.join(b.stone(*stone) for stone in stones)


def door(b, x, y):
    """A door and windows in the old tree."""
    wood, frame = '#b5653c', '#e0b070'
    arch = 'M-52 0V-84A52 56 0 0 1 52 -84V0Z'
    planks = b.stroke('M-22 0V-150M4 0V-150M30 0V-150', dark(wood, .7), 3.5, .6)
    window = b.flat(ellipse(4, -92, 17), '#fff2a8') + b.stroke('M4 -110V-74M-14 -92H22', frame, 5)
    text = (b.solid('M-64 4V-86A64 68 0 0 1 64 -86V4Z', frame, depth=.7) + b.solid(arch, wood, planks, depth=1, width=3.5)
            + b.glow(4, -92, 62, '#ffe27a', .7) + window + b.solid(ellipse(-34, -42, 6), '#ffc53a', depth=.3, width=2.5))
    text += b.solid(curve([(-80, 2), (80, 2), (92, 20), (0, 28), (-92, 20)]), '#c9b79a', depth=.7)
    high = b.glow(0, -250, 80, '#ffe27a', .75) + b.solid(ellipse(0, -250, 31), frame, depth=.6) + b.flat(ellipse(0, -250, 22), '#fff0a0')
    return move(text + high + b.stroke('M0 -272V-228M-22 -250H22', frame, 5), x, y)


def rays(b, horizon, strength=1):
    text = ''
    for x, w, rotation, o in ((-420, 70, -27, .5), (-250, 130, -24, .42), (-60, 60, -21, .5), (90, 150, -18, .34), (330, 70, -14, .34)):
        beam = b.fill(f'M{-w * .35} 0H{w * .35}L{w * 1.5} 1350H{-w * 1.5}Z', (0, '#ffeeb0', o * strength ** 2), (.55, '#ffe698', o * .62 * strength), (1, '#ffdc88', 0), x1=.5, x2=.5)
        text += move(beam, x - 60, -40, rotation)
    for _ in range(46):
        text += b.glow(b.between(-480, 520), b.between(300, horizon + 330), b.between(5, 13), '#fffbd6', b.between(.5, 1))
    return b.blurred(text, 5)


def front(b):
    """Dark plants in the foreground, only in the corners."""
    text, green = '', '#2f7a48'
    for x, y, n in ((-570, 1960, 400), (580, 1960, 410), (-390, 1985, 270), (400, 1985, 270), (-220, 2000, 170), (240, 2000, 170)):
        text += b.ferns(x, y, n, green, 9, 80)
    for x, y, h in ((-452, 1900, 150), (-362, 1915, 96), (470, 1908, 128)):
        text += b.toadstool(x, y, h, '#d8433f', b.between(-8, 8))
    for x, rx, ry in ((-600, 210, 160), (610, 200, 170)):
        text += b.crown(x, 20, rx, ry, '#2a8048', 16, 8, '#b8dc5a', .3)
    for _ in range(26):
        x = b.between(L, R)
        text += b.tuft(x, 1930, b.between(50, 110) * (.5 + abs(x) / 900), mix(green, '#4f9e4a', b.rng.random()))
    return text


def clearing():
    horizon, seed = 880, 11
    return [
        ('Sky', sky(Brush(seed), horizon), .25, 0, None),
        ('Far', far(Brush(seed + 1), horizon, False), .75, .2, None),
        ('Middle', meadow(Brush(seed + 2), horizon, False), .75, .5, 256),
        ('Rays', rays(Brush(seed + 3), horizon), .25, .7, None),
        ('Near', great_trees(Brush(seed + 4), horizon, False), .75, .8, 256),
        ('Front', front(Brush(seed + 5)), .75, 1.3, 256),
    ]


def stage():
    horizon, seed = 430, 31
    return [
        ('Sky', sky(Brush(seed), horizon), .25, 0, None),
        ('Far', far(Brush(seed + 1), horizon, True), .75, .2, 256),
        ('Middle', meadow(Brush(seed + 2), horizon, True), 1, 1, 256),
        ('Rays', rays(Brush(seed + 3), horizon, .8), .25, .7, None),
        ('Near', great_trees(Brush(seed + 4), horizon, True), 1, 1, 256),
    ]
