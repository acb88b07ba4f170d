"""Builds a character from its recipe: a tree of parts, with a drawing for each."""
import json

from named import Named
from parts import bodies, ears, eyes, heads, horns, limbs, mouths, tails, wear, wings
from parts.pen import Pen, dark, move


class Part:
    """A movable part of a character. x and y are its pivot relative to the parent's pivot, y up. A hidden part is an
    alternative, such as closed eyes. A part without a drawing only groups others. `layer` is its layer on creatures that can
    be dressed; `sprite` the name of another part's sprite, if both look the same."""

    sprite = None

    def __init__(self, name, svg, x, y, order, parts=(), hidden=False, layer=''):
        self.name, self.svg, self.x, self.y, self.order = name, svg, x, y, order
        self.parts, self.hidden, self.layer = list(parts), hidden, layer

    def all(self, x=0, y=0):
        """Yields this part and all its descendants with their pivots (part, x, y), relative to the character's (0, 0) on the
        ground."""
        x, y = x + self.x, y + self.y
        yield self, x, y
        for part in self.parts:
            yield from part.all(x, y)


def entry(value):
    """Returns an entry of a recipe as (options, part name). An entry is a name, or {"part": name, "x": .., "y": .., "scale":
    .., "turn": .., "colours": ..}."""
    value = {'part': value} if isinstance(value, str) else dict(value)
    return value, value.pop('part')


# The layers of a creature's parts when it is dressed. OWN_WEAR has those of the things it is born with, which clothes can hide.
LAYERS = {'Tail': 'BioHind', 'Wing': 'TransientBioWings', 'Leg': 'BioBody', 'Arm': 'BioBody', 'Body': 'BioBody', 'Head': 'BioHead',
          'Ear': 'BioHead', 'Horns': 'BioHead', 'Eyes': 'BioEyes', 'Mouth': 'BioMouth'}
OWN_WEAR = {'neck': 'TransientBioBodyUpper', 'hat': 'TransientBioHairFront', 'ear': 'TransientBioHairFront'}


