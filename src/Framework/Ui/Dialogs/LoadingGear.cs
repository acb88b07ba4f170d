namespace Veltrix.Ui;

/// <summary>
/// Shown while the game is loading. It blocks input at once, but its sign appears only after a moment, so that short loads don't make
/// it flicker.
/// </summary>
public class LoadingGear : UI
{
    /// <summary>The visible part of the screen.</summary>
    public SceneObject _Sign;

    private const float DELAY_SECONDS = 0.8f;

    /// <summary>Loads that follow each other within this time count as one.</summary>
    private const float MAX_GAP_SECONDS = 0.1f;

    private float mBusySince;
    private float mHiddenSince = float.NegativeInfinity;

    private static float pNow => Runtime.Current.Time.UnscaledNow;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (pNow - mHiddenSince > MAX_GAP_SECONDS)
        {
            mBusySince = pNow;
        }
        ShowSign();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        ShowSign();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        mHiddenSince = pNow;
    }

    private void ShowSign() => _Sign.IsActive = pNow - mBusySince >= DELAY_SECONDS;
}
