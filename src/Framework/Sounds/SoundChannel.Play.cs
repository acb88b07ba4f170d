namespace Veltrix.Sounds;

public partial class SoundChannel
{
    /// <summary>Plays a clip on a channel of a pool. Returns null if no channel is available.</summary>
    public static SoundChannel? Play(AudioClip? inClip, string inPoolName = "", int inPriority = 0, bool inForce = false, SceneObject? inEventTarget = null) =>
        Play(inClip, inPoolName, "", inPriority, inForce, inEventTarget);

    /// <summary>Plays a clip on the named channel, or on any channel of the pool if the name is empty.</summary>
    public static SoundChannel? Play(AudioClip? inClip, string inPoolName, string inChannelName, int inPriority, bool inForce, SceneObject? inEventTarget) =>
        PlayOn(
            AcquireChannel(inPoolName, inChannelName, inPriority, inForce),
            channel => channel.pClip = inClip,
            DefaultsWith(inPriority, inEventTarget));

    public static SoundChannel? Play(AudioClip? inClip, SoundSettings inSettings, bool inForce) => Play(inClip, inSettings, null, inForce);

    public static SoundChannel? Play(AudioClip? inClip, SoundSettings inSettings, SoundTriggerList? inTriggers, bool inForce) => PlayOn(
        AcquireChannel(inSettings._Pool, inSettings._Channel, inSettings._Priority, inForce),
        channel =>
        {
            channel.pClip = inClip;
            channel.pTriggers = inTriggers;
        },
        _ => inSettings);

    /// <summary>Plays clips one after another.</summary>
    public static SoundChannel? Play(List<AudioClip?> inClipQueue, string inPoolName, int inPriority, bool inForce, SceneObject? inEventTarget) => PlayOn(
        AcquireChannel(inPoolName, inPriority, inForce),
        channel => channel.pClipQueue = inClipQueue,
        DefaultsWith(inPriority, inEventTarget));

    /// <summary>Plays clips one after another. If the settings loop, the whole queue is repeated.</summary>
    public static SoundChannel? Play(List<AudioClip?> inClipQueue, SoundSettings inSettings, List<SoundTriggerList?>? inTriggerQueue, bool inForce) => PlayOn(
        AcquireChannel(inSettings._Pool, inSettings._Channel, inSettings._Priority, inForce),
        channel =>
        {
            channel.pClipQueue = inClipQueue;
            channel._TriggerQueue = inTriggerQueue;
            channel._LoopQueue = inSettings._Loop;
        },
        _ =>
        {
            SoundSettings settings = inSettings.Copy();
            settings._Loop = false;
            return settings;
        });

    private static Func<SoundChannel, SoundSettings> DefaultsWith(int priority, SceneObject? eventTarget) => channel =>
    {
        SoundSettings settings = channel.pDefaultSettings?.Copy() ?? new SoundSettings();
        settings._Priority = priority;
        settings._EventTarget = eventTarget;
        return settings;
    };

    /// <summary>Gives an acquired channel its clips and plays them. Returns null if no channel was available.</summary>
    private static SoundChannel? PlayOn(SoundChannel? channel, Action<SoundChannel> setClips, Func<SoundChannel, SoundSettings> settings)
    {
        if (channel == null)
        {
            return null;
        }
        setClips(channel);
        channel.Play(settings(channel));
        return channel;
    }
}
