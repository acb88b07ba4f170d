"""The player's own figure and the parts it can wear. Each part is a separate file with the same bones."""
import os
import subprocess
from math import cos, pi, sin

from figure import Figure, Vertex, ball_uv, colour, hold, keys, rise, stand, step, wave
from figures import INK, rain_coat, ring, strides, tunic, two_legs

CROWN = (0, 1.2, -0.02)      # origin of hats and masks
FACE = (0, 1.045, 0.01)      # centre of the head
CHEST = 0.58                 # height of the chest bone; bags are attached to it
SKIN, HAIR = "#FFD3AE", "#8A4B2A"
BONE_NAMES = {"Root": "Main_Root", "Hips": "Hip_J", "Spine": "Chest_J", "Neck": "Neck_J", "Head": "Head_J", "Crown": "HairScale_J"}
LIMBS = {"Arm": "Arm", "Elbow": "Elb", "Hand": "Hand", "Thigh": "Thigh", "Shin": "Knee", "Foot": "Ankl"}


def body(name):
    bones = [(bone, parent or "Root", *position) for bone, parent, *position in two_legs()]
    figure = Figure(name, [("Root", None, 0, 0, 0), *bones, ("Crown", "Head", *CROWN)])
    figure.node_names = {**BONE_NAMES, **{limb + side: f"{side}_{bone}_J" for limb, bone in LIMBS.items() for side in "LR"}}
    figure.leg("Thigh", "Shin", "Foot", 1)
    return figure


def head(figure, slim=1.0):
    figure.look("Head", "Avatar", _SkinColor=SKIN)
    figure.wrap("Head", FACE)
    figure.piece("Head", triangles=640, melt=0.025)
    figure.limb("Head", (0, 1.06, 0), (0, 1.045, 0.015), 0.2, 0.195, "#FFFFFF", flat=(1.05 * slim, 0.97, 0.97))
    figure.pair("Head", (0.07, 0.98, 0.06), (0.07, 0.98, 0.06), 0.11, 0.11, "#FFFFFF")
    figure.pair("Head", (0.205 * slim, 1.02, -0.01), (0.222 * slim, 1.04, -0.02), 0.036, 0.04, "#FFFFFF", flat=(0.7, 1, 1))
    figure.limb("Neck", (0, 0.76, 0), (0, 0.88, 0), 0.055, 0.055, "#FFFFFF")
    figure.bead("Head", (0, 1.0, 0.208), 0.016, "#FFDCC8", flat=(1.1, 0.8, 0.8), rings=4)


def lids(figure, part, lashes):
    """Closed eyelids, shown for a moment when the figure blinks. They cover the painted eyes."""
    figure.look(part, "Avatar", _SkinColor=SKIN)
    for side in (1, -1):
        figure.patch("Head", (side * 0.087, 1.04, 0.2), (0.08, 0.08), [(1, "#FFFFFF", "#FFFFFF"), (0.6, "#FFFFFF", "#FFFFFF")], out=(side * 0.3, 0.05, 1), lift=0.004, sides=16, part=part)
        figure.line("Head", [(side * 0.083 + 0.04 * u, 1.022 + 0.014 * u * u, 0.5) for u in (-1, -0.5, 0, 0.5, 1)], 0.011, INK, lift=0.0065, part=part)
        for n in range(lashes):
            x = side * (0.1 + 0.012 * n)
            figure.line("Head", [(x, 1.026 + 0.003 * n, 0.5), (x + side * 0.01, 1.012 + 0.003 * n, 0.5)], 0.006, INK, lift=0.0065, part=part)


def hair(figure):
    figure.look("Hair", "Avatar", _SkinColor=HAIR)
    figure.piece("Hair", triangles=460, melt=0.02)


def tousled(figure):
    hair(figure)
    figure.limb("Head", (0, 1.1, -0.045), (0, 1.08, -0.05), 0.215, 0.21, "#FFFFFF", flat=(1.06, 1, 1))
    for x, y, z, to in [(0.02, 1.25, 0.1, (0.1, 1.185, 0.185)), (0.06, 1.24, 0.08, (0.185, 1.13, 0.12)), (0, 1.25, 0.1, (-0.075, 1.18, 0.19)), (-0.06, 1.24, 0.08, (-0.18, 1.13, 0.13))]:
        figure.limb("Head", (x, y, z), to, 0.065, 0.022, "#FFFFFF")
    figure.limb("Head", (0.02, 1.29, -0.05), (-0.05, 1.37, -0.02), 0.05, 0.014, "#FFFFFF")
    figure.pair("Head", (0.13, 0.98, -0.12), (0.15, 0.9, -0.1), 0.07, 0.025, "#FFFFFF")
    figure.limb("Head", (0, 0.98, -0.16), (0, 0.88, -0.15), 0.08, 0.03, "#FFFFFF")


def scalp(figure):
    """Smooth hair with a fringe and a side parting."""
    hair(figure)
    figure.limb("Head", (0, 1.1, -0.045), (0, 1.08, -0.05), 0.215, 0.21, "#FFFFFF", flat=(1.06, 1, 1))
    figure.limb("Head", (0.05, 1.25, 0.09), (-0.16, 1.15, 0.14), 0.06, 0.03, "#FFFFFF")
    figure.limb("Head", (0.06, 1.25, 0.08), (0.18, 1.13, 0.12), 0.055, 0.025, "#FFFFFF")


