using System.Globalization;

namespace Brindlemoor.Consoles;

/// <summary>Brings the commands that move the times for which the player waits.</summary>
public class TimerConsole : Component
{
    private const string HELP = "Timer <TimerType> <value>";
    private const int MINUTE = 60;

    protected override void OnStarted()
    {
        VlxConsole.AddCommand(new TimerCommand());
        VlxConsole.AddCommand(new CrossOverCommand());
    }

    private sealed class TimerCommand() : VlxConsole.Command("Timer")
    {
        public override string Help() => HELP;

        /// <summary>Minutes above 0 make the player wait longer, those below 0 shorter.</summary>
        public override void Execute(List<string> args)
        {
            int minutes = args.Count > 1 ? StringUtil.Parse(args[1], 0) : 0;
            if (minutes == 0)
            {
                return;
            }
            RewardManager? rewards = RewardManager.pInstance;
            switch (args[0].ToUpperInvariant())
            {
                case "SUMMONS":
                    MoveSummons(Finder.OfType<UiCharacterSummon>(), minutes);
                    break;
                case "DAILYLOOT":
                    MoveChest(
                        rewards,
                        minutes,
                        () => rewards!.UpdateCoolDownTime(minutes),
                        () => DataManager.pInstance._DailyRewardLootBoxDetails.ForEach(step => step._RewarUnlockTimer = MINUTE * minutes));
                    break;
                case "DAILYLOOTPARENT":
                    MoveChest(
                        rewards,
                        minutes,
                        () => rewards!.UpdateDailRefreshTime(minutes),
                        () => DataManager.pInstance._DailyRewardLootBoxRefreshTime = MINUTE * minutes);
                    break;
                case "DAILYTASKREFRESHTIME":
                    MoveMissions(rewards, minutes, () => GameData.pInstance!.DailyAchievementTaskRefreshTime = MINUTE * minutes);
                    break;
                case "NOTIF":
                    AppNotifier.EnableCheatForAllNotifications(uint.Parse(args[1], NumberStyles.None, CultureInfo.InvariantCulture) != 0);
                    break;
                case "DAILYTASKADDTIME":
                    MoveMissions(rewards, minutes, () => rewards!.UpdateDailyTaskTimer(MINUTE * minutes));
                    break;
            }
        }

        private void MoveSummons(UiCharacterSummon? screen, int minutes)
        {
            if (screen == null)
            {
                WriteLine("Go To Summon-screen and try");
            }
            else if (screen.IsTimerRunning)
            {
                screen.DeductTimeFromTimer(-MINUTE * minutes);
                WriteChange(minutes);
            }
            else if (minutes > 0)
            {
                screen._AdIntervalInSeconds = MINUTE * minutes;
                WriteNewTime(minutes);
            }
        }

        /// <summary>Moves the wait that has begun, or else sets the length of the next ones.</summary>
        private void MoveChest(RewardManager? rewards, int minutes, Action move, Action set)
        {
            if (rewards == null)
            {
                WriteLine("Go To Daily Lootbox screen and try");
            }
            else if (rewards.pIsOnCooldown)
            {
                move();
                WriteChange(minutes);
            }
            else if (minutes > 0)
            {
                set();
                WriteNewTime(minutes);
            }
        }

        private void MoveMissions(RewardManager? rewards, int minutes, Action move)
        {
            if (rewards == null)
            {
                WriteLine("Go To Daily task screen and try");
                return;
            }
            move();
            WriteChange(minutes);
        }

        private void WriteNewTime(int minutes) => WriteLine($"Timer now has been set for {minutes} minutes");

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
                case "SWAP" when args.Count > 2:
                    challenges.SwapTaskAt(int.Parse(args[1], System.Globalization.CultureInfo.InvariantCulture), args[2]);
                    break;
                case "STARTTIME" when args.Count > 2:
                    Restart(challenges, args[1] + " " + args[2]);
                    break;
            }
        }

        private void Restart(CrossOverEventManager challenges, string start)
        {
            if (!StringUtil.TryParse(start, out DateTime _))
            {
                WriteLine("ERROR: No date and time: " + start);
                return;
            }
            challenges._EventStartDate = start;
            challenges.UpdateStartTime();
            challenges.pActiveMissions = null;
            GamePairData.pPairData?.RemoveByKey(CrossOverEventManager.ACTIVE_EASTER_MISSION_KEY);
            challenges.GetEasterMissions();
        }
    }
}
