"""The animals and people who walk around. x is the figure's left, y up, z forward; in metres."""
from math import cos, pi, sin

from figure import Figure, hold, keys, rise, stand, step, wave

INK = "#33202B"


def eyes(figure, x, y, z, size, iris, out=0.3):
    """Two large, shiny eyes on the face, near z."""
    wide, high = size
    for side in (1, -1):
        direction = (side * out, 0.05, 1)
        figure.patch("Head", (side * x, y, z), size, [(1, INK, "#FFF6EA"), (0.88, "#FFFFFF", "#FFFFFF", 0, -0.1), (0.78, iris[0], iris[1], -side * 0.05, -0.06), (0.46, INK, INK, -side * 0.05, 0)], out=direction, bulge=0.006, sides=16)
        for shift, up, share in ((0.22, 0.4, 0.3), (-0.3, -0.35, 0.14)):
            figure.patch("Head", (side * x + wide * shift, y + high * up, z), (wide * share, high * share), [(1, "#FFFFFF", "#FFFFFF")], out=direction, lift=0.0085, sides=8)


def smile(figure, y, wide):
    """A mouth of two small curves, like a cat's or a fox's."""
    for side in (1, -1):
        figure.line("Head", [(side * wide * u, y - 0.012 * sin(pi * min(1, 0.12 + u)), 0.5) for u in (0, 0.25, 0.5, 0.75, 1)], 0.008, INK)


def brows(figure, x, y, hue):
    for side in (1, -1):
        figure.line("Head", [(side * (x + 0.032 * u), y - 0.012 * u * u - 0.003 * u, 0.5) for u in (-1, -0.4, 0.2, 1)], 0.014, hue)


def blush(figure, x, y, z, hue="#FFC4AE"):
    for side in (1, -1):
        figure.patch("Head", (side * x, y, z), (0.034, 0.022), [(1, hue, hue)], out=(side * 0.6, 0, 1), sides=12)


def Fox(name):
    fox = Figure(name, four_legs())
    fox_body(fox)
    fox.piece("Scarf", triangles=220, cell=0.02, melt=0.015)
    ring(fox, "Spine", (0, 0.435, 0.115), (0.125, 0.11), 0.036, "Berry", lean=0.02)
    fox.limb("Spine", (0.07, 0.41, 0.24), (0.085, 0.3, 0.255), 0.028, 0.04, "Berry", flat=(1, 1, 0.6))
    gaits(fox)
    return fox


