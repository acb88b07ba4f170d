#!/usr/bin/env python3
"""
Makes the picture stories from stories.py: for each a template with all its pages ("frames"), and a motion graph with one state
for each frame. A tap starts the next frame's state, which turns the page; the last one closes the book.
"""
import xml.etree.ElementTree as xml
from pathlib import Path
from xml.sax.saxutils import quoteattr

from outline import outlined
from sheet import Sprite, pack
from stories import STORIES

CONTENT = Path(__file__).resolve().parents[2]
SHEETS, STORY_BUNDLE = CONTENT / "builtin/sheets", CONTENT / "bundles/data/stories"
GENERATED_BY = "Made by content/sources/stories/make.py from stories.py."

FRAME_SECONDS = 1.8       # length of a frame's animation
TURN_SECONDS = 0.25       # until the page is turned; the veil covers the picture at that moment
ENTRANCE_INTERVAL = 0.12  # seconds between two things that come in

MOODS = {"cheer": "StoryCheer", "fallen": "StoryFallen"}
ENTRANCES = {"left": ("Position.X", -900), "right": ("Position.X", 900), "up": ("Position.Y", -900), "down": ("Position.Y", 1100)}
STAINS = ["left 8%, right 12%, top 24%, bottom 14%", "left 0, width 30%, top 8%, height 34%", "right 0, width 24%, bottom 0, height 30%"]
CLOSE_UP = 'rect="bottom -260, 1320x1920" scale="1.4 1.4 1"'
LIGHTS = {
    "dusk": '<Object name="Dusk" rect="bottom 0, 1320x1920"><ImageElement sprite="BossMoodDusk"/></Object>'
            '<Object name="Embers" rect="top 0, 1320x840"><ImageElement sprite="BossMoodEmbers"/></Object>',
    "evening": '<Object name="Evening" rect="fill"><ImageElement sprite="White" color="#4A2F8A5A"/></Object>'
               '<Object name="Sun" rect="bottom 700, 1300x900"><ImageElement sprite="Glow" color="#FFB05AB0"/></Object>',
    "night": '<Object name="Night" rect="fill"><ImageElement sprite="White" color="#1B2560A6"/></Object>',
}
RAINS = {
    "confetti": 'Sprites="ParticleConfetti" Rate="26" StartSize="24 44" Spin="-300 300" Colors="0 Gold, 0.8 Berry, 1 #E5505C00"',
    "letters": 'Sprites="TileNormal" Rate="5" StartSize="50 90" Spin="-120 120" Colors="0 White, 0.8 White, 1 #FFFFFF00"',
    "petals": 'Sprites="ParticlePetal" Rate="9" StartSize="30 54" Spin="-90 90" Colors="0 White, 0.8 White, 1 #FFFFFF00"',
    "stars": 'Sprites="ParticleStar" Rate="9" StartSize="24 50" Spin="-60 60" Colors="0 #FFE58A00, 0.3 GoldLight, 1 #FFE58A00"',
}


def number(value):
    return f"{value:g}"


def path_of(rig, part):
    """The path of a part in a character's rig."""
    def part_paths(node, parents):
        for child in node.findall("Part"):
            yield child.get("name"), [*parents, child.get("name")]
            yield from part_paths(child, [*parents, child.get("name")])
    return "/".join(dict(part_paths(rig, []))[part])


