namespace Veltrix.Consoles;

public partial class VlxConsole
{
    /// <summary>Base of every console command. Components in <c>PfConsole.template.xml</c> add the commands.</summary>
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

        /// <summary>Returns the line for the list of commands.</summary>
        public virtual string Help() => mDefaultHelp;

        /// <summary>
        /// Runs the command with the words that followed its name. If one is missing, the command may throw: the error is logged, and
        /// the typed line stays, so that it can be corrected.
        /// </summary>
        public virtual void Execute(List<string> args)
        {
        }

        /// <summary>Returns suggestions for the next word, or null.</summary>
        public virtual List<string>? GetPrompts(List<string> args) => null;

        public void WriteLine(string text) => pInstance!._UIConsole!.WriteLine(text);

        /// <summary>Returns the suggestions that begin with the typed text.</summary>
        public static List<string> GetFilteredPrompts(List<string> allPrompts, string filterArgument) =>
            allPrompts.FindAll(prompt => prompt.StartsWith(filterArgument, StringComparison.OrdinalIgnoreCase));

        /// <summary>Returns the suggestions for a command that takes a single word from a list.</summary>
        protected static List<string>? GetSingleWordPrompts(List<string> options, List<string> args) =>
            args.Count == 1 ? GetFilteredPrompts(options, args[0]) : null;
    }

    /// <summary>Lists all commands.</summary>
    public class ShowHelpCommand() : Command("Help")
    {
        public override string Help() => "Help";

        public override void Execute(List<string> args) => pInstance!._UIConsole!.ShowHelp();
    }
}