def fox_body(fox):
    fur, white, sock = {"hue": "#F58434", "mask": (1, 0, 0)}, {"hue": "#FFEFD6", "mask": (0, 1, 0)}, {"hue": "#8C3A34", "mask": (0, 0, 1)}
    fox.piece(triangles=880, melt=0.028)
    fox.limb("Hips", (0, 0.32, -0.15), (0, 0.33, -0.06), 0.13, 0.13, **fur)
    fox.limb("Spine", (0, 0.34, 0.02), (0, 0.37, 0.08), 0.125, 0.115, **fur)
    fox.pair("Thigh", (0.085, 0.28, -0.17), (0.098, 0.17, -0.18), 0.075, 0.045, **fur)
    fox.pair("Shin", (0.098, 0.15, -0.18), (0.098, 0.08, -0.18), 0.04, 0.038, **fur)
    fox.pair("Foot", (0.098, 0.046, -0.175), (0.098, 0.044, -0.135), 0.046, 0.044, **fur)
    fox.pair("Arm", (0.08, 0.28, 0.09), (0.09, 0.16, 0.09), 0.055, 0.04, **fur)
    fox.pair("Elbow", (0.09, 0.15, 0.09), (0.09, 0.08, 0.09), 0.038, 0.037, **fur)
    fox.pair("Paw", (0.09, 0.046, 0.095), (0.09, 0.044, 0.135), 0.045, 0.043, **fur)
    fox.limb("Tail1", (0, 0.34, -0.26), (0, 0.36, -0.36), 0.04, 0.06, **fur)
    fox.limb("Tail2", (0, 0.40, -0.43), (0, 0.50, -0.51), 0.085, 0.108, **fur)
    fox.limb("Tail3", (0, 0.57, -0.53), (0, 0.74, -0.46), 0.1, 0.034, **fur)
    fox.paint((0, 0.78, -0.5), (0, 0.8, -0.48), 0.17, 0.17, **white)
    fox.paint((0, 0.36, 0.24), (0, 0.27, 0.2), 0.12, 0.07, **white)
    for z in (-0.15, 0.11):
        fox.paint((0.09, 0.0, z), (0.09, 0.04, z), 0.085, 0.085, both=True, **sock)

    fox.piece(triangles=600, melt=0.025)
    fox.limb("Head", (0, 0.61, 0.17), (0, 0.6, 0.2), 0.2, 0.2, flat=(1.14, 0.94, 0.96), **fur)
    fox.pair("Head", (0.13, 0.54, 0.2), (0.26, 0.52, 0.17), 0.08, 0.018, flat=(1, 1, 0.8), **fur)
    fox.limb("Head", (0, 0.535, 0.34), (0, 0.53, 0.395), 0.065, 0.035, **fur)
    fox.paint((0.1, 0.45, 0.32), (0.24, 0.455, 0.2), 0.115, 0.1, both=True, **white)
    fox.paint((0, 0.48, 0.42), (0, 0.58, 0.4), 0.1, 0.035, **white)
    eyes(fox, 0.108, 0.613, 0.37, (0.056, 0.07), ("#17684B", "#86E0A8"))
    fox.bead("Head", (0, 0.556, 0.424), 0.026, INK, flat=(1.15, 0.8, 0.75), rings=4)
    smile(fox, 0.516, 0.034)
    brows(fox, 0.115, 0.715, "#B5521F")
    blush(fox, 0.18, 0.525, 0.32)

    fox.piece(triangles=240, cell=0.018, melt=0.014)
    fox.pair("Ear", (0.125, 0.74, 0.16), (0.178, 0.925, 0.14), 0.085, 0.024, flat=(1, 1, 0.55), **fur)
    fox.paint((0.18, 0.98, 0.14), (0.18, 0.99, 0.14), 0.1, 0.1, both=True, **sock)
    fox.paint((0.13, 0.74, 0.22), (0.16, 0.87, 0.2), 0.055, 0.02, both=True, **white)


def FoxCub(name):
    cub = Fox(name)
    cub.grow(Hips=0.6, Head=0.76, Tail1=0.5)
    return cub


def four_legs():
    bones = [("Hips", None, 0, 0.31, -0.14), ("Spine", "Hips", 0, 0.33, 0.0), ("Head", "Spine", 0, 0.45, 0.13),
             ("Tail1", "Hips", 0, 0.34, -0.26), ("Tail2", "Tail1", 0, 0.38, -0.39), ("Tail3", "Tail2", 0, 0.53, -0.49)]
    for side, x in (("L", 1), ("R", -1)):
        bones += [("Ear" + side, "Head", x * 0.12, 0.72, 0.16),
                  ("Thigh" + side, "Hips", x * 0.08, 0.27, -0.16), ("Shin" + side, "Thigh" + side, x * 0.085, 0.155, -0.165), ("Foot" + side, "Shin" + side, x * 0.085, 0.055, -0.17),
                  ("Arm" + side, "Spine", x * 0.08, 0.27, 0.09), ("Elbow" + side, "Arm" + side, x * 0.08, 0.155, 0.085), ("Paw" + side, "Elbow" + side, x * 0.08, 0.055, 0.09)]
    return bones


