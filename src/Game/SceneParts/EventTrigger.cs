using Veltrix.Sounds;

namespace Brindlemoor.SceneParts;

/// <summary>Starts an event of the scene at times of the day or every few minutes, and warns with a sound before.</summary>
public class EventTrigger : VlxBehaviour
{
    /// <summary>Starts are at least so many seconds apart, so that one minute starts one event.</summary>
    private const float LEAST_GAP = 60f;

    /// <summary>The seconds for which the copies stay.</summary>
    public float _ActiveTime = 20f;

    public float _DelayForActivate;

    /// <summary>What is copied while the event runs.</summary>
    public List<SceneObject> _ActivateObject = [];

    public List<TriggerAt> _TriggerAt = [];
    public EnvironmentEvent _EnvironmentEvent = new();

    /// <summary>The minutes between starts; 0 for the times of the day only.</summary>
    public int _IntervalTime = 10;

    /// <summary>How many minutes before a start the warning is heard.</summary>
    public int _SoundFxTimeBefore = 2;

    public SoundChannel? _SoundFx;

    private readonly List<SceneObject> mActivateObjectContainer = [];
    private bool mIsRunning;
    private float mPrevTriggerHitTime = -LEAST_GAP;
    private bool mSoundFxPlayed;

    public void ActivateEvent()
    {
        VlxDebug.Log("Activate Event at : " + Runtime.Current.Time.UtcNow.LocalDateTime, 200);
        foreach (SceneObject template in _ActivateObject)
        {
            SceneObject copy = Instantiate(template, Transform);
            copy.Transform.Position = template.Transform.Position;
            copy.Transform.Rotation = template.Transform.Rotation;
            mActivateObjectContainer.Add(copy);
        }
        CallLater(nameof(DeActivateEvent), _ActiveTime);
    }

    public void DeActivateEvent()
    {
        VlxDebug.Log("DeActivate Event at : " + Runtime.Current.Time.UtcNow.LocalDateTime, 200);
        mActivateObjectContainer.ForEach(copy => Destroy(copy));
        mActivateObjectContainer.Clear();
        _EnvironmentEvent.DeActivate();
        mIsRunning = false;
        mSoundFxPlayed = false;
    }

    protected override void OnStarted() => _EnvironmentEvent.Start();

    protected override void OnFrame()
    {
        if (!mIsRunning && Runtime.Current.Time.SinceStart - mPrevTriggerHitTime > LEAST_GAP)
        {
            LookAtClock(Runtime.Current.Time.UtcNow.LocalDateTime);
        }
        _EnvironmentEvent.Update();
    }

    private void LookAtClock(DateTime now)
    {
        DateTime soon = now.AddMinutes(_SoundFxTimeBefore);
        bool isDue = _IntervalTime > 0 && now.Minute % _IntervalTime == 0;
        bool isNear = _IntervalTime > 0 && soon.Minute % _IntervalTime == 0;
        if (!isDue)
        {
            isDue = _TriggerAt.Exists(time => time.IsTriggered(now));
            isNear |= !isDue && _TriggerAt.Exists(time => time.IsAt(soon));
        }
        if (isDue)
        {
            Begin();
        }
        if (isNear && !mSoundFxPlayed)
        {
            Warn(now);
        }
    }

    private void Begin()
    {
        CallLater(nameof(ActivateEvent), _DelayForActivate);
        mIsRunning = true;
        _EnvironmentEvent.Activate();
        mPrevTriggerHitTime = Runtime.Current.Time.SinceStart;
    }

    private void Warn(DateTime now)
    {
        VlxDebug.Log("_SoundFx at : " + now, 200);
        mSoundFxPlayed = true;
        if (_SoundFx != null && _SoundFx.pClip != null)
        {
            _SoundFx.Play();
        }
    }
}
