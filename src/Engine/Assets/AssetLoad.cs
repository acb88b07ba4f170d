using System.Threading;
using System.Threading.Tasks;

namespace Engine;

/// <summary>An asset that is being loaded in the background.</summary>
public sealed class AssetLoad : AsyncOperation
{
    private readonly Func<EngineObject?> make;
    private readonly Task reading;
    private int finishedSteps;
    private int expectedSteps = 1;
    private bool isDone;

    private AssetLoad(Func<EngineObject?> make, Action<AssetLoad> read)
    {
        this.make = make;
        reading = Task.Run(() => read(this));
    }

    public override bool IsDone => isDone;

    public override float Progress => isDone ? 1f : Math.Min(0.99f, Volatile.Read(ref finishedSteps) / (float)Volatile.Read(ref expectedSteps));

    /// <summary>The asset, once it is loaded; null if there is none.</summary>
    public EngineObject? Asset { get; private set; }

    internal bool IsRead => reading.IsCompleted;

    internal static AssetLoad Start(Func<EngineObject?> make, Action<AssetLoad> read)
    {
        var load = new AssetLoad(make, read);
        Runtime.Current.PendingWork.Track(load.reading);
        return load;
    }

    /// <summary>Adds one to the number of files to read, from which the progress is calculated.</summary>
    internal void AddExpectedFile() => Interlocked.Increment(ref expectedSteps);

    internal void ReportStep() => Interlocked.Increment(ref finishedSteps);

    /// <summary>
    /// Creates the asset from the files that were read. If reading has failed, the same error occurs here and is logged, with its
    /// file and line.
    /// </summary>
    internal void Finish()
    {
        try
        {
            Asset = make();
        }
        catch (Exception failure)
        {
            // Faults that can be ignored were logged where they were found.
            if (failure is not ContentException { IsIgnorable: true })
            {
                EngineLog.Exception(failure);
            }
        }
        isDone = true;
    }
}
