"""What the generators read of the game's design data."""
import xml.etree.ElementTree as xml
from pathlib import Path

from named import Named

CONTENT = Path(__file__).resolve().parents[2]
TABLES = CONTENT / "builtin/gamedata"
WORLD = CONTENT / "bundles/data/GameData"
# Whom new players own. The first three follow the creature that hatches; the others are there to learn from, and to learn with.
STARTERS = ["Brook Otter", "Fern Fawn", "Gale Owl", "Candle Imp", "Thorn Beetle"]
# Who may hatch.
LEADERS = ["Ember Fox", "Moss Fawn", "Spring Otter", "Storm Owl"]


def rows(table, folder=TABLES):
    return [row.attrib for row in xml.parse(folder / f"{table}.asset.xml").iter("Item")]


CHARACTERS = Named("CharacterStats.asset.xml", {row["_Name"]: row for row in rows("CharacterStats")})
MOST_LEVEL = max(int(row.get("_MaxLevels", 0)) for row in xml.parse(TABLES / "PfDataManager.template.xml").iter("Item"))
