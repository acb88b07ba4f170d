"""The pets that players raise, at each age, and a small pet that only follows the player."""
from dataclasses import replace
from math import pi, sin

from figure import Figure, hold, keys, rise, stand, step, wave
from figures import INK, blush, eyes, four_legs, four_steps, fox_body, gaits, hop, smile

LID = 0.06       # how far closed eyelids move forward out of the head
RIM = 0.02       # how far the rims of the eyelids reach back to the face, so that there is no gap
BONE_NAMES = {"Root": "Main_Root", "Hips": "Hip_J", "Spine": "Chest_J", "Head": "Head_J", "Seat": "AvatarConstraint_J", "Lids": "Lid_J",
              "Tail1": "Tail01_J", "Tail2": "Tail02_J", "Tail3": "Tail03_J", "Arm": "Arm", "Elbow": "Elb", "Paw": "Paw", "Thigh": "Thigh", "Shin": "Knee", "Foot": "Ankl", "Ear": "Ear", "Wing": "Wing01", "Tip": "Wing02"}


def pet(name, more=()):
    bones = [(bone, parent or "Root", *position) for bone, parent, *position in four_legs()]
    figure = Figure(name, [("Root", None, 0, 0, 0), *bones, ("Lids", "Head", 0, 0.61, 0.2), ("Seat", "Hips", 0, 0.465, -0.05), ("Saddle", "Hips", 0, 0.45, -0.05), *more])
    for bone in figure.bones:
        figure.node_names[bone] = BONE_NAMES.get(bone) or (f"{bone[-1]}_{BONE_NAMES[bone[:-1]]}_J" if bone[:-1] in BONE_NAMES else bone)
    return figure


def lids(figure, x, y, z, size, hue, mask):
    """Closed eyelids. They are hidden inside the head until a clip moves their bone forward."""
    start, sides = len(figure.details), 16
    for side in (1, -1):
        figure.patch("Lids", (side * x, y, z), size, [(1.04, hue, hue), (1, hue, hue), (0.6, hue, hue)], out=(side * 0.3, 0.05, 1), bulge=0.006, lift=0.016, sides=sides)
        figure.line("Lids", [(side * (x + size[0] * 0.85 * u), y - 0.014 + 0.018 * u * u, 0.5) for u in (-1, -0.5, 0, 0.5, 1)], 0.014, INK, lift=0.024)
    for n, (part, vertices, triangles) in enumerate(figure.details[start:], start):
        is_lid = (n - start) % 2 == 0
        back = [LID + (RIM if is_lid and i < sides else 0) for i in range(len(vertices))]
        figure.details[n] = (part, [replace(c, position=(c.position[0], c.position[1], c.position[2] - b), mask=mask if is_lid else c.mask) for c, b in zip(vertices, back)], triangles)


def bloom(figure, x, y, z, hue, size=1.0):
    """A flower behind a female pet's ear."""
    figure.piece("Bloom", triangles=150, cell=0.012, melt=0.006)
    for n in range(5):
        a = 2 * pi * n / 5
        figure.limb("Head", (x, y, z), (x + 0.034 * size * sin(a), y + 0.034 * size * sin(a + pi / 2), z + 0.012), 0.016 * size, 0.022 * size, hue)
    figure.bead("Head", (x, y, z + 0.026 * size), 0.018 * size, "Gold", rings=4)


def tuft(figure, y, z, hue, mask):
    """A tuft on a male pet's head."""
    figure.piece("Tuft", triangles=110, cell=0.014, melt=0.01)
    for x, high in ((0, 0.1), (0.035, 0.07), (-0.035, 0.07)):
        figure.limb("Head", (x * 0.6, y - 0.02, z), (x * 1.7, y + high, z + 0.02 - abs(x)), 0.03, 0.008, hue, mask=mask)


def ruff(figure, up, **hue):
    """The thick fur or down around an adult's neck."""
    for x, y, z, to in [(0, 0.45, 0.16, (0, 0.27, 0.235)), (0.07, 0.45, 0.15, (0.07, 0.3, 0.215)), (0.12, 0.45, 0.09, (0.135, 0.345, 0.13))]:
        figure.limb("Spine", (x, y + up, z), (to[0], to[1] + up, to[2]), 0.075, 0.034, **hue)
        if x:
            figure.limb("Spine", (-x, y + up, z), (-to[0], to[1] + up, to[2]), 0.075, 0.034, **hue)


def fox(name, age):
    figure = pet(name)
    figure.look("Body", "Pet", _PrimaryColor="#F58434", _SecondaryColor="#FFEFD6", _TertiaryColor="#8C3A34")
    figure.look("Tuft", "Pet", _PrimaryColor="#F58434", _SecondaryColor="#FFEFD6", _TertiaryColor="#8C3A34")
    fox_body(figure)
    figure.pieces.append(figure.pieces.pop(1))  # the head comes last, so that the eyelids are on its surface
    lids(figure, 0.108, 0.613, 0.37, (0.06, 0.074), "#F58434", (1, 0, 0))
    bloom(figure, 0.17, 0.75, 0.27, "#FF9FB2")
    tuft(figure, 0.795, 0.21, "#F58434", (1, 0, 0))
    white = {"hue": "#FFEFD6", "mask": (0, 1, 0)}
    if age == "Adult":
        figure.piece(triangles=460, cell=0.022, melt=0.026)
        ruff(figure, 0.0, **white)
    gaits(figure)
    manners(figure)
    complete_clips(figure)
    ages(figure, age)
    return figure


