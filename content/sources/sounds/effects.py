"""The short sound effects. All melodies use notes of C major, the key of the hub's music.

Each entry has a function that creates the sound, and its loudness relative to the others.
"""
import math

from synth import air, bell, drum, flute, harp, mix, murmur, room, strings, sweep, wood

SOUNDS = {}


def sound(loud=1.0):
    """Registers the decorated function in SOUNDS: `tile_drop` becomes "SndTileDrop"."""
    def register(recipe):
        SOUNDS["Snd" + "".join(part.capitalize() for part in recipe.__name__.split("_"))] = (recipe, loud)
        return recipe
    return register


def run(instrument, notes, step, length, gain=1.0, fall=1.0, start=0.0):
    """Plays notes one after another, each `fall` times as loud as the previous one."""
    return [(start + i * step, instrument(n, length), gain * fall ** i) for i, n in enumerate(notes.split())]


# ---- touching things ---------------------------------------------------------------------------------

@sound(0.55)
def click():
    return room(mix((0, wood("G5", 0.12), 1), (0.012, wood("C6", 0.1), 0.5)), 0.06, 0.25)


@sound(0.45)
def tap():
    return room(mix((0, wood("E5", 0.09, 0.5), 1)), 0.05, 0.2)


@sound(0.5)
def toggle():
    return room(mix((0, wood("E5", 0.1), 1), (0.06, wood("A5", 0.12), 1)), 0.06, 0.25)


@sound(0.5)
def tile_pick():
    return room(mix((0, wood("D5", 0.12), 0.8), (0.035, wood("G5", 0.14), 0.8), (0, air(0.07, 1800, 4200, 0.8, 0.01, 4), 0.25)), 0.05, 0.25)


@sound(0.62)
def tile_drop():
    return room(mix((0, wood("C5", 0.16, 1.6), 1), (0, wood("G3", 0.14, 0.6), 0.9), (0, air(0.03, 2500, 900, 0.9, 0.002, 2, 0.1), 0.4)), 0.05, 0.25)


@sound(0.5)
def tile_recall():
    return room(mix((0, air(0.26, 900, 3800, 0.5, 0.03, 6, 0.6), 0.5), *run(wood, "A5 G5 E5 D5", 0.05, 0.13, 0.8)), 0.07, 0.3)


@sound(0.55)
def tile_shuffle():
    return room(mix(*run(wood, "E5 C5 G5 D5 A5 E5", 0.045, 0.1, 0.9), (0, air(0.32, 1200, 2600, 0.6, 0.03, 8, 0.5), 0.35)), 0.06, 0.3)


# ---- words -------------------------------------------------------------------------------------------

@sound(0.95)
def word_accepted():
    return room(mix(*run(bell, "C6 E6 G6 C7", 0.075, 1.0, 0.7), *run(harp, "C5 E5 G5 C6", 0.075, 0.9, 0.6),
                    *run(bell, "E7 G7 C8", 0.06, 0.5, 0.16, 0.8, 0.32)), 0.16, 1.0)


@sound(1.0)
def word_great():
    return room(mix(*run(bell, "C6 E6 G6 B6 C7 E7", 0.07, 1.2, 0.6), *run(harp, "C4 G4 C5 E5 G5 C6", 0.07, 1.3, 0.6), (0.42, strings("C5", 0.9, 0.1), 0.18),
                    (0.42, strings("G5", 0.9, 0.1), 0.14), *run(bell, "G7 C8 E8 G7 C8", 0.055, 0.5, 0.13, 0.9, 0.5)), 0.18, 1.2)


@sound(0.6)
def word_refused():
    return room(mix((0, wood("E4", 0.22), 1), (0.13, wood("C4", 0.3), 1), (0, harp("E4", 0.3, 0.6), 0.3), (0.13, harp("C4", 0.4, 0.6), 0.3)), 0.07, 0.35)


@sound(0.6)
def error():
    return room(mix((0, flute("D4", 0.13, 0.03, 0.015), 0.7), (0.15, flute("D4", 0.2, 0.03, 0.015), 0.7), (0, wood("D4", 0.14), 0.5), (0.15, wood("D4", 0.2), 0.5)), 0.06, 0.3)


@sound(0.6)
def hint():
    return room(mix(*run(bell, "G6 E7", 0.11, 0.9, 0.7)), 0.2, 0.9)