def legs(figure, cloth, cuff=None):
    figure.piece("Legs", triangles=460, cell=0.022, melt=0.012)
    figure.limb("Hips", (0, 0.47, 0), (0, 0.5, 0), 0.115, 0.11, cloth)
    figure.pair("Thigh", (0.068, 0.43, 0), (0.08, 0.28, 0), 0.072, 0.058, cloth)
    figure.pair("Shin", (0.08, 0.25, 0), (0.085, 0.11, 0), 0.056, 0.05, cloth)
    if cuff:
        figure.paint((0.085, 0.1, 0), (0.085, 0.13, 0), 0.09, 0.09, cuff, both=True)


def shoe(figure, side, hue, sole, high=0.15, wide=1.0, brim=None):
    """A shoe whose top edge is at the height `high`."""
    sign, part = (1, "FootL") if side == "L" else (-1, "FootR")
    figure.piece(part, triangles=240, cell=0.018, melt=0.012)
    figure.limb("Foot" + side, (sign * 0.088, 0.056, -0.012), (sign * 0.094, 0.054, 0.072), 0.056 * wide, 0.056 * wide, hue)
    ankle = min(high, 0.1)
    figure.limb("Foot" + side, (sign * 0.086, 0.07, -0.005), (sign * 0.085, ankle, 0), 0.056 * wide, 0.058 * wide, hue)
    if high > ankle:  # the upper part of a boot moves with the shin
        figure.limb("Shin" + side, (sign * 0.085, ankle + 0.02, 0), (sign * 0.085, high, 0), 0.059 * wide, 0.061 * wide, hue)
    figure.paint((sign * 0.09, -0.06, 0.03), (sign * 0.09, -0.06, 0.05), 0.085, 0.085, sole)
    if brim:
        figure.paint((sign * 0.085, high + 0.085, 0), (sign * 0.085, high + 0.085, 0.001), 0.1, 0.1, brim)


def glove(figure, side, hue):
    sign = 1 if side == "L" else -1
    figure.piece("Hand" + side, triangles=130, cell=0.015, melt=0.012)
    figure.limb("Hand" + side, (sign * 0.228, 0.54, 0.01), (sign * 0.25, 0.49, 0.02), 0.034, 0.042, hue)
    figure.limb("Hand" + side, (sign * 0.235, 0.5, 0.045), (sign * 0.232, 0.48, 0.06), 0.018, 0.016, hue)


def hand(figure, side):
    figure.look("Hand" + side, "Avatar", _SkinColor=SKIN)
    glove(figure, side, "#FFFFFF")


def dress(figure):
    """A tunic that gets wider below the belt."""
    tunic(figure, "#2FA39A", "WoodDark", "#FF9A6B", part="Torso")
    figure.piece("Torso", triangles=260, melt=0.02)
    figure.limb("Hips", (0, 0.47, 0), (0, 0.42, 0), 0.13, 0.175, "#2FA39A", flat=(1, 0.55, 0.95))
    figure.paint((0, 0.15, 0), (0, 0.151, 0), 0.235, 0.235, "Cream")


def Explorer(name):
    """The player's figure in its default clothes, with all clips. The game replaces its parts by those that the player wears."""
    figure = body(name)
    head(figure)
    lids(figure, "BlinkPlaneM", 0)
    lids(figure, "BlinkPlaneF", 3)
    tousled(figure)
    tunic(figure, "#6DB33F", "WoodDark", "Gold", part="Torso")
    legs(figure, "NightLight")
    for side in "LR":
        hand(figure, side)
        shoe(figure, side, "#8A5230", "WoodDark")
    strides(figure)
    moves(figure)
    return figure


