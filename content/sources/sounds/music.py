"""The game's music as scores: bars are separated by "|", and a note is its name and its length in beats.

Every piece loops: sounds that are too long for the end continue at the beginning.
"""
import random

from synth import RATE, bell, drum, echo, flute, harp, shaker, strings, wood

CHORDS = {
    "C": "C3 G3 C4 E4", "Am": "A2 E3 A3 C4", "F": "F2 C3 F3 A3", "G": "G2 D3 G3 B3", "Em": "E3 B3 E4 G4", "Dm": "D3 A3 D4 F4",
    "C/E": "E2 C3 G3 C4", "E": "E2 B2 E3 G#3", "G7": "G2 D3 F3 B3",
}


def notes(score, beats):
    """Parses a score into (beat, note, length) and checks that every bar is complete."""
    out = []
    for bar, text in enumerate(score.strip().strip("|").split("|")):
        at = 0.0
        for word in text.split():
            name, length = word.split(":")
            if name != "-":
                out.append((bar * beats + at, name, float(length)))
            at += float(length)
        if abs(at - beats) > 0.001:
            raise ValueError(f"bar {bar + 1} lasts {at} beats, not {beats}: {text.strip()}")
    return out


class Loop:
    """A stereo loop of a fixed length. Sounds that reach beyond its end continue at its beginning."""

    def __init__(self, bars, beats, tempo):
        self.beat = 60 / tempo
        self.size = int(bars * beats * self.beat * RATE)
        self.left, self.right = [0.0] * self.size, [0.0] * self.size
        self.rng = random.Random(7)

    def add(self, beat, sound, gain, side=0.0):
        """Adds a sound. `side` is its position from -1 (left) to 1 (right). Timing and loudness vary slightly, as with a human
        player."""
        start, size = int((beat * self.beat + self.rng.uniform(-0.005, 0.005)) * RATE) % self.size, self.size
        gain *= self.rng.uniform(0.88, 1.08)
        for channel, share in ((self.left, gain * (1 - side) ** 0.5), (self.right, gain * (1 + side) ** 0.5)):
            fits = min(len(sound), size - start)
            for i in range(fits):
                channel[start + i] += sound[i] * share
            for i in range(fits, len(sound)):
                channel[(start + i) % size] += sound[i] * share

    def result(self, wet, tail):
        out = []
        for channel, spread in ((self.left, 0), (self.right, 23)):
            lead = min(self.size, int((tail + 1) * RATE))
            reverberation = echo_of(channel, lead, tail, spread)
            out.append([v + wet * a for v, a in zip(channel, reverberation)])
        return out


def echo_of(channel, lead, tail, spread):
    """The reverberation of a loop. The beginning already contains the reverberation of the end."""
    return echo(channel[-lead:] + channel, tail, spread, 0.4)[lead:lead + len(channel)]


def hub():
    """A calm waltz: harp, a wooden flute, quiet strings, now and then a glockenspiel."""
    chords = "C Am F G C Em F G  Am F C G F C/E Dm G7  C Am F G F Em Dm C".split()
    tune = """
        G5:2 E5:1 | A5:2 E5:1 | A5:1 G5:1 F5:1 | D5:3      | G5:2 C6:1 | B5:2 G5:1 | A5:1 G5:1 F5:1 | G5:3
      | C6:2 B5:1 | A5:2 F5:1 | G5:1 A5:1 G5:1 | D5:2 E5:1 | F5:1 G5:1 A5:1 | G5:2 E5:1 | F5:1 E5:1 D5:1 | G5:3
      | G5:2 E5:1 | A5:2 E5:1 | A5:1 G5:1 F5:1 | D5:3      | A5:2 C6:1 | B5:1 G5:2 | F5:1 E5:1 D5:1 | C5:3 """
    sparkle = {3: "D6 G6 B6", 7: "G6 B6 D7", 11: "D6 G6 B6", 15: "G6 B6 F7", 19: "D6 G6 B6", 23: "E6 G6 C7"}
    loop = Loop(24, 3, 92)
    for bar, chord in enumerate(chords):
        tones = CHORDS[chord].split()
        for i, tone in enumerate((0, 1, 2, 3, 2, 1)):  # up and down again, in eighth notes
            loop.add(bar * 3 + i / 2, harp(tones[tone], 2.6 if i == 0 else 1.8, 0.9), 0.34 if i == 0 else 0.2, -0.3 + 0.12 * tone)
        for i, tone in enumerate(tones[1:]):
            loop.add(bar * 3 - 0.15, strings(tone, 3.35 * loop.beat, 0.6, 0.45), 0.05, (-0.5, 0.1, 0.5)[i])
        for i, tone in enumerate(sparkle.get(bar, "").split()):
            loop.add(bar * 3 + 1.5 + i / 2, bell(tone, 1.6, 0.5), 0.045, 0.4)
    for beat, note, length in notes(tune, 3):
        second = 24 <= beat < 48
        if not second:
            loop.add(beat, flute(note, length * loop.beat + 0.08), 0.165, 0.15)
        else:  # in the middle part, the harp leads and the flute accompanies quietly
            loop.add(beat, harp(note, 2.4, 1.0), 0.34, 0.2)
            loop.add(beat, bell(note, 1.4, 0.3), 0.05, 0.2)
        if beat >= 48:
            loop.add(beat, bell(note, 1.4, 0.3), 0.05, -0.2)
    for beat, note, length in notes("|".join(["-:3"] * 8 + ["E5:3", "C5:3", "E5:3", "B4:3", "C5:3", "C5:3", "A4:3", "B4:3"]), 3):
        loop.add(beat, flute(note, length * loop.beat, 0.06, 0.2), 0.09, -0.25)
    return loop.result(0.055, 1.8)


