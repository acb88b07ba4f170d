using Veltrix.Sounds;

namespace Brindlemoor.SceneParts;

/// <summary>Starts an event in the scene at set times of the day or every few minutes, and plays a warning sound before.</summary>
public class EventTrigger : VlxBehaviour
{
    /// <summary>Least number of seconds between two starts, so that the event starts only once in a minute that matches.</summary>
    private const float MIN_SECONDS_BETWEEN_STARTS = 60f;

    /// <summary>Seconds until the event ends and the copies are removed.</summary>
    public float _ActiveTime = 20f;

    public float _DelayForActivate;

    /// <summary>Objects that are copied while the event runs.</summary>
    public List<SceneObject> _ActivateObject = [];

    public List<TriggerAt> _TriggerAt = [];
    public EnvironmentEvent _EnvironmentEvent = new();

    /// <summary>Minutes between two starts; 0 to start only at the times in <see cref="_TriggerAt"/>.</summary>
    public int _IntervalTime = 10;

    /// <summary>Minutes between the warning sound and the start.</summary>
    public int _SoundFxTimeBefore = 2;

    public SoundChannel? _SoundFx;

    private readonly List<SceneObject> mActivateObjectContainer = [];
    private bool mIsRunning;
    private float mPrevTriggerHitTime = -MIN_SECONDS_BETWEEN_STARTS;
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
        if (!mIsRunning && Runtime.Current.Time.RealSecondsSinceStart - mPrevTriggerHitTime > MIN_SECONDS_BETWEEN_STARTS)
        {
            CheckTime(Runtime.Current.Time.UtcNow.LocalDateTime);
        }
        _EnvironmentEvent.Update();
    }

    private void CheckTime(DateTime now)
    {
        DateTime warningTime = now.AddMinutes(_SoundFxTimeBefore);
        bool isDue = _IntervalTime > 0 && now.Minute % _IntervalTime == 0;
        bool isWarningDue = _IntervalTime > 0 && warningTime.Minute % _IntervalTime == 0;
        if (!isDue)
        {
            isDue = _TriggerAt.Exists(time => time.IsTriggered(now));
            isWarningDue |= !isDue && _TriggerAt.Exists(time => time.IsAt(warningTime));
        }
        if (isDue)
        {
            Begin();
        }
        if (isWarningDue && !mSoundFxPlayed)
        {
            PlaySoundFx(now);
        }
    }

    private void Begin()
    {
        CallLater(nameof(ActivateEvent), _DelayForActivate);
        mIsRunning = true;
        _EnvironmentEvent.Activate();
        mPrevTriggerHitTime = Runtime.Current.Time.RealSecondsSinceStart;
    }

    private void PlaySoundFx(DateTime now)
    {
        VlxDebug.Log("_SoundFx at : " + now, 200);
        mSoundFxPlayed = true;
        if (_SoundFx != null && _SoundFx.pClip != null)
        {
            _SoundFx.Play();
        }
    }
}