def gryph(name, age):
    """An owl in front and a cat behind. The wings are folded against the sides until it flies."""
    wings = [(bone + side, above + side if above == "Wing" else above, sign * x, y, z) for side, sign in (("L", 1), ("R", -1)) for bone, above, x, y, z in (("Wing", "Spine", 0.105, 0.43, 0.07), ("Tip", "Wing", 0.135, 0.46, -0.14))]
    figure = pet(name, wings)
    coat, belly, tip = {"hue": "#7F8FE3", "mask": (1, 0, 0)}, {"hue": "#FFF3DC", "mask": (0, 1, 0)}, {"hue": "#4A4AA0", "mask": (0, 0, 1)}
    for part in ("Body", "Tuft"):
        figure.look(part, "Pet", _PrimaryColor=coat["hue"], _SecondaryColor=belly["hue"], _TertiaryColor=tip["hue"])

    figure.piece(triangles=860, melt=0.028)
    figure.limb("Hips", (0, 0.32, -0.15), (0, 0.33, -0.06), 0.13, 0.13, **coat)
    figure.limb("Spine", (0, 0.34, 0.02), (0, 0.38, 0.09), 0.13, 0.125, **coat)
    figure.pair("Thigh", (0.085, 0.28, -0.17), (0.098, 0.17, -0.18), 0.075, 0.045, **coat)
    figure.pair("Shin", (0.098, 0.15, -0.18), (0.098, 0.08, -0.18), 0.04, 0.038, **coat)
    figure.pair("Foot", (0.098, 0.046, -0.175), (0.098, 0.044, -0.13), 0.048, 0.046, **coat)
    figure.pair("Arm", (0.08, 0.28, 0.09), (0.09, 0.16, 0.09), 0.055, 0.04, **coat)
    figure.pair("Elbow", (0.09, 0.15, 0.09), (0.09, 0.08, 0.09), 0.038, 0.037, **coat)
    figure.pair("Paw", (0.09, 0.046, 0.095), (0.09, 0.044, 0.14), 0.047, 0.045, **coat)
    figure.limb("Tail1", (0, 0.34, -0.26), (0, 0.36, -0.38), 0.036, 0.03, **coat)
    figure.limb("Tail2", (0, 0.38, -0.41), (0, 0.5, -0.5), 0.03, 0.028, **coat)
    figure.limb("Tail3", (0, 0.53, -0.51), (0, 0.68, -0.48), 0.055, 0.03, **tip)
    figure.paint((0, 0.38, 0.26), (0, 0.26, 0.2), 0.12, 0.09, **belly)
    for z in (-0.15, 0.12):
        figure.paint((0.09, 0.0, z), (0.09, 0.03, z), 0.07, 0.07, both=True, **belly)

    # Rows of feathers, each in its own colour.
    figure.piece(triangles=760, cell=0.018, melt=0.012)
    figure.pair("Wing", (0.13, 0.43, 0.06), (0.15, 0.455, -0.12), 0.055, 0.06, flat=(0.42, 1, 1), **coat)
    figure.pair("Wing", (0.14, 0.37, 0.02), (0.155, 0.36, -0.14), 0.045, 0.04, flat=(0.36, 1, 1), **belly)
    figure.pair("Tip", (0.152, 0.465, -0.15), (0.165, 0.52, -0.44), 0.058, 0.022, flat=(0.36, 1, 1), **coat)
    figure.pair("Tip", (0.155, 0.41, -0.15), (0.168, 0.43, -0.4), 0.05, 0.02, flat=(0.34, 1, 1), **tip)
    figure.pair("Tip", (0.155, 0.36, -0.13), (0.168, 0.35, -0.32), 0.042, 0.018, flat=(0.34, 1, 1), **tip)

    figure.piece(triangles=640, melt=0.024)
    figure.limb("Head", (0, 0.61, 0.17), (0, 0.605, 0.19), 0.205, 0.205, flat=(1.12, 0.96, 0.94), **coat)
    figure.pair("Head", (0.12, 0.54, 0.2), (0.2, 0.52, 0.18), 0.085, 0.03, flat=(1, 1, 0.8), **coat)
    figure.pair("Ear", (0.11, 0.76, 0.17), (0.2, 0.9, 0.12), 0.055, 0.014, flat=(1, 1, 0.6), **coat)
    figure.paint((0.19, 0.93, 0.11), (0.2, 0.95, 0.11), 0.1, 0.1, both=True, **tip)
    figure.paint((0.095, 0.6, 0.4), (0.1, 0.59, 0.4), 0.118, 0.118, both=True, **belly)
    eyes(figure, 0.1, 0.61, 0.37, (0.062, 0.074), ("#9A5A12", "#FFCB4F"))
    lids(figure, 0.1, 0.61, 0.37, (0.066, 0.078), belly["hue"], (0, 1, 0))
    blush(figure, 0.165, 0.525, 0.3)
    figure.piece(triangles=110, cell=0.012, melt=0.008)
    figure.limb("Head", (0, 0.57, 0.37), (0, 0.53, 0.405), 0.034, 0.014, "Gold", flat=(1, 1, 0.9))

    bloom(figure, 0.17, 0.75, 0.27, "#FFB36B")
    tuft(figure, 0.8, 0.2, tip["hue"], (0, 0, 1))
    if age == "Adult":
        figure.piece(triangles=420, cell=0.022, melt=0.026)
        ruff(figure, 0.01, **belly)
    gaits(figure)
    manners(figure)
    flight(figure)
    complete_clips(figure)
    ages(figure, age)
    return figure


