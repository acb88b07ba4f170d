"""Makes all sounds and music, or only those that are named: content/sources/sounds/make.py SndCoin MusHub"""
import os
import sys
from multiprocessing import Pool

import sheet
from effects import SOUNDS
from music import MUSIC
from songs import SONGS
from synth import RATE, save, trim

FOLDER = os.path.join(sheet.BUILTIN, "sounds")
BUNDLES = os.path.join(os.path.dirname(sheet.BUILTIN), "bundles", "sound")
PLACEHOLDER_SAMPLES = RATE // 200  # 1/200 second; the game downloads the real sound for clips shorter than 1/100 second


def make(name):
    if name in MUSIC:
        return save(name, MUSIC[name](), 0.13, FOLDER, quality=3)
    if name in SONGS:
        return make_song(name)
    recipe, loud = SOUNDS[name]
    return save(name, [trim(recipe())], 0.12 * loud, FOLDER, quality=3)


def make_song(name):
    song, words = SONGS[name]()
    folder = os.path.join(BUNDLES, name.lower())
    save(name, [song[:PLACEHOLDER_SAMPLES]], 0.01, FOLDER)
    line = save(name, [trim(song)], 0.12, folder, quality=2)
    with open(os.path.join(folder, name + "Words.txt"), "w") as file:
        file.writelines(f"{round(at * 1000)} {word}\n" for at, word in words)
    return line


if __name__ == "__main__":
    known = [*MUSIC, *SOUNDS, *SONGS]
    names = sys.argv[1:] or known
    unknown = [n for n in names if n not in known]
    if unknown:
        sys.exit(f"no recipe for {', '.join(unknown)}")
    with Pool() as pool:
        for line in pool.imap(make, names, chunksize=1):
            print(line)
