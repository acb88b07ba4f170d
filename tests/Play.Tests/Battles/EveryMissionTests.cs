/*
 * Drives the game through what its missions and challenges ask for and compares the outcome with
 * the taskCount table of the services. Game events and test steps feed running tallies, from which
 * Count computes a total for a mission at any moment. ActivateOpenMissions credits to done only
 * what a total grew by while its mission was active, then activates the next choice. Prepare has
 * to run first because it fills done, and RecordBattle has to follow the start of a battle because
 * it captures that battle's managers. Both tests end in AssertCounted, each for its own share of
 * the missions.
 */
using System.Globalization;
using Backend.State;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.Creatures;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests.Battles;

/// <summary>Does what every mission and every challenge asks for, and checks that the services count it as often as it has happened.</summary>
public sealed class EveryMissionTests : IDisposable
{
    /// <summary>
    /// A character index for the party in Enter, not an item id like the two constants below.
    /// </summary>
    private const int OWL = 4;
    private const int SILVER_SEAL = 17352;
    private const int CHEST = 17313;
    private const string VOWELS = "aeiou";

    /// <summary>Missions that are done outside of battles.</summary>
    private static readonly TaskSubType[] outsideBattles =
    [
        TaskSubType.OPEN_LOOTBOX,
        TaskSubType.COLLECTION,
        TaskSubType.FEED_FOOD,
        TaskSubType.CONSUME_ENERGY_INSESSION,
        TaskSubType.CUSTOMIZATION,
    ];

    /// <summary>
    /// Suffixes that turn an earlier word of at least four letters into an extension, as "word"
    /// becomes "words".
    /// </summary>
    private static readonly string[] endings = ["s", "es", "er", "ers", "ing", "ly"];

    private readonly HubStage stage = new();
    /// <summary>How often each mission and challenge was done while it was active.</summary>
    private readonly Dictionary<DailyRewardsStatsImportData, int> done = [];

    /// <summary>The active missions and challenges, each with its <see cref="Count"/> when it was activated.</summary>
    private readonly List<(DailyRewardsStatsImportData Row, int Before)> active = [];

    /// <summary>
    /// One entry for each submitted turn, with its words in lower case. The length of an entry is
    /// the number of words in that turn, which Count compares with the attribute of a combo
    /// mission.
    /// </summary>
    private readonly List<string[]> turns = [];
    private readonly List<(Character Enemy, bool WasUnhurt)> defeated = [];
    /// <summary>
    /// Specials of the party only. Count takes one that heals all friends as four healed fighters,
    /// which fits the party of four in FightWithEverything and has to change with it.
    /// </summary>
    private readonly List<AbilityData> specials = [];
    private readonly List<Victory> victories = [];
    /// <summary>
    /// Enemies that were at full health when the latest turn was submitted. One that dies while it
    /// is in this list counts as killed in a single turn.
    /// </summary>
    private List<Character> unhurtEnemies = [];
    private int outfitsSaved;
    private int enemiesHealed;
    private int mealsFed;
    private int extendedWords;
    private int chestsOpened;
    private int boardPiecesUsed;
    private int energySpent;
    private int wavesWon;

    private static DailyRewardsStatsImportData[] Missions => DataManager.GetRows(DataManager.pInstance.GetDailyRewardsData());

    private static DailyRewardsStatsImportData[] Challenges => DataManager.GetRows(DataManager.pInstance.GetCrossOverEventData());

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Every_battle_mission_can_be_done_and_is_counted_correctly()
    {
        Prepare();
        // Both battles add to the same list, so RecordBattle has to remember where its own battle
        // begins in it.
        Character.Death += enemy => defeated.Add((enemy, unhurtEnemies.Contains(enemy)));
        FightWithEverything();
        WinAlone();
        AssertCounted(row => !outsideBattles.Contains(row._TaskSubType));
    }