def gaits(animal):
    """Clips for every animal with the bones of four_legs(). Walk moves 0.42 metres per second, Run 1.8."""
    animal.leg("Thigh", "Shin", "Foot", 1)
    animal.leg("Arm", "Elbow", "Paw", -1)
    tail = {"Tail1": wave("y", 8), "Tail2": wave("y", 10, -0.12), "Tail3": wave("y", 12, -0.24)}
    animal.clip("Idle", 2.4, {"Spine": wave("x", 1.5), "Head": [wave("x", 2, 0.2), wave("z", 3)], "EarL": wave("z", 3, 0.1, 2), "EarR": wave("z", 3, 0.6, 2), **tail}, {"Hips": lambda t: (0, 0.004 * sin(2 * pi * t), 0)}, feet={})
    animal.clip("Walk", 0.8, {"Hips": wave("y", 4), "Spine": wave("y", -6), "Head": [wave("y", 3), wave("x", 2, cycles=2)], **tail}, {"Hips": lambda t: (0, 0.008 * sin(4 * pi * t) - 0.008, 0)},
             feet=four_steps(0.2, 0.05, (0, 0.25, 0.5, 0.75)))
    animal.clip("Run", 0.44, {"Hips": wave("x", 9, 0.25), "Spine": wave("x", -12, 0.25), "Head": wave("x", 5, 0.3), "EarL": hold("x", -18), "EarR": hold("x", -18), "Tail1": wave("x", 12, 0.1, rest=-14), "Tail2": wave("x", 10, -0.05), "Tail3": wave("x", 10, -0.2)},
             {"Hips": lambda t: (0, 0.03 * sin(2 * pi * t + 1.2) + 0.01, 0)}, feet=four_steps(0.32, 0.08, (0, 0.5, 0.1, 0.6), ground=0.4))
    animal.clip("Sit", 2.4, {"Hips": hold("x", -38), "Spine": [hold("x", 8), wave("x", 1.2)], "Head": [hold("x", 30), wave("z", 5)], "EarL": wave("z", 4, 0.1, 2), "EarR": wave("z", 4, 0.6, 2), "Tail1": [hold("x", 30), wave("y", 14)], "Tail2": wave("y", 14, -0.12), "Tail3": wave("y", 14, -0.24)},
             {"Hips": lambda t: (0, -0.14, 0.0)}, feet={"ThighL": stand(0.04, 0, 0.1), "ThighR": stand(-0.04, 0, 0.1), "ArmL": stand(z=-0.03), "ArmR": stand(z=-0.03)})
    animal.clip("Nod", 0.8, {"Head": keys("x", (0, 0), (0.3, 20), (0.6, -6), (1, 0))}, loops=False)
    animal.clip("Jump", 0.8, {"Hips": keys("x", (0, 0), (0.15, 6), (0.4, -20), (0.7, 14), (0.85, 4), (1, 0)), "Head": keys("x", (0, 0), (0.4, 10), (0.7, -10), (1, 0)), "Tail1": keys("x", (0, 0), (0.4, 30), (0.75, -20), (1, 0)), "EarL": keys("x", (0, 0), (0.4, -25), (0.75, 10), (1, 0)), "EarR": keys("x", (0, 0), (0.4, -25), (0.75, 10), (1, 0))},
             {"Hips": rise((0, 0), (0.15, -0.06), (0.45, 0.24), (0.8, -0.05), (1, 0))}, feet={**hop("Arm", 0.2, 0.72, 0.26, 0.06), **hop("Thigh", 0.24, 0.78, 0.2, -0.06)}, loops=False)


def four_steps(stride, lift, phases, ground=0.6):
    return {leg: step(stride, lift, phase, ground) for leg, phase in zip(("ThighL", "ArmL", "ThighR", "ArmR"), phases)}


def hop(leg, start, end, high, forward):
    """Lifts both feet of a pair of legs between two times and puts them down again."""
    def at(t):
        s = min(1, max(0, (t - start) / (end - start)))
        return 0, high * sin(pi * s), forward * sin(pi * s), 30 * sin(2 * pi * s)
    return {leg + "L": at, leg + "R": at}


def two_legs():
    bones = [("Hips", None, 0, 0.47, 0), ("Spine", "Hips", 0, 0.58, 0), ("Neck", "Spine", 0, 0.8, 0), ("Head", "Neck", 0, 0.86, 0)]
    for side, x in (("L", 1), ("R", -1)):
        bones += [("Arm" + side, "Spine", x * 0.12, 0.745, 0), ("Elbow" + side, "Arm" + side, x * 0.19, 0.625, 0), ("Hand" + side, "Elbow" + side, x * 0.24, 0.515, 0.015),
                  ("Thigh" + side, "Hips", x * 0.07, 0.45, 0), ("Shin" + side, "Thigh" + side, x * 0.08, 0.26, 0.005), ("Foot" + side, "Shin" + side, x * 0.086, 0.08, 0)]
    return bones


