"""Writes the tables of ranks, achievements and invented players, from progress.py and the tables of missions."""
import json
import re
import sys
import uuid
from xml.sax.saxutils import escape, quoteattr

from design import CONTENT, rows
from offers import BONUS_ACHIEVEMENT, BONUS_DAYS, PACKAGES
from progress import (ACHIEVEMENT_TEXTS, ACHIEVEMENTS, CARE_ACHIEVEMENTS, CREATURE_ATTRIBUTES, CREATURE_RANKS, FRIENDSHIPS, LOGIN_ACHIEVEMENTS, MEN, PAYOUTS, PLAYERS, RANK_ATTRIBUTES, RANK_GIFTS,
                      RANK_TITLES, RANKS_WITH_A_TITLE, SOCIAL_RANKS, WITHOUT_CREATURE, WORLD_STARS, creature_value, rank_value, social_value)
from sample_figures import figure
import titan_tables
from server import CATALOGUE, COINS, EXPERIENCE, FOLDER, GEMS, NUMBERS, parse_counts, split, tag, tags

SERVICE_NAMESPACE, PLACEHOLDER_NAMESPACE = "urn:quillhaven:service", "http://tempuri.org/"
SOCIAL, ITEM, CREATURE = 3, 6, 8  # further kinds of rewards and ranks, see server.py
KINDS = {"coins": COINS, "gems": GEMS, "experience": EXPERIENCE}

TITLES = [title for title in RANK_TITLES for _ in range(RANKS_WITH_A_TITLE)]
RANKS = [
    *((EXPERIENCE, rank, rank_value(rank), title) for rank, title in enumerate(TITLES, start=1)),
    *((SOCIAL, rank, social_value(rank), "") for rank in range(1, SOCIAL_RANKS + 1)),
    *((CREATURE, rank, creature_value(rank), "") for rank in range(1, CREATURE_RANKS + 1)),
]


# Singular forms for texts whose count is 1.
SINGULAR = {
    "1 difficulties across the lands": "one difficulty in any land", "1 difficulties in Whisperleaf Wood": "one difficulty in Whisperleaf Wood",
    "1 times": "once", "1 new stars for your heroes": "a new star for a hero",
    "1 rare heroes": "a rare hero", "1 seals": "a seal",
}


def fill_in(text, count):
    filled = text.format(f"{count:,}")
    for plural, singular in SINGULAR.items() if count == 1 else ():
        filled = filled.replace(plural, singular)
    return filled


def ranks():
    yield f'<ArrayOfUserRank xmlns="{SERVICE_NAMESPACE}">'
    for number, (kind, rank, value, title) in enumerate(RANKS, start=1):
        yield f"  <UserRank>{tags(RankID=rank, Name=title)}<Value>{value}</Value>{tags(PointTypeID=kind, GlobalRankID=number)}</UserRank>"
    yield "</ArrayOfUserRank>"


def rank_attributes():
    yield f'<ArrayOfRankAttributeData xmlns="{PLACEHOLDER_NAMESPACE}">'
    for number, (kind, rank, *_) in enumerate(RANKS, start=1):
        attributes = {EXPERIENCE: RANK_ATTRIBUTES, CREATURE: CREATURE_ATTRIBUTES}.get(kind, {}).get(rank, {})
        if attributes:
            yield f"  <RankAttributeData>{tag('r', number)}" + "".join(f"<a>{tags(k=key, v=value)}</a>" for key, value in attributes.items()) + "</RankAttributeData>"
    yield "</ArrayOfRankAttributeData>"


def rewards(text, element, amount, item):
    """Parses "5 gems, 1 Golden Chest" into XML elements. The services use different names for paid and for announced rewards."""
    for number, name in parse_counts(text):
        kind = KINDS.get(name, ITEM)
        if kind == ITEM and CATALOGUE.get(name, [{}])[-1].keys() & {"holds", "coins", "gems"}:
            sys.exit(f'The reward "{text}": "{name}" would stay closed, so list its contents instead')
        yield f"<{element}>{tags(**{amount: number, 'p': kind, item: NUMBERS[name] if kind == ITEM else None})}</{element}>"


def paid_reward(text):
    return "".join(rewards(text, "AR", "a", "ii"))


def announced_reward(text):
    return "".join(rewards(text, "ATR", "q", "ii"))


def achievements():
    yield "<Achievements>"
    for number, gift in LOGIN_ACHIEVEMENTS.items():
        yield f'  <Achievement ID="{number}">{paid_reward(gift)}</Achievement>'
    for number, points in CARE_ACHIEVEMENTS.items():
        yield f'  <Achievement ID="{number}" Daily="true"><AR>{tags(a=points, p=CREATURE)}</AR></Achievement>'
    for day, gift in enumerate(BONUS_DAYS, start=1):
        yield f'  <Achievement ID="{BONUS_ACHIEVEMENT + day}" Daily="true">{paid_reward(gift)}</Achievement>'
    for number, when, gift in titan_tables.achievements():
        yield f'  <Achievement ID="{number}" {when}>{paid_reward(gift)}</Achievement>'
    yield "</Achievements>"


