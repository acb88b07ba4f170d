"""
The clothes, paints and backgrounds of creatures, by the items' names. Each piece has its own bundle with pictures for every
species.

Paints change a species' colours. Clothes name a part of the characters' part library ("wear" or "legs"), its layer, the layers that
it hides, and the offset or size for species that need another one.
"""
SPECIES = {'Ember Fox': 'EmberFox', 'Moss Fawn': 'MossFawn', 'Spring Otter': 'SpringOtter', 'Storm Owl': 'StormOwl'}

# The layers that a paint changes. "Own Colours" restores the creature's original colours.
PAINTED = ['BioHind', 'TransientBioWings', 'BioBody', 'TransientBioBodyUpper', 'BioHead', 'BioEyes', 'BioMouth', 'TransientBioHairFront']
PAINTS = {
    'Own Colours': {},
    'Strawberry Milk': {
        'EmberFox': dict(coat='#f07a9c', belly='#fff4ee', sock='#9c3460', iris='#7a4ad0', accent='#ffd25a'),
        'MossFawn': dict(coat='#e88aa4', belly='#fff2ea', mark='#b8486c', hoof='#8a3a58', horn='#f0d0b0', iris='#c0446a', accent='#b4dc6a'),
        'SpringOtter': dict(coat='#ee88aa', belly='#fff6f2', iris='#8a4ac8', accent='#ffb8cc', petal='#fff0a0'),
        'StormOwl': dict(coat='#d0608c', belly='#fff0f2', mark='#8a2c58', wing='#e88aa8', iris='#8a5ae0', accent='#ffd25a'),
    },
    'Peppermint Ink': {
        'EmberFox': dict(coat='#3fae94', belly='#f4fff2', sock='#1f5a66', iris='#d8643a', accent='#ffffff'),
        'MossFawn': dict(coat='#5ab49c', belly='#f0fff0', mark='#2a7a70', hoof='#23545c', horn='#d8e8c8', iris='#b8642a', accent='#8ae0b0'),
        'SpringOtter': dict(coat='#44b09a', belly='#f2fff6', iris='#c8582e', accent='#b0f0d8', petal='#fff4fa'),
        'StormOwl': dict(coat='#2f8f86', belly='#ecfff4', mark='#1c5660', wing='#4fc0a4', iris='#f0a03a', accent='#f4fff4'),
    },
}

HAIR, NECK = 'TransientBioHairFront', 'TransientBioBodyUpper'
CLOTHES = {
    'Acorn Cap': dict(wear='acorn', layer='HatFront', hides=[HAIR], scale=1.25),
    'Paper Crown': dict(wear='papercrown', layer='HatFront', y=8, **{species: dict(hides=[HAIR]) for species in ('EmberFox', 'SpringOtter', 'StormOwl')}),
    'Sunflower Hat': dict(wear='sunflowerhat', layer='HatFront', hides=[HAIR], y=24, MossFawn=dict(x=-6, y=28)),
    'Woolly Scarf': dict(wear='woollyscarf', layer='Collar', hides=[NECK]),
    'Spelling Bee Rosette': dict(wear='rosette', layer='Jacket', x=-22, y=-46),
    'Amulet of Adjectives': dict(wear='amulet', layer='Necklace', hides=[NECK]),
    'Rope Belt': dict(wear='ropebelt', layer='Belt'),
    'Puddle Boots': dict(legs='puddleboot', layer='Shoes'),
    'Cloud Slippers': dict(legs='cloudslipper', layer='Shoes'),
}

SCENERY = ['Whisperleaf Morning', 'Inkwash Evening', 'Quillpeak Night']
SCENERY_LAYERS = {'Background': '', 'ItemForegroundLower': 'Front'}


def without_spaces(name):
    return name.replace(' ', '')


def is_one_for_all(name):
    """Whether the piece hides the same layers on every species."""
    return not any('hides' in fit for fit in CLOTHES[name].values() if isinstance(fit, dict))


def path(name, picture):
    return f'RS_DATA/{without_spaces(name).lower()}/{picture}'


def layers(name):
    """Returns the layers of an item with the bundle paths of their pictures, and another path: for clothes the list of hidden
    layers, for scenery the picture in the shop."""
    if name in PAINTS:
        return [(layer, path(name, without_spaces(name) + '[species]')) for layer in PAINTED], None
    if name in CLOTHES:
        return [(CLOTHES[name]['layer'], path(name, without_spaces(name) + '[species]'))], path(name, without_spaces(name) + ('Parts' if is_one_for_all(name) else 'Parts[species]'))
    if name in SCENERY:
        return [(layer, path(name, without_spaces(name) + more)) for layer, more in SCENERY_LAYERS.items()], path(name, without_spaces(name))
    return [], None
