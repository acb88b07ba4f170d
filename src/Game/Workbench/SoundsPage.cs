/*
 * Plays clips in several named pools through SoundChannel and shows on the page what the channels
 * do. OnInitialize makes a row for each channel, and OnFrame reads the channels again at every
 * frame, so the click handlers start and stop sounds without touching the rows. The report line is
 * written by the handlers and by the event callbacks. The volume reduction and the two off
 * switches are static state of SoundChannel that outlives the page, so OnDestroyed has to undo
 * what OnInitialize and the toggles have set.
 */
using System.Linq;
using Veltrix.Sounds;
using Veltrix.Ui;
using Veltrix.Util;

namespace Brindlemoor.Workbench;

/// <summary>
/// Shows all sound channels, and plays sounds with different priorities that compete for them. There are also a song that is
/// downloaded, voices that speak when the player is idle, and a flute that is heard only from near by.
/// </summary>
public class SoundsPage : UI
{
    private const string EFFECTS = "SFX_Pool";
    private const string VOICE_POOL = "VO_Pool";
    /// <summary>
    /// PlaySong looks this pool up by name and uses the result at once, so a pool of this name has
    /// to exist.
    /// </summary>
    private const string MUSIC = "Music_Pool";
    private const string MEADOW = "Meadow_Pool";
    private const string VOICE_CHANNEL = "VOChannel";

    public UIMenu _Channels;
    public UIWidget _Report;
    public UIProgressBar _Volume;
    public UIButton _BtnSmall;
    public UIButton _BtnImportant;
    public UIButton _BtnFill;
    public UIButton _BtnVoice;
    public UIButton _BtnMusic;
    public UIButton _BtnStop;
    public UIButton _BtnTurns;
    public UIButton _BtnRow;
    public UIButton _BtnSong;
    public UIButton _BtnSpeak;
    public UIToggleButton _MusicSwitch;
    public UIToggleButton _SoundSwitch;
    public UIToggleButton _ChatterSwitch;
    public AudioClip _SmallSound;
    public AudioClip _ImportantSound;
    public AudioClip _LongSound;
    public AudioClip _Voice;
    public AudioClip _Tune;

    /// <summary>Placeholder for the song until it has been downloaded.</summary>
    public AudioClip _Song;

    /// <summary>The file with the time of each word in the song.</summary>
    public string _SongWordsURL = "";

    public IdleManager _Chatter;

    /// <summary>Starts and stops the flute, and shows how loud the fox hears it.</summary>
    public UIWidget _Owl;

    /// <summary>
    /// The channel that the owl watches and stops. PlayFlute starts the tune by pool name and not
    /// on this object, so this has to be the channel that the pool "Meadow_Pool" gives out.
    /// </summary>
    public SoundChannel _Flute;
    public AudioClip _FluteTune;

    /// <summary>Plays another of its sounds at each click.</summary>
    public AudioSequencer _Turns = new();

    /// <summary>Sounds that are played one after another on one channel.</summary>
    public List<AudioClip> _Row = [];

    public Color _BusyColor = Color.White;

    /// <summary>Fraction by which a voice lowers the volume of everything else.</summary>
    public float _Ducking = 0.7f;

    /// <summary>
    /// The words of the current sentence. After "Mind", "the" and "roots." it is "Mind the roots.";
    /// the next word, "Come", replaces all of it because of the full stop. Trim removes the space
    /// that would otherwise precede the first word.
    /// </summary>
    private string mLyrics = "";

    /// <summary>Whether music and sounds were switched off when the page was opened.</summary>
    private (bool Music, bool Sounds) mWereOff;