def ages(figure, age):
    """Scales the figure for its age: babies have large heads, adults can carry a rider."""
    if age == "Baby":
        figure.grow(Root=0.55, Head=0.72, Tail1=0.42, WingL=0.4, WingR=0.4)
    elif age == "Adult":
        figure.grow(Root=1.75, Head=1.36, Tail1=1.95, WingL=2.5, WingR=2.5)


def complete_clips(figure):
    """Completes every clip that animates the whole body with tracks for all other animated bones. Otherwise wings, eyelids or
    hips would keep the pose of the previous clip."""
    default_rotations = {bone: hold("x", 0) for _, rotations, *_ in figure.clips.values() for bone in rotations}
    default_moves = {bone: lambda t: (0, 0, 0) for _, _, moves, *_ in figure.clips.values() for bone in moves}
    for name, (seconds, rotations, moves, feet, loops) in figure.clips.items():
        if feet is not None:
            figure.clips[name] = (seconds, {**default_rotations, **rotations}, {**default_moves, **moves}, feet, loops)


def add_variant(figure, name, base, seconds=1.0, moves=None, loops=None, **rotations):
    """Adds a clip that is based on another one, with additional rotations. `seconds` scales its length."""
    length, base_rotations, base_moves, feet, base_loops = figure.clips[base]
    all_rotations = {bone: list(turn) if isinstance(turn, (list, tuple)) else [turn] for bone, turn in base_rotations.items()}
    for bone, turn in rotations.items():
        all_rotations[bone] = all_rotations.get(bone, []) + (list(turn) if isinstance(turn, (list, tuple)) else [turn])
    figure.clip(name, length * seconds, all_rotations, {**base_moves, **(moves or {})}, feet, base_loops if loops is None else loops)


