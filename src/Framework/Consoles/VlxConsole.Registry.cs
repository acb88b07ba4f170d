namespace Veltrix.Consoles;

public partial class VlxConsole
{
    private const string HELP_COMMAND = "?";

    /// <summary>All commands, in the order of their registration.</summary>
    public static List<Command> pCommandList { get; private set; } = [];

    /// <summary>Whether typed lines are run; until then they are treated as the password.</summary>
    public static bool pUnlocked { get; set; }

    public static void AddCommand(Command command) => Utilities.Add(pCommandList, command, allowDuplicate: false);

    public static void RemoveCommand(Command command) => pCommandList.Remove(command);

    /// <summary>Runs a typed line. Returns false if there is no such command.</summary>
    public static bool Execute(string commandText)
    {
        List<string> words = [.. commandText.Trim().Split(' ')];
        if (words[0] == HELP_COMMAND)
        {
            pInstance!._UIConsole!.ShowHelp();
            return true;
        }
        Command? command = FindCommand(words[0]);
        command?.Execute(GetArguments(words));
        return command is not null;
    }

    /// <summary>Returns suggestions for a partly typed line.</summary>
    public static List<string>? GetPrompts(string commandInput)
    {
        List<string> words = [.. commandInput.Split(' ')];
        return words.Count == 1
            ? Command.GetFilteredPrompts(pCommandList.ConvertAll(command => command.pName), words[0])
            : FindCommand(words[0])?.GetPrompts(GetArguments(words));
    }

    public static List<string> GetArguments(List<string> commandKeys) => commandKeys[1..];

    private static Command? FindCommand(string name) =>
        name.Length == 0 ? null : pCommandList.Find(command => string.Equals(command.pName, name, StringComparison.OrdinalIgnoreCase));
}
