"""A small synthesiser. Sounds are lists of samples, 44100 per second.

Instruments take a pitch ("C5", "F#4" or a frequency) and a length in seconds. `mix` combines sounds, `room` adds reverberation,
`save` adjusts the loudness and writes an OGG file.
"""
import math
import os
import random
import re
import subprocess
import sys
import tempfile
import wave
from array import array
from functools import lru_cache

RATE = 44100


def pitch(name):
    if not isinstance(name, str):
        return float(name)
    letter, sharp, octave = re.fullmatch(r"([A-G])([#b]?)(-?\d)", name).groups()
    step = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}[letter] + {"#": 1, "b": -1, "": 0}[sharp]
    return 440 * 2 ** ((step - 9 + 12 * (int(octave) - 4)) / 12)


# ---- building blocks ---------------------------------------------------------------------------------

def ring(frequency, length, fades, gain=1.0, phase=0.0):
    """A sine wave that fades out; after `fades` seconds it has a thousandth of its level."""
    count = int(length * RATE)
    r = math.exp(-6.9 / (fades * RATE))
    w = 2 * math.pi * frequency / RATE
    a, b = 2 * r * math.cos(w), -r * r
    last, now = gain * math.sin(phase - w) / r, gain * math.sin(phase)
    out = []
    add = out.append
    for _ in range(count):
        add(now)
        last, now = now, a * now + b * last
    return out


def shape(sound, attack=0.004, release=0.03):
    """Fades the beginning and the end, which avoids clicks."""
    out = list(sound)
    n = min(len(out), max(1, int(attack * RATE)))
    for i in range(n):
        out[i] *= 0.5 - 0.5 * math.cos(math.pi * i / n)
    n = min(len(out), max(1, int(release * RATE)))
    for i in range(n):
        out[-1 - i] *= 0.5 - 0.5 * math.cos(math.pi * i / n)
    return out


def total(parts):
    size = max(map(len, parts))
    out = [0.0] * size
    for part in parts:
        for i, v in enumerate(part):
            out[i] += v
    return out


def mix(*layers):
    """Mixes layers; each is (start in seconds, sound, gain)."""
    out = [0.0] * max(int(at * RATE) + len(sound) for at, sound, _ in layers)
    for at, sound, gain in layers:
        start = int(at * RATE)
        for i, v in enumerate(sound, start):
            out[i] += v * gain
    return out


def sweep(length, start, end, attack=0.02, wave=math.sin, curve=1.0, wobble=0.0, wobble_rate=6.0):
    """A tone that glides from one pitch to another and fades out."""
    start, end = pitch(start), pitch(end)
    count, phase, out = int(length * RATE), 0.0, []
    for i in range(count):
        t = i / count
        f = start * (end / start) ** (t ** curve) * (1 + wobble * math.sin(2 * math.pi * wobble_rate * i / RATE))
        phase += 2 * math.pi * f / RATE
        out.append(wave(phase) * (1 - t) ** 1.5)
    return shape(out, attack)


def air(length, start, end, width=0.5, attack=0.05, seed=1, swell=0.35, curve=1.0):
    """Noise through a moving filter, such as wind, cloth or fire. `swell` is the position of its loudest moment, from 0 to 1."""
    rng = random.Random(seed)
    count, low, band, out = int(length * RATE), 0.0, 0.0, []
    for i in range(count):
        t = i / count
        f = 2 * math.sin(math.pi * min(9000, start * (end / start) ** (t ** curve)) / RATE)
        high = rng.uniform(-1, 1) - low - width * band
        band += f * high
        low += f * band
        envelope = (t / swell) if t < swell else (1 - t) / (1 - swell)
        out.append(band * width * envelope * envelope * (3 - 2 * envelope))
    return shape(out, attack)


# ---- instruments -------------------------------------------------------------------------------------

@lru_cache(None)
def bell(note, length=1.4, bright=1.0):
    """A glockenspiel."""
    f = pitch(note)
    parts = [ring(f, length, length * 0.95, 0.7), ring(f * 2, length, length * 0.5, 0.18)]
    for ratio, gain, fades in ((2.76, 0.2, 0.25), (5.4, 0.09, 0.1)):
        if f * ratio < 14000:
            parts.append(ring(f * ratio, length * 0.6, length * fades, gain * bright))
    return shape(total(parts), 0.003, 0.08)