def moves(figure):
    """The clips of the player's figure besides walking and running. At 0 degrees the arms hang down; a negative x rotation
    lifts them forwards."""
    both = lambda bone, *turns: {bone + "L": list(turns), bone + "R": list(turns)}
    apart = lambda bone, left, *more: {bone + "L": [hold("z", left), *more], bone + "R": [hold("z", -left), *more]}
    still = lambda t: (0, 0, 0)

    figure.clip("Land", 0.4, {"Spine": keys("x", (0, 0), (0.35, 16), (1, 0)), "Head": keys("x", (0, 0), (0.35, -8), (1, 0)), "ArmL": keys("z", (0, 45), (0.35, 20), (1, 0)), "ArmR": keys("z", (0, -45), (0.35, -20), (1, 0))},
                {"Hips": rise((0, 0), (0.35, -0.1), (1, 0))}, feet={}, loops=False)
    figure.clip("Fidget01", 3.0, {"Head": [keys("y", (0, 0), (0.2, 38), (0.4, 38), (0.6, -38), (0.8, -38), (1, 0)), keys("x", (0, 0), (0.2, -6), (0.8, -6), (1, 0))], "Spine": keys("y", (0, 0), (0.25, 12), (0.45, 12), (0.65, -12), (0.85, -12), (1, 0)),
                                  "ArmR": [keys("x", (0, 0), (0.2, -95), (0.8, -95), (1, 0)), keys("z", (0, 0), (0.2, -30), (0.8, -30), (1, 0))], "ElbowR": keys("z", (0, 0), (0.2, 105), (0.8, 105), (1, 0))}, feet={}, loops=False)
    figure.clip("Fidget02", 2.4, {"Spine": keys("x", (0, 0), (0.4, -12), (0.6, -12), (1, 0)), "Head": keys("x", (0, 0), (0.4, -14), (0.6, -14), (1, 0)),
                                  "ArmL": keys("z", (0, 0), (0.4, 118), (0.6, 118), (1, 0)), "ArmR": keys("z", (0, 0), (0.4, -118), (0.6, -118), (1, 0))}, {"Hips": rise((0, 0), (0.4, 0.012), (0.6, 0.012), (1, 0))}, feet={}, loops=False)
    figure.clip("Swim", 1.1, {"Hips": [hold("x", 68), wave("y", 6)], "Head": hold("x", -52), "ArmL": [wave("x", 45, 0, rest=-120), wave("z", 25, 0.25, rest=30)], "ArmR": [wave("x", 45, 0, rest=-120), wave("z", -25, 0.25, rest=-30)],
                              "ElbowL": wave("x", 25, 0.25, rest=-30), "ElbowR": wave("x", 25, 0.25, rest=-30), "ThighL": wave("x", 22, 0, 2), "ThighR": wave("x", 22, 0.5, 2), "ShinL": wave("x", 14, 0.8, 2, 18), "ShinR": wave("x", 14, 0.3, 2, 18), **both("Foot", hold("x", 35))},
                {"Hips": lambda t: (0, 0.02 * sin(2 * pi * t), 0)})
    figure.clip("SwimIdle", 1.8, {"Hips": [hold("x", 10), wave("z", 3)], "Head": hold("x", -12), "ArmL": [hold("x", -30), wave("z", 16, rest=58)], "ArmR": [hold("x", -30), wave("z", -16, rest=-58)], **both("Elbow", hold("x", -30)),
                                  "ThighL": wave("x", 24, 0, rest=-20), "ThighR": wave("x", 24, 0.5, rest=-20), "ShinL": wave("x", 16, 0.75, rest=30), "ShinR": wave("x", 16, 0.25, rest=30)}, {"Hips": lambda t: (0, 0.015 * sin(4 * pi * t), 0)})

    def climb(name, way, aside=0):
        reach = lambda phase: [wave("x", 26, phase, rest=-145), hold("z", 0)]
        pull = lambda phase: wave("x", 22, phase + 0.25, rest=-30)
        lift = lambda phase: lambda t: (aside * 0.05 * sin(2 * pi * (way * t + phase)), 0.1 + 0.07 * sin(2 * pi * (way * t + phase)), 0.06, 20)
        start = 0 if way > 0 else 0.5
        figure.clip(name, 0.9, {"ArmL": reach(start), "ArmR": reach(start + 0.5), "ElbowL": pull(start), "ElbowR": pull(start + 0.5), "Hips": wave("z", 5 * way), "Head": hold("x", -18)}, {"Hips": lambda t: (0.02 * aside * sin(2 * pi * t), 0.012 * sin(4 * pi * t), 0)},
                    feet={"ThighL": lift(0.5), "ThighR": lift(0)})
    climb("ClimbUp", 1)
    climb("ClimbDown", -1)
    climb("ClimbLeft", 1, 1)
    climb("ClimbRight", -1, 1)
    figure.clip("ClimbIdle", 2.0, {"ArmL": wave("x", 3, rest=-150), "ArmR": wave("x", 3, rest=-128), **both("Elbow", hold("x", -30)), "Head": [hold("x", -14), wave("y", 14)]}, feet={"ThighL": stand(0, 0.12, 0.06, 20), "ThighR": stand(0, 0.04, 0.06, 20)})
    figure.clip("PullUp", 0.9, {"ArmL": keys("x", (0, -150), (0.5, -30), (1, 0)), "ArmR": keys("x", (0, -150), (0.5, -30), (1, 0)), "ElbowL": keys("x", (0, -20), (0.4, -70), (1, 0)), "ElbowR": keys("x", (0, -20), (0.4, -70), (1, 0)), "Spine": keys("x", (0, 0), (0.5, 40), (1, 0)), "Head": keys("x", (0, -20), (0.5, -30), (1, 0))},
                {"Hips": rise((0, 0), (0.6, -0.12), (1, 0))}, feet={"ThighL": lambda t: (0, 0.16 * sin(pi * t), 0.1 * sin(pi * t), 10), "ThighR": stand()}, loops=False)
    figure.clip("Glide", 1.6, {"Hips": [hold("x", 78), wave("z", 3)], "Head": [hold("x", -58), wave("y", 4)], "ArmL": [wave("z", 3, rest=58), hold("x", -6)], "ArmR": [wave("z", -3, rest=-58), hold("x", -6)], **apart("Thigh", 14, hold("x", 4)), **both("Foot", hold("x", 40))},
                {"Hips": lambda t: (0, 0.012 * sin(2 * pi * t), 0)})
    figure.clip("Sit", 2.6, {"Spine": [hold("x", 4), wave("x", 1.5)], "Head": [wave("z", 4), wave("x", 2, 0.3)], **both("Arm", hold("x", 12)), **both("Elbow", hold("x", -8))}, {"Hips": lambda t: (0, -0.33, 0)}, feet={"ThighL": stand(0.03, 0, 0.3), "ThighR": stand(-0.03, 0, 0.3)})
    figure.clip("Ride", 1.6, {"Spine": [hold("x", 8), wave("x", 2)], "Head": [hold("x", -6), wave("x", 2, 0.2)], **both("Arm", hold("x", -38)), **both("Elbow", hold("x", -28)), **apart("Thigh", 74, hold("x", -34)), **apart("Shin", -58, hold("x", 22))}, {"Hips": lambda t: (0, -0.42 + 0.006 * sin(2 * pi * t), 0)})
    figure.clip("Cast", 1.0, {"ArmR": [keys("x", (0, 0), (0.3, 40), (0.5, -105), (0.75, -95), (1, 0)), keys("z", (0, 0), (0.3, -40), (0.5, 0), (1, 0))], "ElbowR": keys("x", (0, 0), (0.3, -70), (0.5, 0), (1, 0)), "ArmL": keys("x", (0, 0), (0.4, 25), (1, 0)),
                              "Spine": keys("y", (0, 0), (0.3, -26), (0.5, 18), (0.75, 14), (1, 0)), "Head": keys("y", (0, 0), (0.3, 20), (0.5, -12), (1, 0))}, {"Hips": rise((0, 0), (0.3, -0.03), (0.5, -0.01), (1, 0))}, feet={}, loops=False)
    figure.clip("Cheer", 1.2, {"ArmL": keys("z", (0, 0), (0.2, 120), (0.8, 120), (1, 0)), "ArmR": keys("z", (0, 0), (0.2, -120), (0.8, -120), (1, 0)), "Head": keys("x", (0, 0), (0.25, -14), (0.8, -14), (1, 0))},
                {"Hips": rise((0, 0), (0.15, -0.05), (0.3, 0.1), (0.45, -0.04), (0.6, 0.1), (0.8, -0.03), (1, 0))}, feet={leg: lambda t: (0, max(0, 0.11 * sin(2 * pi * (t - 0.2) / 0.31)) if 0.2 < t < 0.67 else 0, 0, 0) for leg in ("ThighL", "ThighR")}, loops=False)
    figure.clip("Hang", 1.6, {**both("Arm", hold("x", -172)), **both("Elbow", hold("x", -6)), "Hips": wave("x", 5, rest=4), "Head": [hold("x", -8), wave("y", 8)], "ThighL": wave("x", 9, 0.1, rest=-8), "ThighR": wave("x", 9, 0.45, rest=-4), "ShinL": wave("x", 8, 0.3, rest=16), "ShinR": wave("x", 8, 0.65, rest=16)})
    figure.clip("Flute", 4.6, {"ArmL": [hold("y", -34), hold("x", -72)], "ArmR": [hold("y", 30), hold("x", -60)], "ElbowL": hold("x", -42), "ElbowR": hold("x", -46), "Spine": wave("z", 4, cycles=2), "Head": [hold("x", 4), wave("z", 5, 0.1, cycles=2)]}, {"Hips": lambda t: (0.012 * sin(4 * pi * t), 0, 0)}, feet={}, loops=False)
    # These clips animate only the upper body, so that they can be combined with the legs of another clip.
    figure.clip("Carry", 1.0, {**both("Arm", hold("x", -62)), **both("Elbow", hold("x", -38)), "Spine": hold("x", -5)})
    figure.clip("Drag", 1.0, {**both("Arm", hold("x", -55)), **both("Elbow", hold("x", -5)), "Spine": hold("x", -10)})
    figure.clip("DeepWalk", 1.6, {"ArmL": [wave("x", 18), hold("z", 34)], "ArmR": [wave("x", 18, 0.5), hold("z", -34)], **both("Elbow", hold("x", -18))})