    [Fact]
    public void Every_mission_outside_battles_can_be_done_and_is_counted_correctly()
    {
        Prepare();
        GameRun run = stage.Run;
        run.GiveGifts(0, new ItemAmount(SILVER_SEAL, 25));
        ActivateOpenMissions();

        HubStage.Hub.SetState(
            HubState.PRE_BATTLE,
            new SelectedLevelInfo
            {
                _Land = BattleRun.FirstLand,
                _Difficulty = BattleRun.FirstLand._DifficultyLevels[0],
                _Level = BattleRun.FirstLand._DifficultyLevels[0]._Levels[0],
            });
        UiPreBattle battle = stage.WaitFor<UiPreBattle>();
        float energy = CountEnergy();
        run.Hand.Tap(battle.pProgression!._BattleButton);
        run.WaitUntil(() => run.IsSceneReady("Gameplay"));
        // The cost is the drop in energy across the start of the battle, cut to whole units: from
        // 20 to 15 gives 5. It has to be stored before the next ActivateOpenMissions, which
        // credits it to the missions that were active meanwhile.
        energySpent = (int)(energy - CountEnergy());
        ActivateOpenMissions();
        HubStage.Hub.SetState(HubState.MAIN);
        run.WaitUntil(() => run.IsSceneReady("Hub"));
        ActivateOpenMissions();

        // A creature that is not hungry doesn't eat.
        run.Hand.Tap(stage.WaitFor<UIWumbleMainHud>()._FeedButton);
        UIPetFeedPopup food = stage.WaitFor<UIPetFeedPopup>();
        int meals = CountFood();
        run.TapAndWait(food._FeedBtn);
        // Less food in the inventory shows that the creature really ate. The tap alone would not
        // justify counting a meal.
        run.WaitUntil(() => CountFood() < meals);
        mealsFed++;
        run.TapAndWait(food._CloseBtn);

        run.Tap("Figure");
        // The menu can exist before its entries do, so the wait also asks for child widgets, and
        // for the main bottom bar to be gone.
        run.WaitUntil(static () =>
            Finder.AllOfType<UICustomizationMenu>().Any(static clothes => clothes.pChildWidgets.Count > 0) && HubStage.Hub.pBottomHud is not UiMainBottomHUD);
        run.Hand.Wait(0.5f);
        run.TapAndWait(Finder.OfType<UICustomizationMenu>()!.pChildWidgets.First(static item => item.Name == "Acorn Cap"));
        run.Tap("Back");
        // Going back with a changed outfit brings up a dialog. The outfit is tallied only after
        // Yes has led back to the hub.
        run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB);
        run.Tap("Yes");
        stage.WaitFor<UiMainHub>();
        outfitsSaved++;
        ActivateOpenMissions();

        run.GiveGifts(0, new ItemAmount(CHEST, 2));
        UiRewardDisplay.DisplayRewardDrop(
            static display =>
            {
                display.AddLootBoxRewards(CHEST);
                display.RedeemAllRewards();
            },
            container: null,
            allowSell: true);
        stage.WaitFor<UiRewardDisplay>();
        run.WaitAndOpenChestsUntil(static () => Finder.OfType<UiRewardDisplay>() == null);
        chestsOpened++;
        ActivateOpenMissions();

        run.Tap("Summons");
        UiCharacterSummon summonScreen = stage.WaitFor<UiCharacterSummon>();
        // A summoned hero is credited only if a mission for its rarity is active at that moment.
        // Each round therefore ends with ActivateOpenMissions, which credits the hero and then
        // prefers a rarity that is still at 0. The loop ends when each collection row has been
        // done once.
        while (done.Any(static entry => entry is { Key._TaskSubType: TaskSubType.COLLECTION, Value: 0 }))
        {
            run.Hand.Tap(summonScreen._RareTokenWidget!.FindWidget("Seal")!);
            run.ViewSummonedHero();
            ActivateOpenMissions();
        }

        AssertCounted(row => outsideBattles.Contains(row._TaskSubType));

        static int CountFood() => CommonInventoryData.pInstance.GetItems(ItemCategory.FOOD)!.Sum(static food => food.Quantity);