def battle():
    """A lively march: plucked strings, marimba, hand drums and a leading flute."""
    chords = "Am F C G Am F G Am  F G Am C F G E E  Am F C G Am F G Am".split()
    theme = """
        E5:1 A5:1 E5:.5 D5:.5 C5:1 | C5:1 F5:1 E5:.5 D5:.5 C5:1 | E5:1 G5:1 E5:.5 D5:.5 C5:1 | D5:1.5 B4:.5 D5:2
      | E5:1 A5:1 E5:.5 D5:.5 C5:1 | C5:.5 D5:.5 E5:.5 F5:.5 A5:2 | G5:1 F5:.5 E5:.5 D5:1 B4:1 | C5:1 B4:1 A4:2 """
    middle = """
        A5:1.5 G5:.5 F5:1 A5:1 | B5:1.5 A5:.5 G5:2 | C6:1.5 B5:.5 A5:1 E5:1 | G5:2 E5:2
      | A5:1.5 G5:.5 F5:1 C5:1 | B4:1 D5:1 G5:2 | G#5:1 E5:1 B4:1 E5:1 | E5:.5 F#5:.5 G#5:1 B5:2 """
    loop = Loop(24, 4, 126)
    for bar, chord in enumerate(chords):
        tones, start = CHORDS[chord].split(), bar * 4
        for i, tone in enumerate((0, 2, 1, 2, 0, 2, 1, 2)):  # a bouncing bass
            loop.add(start + i / 2, harp(tones[tone], 0.42, 0.85), 0.36 if i in (0, 4) else 0.2, -0.15)
        for beat in (0.5, 1.5, 2.5, 3.5):
            for i, tone in enumerate(tones[1:]):
                loop.add(start + beat, strings(tone, 0.24, 0.02, 0.65), 0.17, (-0.5, 0, 0.5)[i])
        for beat, low, gain in ((0, 72, 0.42), (1, 135, 0.17), (1.5, 135, 0.13), (2, 72, 0.34), (3, 135, 0.2), (3.5, 135, 0.1 if bar % 4 < 3 else 0.2)):
            loop.add(start + beat, drum(low, 0.3 if low < 100 else 0.16, 0.35), gain, 0.1)
        for i in range(8):
            loop.add(start + i / 2, shaker(0.07, 5 + i % 3), 0.13 if i % 2 else 0.07, 0.45)
    for beat, note, length in notes(theme + "|" + middle + "|" + theme, 4):
        part = int(beat // 32)
        if part != 1:
            loop.add(beat, flute(note, length * loop.beat * 0.92, 0.05, 0.03), 0.23, 0.1)
        if part != 0:
            loop.add(beat, wood(note, 0.5), 0.3 if part == 1 else 0.16, -0.25)
        if part == 1:
            loop.add(beat, harp(note, 0.9, 1.05), 0.24, 0.3)
    return loop.result(0.035, 1.0)


MUSIC = {"MusHub": hub, "MusBattle": battle}
