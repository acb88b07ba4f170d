namespace Veltrix.Sounds;

public partial class SoundChannel
{
    private static float mGlobalVolume = 1f;
    private static string mGlobalReductionPool = "";
    private static string mGlobalReductionChannel = "";
    private static float mGlobalVolumeReduction;

    /// <summary>The volume over all channels, before the voice of a narrator lowers it.</summary>
    public static float pGlobalVolume
    {
        get => mGlobalVolume;
        set
        {
            mGlobalVolume = value;
            SyncListenerWithGlobalVolume();
        }
    }

    /// <summary>Lowers everything by a fraction while one channel is in use.</summary>
    public static void SetGlobalVolumeReduction(string pool, string channel, float reduction)
    {
        mGlobalReductionPool = pool;
        mGlobalReductionChannel = channel;
        mGlobalVolumeReduction = reduction;
        SyncListenerWithGlobalVolume();
    }

    public static void ClearGlobalVolumeReduction() => SetGlobalVolumeReduction("", "", 0f);

    public static void SyncListenerWithGlobalVolume()
    {
        SoundChannel? channel = mGlobalReductionChannel.Length == 0 ? null : FindChannel(mGlobalReductionPool, mGlobalReductionChannel);
        SetListenerVolume(channel != null && channel.pInUse);
    }

    private static void OnUseChanged(SoundChannel channel, bool isAcquired)
    {
        if (mGlobalReductionChannel.Length > 0 && channel.pName == mGlobalReductionChannel && FindPool(channel._Pool) == FindPool(mGlobalReductionPool))
        {
            SetListenerVolume(isAcquired);
        }
    }

    private static void SetListenerVolume(bool isReduced) =>
        Runtime.Current.Audio.Volume = isReduced ? mGlobalVolume * (1f - mGlobalVolumeReduction) : mGlobalVolume;
}
