using Veltrix.Ui;

namespace Veltrix.Ad;

/// <summary>
/// An advertisement for the game's own shops. A full-screen ad counts down and then closes; if the player closes it earlier, it does
/// not count as watched.
/// </summary>
public class UILocalAd : UI
{
    /// <summary>The ads of the screen, all inactive; a random one is shown.</summary>
    public List<SceneObject> _Ads = [];

    /// <summary>Seconds until the ad closes; 0 for a banner, which stays until it is removed.</summary>
    public float _Seconds;

    public UIWidget? _Countdown;

    private float mSecondsLeft;

    /// <summary>Raised when the ad ends; true if it was watched to its end.</summary>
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
            mSecondsLeft = _Seconds;
            ShowSecondsLeft();
            SetExclusive();
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mSecondsLeft <= 0f)
        {
            return;
        }
        mSecondsLeft -= Runtime.Current.Time.UnscaledDelta;
        ShowSecondsLeft();
        if (mSecondsLeft <= 0f)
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

    private void ShowSecondsLeft()
    {
        if (_Countdown != null)
        {
            _Countdown.pText = FormattableString.Invariant($"{MathF.Ceiling(MathF.Max(0f, mSecondsLeft))}");
        }
    }

    private void End(bool isWatched)
    {
        mSecondsLeft = 0f;
        Destroy(Owner);
        Ended?.Invoke(isWatched);
    }
}
