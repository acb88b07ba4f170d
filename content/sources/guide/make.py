"""Draws the guide who explains the lessons, from the chest up, once for each mood. PfUiTutMsgDB refers to the pictures.

    content/sources/make guide
"""
import os
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [os.path.join(HERE, '..', 'characters'), os.path.join(HERE, '..')]
from parts.pen import move  # noqa: E402
from rig import Character  # noqa: E402
from sheet import Sprite, pack  # noqa: E402

SIZE = 300
SCALE = .86

# The eyes and the mouth for each mood, and the alternative parts that show them.
MOODS = {
    'Calm': ('round', 'smile', 'Eyes', 'Mouth'),
    'Happy': ('round', 'happy', 'EyesClosed', 'Mouth'),
    'Proud': ('starry', 'happy', 'Eyes', 'Mouth'),
    'Curious': ('odd', 'smirk', 'Eyes', 'Mouth'),
    'Surprised': ('owl', 'smile', 'Eyes', 'MouthOpen'),
    'Worried': ('almond', 'pout', 'Eyes', 'Mouth'),
}


def bust(mood, eyes, mouth, eyes_look, mouth_look):
    figure = Character(os.path.join(HERE, 'Guide.json'), eyes=eyes, mouth=mouth)
    for part, _, _ in figure.all():
        if part.name.startswith(('Eyes', 'Mouth')):
            part.hidden = part.name not in (eyes_look, mouth_look)
    x, y = next((x, y) for part, x, y in figure.all() if part.name == 'Head')
    return Sprite(f'Guide{mood}', SIZE, SIZE, move(figure.picture(), SIZE / 2 - x * SCALE, 222 + y * SCALE, sx=SCALE))


pack('guide', [bust(mood, *looks) for mood, looks in MOODS.items()], density=1, colours=None, step=4)
