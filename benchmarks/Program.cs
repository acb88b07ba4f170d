using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Running;
using BenchmarkDotNet.Toolchains.InProcess.Emit;
using Benchmarks.Battles;
using Benchmarks.Items;
using Benchmarks.Start;
using Perfolizer.Horology;

namespace Benchmarks;

internal static class Program
{
    private static int Main(string[] args)
    {
        switch (args)
        {
            case ["start", ..]:
                StartReport.Write();
                return 0;
            case ["battles", "tune"]:
                EnemyTuning.Write();
                return 0;
            case ["battles", "words"]:
                WordReport.Write();
                return 0;
            case ["battles", "titans"]:
                TitanReport.Write();
                return 0;
            case ["battles", "runes"]:
                RuneReport.Write();
                return 0;
            case ["battles", ..]:
                BattleReport.Write();
                return 0;
            case ["summons", ..]:
                return SummonReport.Write() ? 0 : 1;
            case [StartReport.OneStart, string userFolder]:
                new TimedStart(userFolder).Play();
                return 0;
            default:
                BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args, Configuration());
                return 0;
        }
    }

    /// <summary>Short runs within this process, so that the games find the content next to the sources and nothing is built again.</summary>
    private static IConfig Configuration() => DefaultConfig.Instance.AddJob(Job.Default
        .WithToolchain(InProcessEmitToolchain.Instance)
        .WithWarmupCount(4)
        .WithIterationCount(12)
        .WithIterationTime(TimeInterval.FromMilliseconds(200))
        .AsDefault());
}
