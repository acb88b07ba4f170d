namespace Veltrix.Consoles;

public partial class VlxConsole
{
    /// <summary>Base of every console command.</summary>
    public class Command
    {
        protected string mDefaultHelp;

        public Command(string commandName)
        {
            pName = commandName.Replace(" ", "", StringComparison.Ordinal);
            mDefaultHelp = pName + " ";
            if (pName != commandName)
            {
                VlxDebug.LogError("Command names must not have spaces in them. The command name is now " + pName);
            }
        }

        public string pName { get; set; }

        /// <summary>The line that the list of commands shows.</summary>
        public virtual string Help() => mDefaultHelp;

        /// <summary>Runs the command with the words that followed its name.</summary>
        public virtual void Execute(List<string> args)
        {
        }

        /// <summary>What could be typed next; none for no prompts.</summary>
        public virtual List<string>? GetPrompts(List<string> args) => null;

        public void WriteLine(string text) => pInstance!._UIConsole!.WriteLine(text);

        /// <summary>Fills a list with the prompts that begin with what was typed.</summary>
        public static List<string> GetFilteredPrompts(List<string> allPrompts, string filterArgument) =>
            allPrompts.FindAll(prompt => prompt.StartsWith(filterArgument, StringComparison.OrdinalIgnoreCase));

        /// <summary>The prompts of a command that takes one word out of a list.</summary>
        protected static List<string>? PromptsForOneWord(List<string> options, List<string> args) =>
            args.Count == 1 ? GetFilteredPrompts(options, args[0]) : null;
    }

    /// <summary>Lists all commands.</summary>
    public class ShowHelpCommand() : Command("Help")
    {
        public override string Help() => "Help";

        public override void Execute(List<string> args) => pInstance!._UIConsole!.ShowHelp();
    }
}
