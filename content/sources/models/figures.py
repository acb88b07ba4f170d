"""Those who walk about. x grows to their left, y up, z forward; metres."""
from math import cos, pi, sin

from figure import Figure, keys, wave


def Fox(name):
    fox = Figure(name, cell=0.045)
    fur, white, dark = "#E8813A", "Cream", "#5A3220"
    for bone, parent, *place in [
            ("Hips", None, 0, 0.36, -0.2), ("Spine", "Hips", 0, 0.4, 0.02), ("Head", "Spine", 0, 0.56, 0.24),
            ("EarL", "Head", 0.11, 0.78, 0.24), ("EarR", "Head", -0.11, 0.78, 0.24),
            ("Tail1", "Hips", 0, 0.4, -0.32), ("Tail2", "Tail1", 0, 0.46, -0.5), ("Tail3", "Tail2", 0, 0.6, -0.62),
            ("ThighL", "Hips", 0.1, 0.32, -0.2), ("ShinL", "ThighL", 0.1, 0.16, -0.2), ("ThighR", "Hips", -0.1, 0.32, -0.2), ("ShinR", "ThighR", -0.1, 0.16, -0.2),
            ("ArmL", "Spine", 0.09, 0.32, 0.12), ("PawL", "ArmL", 0.09, 0.16, 0.12), ("ArmR", "Spine", -0.09, 0.32, 0.12), ("PawR", "ArmR", -0.09, 0.16, 0.12)]:
        fox.bone(bone, parent, *place)
    fur_mask, white_mask, dark_mask = {"mask": (1, 0, 0)}, {"mask": (0, 1, 0)}, {"mask": (0, 0, 1)}
    fox.limb("Hips", (0, 0.36, -0.2), (0, 0.38, -0.08), 0.125, 0.125, fur, **fur_mask)
    fox.limb("Spine", (0, 0.38, -0.02), (0, 0.42, 0.12), 0.125, 0.12, fur, **fur_mask)
    fox.limb("Spine", (0, 0.37, 0.15), (0, 0.44, 0.2), 0.085, 0.085, white, **white_mask)
    fox.limb("Head", (0, 0.62, 0.24), (0, 0.62, 0.28), 0.175, 0.165, fur, flat=(1.1, 0.95, 1), **fur_mask)
    fox.pair("Head", (0.08, 0.56, 0.3), (0.15, 0.55, 0.27), 0.075, 0.045, white, **white_mask)
    fox.limb("Head", (0, 0.57, 0.38), (0, 0.56, 0.47), 0.07, 0.035, white, **white_mask)
    fox.pair("Ear", (0.11, 0.74, 0.22), (0.15, 0.9, 0.2), 0.065, 0.016, fur, flat=(1, 1, 0.6), **fur_mask)
    fox.pair("Ear", (0.143, 0.87, 0.2), (0.152, 0.91, 0.2), 0.022, 0.012, dark, flat=(1, 1, 0.7), **dark_mask)
    fox.pair("Thigh", (0.1, 0.3, -0.2), (0.1, 0.18, -0.21), 0.08, 0.05, fur, **fur_mask)
    fox.pair("Shin", (0.1, 0.16, -0.21), (0.1, 0.05, -0.18), 0.045, 0.045, dark, **dark_mask)
    fox.pair("Arm", (0.09, 0.32, 0.12), (0.09, 0.18, 0.12), 0.065, 0.045, fur, **fur_mask)
    fox.pair("Paw", (0.09, 0.16, 0.12), (0.09, 0.05, 0.15), 0.042, 0.045, dark, **dark_mask)
    fox.limb("Tail1", (0, 0.4, -0.32), (0, 0.45, -0.48), 0.05, 0.085, fur, **fur_mask)
    fox.limb("Tail2", (0, 0.47, -0.5), (0, 0.58, -0.6), 0.09, 0.085, fur, **fur_mask)
    fox.limb("Tail3", (0, 0.64, -0.63), (0, 0.76, -0.64), 0.07, 0.02, white, **white_mask)
    for side in (1, -1):
        fox.bead("Head", (side * 0.075, 0.635, 0.425), 0.03, "#2B1A14", flat=(0.9, 1.15, 0.5))
        fox.bead("Head", (side * 0.068, 0.65, 0.438), 0.009, "#FFFFFF")
    fox.bead("Head", (0, 0.575, 0.505), 0.022, "#2B1A14", flat=(1.2, 0.9, 0.8))
    tail = {"Tail1": wave("y", 8), "Tail2": wave("y", 10, -0.12), "Tail3": wave("y", 12, -0.24)}
    fox.clip("Idle", 2.4, {"Spine": wave("x", 1.5), "Head": [wave("x", 3, 0.2), wave("z", 3)], "EarL": wave("z", 3, 0.1, 2), "EarR": wave("z", 3, 0.6, 2), **tail})
    fox.clip("Walk", 0.9, {**legs(26), "Spine": wave("y", 4), "Head": wave("y", -4), **tail}, {"Hips": lambda t: (0, 0.012 * sin(4 * pi * t), 0)})
    fox.clip("Run", 0.5, {**legs(46, gallop=True), "Spine": wave("x", 9, 0.1), "Head": wave("x", -7, 0.1), "Tail1": wave("x", 12, 0.3), "Tail2": wave("x", 9, 0.2)}, {"Hips": lambda t: (0, 0.05 * abs(sin(pi * t)), 0)})
    fox.clip("Sit", 2.4, {"Hips": keys("x", (0, -32), (1, -32)), "ThighL": keys("x", (0, -48), (1, -48)), "ThighR": keys("x", (0, -48), (1, -48)), "ShinL": keys("x", (0, 70), (1, 70)), "ShinR": keys("x", (0, 70), (1, 70)),
                          "ArmL": keys("x", (0, 32), (1, 32)), "ArmR": keys("x", (0, 32), (1, 32)), "Head": wave("z", 5, rest=0), **tail}, {"Hips": lambda t: (0, -0.13, 0)})
    fox.clip("Nod", 0.8, {"Head": keys("x", (0, 0), (0.3, 24), (0.6, -6), (1, 0))})
    fox.clip("Jump", 0.7, {"Spine": keys("x", (0, 0), (0.3, -18), (0.7, 12), (1, 0)), **{bone: keys("x", (0, 0), (0.35, 40), (0.8, -20), (1, 0)) for bone in ("ArmL", "ArmR")}, **{bone: keys("x", (0, 0), (0.35, 45), (0.8, -10), (1, 0)) for bone in ("ThighL", "ThighR")}})
    return fox