# ---- rewards -----------------------------------------------------------------------------------------

@sound(0.7)
def coin():
    return room(mix((0, bell("B6", 0.25, 1.5), 0.7), (0.07, bell("E7", 0.7, 1.3), 0.9)), 0.08, 0.4)


@sound(0.75)
def gem():
    return room(mix(*run(bell, "E7 G7 C8", 0.05, 0.8, 0.7, 0.8), (0, bell("C6", 0.9, 0.5), 0.4)), 0.18, 0.9)


@sound(0.8)
def star():
    return room(mix((0, air(0.2, 1500, 6000, 0.5, 0.05, 3, 0.7), 0.2), (0.1, bell("G6", 1.0), 0.9), (0.1, bell("C7", 1.0), 0.55), (0.1, harp("C5", 0.8), 0.5), (0.2, bell("E7", 0.7), 0.25)), 0.16, 0.8)


def brass(note, length):
    """A small, soft horn."""
    return total_of(strings(note, length, 0.035, 0.72), flute(note, length, 0.01, 0.03))


def total_of(a, b):
    return [x * 0.8 + y * 0.5 for x, y in zip(a, b)]


@sound(1.0)
def reward():
    chord = [(0.48, brass(n, 1.1), 0.5) for n in ("C5", "E5", "G5")]
    return room(mix((0, brass("G4", 0.15), 0.7), (0.16, brass("C5", 0.15), 0.7), (0.32, brass("E5", 0.15), 0.7), *chord, (0.48, drum(90, 0.4), 0.5),
                    *run(bell, "C7 E7 G7 C8 G7 E7", 0.08, 0.6, 0.3, 0.92, 0.5), *run(harp, "C4 G4 C5 E5", 0.03, 1.3, 0.5, 1, 0.48)), 0.16, 1.1)


@sound(1.0)
def level_up():
    return room(mix(*run(harp, "C4 E4 G4 C5 E5 G5 C6 E6", 0.055, 1.2, 0.6), *run(bell, "C6 E6 G6 C7", 0.11, 1.1, 0.55, 1, 0.1), (0.45, strings("C5", 1.2, 0.12), 0.25),
                    (0.45, strings("E5", 1.2, 0.12), 0.22), (0.45, strings("G5", 1.2, 0.12), 0.2), (0, air(0.6, 500, 5000, 0.5, 0.1, 7, 0.8), 0.14)), 0.18, 1.2)


@sound(1.0)
def victory():
    def beat(at, notes, length):
        return [(at, brass(n, length), 0.5) for n in notes.split()]
    return room(mix(*beat(0, "C5 E5", 0.18), *beat(0.2, "C5 E5", 0.1), *beat(0.32, "C5 E5", 0.1), *beat(0.44, "F5 A5", 0.36), *beat(0.84, "G5 B5", 0.36), *beat(1.24, "C5 E5 G5 C6", 1.5),
                    (0, drum(85), 0.5), (0.44, drum(85), 0.5), (0.84, drum(85), 0.5), (1.24, drum(65, 0.6), 0.7), (1.24, harp("C3", 1.8), 0.6),
                    *run(bell, "G6 C7 E7 G7 C8 G7 E7 C7", 0.09, 0.8, 0.28, 0.96, 1.28)), 0.17, 1.3)


@sound(0.75)
def defeat():
    return room(mix(*run(flute, "E5 D5 C5", 0.34, 0.42, 0.6), (1.02, flute("A4", 1.2), 0.6), (0, harp("A3", 1.2), 0.5), (0.68, harp("F3", 1.2), 0.5), (1.02, harp("A2", 1.8), 0.6),
                    (1.02, strings("C4", 1.5, 0.3), 0.25), (1.02, strings("E4", 1.5, 0.3), 0.2)), 0.2, 1.2)


@sound(0.85)
def chest_open():
    return room(mix((0, wood("G3", 0.2, 1.5), 0.8), (0.09, sweep(0.22, 240, 420, 0.04, wobble=0.05, wobble_rate=31), 0.25), *run(bell, "G6 C7 E7 G7 C8", 0.06, 0.9, 0.45, 0.95, 0.28),
                    (0.28, harp("C5", 1.1), 0.5), (0.28, harp("G5", 1.1), 0.4)), 0.17, 1.0)