def part(make, *args, **more):
    """Makes a function that creates one part as a model with its own bones. The game attaches it to the figure's bones."""
    def made(name):
        figure = body(name)
        make(figure, *args, **more)
        return figure
    return made


def named(**makes):
    for name, make in makes.items():
        make.__name__ = name
    return list(makes.values())


def braids(figure):
    scalp(figure)
    figure.piece("Hair", triangles=420, cell=0.02, melt=0.01)
    for n in range(4):
        figure.pair("Head", (0.2 + 0.012 * n, 0.99 - 0.065 * n, -0.03), (0.205 + 0.012 * n, 0.975 - 0.065 * n, -0.028), 0.05 - 0.005 * n, 0.048 - 0.005 * n, "#FFFFFF")


def bob(figure):
    scalp(figure)
    figure.pair("Head", (0.17, 1.08, -0.04), (0.19, 0.92, -0.02), 0.075, 0.05, "#FFFFFF")
    figure.limb("Head", (0.1, 1.0, -0.14), (0.11, 0.9, -0.13), 0.09, 0.06, "#FFFFFF")
    figure.limb("Head", (-0.1, 1.0, -0.14), (-0.11, 0.9, -0.13), 0.09, 0.06, "#FFFFFF")


def bun(figure):
    scalp(figure)
    figure.piece("Hair", triangles=160, cell=0.02, melt=0.012)
    figure.limb("Head", (0, 1.32, -0.12), (0, 1.33, -0.12), 0.085, 0.085, "#FFFFFF", flat=(1, 0.9, 1))
    figure.pair("Head", (0.2, 1.0, 0.02), (0.205, 0.92, 0.04), 0.022, 0.01, "#FFFFFF")


