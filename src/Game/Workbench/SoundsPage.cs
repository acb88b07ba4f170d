using System.Linq;
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>All sound channels as they are, and sounds of different weight that compete for them.</summary>
public class SoundsPage : UI
{
    private const string EFFECTS = "SFX_Pool";
    private const string VOICES = "VO_Pool";
    private const string MUSIC = "Music_Pool";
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
    public UIToggleButton _MusicSwitch;
    public UIToggleButton _SoundSwitch;
    public AudioClip _SmallSound;
    public AudioClip _ImportantSound;
    public AudioClip _LongSound;
    public AudioClip _Voice;
    public AudioClip _Tune;

    /// <summary>Plays another of its sounds at each press.</summary>
    public AudioSequencer _Turns = new();

    /// <summary>Sounds that follow one another on one channel.</summary>
    public List<AudioClip> _Row = [];

    public Color _BusyColor = Color.White;

    /// <summary>The share by which a voice lowers everything.</summary>
    public float _Ducking = 0.7f;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        SoundChannel.AddToTurnOffPools([
            new PoolInfo { _Name = MUSIC, _Group = PoolGroup.MUSIC },
            new PoolInfo { _Name = EFFECTS, _Group = PoolGroup.SOUND },
            new PoolInfo { _Name = VOICES, _Group = PoolGroup.SOUND },
        ]);
        SoundChannel.SetGlobalVolumeReduction(VOICES, VOICE_CHANNEL, _Ducking);
        _MusicSwitch._Checked = !SoundChannel.pTurnOffMusicGroup;
        _SoundSwitch._Checked = !SoundChannel.pTurnOffSoundGroup;
        foreach (SoundChannel channel in SoundChannel.pChannelPools.SelectMany(pool => pool.pChannels))
        {
            _Channels.AddWidget(channel.pName)!.pData = channel;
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
    }

    protected override void OnDestroyed()
    {
        SoundChannel.ClearGlobalVolumeReduction();
        SoundChannel.StopAll();
        base.OnDestroyed();
    }

    protected override void OnCheckedChanged(UIToggleButton toggleButton, bool isChecked)
    {
        if (toggleButton == _MusicSwitch)
        {
            SoundChannel.pTurnOffMusicGroup = !isChecked;
        }
        else
        {
            SoundChannel.pTurnOffSoundGroup = !isChecked;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnSmall)
        {
            Tell(SoundChannel.Play(_SmallSound, EFFECTS, 1));
        }
        else if (widget == _BtnImportant)
        {
            Tell(SoundChannel.Play(_ImportantSound, EFFECTS, 9));
        }
        else if (widget == _BtnFill)
        {
            while (SoundChannel.Play(_LongSound, new SoundSettings { _Pool = EFFECTS, _Priority = 5, _Loop = true, _Volume = 0.3f }, false) != null)
            {
            }
            _Report.pText = "All effect channels are busy with priority 5.";
        }
        else if (widget == _BtnVoice)
        {
            Tell(SoundChannel.Play(_Voice, VOICES, VOICE_CHANNEL, 0, false, null));
        }
        else if (widget == _BtnMusic)
        {
            Tell(SoundChannel.Play(_Tune, new SoundSettings { _Pool = MUSIC, _Loop = true }, false));
        }
        else if (widget == _BtnTurns)
        {
            Tell(_Turns.Play(null));
        }
        else if (widget == _BtnRow)
        {
            var queue = new SoundQueue(_Row.Count, new SoundSettings { _Pool = EFFECTS, _Priority = 2 });
            _Row.ForEach(clip => queue.AddClip(clip));
            Tell(queue.Play());
        }
        else if (widget == _BtnStop)
        {
            SoundChannel.StopAll();
            _Report.pText = "Silence.";
        }
    }

    private void Show(UIWidget row, SoundChannel channel)
    {
        string state = channel != null && channel.pInUse ? $"{channel.pClipName} ({channel.pPriority})" : "free";
        string text = $"{row.Name}: {state}";
        if (row.pText != text)
        {
            row.pText = text;
            row.pColor = state == "free" ? Color.White : _BusyColor;
        }
    }

    private void Tell(SoundChannel? channel) =>
        _Report.pText = channel == null ? "Refused: every channel is busy with something as important." : $"{channel.pClipName} plays on {channel.pName}.";
}
