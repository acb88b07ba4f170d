using Veltrix.Sounds;

namespace Brindlemoor.Battles;

/// <summary>Plays the sounds of a battle. Missing sounds are ignored.</summary>
internal static class BattleSound
{
    private const string EFFECTS = "SFX_Pool";
    private const string MUSIC = "Music_Pool";

    /// <summary>Plays a sound effect, but only once if several fighters need it in the same frame.</summary>
    public static void Play(AudioClip? clip, SceneObject? eventTarget = null)
    {
        if (clip != null && !HasJustBegun(clip))
        {
            SoundChannel.Play(clip, EFFECTS, inForce: true, inEventTarget: eventTarget);
        }
    }

    /// <summary>Repeats a sound effect until its channel is stopped.</summary>
    public static SoundChannel? Loop(AudioClip? clip) =>
        clip == null ? null : SoundChannel.Play(clip, new SoundSettings { _Pool = EFFECTS, _Loop = true }, inForce: true);

    public static SoundChannel? PlayMusic(AudioClip? clip, float volume) =>
        clip == null ? null : SoundChannel.Play(clip, new SoundSettings { _Pool = MUSIC, _Loop = true, _Volume = volume }, inForce: true);

    private static bool HasJustBegun(AudioClip clip)
    {
        float now = Runtime.Current.Time.Now;
        return SoundChannel.FindPool(EFFECTS)?.pChannels.Exists(channel => channel != null && channel.pClip == clip && channel.pUseTime == now) == true;
    }
}