# ---- battle ------------------------------------------------------------------------------------------

@sound(0.8)
def hit_light():
    return room(mix((0, drum(150, 0.16, 0.8), 1), (0, air(0.09, 3200, 700, 0.7, 0.002, 9, 0.12), 0.7)), 0.06, 0.3)


@sound(1.05)
def hit_heavy():
    return room(mix((0, drum(70, 0.42, 0.6), 1.2), (0, drum(120, 0.2, 0.9, 4), 0.7), (0, air(0.22, 2200, 250, 0.6, 0.002, 10, 0.1), 0.9)), 0.12, 0.6)


@sound(0.6)
def miss():
    return room(mix((0, air(0.24, 700, 2600, 0.35, 0.03, 11, 0.55), 1)), 0.05, 0.3)


@sound(0.9)
def magic_fire():
    crackle = [(0.08 + 0.041 * i + 0.013 * (i * 7 % 5), air(0.025, 3500 + 400 * (i % 3), 1500, 0.8, 0.002, 20 + i, 0.1), 0.5 - 0.02 * i) for i in range(15)]
    return room(mix((0, air(0.85, 350, 1500, 0.55, 0.04, 12, 0.3), 1.1), (0, sweep(0.5, 130, 70, 0.03), 0.5), *crackle, (0.05, harp("E4", 0.7, 1.1), 0.25), (0.05, harp("A4", 0.7, 1.1), 0.25)), 0.1, 0.6)


@sound(0.85)
def magic_water():
    drops = [(0.06 * i, sweep(0.11, f, f * 1.7, 0.008), 0.55) for i, f in enumerate((520, 700, 590, 880, 660, 990, 780, 1180))]
    return room(mix(*drops, (0, air(0.7, 500, 1300, 0.5, 0.08, 13, 0.35), 0.5), (0.1, harp("D5", 0.9), 0.3), (0.22, harp("A5", 0.9), 0.3)), 0.2, 0.9)


@sound(0.85)
def magic_nature():
    return room(mix(*run(wood, "C5 E5 G5 A5 C6", 0.07, 0.28, 0.7), *run(flute, "G5 C6", 0.18, 0.3, 0.35, 1, 0.12), (0, air(0.6, 1800, 3800, 0.6, 0.12, 14, 0.5), 0.3)), 0.16, 0.8)


@sound(0.95)
def magic_storm():
    zap = sweep(0.28, 1900, 240, 0.004, wave=lambda p: 0.6 * math.sin(p + 1.6 * math.sin(p * 1.5)), wobble=0.08, wobble_rate=47)
    return room(mix((0, zap, 0.55), (0.02, air(0.2, 5200, 1200, 0.6, 0.003, 15, 0.1), 0.8), (0.1, air(0.9, 320, 90, 0.5, 0.05, 16, 0.25), 1.6), (0.1, drum(60, 0.5, 0.2), 0.6)), 0.14, 0.9)


@sound(0.8)
def heal():
    return room(mix(*run(harp, "F4 A4 C5 F5 A5", 0.08, 1.1, 0.6), (0.1, flute("C6", 0.8, 0.04, 0.15), 0.25), *run(bell, "C7 F7", 0.12, 0.8, 0.25, 1, 0.4)), 0.2, 1.0)


@sound(0.8)
def shield():
    return room(mix((0, bell("C5", 0.9, 1.6), 0.8), (0, bell("G5", 0.8, 1.4), 0.5), (0, drum(110, 0.2, 0.4), 0.5), (0, air(0.25, 1200, 3500, 0.5, 0.02, 17, 0.4), 0.25)), 0.14, 0.8)


@sound(0.7)
def poison():
    bubbles = [(0.09 * i, sweep(0.1, f, f * 1.5, 0.01), 0.7) for i, f in enumerate((230, 310, 260, 390, 290))]
    return room(mix(*bubbles, (0, strings("D#4", 0.6, 0.1), 0.12), (0, strings("A4", 0.6, 0.1), 0.1)), 0.12, 0.5)


@sound(0.65)
def turn():
    return room(mix((0, harp("G4", 0.7), 0.7), (0.1, harp("D5", 0.8), 0.7), (0.1, bell("G6", 0.6, 0.5), 0.2)), 0.13, 0.6)