def Person(name):
    """A wanderer. Each part is a separate mesh on the same bones; the parts of RainCoat and Braids can replace them."""
    figure = Figure(name, two_legs())
    figure.leg("Thigh", "Shin", "Foot", 1)
    fair, hair = "#FFD3AE", "#8A4B2A"

    figure.piece("Head", triangles=560, melt=0.025)
    figure.limb("Head", (0, 1.06, 0), (0, 1.045, 0.015), 0.2, 0.195, fair, flat=(1.05, 0.97, 0.97))
    figure.pair("Head", (0.07, 0.98, 0.06), (0.07, 0.98, 0.06), 0.11, 0.11, fair)
    figure.pair("Head", (0.205, 1.02, -0.01), (0.222, 1.04, -0.02), 0.036, 0.04, fair, flat=(0.7, 1, 1))
    figure.limb("Neck", (0, 0.76, 0), (0, 0.88, 0), 0.055, 0.055, fair)
    eyes(figure, 0.083, 1.04, 0.2, (0.043, 0.058), ("#5B3A1E", "#C98A4B"))
    figure.line("Head", [(0.036 * u, 0.953 + 0.014 * u * u, 0.5) for u in (-1, -0.5, 0, 0.5, 1)], 0.01, "#7A3B2E")
    brows(figure, 0.083, 1.13, hair)
    blush(figure, 0.13, 0.985, 0.17, "#FFB79C")
    figure.bead("Head", (0, 1.0, 0.208), 0.016, "#F5B48C", flat=(1.1, 0.8, 0.8), rings=4)

    figure.piece("Hair", triangles=420, melt=0.02)
    figure.limb("Head", (0, 1.1, -0.045), (0, 1.08, -0.05), 0.215, 0.21, hair, flat=(1.06, 1, 1))
    for x, y, z, to in [(0.02, 1.25, 0.1, (0.1, 1.185, 0.185)), (0.06, 1.24, 0.08, (0.185, 1.13, 0.12)), (0, 1.25, 0.1, (-0.075, 1.18, 0.19)), (-0.06, 1.24, 0.08, (-0.18, 1.13, 0.13))]:
        figure.limb("Head", (x, y, z), to, 0.065, 0.022, hair)
    figure.limb("Head", (0.02, 1.29, -0.05), (-0.05, 1.37, -0.02), 0.05, 0.014, hair)
    figure.pair("Head", (0.13, 0.98, -0.12), (0.15, 0.9, -0.1), 0.07, 0.025, hair)
    figure.limb("Head", (0, 0.98, -0.16), (0, 0.88, -0.15), 0.08, 0.03, hair)

    tunic(figure, "#6DB33F", "WoodDark", "Gold")
    figure.piece("Hands", triangles=160, cell=0.015, melt=0.012)
    figure.pair("Hand", (0.228, 0.54, 0.01), (0.25, 0.49, 0.02), 0.034, 0.042, fair)
    figure.pair("Hand", (0.235, 0.5, 0.045), (0.232, 0.48, 0.06), 0.018, 0.016, fair)

    figure.piece("Legs", triangles=460, cell=0.022, melt=0.012)
    figure.limb("Hips", (0, 0.47, 0), (0, 0.5, 0), 0.115, 0.11, "NightLight")
    figure.pair("Thigh", (0.068, 0.43, 0), (0.08, 0.28, 0), 0.072, 0.058, "NightLight")
    figure.pair("Shin", (0.08, 0.25, 0), (0.085, 0.12, 0), 0.056, 0.052, "NightLight")
    figure.pair("Foot", (0.088, 0.053, -0.012), (0.093, 0.052, 0.068), 0.054, 0.052, "NightLight")
    figure.paint((0.08, 0.0, 0.02), (0.08, 0.08, 0.0), 0.12, 0.12, "#8A5230", both=True)

    strides(figure)
    return figure