        static float CountEnergy() => EnergyManager.GetUpdatedEnergyUnits(CharacterInventoryManager.pInstance!.pLeaderInParty!).X;
    }

    private void Prepare()
    {
        // The game has to finish setting its own missions first, because a late load could replace
        // the ones that ActivateOpenMissions puts in their place.
        stage.Run.WaitUntil(
            static () => RewardManager.pInstance!.pActiveMissions is not null
                && RedeemableAchievements.pIsReady
                && CrossOverEventManager.pInstance!.pActiveMissions is not null);
        // A mission and a challenge can ask for the same thing. Only the first row for a pair of
        // subtype and attribute is kept, with missions ahead of challenges, and rows that are not
        // in done are neither activated nor checked.
        foreach (DailyRewardsStatsImportData row in Missions.Concat(Challenges).DistinctBy(static row => (row._TaskSubType, row._Attribute)))
        {
            done.Add(row, 0);
        }
    }

    /// <summary>Checks that everything of a kind was done, and was counted as often as it was done.</summary>
    private void AssertCounted(Func<DailyRewardsStatsImportData, bool> isOfKind)
    {
        // Leaves time for the last reports to reach the services before their table is read.
        stage.Run.Hand.Wait(2f);
        Dictionary<int, int> counted = stage.Run.Backend.State
            .Query($"SELECT taskGroup, steps FROM taskCount", static row => KeyValuePair.Create(row.GetInt32(0), row.GetInt32(1)))
            .ToDictionary();
        // What was done is capped at the target, so a mission with a target of 3 that was done 5
        // times must be stored as 3. A group without a row in the table counts as 0. Doing a
        // mission 0 times fails even when both sides agree, so that no task passes without having
        // been tried.
        string mismatches = string.Join(", ", done.Keys.Where(isOfKind)
            .Select(row => (row._TaskCode, Done: Math.Min(done[row], row._Count), Counted: counted.GetValueOrDefault(row._AchievementTaskGroupId)))
            .Where(static mission => mission.Done != mission.Counted || mission.Done == 0));
        Assert.True(mismatches.Length == 0, "Done differs from Counted, or is 0: " + mismatches);
    }

    /// <summary>Plays a battle with words of all kinds, the specials of four heroes, and many enemies.</summary>
    private void FightWithEverything()
    {
        var battle = new PlayedBattle(stage, static () => Enter(2, 6, OWL, 18));
        RecordBattle();
        BattleManager manager = PlayedBattle.Battle;
        // This enemy stands alone in the first wave. Fortifying it keeps the wave going through
        // all word tasks and specials, until SetHealth brings it down to 1 further below.
        BattleRun.Fortify(manager._EnemyCharacters[0]);
        ActivateOpenMissions();
        // Each round takes one active word mission that was never done. ActivateOpenMissions at
        // its end credits the word and brings in the next open row. When none is left, Find
        // returns a default tuple whose Row is null, and the loop ends.
        while (active.Find(entry => done[entry.Row] == 0 && IsWordTask(entry.Row)).Row is { } mission)
        {
            battle.WaitForTurn();
            // A combo needs as many words as its attribute says, and an extension needs an earlier
            // word plus one of the endings. Other tasks use Matches, the same test that Count
            // applies later, so a word laid for them is also a word that is credited.
            bool isLaid = mission._TaskSubType switch
            {
                TaskSubType.MAKE_COMBO_WORDS => battle.Spell(static _ => true, count: int.Parse(mission._Attribute, CultureInfo.InvariantCulture)),
                TaskSubType.EXTEND_WORDS => battle.Spell(
                    word => turns.Exists(turn => turn.Any(old => old.Length > 3 && Array.Exists(endings, ending => word == old + ending))), lastLetters: 3),
                _ => battle.Spell(word => Matches(mission, word)),
            };
            // When no fitting word can be laid, a word of four or five letters is played instead.
            // It changes the board for the next try and is long enough to be extended later. The
            // test fails only if that is impossible too.
            Assert.True(
                isLaid || battle.Spell(static word => word.Length is 4 or 5),
                $"{mission._TaskCode} after {string.Join(" ", turns.Select(static turn => turn[0]))}");
            battle.PlayWord();
            ActivateOpenMissions();
        }

        battle.WaitForTurn();
        foreach (Character hero in manager._UserCharacters)
        {
            // Without a cooldown every hero can cast in this one turn. Damage goes to the
            // fortified enemy and anything else to the first hero, and the wait at the end keeps
            // one special from starting during another.
            hero.pSpecialAbilities[0].SetCooldown(0);
            battle.Press(hero.pCharacterCard!);
            stage.Run.Hand.Wait(0.5f);
            battle.Press(hero.pSpecialAbilities[0].pData.pType == AbilityType.DAMAGE
                ? manager._EnemyCharacters[0]
                : manager._UserCharacters[0].pCharacterCard!);
            stage.Run.WaitUntil(() => !hero.pSpecialAbilities[0].pIsAvailable && manager.pActiveAbilityCharacter == null, hero.Name);
        }
        BattleRun.SetHealth(manager._EnemyCharacters[0], 1f);
        while (PlayedBattle.Phase != BattlePhase.ENDED)
        {
            // Settles the previous turn before the next word is played, so that its kills and
            // waves go to the missions that were active during it.
            ActivateOpenMissions();
            battle.WaitForTurn();
            // Longer words are preferred, and words of up to three letters keep the battle going
            // when no longer one fits on the board.
            Assert.True(battle.Spell(static word => word.Length > 3) || battle.Spell(static word => word.Length <= 3));
            battle.PlayWord();
        }
        ActivateOpenMissions();
        battle.LeaveBattle();
    }

    /// <summary>Wins a battle with the leader alone and a power-up.</summary>
    private void WinAlone()
    {
        // A party of one makes this the victory that counts for USE_ONLY_LEADER. The power-up used
        // below rules it out for DEFEAT_WITHOUT_ANY_POWERUP, which is left to the battle with four
        // heroes.
        var battle = new PlayedBattle(stage, static () => Enter(1));
        RecordBattle();
        ActivateOpenMissions();
        battle.WaitForTurn();
        UiPowerUp bar = GameManager.pInstance!._UiPowerUp!;
        Character hero = PlayedBattle.Battle._UserCharacters[0];
        hero.TakeStatChange(StatType.HEALTH, -100f, display: false);
        battle.Press(bar._ButtonPowerupTray!);
        stage.Run.Hand.Wait(0.5f);
        battle.Press(bar._PowerupMenu!.pChildWidgets[0]);
        stage.Run.Hand.Wait(0.5f);
        battle.Press(hero.pCharacterCard!);
        stage.Run.Hand.Wait(0.5f);
        battle.Press(bar._ConfirmButton!);
        stage.Run.Hand.Wait(1.5f);
        while (PlayedBattle.Phase != BattlePhase.ENDED)
        {
            battle.WaitForTurn();
            Assert.True(battle.Spell(static word => word.Length > 3) || battle.Spell(static word => word.Length <= 3));
            battle.PlayWord();
        }
        ActivateOpenMissions();
        battle.LeaveBattle();
    }

    /// <summary>
    /// Rewrites the first boss level of the first land in the loaded game data and starts it with
    /// the given party. The changes stay in the level object. The level's own final wave is kept at
    /// the end of the list, so a repeated call on the same data finds it there again.
    /// </summary>
    private static SelectedLevelInfo Enter(params int[] party)
    {
        LandData land = GameData.pInstance!._LandData[0];
        LevelData level = Array.Find(land._DifficultyLevels[0]._Levels, static level => level.IsBossLevel())!;
        WaveInfo last = level._Waves[^1];
        // By then so many words are on the board that there is hardly room for more.
        last._ClearBoard = true;
        // The single enemy of the first wave is the one that FightWithEverything fortifies. Three
        // waves of three enemies and the level's own last wave follow, five in all.
        level._Waves = [CreateWave(8), CreateWave(12, 21, 10), CreateWave(12, 21, 10), CreateWave(12, 21, 10), last];
        // With a single entry in the list, the choice of a modifier cannot fall on another one.
        level._ModifierSelectionList = [new LevelData.ModifierSelection { _Name = "Dew Drops", _Weight = 1 }];
        var selected = new SelectedLevelInfo { _Land = land, _Difficulty = land._DifficultyLevels[0], _Level = level };
        var config = new BattleConfig { _SelectedPowerUps = [.. GameData.pInstance.GetPowerup(false)] };
        config._PartyMembers.AddRange(party.Select(static hero => CharacterData.GetDataForCharacterIndex(hero, 40, StarLevel.STAR_3, 1)!));
        HubStage.Hub.SetState(HubState.BATTLE, selected, config);
        return selected;

        // Slots follow the order of the arguments, so CreateWave(12, 21, 10) puts enemy 12 in slot
        // 0, 21 in slot 1 and 10 in slot 2.
        WaveInfo CreateWave(params int[] enemies) => new()
        {
            _BackgroundTexturePath = last._BackgroundTexturePath,
            _Characters = [.. enemies.Select(static (enemy, slot) =>
                new WaveCharacterInfo { _Id = enemy, _SlotId = slot, _Level = 1, _StarLevel = StarLevel.STAR_1, _AbilityLevel = 1 })],
        };
    }

    /// <summary>
    /// Compares enum values and so depends on the order in which TaskSubType declares its members.
    /// Moving a member into or out of this range changes which missions FightWithEverything works
    /// on.
    /// </summary>
    private static bool IsWordTask(DailyRewardsStatsImportData row) =>
        row._TaskSubType is >= TaskSubType.MAKE_LETTER_COUNT and <= TaskSubType.MAKE_WORDS_WITH_VOWELS;

    private bool Matches(DailyRewardsStatsImportData row, string word)
    {
        // Every letter outside VOWELS counts as a consonant, including y: "stone" has two vowels
        // and three consonants, "story" one and four.
        int vowels = word.Count(static letter => VOWELS.Contains(letter, StringComparison.OrdinalIgnoreCase));
        // The attribute can also be a letter instead of a number. Parsing then leaves 0, which the
        // letter case does not use.
        _ = int.TryParse(row._Attribute, out int number);
        return row._TaskSubType switch
        {
            TaskSubType.MAKE_LETTER_COUNT => word.Length == number,
            TaskSubType.MAKE_WORDS_WITH_LETTER => word.Contains(row._Attribute, StringComparison.OrdinalIgnoreCase),
            TaskSubType.MAKE_WORDS_WITH_VOWELS => vowels >= number,
            TaskSubType.MAKE_WORDS_WITH_CONSONANTS => word.Length - vowels >= number,
            _ => false,
        };
    }

    /// <summary>Returns how often the task of a mission has been done since the test began, whether it was active or not.</summary>
    private int Count(DailyRewardsStatsImportData row) => row._TaskSubType switch
    {
        TaskSubType.EXTEND_WORDS => extendedWords,
        TaskSubType.MAKE_COMBO_WORDS => turns.Count(turn => turn.Length.ToString(CultureInfo.InvariantCulture) == row._Attribute),
        _ when IsWordTask(row) => turns.Sum(turn => turn.Count(word => Matches(row, word))),
        TaskSubType.DEFEAT => defeated.Select(static defeat => defeat.Enemy.pCharacterData)
            .Count(enemy => row._Attribute == enemy.pRarityType.ToString() || row._Attribute == enemy.pElementType.ToString()),
        TaskSubType.ONE_TURN_KILL => defeated.Count(static defeat => defeat.WasUnhurt),
        TaskSubType.ABILITY_DAMAGE => specials.Count(static special => special.pType == AbilityType.DAMAGE),
        TaskSubType.ABILITY_AOE_DAMAGE => specials.Count(static special => special.pTargetType == TargetType.ENEMY_AOE),
        TaskSubType.ABILITY_AOE_HEAL => specials.Count(static special => special.pTargetType == TargetType.FRIENDLY_AOE),
        TaskSubType.ABILITY_HEALER => enemiesHealed + specials.Where(static special => special.pType != AbilityType.DAMAGE)
            .Sum(static special => special.pTargetType == TargetType.FRIENDLY_AOE ? 4 : 1),
        TaskSubType.ABILITY_BOARD_MODIFIER => boardPiecesUsed,
        TaskSubType.DEFEAT_WAVE_WITHOUT_FRIENDLY_LOSS => wavesWon,
        TaskSubType.DEFEAT_BOSSLEVEL_WITHOUT_FRIENDLY_LOSS => victories.Count,
        TaskSubType.DEFEAT_WITHOUT_ANY_POWERUP => victories.Count(static victory => !victory.HadPowerUp),
        TaskSubType.USE_WUMBLES => victories.Count(victory => Array.Exists(victory.Party, member => member.ToString() == row._Attribute)),
        TaskSubType.USE_ONLY_LEADER => victories.Count(static victory => victory.Party.Length == 1),
        TaskSubType.DEAL_DAMAGE_ENEMIES => victories.Sum(static victory => victory.Damage),
        TaskSubType.OPEN_LOOTBOX => chestsOpened,
        TaskSubType.FEED_FOOD => mealsFed,
        TaskSubType.CUSTOMIZATION => outfitsSaved,
        TaskSubType.CONSUME_ENERGY_INSESSION => energySpent,
        TaskSubType.COLLECTION => CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID)!
            .Count(hero => DataManager.pInstance.GetCharacterStats(hero.Item.ItemID)!._RarityType.ToString() == row._Attribute),
        _ => 0,
    };

    /// <summary>Records what happens in a battle, and makes sure that no member of the party dies.</summary>
    private void RecordBattle()
    {
        BattleManager manager = PlayedBattle.Battle;
        manager._UserCharacters.ForEach(BattleRun.Fortify);
        ScrabbleManager board = PlayedBattle.Board;
        // The handlers below share this local variable, so each call of RecordBattle has a flag of
        // its own.
        bool hadPowerUp = false;
        ScrabbleManager.TurnSubmitted += words =>
        {
            turns.Add([.. words.Select(static word => word._Word.ToLowerInvariant())]);
            extendedWords += words.Count(static word => word._WordAffixData.Type != AffixType.NONE);
            // Counts pieces, not words: a piece under a tile that two crossing words share is
            // counted once.
            boardPiecesUsed += board.pScoringModifiers.Count(
                piece => words.Exists(word => word._Tiles.Exists(tile => tile._Cell!._GridPosition == piece.pBoardModifier.Position)));
            unhurtEnemies =
                manager._EnemyCharacters.FindAll(static enemy => enemy.pCurrentStats._Health.pCurrentValue == enemy.pCurrentStats._Health.pTotalValue);
        };
        BattleManager.SpecialStarted += caster =>
        {
            if (caster.pTeam == Team.PLAYER)
            {
                specials.Add(caster.pSpecialAbilities[manager.pActiveAbilityIndex].pData);
            }
            else if (caster.pSpecialAbilities[manager.pActiveAbilityIndex].pData is { pType: AbilityType.HEAL } healing)
            {
                // Every healed fighter counts, on either side.
                enemiesHealed += healing.pTargetType == TargetType.FRIENDLY_AOE ? manager._EnemyCharacters.Count(static enemy => !enemy.pIsDead) : 1;
            }
        };
        PowerUp.Used += _ => hadPowerUp = true;
        BattleManager.WaveEnded += () => wavesWon++;
        // The list may already hold enemies of an earlier battle. Its length now marks where the
        // damage of this battle starts.
        int before = defeated.Count;
        BattleManager.BattleEnded += _ =>
        {
            // WaveEnded stands for the waves before the last one and the end of the battle for the
            // last, which makes 5 for the waves of Enter.
            wavesWon++;
            // Damage is derived from the defeated enemies: an enemy with a total health of 120, of
            // which 20 are an item bonus, adds 100. The sum is cut to a whole number once, after
            // all enemies are added.
            int damage =
                (int)defeated.Skip(before).Sum(static defeat => defeat.Enemy.pCurrentStats._Health.pTotalValue - defeat.Enemy.pCurrentStats._Health.pItemBonus);
            victories.Add(new Victory([.. manager._UserCharacters.Select(static member => member.pCharacterData.pRarityType)], hadPowerUp, damage));
        };
    }

    /// <summary>Records what was done, then activates one mission and one challenge of each kind, preferably ones that were never done.</summary>
    private void ActivateOpenMissions()
    {
        // Pending reports count only for missions that are still active, so they are sent first.
        stage.Run.Hand.Wait(1f);
        // Only the growth since activation is credited. If Count was 2 when the mission was
        // activated and is 5 now, done rises by 3, and whatever happened before the activation
        // stays out.
        active.ForEach(entry => done[entry.Row] += Count(entry.Row) - entry.Before);
        active.Clear();
        RewardManager.pInstance!.pActiveMissions = Choose(Missions, DateTime.UnixEpoch);
        CrossOverEventManager.pInstance!.pActiveMissions = Choose(Challenges, ServerTime.pCurrentTime.AddDays(1));

        // Capping done at 1 leaves just two ranks, never done and done. The first row that was
        // never done wins in its kind, or the first row if all were done: with 3, 0 and 0 the
        // second is chosen. Its current Count is stored as the starting point for the next call.
        ActiveDailyMissionTasks Choose(DailyRewardsStatsImportData[] rows, DateTime end)
        {
            DailyRewardsStatsImportData[] chosen = [.. rows.Where(done.ContainsKey)
                .GroupBy(static row => row._TaskSubType)
                .Select(kind => kind.MinBy(row => Math.Min(done[row], 1))!)];
            active.AddRange(chosen.Select(row => (row, Count(row))));
            return new ActiveDailyMissionTasks
            {
                _ActiveMissions = [.. chosen.Select(row => new DailyMissionTask(row) { pTaskActive = true, mDailyTaskCooldownTimer = end })],
            };
        }
    }

    /// <summary>
    /// Party holds rarities because USE_WUMBLES compares them with its attribute, and its length
    /// shows whether the leader fought alone.
    /// </summary>
    private sealed record Victory(RarityType[] Party, bool HadPowerUp, int Damage);
}
