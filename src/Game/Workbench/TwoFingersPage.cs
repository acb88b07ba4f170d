using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>A camera that two fingers zoom and turn, and that glides on a little when they are lifted.</summary>
public class TwoFingersPage : UI
{
    private const float UNITS_PER_GAP = 0.012f;
    private const float MIN_DISTANCE = 7f;
    private const float MAX_DISTANCE = 22f;

    /// <summary>Number of movements that <see cref="UserHand"/> stores per second.</summary>
    private const float SAMPLES_PER_SECOND = 30f;

    /// <summary>Fraction of its speed that the gliding camera keeps after a second.</summary>
    private const float GLIDE_SPEED_FRACTION = 0.02f;

    private const int GLIDE_FRAMES = 5;
    private const float MAX_TURN_SPEED = 360f;

    public SceneObject _World;
    public UIWidget _Report;

    /// <summary>Markers that show where the fingers are.</summary>
    public ElementRect[] _Fingers = [];

    private readonly UserHand mHand = new();
    private Transform mPivot;
    private Transform mView;

    /// <summary>Distance and angle of the fingers in the last frame, or null if there were not two.</summary>
    private (float Gap, float Angle)? mLastFingers;

    private float mZoomSpeed;
    private float mTurnSpeed;

    protected override void OnStarted()
    {
        base.OnStarted();
        mPivot = Instantiate(_World).Transform.Find("Pivot")!;
        mView = mPivot.Find("View")!;
        mHand.pFingerDownPntr = _ => mZoomSpeed = mTurnSpeed = 0f;
        mHand.pFingerUpPntr = _ => OnFingerUp();
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        mHand.UpdateTouch();
        (float Gap, float Angle)? current = mHand.GetTouchCount() == 2 ? (mHand.GetGap(), mHand.GetAngle()) : null;
        if (current is { } fingers && mLastFingers is { } last)
        {
            Move(fingers.Gap - last.Gap, fingers.Angle - last.Angle);
        }
        mLastFingers = current;
        Glide(Runtime.Current.Time.Delta);
        for (int i = 0; i < _Fingers.Length; i++)
        {
            _Fingers[i].Owner.IsActive = !mHand.pAvgCurrFinger[i].dirty;
            _Fingers[i].Position = new Vector3(mHand.pAvgCurrFinger[i].position, 0f);
        }
        _Report.pText = current is { } two ? $"{two.Gap:0} apart, turned by {two.Angle:0}°" : mHand.GetTouchCount() == 1 ? "One finger" : "No fingers";
    }

    /// <summary>Called for each finger that is lifted. The first one starts the glide with the speed of the last movements.</summary>
    private void OnFingerUp()
    {
        if (mLastFingers is not null && mHand.GetTouchCount() == 1)
        {
            mZoomSpeed = mHand.GetAvgGap(GLIDE_FRAMES) * SAMPLES_PER_SECOND;
            mTurnSpeed = Math.Clamp(mHand.GetAvgDAngle(GLIDE_FRAMES) * SAMPLES_PER_SECOND, -MAX_TURN_SPEED, MAX_TURN_SPEED);
        }
    }

    private void Glide(float delta)
    {
        Move(mZoomSpeed * delta, mTurnSpeed * delta);
        float remainingFraction = MathF.Pow(GLIDE_SPEED_FRACTION, delta);
        mZoomSpeed *= remainingFraction;
        mTurnSpeed *= remainingFraction;
    }

    private void Move(float gap, float angle)
    {
        mView.LocalPosition = new Vector3(0f, 0f, Math.Clamp(mView.LocalPosition.Z + (gap * UNITS_PER_GAP), -MAX_DISTANCE, -MIN_DISTANCE));
        // The angle jumps by a full turn when the fingers pass the vertical.
        mPivot.Rotate(new Vector3(0f, MathF.IEEERemainder(angle, 360f), 0f), inWorld: true);
    }
}
