/*
 * Types developer commands into the console and checks both the answer text and the state the game
 * is left in. Fights run in a BattleRun and most other tests in a HubStage; a TypingDeveloper on
 * top enters the lines. Enter hands back what a command answers at once, while answers that depend
 * on a request arrive later in Output, so those tests wait for it. Where a change has to survive,
 * the test reloads the inventory with ReInit, waits for pIsReady and looks again.
 */
using Backend.State;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using static Play.Tests.Battles.BattleRun;

namespace Play.Tests;

/// <summary>The console commands with which developers reach a state of the game without playing to it.</summary>
public sealed class ConsoleCommandTests
{
    /// <summary>
    /// The character whose cards are counted and whose level is changed. The line "Character add
    /// 17002" repeats the number as text, so both have to change together.
    /// </summary>
    private const int Otter = 17002;
    private const int CHEST = 17313;
    private const int PICNIC = 17751;

    [Theory]
    [InlineData(true, "Game Victory")]
    [InlineData(false, "Game Defeat")]
    public void The_win_command_ends_the_battle(bool isWon, string answer)
    {
        using var run = new Battles.BattleRun();
        var developer = new TypingDeveloper(run.Game);
        // No battle has been entered yet, so even a valid value must be refused.
        Assert.Equal("Battle Manager Not Found!", developer.Enter("Game Win 1"));
        DifficultyLevel difficulty = FirstLand._DifficultyLevels[0];
        LevelData level = difficulty._Levels[0];
        run.Enter(FirstLand, difficulty, level);
        // Slot -1 stands for the whole team, which the check on every user character confirms.
        developer.Enter("Character Dodge p-1 180");
        Assert.All(Manager._UserCharacters, static hero => Assert.Equal(180f, hero.pCurrentStats._Dodge.pCurrentValue));
        // WinWave is entered once less often than there are waves, so the last wave is still being
        // fought when Game Win is tried. With three waves the loop waits for pCurrentWave 1, then
        // 2, and stops.
        for (int wave = 1; wave < level._Waves.Length; wave++)
        {
            // The command must work in the middle of a turn.
            developer.Enter("Game Auto 0.01");
            run.Hand.Wait(0.5f);
            developer.Enter("Game WinWave");
            // Waiting for the wave number alone would not be enough: the next command needs
            // fighters that are already fighting in the new wave.
            run.WaitUntil(() => Manager.pCurrentWave == wave && Manager.pBattle.Guard.IsFighting);
        }
        // Only 1 and 0 are accepted. The refused 2 must leave the battle running, or the next line
        // would have nothing to end.
        Assert.Equal("Enter Value 1/0", developer.Enter("Game Win 2"));
        Assert.Equal(answer, developer.Enter(isWon ? "Game Win 1" : "Game Win 0"));
        // Once the outcome is decided the command finds no battle any more, although the battle's
        // screen is still there for the tap below.
        Assert.Equal("Battle Manager Not Found!", developer.Enter("Game Win 1"));
        run.WaitUntil(static () => Manager._UiBattle!._EndTapWidget!.pVisible);
        run.Tap(Manager._UiBattle!._EndTapWidget!);
        Battles.ResultRun.LeaveResults(run.Game);
        // Progress is read after the results are left; a defeat must not mark the level as
        // completed.
        Assert.Equal(isWon, PlayerProgress.GetPlayerProgress()!.IsLevelCompleted(FirstLand, difficulty, level));
    }

