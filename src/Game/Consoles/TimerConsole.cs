/*
 * Registers two console commands, one that shifts or sets waiting times and one that controls the
 * crossover event. The timer command reads minutes, picks a timer by name and leaves the change to
 * a helper that first checks that the needed screen or manager exists. A running timer is shifted
 * by the minutes; where none is running, positive minutes become the length of the next one. The
 * crossover command calls its event manager directly, apart from a restart, which has several
 * steps in a fixed order.
 */
using System.Globalization;

namespace Brindlemoor.Consoles;

/// <summary>Adds the console commands that change waiting times, such as those for summons and daily chests.</summary>
public class TimerConsole : Component
{
    /// <summary>
    /// Shared by both commands, so an edit changes the help of each.
    /// </summary>
    private const string HELP = "Timer <TimerType> <value>";
    private const int SECONDS_PER_MINUTE = 60;

    protected override void OnStarted()
    {
        VlxConsole.AddCommand(new TimerCommand());
        VlxConsole.AddCommand(new CrossOverCommand());
    }

    private sealed class TimerCommand() : VlxConsole.Command("Timer")
    {
        public override string Help() => HELP;

        /// <summary>Positive minutes make the player wait longer, negative ones shorter.</summary>
        public override void Execute(List<string> args)
        {
            // Missing, unreadable and zero values all end here, so the cases below can rely on
            // args[1] being present and on minutes not being 0.
            int minutes = args.Count > 1 ? StringUtil.Parse(args[1], 0) : 0;
            if (minutes == 0)
            {
                return;
            }
            RewardManager? rewards = RewardManager.pInstance;
            switch (args[0].ToUpperInvariant())
            {
                case "SUMMONS":
                    ChangeSummonTimer(Finder.OfType<UiCharacterSummon>(), minutes);
                    break;
                case "DAILYLOOT":
                    // At most one of the two actions runs. They may use rewards without a check
                    // because ChangeChestTimer calls neither when it is null. The first takes
                    // minutes, while the second stores seconds: 3 minutes become 180.
                    ChangeChestTimer(
                        rewards,
                        minutes,
                        () => rewards!.UpdateCoolDownTime(minutes),
                        () => DataManager.pInstance._DailyRewardLootBoxDetails.ForEach(step => step._RewarUnlockTimer = SECONDS_PER_MINUTE * minutes));
                    break;
                case "DAILYLOOTPARENT":
                    ChangeChestTimer(
                        rewards,
                        minutes,
                        () => rewards!.UpdateDailRefreshTime(minutes),
                        () => DataManager.pInstance._DailyRewardLootBoxRefreshTime = SECONDS_PER_MINUTE * minutes);
                    break;
                case "DAILYTASKREFRESHTIME":
                    ChangeMissionTimers(rewards, minutes, () => GameData.pInstance!.DailyAchievementTaskRefreshTime = SECONDS_PER_MINUTE * minutes);
                    break;
                case "NOTIF":
                    AppNotifier.EnableCheatForAllNotifications(uint.Parse(args[1], NumberStyles.None, CultureInfo.InvariantCulture) != 0);
                    break;
                case "DAILYTASKADDTIME":
                    // This timer is changed in seconds, so 10 minutes are passed on as 600 and -10
                    // as -600.
                    ChangeMissionTimers(rewards, minutes, () => rewards!.UpdateDailyTaskTimer(SECONDS_PER_MINUTE * minutes));
                    break;
            }
        }

        private void ChangeSummonTimer(UiCharacterSummon? screen, int minutes)
        {
            if (screen == null)
            {
                WriteLine("Go To Summon-screen and try");
            }
            else if (screen.IsTimerRunning)
            {
                // The method deducts seconds, so the sign is turned around: 5 minutes become -300,
                // which lengthens the wait, and -5 become 300, which shortens it.
                screen.DeductTimeFromTimer(-SECONDS_PER_MINUTE * minutes);
                WriteChange(minutes);
            }
            else if (minutes > 0)
            {
                screen._AdIntervalInSeconds = SECONDS_PER_MINUTE * minutes;
                WriteNewTime(minutes);
            }
        }

        /// <summary>Changes the current waiting time, or the length of future ones if none is running.</summary>
        private void ChangeChestTimer(RewardManager? rewards, int minutes, Action changeTimer, Action setLength)
        {
            if (rewards == null)
            {
                WriteLine("Go To Daily Lootbox screen and try");
            }
            else if (rewards.pIsOnCooldown)
            {
                changeTimer();
                WriteChange(minutes);
            }
            else if (minutes > 0)
            {
                setLength();
                WriteNewTime(minutes);
            }
        }

        /// <summary>
        /// Has no branch for an idle timer, unlike the chest version: the change is applied
        /// whenever the reward manager exists.
        /// </summary>
        private void ChangeMissionTimers(RewardManager? rewards, int minutes, Action changeTimer)
        {
            if (rewards == null)
            {
                WriteLine("Go To Daily task screen and try");
                return;
            }
            changeTimer();
            WriteChange(minutes);
        }

        private void WriteNewTime(int minutes) => WriteLine($"Timer now has been set for {minutes} minutes");

        /// <summary>
        /// Widening to long before the negation keeps the smallest int from overflowing:
        /// -2147483648 is printed as 2147483648.
        /// </summary>
        private void WriteChange(int minutes) => WriteLine(minutes > 0 ? $"{minutes} minutes added in timer" : $"{-(long)minutes} minutes deducted from timer");
    }

    private sealed class CrossOverCommand() : VlxConsole.Command("CrossOver")
    {
        public override string Help() => HELP;

        public override void Execute(List<string> args)
        {
            CrossOverEventManager? challenges = CrossOverEventManager.pInstance;
            if (args is [] || challenges == null)
            {
                return;
            }
            switch (args[0].ToUpperInvariant())
            {
                case "UPDATETIME":
                    challenges.GetEasterMissions();
                    break;
                case "RESETTIME":
                    challenges.ResetCooldownTimer();
                    break;
                // The guard covers both the position in args[1] and the task in args[2].
                case "SWAP" when args.Count > 2:
                    challenges.SwapTaskAt(int.Parse(args[1], System.Globalization.CultureInfo.InvariantCulture), args[2]);
                    break;
                case "STARTTIME" when args.Count > 2:
                    // The start holds a space between date and time, so it arrives as two
                    // arguments and is joined again here.
                    Restart(challenges, args[1] + " " + args[2]);
                    break;
            }
        }

        private void Restart(CrossOverEventManager challenges, string start)
        {
            // Only tests the text; the event keeps the start as the string that was typed. Bad
            // input ends here, before anything is changed.
            if (!StringUtil.TryParse(start, out DateTime _))
            {
                WriteLine("ERROR: No date and time: " + start);
                return;
            }
            // The new date must be in place before UpdateStartTime, which gets no argument.
            challenges._EventStartDate = start;
            challenges.UpdateStartTime();
            // The old missions are dropped both in memory and in the saved pair data before new
            // ones are requested; if either stayed, the old set could be picked up again.
            challenges.pActiveMissions = null;
            GamePairData.pPairData?.RemoveByKey(CrossOverEventManager.ACTIVE_EASTER_MISSION_KEY);
            challenges.GetEasterMissions();
        }
    }
}
