"""Makes the game's figures and things in three dimensions.

    content/sources/make models
    PYTHONPATH=content/sources python3 content/sources/models/make.py Fox   (only that one)

Every function of figures.py and scenery.py makes one; docs/characters.md tells how to add an animal.
"""
import os
import sys
import time

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import figures  # noqa: E402
import scenery  # noqa: E402
import valley  # noqa: E402

OUT = os.path.join(HERE, "..", "..", "builtin", "models")

os.makedirs(OUT, exist_ok=True)
for module in (figures, scenery, valley):
    for make in module.ALL:
        if len(sys.argv) > 1 and make.__name__ not in sys.argv[1:]:
            continue
        start = time.time()
        made = make(make.__name__)
        triangles = made.write(os.path.join(OUT, make.__name__ + ".glb"))
        print(f"{make.__name__}: {triangles} triangles, {time.time() - start:.1f} s")