    /// <summary>The console stays loaded in the scenes opened from the workbench, and must not be created twice.</summary>
    [Fact]
    public void The_workbench_loads_the_console_once()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Workbench");
        run.Hand.Wait(0.5f);
        // The commands are copied into an array, so that the later comparison is with the first
        // state and not with the same list after a second load.
        VlxConsole.Command[] commands = [.. VlxConsole.pCommandList];
        Assert.NotEmpty(commands);
        run.Game.Scenes.Load("Workbench");
        run.Hand.Wait(0.5f);
        // A second registration would make the list longer than the copy, and a second console
        // object would fail the check after it.
        Assert.Equal(commands, VlxConsole.pCommandList);
        Assert.Single(Finder.AllOfType<VlxConsole>());
    }

    [Fact]
    public void The_item_key_works_only_for_developers_and_not_while_typing()
    {
        const int Rune = 17501;
        using var stage = new HubStage(isDeveloper: true);
        // Nothing is typed in this test; the object is created only for the effect of its
        // constructor.
        _ = new TypingDeveloper(stage.Run);
        // The order of the three cases matters. IsGranted looks for the item in the inventory, so
        // once the key has worked it would return true whatever the console's state. Both
        // refusals, locked and typing, therefore come before the success.
        VlxConsole.pUnlocked = false;
        Assert.False(IsGranted());
        VlxConsole.pUnlocked = true;
        VlxConsole.pConsoleEnabled = true;
        VlxConsole.pInstance!._UIConsole!.SetFocusOnCommandInput();
        stage.Run.Hand.Wait(0.1f);
        Assert.False(IsGranted());
        VlxConsole.pConsoleEnabled = false;
        Assert.True(IsGranted());

        // Holds the key for a tenth of a second, releases it and waits a second for the item to
        // arrive. The wait is what gives a false result its meaning.
        bool IsGranted()
        {
            stage.Run.Hand.HeldKeys.Add(KeyCode.P);
            stage.Run.Hand.Wait(0.1f);
            stage.Run.Hand.HeldKeys.Remove(KeyCode.P);
            stage.Run.Hand.Wait(1f);
            return CommonInventoryData.pInstance.FindItem(Rune) is not null;
        }
    }

    /// <summary>Enters each command in all its forms, in the hub with no screen open and no request pending, and checks the output.</summary>
    [Fact]
    public void Every_command_responds_to_any_arguments()
    {
        using var stage = new HubStage();
        var developer = new TypingDeveloper(stage.Run);
        // The mission and achievement commands work on this data, so the table's answers hold only
        // after both have loaded.
        stage.Run.WaitUntil(static () => RewardManager.pInstance!.pActiveMissions is not null && RedeemableAchievements.pIsReady);
        (string Line, string Answer)[] commands =
        [
            ("Character", ""), ("Character level", ""), ("character LEVEL 10 2", "Selected character not found!"), ("Character nothing 1", ""),
            ("Character abilitycd p1 2", ""), ("Character Dodge p-1", ""), ("Character revive e1", ""), ("Character Setally 3 2", ""),
            ("Character energy", ""), ("Character energy 5", "Energy set 5"), ("Character energy x", "Energy set 1"),
            ("Character add", ""), ("Character add x", "Invalid character id x"), ("Character add -3", "Invalid character id -3"),

            ("Unlock", ""), ("Unlock Level", ""), ("Unlock nothing 5", ""), ("unlock level 5 x", "Land data not found!"),
            ("Game", ""), ("Game nothing", ""),
            ("Game win", "Enter Value 1/0"), ("Game win x", "Battle Manager Not Found!"), ("Game win 0", "Battle Manager Not Found!"),
            ("Game WinWave", "Battle Manager Not Found!"),
            ("Game GameSpeed", ""), ("Game GameSpeed 0", "Invalid Input! Enter Value above 0"),
            ("Game gamespeed -1", "Invalid Input! Enter Value above 0"), ("Game GameSpeed 2.5", ""), ("Game GameSpeed x", ""),
            ("Game Auto", ""), ("Game Auto 1 1 3", ""),
            ("Game Boss Kill", ""), ("Game Boss nothing 3", ""), ("Game Boss Token 2", "Success"),

            ("Timer", ""), ("Timer Summons", ""), ("Timer Summons 5", "Go To Summon-screen and try"), ("Timer nothing 5", ""),
            ("Timer Dailyloot 0", ""), ("Timer Dailyloot x", ""), ("Timer Dailyloot -5", ""), ("Timer dailyloot 5", "Timer now has been set for 5 minutes"),
            ("Timer DailylootParent -5", ""), ("Timer DailylootParent 7", "Timer now has been set for 7 minutes"),
            ("Timer DailyTaskRefreshTime 10", "10 minutes added in timer"), ("Timer DailyTaskAddTime -10", "10 minutes deducted from timer"),
            ("CrossOver", ""), ("CrossOver nothing", ""), ("CrossOver UpdateTime", ""), ("CrossOver ResetTime", ""),
            ("CrossOver Swap 0", ""), ("CrossOver Swap 99 nothing", ""),
            ("CrossOver StartTime 1/6/2025", ""), ("CrossOver StartTime some day", "ERROR: No date and time: some day"),

            ("Rank", "ERROR: Invalid rank ID."), ("Rank 0", "ERROR: Invalid rank ID."), ("Rank x", "ERROR: Invalid rank ID."),
            ("Rank 5", "Rank = 5 for type 1"), ("rank 3 7", "Rank = 3 for type 7"),
            ("Player", ""), ("Player XP", ""), ("Player xp 9", "XP = 0 Rank = 1"), ("Player xp", "XP = 0 Rank = 5"),
            ("Player addxp", ""), ("Player addxp 0", ""), ("Player addxp x", ""), ("Player addxp 3 2", "XP = 3 Rank = 1"),
            ("Quorl", "ERROR: Invalid command."), ("Quorl Points 3", "ERROR: Wrong argument."),
            ("Quorl points", "ERROR: Points value missing.\nERROR: Points value should be more than 0."),
            ("Quorl points 0", "ERROR: Points value should be more than 0."), ("Quorl points 4", "Quorl Points = 4 Rank = 1"),

            ("DailyQuest", ""), ("DailyQuest nothing", ""), ("DailyQuest Set", "Task not found"), ("dailyquest set fourletters", "Task not found"),
            ("AchCheat", "ERROR "), ("AchCheat nothing", "ERROR "), ("AchCheat Set", ""), ("AchCheat Set x", ""), ("achcheat set 5", "setting 5"),
            ("AchCheat Set 5 10", "setting 5Amount : 10"), ("AchCheat Set 5 x", ""), ("AchCheat Set 5 10 1", "setting 5"),
            ("AchCheat SetAch x", ""), ("AchCheat SetAch 205369", ""),
            ("AchCheat Redeem x", ""), ("AchCheat Redeem 6001", ""), ("AchCheat reset", ""),
            ("ClanAchCheat", "ERROR "), ("ClanAchCheat nothing", "ERROR "),
            ("ClanAchCheat Set x", ""), ("ClanAchCheat Set 5", "ERROR: The player has no clan."),
        ];
        // The lines are entered one by one as the second sequence is read, all in the same game,
        // so the order of the table counts. "Rank 5" changes type 1, which is why the later
        // "Player xp" answers Rank = 5 while "Player xp 9" still answers Rank = 1. Joining line
        // and answer makes a failure name its command.
        Assert.Equal(
            commands.Select(static command => $"{command.Line} > {command.Answer}"),
            commands.Select(command => $"{command.Line} > {developer.Enter(command.Line)}"));
        // Gives requests started by the commands time to fail before the errors are read. The
        // throwing commands follow only after this check.
        stage.Run.Hand.Wait(2f);
        Assert.Empty(stage.Run.Errors);

        // These commands throw. The console window logs the exception and keeps the line so that the developer can correct it.
        Assert.All(
            ["Game Boss Kill x", "Game Redeem x", "CrossOver Swap x code", "AchCheat RedeemPack x", "AchCheat reset 7001,x"],
            line => Assert.Throws<FormatException>(() => developer.Enter(line)));
    }

    [Fact]
    public void Timer_commands_change_running_timers()
    {
        using var stage = new HubStage();
        var developer = new TypingDeveloper(stage.Run);
        RewardManager rewards = RewardManager.pInstance!;
        stage.Run.WaitUntil(() => rewards.pActiveMissions is not null && CrossOverEventManager.pInstance!.pActiveMissions is not null);
        // Taken before drcooldown is read, so that the commands find a running cooldown. They then
        // answer "added" or "deducted", whereas "Timer Dailyloot 5" in the table above answers
        // that the timer has been set.
        rewards.AdvanceStep(0);
        DateTime chestTime = ReadTime("drcooldown");
        Assert.Equal("5 minutes added in timer", developer.Enter("Timer Dailyloot 5"));
        Assert.Equal("2 minutes deducted from timer", developer.Enter("Timer Dailyloot -2"));
        // Comparing end times instead of remaining time keeps the check exact while the clock
        // runs: 5 minutes added and 2 deducted leave 3.
        Assert.Equal(chestTime.AddMinutes(3), ReadTime("drcooldown"));
        DailyMissionTask mission = rewards.pActiveMissions!._ActiveMissions[0];
        // This changes the length of cooldowns that start later, so it comes before the mission is
        // redeemed. The new cooldown then lasts 60 seconds, with one second of tolerance for the
        // time passed.
        Assert.Equal("1 minutes added in timer", developer.Enter("Timer DailyTaskRefreshTime 1"));
        rewards.OnMissionRedeemed(mission);
        DateTime cooldownEnd = mission.mDailyTaskCooldownTimer;
        Assert.Equal(60, (cooldownEnd - ServerTime.pCurrentTime).TotalSeconds, 1d);
        // Unlike the command above, this one moves a cooldown that is already running, by exactly
        // ten minutes.
        developer.Enter("Timer DailyTaskAddTime 10");
        Assert.Equal(cooldownEnd.AddMinutes(10), mission.mDailyTaskCooldownTimer);

        // The Summons timer can be changed only while its screen is open; without it the command
        // just tells the developer to go there.
        stage.Run.Tap("Summons");
        UiCharacterSummon summons = stage.WaitFor<UiCharacterSummon>();
        // With no timer running there is nothing to deduct from, so the answer is empty. A
        // positive value sets the interval instead: 4 minutes become 240 seconds.
        Assert.Equal("", developer.Enter("Timer Summons -5"));
        Assert.Equal("Timer now has been set for 4 minutes", developer.Enter("Timer Summons 4"));
        Assert.Equal(240, summons._AdIntervalInSeconds);
        // Deducting a negative time adds it, which starts the timer at 90 seconds. Ten more
        // minutes make 690 seconds, or 11:30, so after the short wait the text still begins with
        // "11:". Deducting 12 minutes, 720 seconds, is more than what is left and stops the timer.
        summons.DeductTimeFromTimer(-90f);
        Assert.Equal("10 minutes added in timer", developer.Enter("Timer Summons 10"));
        stage.Run.Hand.Wait(0.2f);
        Assert.StartsWith("11:", summons._AdCooldown!.Text, StringComparison.Ordinal);
        Assert.Equal("12 minutes deducted from timer", developer.Enter("Timer Summons -12"));
        Assert.False(summons.IsTimerRunning);

        List<DailyMissionTask> challenges = CrossOverEventManager.pInstance!.pActiveMissions!._ActiveMissions;
        // Picks an easy challenge of the same category as the one in slot 1 that isn't active yet;
        // with an active one the swap could not be told from no change.
        DailyRewardsStatsImportData newChallenge = DataManager.GetRows(DataManager.pInstance.GetCrossOverEventData())
            .First(row => row._TaskDifficulty == TaskDifficulty.EASY
                && row._MissionCategory == challenges[1]._TaskData!._MissionCategory
                && !challenges.Exists(challenge => challenge._TaskCode == row._TaskCode));
        developer.Enter($"CrossOver Swap 1 {newChallenge._TaskCode}");
        Assert.Equal(newChallenge._TaskCode, challenges[1]._TaskCode);
        // The date is written in the invariant culture, month first, so the machine's settings
        // can't swap day and month. A start at yesterday's midnight must give day 1.
        developer.Enter(FormattableString.Invariant($"CrossOver StartTime {ServerTime.pCurrentTime.AddDays(-1):M/d/yyyy} 00:00"));
        Assert.Equal(1, CrossOverEventManager.pInstance.GetCurrentDay());
        // The new start time must bring a newly built list, so the challenges variable no longer
        // shows the active ones from here on.
        Assert.NotSame(challenges, CrossOverEventManager.pInstance.pActiveMissions!._ActiveMissions);

        static DateTime ReadTime(string key) => Utilities.ParseDateTime(GamePairData.pPairData!.GetStringValue(key, ""));
    }

    [Fact]
    public void Redeem_commands_open_rewards_and_chests()
    {
        using var stage = new HubStage();
        var developer = new TypingDeveloper(stage.Run);
        stage.Run.WaitUntil(static () => RedeemableAchievements.pIsReady);
        DailyRewardsStatsImportData mission = DataManager.GetRows(DataManager.pInstance.GetDailyRewardsData())[0];
        // Sets the counter to exactly the count the mission asks for, which makes its reward
        // redeemable.
        developer.Enter($"AchCheat Set {mission._AchievementTaskId} {mission._Count}");
        Assert.Equal(mission._Count, Count(stage, mission));
        int coins = Money.pGameCurrency;
        Open($"AchCheat Redeem {mission._AchievementTaskGroupId}");
        Assert.Equal(coins + mission._RewardAmount[0], Money.pGameCurrency);
        // The second redemption must bring nothing. As no event reports that, the test waits two
        // seconds and then looks for a reward screen.
        developer.Enter($"AchCheat Redeem {mission._AchievementTaskGroupId}");
        stage.Run.Hand.Wait(2f);
        Assert.Null(Finder.OfType<UiRewardDisplay>());

        // Two chests are given, and the single command below must use up both, leaving a quantity
        // of 0.
        stage.Run.GiveGifts(0, new ItemAmount(CHEST, 2));
        Open($"Game Redeem {CHEST}");
        Assert.Equal(0, CommonInventoryData.pInstance.GetQuantity(CHEST));
        Open($"AchCheat RedeemPack {PICNIC}");

        // A successful command answers nothing, so the reward screen is the proof. It is also
        // closed again here, because a screen left open would satisfy the wait of the next call.
        void Open(string line)
        {
            Assert.Equal("", developer.Enter(line));
            stage.WaitFor<UiRewardDisplay>();
            stage.Run.WaitAndOpenChestsUntil(static () => Finder.OfType<UiRewardDisplay>() == null);
        }
    }

    [Fact]
    public void The_level_command_changes_the_shown_character()
    {
        using var stage = new HubStage();
        var developer = new TypingDeveloper(stage.Run);
        UserItemData otter = CommonInventoryData.pInstance.FindItem(Otter)!;
        // The level command acts on the character whose details are shown; with none shown it
        // answers "Selected character not found!".
        CharacterTrainingManager.pInstance!.LoadUI(CharacterTab.GENERAL, otter, null);
        stage.WaitFor<UICharacterDetails>();
        developer.Enter("Character level 7 2");
        // The upgrade is reported only after Enter has returned, so the output is awaited. The
        // arguments 7 and 2 are the level and the stars.
        stage.Run.WaitUntil(() => developer.Output.Length > 0);
        Assert.Equal(("Character Upgraded : SUCCESS", 7, StarLevel.STAR_2), (developer.Output, DataManager.GetLevel(otter), DataManager.GetStarLevel(otter)));
        // Reloads the inventory, so that the level comes from stored data and not from the object
        // the command has changed. The character is looked up anew for the same reason.
        CommonInventoryData.ReInit();
        stage.Run.WaitUntil(static () => CommonInventoryData.pIsReady);
        Assert.Equal(7, DataManager.GetLevel(CommonInventoryData.pInstance.FindItem(Otter)!));
    }

    [Fact]
    public void Fighters_are_found_by_their_team_and_slot()
    {
        using var run = new Battles.BattleRun();
        run.Enter();
        run.Hand.Wait(3f);
        var developer = new TypingDeveloper(run.Game);
        Character[] heroes = [.. Manager._UserCharacters];
        Character enemy = Manager._EnemyCharacters[0];
        // A fighter is addressed by a team letter, p for the player's side or e for the enemy's,
        // followed by its slot, such as "p" and the slot number.
        string slot = "p" + heroes[1].pFighter.Slot;
        // The answer has one line for each hero reached, and the capital P shows that case doesn't
        // matter.
        Assert.Equal(heroes.Length, developer.Enter("Character crit P-1 90").Split('\n').Length);
        // The expected texts repeat the console's own spelling, here and in "revieved" below, and
        // must match it letter for letter.
        Assert.EndsWith(" Speeed set to 3", developer.Enter($"Character speed {slot} 3"));
        Assert.EndsWith(" dodge set to 0", developer.Enter($"Character Dodge {slot}"));
        // The critical chance went to the whole team, the speed to one slot only. The next check
        // makes sure the first hero's speed was left alone.
        Assert.Equal((90f, 3f), (heroes[0].pCurrentStats._CriticalChance.pCurrentValue, heroes[1].pCurrentStats._Speed.pCurrentValue));
        Assert.NotEqual(3f, heroes[0].pCurrentStats._Speed.pCurrentValue);
        // Without a number the cooldown becomes 0, which makes the ability available at once.
        Assert.EndsWith(" cooldown set to 0", developer.Enter($"Character abilitycd {slot}"));
        Assert.True(heroes[1].pSpecialAbilities[0].pIsAvailable);
        Assert.EndsWith(" cooldown set to 9", developer.Enter($"Character abilitycd e{enemy.pFighter.Slot} 9"));
        // The hero must be dead first, or the revive command would have nothing to show.
        SetHealth(heroes[1], 0f);
        Assert.EndsWith(" revieved ", developer.Enter("Character revive " + slot));
        Assert.False(heroes[1].pIsDead);
        // Each of these gets no answer: abilitycd and revive with slot -1, which crit and Dodge
        // accept, then an unknown team letter and a slot that no fighter has.
        Assert.All(["Character abilitycd e-1 3", "Character revive p-1", "Character Dodge x1 5", "Character Speed p99 5"], line =>
            Assert.Equal("", developer.Enter(line)));
    }

    [Fact]
    public void The_unlock_command_accepts_only_existing_levels()
    {
        using var stage = new HubStage();
        var developer = new TypingDeveloper(stage.Run);
        // The command counts levels and lands from 1, the progress from 0: level 3 of land 2
        // becomes "1 2". The land before it is moved to level index 15.
        developer.Enter("Unlock Level 3 2");
        Assert.Equal("0 15, 1 2", Progress);
        Assert.Equal("Land data not found!", developer.Enter("Unlock Level 3 0"));
        Assert.Equal("Land data not found!", developer.Enter("Unlock Level 3 99"));
        // Level numbers outside the land are ignored and must leave the progress as it was.
        developer.Enter("Unlock Level 0");
        developer.Enter("Unlock Level 999");
        Assert.Equal("0 15, 1 2", Progress);
        string lesson = GameData.pInstance!._LevelSelectTutorialKey;
        // Clears the tutorial first, so that its completion below can only come from the command.
        UserState.ResetTutorial(lesson);
        // With no land given, the land reached above is used: level 5 becomes index 4 in land 1.
        developer.Enter("Unlock Level 5");
        Assert.Equal("0 15, 1 4", Progress);
        // Otherwise the tutorials of the skipped levels would lead the player back.
        Assert.True(UserState.TutorialComplete(lesson));
    }

    /// <summary>Without a developer's server no characters are given, and the console must not claim that they are.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_console_reports_success_only_if_characters_were_added(bool isDeveloper)
    {
        using var stage = new HubStage(isDeveloper: isDeveloper);
        var developer = new TypingDeveloper(stage.Run);
        Assert.Equal("Invalid character id 5", developer.Enter("Character add 5"));
        foreach (string line in new[] { "Character add 17002", "Character add all" })
        {
            (int otters, int cards) = CountCards();
            // Both lines must add exactly one otter for a developer, since "all" includes it too,
            // and no card at all otherwise.
            developer.Enter(line);
            stage.Run.WaitUntil(() => developer.Output.Length > 0);
            Assert.Equal(isDeveloper, developer.Output == "Character(s) Added");
            (int Otters, int Cards) current = CountCards();
            Assert.Equal(isDeveloper ? otters + 1 : otters, current.Otters);
            Assert.Equal(isDeveloper, current.Cards > cards);
            // After the reload the counts must be the same, which shows that the cards were stored
            // and not merely added in memory.
            CommonInventoryData.ReInit();
            stage.Run.WaitUntil(static () => CommonInventoryData.pIsReady);
            Assert.Equal(current, CountCards());
        }
    }

    [Theory]
    [InlineData(true, "All Customization items added")]
    [InlineData(false, "ERROR: Not everything could be added.")]
    public void The_console_reports_success_only_if_clothes_were_added(bool isDeveloper, string answer)
    {
        const int CROWN = 17621;
        using var stage = new HubStage(isDeveloper: isDeveloper);
        var developer = new TypingDeveloper(stage.Run);
        // The output keeps growing while items are added, so only its beginning can be checked
        // here; the final verdict is awaited at its end.
        Assert.StartsWith("Adding Items please wait!", developer.Enter("unlock allcustomization"));
        stage.Run.WaitUntil(() => developer.Output.EndsWith(answer, StringComparison.Ordinal));
        // The console puts no space between the item's name and "added", so the expected text has
        // none either.
        Assert.Equal(isDeveloper, developer.Output.Contains("\nPaper Crownadded\n", StringComparison.Ordinal));
        CommonInventoryData.ReInit();
        stage.Run.WaitUntil(static () => CommonInventoryData.pIsReady);
        Assert.Equal(isDeveloper, CommonInventoryData.pInstance.FindItem(CROWN) is not null);
    }

    [Fact]
    public void Mission_commands_replace_and_reset_missions()
    {
        using var stage = new HubStage();
        var developer = new TypingDeveloper(stage.Run);
        // The test replaces the mission at index 1, so at least two must be active.
        stage.Run.WaitUntil(static () => RewardManager.pInstance!.pActiveMissions is { _ActiveMissions.Count: > 1 } && RedeemableAchievements.pIsReady);
        List<DailyMissionTask> missions = RewardManager.pInstance!.pActiveMissions!._ActiveMissions;
        // The codes are copied because the command changes the list in place.
        string?[] before = [.. missions.Select(static mission => mission._TaskCode)];
        DailyRewardsStatsImportData newMission = DataManager.GetRows(DataManager.pInstance.GetDailyRewardsData()).First(row => !before.Contains(row._TaskCode));
        // An unknown code and a slot that doesn't exist get the same answer; success is silent.
        Assert.Equal("Task not found", developer.Enter("DailyQuest Set nothing 1"));
        Assert.Equal("Task not found", developer.Enter($"DailyQuest Set {newMission._TaskCode} 99"));
        Assert.Equal("", developer.Enter($"DailyQuest Set {newMission._TaskCode} 1"));
        // Only index 1 may change: codes A, B, C become A, N, C. The stored missions are checked
        // as well, since the list in memory alone would be lost on restart.
        Assert.Equal([before[0], newMission._TaskCode, .. before[2..]], missions.Select(static mission => mission._TaskCode));
        Assert.Equal(newMission._TaskCode, MissionRows.Read("activedailymissions")!._ActiveMissions[1]._TaskCode);

        // Without an amount the counter goes up by 1. Note the different IDs: Set takes the task
        // ID, reset the info ID, and Count looks the achievement up by its group ID.
        developer.Enter($"AchCheat Set {newMission._AchievementTaskId}");
        Assert.Equal(1, Count(stage, newMission));
        developer.Enter($"AchCheat reset {newMission._AchievementInfoID}");
        Assert.Equal(0, Count(stage, newMission));
    }

    /// <summary>
    /// Lists each land as its index and its current level index, both counted from 0, such as "0
    /// 15, 1 2".
    /// </summary>
    private static string Progress =>
        string.Join(", ", PlayerProgress.GetPlayerProgress()!._LandsProgress.Select(static land => $"{land._LandIndex} {land._CurrentLevelIndex}"));

    private static (int Otters, int Cards) CountCards()
    {
        // A category without any items gives null, which counts as no cards.
        UserItemData[] cards = CommonInventoryData.pInstance.GetItems(Brindlemoor.Items.ItemCategory.CHARACTER_CATEGORYID) ?? [];
        return (cards.Count(static card => card.Item.ItemID == Otter), cards.Length);
    }

    /// <summary>Returns the player's progress in an achievement as the server counts it.</summary>
    private static int Count(HubStage stage, DailyRewardsStatsImportData row)
    {
        // Leaves a command entered just before time to reach the server. The handler is attached
        // ahead of the request, so that the reply can't be missed.
        stage.Run.Hand.Wait(1f);
        bool isFetched = false;
        RedeemableAchievements.OnGetAchievmentStatus += () => isFetched = true;
        RedeemableAchievements.GetAchievements();
        stage.Run.WaitUntil(() => isFetched);
        return RedeemableAchievements.FindAchievementInfo(row._AchievementTaskGroupId)!.pCounter;
    }
}
