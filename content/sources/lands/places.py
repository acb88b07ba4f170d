"""A drawing function for each island."""
from forest import castle, door
from island import Island, cloud
from mountain import fall, peak
from nature import curve, dark, ellipse, light, mix, move
from shore import lighthouse, palm, sail, shell, star


def wood():
    """Whisperleaf Wood: leafy hills around the oldest tree, which has a door."""
    b = Island(5, [1.02, .98, 1.06, .96, 1.0, 1.07, .97, 1.03, .95, 1.04, 1.0, .96])
    text = b.shore()
    text += b.path([(560, 395), (610, 440), (560, 490), (500, 530), (520, 585), (590, 640), (560, 700), (500, 752)])
    text += b.pond(300, 640, 78, 32)
    for x, y, rx, ry, tone in ((270, 420, 170, 100, '#7cc25c'), (690, 430, 180, 110, '#86c858')):
        b.put(y - 60, b.fill(curve([(x - rx, y + 10), (x - rx * .5, y - ry * .7), (x, y - ry), (x + rx * .55, y - ry * .6), (x + rx, y + 12), (x, y + 26)]), light(tone, .5), tone, dark(tone, .15)))
    for x, y, h in ((170, 440, 170), (225, 410, 205), (300, 395, 180), (370, 380, 150), (640, 372, 165), (705, 388, 200), (780, 425, 185), (835, 480, 160), (130, 500, 150),
                    (190, 500, 175), (262, 470, 150), (735, 470, 170), (670, 450, 130), (850, 560, 150), (115, 590, 140), (790, 610, 150), (180, 700, 120), (700, 700, 130), (640, 745, 95), (860, 640, 110)):
        b.put(y, b.tree(x, y, h, mix('#4faa4a', '#9fcf48', b.rng.random()), clumps=10))
    for x, y, h in ((340, 440, 150), (610, 420, 130), (90, 545, 120), (885, 530, 130), (395, 420, 110), (250, 745, 100)):
        b.put(y, b.pine(x, y, h, mix('#3f9a62', '#6cb45a', b.rng.random())))
    trunk = b.trunk([(300, 420, 520), (370, 424, 518), (430, 418, 524), (490, 400, 544), (530, 370, 578), (546, 350, 604)], '#9a6644', 10)
    crown = b.crown(470, 190, 190, 128, '#66b840', 20, 7, size=.36) + b.crown(350, 262, 92, 64, '#5cae40', 11, 5) + b.crown(592, 258, 98, 66, '#7cc43e', 11, 5)
    b.put(548, b.flat(ellipse(490, 548, 170, 26), '#2f6a3c', .45, 6) + trunk + move(door(b, 0, 0), 470, 540, 0, .62) + crown)
    for x, y, h in ((385, 600, 44), (352, 612, 30), (660, 560, 36), (300, 726, 36), (765, 545, 30)):
        b.put(y, b.toadstool(x, y, h * 1.3, rotation=b.between(-7, 7)))
    b.put(660, b.hut(672, 640, .95) + b.hut(400, 704, .8, '#c98a3c'))
    for _ in range(60):
        x, y = b.random_position()
        b.put(y - 300, b.tuft(x, y, b.between(12, 22), mix('#a9d65c', '#55a046', b.rng.random())) + (b.flower(x + 8, y - 12, 7, b.rng.choice(['#ffffff', '#ff9fb0', '#fff0a0']), 10) if b.rng.random() < .5 else ''))
    return text + b.finish() + cloud(b, 150, 250, .6) + cloud(b, 820, 200, .5)


