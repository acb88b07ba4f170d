"""Makes every sound and tune. Name some (SndCoin MusHub) to make only those."""
import os
import sys
from multiprocessing import Pool

import sheet
from effects import SOUNDS
from music import MUSIC
from synth import save, trim

FOLDER = os.path.join(sheet.BUILTIN, "sounds")


def make(name):
    if name in MUSIC:
        return save(name, MUSIC[name](), 0.13, FOLDER, quality=3)
    recipe, loud = SOUNDS[name]
    return save(name, [trim(recipe())], 0.12 * loud, FOLDER, quality=3)


if __name__ == "__main__":
    names = sys.argv[1:] or [*MUSIC, *SOUNDS]
    unknown = [n for n in names if n not in MUSIC and n not in SOUNDS]
    if unknown:
        sys.exit(f"no recipe for {', '.join(unknown)}")
    with Pool() as pool:
        for line in pool.imap(make, names, chunksize=1):
            print(line)