def curls(figure):
    hair(figure)
    figure.limb("Head", (0, 1.1, -0.045), (0, 1.08, -0.05), 0.205, 0.2, "#FFFFFF", flat=(1.06, 1, 1))
    for x, y, z in [(0, 1.27, 0.08), (0.1, 1.25, 0.09), (-0.1, 1.25, 0.09), (0.18, 1.18, 0.06), (-0.18, 1.18, 0.06), (0.22, 1.08, -0.02), (-0.22, 1.08, -0.02), (0.2, 0.99, -0.08), (-0.2, 0.99, -0.08),
                    (0.07, 1.31, -0.02), (-0.07, 1.31, -0.02), (0.14, 1.26, -0.1), (-0.14, 1.26, -0.1), (0, 1.27, -0.16), (0.1, 1.13, -0.22), (-0.1, 1.13, -0.22), (0.1, 0.98, -0.19), (-0.1, 0.98, -0.19), (0, 1.04, -0.23)]:
        figure.limb("Head", (x, y, z), (x, y + 0.005, z), 0.072, 0.072, "#FFFFFF")


def knit(figure):
    """A thick woollen jacket with a rolled collar."""
    figure.piece("Torso", triangles=420, melt=0.02)
    figure.limb("Spine", (0, 0.55, 0), (0, 0.73, 0), 0.135, 0.108, "Sky", flat=(1.05, 1, 0.95))
    figure.limb("Hips", (0, 0.46, 0), (0, 0.5, 0), 0.16, 0.14, "Sky", flat=(1, 0.7, 0.95))
    figure.paint((0, 0.35, 0), (0, 0.36, 0), 0.165, 0.165, "Cream")
    figure.piece("Torso", triangles=280, cell=0.02, melt=0.015)
    figure.pair("Arm", (0.095, 0.74, 0), (0.18, 0.64, 0), 0.064, 0.056, "Sky")
    figure.pair("Elbow", (0.19, 0.62, 0), (0.225, 0.55, 0.01), 0.055, 0.06, "Sky")
    figure.paint((0.235, 0.52, 0.01), (0.24, 0.51, 0.01), 0.065, 0.065, "Cream", both=True)
    figure.piece("Torso", triangles=260, cell=0.02, melt=0.015)
    ring(figure, "Spine", (0, 0.805, 0), (0.085, 0.088), 0.045, "Cream")
    for y, z in ((0.7, 0.12), (0.62, 0.135), (0.54, 0.145)):
        figure.bead("Spine", (0, y, z), 0.02, "Wood", flat=(1, 1, 0.6), rings=4)


def cape(figure):
    """A traveller's cape with a leaf-shaped clasp, over a shirt."""
    tunic(figure, "Cream", "WoodDark", "Moss", part="Torso")
    figure.piece("Torso", triangles=520, cell=0.025, melt=0.02)
    figure.limb("Spine", (0, 0.77, -0.05), (0, 0.6, -0.13), 0.1, 0.115, "LeafDark", flat=(1.35, 1, 0.55))
    figure.limb("Hips", (0, 0.56, -0.14), (0, 0.36, -0.175), 0.12, 0.15, "LeafDark", flat=(1.35, 1, 0.4))
    figure.pair("Spine", (0.07, 0.775, 0.0), (0.11, 0.74, -0.02), 0.07, 0.075, "LeafDark", flat=(1, 0.8, 1))
    figure.piece("Torso", triangles=60, cell=0.012, melt=0.008)
    figure.limb("Spine", (0.05, 0.745, 0.125), (0.02, 0.715, 0.135), 0.022, 0.008, "Gold", flat=(1, 1, 0.5))


def wing_suit(figure, cloth, hem, wing, stripe):
    """A suit with wings between the arms and the sides; they spread when the arms do."""
    tunic(figure, cloth, hem, wing, part="Torso")
    arm, side = [("Arm", (0.13, 0.735, -0.02)), ("Elbow", (0.195, 0.63, -0.02)), ("Hand", (0.232, 0.535, -0.005))], [("Spine", (0.1, 0.72, -0.05)), ("Spine", (0.115, 0.6, -0.05)), ("Hips", (0.125, 0.46, -0.05))]
    rows, across = 9, 6
    for sign, hand_side in ((1, "L"), (-1, "R")):
        for front in (1, -1):
            vertices, triangles = [], []
            for i in range(rows):
                u = 2 * i / (rows - 1)
                k, s = min(1, int(u)), u - min(1, int(u))
                for j in range(across):
                    v = j / (across - 1)
                    position, bones = [0.0, 0.0, 0.0], {}
                    for share, (bone, at) in (((1 - s) * v, arm[k]), (s * v, arm[k + 1]), ((1 - s) * (1 - v), side[k]), (s * (1 - v), side[k + 1])):
                        bone_name = bone + hand_side if bone + hand_side in figure.bones else bone
                        bones[bone_name] = bones.get(bone_name, 0) + share
                        for axis in range(3):
                            position[axis] += share * at[axis]
                    hue = colour(hem if i > rows - 3 else wing if j % 2 else stripe)
                    vertices.append(Vertex((sign * position[0], position[1], position[2] + front * 0.004), (0, 0, front), hue, bones={b: w for b, w in bones.items() if w > 0}))
            for i in range(rows - 1):
                for j in range(across - 1):
                    a, b, c, d = i * across + j, i * across + j + 1, (i + 1) * across + j + 1, (i + 1) * across + j
                    triangles += [(a, b, c), (a, c, d)] if front * sign < 0 else [(a, c, b), (a, d, c)]
            figure.part("Torso", vertices, triangles)