def shore():
    """Inkwash Shore: sand, palms and a lighthouse around a lagoon with inky water."""
    b = Island(15, [1.1, .86, 1.0, 1.12, .9, 1.06, 1.12, .94, 1.04, .88, .98, 1.08])
    text = b.shore(cliff='#c99a6c', sand='#fff0c4', grass=('#fff0bc', '#fbdc9a', '#eec27c'), reach=1.07)
    text += b.fill(b.puff(300, 470, 165, 66, 11), '#cfe682', '#86c25a', x1=.4, x2=.6) + b.fill(b.puff(690, 440, 150, 56, 11), '#cfe682', '#7cba5a', x1=.4, x2=.6)
    text += b.pond(480, 585, 190, 74, '#3fb6d8')
    text += b.blurred(b.flat(b.puff(520, 600, 84, 28, 8), '#4a3a8c', .75), 6) + b.blurred(b.flat(b.puff(560, 588, 40, 14, 7), '#2a2460', .7), 4)
    text += b.path([(300, 700), (250, 650), (230, 590), (270, 530), (330, 480), (400, 440)], '#f6d394', 14)
    hill = curve([(540, 440), (580, 360), (640, 320), (730, 300), (800, 340), (850, 410), (840, 460), (690, 474)])
    b.put(440, b.solid(hill, '#a9b4a4', b.fill('M500 280H900V380H500Z', (0, '#a8d464', 1), (.6, '#86c25a', 1), (1, '#86c25a', 0), x1=.5, x2=.5), depth=2.2, width=4) + lighthouse(b, 716, 312, 1.02))
    for x, y, h, lean in ((250, 470, 250, -46), (330, 450, 300, 40), (170, 540, 200, -24), (846, 560, 210, 24), (780, 650, 190, 34)):
        b.put(y, b.flat(ellipse(x + 10, y, 60, 10), '#a9753c', .4) + move(palm(b, 0, 0, h * 2.4, lean * 2.4), x, y, 0, .42))
    b.put(470, b.hut(420, 470, .95, '#4fa8c0') + b.hut(500, 452, .75, '#e58a5a'))
    b.put(600, move(sail(b, 0, 0, .8), 410, 590))
    pier = ''.join(b.solid(f'M{x} 0h16v54h-16Z', '#9a6a44', depth=.3, width=2) for x in (0, 62, 124)) + b.solid('M-14 -8H156V10H-14Z', '#c9935c', b.stroke('M8 -8V10M34 -8V10M60 -8V10M86 -8V10M112 -8V10M136 -8V10', '#7a4a30', 2.5, .7), depth=.4, width=3)
    b.put(760, move(pier, 590, 752))
    for _ in range(34):
        x, y = b.random_position()
        if abs(x - 480) < 210 and abs(y - 585) < 90:
            continue
        what = b.rng.random()
        b.put(y - 100, move(shell(b, b.rng.choice(['#ffb3a0', '#ffc9d8'])), x, y, b.between(-40, 40), .5) if what < .3 else move(star(b), x, y, b.between(0, 70), .5, .36) if what < .5
              else b.stone(x, y, b.between(10, 20), '#b9b4ac') if what < .7 else b.tuft(x, y, b.between(16, 30), '#9cbf5a'))
    boats = move(sail(b, 0, 0, 1.1), 860, 790) + move(sail(b, 0, 0, .7), 60, 800)
    return text + b.finish() + boats + cloud(b, 470, 150, .55) + cloud(b, 880, 180, .45)


def quill(b, x, y, s):
    """The giant quill in the highest peak."""
    vane = curve([(0, 0, 'c'), (26, -50), (40, -130), (22, -214), (-18, -262, 'c'), (-34, -190), (-32, -100), (-16, -40)])
    barbs = ''.join(b.stroke(f'M{2 - k * 3:.0f} {-40 - k * 24:.0f}l{30 - k:.0f} -18M{2 - k * 3:.0f} {-40 - k * 24:.0f}l-{28 - k:.0f} -10', '#b9a2f0', 3, .8) for k in range(8))
    return move(b.glow(0, -130, 170, '#fff2b0', .75) + b.solid(vane, '#fdf6ff', barbs, depth=1, width=4) + b.stroke('M0 30Q10 -90 -16 -250', '#c9973a', 6), x, y, 8, s)


def quillpeak():
    """Quillpeak: snow, firs and a waterfall under a quill as tall as a tower."""
    b = Island(25, [.98, 1.05, .94, 1.02, 1.06, .95, 1.03, 1.0, 1.06, .95, 1.0, 1.04])
    text = b.shore(cliff='#9c9ab4', sand='#e6e6ee', grass=('#dcf0a0', '#94cf78', '#4fa264'))
    text += b.path([(640, 560), (560, 590), (460, 600), (420, 640), (480, 690), (560, 750)], '#e9dcc0', 14)
    b.put(410, peak(b, 290, 478, 178, 250, '#9db4d8') + peak(b, 690, 482, 190, 290, '#93abd2'))
    b.put(420, peak(b, 484, 530, 250, 400, '#8ba3cc') + quill(b, 482, 156, .5))
    cliff = curve([(560, 566), (590, 480), (650, 450), (760, 440), (850, 480), (880, 560), (760, 590)])
    b.put(560, b.solid(cliff, '#a3a5b8', b.fill('M540 420H900V500H540Z', (0, '#a8d86c', 1), (.7, '#84bf5f', 1), (1, '#84bf5f', 0), x1=.5, x2=.5), depth=2, width=4))
    b.put(561, fall(b, 690, 470, 596) + b.pond(690, 618, 96, 26, '#7cc8ee'))
    b.put(562, move(castle(b, 0, 0, .62, '#d9c8d8'), 800, 470))
    for x, y, h in ((110, 540, 130), (150, 500, 150), (200, 540, 160), (255, 520, 130), (310, 548, 150), (365, 556, 120), (850, 640, 150), (800, 660, 120), (130, 620, 140), (190, 650, 150),
                    (260, 690, 130), (600, 480, 90), (640, 462, 100), (740, 452, 90), (880, 580, 110), (700, 730, 110), (340, 740, 100), (430, 560, 90), (85, 580, 100)):
        b.put(y, b.flat(ellipse(x + 8, y, h * .22, h * .05), '#226a4c', .35) + b.pine(x, y, h, mix('#2f8a5c', '#6cb45a', b.rng.random() * .8)))
    b.put(650, b.hut(330, 640, .9, '#5a78b8') + b.hut(560, 690, .8, '#8a5ac0'))
    for _ in range(50):
        x, y = b.random_position()
        b.put(y - 200, b.stone(x, y, b.between(8, 18), '#b4b4c2') if b.rng.random() < .25 else b.flower(x, y, 7, b.rng.choice(['#ffffff', '#8fb4ff', '#b79bff']), 8))
    return text + b.finish() + cloud(b, 230, 350, .62) + cloud(b, 760, 300, .7) + cloud(b, 560, 400, .42)