def rank_gifts():
    yield "<RankGifts>"
    for rank, gift in RANK_GIFTS.items():
        yield f'  <RankGift Rank="{rank}">{paid_reward(gift)}</RankGift>'
    yield "</RankGifts>"


def bonus_and_offers():
    """The login bonus and the offers, as the game shows them."""
    yield f"<DailyBonusAndPromo>{tags(DailyBonusCycleDays=len(BONUS_DAYS))}"
    for day, gift in enumerate(BONUS_DAYS, start=1):
        shown = "".join(
            f"<Rewards>{tags(Type=name.capitalize() if name in KINDS else 'Item', Value=NUMBERS.get(name), Quantity=count)}</Rewards>" for count, name in parse_counts(gift))
        yield f"  <DailyBonus>{tags(Day=day)}{shown}{tags(AchID=BONUS_ACHIEVEMENT + day)}</DailyBonus>"
    for name, store, hours, text, triggers in PACKAGES:
        conditions = "".join(f"<TriggerData>{tag('Type', kind)}{tag('Value', str(value))}{tag('Evaluation', comparison)}</TriggerData>" for kind, value, comparison in triggers)
        yield (f"  <PromoPackage>{tags(ItemID=NUMBERS[name], StoreID=store)}<Repeat>true</Repeat><RepeatTriggerBuyer>672</RepeatTriggerBuyer><RepeatTriggerNonBuyer>168</RepeatTriggerNonBuyer>"
               f"<RepeatCountBuyer>-1</RepeatCountBuyer><RepeatCountNonBuyer>-1</RepeatCountNonBuyer>{conditions}{tags(Duration=hours)}"
               f"<Title><Text>{escape(name)}</Text></Title><Description><Text>{escape(text)}</Text></Description></PromoPackage>")
    yield "</DailyBonusAndPromo>"


def payouts():
    yield "<Payouts>"
    for module, steps in PAYOUTS.items():
        for points, gift in steps.items():
            yield f'  <Payout Module="{module}" Points="{points}">{paid_reward(gift)}</Payout>'
    yield "</Payouts>"


def mission_tasks(table):
    """Yields tasks as (name, number, group, counts once, restarts, levels). `levels` has the count and the reward for each info number."""
    for row in rows(table):
        amounts = zip(split(row["_RewardAmount"]), split(row["_TaskRewardType"]))
        gift = ", ".join(f"{amount} {kind.lower() if kind.isupper() else kind}" for amount, kind in amounts)
        # A hero counts once, even if the game reports it again. In challenges, two kinds of battle count once for each place;
        # only there does the game report the place.
        counts_once = row["_TaskSubType"] == "COLLECTION" or (table == "EventMissions" and row["_TaskSubType"].startswith("DEFEAT_WITHOUT_"))
        yield row["_TaskCode"], row["_AchievementTaskId"], row["_AchievementTaskGroupId"], counts_once, True, {row["_AchievementInfoID"]: (row["_Count"], gift)}


def achievement_tasks():
    """Yields the tasks of achievements in the same form."""
    number, group, levels = WORLD_STARS
    yield "Stars of the world", number, group, True, False, {72010 + step: level for step, level in enumerate(levels.items(), start=1)}
    for place, (name, levels) in enumerate(ACHIEVEMENTS.items(), start=1):
        infos = {73000 + 10 * place + step: level for step, level in enumerate(levels.items(), start=1)}
        # The game reports these again if the response was lost, so each hero, level, star or difficulty counts once.
        counts_once = name.startswith("CODEX") or name in ("FIRSTCHARACTER_LEVELUP", "CHARACTER_ASCENSION", "COMPLETE_LAND")
        yield name, 5300 + place, 6300 + place, counts_once, False, infos


def all_tasks():
    """Returns all tasks. Ends the program if two of them share a number, because then the services wouldn't start."""
    all_found = [*mission_tasks("DailyMissions"), *mission_tasks("EventMissions"), *achievement_tasks(), *titan_tables.places()]
    names_by_number = {}
    for name, number, group, _, _, infos in all_found:
        for kind, number_taken in [("task", number), ("group", group), *(("info", info) for info in infos)]:
            if (kind, int(number_taken)) in names_by_number:
                sys.exit(f"{names_by_number[kind, int(number_taken)]} and {name} have the same {kind}, {number_taken}")
            names_by_number[kind, int(number_taken)] = name
    return all_found


def tasks():
    yield "<AchievementTasks>"
    for name, number, group, counts_once, restarts, levels in all_tasks():
        rules = ' CountsOnce="true"' * counts_once + ' Restarts="true"' * restarts
        yield f"  <!-- {name} -->"
        yield f'  <Task ID="{number}" Group="{group}"{rules}>' + "".join(
            f'<Level Info="{info}" Count="{count}">{announced_reward(gift)}</Level>' for info, (count, gift) in levels.items()) + "</Task>"
    yield "</AchievementTasks>"