def manners(figure):
    """Clips for moods, meals, games and sleep. A positive x rotation lowers a head and raises a tail."""
    shut = {"Lids": lambda t: (0, 0, LID)}
    blink = {"Lids": lambda t: (0, 0, LID if 0.86 < t < 0.9 else 0)}
    droop = {"EarL": [hold("z", -26), hold("x", -12)], "EarR": [hold("z", 26), hold("x", -12)]}
    back = {"EarL": hold("x", -30), "EarR": hold("x", -30)}
    add_variant(figure, "SitIdle", "Sit", moves=blink)
    for idle in ("Idle", "Sit"):
        seconds, rotations, moves, feet, loops = figure.clips[idle]
        figure.clips[idle] = (seconds, rotations, {**moves, **blink}, feet, loops)
    for base, sad, angry in (("Idle", "IdleSad", "IdleAngry"), ("SitIdle", "SitSad", "SitAngry"), ("Walk", "WalkSad", "WalkAngry"), ("Run", "RunSad", "RunAngry")):
        add_variant(figure, sad, base, 1.25, Head=hold("x", 17), Tail1=hold("x", -24), **droop)
        add_variant(figure, angry, base, 0.9, Head=hold("x", 7), Spine=hold("x", 4), Tail1=hold("x", 24), **back)

    low = lambda side, z: stand(side * 0.05, 0, z)
    lying = {"ThighL": low(1, 0.1), "ThighR": low(-1, 0.1), "ArmL": low(0.4, 0.1), "ArmR": low(-0.4, 0.1)}
    rest = {"Hips": lambda t: (0, -0.175 + 0.005 * sin(2 * pi * t), 0)}
    figure.clip("Sleep", 3.2, {"Spine": [hold("x", 6), wave("x", 1.5)], "Head": [hold("x", 4), hold("z", 9), wave("x", 1.5, 0.1)], "Tail1": [hold("y", 42), hold("x", -12)], "Tail2": hold("y", 38), "Tail3": hold("y", 30), **droop}, {**rest, **shut}, feet=lying)
    figure.clip("LieDownPetting01", 1.6, {"Spine": wave("z", 3), "Head": [hold("x", -6), wave("z", 9)], "Tail1": wave("y", 22), "Tail2": wave("y", 18, -0.12), **droop}, {**rest, **shut}, feet=lying)
    figure.clip("GlassDownPetHead", 1.4, {"Head": [hold("x", -12), wave("z", 10), wave("y", 6, 0.25)], "Tail1": wave("y", 24), "Tail2": wave("y", 20, -0.12), **droop}, shut, feet={})
    figure.clip("GlassDownPetBody", 1.4, {"Hips": wave("z", 4), "Spine": [wave("z", 5, 0.1), wave("y", 5)], "Head": [hold("x", -8), wave("z", 6, 0.3)], "Tail1": [hold("x", 16), wave("y", 26)], "Tail2": wave("y", 20, -0.12)}, shut, feet={})

    figure.clip("Refuse", 1.2, {"Head": [keys("y", (0, 0), (0.2, 34), (0.4, -34), (0.6, 30), (0.8, -20), (1, 0)), keys("x", (0, 0), (0.2, -8), (0.8, -8), (1, 0))], "Spine": keys("y", (0, 0), (0.3, -8), (0.6, 8), (1, 0)), **back}, shut, feet={}, loops=False)
    figure.clip("EatFireflyStanding01", 1.8, {"Hips": keys("x", (0, 0), (0.2, 12), (0.85, 12), (1, 0)), "Spine": keys("x", (0, 0), (0.2, 34), (0.85, 34), (1, 0)), "Head": keys("x", (0, 0), (0.2, 34), (0.35, 20), (0.45, 34), (0.55, 20), (0.65, 34), (0.75, 20), (1, 0)), "Tail1": wave("y", 16, cycles=2)}, feet={}, loops=False)
    figure.clip("EatFireflyStanding02", 1.4, {"Hips": keys("x", (0, 0), (0.2, 12), (0.45, 0), (1, 0)), "Spine": keys("x", (0, 0), (0.2, 34), (0.28, 34), (0.48, -14), (0.7, 0), (1, 0)), "Head": keys("x", (0, 0), (0.2, 34), (0.28, 34), (0.48, -32), (0.6, 10), (0.7, -4), (0.8, 10), (1, 0)), "Tail1": wave("y", 16, cycles=2)}, feet={}, loops=False)
    figure.clip("TugOWar", 0.9, {"Hips": [hold("x", -8), wave("y", 4)], "Spine": [hold("x", 14), wave("y", 7)], "Head": [hold("x", 4), wave("y", 15, 0.1), wave("z", 8)], "Tail1": [hold("x", 20), wave("y", 26, cycles=2)], **back}, {"Hips": lambda t: (0, -0.03, -0.05 + 0.02 * sin(2 * pi * t))}, feet={})
    figure.clip("PersonalityFidget01", 1.2, {"Hips": wave("z", 4, cycles=4), "Spine": wave("z", 7, 0.1, 4), "Head": wave("z", 13, 0.2, 4), "EarL": wave("z", 24, 0.3, 4), "EarR": wave("z", 24, 0.3, 4), "Tail1": wave("y", 14, 0.1, 4)}, shut, feet={}, loops=False)
    figure.clip("PhotoPose", 2.4, {"Head": [hold("z", 7), hold("x", -3)], "Spine": wave("x", 1), "Tail1": [hold("x", 14), wave("y", 8)], "Tail2": wave("y", 8, -0.12)}, feet={})

    thrust = keys("x", (0, 0), (0.3, -22), (0.5, 14), (0.8, 10), (1, 0))
    figure.clip("Attack01", 0.9, {"Spine": keys("x", (0, 0), (0.3, -12), (0.5, 8), (0.8, 6), (1, 0)), "Head": thrust}, loops=False)
    figure.clip("FlyAttackAdd", 0.9, {"Head": thrust}, loops=False)
    figure.clip("BreatheFireClip", 1.6, {"Spine": keys("x", (0, 0), (0.25, -14), (0.4, 10), (0.85, 10), (1, 0)), "Head": [keys("x", (0, 0), (0.25, -20), (0.4, 6), (0.85, 6), (1, 0)), keys("y", (0, 0), (0.45, -8), (0.65, 8), (0.85, 0), (1, 0))], "Tail1": keys("x", (0, 0), (0.3, 26), (0.85, 26), (1, 0)), **back}, feet={}, loops=False)
    figure.clip("Swim", 0.9, {"Hips": [hold("x", -7), wave("z", 3)], "Head": [hold("x", 3), wave("y", 4)], "Tail1": [hold("x", -8), wave("y", 18)], "Tail2": wave("y", 16, -0.15)}, {"Hips": lambda t: (0, 0.012 * sin(4 * pi * t), 0)}, feet=four_steps(0.2, 0.09, (0, 0.5, 0.5, 0)))
    figure.clip("SwimIdle", 1.6, {"Hips": [hold("x", -9), wave("z", 3)], "Head": [hold("x", 4), wave("y", 8)], "Tail1": wave("y", 14)}, {"Hips": lambda t: (0, 0.015 * sin(2 * pi * t), 0)}, feet=four_steps(0.1, 0.06, (0, 0.5, 0.5, 0)))
    tucked = {leg: stand(0, 0.07, way) for leg, way in (("ArmL", 0.08), ("ArmR", 0.08), ("ThighL", -0.1), ("ThighR", -0.1))}
    figure.clip("Jump01", 0.8, {"Hips": hold("x", -14), "Head": hold("x", 8), "Tail1": [hold("x", 14), wave("y", 6)], **back}, feet=tucked)
    figure.clip("FlyIdle", 0.8, {"Hips": hold("x", 6), "Head": hold("x", -8), "Tail1": [hold("x", 26), wave("y", 6)]}, feet=tucked)
    figure.alias(Idle="IdleStand", SitIdle="IdleSit", Sleep="IdleSleep", Jump="Pounce", BreatheFireClip="BreatheSmokeClip BreatheSmokeFire02Clip")