def thing(part):
    """Makes a function that creates a rigid object, to be attached to one bone."""
    def made(name):
        model = Figure(name)
        part(model, name)
        return model
    return made


def straw_hat(hat, name):
    hat.piece(name, triangles=520, cell=0.024, melt=0.02)
    hat.limb("", (0, 0.03, 0), (0, 0.035, 0), 0.33, 0.33, "GoldLight", flat=(1, 0.09, 1))
    hat.limb("", (0, 0.03, -0.01), (0, 0.09, -0.02), 0.225, 0.2, "GoldLight", flat=(1, 0.75, 1.02))
    hat.paint((0, 0.07, -0.01), (0, 0.075, -0.01), 0.25, 0.25, "Berry", flat=(1, 0.13, 1))
    hat.piece(name, triangles=60, cell=0.014, melt=0.01)
    hat.limb("", (0.2, 0.075, 0.12), (0.25, 0.03, 0.14), 0.03, 0.02, "Berry", flat=(1, 1, 0.5))


def wool_hat(hat, name):
    hat.piece(name, triangles=460, cell=0.024, melt=0.018)
    hat.limb("", (0, 0.03, -0.02), (0, 0.05, -0.03), 0.256, 0.235, "Storm", flat=(1.03, 0.85, 1.02))
    hat.piece(name, triangles=420, cell=0.024, melt=0.02)
    for n in range(14):
        a, b = ((0.243 * sin(2 * pi * k / 14), -0.02, -0.02 + 0.24 * cos(2 * pi * k / 14)) for k in (n, n + 1))
        hat.limb("", a, b, 0.047, 0.047, "Cream")
    hat.piece(name, triangles=120, cell=0.02, melt=0.01)
    hat.limb("", (0, 0.27, -0.03), (0, 0.275, -0.03), 0.065, 0.065, "Cream")


def star_hat(hat, name):
    hat.piece(name, triangles=760, cell=0.024, melt=0.02)
    hat.limb("", (0, 0.03, 0), (0, 0.035, 0), 0.33, 0.33, "NightLight", flat=(1, 0.1, 1))
    hat.limb("", (0, 0.09, -0.015), (0, 0.11, -0.02), 0.245, 0.225, "NightLight", flat=(1, 0.4, 1))
    hat.limb("", (0, 0.04, -0.01), (0, 0.25, -0.03), 0.195, 0.1, "NightLight")
    hat.limb("", (0, 0.27, -0.035), (0.07, 0.43, -0.1), 0.085, 0.022, "NightLight")
    for x, y, size in ((-0.06, 0.2, 0.026), (0.07, 0.17, 0.02), (0.02, 0.3, 0.016)):
        hat.patch("", (x, y, 0.15), (size, size), [(1, "GoldLight", "GoldLight")], lift=0.004, sides=8)
    hat.piece(name, triangles=260, cell=0.014, melt=0.01)
    ring(hat, "", (0, 0.09, -0.015), (0.25, 0.25), 0.024, "Gold", parts=16)


def fox_mask(mask, name):
    """A mask that covers only the area around the eyes."""
    down = lambda x, y, z: (x, y - CROWN[1], z - CROWN[2])
    mask.piece(name, triangles=480, cell=0.014, melt=0.01)
    for sign in (1, -1):
        for n in range(10):
            a, b = ((down(sign * 0.083 + 0.062 * sin(2 * pi * k / 10), 1.045 + 0.075 * cos(2 * pi * k / 10), 0.206 - 2.6 * max(0, abs(sign * 0.083 + 0.062 * sin(2 * pi * k / 10)) - 0.06) ** 1.6)) for k in (n, n + 1))
            mask.limb("", a, b, 0.017, 0.017, "Fire")
        mask.limb("", down(sign * 0.15, 1.125, 0.155), down(sign * 0.19, 1.2, 0.14), 0.03, 0.008, "Fire", flat=(1, 1, 0.6))
    mask.limb("", down(0, 1.04, 0.222), down(0, 1.0, 0.235), 0.02, 0.016, "Fire")


def satchel(bag, name):
    down = lambda x, y, z: (x, y - CHEST, z)
    bag.piece(name, triangles=260, cell=0.02, melt=0.014)
    # Behind the hip, so that the hands don't pass through it.
    bag.limb("", down(-0.195, 0.45, -0.115), down(-0.135, 0.45, -0.175), 0.07, 0.07, "Wood", flat=(0.75, 1.05, 0.75))
    bag.paint(down(-0.2, 0.54, -0.12), down(-0.14, 0.54, -0.18), 0.09, 0.09, "WoodDark")
    bag.bead("", down(-0.205, 0.46, -0.185), 0.018, "Gold", flat=(0.8, 1, 0.8), rings=4)
    bag.piece(name, triangles=420, cell=0.016, melt=0.01)
    way = [(-0.2, 0.49, -0.08), (-0.185, 0.52, 0.04), (-0.12, 0.58, 0.13), (-0.02, 0.68, 0.138), (0.07, 0.77, 0.085), (0.1, 0.805, 0.0), (0.07, 0.77, -0.095), (-0.02, 0.68, -0.135), (-0.12, 0.58, -0.135), (-0.14, 0.5, -0.15)]
    for a, b in zip(way, way[1:]):
        bag.limb("", down(*a), down(*b), 0.017, 0.017, "WoodDark")


