/*
 * Registers a console command that changes the offset of ServerTime, which other code also reads,
 * and then prints the resulting time.
 */
namespace Veltrix.Consoles;

/// <summary>Adds the console command that shows and shifts the server time.</summary>
public class ServerTimeConsole : Component
{
    protected override void OnStarted() => VlxConsole.AddCommand(new ServerTimeConsoleCommand());

    private sealed class ServerTimeConsoleCommand() : VlxConsole.Command("Servertime")
    {
        public override string Help() => "Servertime <show | reset | add <YY:MM:DD:hh:mm:ss>>";

        public override void Execute(List<string> args)
        {
            switch (args)
            {
                // Changes nothing and goes on to the output below, which all three subcommands
                // share.
                case ["show", ..]:
                    break;
                case ["reset", ..]:
                    ServerTime.ResetOffsetTime();
                    break;
                case ["add", string duration, ..]:
                    ServerTime.AddOffsetTime(duration);
                    break;
                // Unknown words, and "add" without a duration, end here without output.
                default:
                    return;
            }
            WriteLine("Current Time : " + ServerTime.pCurrentTime.ToString("G", Utilities.pEnglish));
        }
    }
}