# ---- screens -----------------------------------------------------------------------------------------

@sound(0.5)
def popup_open():
    return room(mix((0, air(0.2, 700, 2600, 0.5, 0.03, 18, 0.5), 0.45), (0.03, harp("G4", 0.4), 0.5), (0.09, harp("C5", 0.5), 0.6), (0.09, wood("C6", 0.1, 0.5), 0.25)), 0.08, 0.4)


@sound(0.45)
def popup_close():
    return room(mix((0, air(0.18, 2300, 600, 0.5, 0.02, 19, 0.4), 0.45), (0.02, harp("C5", 0.35), 0.5), (0.08, harp("G4", 0.4), 0.6)), 0.07, 0.35)


@sound(0.5)
def whoosh():
    return mix((0, air(0.42, 400, 2400, 0.4, 0.05, 21, 0.55), 1))


@sound(0.5)
def page_turn():
    return room(mix((0, air(0.2, 2200, 5200, 0.7, 0.03, 22, 0.45), 0.8), (0.17, air(0.12, 4200, 1500, 0.7, 0.008, 23, 0.2), 0.9)), 0.04, 0.2)


@sound(0.6)
def message():
    return room(mix((0, bell("E6", 0.7, 0.7), 0.7), (0.12, bell("A6", 0.9, 0.7), 0.7)), 0.14, 0.7)


@sound(0.45)
def tick():
    return room(mix((0, wood("A5", 0.06), 1)), 0.04, 0.15)


# ---- pets: each belongs to an animation, which starts it again with every repetition -------------------

def paw(seed, hard=0.5):
    """A soft footstep on moss."""
    return mix((0, sweep(0.07, 150 + 12 * (seed % 3), 80, 0.003, curve=0.4), 0.7), (0, air(0.06, 900, 320, 0.7, 0.003, 60 + seed, 0.12), hard))


def purring(length, rate=24, deep=72):
    """A low hum in quick pulses that slowly gets louder and quieter."""
    hum = mix((0, strings(deep, length, 0.12, 0.8), 1), (0, strings(deep * 2, length, 0.12, 0.7), 0.5), (0, air(length, 420, 300, 0.8, 0.1, 71, 0.45), 0.5))
    return [v * (0.28 + 0.72 * max(0.0, math.sin(math.pi * rate * i / 44100)) ** 2) * (0.55 + 0.45 * math.sin(math.pi * i / len(hum))) for i, v in enumerate(hum)]


@sound(0.22)
def pet_walk():
    return mix(*((0.02 + 0.2 * n, paw(n), 1 if n % 2 else 0.8) for n in range(4)))


@sound(0.28)
def pet_run():
    return mix(*((at, paw(n, 0.8), 1) for n, at in enumerate((0.0, 0.05, 0.22, 0.265))))


@sound(0.4)
def pet_purr():
    return purring(1.36)


@sound(0.3)
def pet_sleep():
    return mix((0.1, air(1.1, 300, 900, 0.5, 0.2, 72, 0.6), 0.8), (1.5, air(1.3, 800, 260, 0.5, 0.1, 73, 0.3), 1), (1.5, purring(1.1, 20, 66), 0.3))


@sound(0.42)
def pet_wings():
    return mix((0, air(0.3, 260, 1100, 0.55, 0.02, 74, 0.4), 1), (0.3, air(0.22, 900, 380, 0.5, 0.02, 75, 0.4), 0.5))


@sound(0.32)
def pet_glide():
    return air(2.3, 500, 620, 0.4, 0.5, 76, 0.5)


@sound(0.42)
def pet_splash():
    drops = [(0.05 + 0.09 * i, sweep(0.07, f, f * 1.8, 0.006), 0.3) for i, f in enumerate((560, 820, 640, 980, 700, 880, 600))]
    return mix((0, air(0.34, 1500, 600, 0.6, 0.02, 77, 0.25), 0.9), (0.42, air(0.36, 1300, 520, 0.6, 0.02, 78, 0.25), 0.8), *drops)


def bite(seed):
    return mix(*((0.028 * n, air(0.03, 3600 - 500 * n, 1300, 0.8, 0.002, seed + n, 0.15), 0.9 - 0.2 * n) for n in range(3)), (0, wood(260 + 20 * (seed % 3), 0.06, 0.5), 0.5))


