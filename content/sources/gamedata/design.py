"""What the generators read of the game's design data."""
import xml.etree.ElementTree as xml
from pathlib import Path

CONTENT = Path(__file__).resolve().parents[2]
TABLES = CONTENT / "builtin/gamedata"
WORLD = CONTENT / "bundles/data/GameData"
# The first party takes the leader and whoever else is among the first three: so the leader comes last.
STARTERS = ["Brook Otter", "Fern Fawn", "Gale Owl", "Ember Fox"]


def rows(table, folder=TABLES):
    return [row.attrib for row in xml.parse(folder / f"{table}.asset.xml").iter("Item")]


CHARACTERS = {row["_Name"]: row for row in rows("CharacterStats")}
MOST_LEVEL = max(int(row.get("_MaxLevels", 0)) for row in xml.parse(TABLES / "PfDataManager.template.xml").iter("Item"))