def flight(figure):
    """Clips for flying. The folded wings are first turned outwards until they are level, and then flap."""
    def wings(beat, cycles=1, sweep=80, lift=6):
        result = {}
        for side, sign in (("L", 1), ("R", -1)):
            result["Wing" + side] = [wave("z", sign * beat, 0, cycles, sign * lift), hold("y", -sign * sweep), hold("z", -sign * 84)]
            result["Tip" + side] = wave("y", sign * beat * 0.6, -0.14, cycles)
        return result

    tucked = {leg: stand(0, 0.07, way) for leg, way in (("ArmL", -0.06), ("ArmR", -0.06), ("ThighL", -0.14), ("ThighR", -0.14))}
    trail = {"Tail1": [hold("x", -8), wave("y", 5)], "Tail2": [hold("x", -22), wave("y", 5, -0.15)], "Tail3": hold("x", -22), "EarL": hold("x", -24), "EarR": hold("x", -24)}

    def fly(name, seconds, wing, pitch=0.0, lean=0.0, bob=0.0, look=0.0):
        figure.clip(name, seconds, {"Hips": [hold("x", pitch), hold("z", lean)], "Head": [hold("x", -pitch * 0.7), hold("z", -lean * 0.6), hold("y", look)], **trail, **wing}, {"Hips": lambda t: (0, -bob * sin(2 * pi * t + 0.8), 0)}, feet=tucked)

    fly("FlyForward", 0.8, wings(30), bob=0.02)
    fly("FlyForwardBoostFlap", 0.5, wings(46), pitch=6, bob=0.03)
    fly("FlyForwardGlide", 2.4, wings(3), bob=0.008)
    fly("FlyBrake", 0.6, wings(24, sweep=62, lift=20), pitch=-34, bob=0.02)
    fly("FlyTurnLeft", 0.8, wings(28), lean=-22, bob=0.02, look=16)
    fly("FlyTurnRight", 0.8, wings(28), lean=22, bob=0.02, look=-16)
    fly("BankingLeft", 2.4, wings(3), lean=-32, look=18)
    fly("BankingRight", 2.4, wings(3), lean=32, look=-18)
    fly("GainingAltitudeFlap", 0.55, wings(46, lift=10), pitch=-28, bob=0.03)
    fly("Dive", 1.6, wings(2, sweep=38, lift=14), pitch=30)
    fly("FlyIdle", 0.6, wings(40, lift=10), pitch=-16, bob=0.03)
    fly("Flutter01", 0.36, wings(26, lift=24), pitch=-10, bob=0.015)
    figure.alias(FlyForward="Fly", FlyIdle="Flutter02")