@sound(0.36)
def pet_eat():
    return mix((0, air(0.14, 1400, 2400, 0.6, 0.03, 79, 0.5), 0.2), (0.24, air(0.14, 1300, 2500, 0.6, 0.03, 80, 0.5), 0.25), *((at, bite(80 + 5 * n), 1) for n, at in enumerate((0.66, 0.84, 1.02, 1.2, 1.38))))


@sound(0.5)
def pet_refuse():
    return mix((0.12, murmur("E4", "C4", 0.2, "uo"), 0.9), (0.42, murmur("E4", "A3", 0.3, "ou"), 1), (0.78, air(0.22, 1800, 700, 0.6, 0.02, 81, 0.25), 0.4))


@sound(0.42)
def pet_pull():
    growl = [v * (0.5 + 0.5 * math.sin(2 * math.pi * 31 * i / 44100)) for i, v in enumerate(murmur("C3", "E3", 0.8, "oa"))]
    return mix((0.03, growl, 1), (0.2, air(0.3, 700, 1500, 0.6, 0.05, 82, 0.5), 0.2))


@sound(0.75)
def pet_fire():
    crackle = [(0.6 + 0.05 * i + 0.011 * (i * 7 % 5), air(0.025, 3300 + 350 * (i % 3), 1400, 0.8, 0.002, 84 + i, 0.1), 0.4) for i in range(14)]
    return mix((0.08, air(0.4, 300, 1300, 0.5, 0.1, 83, 0.8), 0.35), (0.5, air(0.95, 420, 1500, 0.6, 0.04, 84, 0.3), 1.1), *crackle)


@sound(0.5)
def pet_joy():
    return mix((0, murmur("G4", "D5", 0.14, "ia"), 0.9), (0.14, murmur("E5", "C5", 0.2, "ai"), 0.8))


# ---- the guide of the lessons, one for each mood -----------------------------------------------------

def speak(*syllables):
    """Speaks syllables (start pitch, end pitch, seconds, vowels) closely after each other, as in a word."""
    at, layers = 0.0, []
    for start, end, length, vowels in syllables:
        layers.append((at, murmur(start, end, length, vowels), 1))
        at += length * 0.86
    return room(mix(*layers), 0.06, 0.3)


@sound(0.6)
def guide_calm():
    return speak(("D4", "E4", 0.17, "ue"), ("F4", "E4", 0.15, "a"), ("D4", "C4", 0.26, "ou"))


@sound(0.6)
def guide_happy():
    return speak(("E4", "G4", 0.15, "ua"), ("G4", "B4", 0.15, "e"), ("A4", "C5", 0.28, "ai"))


@sound(0.6)
def guide_proud():
    return speak(("C4", "E4", 0.16, "o"), ("E4", "G4", 0.16, "a"), ("G4", "C5", 0.2, "a"), ("C5", "G4", 0.32, "ao"))


@sound(0.6)
def guide_curious():
    return speak(("E4", "D4", 0.2, "uo"), ("D4", "A4", 0.34, "oi"))


@sound(0.6)
def guide_surprised():
    return speak(("G4", "D5", 0.16, "uo"), ("D5", "A4", 0.34, "o"))


@sound(0.6)
def guide_worried():
    return speak(("E4", "D4", 0.22, "e"), ("D4", "C4", 0.18, "o"), ("C4", "A3", 0.34, "ou"))


# ---- in the valley -----------------------------------------------------------------------------------

@sound(0.6)
def flute_tune():
    """A tune as long as the animation in which the player's figure plays the flute."""
    notes = (("E5", 0.3), ("G5", 0.3), ("A5", 0.55), ("G5", 0.28), ("E5", 0.28), ("D5", 0.6), ("E5", 0.3), ("G5", 0.3), ("C6", 0.5), ("A5", 0.28), ("G5", 0.75))
    start, parts = 0.0, []
    for note, length in notes:
        parts.append((start, flute(note, length + 0.12, 0.06, 0.05), 1))
        start += length
    return room(mix(*parts), 0.2, 0.9)


@sound(0.5)
def spring():
    return room(mix((0, sweep(0.32, 180, 620, 0.01, wobble=0.12, wobble_rate=18), 1), (0, wood("C4", 0.1), 0.6)), 0.08, 0.3)
