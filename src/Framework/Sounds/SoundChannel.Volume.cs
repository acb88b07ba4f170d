/*
 * Computes the listener's volume from the global volume and an optional reduction tied to one
 * channel. The setters recompute it through SyncListenerWithGlobalVolume, and ResetChannel reports
 * through OnUseChanged when a channel is taken or freed.
 */
namespace Veltrix.Sounds;

public partial class SoundChannel
{
    private static float mGlobalVolume = 1f;
    private static string mGlobalReductionPool = "";
    private static string mGlobalReductionChannel = "";
    private static float mGlobalVolumeReduction;

    /// <summary>Volume of all sounds, without the reduction set by <see cref="SetGlobalVolumeReduction"/>.</summary>
    public static float pGlobalVolume
    {
        get => mGlobalVolume;
        set
        {
            mGlobalVolume = value;
            SyncListenerWithGlobalVolume();
        }
    }

    /// <summary>Lowers the volume of all sounds by a fraction while the given channel is in use, such as a narrator's.</summary>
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
        // Looks up the channel's present state, because it may already be in use when the
        // reduction or the volume is set.
        SoundChannel? channel = mGlobalReductionChannel.Length == 0 ? null : FindChannel(mGlobalReductionPool, mGlobalReductionChannel);
        SetListenerVolume(channel != null && channel.pInUse);
    }

    private static void OnUseChanged(SoundChannel channel, bool isAcquired)
    {
        // Pools are compared after lookup, not by name, so an empty reduction pool matches a
        // channel in the default pool.
        if (mGlobalReductionChannel.Length > 0 && channel.pName == mGlobalReductionChannel && FindPool(channel._Pool) == FindPool(mGlobalReductionPool))
        {
            SetListenerVolume(isAcquired);
        }
    }

    /// <summary>
    /// With a global volume of 0.8 and a reduction of 0.25, the result is 0.8 * 0.75 = 0.6.
    /// </summary>
    private static void SetListenerVolume(bool isReduced) =>
        Runtime.Current.Audio.Volume = isReduced ? mGlobalVolume * (1f - mGlobalVolumeReduction) : mGlobalVolume;
}
