namespace Desktop;

internal static class Program
{
    private static int Main(string[] args)
    {
        try
        {
            StartOptions options = StartOptions.Read(args);
            if (options.WantsHelp)
            {
                Terminal.Print(StartOptions.Help);
                return 0;
            }
            return Play(options);
        }
        catch (DesktopException problem)
        {
            Terminal.PrintError(problem.Message);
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
