using Brindlemoor.Screens;
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Tells once how the hunt for the titans began.</summary>
public class UISoloTitanEventStory : UI
{
    public const string _SoloTitanEventStoryPath = "RS_DATA/pfsolotitanintro/PfSoloTitanIntro";

    public UIWidget _StoryText;
    public AudioClip? _IntroFX;

    private const string MUSIC_POOL = "Music_Pool";
    private const string MUSIC_CHANNEL = "MusicChannel";

    /// <summary>What the hub plays, and goes on with after the story.</summary>
    private AudioClip? mMusic;

    /// <summary>The story was read, or could not be had.</summary>
    public static event Action? OnExit;

    public static void ShowSoloTitanEventStory() => ScreenRequest.For<UISoloTitanEventStory>(
        _SoloTitanEventStoryPath,
        static story => story.Tell(),
        onGivenUp: static () => OnExit?.Invoke()).Send();

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (mMusic != null)
        {
            PlayMusic(mMusic);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            Dismiss();
            OnExit?.Invoke();
        }
    }

    /// <summary>Changes the music; gives what was played before.</summary>
    private static AudioClip? PlayMusic(AudioClip clip)
    {
        SoundChannel? channel = SoundChannel.FindChannel(MUSIC_POOL, MUSIC_CHANNEL);
        if (channel == null)
        {
            return null;
        }
        AudioClip? before = channel.pClip;
        channel.pClip = clip;
        channel.pAudioSource.Play();
        return before;
    }

    private void Tell()
    {
        SetExclusive();
        BossBattleManager events = BossBattleManager.pInstance!;
        _StoryText.pText = events.pEventStoryText;
        if (_IntroFX != null)
        {
            mMusic = PlayMusic(_IntroFX);
        }
        events.BossBattleEventStoryNotified();
    }
}
