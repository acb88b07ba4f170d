using Veltrix.Ui;

namespace Veltrix.Ad;

/// <summary>An advertisement of the game's own shops. One over the whole screen counts down and then leaves; who closes it before has not watched it.</summary>
public class UILocalAd : UI
{
    /// <summary>They lie switched off in the screen; one is shown.</summary>
    public List<SceneObject> _Ads = [];

    /// <summary>How long it takes; a banner stays until it is taken away.</summary>
    public float _Seconds;

    public UIWidget? _Countdown;

    private float mLeft;

    /// <summary>It is over; true when it was watched to its end.</summary>
    public event Action<bool>? Ended;

    protected override void OnStarted()
    {
        base.OnStarted();
        if (_Ads.Count > 0)
        {
            _Ads[Runtime.Current.Random.Range(0, _Ads.Count)].IsActive = true;
        }
        if (_Seconds > 0f)
        {
            mLeft = _Seconds;
            ShowLeft();
            SetExclusive();
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mLeft <= 0f)
        {
            return;
        }
        mLeft -= Runtime.Current.Time.UnscaledDelta;
        ShowLeft();
        if (mLeft <= 0f)
        {
            End(isWatched: true);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BackButton)
        {
            End(isWatched: false);
        }
    }

    private void ShowLeft()
    {
        if (_Countdown != null)
        {
            _Countdown.pText = FormattableString.Invariant($"{MathF.Ceiling(MathF.Max(0f, mLeft))}");
        }
    }

    private void End(bool isWatched)
    {
        mLeft = 0f;
        Destroy(Owner);
        Ended?.Invoke(isWatched);
    }
}
