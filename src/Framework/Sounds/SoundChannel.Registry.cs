namespace Veltrix.Sounds;

public partial class SoundChannel
{
    private const string DEFAULT_POOL_NAME = "DEFAULT_POOL";
    private const uint LOG_MASK = 4;

    private static SceneObject? mChannelUnderConstruction;
    private static Pool? mDefaultPool;

    public static List<Pool> pChannelPools { get; private set; } = [];

    /// <summary>Name of the pool that is used when none is given.</summary>
    public static string? pDefaultPool
    {
        get => mDefaultPool?.pName;
        set => mDefaultPool = FindPool(value ?? "");
    }

    public static bool Initialize()
    {
        if (mDefaultPool is null)
        {
            mDefaultPool = new Pool(DEFAULT_POOL_NAME);
            pChannelPools.Add(mDefaultPool);
            VlxDebug.Log("SnSoundInitialize - Sound system initialized.", LOG_MASK);
            SyncListenerWithGlobalVolume();
        }
        return true;
    }

    /// <summary>Adds a channel to the pool that it names; the pool is created if necessary.</summary>
    public static bool AddChannel(SoundChannel channel)
    {
        Initialize();
        Pool? pool = FindPool(channel._Pool);
        if (pool is null)
        {
            pool = new Pool(channel._Pool);
            pChannelPools.Add(pool);
        }
        channel._Pool = pool.pName;
        if (!pool.pChannels.Contains(channel))
        {
            pool.pChannels.Add(channel);
        }
        if (IsTurnedOff(pool))
        {
            MutePool(pool.pName, true);
        }
        VlxDebug.LogFastM(LOG_MASK, "Channel added - channel: ", channel.pName, ", pool: ", channel._Pool);
        return true;
    }

    /// <summary>Creates a channel on a new object and adds it to its pool.</summary>
    public static SoundChannel AddChannel(SoundSettings settings)
    {
        var owner = new SceneObject(settings._Channel);
        mChannelUnderConstruction = owner;
        SoundChannel channel = owner.Add<SoundChannel>();
        mChannelUnderConstruction = null;
        channel._Pool = settings._Pool;
        channel.ApplySettings(settings);
        AddChannel(channel);
        return channel;
    }

    public static void AddChannels(List<SoundSettings> settings) => settings.ForEach(entry => AddChannel(entry));

    public static Pool? FindPool(string name) => name.Length == 0 ? mDefaultPool : pChannelPools.Find(pool => pool.pName == name);

    public static SoundChannel? FindChannel(string poolName, string channelName) => FindPool(poolName)?.FindChannel(channelName);

    public static SoundChannel? FindChannel(string channelName) => FindChannel("", channelName);

    /// <summary>Whether two clips are the same sound: their names without extension are equal.</summary>
    public static bool ClipCompare(AudioClip? inClipA, AudioClip? inClipB) =>
        inClipA == null || inClipB == null
            ? inClipA == null && inClipB == null
            : Utilities.RemoveFileExtension(inClipA.Name) == Utilities.RemoveFileExtension(inClipB.Name);

    /// <summary>Acquires a channel of a pool, or returns null if all are in use and none may be taken over.</summary>
    public static SoundChannel? AcquireChannel(string poolName = "", int priority = 0, bool force = false) =>
        FindPool(poolName)?.AcquireChannel(priority, force);

    /// <summary>Acquires the named channel. If it is in use, returns null unless <paramref name="force"/> is set and its priority is lower.</summary>
    public static SoundChannel? AcquireChannel(string poolName, string channelName, int priority, bool force)
    {
        if (channelName.Length == 0)
        {
            return AcquireChannel(poolName, priority, force);
        }
        SoundChannel? channel = FindChannel(poolName, channelName);
        if (channel == null || (channel.pInUse && !(force && channel.pPriority < priority)))
        {
            return null;
        }
        channel.Acquire();
        return channel;
    }
}