BUNDLES = {
    "avatar": named(
        HeadM=part(head), HeadF=part(head, 0.98), HandL=part(hand, "L"), HandR=part(hand, "R"), HairM=part(tousled), HairF=part(bob),
        TorsoM=part(tunic, "#6DB33F", "WoodDark", "Gold", part="Torso"), TorsoF=part(dress), LegsM=part(legs, "NightLight"), LegsF=part(legs, "#7C4A6B"),
        ShoeML=part(shoe, "L", "#8A5230", "WoodDark"), ShoeMR=part(shoe, "R", "#8A5230", "WoodDark"), ShoeFL=part(shoe, "L", "#B4553F", "WoodDark", brim="Cream"), ShoeFR=part(shoe, "R", "#B4553F", "WoodDark", brim="Cream")),
    "avatarhair": named(HairBraids=part(braids), HairBun=part(bun), HairCurls=part(curls)),
    "avatarhats": named(HatStraw=thing(straw_hat), HatWool=thing(wool_hat), HatStar=thing(star_hat)),
    "avatarjackets": named(JacketRain=part(rain_coat, "Gold", "GoldDark", part="Torso"), JacketWool=part(knit), JacketCape=part(cape)),
    "avatartrousers": named(TrousersMoss=part(legs, "Moss", "Gold"), TrousersBerry=part(legs, "BerryDark", "Cream")),
    "avatarshoes": named(RainBootL=part(shoe, "L", "Sky", "Cream", high=0.2, wide=1.08, brim="Gold"), RainBootR=part(shoe, "R", "Sky", "Cream", high=0.2, wide=1.08, brim="Gold"),
                         SlipperL=part(shoe, "L", "Berry", "Cream", high=0.085, wide=1.04), SlipperR=part(shoe, "R", "Berry", "Cream", high=0.085, wide=1.04)),
    "avatarthings": named(MaskFox=thing(fox_mask), Satchel=thing(satchel)),
    "wingsuit": named(WingSuitTorso=part(wing_suit, "SkyDark", "Gold", "Fire", "#F58A4E"), WingSuitLegs=part(legs, "SkyDark", "Gold"),
                      DragonflyTorso=part(wing_suit, "Moss", "Gold", "#3FB8A8", "#7ADCCB"), DragonflyLegs=part(legs, "Moss", "Gold"), WingSuitGloveL=part(glove, "L", "Gold"), WingSuitGloveR=part(glove, "R", "Gold")),
}

SIDE = 1024  # size of the face textures in pixels