@lru_cache(None)
def wood(note, length=0.3, hard=1.0):
    """A short hit on a wooden bar or block."""
    f = pitch(note)
    parts = [ring(f, length, length * 0.9, 0.8)]
    for ratio, gain, fades in ((3.93, 0.22, 0.25), (9.2, 0.07, 0.08)):
        if f * ratio < 13000:
            parts.append(ring(f * ratio, length, length * fades, gain * hard))
    return shape(total(parts), 0.002, 0.03)


@lru_cache(None)
def harp(note, length=2.0, bright=1.0):
    """A plucked string; its higher overtones fade out sooner."""
    f = pitch(note)
    parts = []
    for n in range(1, 9):
        if f * n < 9000:
            gain = bright ** (n - 1) * abs(math.sin(math.pi * n * 0.29)) / n ** 1.5
            parts.append(ring(f * n * (1 + 0.00012 * n * n), length, length * 1.1 / n ** 0.75, gain))
    return shape(total(parts), 0.005, min(0.25, length / 3))


@lru_cache(None)
def flute(note, length=1.0, breath=0.05, attack=0.07):
    """A soft wooden flute whose vibrato begins slowly."""
    f, count = pitch(note), int(length * RATE)
    rng, phase, hiss, out = random.Random(int(f)), 0.0, 0.0, []
    for i in range(count):
        t = i / RATE
        vibrato = min(1.0, max(0.0, (t - 0.18) / 0.5))
        phase += 2 * math.pi * f * (1 + 0.004 * vibrato * math.sin(2 * math.pi * 4.9 * t)) / RATE
        hiss += 0.12 * (rng.uniform(-1, 1) - hiss)
        level = 1 + 0.06 * vibrato * math.sin(2 * math.pi * 4.9 * t)
        out.append(level * (0.72 * math.sin(phase) + 0.13 * math.sin(2 * phase) + 0.05 * math.sin(3 * phase) + breath * hiss))
    return shape(out, attack, min(0.14, length / 3))


@lru_cache(None)
def strings(note, length=2.0, attack=0.35, bright=0.55):
    """Three quiet bowed strings, slightly out of tune with each other."""
    f = pitch(note)
    count, out = int(length * RATE), [0.0] * int(length * RATE)
    for player, detune in enumerate((-0.0024, 0.0003, 0.0027)):
        for n in range(1, 7):
            if f * n < 6000:
                w, gain = 2 * math.pi * f * n * (1 + detune) / RATE, bright ** (n - 1) / 3
                a, last, now = 2 * math.cos(w), 0.0, 0.0
                offset = 1.7 * player + 0.9 * n
                last, now = gain * math.sin(offset - w), gain * math.sin(offset)
                for i in range(count):
                    out[i] += now
                    last, now = now, a * now - last
    return shape(out, attack, min(0.4, length / 2))


VOWELS = {"a": (760, 1250), "e": (460, 1850), "i": (320, 2150), "o": (460, 860), "u": (340, 720)}


def murmur(start, end, length, vowels):
    """A mumbled syllable of a small animal that glides between two pitches and two vowels."""
    start, end = pitch(start), pitch(end)
    count, phase, out = int(length * RATE), 0.0, []
    first, last = VOWELS[vowels[0]], VOWELS[vowels[-1]]
    gains = []
    for i in range(count):
        t = i / count
        f = start * (end / start) ** t * (1 + 0.008 * math.sin(2 * math.pi * 5.5 * i / RATE))
        phase += 2 * math.pi * f / RATE
        if i % 220 == 0:
            low, high = (a + (b - a) * t for a, b in zip(first, last))
            gains = [math.exp(-((f * n - low) / 190) ** 2) + 0.35 * math.exp(-((f * n - high) / 260) ** 2) + 0.12 / n for n in range(1, 11)]
        out.append(sum(gain * math.sin(n * phase) for n, gain in enumerate(gains, 1)) * math.sin(math.pi * t ** 0.7) ** 0.6)
    return shape(out, 0.02, 0.05)