    /// <summary>Called by the sound channel with the events of the song.</summary>
    public void OnSnEvent(SoundEvent soundEvent)
    {
        // Events of other clips would overwrite the report and mix their triggers into the lyrics.
        if (!SoundChannel.ClipCompare(soundEvent.mClip, _Song))
        {
            return;
        }
        SoundChannel channel = SoundChannel.FindChannel(soundEvent.mPool, soundEvent.mChannel)!;
        if (soundEvent.mType == SoundEventType.PLAY && channel.pTriggers is null)
        {
            // Loaded at the first PLAY only, as long as the channel keeps its triggers.
            channel.LoadTriggers(_SongWordsURL);
        }
        else if (soundEvent.mType == SoundEventType.TRIGGER)
        {
            // A new sentence replaces the last one.
            mLyrics = mLyrics.EndsWith('.') ? soundEvent.mTrigger! : $"{mLyrics} {soundEvent.mTrigger}".Trim();
        }
        // PLAY and TRIGGER take the last case. At the start of the song that shows an empty text,
        // because PlaySong has cleared the lyrics.
        _Report.pText = soundEvent.mType switch
        {
            SoundEventType.PAUSE => "The singer takes a breath.",
            SoundEventType.STOP => "The song has stopped.",
            SoundEventType.END => "That was the song.",
            _ => mLyrics,
        };
    }

    public void OnCoIdlePlay(SoundEvent soundEvent) => _Report.pText = soundEvent.mClip!.Name + " speaks up.";

    public void OnCoIdleStop(SoundEvent soundEvent) => _Report.pText = "Somebody will speak again soon.";

    protected override void OnInitialize()
    {
        base.OnInitialize();
        SoundChannel.SetGlobalVolumeReduction(VOICE_POOL, VOICE_CHANNEL, _Ducking);
        // Has to be read before a toggle can change the switches, since OnDestroyed writes these
        // values back. The switches mean "off" and the toggles mean "on", hence the negations here
        // and in OnCheckedChanged.
        mWereOff = (SoundChannel.pTurnOffMusicGroup, SoundChannel.pTurnOffSoundGroup);
        _MusicSwitch._Checked = !mWereOff.Music;
        _SoundSwitch._Checked = !mWereOff.Sounds;
        foreach (SoundChannel channel in SoundChannel.pChannelPools.SelectMany(pool => pool.pChannels))
        {
            // OnFrame casts pData back to the channel, so each row in this menu needs one.
            _Channels.AddWidget(channel.pName)!.pData = channel;
        }
    }

