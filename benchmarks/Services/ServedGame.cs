using Backend;
using Brindlemoor;
using Veltrix.Product;
using Veltrix.Resources;
using Veltrix.Web;

namespace Benchmarks.Services;

/// <summary>A game without a window beside its own backend, which has learnt where everything is.</summary>
internal sealed class ServedGame : IDisposable
{
    private readonly GameProcess process;
    private readonly string userFolder = Directory.CreateTempSubdirectory("quillhaven-bench-").FullName;

    public ServedGame()
    {
        Backend = BackendHost.Start(new BackendOptions { ContentFolder = AllContent.Folder, UserFolder = userFolder, ContentTypes = AllContent.GameTypes });
        var options = new RuntimeOptions { BuiltInContent = AllContent.BuiltIn, UserFolder = userFolder, Seed = 1 };
        process = GameProcess.Begin(options, AllContent.GameTypes);
        Backend.Introduce();
        ProductConfig.Init();
        StepUntil(() => ProductConfig.pIsReady);
        WWWAsync.InitializeAssetVersionLists();
        bool hasManifests = false;
        ResourceManager.LoadManifests(_ => hasManifests = true);
        StepUntil(() => WWWAsync.pIsVersionDownloadComplete && hasManifests);
    }

    public BackendHost Backend { get; }

    /// <summary>Brings the game's managers, those that a benchmark needs beside them, and the design data.</summary>
    public void LoadManagers(params string[] others)
    {
        foreach (string manager in (string[])["PfDataManager", "PfManagers", .. others])
        {
            EngineObject.Instantiate(Runtime.Current.Assets.Load<SceneObject>(manager)!);
        }
        GameData.Init();
        StepUntil(static () => GameData.pIsReady);
    }

    public void Frame() => process.Game.Step(1f / 60f);

    /// <summary>Steps frames, waiting for requests in between, until something has happened.</summary>
    public void StepUntil(Func<bool> happened)
    {
        for (int frames = 0; !happened(); frames++)
        {
            if (frames > 10_000)
            {
                throw new TimeoutException("The backend did not answer. " + string.Join("\n", process.Log.Select(entry => entry.Text).TakeLast(5)));
            }
            process.Game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10));
            Frame();
        }
    }

    public void Dispose()
    {
        process.Dispose();
        Backend.Dispose();
        Directory.Delete(userFolder, recursive: true);
    }
}