@lru_cache(None)
def drum(low=80, length=0.35, slap=0.3, seed=3):
    """A hand drum: a low, slightly falling tone and a soft slap."""
    return mix((0, sweep(length, low * 1.9, low, 0.003, curve=0.35), 1.0), (0, air(0.05, 1800, 500, 0.9, 0.002, seed, 0.1), slap))


@lru_cache(None)
def shaker(length=0.07, seed=5, high=6500):
    return air(length, high, high, 0.8, 0.006, seed, 0.25)


# ---- room --------------------------------------------------------------------------------------------

# Delays of the comb filters and the all-pass filters that make up the reverberation, in samples.
COMBS = (1557, 1617, 1491, 1422)
ALL_PASSES = (225, 556)


def echo(sound, tail=1.0, spread=0, damp=0.35, size=1.0):
    """Only the reverberation of a sound, without the sound itself."""
    source = list(sound) + [0.0] * int(tail * RATE)
    out = [0.0] * len(source)
    for delay in COMBS:
        delay = int((delay + spread) * size)
        feedback = 10 ** (-3 * delay / RATE / max(0.2, tail * 1.1))
        memory, at, soft = [0.0] * delay, 0, 0.0
        for i, v in enumerate(source):
            old = memory[at]
            soft = old + damp * (soft - old)
            memory[at] = v + feedback * soft
            out[i] += old
            at += 1
            if at == delay:
                at = 0
    for delay in ALL_PASSES:
        delay += spread
        memory, at = [0.0] * delay, 0
        for i, v in enumerate(out):
            old = memory[at]
            memory[at] = v + 0.5 * old
            out[i] = old - 0.5 * v
            at += 1
            if at == delay:
                at = 0
    return out


def room(sound, wet=0.12, tail=0.7):
    reverberation = echo(sound, tail)
    dry = len(sound)
    return shape([v * wet + (sound[i] if i < dry else 0.0) for i, v in enumerate(reverberation)], 0.0005, tail / 2)


# ---- results -----------------------------------------------------------------------------------------

def loudness(sound, window=0.12):
    """The approximate perceived loudness of the loudest moment; low tones count less."""
    slow, keep, energy, sums = 0.0, math.exp(-2 * math.pi * 180 / RATE), 0.0, [0.0]
    for v in sound:
        slow = keep * slow + (1 - keep) * v
        energy += (v - 0.75 * slow) ** 2
        sums.append(energy)
    n = min(len(sound), int(window * RATE))
    return math.sqrt(max(sums[i + n] - sums[i] for i in range(0, len(sound) - n + 1, 441)) / int(window * RATE))


def trim(sound, floor=0.0006):
    """Removes the silence at the end."""
    peak = max(map(abs, sound))
    end = len(sound)
    while end > 1 and abs(sound[end - 1]) < floor * peak:
        end -= 1
    return shape(sound[:end], 0.0005, 0.02)


def save(name, channels, level, folder, quality=3, top=0.82):
    """Scales a sound so that its loudest moment has the loudness `level`, but no sample exceeds `top`, and writes <name>.ogg."""
    measured = max(loudness(c) for c in channels)
    peak = max(max(map(abs, c)) for c in channels)
    gain = min(level / measured, top / peak) * 32767
    frames = array("h", [0]) * (len(channels[0]) * len(channels))
    for i, channel in enumerate(channels):
        frames[i::len(channels)] = array("h", [round(v * gain) for v in channel])
    os.makedirs(folder, exist_ok=True)
    target = os.path.join(folder, name + ".ogg")
    with tempfile.TemporaryDirectory() as temporary:
        source = os.path.join(temporary, "a.wav")
        with wave.open(source, "wb") as w:
            w.setnchannels(len(channels))
            w.setsampwidth(2)
            w.setframerate(RATE)
            w.writeframes(frames.tobytes())
        try:
            subprocess.run(["oggenc", "--quiet", "--serial", "1", "-q", str(quality), "-o", target, source], check=True)
        except FileNotFoundError:
            sys.exit("oggenc is missing: apt-get install vorbis-tools")
    return f"{name:20} {len(channels[0]) / RATE:6.2f} s  {os.path.getsize(target) / 1024:6.1f} KB  peak {peak * gain / 32767:.2f}  loud {measured * gain / 32767:.3f}"