def legs(degrees, gallop=False):
    """Four legs step crosswise, or in pairs."""
    phases = {"L": 0, "R": 0.08 if gallop else 0.5}
    found = {}
    for side, phase in phases.items():
        back = phase + (0.5 if gallop else 0.5)
        found["Arm" + side] = wave("x", degrees, phase)
        found["Paw" + side] = wave("x", degrees * 0.5, phase + 0.25, rest=degrees * 0.4)
        found["Thigh" + side] = wave("x", degrees, back)
        found["Shin" + side] = wave("x", degrees * 0.5, back + 0.25, rest=degrees * 0.4)
    return found


def Person(name):
    """A wanderer. Head, jacket and legs can be changed one by one."""
    one = Figure(name, cell=0.05)
    skin, hair, coat, trousers, boots = "#F2C29B", "#7A4A28", "Leaf", "NightLight", "WoodDark"
    for bone, parent, *place in [
            ("Hips", None, 0, 0.5, 0), ("Spine", "Hips", 0, 0.66, 0), ("Neck", "Spine", 0, 0.88, 0), ("Head", "Neck", 0, 0.96, 0),
            ("ArmL", "Spine", 0.15, 0.83, 0), ("HandL", "ArmL", 0.25, 0.64, 0.02), ("ArmR", "Spine", -0.15, 0.83, 0), ("HandR", "ArmR", -0.25, 0.64, 0.02),
            ("ThighL", "Hips", 0.08, 0.48, 0), ("FootL", "ThighL", 0.085, 0.24, 0), ("ThighR", "Hips", -0.08, 0.48, 0), ("FootR", "ThighR", -0.085, 0.24, 0)]:
        one.bone(bone, parent, *place)
    one.limb("Head", (0, 1.14, 0.01), (0, 1.18, 0.01), 0.2, 0.2, skin, part="Head")
    one.limb("Head", (0, 1.22, -0.07), (0, 1.31, -0.02), 0.2, 0.16, hair, part="Head")
    one.pair("Head", (0.13, 1.26, 0.1), (0.02, 1.34, 0.14), 0.07, 0.06, hair, part="Head")
    one.limb("Neck", (0, 0.88, 0), (0, 0.95, 0), 0.065, 0.06, skin, part="Head")
    one.limb("Spine", (0, 0.68, 0), (0, 0.82, 0), 0.15, 0.12, coat, part="Body")
    one.limb("Hips", (0, 0.55, 0), (0, 0.62, 0), 0.165, 0.15, coat, part="Body")
    one.pair("Arm", (0.15, 0.83, 0), (0.24, 0.66, 0.02), 0.065, 0.06, coat, part="Body")
    one.pair("Hand", (0.255, 0.62, 0.03), (0.265, 0.57, 0.04), 0.052, 0.045, skin, part="Body")
    one.pair("Thigh", (0.08, 0.46, 0), (0.085, 0.27, 0), 0.085, 0.07, trousers, part="Legs")
    one.pair("Foot", (0.085, 0.22, 0), (0.085, 0.1, 0), 0.068, 0.07, boots, part="Legs")
    one.pair("Foot", (0.085, 0.06, 0.02), (0.09, 0.055, 0.09), 0.062, 0.055, boots, part="Legs")
    for side in (1, -1):
        one.bead("Head", (side * 0.075, 1.135, 0.193), 0.027, "#2B1A14", flat=(0.8, 1.2, 0.5), part="Head")
        one.bead("Head", (side * 0.068, 1.15, 0.205), 0.008, "#FFFFFF", part="Head")
    one.bead("Head", (0, 1.095, 0.215), 0.018, "#E8A87C", part="Head")
    one.clip("Idle", 2.6, {"Spine": wave("x", 1.5), "Head": wave("z", 2, 0.2), "ArmL": wave("z", 2, rest=-4), "ArmR": wave("z", 2, 0.5, rest=4)})
    one.clip("Walk", 0.95, {**steps(30), "Spine": wave("y", 5), "Head": wave("y", -5)}, {"Hips": lambda t: (0, 0.015 * sin(4 * pi * t), 0)})
    one.clip("Run", 0.6, {**steps(52), "Spine": [keys("x", (0, 12), (1, 12)), wave("y", 8)]}, {"Hips": lambda t: (0, 0.04 * abs(sin(2 * pi * t)), 0)})
    one.clip("Jump", 0.8, {"ArmL": keys("z", (0, 0), (0.3, 60), (1, 30)), "ArmR": keys("z", (0, 0), (0.3, -60), (1, -30)), "ThighL": keys("x", (0, 0), (0.3, -45), (1, -15)), "ThighR": keys("x", (0, 0), (0.3, 15), (1, 10)), "FootL": keys("x", (0, 0), (0.3, 60), (1, 20))})
    one.clip("Fall", 0.8, {"ArmL": wave("z", 14, rest=80), "ArmR": wave("z", -14, rest=-80), "ThighL": wave("x", 12), "ThighR": wave("x", 12, 0.5)})
    one.clip("Wave", 1.2, {"ArmR": [keys("z", (0, 0), (0.25, -130), (0.8, -130), (1, 0)), wave("x", 16, cycles=2)]})
    return one


def steps(degrees):
    return {"ThighL": wave("x", degrees), "ThighR": wave("x", degrees, 0.5), "FootL": wave("x", degrees * 0.5, 0.25, rest=degrees * 0.5), "FootR": wave("x", degrees * 0.5, 0.75, rest=degrees * 0.5),
            "ArmL": wave("x", degrees * 0.8, 0.5), "ArmR": wave("x", degrees * 0.8)}


ALL = [Fox, Person]
