/*
 * Computes the position from the time since the current leg began instead of adding up steps.
 * OnStarted takes the object's place as one end and adds _MoveAmount for the other. OnFrame
 * follows the leg and, at its end, calls SetLerp for the way back.
 */
namespace Brindlemoor.SceneParts;

/// <summary>Moves its object back and forth at a constant speed.</summary>
public class MovePingPong : Component
{
    public Vector3 _MoveAmount;

    /// <summary>In units per second.</summary>
    public float _Speed;

    private Vector3 mPositionA;
    private Vector3 mPositionB;
    private Vector3 mCurrentLerpStartPosition;
    private Vector3 mCurrentLerpEndPosition;
    private float mStartTime;

    public void SetLerp(Vector3 startPosition, Vector3 endPosition)
    {
        mCurrentLerpStartPosition = startPosition;
        mCurrentLerpEndPosition = endPosition;
        mStartTime = Runtime.Current.Time.Now;
    }

    protected override void OnStarted()
    {
        mPositionA = Transform.Position;
        mPositionB = mPositionA + _MoveAmount;
        SetLerp(mPositionA, mPositionB);
    }

    protected override void OnFrame()
    {
        float distance = Vector3.Distance(mCurrentLerpStartPosition, mCurrentLerpEndPosition);
        float covered = (Runtime.Current.Time.Now - mStartTime) * _Speed;
        // A distance of 10 at speed 2 gives 0.6 after 3 seconds. A distance of zero never passes
        // this test, which keeps it out of the division.
        if (covered < distance)
        {
            Transform.Position = Vector3.Lerp(mCurrentLerpStartPosition, mCurrentLerpEndPosition, covered / distance);
            return;
        }
        Transform.Position = mCurrentLerpEndPosition;
        SetLerp(mCurrentLerpEndPosition, mCurrentLerpEndPosition == mPositionA ? mPositionB : mPositionA);
    }
}
