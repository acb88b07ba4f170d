"""Writes the tables of the titan hunt for the game and the services, from titans.py and the characters' table."""
from datetime import datetime, timedelta
from xml.sax.saxutils import quoteattr

from design import CHARACTERS, TABLES
from titans import (KILLS, NUMBER_STEP, PAUSE_MINUTES, PLACE_GROUPS, PLACE_INFOS, PLACE_REWARDS, PLACE_TASKS, RIVAL_SCORES, RUNGS, START_DATE, TIERS, TITANS,
                    TOTAL_KILLS, TURN_HOURS, TURNS, ladder, picture_bundle, tier_name)

GENERATED_BY = "<!-- Made by content/sources/gamedata/titan_tables.py. -->"
START = datetime.fromisoformat(START_DATE)


def kill_number(turn, kills):
    return KILLS + NUMBER_STEP * (turn + 1) + kills


def achievements():
    """
    The services pay for the kills that complete a rung, once in each turn of a titan. A kill counts for the same turn until that
    turn comes again, so that a fight may end late.
    """
    for turn, titan in enumerate(TURNS):
        since = (START + timedelta(hours=TURN_HOURS * turn)).isoformat()
        for _, _, total_kills, experience, coins, _, hoard in ladder(titan):
            yield kill_number(turn, total_kills), f'Hours="{TURN_HOURS * len(TURNS)}" Since="{since}Z"', f"{experience} experience, {coins} coins, {hoard}"


def places():
    """A task for each place on the leaderboard that gets a reward. Only the services complete these tasks, see Rivalries."""
    for place, gift in enumerate(PLACE_REWARDS, start=1):
        yield f"Place {place} in the hunt for the titans", PLACE_TASKS + place, PLACE_GROUPS + place, False, True, {PLACE_INFOS + place: (1, gift)}


def rivalries():
    lowest, highest = RIVAL_SCORES
    yield "<Rivalries>"
    yield (f'  <Rivalry GameID="125" Key="highscore" Lowest="{lowest}" Highest="{highest}" Since="{START.isoformat()}Z" Hours="{TURN_HOURS}" Pause="{PAUSE_MINUTES}"'
           f' PlaceTasks="{" ".join(str(PLACE_TASKS + place) for place, _ in enumerate(PLACE_REWARDS, start=1))}"/>')
    yield "</Rivalries>"


def boss(turn, titan):
    name, stage, introduction, *_ = TITANS[titan]
    row = CHARACTERS[name]
    yield f'        <Item _LeaderboardBannerPath="RS_DATA/{picture_bundle(name, row["_ElementType"])}/{name}Banner">'
    yield f'          <_LevelData _Name={quoteattr(name)} _Description={quoteattr(introduction)} _AllyType="USER" _OpeningSFX="SndPageTurn" _LevelMusic="MusBattle">'
    yield '            <_ModifierSelectionList><Item _Name="Dew Drops" _Weight="1"/><Item _Name="Golden Letters" _Weight="1"/><Item _Name="Ink Bombs" _Weight="1"/></_ModifierSelectionList>'
    yield f'            <_Waves><Item _BackgroundTexturePath="{stage}"><_Characters>'
    yield f'              <Item _Id="{row["_Index"]}" _Name={quoteattr(name)} _Level="1" _StarLevel="STAR_1" _AbilityLevel="1" _AIDifficulty="MEDIUM" _InitialSpecialAbilityCoolDown="3" _IsBoss="true"/>'
    yield "            </_Characters></Item></_Waves>"
    yield "          </_LevelData>"
    yield "          <_RewardLadder>"
    for tier, kills, _, experience, coins, hoard, holds in ladder(titan):
        yield f'            <Item Tier="{tier}" _KillRequired="{kills}" _RewardXP="{experience}" _Coins="{coins}" _RewardBundleID="{hoard}"/><!-- {holds} -->'
    yield "          </_RewardLadder>"
    # After a victory the game reports the highest entry that was reached. Only entries that complete a rung are paid.
    entries = "".join(f'<Item KillCount="{kills}" AchievementID="{kill_number(turn, kills)}"/>' for kills in range(1, TOTAL_KILLS + 2))
    yield f"          <_EventAchievements>{entries}</_EventAchievements>"
    yield "        </Item>"


def event():
    yield "<EventData>"
    yield "  <_EventList>"
    yield (f'    <Item _EventType="SOLO_EVENT" _EventStartDate="{START:%d-%m-%Y %H:%M}" _EventDuration="{TURN_HOURS}" _EventGapDuration="{PAUSE_MINUTES}"'
           ' _TokensCap="5" _MinimumTokensAtEventStart="3" _TokenReplenishTime="600" _PlayTokensCost="1" _FriendTokensCost="1"')
    yield ('      _EventDescription="A titan has woken up between the pages! Blow a titan horn to face it. Whenever it falls, it gets up a little stronger, and you climb the reward ladder. The first win brings extra experience and coins.'
           ' The damage you do counts, too: the three best hunters win prizes when the hunt is over."')
    yield ('      _EventStoryText="Long before the first word was written, the titans roamed the empty pages. The storytellers sang them to sleep, and wrote their tales around them. '
           'Now ink drips into their dreams, and one after another they wake up. They are not evil. But they are very, very grumpy.">')
    yield '      <_EntryCriteria _Land="0" _LandDisplayName="Whisperleaf Wood" _Level="4"/>'
    yield "      <_BossDataList>"
    for turn, titan in enumerate(TURNS):
        yield from boss(turn, titan)
    yield "      </_BossDataList>"
    yield "    </Item>"
    yield "  </_EventList>"
    yield "</EventData>"


def manager():
    """How the event is shown; the same for every titan."""
    groups = ", ".join(str(PLACE_GROUPS + place) for place, _ in enumerate(PLACE_REWARDS, start=1))
    yield "<Object>"
    yield f'  <BossBattleManager _LBTaskGroupIDs="{groups}" _RankColor="Gold, Stone, ParchmentEdge" _MyRankColor="SkyLight"'
    yield '    _EventEndDBText="The titan has gone back to sleep. The next one is already yawning."'
    yield '    _RequiredCriteriaDBFormat="Titans only wake up for real heroes. Win {0} levels in {1} first!"'
    yield '    _UpComingEventTimeFormat="The next titan wakes up in {0}.">'
    yield "    <_Tiers>"
    for tier, *_ in RUNGS:
        yield f'      <Item _Type="{tier}" _Name="{tier_name(tier)}" _Icon="{TIERS[tier[:-1]][1]}"/>'
    yield "    </_Tiers>"
    yield "  </BossBattleManager>"
    yield "</Object>"


def write():
    for name, lines in {"TitanEvent.asset": event, "PfTitans.template": manager}.items():
        (TABLES / f"{name}.xml").write_text(GENERATED_BY + "\n" + "\n".join(lines()) + "\n", encoding="utf-8")