def Leveret(name):
    """Small enough to need no care. It always hops."""
    bones = {bone: (bone, parent or "Base", *position) for bone, parent, *position in four_legs()}
    bones["Head"] = ("Head", "Neck", 0, 0.47, 0.12)
    figure = Figure(name, [("Base", None, 0, 0, 0), bones.pop("Hips"), bones.pop("Spine"), ("Neck", "Spine", 0, 0.42, 0.09), *bones.values()])
    figure.node_names = {"Base": "MainRoot", "Hips": "Root", "Spine": "jChest", "Neck": "jShoulders", "Head": "jHead"}
    coat, belly = "#D9B07A", "#FFF3DC"
    figure.piece(triangles=700, melt=0.028)
    figure.limb("Hips", (0, 0.29, -0.15), (0, 0.31, -0.06), 0.155, 0.14, coat)
    figure.limb("Spine", (0, 0.33, 0.02), (0, 0.4, 0.1), 0.12, 0.09, coat)
    figure.limb("Tail1", (0, 0.37, -0.3), (0, 0.385, -0.31), 0.07, 0.065, belly)
    figure.pair("Thigh", (0.1, 0.26, -0.16), (0.11, 0.17, -0.16), 0.095, 0.055, coat)
    figure.pair("Shin", (0.105, 0.15, -0.17), (0.105, 0.08, -0.17), 0.042, 0.04, coat)
    figure.pair("Foot", (0.105, 0.045, -0.19), (0.108, 0.042, -0.07), 0.046, 0.044, belly)
    figure.pair("Arm", (0.075, 0.27, 0.09), (0.08, 0.16, 0.09), 0.05, 0.036, coat)
    figure.pair("Elbow", (0.08, 0.15, 0.09), (0.08, 0.08, 0.09), 0.034, 0.034, coat)
    figure.pair("Paw", (0.08, 0.045, 0.095), (0.08, 0.043, 0.13), 0.042, 0.04, belly)
    figure.paint((0, 0.36, 0.23), (0, 0.26, 0.19), 0.1, 0.08, belly)
    figure.piece(triangles=640, melt=0.024)
    figure.limb("Head", (0, 0.62, 0.17), (0, 0.61, 0.2), 0.19, 0.185, coat, flat=(1.08, 0.96, 0.96))
    figure.pair("Head", (0.07, 0.545, 0.28), (0.08, 0.54, 0.3), 0.075, 0.06, belly)
    figure.pair("Ear", (0.07, 0.77, 0.14), (0.13, 1.1, 0.09), 0.045, 0.05, coat, flat=(1, 1, 0.5))
    figure.paint((0.09, 0.84, 0.18), (0.13, 1.08, 0.14), 0.028, 0.034, "#FFB7A8", both=True)
    eyes(figure, 0.1, 0.63, 0.36, (0.05, 0.064), ("#4A2C1A", "#B5763A"))
    figure.bead("Head", (0, 0.582, 0.372), 0.02, "#E8707A", flat=(1.2, 0.8, 0.8), rings=4)
    smile(figure, 0.545, 0.026)
    blush(figure, 0.15, 0.55, 0.3)
    gaits(figure)

    ears = lambda degrees: {"EarL": keys("x", (0, 0), (0.35, -degrees), (0.75, degrees * 0.4), (1, 0)), "EarR": keys("x", (0, 0), (0.35, -degrees), (0.75, degrees * 0.4), (1, 0))}

    def bound(name, seconds, high, far):
        """One hop; the front feet land first."""
        legs = four_steps(far, high * 0.9, (0, 0.22, 0, 0.22), ground=0.45)
        figure.clip(name, seconds, {"Hips": wave("x", 11, 0.42), "Spine": wave("x", -7, 0.4), "Head": wave("x", 6, 0.1), "EarL": wave("x", 12, 0.5, rest=-12), "EarR": wave("x", 12, 0.5, rest=-12)}, {"Hips": lambda t: (0, high * sin(2 * pi * (t - 0.45)), 0)}, feet=legs)
    bound("Walk", 0.55, 0.045, 0.2)
    bound("Run", 0.4, 0.075, 0.32)
    figure.clip("Fidget01", 1.6, {"Hips": keys("x", (0, 0), (0.25, -46), (0.75, -46), (1, 0)), "Spine": keys("x", (0, 0), (0.25, -12), (0.75, -12), (1, 0)), "Head": [keys("x", (0, 0), (0.25, 48), (0.75, 48), (1, 0)), keys("y", (0, 0), (0.35, 30), (0.5, -30), (0.7, 10), (1, 0))]},
                {"Hips": rise((0, 0), (0.25, 0.02), (0.75, 0.02), (1, 0))}, feet={leg: lambda t: (0, 0.2 * sin(pi * t), 0.02, 20) for leg in ("ArmL", "ArmR")}, loops=False)
    figure.clip("Fidget02", 1.0, {"Head": wave("z", 12, 0, 3), "EarL": wave("z", 26, 0.1, 3), "EarR": wave("z", 26, 0.1, 3), "Spine": wave("z", 5, 0.9, 3)}, feet={}, loops=False)

    def trick(name, seconds, rotations, highest, times=1, spin=None):
        up = lambda t: abs(sin(pi * times * min(1, max(0, (t - 0.12) / 0.76))))
        figure.clip(name, seconds, {"Hips": spin or [hold("x", 0)], **ears(26), **rotations}, {"Hips": lambda t: (0, highest * up(t), 0)}, feet=None, loops=False)
    spin = lambda axis, degrees: keys(axis, (0, 0), (0.12, 0), (0.88, degrees), (1, degrees))
    trick("Trick360", 0.9, {"Tail1": hold("x", 10)}, 0.3, spin=spin("y", 360))
    trick("TrickForwardFlip", 0.9, {"Head": keys("x", (0, 0), (0.4, 24), (1, 0))}, 0.5, spin=spin("x", 360))
    trick("TrickDoubleJump", 1.2, {"Head": wave("x", 8, cycles=2)}, 0.32, times=2)
    figure.clip("TrickDance", 1.8, {"Hips": [wave("z", 9, cycles=3), wave("y", 14, cycles=3)], "Spine": wave("z", -10, 0.1, 3), "Head": wave("z", 16, 0.1, 3), "EarL": wave("z", 22, 0.2, 3), "EarR": wave("z", 22, 0.2, 3)}, {"Hips": lambda t: (0, 0.03 * abs(sin(6 * pi * t)) - 0.02, 0)}, feet={}, loops=False)
    figure.clip("TrickTurnStyle", 1.2, {"Hips": [keys("y", (0, 0), (0.2, -30), (0.5, 180), (0.9, 360), (1, 360)), keys("z", (0, 0), (0.4, 16), (0.8, -10), (1, 0))], "Head": keys("z", (0, 0), (0.5, -18), (1, 0)), **ears(20)}, {"Hips": rise((0, 0), (0.35, 0.12), (0.5, 0.02), (0.75, 0.12), (1, 0))}, loops=False)
    figure.clip("Swim", 0.8, {"Hips": [hold("x", -8), wave("z", 4)], "Head": hold("x", 5), "EarL": hold("x", -30), "EarR": hold("x", -30)}, {"Hips": lambda t: (0, 0.012 * sin(4 * pi * t), 0)}, feet=four_steps(0.16, 0.08, (0, 0.5, 0.5, 0)))
    figure.alias(Idle="NavStand", Swim="SwimIdle")
    complete_clips(figure)
    figure.grow(Base=0.5, Head=0.62)
    return figure