def parts(thing):
    """The UI objects of one thing in a story: (x, y, width, height, XML)."""
    x, y, kind = thing["x"], thing["y"], thing["kind"]
    mirrored = ' scale="-1 1 1"' if thing.get("left") else ""
    if kind == "figure":
        rig = xml.parse(SHEETS / f"{thing['name']}.rig.xml").getroot()
        width, height = (float(rig.get(side)) * thing["scale"] for side in ("width", "height"))
        visibility = {part: False for part in thing["without"]} | ({"Mouth": False, "MouthHurt": True} if thing["mood"] == "sad" else {})
        changes = "".join(f'<Object at="{path_of(rig, part)}" active="{str(on).lower()}"/>' for part, on in visibility.items())
        yield x, y, width, height, f'<Object from="{thing["name"]}" name="Figure" rect="fill"{mirrored}><GraphPlayer Graph="{MOODS.get(thing["mood"], "FighterMotion")}"/>{changes}</Object>'
    elif kind == "hero":
        yield x, y, thing["size"], thing["size"], f'<Object name="Wumble" rect="fill"{mirrored}><Canvas/><UIStorySequencePlayerWumble/></Object>'
    elif kind == "picture":
        yield x, y, thing["size"], thing["size"], f'<Object name="Picture" rect="fill" rotation="{thing["rotation"]}"><ImageElement sprite="{thing["sprite"]}" KeepsAspect="true" color="{thing["colour"]}"/></Object>'
    elif kind == "ink":
        stains = "".join(f'<Object name="Stain{i}" rect="{stain}"><ImageElement sprite="Disc" color="Night"/></Object>' for i, stain in enumerate(STAINS))
        yield x, y, thing["size"], thing["size"] * 0.5, stains
    elif kind == "shine":
        yield x, y, thing["size"], thing["size"], f'<Object name="Rays" rect="fill"><ImageElement sprite="Rays" color="{thing["colour"]}" Blend="Additive"/></Object>'
    elif kind == "word":
        size, text = thing["size"], thing["text"]
        for index, letter in enumerate(text):
            if letter != " ":
                lean = thing["lean"] * (-1 if index % 2 else 1)
                letter_x = x + (index - (len(text) - 1) / 2) * size * 1.04
                tile_scale = number(size / 128)
                content = ('<Object name="Cell" rect="fill"><ImageElement sprite="CellEmpty"/></Object>' if letter == "_" else
                           f'<Object from="PfStoryTile" name="Tile" rotation="{lean}" scale="{tile_scale} {tile_scale} 1"><TextElement at="Letter" text="{letter}"/></Object>')
                yield letter_x, y + lean, size, size, content


def motion_of(path, entrance, start):
    """The tracks that move a thing to its place."""
    if entrance in ENTRANCES:
        member, distance = ENTRANCES[entrance]
        yield f'<CurveTrack Path="{path}" Member="{member}" IsRelative="true" Curve="0 {distance}, {start:.2f} {distance} 0 0, {start + 0.42:.2f} {-0.04 * distance:g}, {start + 0.6:.2f} 0"/>'
    elif entrance == "hop":
        yield f'<CurveTrack Path="{path}" Member="Position.Y" IsRelative="true" Curve="0 0, 0.7 0, 0.88 80, 1.06 0, 1.2 60, 1.36 0"/>'
    elif entrance == "pop":
        yield f'<CurveTrack Path="{path}" Member="Scale" IsRelative="true" Curve="0 -1, {start:.2f} -1, {start + 0.26:.2f} 0.12, {start + 0.42:.2f} 0"/>'


def picture_of(index, frame):
    """The objects of a frame's picture, and the tracks that animate them."""
    name, objects, tracks, start = f"Frames/Frame{index}", [], [], TURN_SECONDS + 0.15
    for thing in frame["things"]:
        if thing["kind"] == "rain":
            objects.append(f'      <Object name="Rain" rect="top -60, 10x10"><ParticleEmitter {RAINS[thing["of"]]} Prewarms="true" Lifetime="5 7" Speed="180 300" Direction="-90" Spread="30" Area="1200 40"/></Object>')
            continue
        for x, y, width, height, content in parts(thing):
            part = f"Part{len(objects)}"
            objects.append(f'      <Object name="{part}" rect="x {number(x)}, bottom {number(y)}, {number(width)}x{number(height)}, pivot 0.5 0">{content}</Object>')
            if thing.get("entrance"):
                tracks += motion_of(f"{name}/Things/{part}", thing["entrance"], start)
                start += ENTRANCE_INTERVAL
    tracks.append(f'<CurveTrack Path="{name}/Things" Member="Position.X" IsRelative="true" Curve="0 -30, {FRAME_SECONDS} 0"/>')
    tracks += [f'<CurveTrack Path="{name}/Land/{layer}" Member="Position.X" IsRelative="true" IsOptional="true" Curve="0 {distance}, {FRAME_SECONDS} 0"/>'
               for layer, distance in (("Far", -6), ("Middle", -15), ("Near", -24), ("Front", -40))]
    place = CLOSE_UP if frame["close"] else 'rect="bottom 0, 1320x1920"'
    lines = [f'    <Object name="Frame{index}" rect="fill" active="false">', f'      <Object from="{frame["land"]}" name="Land" {place}/>']
    if frame["light"]:
        lines.append("      " + LIGHTS[frame["light"]])
    lines += ['      <Object name="Things" rect="fill">', *objects, "      </Object>", "    </Object>"]
    return lines, tracks


