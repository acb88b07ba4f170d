/*
 * Applies one operation to the channels of a named pool, or to those of every pool through ForAll.
 * FindPool resolves the name: an empty one means the default pool, and for an unknown one it
 * returns null, so the call does nothing. Playing and releasing skip channels that aren't in use,
 * while unmuting respects the player's switches.
 */
namespace Veltrix.Sounds;

public partial class SoundChannel
{
    public static void SetVolumeForPool(float volume, string poolName) => FindPool(poolName)?.ForEach(channel => channel.pVolume = volume);

    public static void SetVolumeForAll(float volume) => ForAll(channel => channel.pVolume = volume);

    public static void SetPosition(string poolName, Vector3 position) => FindPool(poolName)?.ForEach(channel => channel.Transform.Position = position);

    public static void PlayPool(string poolName) => FindPool(poolName)?.ForEach(PlayIfInUse);

    public static void PlayAll() => ForAll(PlayIfInUse);

    public static void PausePool(string poolName) => FindPool(poolName)?.ForEach(channel => channel.Pause());

    public static void PauseAll() => ForAll(channel => channel.Pause());

    public static void StopPool(string poolName) => FindPool(poolName)?.ForEach(channel => channel.Stop());

    public static void StopAll() => ForAll(channel => channel.Stop());

    /// <summary>Mutes or unmutes a pool. A pool that the player has turned off stays muted.</summary>
    public static void MutePool(string poolName, bool mute)
    {
        // Muting is let through in every case, unmuting only if IsTurnedOff is false. WriteSwitch
        // stores the new choice before it calls TurnOffPools, so turning music back on passes this
        // check.
        if (FindPool(poolName) is { } pool && (mute || !IsTurnedOff(pool)))
        {
            pool.ForEach(channel => channel.Mute(mute));
        }
    }

    public static void MuteAll(bool mute) => pChannelPools.ForEach(pool => MutePool(pool.pName, mute));

    public static void KillPool(string poolName) => FindPool(poolName)?.ForEach(channel => channel.Kill());

    public static void KillAll() => ForAll(channel => channel.Kill());

    public static void ReleaseChannels(string poolName = "") => FindPool(poolName)?.ForEach(ReleaseIfInUse);

    public static void ReleaseAllChannels() => ForAll(ReleaseIfInUse);

    /// <summary>
    /// ResetChannel removes the clip from a freed channel, so Play would only log a warning for it.
    /// </summary>
    private static void PlayIfInUse(SoundChannel channel)
    {
        if (channel.pInUse)
        {
            channel.Play();
        }
    }

    private static void ReleaseIfInUse(SoundChannel channel)
    {
        if (channel.pInUse)
        {
            channel.Release();
        }
    }

    private static void ForAll(Action<SoundChannel> action) => pChannelPools.ForEach(pool => pool.ForEach(action));
}
