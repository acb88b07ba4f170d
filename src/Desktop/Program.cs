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
                Console.WriteLine(StartOptions.Help);
                return 0;
            }
            return new GameHost(options).Run();
        }
        catch (DesktopException problem)
        {
            Console.Error.WriteLine(problem.Message);
            return 1;
        }
    }
}