def strides(figure):
    """Clips for every figure with the bones of two_legs(). Walk moves 0.62 metres per second, Run 2.2."""
    swing = lambda degrees, rest=0: {"ArmL": wave("x", degrees, 0.25, rest=rest), "ArmR": wave("x", degrees, 0.75, rest=rest)}
    figure.clip("Idle", 2.6, {"Spine": wave("x", 1.5), "Head": [wave("z", 2, 0.2), wave("x", 1.5, 0.4)], "ArmL": wave("z", 2, rest=-6), "ArmR": wave("z", -2, rest=6), "ElbowL": hold("x", -12), "ElbowR": hold("x", -12)},
                {"Hips": lambda t: (0, 0.004 * sin(2 * pi * t) - 0.006, 0)}, feet={})
    figure.clip("Walk", 0.8, {**swing(26), "ElbowL": hold("x", -20), "ElbowR": hold("x", -20), "Hips": wave("y", 5, 0.25), "Spine": [wave("y", -9, 0.25), hold("x", 2)], "Head": wave("y", 4, 0.25)},
                {"Hips": lambda t: (0, 0.01 * cos(4 * pi * t + 1) - 0.015, 0)}, feet={"ThighL": step(0.3, 0.06), "ThighR": step(0.3, 0.06, 0.5)})
    figure.clip("Run", 0.5, {**swing(48, -8), "ElbowL": hold("x", -75), "ElbowR": hold("x", -75), "Hips": [wave("y", 7, 0.25), hold("x", 8)], "Spine": [wave("y", -13, 0.25), hold("x", 6)], "Head": [wave("y", 6, 0.25), hold("x", -10)]},
                {"Hips": lambda t: (0, 0.025 * sin(4 * pi * t - 1) - 0.005, 0)}, feet={"ThighL": step(0.4, 0.15, ground=0.36, tip=45), "ThighR": step(0.4, 0.15, 0.5, ground=0.36, tip=45)})
    figure.clip("Jump", 0.6, {"ArmL": [keys("x", (0, 0), (0.2, 35), (0.55, -50), (1, -30)), keys("z", (0, 0), (0.55, 45), (1, 55))], "ArmR": [keys("x", (0, 0), (0.2, 35), (0.55, -50), (1, -30)), keys("z", (0, 0), (0.55, -45), (1, -55))],
                              "Spine": keys("x", (0, 0), (0.2, 14), (0.55, -6), (1, 0)), "Head": keys("x", (0, 0), (0.2, -8), (0.55, -8), (1, 0))},
                {"Hips": rise((0, 0), (0.2, -0.07), (0.45, 0), (1, 0))}, feet={"ThighL": lambda t: (0, 0.11 * over(t), 0.13 * over(t), 5 * over(t)), "ThighR": lambda t: (0, 0.05 * over(t), -0.13 * over(t), 50 * over(t))}, loops=False)
    figure.clip("Fall", 0.8, {"ArmL": [wave("x", 12), wave("z", 12, rest=85)], "ArmR": [wave("x", -12), wave("z", 12, rest=-85)], "Head": hold("x", 10)},
                feet={"ThighL": lambda t: (0.02, 0.05 + 0.03 * sin(2 * pi * t), 0.07 * cos(2 * pi * t), 20), "ThighR": lambda t: (-0.02, 0.05 - 0.03 * sin(2 * pi * t), -0.07 * cos(2 * pi * t), 20)})
    figure.clip("Wave", 1.4, {"ArmR": keys("z", (0, 0), (0.2, -105), (0.8, -105), (1, 0)), "ElbowR": keys("z", (0, 0), (0.2, -55), (0.32, -5), (0.44, -55), (0.56, -5), (0.68, -55), (0.8, -20), (1, 0)), "Head": keys("z", (0, 0), (0.25, 7), (0.8, 7), (1, 0))}, loops=False)


def over(t):
    """Rises smoothly from 0 (on the ground) to 1 (in the air)."""
    s = min(1, max(0, (t - 0.25) / 0.4))
    return s * s * (3 - 2 * s)


def ring(figure, bone, centre, size, thick, hue, lean=0.0, parts=10):
    """A ring around a bone, such as a scarf or a belt; `lean` lowers its front."""
    positions = [(centre[0] + size[0] * sin(2 * pi * n / parts), centre[1] - lean * cos(2 * pi * n / parts), centre[2] + size[1] * cos(2 * pi * n / parts)) for n in range(parts)]
    for n in range(parts):
        figure.limb(bone, positions[n - 1], positions[n], thick, thick, hue)


