"""Makes the game's 3D models.

    content/sources/make models
    python3 content/sources/models/make.py Fox   (only this one)

Every function in the `ALL` lists of the files beside this one makes a model; docs/characters.md says how to add an animal.
Pets and the clothes of the player's figure are written to bundles. `make.py faces` paints the face textures.
"""
import os
import sys
import time

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import avatars  # noqa: E402
import dressing  # noqa: E402
import figures  # noqa: E402
import nest  # noqa: E402
import pets  # noqa: E402
import sanctuary  # noqa: E402
import scenery  # noqa: E402
import valley  # noqa: E402

CONTENT = os.path.join(HERE, "..", "..")
FAMILIES = [("builtin/models", module.ALL) for module in (figures, scenery, valley)]
FAMILIES += [("builtin/avatar", [avatars.Explorer]), ("bundles/scene/avatarroom", dressing.ALL), ("bundles/scene/sanctuary", nest.ALL)]
FAMILIES += [("bundles/data/" + bundle, makes) for module in (avatars, pets) for bundle, makes in module.BUNDLES.items()]
FAMILIES += [("builtin/avatar", [sanctuary.Flute]), ("bundles/scene/sanctuary", sanctuary.ALL)]


def main():
    unknown = set(sys.argv[1:]) - {"faces"} - {make.__name__ for _, makes in FAMILIES for make in makes}
    if unknown:
        sys.exit(f"no model named {', '.join(sorted(unknown))}")
    for folder, makes in FAMILIES:
        os.makedirs(os.path.join(CONTENT, folder), exist_ok=True)
        for make in makes:
            if len(sys.argv) > 1 and make.__name__ not in sys.argv[1:]:
                continue
            start = time.time()
            model = make(make.__name__)
            triangles = model.write(os.path.join(CONTENT, folder, make.__name__ + ".glb"))
            print(f"{make.__name__}: {triangles} triangles, {time.time() - start:.1f} s", flush=True)
    if len(sys.argv) == 1 or "faces" in sys.argv[1:]:
        avatars.paint_faces(os.path.join(CONTENT, "bundles/data"))


main()
