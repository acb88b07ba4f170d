"""
The lands and their levels. strengths.txt says how strong the enemies are; make.py calculates the loot.

A level is its name, its description, its waves (separated by "|") and its board layouts, one of which is chosen for each battle.
In a wave that begins with "!" the enemies move first. One that begins with "~" starts with a cleared board; don't use it for
bosses, because its message would cover theirs. "party" is the number of levels that each member of a typical party has gained
in total, at the first and at the last level of a difficulty. The first star ends after 10 levels, the others after 25, 45, 70 and 100.

In the first two lands, the heroes that every player has and the allies are never enemies: in the stories they are the player's friends.
"""

LANDS = [
    {
        "name": "Whisperleaf Wood", "stage": "ForestStage", "island": "Wood", "allies": "Moss Fawn, Spring Otter",
        "Easy": {"party": (1, 8), "levels": [
            ("The First Page", "Something has spilled ink on the path into the wood.", "Ink Goblin | Scribble Goblin | Ink Goblin, Scribble Goblin", "Dew Drops"),
            ("Acorn Alley", "Even the squirrels forget how to spell here.", "Paper Fawn | Ink Goblin, Sealwax Beetle", "Leaf Spiral, Dew Drops"),
            ("The Mossy Margin", "Little notes grow at the edge of the moss.", "Scribble Goblin | Mushroom Imp, Sealwax Beetle", "Dew Drops, Ink Bombs"),
            ("Toadstool Terrace", "The imps hold a spelling bee, and they cheat.", "Mushroom Imp | Paper Fox, Mushroom Imp | Ink Goblin, Scribble Goblin", "Ink Bombs, Lucky Dip"),
            ("The Smudged Oak", "Duke Smudge has put his thumb on the oldest tree.", "Ink Goblin | Paper Fox, Scribble Goblin | Duke Smudge", "Leaf Spiral, Ink Bombs"),
        ]},
        "Medium": {"party": (24, 32), "levels": [
            ("Owl Post", "Letters arrive with holes in them. Who keeps biting them?", "Scribble Goblin, Paper Owl | ! Thunder Beetle, Scribble Goblin, Scribble Goblin", "Golden Letters, Dew Drops"),
            ("Bramble Lane", "Every thorn is a comma, and there are many commas.", "Mushroom Imp, Scribble Goblin | Bramble Knight, Mushroom Imp, Ink Goblin", "Leaf Spiral, Golden Letters"),
            ("The Candle Hollow", "It is always reading time under these roots.", "Cinder Scribe, Paper Fox | Sealwax Beetle, Cinder Scribe, Paper Fox | ~ Lantern Hart, Cinder Scribe, Cinder Scribe", "Winter Ink, Dew Drops"),
            ("Puddle Print", "Look into the puddle: the words run backwards.", "Ink Goblin, Ink Goblin, Dewdrop Imp | ! Ink Goblin, Ink Goblin, Ink Goblin", "Lucky Dip, Winter Ink"),
            ("Duke's Bower", "The duke has built himself a summer house of blots.", "Bramble Knight | Mushroom Imp, Paper Fox | Duke Smudge, Ink Goblin", "Ink Bombs, Winter Ink"),
        ]},
        "Hard": {"party": (52, 62), "levels": [
            ("The Torn Trail", "Half the path is missing, and half the sentence.", "Thunder Beetle, Ink Goblin, Scribble Goblin | ! Comet Fox, Ink Goblin, Scribble Goblin", "Leaf Spiral, Golden Letters"),
            ("Thornback Thicket", "The beetles have learned to march in rhyme.", "Sealwax Beetle, Sealwax Beetle | ~ Thunder Beetle, Bramble Knight, Sealwax Beetle", "Storm of Quills, Ink Bombs"),
            ("The Silent Glade", "Nobody has said a word here for a hundred years.", "Moonpool Fawn, Paper Fawn | Lantern Hart, Dewdrop Imp, Ink Goblin | ~ Moonpool Fawn, Thunderhorn Stag", "Witch's Margin, Winter Ink"),
            ("Oakquill's Riddle", "The oldest owl only lets good readers pass.", "Paper Owl, Thunder Beetle | ! Paper Owl, Scribble Goblin, Thunder Beetle | ~ Old Oakquill, Paper Owl", "Golden Letters, Storm of Quills"),
            ("The Last Leaf", "One leaf is left on the tree, and the duke wants it.", "Paper Fox, Mushroom Imp | Old Oakquill, Cinder Scribe | Duke Smudge, Ink Goblin", "Moonlight, Witch's Margin"),
        ]},
    },
    {
        "name": "Inkwash Shore", "stage": "ShoreStage", "island": "Shore", "allies": "Spring Otter, Storm Owl",
        "Easy": {"party": (10, 18), "levels": [
            ("Bottle Bay", "Every wave brings a letter, and every letter is wet.", "Dewdrop Imp, Ink Goblin | Ink Goblin, Paper Owl, Dewdrop Imp", "Tide Line, Dew Drops"),
            ("The Paper Fleet", "Small boats, folded from somebody's homework.", "Scribble Goblin, Paper Otter, Paper Otter | ! Ink Goblin, Paper Otter, Paper Otter", "Ink Bombs, Dew Drops"),
            ("Seashell Syllables", "Hold one to your ear: it only knows vowels.", "Dewdrop Imp, Mushroom Imp, Scribble Goblin | Sealwax Beetle, Dewdrop Imp, Scribble Goblin", "Lucky Dip, Golden Letters"),
            ("The Soggy Library", "All the books are about swimming now.", "Ink Goblin, Paper Fox | Cinder Scribe, Paper Owl | ~ Dewdrop Imp, Ink Goblin, Ink Goblin", "Dew Drops, Winter Ink"),
            ("Blotch Lagoon", "Lady Blotch bathes at noon. The water will not be blue.", "Paper Otter, Dewdrop Imp | Dewdrop Imp, Ink Goblin | Lady Blotch", "Tide Line, Ink Bombs"),
        ]},
        "Medium": {"party": (34, 44), "levels": [
            ("The Typing Tide", "Click, clack, say the pebbles. Click, clack, ding.", "Thunder Beetle, Paper Owl | ! Scribble Goblin, Thunder Beetle, Scribble Goblin", "Tide Line, Winter Ink"),
            ("Lighthouse Lines", "The light writes long sentences across the sea.", "Cinder Scribe, Lantern Hart, Cinder Scribe | ! Cinder Scribe, Paper Fox, Cinder Scribe", "Ink Bombs, Storm of Quills"),
            ("Kelp Calligraphy", "It sways, it curls, and it grabs your ankle.", "Mushroom Imp, Dewdrop Imp | Mushroom Imp, Ink Goblin | ~ Dewdrop Imp, Moonpool Fawn", "Witch's Margin, Dew Drops"),
            ("The Moonpool", "The moon comes down at night to check its spelling.", "Ink Goblin, Moonpool Fawn, Paper Fox | Moonpool Fawn, Dewdrop Imp, Scribble Goblin", "Winter Ink, Golden Letters"),
            ("Her Ladyship's Ball", "Everybody dances, and everybody leaves footprints.", "Scribble Goblin, Comet Fox | Moonpool Fawn, Dewdrop Imp | Lady Blotch, Ink Goblin", "Lucky Dip, Witch's Margin"),
        ]},
        "Hard": {"party": (66, 78), "levels": [
            ("Storm in an Inkpot", "A small pot, and a very large storm.", "Comet Fox, Thunder Beetle, Paper Owl | ! Thunderhorn Stag, Scribble Goblin, Thunder Beetle", "Storm of Quills, Winter Ink"),
            ("The Sunken Story", "It begins at the bottom and gets deeper.", "Paper Otter, Moonpool Fawn, Paper Fawn | ~ Inkwell Sage, Dewdrop Imp, Moonpool Fawn", "Tide Line, Witch's Margin"),
            ("Cape Consonant", "Nthng bt stns nd wnd.", "Scribble Goblin, Thunder Beetle | Paper Owl, Scribble Goblin, Thunder Beetle | ~ Comet Fox, Thunder Beetle", "Storm of Quills, Lucky Dip"),
            ("The Sage's Well", "Ask one question. Ask it nicely.", "Dewdrop Imp, Sealwax Beetle, Paper Owl | Moonpool Fawn, Scribble Goblin | ~ Inkwell Sage, Ink Goblin, Ink Goblin", "Moonlight, Winter Ink"),
            ("High Water Mark", "The lady has asked the sea to come in for tea.", "Thunder Beetle, Moonpool Fawn | Inkwell Sage, Paper Otter | Lady Blotch, Ink Goblin", "Moonlight, Storm of Quills"),
        ]},
    },
    {
        "name": "Quillpeak", "stage": "MountainStage", "island": "Peak", "allies": "Storm Owl, Moss Fawn",
        "Easy": {"party": (20, 30), "levels": [
            ("Footnote Hills", "Very small hills, with a great deal to say.", "Thunder Beetle, Scribble Goblin, Gale Owl | Gale Owl, Thunder Beetle, Scribble Goblin", "Switchback, Dew Drops"),
            ("The Feather Bridge", "Do not sneeze before you are across.", "Gale Owl, Gale Owl, Scribble Goblin | ! Storm Owl, Scribble Goblin, Gale Owl", "Winter Ink, Ink Bombs"),
            ("Echo Chapter", "Say a word, and it comes back misspelled.", "Cinder Scribe, Ink Goblin, Candle Imp | Scribble Goblin, Scribble Goblin, Ink Goblin", "Lucky Dip, Golden Letters"),
            ("Ember Ledge", "The stones are warm, and the scribes are hot-headed.", "Candle Imp, Sealwax Beetle | Cinder Scribe, Candle Imp, Candle Imp | ! Lantern Hart, Candle Imp, Cinder Scribe", "Winter Ink, Dew Drops"),
            ("The Black Gate", "Behind it somebody counts his letters. He has them all.", "Thunder Beetle, Sealwax Beetle | Comet Fox, Scribble Goblin | The Blot King", "Switchback, Ink Bombs"),
        ]},
        "Medium": {"party": (46, 56), "levels": [
            ("Thunder Stanza", "Four lines of lightning, and the last one rhymes.", "Thunder Beetle, Thunder Beetle | ! Storm Owl, Comet Fox, Thunder Beetle", "Switchback, Golden Letters"),
            ("The Wax Works", "Every secret of the kingdom is sealed here.", "Sealwax Beetle, Candle Imp | Sealwax Beetle, Sealwax Beetle, Cinder Scribe", "Witch's Margin, Ink Bombs"),
            ("Comet Crossing", "Look left, look right, and above all look up.", "Comet Fox, Ember Fox | ! Comet Fox, Comet Fox, Ember Fox", "Lucky Dip, Winter Ink"),
            ("The Dawn Roost", "The sun is hatched here, every morning at six.", "Gale Owl, Lantern Hart, Gale Owl | Storm Owl, Cinder Scribe | ~ Dawnfeather, Gale Owl, Candle Imp", "Golden Letters, Moonlight"),
            ("The King's Dictation", "He speaks, they write. Nobody may ask how to spell it.", "Cinder Scribe, Scribble Goblin | Cinder Scribe, Cinder Scribe | The Blot King, Scribble Goblin", "Witch's Margin, Storm of Quills"),
        ]},
        "Hard": {"party": (84, 100), "levels": [
            ("The Cliffhanger", "To be continued, if you hold on.", "Thunderhorn Stag, Gale Owl, Storm Owl | ! Thunderhorn Stag, Thunder Beetle, Gale Owl", "Switchback, Moonlight"),
            ("The Burning Index", "From A for ash to Z for zing.", "Cinder Scribe, Lantern Hart, Candle Imp | ~ Dawnfeather, Cinder Scribe, Cinder Scribe", "Winter Ink, Witch's Margin"),
            ("Skybreaker Pass", "The stag has broken the sky. Mind the pieces.", "Storm Owl, Comet Fox | ! Comet Fox, Thunder Beetle, Storm Owl | ~ Thunderhorn Stag, Storm Owl", "Moonlight, Golden Letters"),
            ("The Council of Legends", "They were all heroes once. They only need reminding.", "Old Oakquill, Bramble Knight | Inkwell Sage, Moonpool Fawn | ~ Dawnfeather, Thunderhorn Stag", "Moonlight, Lucky Dip"),
            ("The Final Full Stop", "The king lifts his pen to end every story. Be quicker.", "Dawnfeather, Comet Fox | Inkwell Sage, Thunderhorn Stag | The Blot King, Old Oakquill", "Moonlight, Storm of Quills"),
        ]},
    },
]

# The stories that levels show before the battle, before the last wave or after a victory; see content/sources/stories.
STORIES = {
    "The First Page": {"before": "Wood"},
    "The Smudged Oak": {"after": "WoodEnd"},
    "Bottle Bay": {"before": "Shore"},
    "Blotch Lagoon": {"after": "ShoreEnd"},
    "Footnote Hills": {"before": "Peak"},
    "The Black Gate": {"after": "PeakEnd"},
    "Duke's Bower": {"after": "FirstLetter"},
    "Her Ladyship's Ball": {"after": "SecondLetter"},
    "The King's Dictation": {"after": "ThirdLetter"},
    "The Last Leaf": {"after": "FourthLetter"},
    "High Water Mark": {"after": "FifthLetter"},
    "The Final Full Stop": {"last wave": "FullStop", "after": "Ending"},
}
