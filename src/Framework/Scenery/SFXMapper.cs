namespace Veltrix.Scenery;

/// <summary>Plays the sound that belongs to an animation.</summary>
public class SFXMapper : VlxBehaviour
{
    public string[] AnimNames =
    [
        "GlassPetting03", "BathShakeFur", "EatFoodBowl", "GlassDownPetBody", "GlassDownPetHead", "Refuse", "Run", "Scratch",
        "ShakeHeadChewToy01", "TugOWar", "walk", "WalkSad", "ShakeHeadChewToy02",
    ];

    /// <summary>The sounds, in the order of <see cref="AnimNames"/>.</summary>
    public AudioClip?[] SoundFX = [];

    public void SetLooping(bool looping)
    {
        if (audio != null)
        {
            audio.Loops = looping;
        }
    }

    /// <summary>Plays the sound of an animation, or stops the current sound if the animation has none.</summary>
    public void PlayAnimSFX(string aname, bool looping)
    {
        if (audio == null)
        {
            return;
        }
        int index = Array.IndexOf(AnimNames, aname);
        AudioClip? clip = index >= 0 && index < SoundFX.Length ? SoundFX[index] : null;
        if (clip == null)
        {
            audio.Stop();
            return;
        }
        audio.Clip = clip;
        audio.Loops = looping;
        audio.Play();
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (audio == null)
        {
            EngineLog.Error("SFXMapper must attach to a gameobject with audio source component.", this);
        }
    }
}