def text_of(index, frame):
    ribbon = ""
    if frame["title"]:
        ribbon = (f'<Object name="Title" rect="top -76, 760x124"><ImageElement sprite="RibbonGreen" type="Sliced"/>'
                  f'<Object name="Line" rect="fill 90 36 90 14"><TextElement text={quoteattr(frame["title"])} style="Button" Wraps="false" SmallestSize="30"/></Object></Object>')
    return (f'      <Object name="Text{index}" rect="fill" active="false"><Object name="Line" rect="fill 64 76 64 56">'
            f'<TextElement text={quoteattr(frame["text"])} style="Story" SmallestSize="36"/></Object>{ribbon}</Object>')


def state(name, length, tracks, events, transitions=""):
    yield f'    <Item Name="{name}" Wrap="Hold" Length="{length}">'
    yield "      <Tracks>"
    yield from ("        " + track for track in tracks)
    yield "      </Tracks>"
    yield "      <Events>" + "".join(events) + "</Events>"
    if transitions:
        yield f"      <Changes>{transitions}</Changes>"
    yield "    </Item>"


def event(time, method, value):
    return f'<Item Time="{time:g}" Method="{method}" {value}/>'


def frame_paths(index):
    """The paths of a frame's picture and of its text."""
    return f"Frames/Frame{index}", f"Page/Texts/Text{index}"


def story(name, frames):
    count = len(frames)
    objects, texts, states = [], [], []
    for i, frame in enumerate(frames, start=1):
        shown, tracks = picture_of(i, frame)
        objects += shown
        texts.append(text_of(i, frame))
        first = i == 1
        for part in frame_paths(i):
            tracks.append(f'<CurveTrack Path="{part}" Member="Active" Curve="step 0 {int(first)}, {TURN_SECONDS} 1"/>')
        if first:
            tracks.append('<CurveTrack Path="Page" Member="Position.Y" IsRelative="true" Curve="0 -700, 0.3 -700, 0.7 16, 0.85 0"/>')
        else:
            tracks += [f'<CurveTrack Path="{part}" Member="Active" Curve="step 0 1, {TURN_SECONDS} 0"/>' for part in frame_paths(i - 1)]
        tracks.append(f'<CurveTrack Path="Veil" Member="Color.A" Curve="0 {int(first)}, {TURN_SECONDS} 1, {TURN_SECONDS + 0.3} 0"/>')
        tracks.append(f'<CurveTrack Path="Page/Texts/Text{i}/Line" Member="Color.A" Curve="0 0, {TURN_SECONDS + 0.2} 0, {TURN_SECONDS + 0.7} 1"/>')
        # A story that begins at dusk is shown in the middle of a battle, which has its own music.
        music = [event(0, "OnPlaySound", 'Text="Music"')] if first and frame["light"] != "dusk" else []
        events = [*music, event(0, "OnPlaySound", f'Text="{frame["sound"]}"'), event(FRAME_SECONDS, "OnFrameEnd", f'Number="{i - 1}"')]
        next_state = f"Frame{i + 1}" if i < count else "End"
        states += state(f"Frame{i}", FRAME_SECONDS, tracks, events, f'<Item To="{next_state}" When="t{next_state}"/>')
    # The story ends while the veil covers everything; the battle behind it begins only then.
    closing = [f'<CurveTrack Path="Page" Member="Position.Y" IsRelative="true" Curve="0 0, {TURN_SECONDS} -700"/>', f'<CurveTrack Path="Veil" Member="Color.A" Curve="0 0, {TURN_SECONDS} 1"/>',
               *(f'<CurveTrack Path="{part}" Member="Active" Curve="0 1"/>' for part in frame_paths(count))]
    states += state("End", TURN_SECONDS, closing, [event(0, "OnPlaySound", 'Text="Page"'), event(TURN_SECONDS, "OnSequenceEnd", "")])
    triggers = [f"tFrame{i}" for i in range(2, count + 1)] + ["tEnd"]

    graph = [f"<!-- {GENERATED_BY} -->", f'<MotionGraph Parameters="{", ".join(t + " trigger" for t in triggers)}">', "  <States>", *states, "  </States>", "</MotionGraph>"]
    (STORY_BUNDLE / f"Story{name}Motion.asset.xml").write_text("\n".join(graph) + "\n", encoding="utf-8")
    template = [f"<!-- {GENERATED_BY} -->", '<Object from="PfStory">',
                f'  <StorySequenceController _FrameTriggers="{", ".join(triggers)}"/>', f'  <GraphPlayer Graph="Story{name}Motion"/>',
                '  <Object at="Frames">', *objects, "  </Object>", '  <Object at="Page/Texts">', *texts, "  </Object>", "</Object>"]
    text = "\n".join(template) + "\n"
    (STORY_BUNDLE / f"PfStory{name}.template.xml").write_text(text, encoding="utf-8")


