namespace Veltrix.Consoles;

public partial class LogConsole
{
    /// <summary>Empties the log, starts a new one, or says what is recorded.</summary>
    private sealed class LogCommand() : VlxConsole.Command("Log")
    {
        private static readonly List<string> Options = ["clear", "new", "all", "lews"];

        public override List<string>? GetPrompts(List<string> args) => PromptsForOneWord(Options, args);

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
                    Show(log, "lews");
                    VlxDebug._Level = 1000;
                    WriteLine("Logging everything");
                    break;
                default:
                    Show(log, word);
                    break;
            }
        }

        private static void Show(LogConsole log, string kinds)
        {
            log._ShowLog = kinds.Contains('l', StringComparison.Ordinal);
            log._ShowWarning = kinds.Contains('w', StringComparison.Ordinal);
            log._ShowError = kinds.Contains('e', StringComparison.Ordinal);
            log._ShowStackTrace = kinds.Contains('s', StringComparison.Ordinal);
        }
    }
}