def achievement_infos():
    """What the game knows about achievements: the task by which it reports each, and the texts of their levels."""
    yield "<Object>"
    yield "  <AchievementManager>"
    yield "    <_AchievementDataList>"
    for name, number, *_ in achievement_tasks():
        if name in ACHIEVEMENTS:
            yield f'      <Item _Achievement="{name}" _TaskID="{number}"/>'
    yield "    </_AchievementDataList>"
    yield "    <_AchievementInfoList>"
    for name, _, group, _, _, levels in achievement_tasks():
        if name not in ACHIEVEMENT_TEXTS:
            continue
        picture, title, text, points = ACHIEVEMENT_TEXTS[name]
        yield f'      <Item _ID="{group}" _Icon="{picture}" _LootBoxXp="{points}"><_AchievementInfoData>'
        for info, (count, _) in levels.items():
            yield f'        <Item _AchievementInfoID="{info}" _TitleText={quoteattr(title)} _DescriptionText={quoteattr(fill_in(text, count))}/>'
        yield "      </_AchievementInfoData></Item>"
    yield "    </_AchievementInfoList>"
    yield "  </AchievementManager>"
    yield "</Object>"


def task_infos():
    """The numbers of the rewards for each group of tasks."""
    yield "<_AchievementTaskInfoMap><!-- Made by content/sources/gamedata/progress_tables.py. -->"
    for _, _, group, _, _, levels in all_tasks():
        yield f'      <Item _AchievementTaskGroupID="{group}" _AchievementTaskInfoIDs="{", ".join(str(info) for info in levels)}"/>'
    yield "    </_AchievementTaskInfoMap>"


def user_id(name):
    return uuid.uuid5(uuid.NAMESPACE_DNS, name)


def public_data(rank, species, name, clothes):
    """The part of a player's data that others can read: the creature that fights beside the player."""
    creature = {"_InventoryID": 1, "_Id": NUMBERS[species], "_Name": name, "_EquippedItems": [NUMBERS[item] for item in ["Own Colours", "Whisperleaf Morning", *split(clothes)]],
                "_Level": 1 + rank % 10, "_StarLevel": 1 + rank // 10}
    return {"activeWumble": "1", "wumbleDataVersion": "2.0", "playerWumbleIDs": "1", "1": json.dumps(creature, separators=(",", ":"))}


def players():
    yield "<SuggestFriendListResponse>"
    for name, rank, species, creature, clothes in PLAYERS:
        yield "  <Result>"
        for key, value in public_data(rank, species, creature, clothes).items() if name != WITHOUT_CREATURE else ():
            yield f"    <PD>{tags(PairKey=key, PairValue=value)}</PD>"
        yield f"    <TP>{rank_value(rank)}</TP>{tags(UID=user_id(name), UDN=name)}"
        yield "  </Result>"
    yield "</SuggestFriendListResponse>"


def friends():
    """How invented players behave towards others. Their friend codes are their family names."""
    yield "<Friends>"
    for name, *_ in PLAYERS:
        habits = "".join(f" {key}={quoteattr(str(value))}" for key, value in FRIENDSHIPS.get(name, {}).items())
        yield f'  <Player ID="{user_id(name)}" Code="{name.split()[-1].upper()}"{habits}/>'
    yield "</Friends>"


def figures():
    """The 3D figures of the invented players."""
    yield "<Figures>"
    for name, *_ in PLAYERS:
        yield f'  <Player ID="{user_id(name)}"><AvatarData>{"".join(figure(name))}{tags(Gender=1 if name in MEN else 2, UTD="true")}</AvatarData></Player>'
    yield "</Figures>"


def write():
    titan_tables.write()
    tables = {"Ranks": ranks, "RankAttributes": rank_attributes, "RankGifts": rank_gifts, "Achievements": achievements, "Payouts": payouts, "Tasks": tasks, "Players": players, "Friends": friends, "Figures": figures, "Rivalries": titan_tables.rivalries}
    for name, lines in tables.items():
        (FOLDER / f"{name}.xml").write_text("<!-- Made by content/sources/gamedata/progress_tables.py. -->\n" + "\n".join(lines()) + "\n", encoding="utf-8")
    (CONTENT / "builtin/gamedata/PfAchievements.template.xml").write_text("<!-- Made by content/sources/gamedata/progress_tables.py. -->\n" + "\n".join(achievement_infos()) + "\n", encoding="utf-8")
    (CONTENT / "files/data/DailyBonusAndPromo.xml").write_text("<!-- Made by content/sources/gamedata/progress_tables.py. -->\n" + "\n".join(bonus_and_offers()) + "\n", encoding="utf-8")
    world = CONTENT / "bundles/data/GameData/GameData.template.xml"
    infos = "\n".join(task_infos())
    world.write_text(re.sub("<_AchievementTaskInfoMap>.*</_AchievementTaskInfoMap>", infos, world.read_text(encoding="utf-8"), flags=re.DOTALL), encoding="utf-8")