def moods():
    """The motion graphs of characters that keep cheering or lie on the ground, made from the battle's animations."""
    battle = {item.get("Name"): item for item in xml.parse(CONTENT / "builtin/motion/FighterMotion.asset.xml").getroot().find("States")}
    for changes in (battle[name].find("Changes") for name in ("Idle", "Cheer", "Fall")):
        changes.clear()
    xml.SubElement(battle["Cheer"].find("Changes"), "Item", To="Idle", Blend="0.1")
    xml.SubElement(battle["Idle"].find("Changes"), "Item", To="Cheer", After="0.3", Blend="0.05")
    # Only the duke falls in the stories. He is so fat that his shadow must be lower.
    xml.SubElement(battle["Fall"].find("Tracks"), "CurveTrack", Path="Shadow", Member="Position.Y", IsRelative="true", Curve="0 0, 0.3 0, 0.62 -50")
    for name, states in (("StoryCheer", ("Cheer", "Idle")), ("StoryFallen", ("Fall",))):
        graph = xml.Element("MotionGraph")
        xml.SubElement(graph, "States").extend(battle[state_name] for state_name in states)
        xml.indent(graph)
        (STORY_BUNDLE / f"{name}.asset.xml").write_text(f"<!-- {GENERATED_BY} -->\n{xml.tostring(graph, encoding='unicode')}\n", encoding="utf-8")


def props():
    drawings = {thing["sprite"]: thing["drawing"] for frames in STORIES.values() for frame in frames for thing in frame["things"] if "drawing" in thing}
    sprites = [Sprite(name, 104, 104, file=str(CONTENT / f"sources/icons/svg/{drawing}.svg")) for name, drawing in sorted(drawings.items())]
    # They are large, so a thinner outline is as wide as that of the characters.
    pack("StoryProps", [outlined(sprite, 4, 0.023) for sprite in sprites], density=4, colours=None, step=4, out=str(STORY_BUNDLE))


def main():
    STORY_BUNDLE.mkdir(exist_ok=True)
    for old in STORY_BUNDLE.glob("*.xml"):
        if GENERATED_BY in old.read_text(encoding="utf-8"):
            old.unlink()
    for name, frames in STORIES.items():
        story(name, frames)
    moods()
    props()


main()