    protected override IEnumerator OnStartedRoutine()
    {
        // Without a host the routine ends here and leaves the song's button in the state it has.
        // With one, the button can be used only once the product configuration is ready.
        if (LaunchSettings.pHost.Length > 0)
        {
            yield return Wait.Until(static () => ProductConfig.pIsReady);
            _BtnSong.pState = WidgetState.INTERACTIVE;
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        foreach (UIWidget row in _Channels.pChildWidgets)
        {
            Show(row, (SoundChannel)row.pData!);
        }
        _Volume.pProgress = Runtime.Current.Audio.Volume;
        // A volume of 0.42 is shown as "42 %". "Tap" means that the channel is free and a click
        // will start the flute.
        _Owl.pText = _Flute.pInUse ? $"{_Flute.pVolume * 100f:0} %" : "Tap";
    }

    protected override void OnDestroyed()
    {
        SoundChannel.ClearGlobalVolumeReduction();
        SoundChannel.StopAll();
        (SoundChannel.pTurnOffMusicGroup, SoundChannel.pTurnOffSoundGroup) = mWereOff;
        base.OnDestroyed();
    }

    protected override void OnCheckedChanged(UIToggleButton toggleButton, bool isChecked)
    {
        if (toggleButton == _MusicSwitch)
        {
            SoundChannel.pTurnOffMusicGroup = !isChecked;
        }
        else if (toggleButton == _ChatterSwitch && isChecked)
        {
            _Chatter.StartIdles();
            _Report.pText = $"Do nothing for {_Chatter._Interval:0} seconds.";
        }
        else if (toggleButton == _ChatterSwitch)
        {
            _Chatter.StopIdles();
        }
        else
        {
            // Reached by every toggle that isn't named above, so a new toggle on this page needs
            // its own branch before this one.
            SoundChannel.pTurnOffSoundGroup = !isChecked;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnSmall)
        {
            ShowResult(SoundChannel.Play(_SmallSound, EFFECTS, 1));
        }
        else if (widget == _BtnImportant)
        {
            ShowResult(SoundChannel.Play(_ImportantSound, EFFECTS, 9));
        }
        else if (widget == _BtnFill)
        {
            // Each pass takes another channel until Play returns null. The clips loop, so no
            // channel becomes free by itself in the meantime. Priority 5 lies between the 1 of the
            // small sound and the 9 of the important one, which makes those two buttons worth
            // trying afterwards.
            while (SoundChannel.Play(_LongSound, new SoundSettings { _Pool = EFFECTS, _Priority = 5, _Loop = true, _Volume = 0.3f }, false) != null)
            {
            }
            _Report.pText = "All effect channels are busy with priority 5.";
        }
        else if (widget == _BtnVoice)
        {
            // Uses the same pool and channel for which OnInitialize has set the volume reduction;
            // on another channel the voice wouldn't lower the other sounds.
            ShowResult(SoundChannel.Play(_Voice, VOICE_POOL, VOICE_CHANNEL, 0, false, null));
        }
        else if (widget == _BtnMusic)
        {
            ShowResult(SoundChannel.Play(_Tune, new SoundSettings { _Pool = MUSIC, _Loop = true }, false));
        }
        else if (widget == _BtnTurns)
        {
            ShowResult(_Turns.Play(null));
        }
        else if (widget == _BtnRow)
        {
            var queue = new SoundQueue(_Row.Count, new SoundSettings { _Pool = EFFECTS, _Priority = 2 });
            _Row.ForEach(clip => queue.AddClip(clip));
            ShowResult(queue.Play());
        }
        else if (widget == _BtnSong)
        {
            PlaySong();
        }
        else if (widget == _BtnSpeak)
        {
            _Chatter.OnHelpPressed("");
        }
        else if (widget == _Owl)
        {
            PlayFlute();
        }
        else if (widget == _BtnStop)
        {
            SoundChannel.StopAll();
            _Report.pText = "Silence.";
        }
    }

    private void Show(UIWidget row, SoundChannel channel)
    {
        bool isBusy = channel != null && channel.pInUse;
        string text = isBusy ? $"{channel!.pClipName} ({channel.pPriority})" : row.Name;
        // Runs for each row at every frame, so the widget is changed only when its text differs.
        // The colour can depend on the same test: a busy row ends with the priority in brackets,
        // as in "Owl (5)", and a free one shows just its name.
        if (row.pText != text)
        {
            row.pText = text;
            row.pColor = isBusy ? _BusyColor : Color.White;
        }
    }

    /// <summary>Downloads and plays the song. If it is already playing, pauses or resumes it.</summary>
    private void PlaySong()
    {
        // A paused song still has its clip on the channel, so it is found here and resumed instead
        // of started again.
        SoundChannel? channel = SoundChannel.FindPool(MUSIC)!.pChannels.Find(channel => SoundChannel.ClipCompare(channel.pClip, _Song));
        if (channel == null)
        {
            _Report.pText = "The song is on its way ...";
            // Cleared before Play, so that the first event of the new song doesn't show words from
            // the last time.
            mLyrics = "";
            SoundChannel.Play(_Song, MUSIC, 1, inForce: true, Owner);
        }
        else if (channel.pLastEvent == SoundEventType.PAUSE)
        {
            channel.Play();
        }
        else
        {
            channel.Pause();
        }
    }

    private void PlayFlute()
    {
        if (_Flute.pInUse)
        {
            _Flute.Stop();
        }
        else
        {
            SoundChannel.Play(_FluteTune, MEADOW);
        }
    }

    /// <summary>
    /// Play returns null when it gets no channel, which is a normal outcome here and not an error.
    /// </summary>
    private void ShowResult(SoundChannel? channel) =>
        _Report.pText = channel == null ? "Refused: every channel is busy with something as important." : $"{channel.pClipName} plays on {channel.pName}.";
}