def SaddleWillow(name):
    """A saddle for adults. The scale of the bone "Saddle" fits it to other ages."""
    figure = pet(name)
    figure.piece("Seat", triangles=420, cell=0.018, melt=0.014)
    figure.limb("Saddle", (0, 0.455, 0.0), (0, 0.45, -0.1), 0.07, 0.07, "WoodLight", flat=(1.1, 0.35, 1))
    figure.limb("Saddle", (0, 0.475, 0.045), (0, 0.5, 0.055), 0.03, 0.024, "WoodDark")
    figure.pair("Saddle", (0, 0.48, -0.15), (0.05, 0.48, -0.145), 0.026, 0.022, "WoodDark")
    figure.piece("Seat", triangles=420, cell=0.018, melt=0.014)
    for z in (-0.09, -0.05, -0.01):
        for a, b in zip(range(-4, 4), range(-3, 5)):
            point = lambda n: (0.137 * sin(n * 0.4), 0.33 + 0.135 * sin(pi / 2 - n * 0.4), z)
            figure.limb("Saddle", point(a), point(b), 0.022, 0.022, "Berry" if z != -0.05 else "Gold")
    ages(figure, "Adult")
    return figure


def thing(name, make):
    """A small object that lies on the ground or is carried in a mouth."""
    model = Figure(name)
    model.piece(name, triangles=320, cell=0.012, melt=0.008)
    make(model)
    return model


def ToyBall(name):
    def ball(model):
        model.limb("", (0, 0, 0), (0, 0.001, 0), 0.1, 0.1, "Berry")
        model.paint((-0.2, 0, 0), (0.2, 0, 0), 0.032, 0.032, "Cream", flat=(1, 1, 9))
        model.paint((0, 0.1, 0), (0, 0.101, 0), 0.04, 0.04, "Gold")
    return thing(name, ball)


def ToyRope(name):
    def rope(model):
        points = [(-0.17, 0.012, 0), (-0.08, -0.008, 0.01), (0, 0.01, -0.008), (0.08, -0.008, 0.01), (0.17, 0.012, 0)]
        for n, (a, b) in enumerate(zip(points, points[1:])):
            model.limb("", a, b, 0.022, 0.022, "Sky" if n % 2 else "Cream")
        for sign in (1, -1):
            model.limb("", (sign * 0.18, 0.012, 0), (sign * 0.181, 0.012, 0), 0.042, 0.042, "Cream")
            for y, z in ((0.03, 0.02), (0.012, -0.03), (-0.02, 0.01)):
                model.limb("", (sign * 0.2, 0.012, 0), (sign * 0.27, 0.012 + y, z), 0.016, 0.01, "Sky")
    return thing(name, rope)


def ToyBrush(name):
    def brush(model):
        model.limb("", (-0.09, 0.02, 0), (0.05, 0.02, 0), 0.05, 0.05, "WoodLight", flat=(1, 0.42, 1))
        model.limb("", (0.1, 0.026, 0), (0.2, 0.03, 0), 0.022, 0.028, "Wood", flat=(1, 0.8, 1))
        model.piece(name, triangles=260, cell=0.01, melt=0.004)
        for x in range(5):
            for z in (-0.024, 0, 0.024):
                model.limb("", (-0.1 + 0.038 * x, 0, z), (-0.1 + 0.038 * x, -0.04, z), 0.013, 0.009, "Cream")
    return thing(name, brush)


