using Veltrix.Sounds;

namespace Game.Tests;

internal static class SoundEffects
{
    /// <summary>The names of the sound effects that have been started and are not over yet.</summary>
    public static IEnumerable<string?> Current =>
        SoundChannel.FindPool("SFX_Pool")!.pChannels.Where(static channel => channel.pInUse).Select(static channel => channel.pClipName);
}
