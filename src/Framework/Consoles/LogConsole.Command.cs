/*
 * Controls the running LogConsole from the console. The command looks up the PfLogConsole object
 * at each call, then either calls the log's own methods or changes its _Show flags, which OnEntry
 * reads for each entry. Being nested in LogConsole, it can also reach private members.
 */
namespace Veltrix.Consoles;

public partial class LogConsole
{
    /// <summary>Clears the log, starts a new file, or sets which entries are written.</summary>
    private sealed class LogCommand() : VlxConsole.Command("Log")
    {
        private static readonly List<string> Options = ["clear", "new", "all", "lews"];

        public override List<string>? GetPrompts(List<string> args) => GetSingleWordPrompts(Options, args);

        public override void Execute(List<string> args)
        {
            SceneObject? owner = Finder.ByName("PfLogConsole");
            if (args.Count != 1)
            {
                WriteLine("Invalid arguments");
            }
            else if (owner == null)
            {
                WriteLine("PfLogConsole object not found.");
            }
            else if (owner.TryGet(out LogConsole? log))
            {
                // Lower case is needed because the words and filter letters are compared exactly.
                Execute(log, args[0].ToLowerInvariant());
            }
        }

        private void Execute(LogConsole log, string word)
        {
            switch (word)
            {
                case "clear":
                    WriteLine(log.ClearLog() ? "Log file cleared." : "Failed to clear the log file.");
                    break;
                case "new":
                    WriteLine("Created new Log file : " + log.CreateLogFile());
                    break;
                case "all":
                    // The filter has all four letters, so all four flags are turned on.
                    Show(log, "lews");
                    VlxDebug._Level = 1000;
                    WriteLine("Logging everything");
                    break;
                default:
                    Show(log, word);
                    break;
            }
        }

        private static void Show(LogConsole log, string filter)
        {
            // Each call sets all four flags, and a missing letter turns its flag off: "we" writes
            // warnings and errors, without infos or stack traces.
            log._ShowLog = filter.Contains('l', StringComparison.Ordinal);
            log._ShowWarning = filter.Contains('w', StringComparison.Ordinal);
            log._ShowError = filter.Contains('e', StringComparison.Ordinal);
            log._ShowStackTrace = filter.Contains('s', StringComparison.Ordinal);
        }
    }
}
