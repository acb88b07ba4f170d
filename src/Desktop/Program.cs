using System.Globalization;
using Veltrix.Util;

namespace Desktop;

internal static class Program
{
    private static int Main(string[] args)
    {
        // The texts are English on every computer, so dates and numbers in them are, too. The fonts lack the letters of some languages.
        CultureInfo.DefaultThreadCurrentCulture = Utilities.pEnglish;
        try
        {
            StartOptions options = StartOptions.Read(args);
            if (options.WantsHelp)
            {
                Terminal.PrintResult(StartOptions.Help);
                return 0;
            }
            return Play(options);
        }
        catch (DesktopException problem)
        {
            Terminal.PrintFatalError(problem.Message);
            return 1;
        }
    }

    private static int Play(StartOptions options)
    {
        try
        {
            return new GameHost(options).Run();
        }
        catch (StartProblemException problem)
        {
            Terminal.PrintError($"{problem.Message}\n{problem.Solution}");
            StartProblemScreen.Show(problem, options);
            return 1;
        }
    }
}
