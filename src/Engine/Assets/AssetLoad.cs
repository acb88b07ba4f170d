using System.Threading;
using System.Threading.Tasks;

namespace Engine;

/// <summary>An asset that is being loaded beside the frames.</summary>
public sealed class AssetLoad : AsyncOperation
{
    private readonly Func<EngineObject?> make;
    private readonly Task reading;
    private int prepared;
    private int known = 1;
    private bool isDone;

    private AssetLoad(Func<EngineObject?> make, Action<AssetLoad> read)
    {
        this.make = make;
        reading = Task.Run(() => read(this));
    }

    public override bool IsDone => isDone;

    public override float Progress => isDone ? 1f : Math.Min(0.99f, Volatile.Read(ref prepared) / (float)Volatile.Read(ref known));

    /// <summary>The asset once the load is done; none when there is none.</summary>
    public EngineObject? Asset { get; private set; }

    internal bool IsRead => reading.IsCompleted;

    internal static AssetLoad Start(Func<EngineObject?> make, Action<AssetLoad> read)
    {
        var load = new AssetLoad(make, read);
        Runtime.Current.PendingWork.Track(load.reading);
        return load;
    }

    /// <summary>Counts a file that is to be read, and one that was.</summary>
    internal void Expect() => Interlocked.Increment(ref known);

    internal void Report() => Interlocked.Increment(ref prepared);

    /// <summary>Makes the asset out of what was read. A failure in reading ahead comes up again here, with its file and line.</summary>
    internal void Finish()
    {
        try
        {
            Asset = make();
        }
        catch (Exception failure)
        {
            // What is bearable was logged where it was found.
            if (failure is not ContentException { IsBearable: true })
            {
                EngineLog.Exception(failure);
            }
        }
        isDone = true;
    }
}
