using System.IO;
using System.Runtime.CompilerServices;
using Backend;
using Veltrix.Product;

namespace Play.Tests;

/// <summary>The whole game without a window, beside its own backend, with the content that ships.</summary>
internal sealed class GameRun : IDisposable
{
    private static readonly string Content = Path.GetFullPath(Path.Combine(ThisFile(), "../../../content"));

    private readonly string userFolder = Directory.CreateTempSubdirectory("quillhaven-play-").FullName;

    public GameRun()
    {
        Backend = BackendHost.Start(new BackendOptions { ContentFolder = Content, Log = message => BackendLog.Add(message) });
        Game = new Runtime(new RuntimeOptions { BuiltInContent = Path.Combine(Content, "builtin"), UserFolder = userFolder, Seed = 1 });
        Game.Assets.Types.Add(typeof(ProductConfig).Assembly);
        Backend.Introduce();
    }

    public Runtime Game { get; }

    public BackendHost Backend { get; }

    public List<string> BackendLog { get; } = [];

    /// <summary>Plays frames until something has happened.</summary>
    public void PlayUntil(Func<bool> happened, string what, float seconds = 60f)
    {
        for (float played = 0f; played < seconds && !happened(); played += 0.05f)
        {
            Game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10));
            Game.Step(0.05f);
        }
        Assert.True(happened(), $"Not after {seconds} seconds: {what}. {string.Join("; ", BackendLog)}");
    }

    public void Dispose()
    {
        Game.Dispose();
        Backend.Dispose();
        Directory.Delete(userFolder, recursive: true);
    }

    /// <summary>The program may lie anywhere; its sources lie beside the content.</summary>
    private static string ThisFile([CallerFilePath] string path = "") => path;
}
