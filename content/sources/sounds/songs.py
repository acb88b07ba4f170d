"""Songs with words. The game downloads each from its own bundle when it is played; builtin/ has only a very short placeholder clip.
The bundle also has a text file with the time of each word.

Each function returns (sound, [(seconds, word)]).
"""
from music import CHORDS, notes
from synth import flute, harp, mix, room

BEAT = 0.4


def lullaby():
    """A lullaby for flute and harp."""
    words = "Sleep, small fox, the moon is bright. All your words will wait for you all night.".split()
    tune = notes("G5:2 E5:1 | A5:3 | G5:1 F5:1 E5:1 | D5:3 | E5:1 F5:1 G5:1 | A5:1 C6:2 | B5:1 G5:1 D5:1 | C5:3", 3)
    parts = [(at * BEAT, flute(note, length * BEAT + 0.1, 0.06, 0.05), 1) for at, note, length in tune]
    for bar, chord in enumerate("C F C G C F G C".split()):
        for i, tone in enumerate(CHORDS[chord].split()[:3]):
            parts.append(((bar * 3 + i) * BEAT, harp(tone, 1.6), 0.5))
    return room(mix(*parts), 0.2, 0.9), [(at * BEAT, word) for (at, _, _), word in zip(tune, words, strict=True)]


SONGS = {"MusLullaby": lullaby}
