"""Makes the picture of an empty bowl, shown when the food has been eaten.

    content/sources/make food
"""
import os
import subprocess

HERE = os.path.dirname(os.path.abspath(__file__))
PICTURE = os.path.join(HERE, "..", "..", "bundles", "data", "brmfoodicons", "IcoBRMFoodEmpty.png")

subprocess.run(["rsvg-convert", "-w", "208", "-o", PICTURE, os.path.join(HERE, "bowl.svg")], check=True)
subprocess.run(["optipng", "-quiet", PICTURE], check=True)
