using Brindlemoor.Screens;
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Tells the story of the titan events, which the player sees once.</summary>
public class UISoloTitanEventStory : UI
{
    public const string _SoloTitanEventStoryPath = "RS_DATA/pfsolotitanintro/PfSoloTitanIntro";

    public UIWidget _StoryText;
    public AudioClip? _IntroFX;

    private const string MUSIC_POOL = "Music_Pool";
    private const string MUSIC_CHANNEL = "MusicChannel";

    /// <summary>Music of the hub, which is played again after the story.</summary>
    private AudioClip? mPreviousMusic;

    /// <summary>Raised when the story has closed or could not be opened.</summary>
    public static event Action? OnExit;

    public static void ShowSoloTitanEventStory() => ScreenRequest.For<UISoloTitanEventStory>(
        _SoloTitanEventStoryPath,
        static story => story.ShowStory(),
        onGivenUp: static () => OnExit?.Invoke()).Send();

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (mPreviousMusic != null)
        {
            PlayMusic(mPreviousMusic);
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

    /// <summary>Plays other music and returns the previous one.</summary>
    private static AudioClip? PlayMusic(AudioClip clip)
    {
        SoundChannel? channel = SoundChannel.FindChannel(MUSIC_POOL, MUSIC_CHANNEL);
        if (channel == null)
        {
            return null;
        }
        AudioClip? previousClip = channel.pClip;
        channel.pClip = clip;
        channel.pAudioSource.Play();
        return previousClip;
    }

    private void ShowStory()
    {
        SetExclusive();
        BossBattleManager events = BossBattleManager.pInstance!;
        _StoryText.pText = events.pEventStoryText;
        if (_IntroFX != null)
        {
            mPreviousMusic = PlayMusic(_IntroFX);
        }
        events.BossBattleEventStoryNotified();
    }
}
