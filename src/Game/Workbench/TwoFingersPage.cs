using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>A camera that two fingers bring closer and turn, and that goes on a little when they let go.</summary>
public class TwoFingersPage : UI
{
    private const float UNITS_PER_GAP = 0.012f;
    private const float NEAREST = 7f;
    private const float FARTHEST = 22f;

    /// <summary>How many movements the hand saves in a second.</summary>
    private const float SAVED_PER_SECOND = 30f;

    /// <summary>The share of its pace that the camera keeps each second.</summary>
    private const float GLIDE_KEPT = 0.02f;

    private const int GLIDE_FRAMES = 5;
    private const float FASTEST_TURN = 360f;

    public SceneObject _World;
    public UIWidget _Report;

    /// <summary>Show where the fingers are.</summary>
    public ElementRect[] _Fingers = [];

    private readonly UserHand mHand = new();
    private Transform mPivot;
    private Transform mView;

    /// <summary>Where the fingers were in the last frame; none if there were not two.</summary>
    private (float Gap, float Angle)? mLast;

    private float mZoomPace;
    private float mTurnPace;

    protected override void OnStarted()
    {
        base.OnStarted();
        mPivot = Instantiate(_World).Transform.Find("Pivot")!;
        mView = mPivot.Find("View")!;
        mHand.pFingerDownPntr = _ => mZoomPace = mTurnPace = 0f;
        mHand.pFingerUpPntr = _ => LetGo();
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        mHand.UpdateTouch();
        (float Gap, float Angle)? now = mHand.GetTouchCount() == 2 ? (mHand.GetGap(), mHand.GetAngle()) : null;
        if (now is { } fingers && mLast is { } last)
        {
            Move(fingers.Gap - last.Gap, fingers.Angle - last.Angle);
        }
        mLast = now;
        Glide(Runtime.Current.Time.Delta);
        for (int i = 0; i < _Fingers.Length; i++)
        {
            _Fingers[i].Owner.IsActive = !mHand.pAvgCurrFinger[i].dirty;
            _Fingers[i].Position = new Vector3(mHand.pAvgCurrFinger[i].position, 0f);
        }
        _Report.pText = now is { } two ? $"{two.Gap:0} apart, turned by {two.Angle:0}°" : mHand.GetTouchCount() == 1 ? "One finger" : "No fingers";
    }

    /// <summary>Called for both fingers; the first to leave tells how they moved.</summary>
    private void LetGo()
    {
        if (mLast is not null && mHand.GetTouchCount() == 1)
        {
            mZoomPace = mHand.GetAvgGap(GLIDE_FRAMES) * SAVED_PER_SECOND;
            mTurnPace = Math.Clamp(mHand.GetAvgDAngle(GLIDE_FRAMES) * SAVED_PER_SECOND, -FASTEST_TURN, FASTEST_TURN);
        }
    }

    private void Glide(float delta)
    {
        Move(mZoomPace * delta, mTurnPace * delta);
        float kept = MathF.Pow(GLIDE_KEPT, delta);
        mZoomPace *= kept;
        mTurnPace *= kept;
    }

    private void Move(float gap, float angle)
    {
        mView.LocalPosition = new Vector3(0f, 0f, Math.Clamp(mView.LocalPosition.Z + (gap * UNITS_PER_GAP), -FARTHEST, -NEAREST));
        // The angle jumps where the fingers pass the vertical.
        mPivot.Rotate(new Vector3(0f, MathF.IEEERemainder(angle, 360f), 0f), inWorld: true);
    }
}
