/*
 * Passes a table code and a slot index to the reward manager, which puts that mission in the slot
 * and saves.
 */
namespace Brindlemoor.Events;

/// <summary>Adds the console command that gives the player a certain mission.</summary>
public class DailyQuestConsole : Component
{
    protected override void OnStarted() => VlxConsole.AddCommand(new DailyQuestCheat());

    private sealed class DailyQuestCheat() : VlxConsole.Command("DailyQuest")
    {
        public override void Execute(List<string> args)
        {
            if (args is not [var action, ..] || !action.Equals("Set", StringComparison.OrdinalIgnoreCase))
            {
                return;
            }
            string code = args.Count > 1 ? args[1] : "";
            // Counts from zero: "Set", a code and "2" replace the third mission; without a number,
            // the first.
            int index = args.Count > 2 ? StringUtil.Parse(args[2], 0) : 0;
            if (RewardManager.pInstance == null)
            {
                WriteLine("Reward Manager not ready");
            }
            else if (!RewardManager.pInstance.SetMissionAt(index, code))
            {
                // Also reached while the missions aren't loaded, or if the index is out of range.
                WriteLine("Task not found");
            }
        }
    }
}