def paint_faces(folder):
    """Draws the textures of faces: face and eyes, the mask of the eyes' coloured area, face paint and pet skins. They are
    wrapped around the head, see ball_uv(). The empty "BareSkin" removes another texture; the white "LeveretCoat" leaves the
    small pet's own colours."""
    def at(x, y):
        # The head is almost a sphere.
        z = max(0.0, 0.2 ** 2 - x * x - (y - FACE[1]) ** 2) ** 0.5 + FACE[2]
        u, v = ball_uv((x, y, z), FACE)
        return u * SIDE, v * SIDE

    def way(points):
        return "M" + " L".join("%.1f %.1f" % at(x, y) for x, y in points)

    def oval(x, y, wide, high, paint):
        (cx, cy), (ex, _), (_, ey) = at(x, y), at(x + wide, y), at(x, y + high)
        return f'<ellipse cx="{cx:.1f}" cy="{cy:.1f}" rx="{abs(ex - cx):.1f}" ry="{abs(ey - cy):.1f}" {paint}/>'

    def stroke(points, wide, hue):
        return f'<path d="{way(points)}" fill="none" stroke="{hue}" stroke-width="{wide}" stroke-linecap="round" stroke-linejoin="round"/>'

    def curve(middle, wide, y, bend, steps=8):
        return [(middle + wide * (2 * n / steps - 1), y + bend * (2 * n / steps - 1) ** 2) for n in range(steps + 1)]

    def face(brow, lip, blush):
        both = "".join(oval(s * 0.132, 0.975, 0.032, 0.02, f'fill="{blush}" fill-opacity="0.42"') + stroke([(s * (0.085 + 0.032 * u), 1.137 - 0.011 * u * u - 0.005 * u) for u in (-1, -0.6, -0.2, 0.2, 0.6, 1)], 14 if brow == "#6B3A22" else 10, brow) for s in (1, -1))
        return both + stroke(curve(0, 0.036, 0.945, 0.015), 10, lip)

    def star(x, y, size, paint):
        """A star with five points."""
        return f'<path d="{way([(x + size * (1 if n % 2 == 0 else 0.48) * sin(pi * n / 5), y + size * (1 if n % 2 == 0 else 0.48) * cos(pi * n / 5)) for n in range(11)])} Z" {paint} stroke-linejoin="round"/>'

    def eye(s, lashes, starry=False):
        x, y = s * 0.083, 1.035
        svg = oval(x, y, 0.044, 0.058, f'fill="{INK}"') + oval(x, y - 0.004, 0.0395, 0.0515, 'fill="#FFFFFF"')
        svg += oval(x - s * 0.002, y - 0.004, 0.0365, 0.049, 'fill="url(#iris)"') + oval(x - s * 0.002, y, 0.022, 0.031, f'fill="{INK}"')
        svg += (star(x + 0.009, y + 0.018, 0.021, 'fill="#FFFFFF"') if starry else oval(x + 0.011, y + 0.022, 0.012, 0.015, 'fill="#FFFFFF"')) + oval(x - 0.012, y - 0.022, 0.006, 0.008, 'fill="#FFFFFF"')
        for n in range(lashes):
            svg += stroke([(x + s * (0.03 + 0.006 * n), y + 0.042 - 0.013 * n), (x + s * (0.048 + 0.007 * n), y + 0.057 - 0.013 * n)], 9, INK)
        return svg

    iris = '<defs><linearGradient id="iris" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#8A8A8A"/><stop offset="1" stop-color="#FFFFFF"/></linearGradient></defs>'
    leaf = lambda s: f'<path d="{way([(s * x, y) for x, y in ((0.1, 0.995), (0.125, 1.0), (0.155, 0.985), (0.165, 0.96), (0.14, 0.955), (0.112, 0.97), (0.1, 0.995))])} Z" fill="#FFFFFF" stroke="#FFFFFF" stroke-width="6" stroke-linejoin="round"/>'
    blot = lambda x, y, size: "".join(f'<circle cx="{SIDE * (x + far * size * cos(2.4 * n)):.1f}" cy="{SIDE * (y + far * size * sin(2.4 * n)):.1f}" r="{SIDE * size * near:.1f}"/>' for n, (far, near) in enumerate(((0, 1), (0.9, 0.5), (1, 0.42), (0.95, 0.55), (1.05, 0.36), (1.6, 0.2), (1.75, 0.16))))
    pictures = {
        "avatar/FaceM": face("#6B3A22", "#8A4030", "#F58A70"),
        "avatar/FaceF": face("#7A4428", "#C24A55", "#FF7F7F"),
        "avatar/EyesM": iris + eye(1, 0) + eye(-1, 0),
        "avatar/EyesF": iris + eye(1, 3) + eye(-1, 3),
        "avatar/EyesStar": iris + eye(1, 1, starry=True) + eye(-1, 1, starry=True),
        "avatar/EyesMask": "".join(oval(s * 0.081, 1.031, 0.0365, 0.049, 'fill="#FF0000"') for s in (1, -1)),
        "avatar/Freckles": "".join(oval(s * x, y, 0.005, 0.005, 'fill="#B5693F" fill-opacity="0.8"') for s in (1, -1) for x, y in ((0.05, 0.985), (0.07, 0.995), (0.09, 0.985), (0.075, 0.972), (0.105, 0.995))),
        "avatar/LeafPaint": leaf(1) + leaf(-1),
        "avatar/StarPaint": "".join(star(s * 0.132, 0.968, 0.034, 'fill="#FFFFFF" stroke="#FFFFFF" stroke-width="6"') for s in (1, -1)),
        "avatar/WhiskerPaint": "".join(stroke([(s * 0.07, 0.965 - 0.018 * n), (s * 0.115, 0.972 - 0.026 * n), (s * 0.165, 0.972 - 0.032 * n)], 9, "#FFFFFF") for s in (1, -1) for n in range(3)),
        "avatar/BareSkin": "",
        "../scene/sanctuary/SplashPaint": f'<g fill="#4DB2EA">{blot(0.36, 0.42, 0.09)}{blot(0.66, 0.62, 0.07)}{blot(0.45, 0.82, 0.06)}</g><g fill="#FFC53A">{blot(0.63, 0.33, 0.05)}{blot(0.3, 0.68, 0.05)}</g>',
        "petsmall/LeveretCoat": f'<rect width="{SIDE}" height="{SIDE}" fill="#FFFFFF"/>',
        # White between the stripes, so that pets keep their colours and faces there.
        "petskins/Stripes": f'<rect width="{SIDE}" height="{SIDE}" fill="#FFFFFF"/>' + "".join(f'<path d="M0 {y} q{SIDE / 8} -34 {SIDE / 4} 0 t{SIDE / 4} 0 t{SIDE / 4} 0 t{SIDE / 4} 0" fill="none" stroke="#7A5468" stroke-width="{30 + (y - 600) / 16}"/>' for y in range(600, SIDE, 92)),
        "wingsuit/WingSuitGlove": f'<rect width="{SIDE}" height="{SIDE}" fill="#F2B233"/><rect y="{0.16 * SIDE}" width="{SIDE}" height="{0.07 * SIDE}" fill="#C97A12"/>',
    }
    for name, shapes in pictures.items():
        side = SIDE if "Face" in name or "Eyes" in name or name.endswith(("Freckles", "Paint")) else 256 if name.endswith("Stripes") else 64
        target = os.path.join(folder, name + ".png")
        subprocess.run(["rsvg-convert", "-o", target], input=f'<svg xmlns="http://www.w3.org/2000/svg" width="{side}" height="{side}" viewBox="0 0 {SIDE} {SIDE}">{shapes}</svg>'.encode(), check=True)
        subprocess.run(["pngquant", "--force", "--ext", ".png", "--speed", "1", target], check=True)