class Character:
    """A character drawn from a recipe; `changes` replace entries of the recipe."""

    def __init__(self, path, **changes):
        with open(path, encoding='utf-8') as f:
            self.recipe = r = {**json.load(f), **changes}
        self.name, self.element = r['name'], r['element']
        self.scale = r.get('scale', 1)
        self.pen = Pen()
        self.colours = self._named('colours', r['colours'])
        self.pen.skin = dark(self.colours.get('face', self.colours['coat']), .12)
        self.parts = self._parts()

    def _named(self, what, entries):
        return Named(f'{self.name}, {what}', entries)

    def _draw(self, table, slot, *more, **options):
        """Draws the recipe's part for a slot. Returns the drawing and its offset (x, y) from the recipe."""
        value, name = entry(self.recipe[slot])
        draw = self._named(slot, table)[name]
        draw = draw['draw'] if isinstance(draw, dict) else draw
        colours = self._named('colours', {**self.colours, **value.get('colours', {})})
        svg = draw(self.pen, colours, *more, **options)
        scale, rotation = value.get('scale', 1), value.get('turn', 0)
        if scale != 1 or rotation:
            svg = move(svg, rotation=rotation, sx=scale)
        return svg, value.get('x', 0), value.get('y', 0)

    def _parts(self):
        r, pen, c = self.recipe, self.pen, self.colours
        shape = r['body']
        anchors = self._named('body', bodies.BODIES)[shape]
        hip = r.get('hip', 46)
        roots, trunk = [], []

        def add(where, name, drawn, x, y, order, **more):
            svg, dx, dy = drawn
            part = Part(name, svg, x + dx, y + dy, order, **more)
            where.append(part)
            return part

        if 'legs' in r:
            for name, side, far in (('LegFar', 1, True), ('LegNear', -1, False)):
                add(roots, name, self._draw(limbs.LEGS, 'legs', far=far), side * anchors['legs'], hip, 20 + (not far))
        if 'tail' in r:
            add(trunk, 'Tail', self._draw(tails.TAILS, 'tail'), anchors['tail'][0], -anchors['tail'][1], 10)
        if 'wings' in r:
            for name, side, far in (('WingFar', 1, True), ('WingNear', -1, False)):
                x, y = anchors['wings']
                svg, dx, dy = self._draw(wings.WINGS, 'wings', far=far)
                add(trunk, name, (svg, dx * -side, dy), -side * x, -y, 12 + (not far))
        if 'arms' in r:
            for name, key, far in (('ArmFar', 'arm_far', True), ('ArmNear', 'arm_near', False)):
                x, y = anchors[key]
                svg, dx, dy = self._draw(limbs.ARMS, 'arms', far=far)
                if far:
                    svg = f'<g transform="scale(-1 1)">{self._lit_other_way(limbs.ARMS, "arms")}</g>'
                add(trunk, name, (svg, dx * (1 if far else -1), dy), x, -y, 25 if far else 40)

        head_parts = []
        if 'head' in r:
            head = self._named('head', heads.HEADS)[entry(r['head'])[1]]
            neck = anchors['neck']
            add(trunk, 'Head', self._draw(heads.HEADS, 'head'), neck[0], -neck[1], 60, parts=())
            head_parts = trunk[-1].parts
        else:
            head = anchors['face']
            head_parts = trunk

        if 'ears' in r:
            near, far_x, y = head['ears']
            order = entry(r['ears'])[0].get('order', 50)
            add(head_parts, 'EarFar', self._draw(ears.EARS, 'ears', far=True), far_x, -y, order)
            svg, dx, dy = self._draw(ears.EARS, 'ears', far=False)
            add(head_parts, 'EarNear', (svg, -dx, dy), near, -y, order + 1)
        if 'horns' in r:
            x, y = head['horns']
            add(head_parts, 'Horns', self._draw(horns.HORNS, 'horns'), x, -y, 52)
        x, y = head['eyes']
        for name, lid in (('Eyes', 0), ('EyesHalf', .5), ('EyesClosed', 1)):
            add(head_parts, name, self._draw(eyes.EYES, 'eyes', lid), x, -y, 64, hidden=lid > 0)
        x, y = head['mouth']
        for name, mood in (('Mouth', 'calm'), ('MouthOpen', 'open'), ('MouthHurt', 'hurt')):
            add(head_parts, name, self._draw(mouths.MOUTHS, 'mouth', mood), x, -y, 66, hidden=mood != 'calm')

        for item in r.get('wear', ()):
            value, name = entry(item)
            thing = self._named('wear', wear.WEAR)[name]
            svg = thing['draw'](pen, self._named('colours', {**c, **value.get('colours', {})}))
            if 'scale' in value or 'turn' in value:
                svg = move(svg, rotation=value.get('turn', 0), sx=value.get('scale', 1))
            on = thing['on']
            if on in ('neck', 'back', 'waist'):
                where, (x, y) = trunk, anchors.get(on, (0, -34))
            elif on == 'hand':
                hand = next(p for p in trunk if p.name == value.get('arm', 'ArmNear'))
                x, y = limbs.ARMS[entry(r['arms'])[1]]['hand']
                where, x = hand.parts, x if hand.name == 'ArmNear' else -x
            elif on == 'ear':
                where, (x, y) = head_parts, (head['ears'][0], head['ears'][2])
            else:
                where, (x, y) = head_parts, head[on]
            order = value.get('order', thing.get('order', 70))
            add(where, name[0].upper() + name[1:], (svg, value.get('x', 0), value.get('y', 0)), x, -y, order,
                layer=thing.get('layer') or OWN_WEAR.get(on, ''))

        roots.append(Part('Body', bodies.body(pen, c, shape, r.get('patterns', ())), 0, hip, 30, trunk))
        for part in (part for root in roots for part, _, _ in root.all()):
            part.layer = part.layer or next((layer for name, layer in LAYERS.items() if part.name.startswith(name)), '')
        return roots

    def _lit_other_way(self, table, slot):
        """Draws a part that will be mirrored afterwards, so that its light still comes from the same side."""
        self.pen.lit = -self.pen.lit
        svg = self._draw(table, slot, far=True)[0]
        self.pen.lit = -self.pen.lit
        return svg

    def all(self):
        """All parts with their pivots (part, x, y) relative to the character's (0, 0) on the ground, from back to front."""
        items = [item for root in self.parts for item in root.all()]
        return sorted(items, key=lambda item: item[0].order)

    def picture(self, wanted=None):
        """Draws the whole character, or only the parts named in `wanted`. It stands on (0, 0), with y down."""
        return move(''.join(move(part.svg, x, -y) for part, x, y in self.all()
                            if not part.hidden and (wanted is None or part.name in wanted)), sx=self.scale)