def ruins():
    """A land that doesn't exist yet: ruins in moonlight and mist."""
    b = Island(35, [1.0, 1.06, .92, 1.04, .98, 1.08, .94, 1.0, 1.06, .92, 1.04, .97])
    text = b.shore(shallow='#8f9ae0', cliff='#4f4a7c', sand='#8f8cc0', grass=('#7c86c4', '#4f5c9c', '#333c74'))
    text += b.glow(690, 190, 230, '#fff4c0', .65) + b.flat('M740 130A78 78 0 1 0 740 250A64 64 0 1 1 740 130Z', '#fff8d8')
    text += b.path([(500, 420), (450, 490), (490, 560), (560, 620), (510, 700), (470, 760)], '#a9a8d8', 15) + b.pond(700, 640, 96, 34, '#6a78d0')
    stone = '#9a98c8'

    def column(h, broken):
        top = f'M-20 0V{-h}' + (f'l12 -14l10 12l18 -20V0Z' if broken else 'H20V0Z')
        text = b.flat(ellipse(8, 2, 42, 9), '#20264e', .5) + b.solid(top, stone, b.stroke(f'M-7 0V{-h}M7 0V{-h}', dark(stone, .5), 3, .6), depth=.8, width=3.5)
        return text + b.solid('M-28 2V-12H28V2Z', stone, depth=.4, width=3) + ('' if broken else b.solid(f'M-30 {-h}V{-h - 16}H30V{-h}Z', light(stone, .2), depth=.4, width=3))

    for x, y, h, broken in ((230, 450, 150, False), (330, 430, 160, False), (640, 440, 120, True), (740, 470, 90, True), (170, 560, 80, True), (820, 560, 110, True), (330, 640, 60, True)):
        b.put(y, move(column(h, broken), x, y))
    b.put(451, b.solid('M196 268V236H366V268Z', light(stone, .1), depth=.6, width=4) + b.solid('M186 240L280 180L376 240Z', stone, b.glow(280, 222, 20, '#fff2a0', .9), depth=.8, width=4))
    arch = 'M-90 0V-130a90 96 0 0 1 180 0V0H48V-126a48 52 0 0 0 -96 0V0Z'
    b.put(430, move(b.flat('M-48 0V-126a48 52 0 0 1 96 0V0Z', '#b9a2ff', .55) + b.glow(0, -80, 120, '#d9c4ff', .8) + b.solid(arch, stone, depth=1.2, width=4.5), 500, 430))
    for x, y, h in ((120, 480, 150), (150, 640, 130), (850, 470, 150), (880, 620, 140), (420, 400, 110), (590, 400, 120), (260, 720, 110), (740, 730, 110)):
        b.put(y, b.pine(x, y, h, mix('#3a4684', '#5f6cb0', b.rng.random())))
    for x, y in ((420, 590), (620, 560), (260, 590), (560, 720), (380, 700)):
        b.put(y, b.glow(x, y - 30, 40, '#ffe79a', .95) + b.flat(ellipse(x, y - 30, 5), '#fffbe0'))
    mist = ''.join(cloud(b, x, y, s, '#dfe2ff', o) for x, y, s, o in ((206, 600, 1.3, .75), (776, 540, 1.2, .7), (500, 740, 1.5, .8), (300, 470, .9, .5), (700, 760, 1.2, .75), (240, 770, 1.2, .75), (620, 480, .8, .45)))
    return text + b.finish() + b.blurred(mist, 3)


ISLANDS = {'Wood': wood, 'Shore': shore, 'Peak': quillpeak, 'Mist': ruins}