def ToyStick(name):
    def stick(model):
        points = [(-0.17, 0.004, 0), (-0.06, 0.016, 0.008), (0.05, 0.0, 0), (0.17, 0.014, -0.006)]
        for a, b in zip(points, points[1:]):
            model.limb("", a, b, 0.036, 0.033, "Wood")
        model.limb("", (0.05, 0.01, 0), (0.1, 0.075, 0.012), 0.022, 0.016, "Wood")
        model.limb("", (-0.07, 0.01, 0), (-0.095, 0.055, -0.01), 0.02, 0.016, "Wood")
        for x, y, z in ((-0.215, 0.004, 0), (0.215, 0.016, -0.006)):
            model.paint((x, y, z), (x, y, z), 0.034, 0.034, "ParchmentDark")
        model.piece(name, triangles=160, cell=0.009, melt=0.002)
        for middle, tip in (((0.15, 0.09, 0.012), (0.215, 0.108, 0.012)), ((0.09, 0.125, 0.014), (0.075, 0.185, 0.014))):
            model.limb("", middle, tip, 0.034, 0.008, "Leaf", flat=(1, 1, 0.5))
    return thing(name, stick)


def FoodSeeds(name):
    def seeds(model):
        for x, y, z, hue in ((0, 0, 0, "WoodLight"), (0.045, 0.004, 0.02, "Gold"), (-0.045, 0.004, 0.018, "Wood"), (0.018, 0.004, -0.042, "Gold"), (-0.03, 0.002, -0.034, "WoodLight"), (0.008, 0.036, -0.004, "Wood")):
            model.limb("", (x - 0.012, y, z), (x + 0.014, y + 0.004, z + 0.008), 0.02, 0.013, hue, flat=(1, 0.8, 1))
    return thing(name, seeds)


def FoodBiscuit(name):
    def biscuit(model):
        model.limb("", (-0.05, 0, 0), (0.05, 0, 0), 0.026, 0.026, "WoodLight", flat=(1, 0.7, 1))
        for x in (-0.062, 0.062):
            for z in (-0.026, 0.026):
                model.limb("", (x, 0, z), (x, 0.001, z), 0.032, 0.032, "WoodLight", flat=(1, 0.7, 1))
        model.paint((0, 0.05, 0), (0, 0.051, 0), 0.04, 0.04, "Gold", flat=(2.4, 1, 1.1))
    return thing(name, biscuit)


def FoodFish(name):
    def fish(model):
        model.limb("", (0, 0, 0.03), (0, 0, -0.07), 0.05, 0.018, "Sky", flat=(0.6, 1, 1))
        model.limb("", (0, 0, -0.09), (0, 0.045, -0.145), 0.014, 0.018, "SkyDark", flat=(0.5, 1, 1))
        model.limb("", (0, 0, -0.09), (0, -0.04, -0.14), 0.014, 0.016, "SkyDark", flat=(0.5, 1, 1))
        model.limb("", (0, 0.045, 0.01), (0, 0.062, -0.03), 0.014, 0.01, "SkyDark", flat=(0.5, 1, 1))
        model.paint((0, -0.07, 0), (0, -0.07, -0.05), 0.055, 0.045, "Cream")
        for sign in (1, -1):
            model.bead("", (sign * 0.026, 0.014, 0.052), 0.009, INK, rings=4)
    return thing(name, fish)


def PetCap(name):
    """Its origin is the top of the head. There is room for a tuft below."""
    def cap(model):
        model.limb("", (0, 0.0, 0), (0, 0.1, -0.01), 0.1, 0.078, "Berry")
        model.paint((0, -0.2, 0), (0, -0.13, 0), 0.17, 0.17, "BerryDark")
        for x, y, z in ((0.05, 0.06, 0.085), (-0.055, 0.05, 0.08), (0, 0.115, 0.08), (0.095, 0.09, 0.02), (-0.095, 0.09, 0.02), (0.045, 0.04, -0.09), (-0.045, 0.08, -0.085)):
            model.paint((x, y, z), (x, y + 0.006, z), 0.012, 0.012, "GoldLight")
        model.piece(name, triangles=220, cell=0.012, melt=0.006)
        for n in range(6):
            a = 2 * pi * n / 6
            model.limb("", (0, 0.178, -0.01), (0.075 * sin(a), 0.15, -0.01 + 0.075 * sin(a + pi / 2)), 0.018, 0.012, "LeafDark", flat=(1, 0.7, 1))
        model.limb("", (0, 0.18, -0.01), (0.012, 0.225, -0.02), 0.013, 0.01, "LeafDark")
    return thing(name, cap)


def for_each_age(make, kind):
    result = []
    for age in ("Baby", "Teen", "Adult"):
        def made(name, age=age):
            return make(name, age)
        made.__name__ = kind + age
        result.append(made)
    return result


BUNDLES = {"petfox": for_each_age(fox, "Fox"), "petgryph": for_each_age(gryph, "Gryph"), "petsmall": [Leveret], "petsaddles": [SaddleWillow], "petthings": [ToyBall, ToyRope, ToyBrush, ToyStick, FoodSeeds, FoodBiscuit, FoodFish, PetCap]}