def tunic(figure, cloth, belt, scarf, part="Body"):
    figure.piece(part, triangles=380, melt=0.02)
    figure.limb("Spine", (0, 0.57, 0), (0, 0.72, 0), 0.115, 0.095, cloth, flat=(1.05, 1, 0.95))
    figure.limb("Hips", (0, 0.47, 0), (0, 0.5, 0), 0.155, 0.135, cloth, flat=(1, 0.7, 0.95))
    figure.piece(part, triangles=260, cell=0.02, melt=0.015)
    figure.pair("Arm", (0.095, 0.74, 0), (0.18, 0.64, 0), 0.056, 0.048, cloth)
    figure.pair("Elbow", (0.19, 0.62, 0), (0.225, 0.55, 0.01), 0.047, 0.056, cloth)
    figure.piece(part, triangles=220, cell=0.018, melt=0.012)
    ring(figure, "Spine", (0, 0.575, 0), (0.127, 0.115), 0.021, belt)
    figure.bead("Spine", (0, 0.575, 0.133), 0.026, "Gold", flat=(1, 0.9, 0.5), rings=4)
    figure.piece(part, triangles=260, cell=0.02, melt=0.015)
    ring(figure, "Spine", (0, 0.805, 0.005), (0.082, 0.085), 0.036, scarf)
    figure.limb("Spine", (-0.05, 0.79, 0.1), (-0.065, 0.68, 0.12), 0.026, 0.036, scarf, flat=(1, 1, 0.6))


def RainCoat(name):
    """A jacket on the same bones; its "Body" replaces the wanderer's."""
    coat = Figure(name, two_legs())
    rain_coat(coat, "Gold", "GoldDark")
    return coat


def rain_coat(coat, cloth, hood, part="Body"):
    coat.piece(part, triangles=420, melt=0.02)
    coat.limb("Spine", (0, 0.58, 0), (0, 0.73, 0), 0.125, 0.1, cloth, flat=(1.05, 1, 0.95))
    coat.limb("Hips", (0, 0.42, 0), (0, 0.5, 0), 0.175, 0.14, cloth, flat=(1, 0.7, 0.95))
    coat.piece(part, triangles=260, cell=0.02, melt=0.015)
    coat.pair("Arm", (0.095, 0.74, 0), (0.18, 0.64, 0), 0.06, 0.054, cloth)
    coat.pair("Elbow", (0.19, 0.62, 0), (0.225, 0.55, 0.01), 0.053, 0.064, cloth)
    coat.piece(part, triangles=260, cell=0.02, melt=0.015)
    ring(coat, "Spine", (0, 0.8, -0.02), (0.095, 0.1), 0.045, hood, lean=0.025)
    for y, z in ((0.72, 0.115), (0.64, 0.125), (0.56, 0.14)):
        coat.bead("Spine", (0, y, z), 0.018, "Cream", flat=(1, 1, 0.6), rings=4)


def Braids(name):
    """Another hairstyle; its "Hair" replaces the wanderer's."""
    hair, hue = Figure(name, two_legs()), "#D9783A"
    hair.piece("Hair", triangles=420, melt=0.02)
    hair.limb("Head", (0, 1.1, -0.045), (0, 1.08, -0.05), 0.215, 0.21, hue, flat=(1.06, 1, 1))
    hair.pair("Head", (0.03, 1.255, 0.09), (0.165, 1.14, 0.13), 0.06, 0.03, hue)
    hair.piece("Hair", triangles=420, cell=0.02, melt=0.01)
    for n in range(4):
        hair.pair("Head", (0.2 + 0.012 * n, 0.99 - 0.065 * n, -0.03), (0.205 + 0.012 * n, 0.975 - 0.065 * n, -0.028), 0.05 - 0.005 * n, 0.048 - 0.005 * n, hue)
    hair.pair("Head", (0.25, 0.735, -0.028), (0.252, 0.725, -0.028), 0.026, 0.03, "Berry")
    return hair


ALL = [Fox, FoxCub, Person, RainCoat, Braids]
