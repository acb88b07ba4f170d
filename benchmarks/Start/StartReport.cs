using System.Diagnostics;
using System.Globalization;

namespace Benchmarks.Start;

/// <summary>Measures how long the game takes from the start of the process to the hub, and at which stages, on the first start and on later ones.</summary>
internal static class StartReport
{
    /// <summary>The command-line argument with which this program plays a single start.</summary>
    public const string OneStart = "one-start";

    private const int Runs = 7;

    public static void Write()
    {
        List<Dictionary<string, int>> first = [];
        List<Dictionary<string, int>> later = [];
        for (int i = 0; i < Runs; i++)
        {
            string userFolder = Directory.CreateTempSubdirectory("quillhaven-start-").FullName;
            first.Add(Measure(userFolder));
            later.Add(Measure(userFolder));
            Directory.Delete(userFolder, recursive: true);
        }
        Console.WriteLine("| milliseconds until | first start | later starts |");
        Console.WriteLine("| --- | ---: | ---: |");
        foreach (string stage in first[0].Keys)
        {
            Console.WriteLine($"| {stage} | {Median(first, stage)} | {Median(later, stage)} |");
        }
    }

    private static int Median(List<Dictionary<string, int>> runs, string stage) => runs.Select(run => run[stage]).Order().ElementAt(runs.Count / 2);

    private static Dictionary<string, int> Measure(string userFolder)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, [OneStart, userFolder]) { RedirectStandardOutput = true };
        // The same setting as in ./play.
        start.Environment["GLIBC_TUNABLES"] = "glibc.malloc.hugetlb=1";
        using Process process = Process.Start(start)!;
        Dictionary<string, int> times = [];
        while (process.StandardOutput.ReadLine() is { } line)
        {
            if (line.Split('=') is [string stage, string time])
            {
                times[stage] = int.Parse(time, CultureInfo.InvariantCulture);
            }
        }
        process.WaitForExit();
        return process.ExitCode == 0 ? times : throw new InvalidOperationException($"The game did not reach the hub; \"{OneStart} FOLDER\" shows why.");
    }
}
