"""Makes the lessons: their pictures and sounds, and the lesson files, which the game's own code writes from the XML files here.

    content/sources/make lessons
"""
import os
import subprocess
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
ROOT = os.path.join(HERE, "..", "..", "..")
BUNDLE = os.path.join(ROOT, "content", "bundles", "contentdata", "forestlessons")
sys.path.insert(0, os.path.join(HERE, "..", "sounds"))

from synth import flute, mix, room, save, sweep, trim  # noqa: E402

PICTURES = {"Fox": "fox", "Owl": "owl", "Frog": "frog", "Bee": "honeybee", "Wolf": "wolf", "Duck": "duck"}

VOICES = {
    "Ask": lambda: mix((0, flute("G4", 0.16), 0.8), (0.16, flute("C5", 0.3), 0.9)),
    "Fox": lambda: mix((0, sweep(0.14, 700, 1100), 1), (0.2, sweep(0.14, 720, 1150), 0.9), (0.4, sweep(0.2, 760, 1000), 0.8)),
    "Owl": lambda: mix((0, flute("A3", 0.28), 0.9), (0.42, flute("A3", 0.16), 0.7), (0.6, flute("G3", 0.6), 1)),
    "Frog": lambda: mix(*((at, sweep(0.13, 190, 330, 0.004, wobble=0.3, wobble_rate=55), 1) for at in (0, 0.2, 0.55, 0.75))),
    "Bee": lambda: mix((0, sweep(0.9, 230, 260, 0.1, wobble=0.08, wobble_rate=24), 0.8), (0, sweep(0.9, 462, 520, 0.1, wobble=0.08, wobble_rate=24), 0.4)),
    "Wolf": lambda: mix((0, sweep(0.35, 300, 520, 0.08), 0.7), (0.2, sweep(1.3, 540, 380, 0.12, wobble=0.01), 1)),
    "Duck": lambda: mix(*((at, sweep(0.12, 620, 430, 0.004, wobble=0.4, wobble_rate=90), 1) for at in (0, 0.18, 0.36))),
}

os.makedirs(BUNDLE, exist_ok=True)
for name, glyph in PICTURES.items():
    picture = os.path.join(BUNDLE, f"Lesson{name}.png")
    subprocess.run(["rsvg-convert", "-w", "170", "-h", "170", "-o", picture, os.path.join(HERE, "..", "icons", "svg", glyph + ".svg")], check=True)
    subprocess.run(["optipng", "-quiet", picture], check=True)
for name, recipe in VOICES.items():
    print(save("SndLesson" + name, [trim(room(recipe(), 0.08, 0.3))], 0.12, BUNDLE, quality=2))
subprocess.run(
    ["dotnet", "run", "--project", "tests/Framework.Tests", "-c", "Release", "--", "--filter-class", "*LessonFileTests"],
    cwd=ROOT, env={**os.environ, "QUILLHAVEN_WRITE": "1"}, check=True)
