/*
 * Keeps the velocity of a bounce in a Body and moves the figure with it, through the figure's own
 * mover. After StartBouncing, OnFrame moves the figure, lets its own object follow, and passes a
 * hit from below to Rebound. The bouncing ends in StopBouncing, which hands the last velocity back
 * to the figure.
 */
namespace Veltrix.Avatars;

/// <summary>Moves a figure while it bounces on a soft surface. Created by the figure's controller, which also sets its speed.</summary>
[Requires(typeof(Body))]
public class AvatarBounceBody : VlxBehaviour
{
    private AvatarController? mFigure;
    private Body mBody = null!;
    private float mStopThreshold;
    private bool mIsSteered;

    public void SetBounceStopThreshold(float threshold) => mStopThreshold = threshold;

    public void StartBouncing(AvatarController figure)
    {
        mFigure = figure;
        figure.PlayBounceSound(true);
    }

    /// <summary>Adds the change of velocity by gravity and steering in this frame.</summary>
    public void UpdateAvatarVelocity(Vector3 change)
    {
        mBody.Velocity += change;
        mIsSteered = true;
    }

    public void StopBouncing()
    {
        if (mFigure != null)
        {
            AvatarController figure = mFigure;
            // Cleared before the figure is told, so that a further call, such as the one from
            // OnDestroyed, does nothing.
            mFigure = null;
            figure.pVelocity = mBody.Velocity;
            figure.StopBouncing();
        }
    }

    protected override void OnCreated()
    {
        mBody = rigidbody!;
        mBody.IsKinematic = true;
    }

    protected override void OnFrame()
    {
        if (mFigure == null || mFigure.pState is AvatarState.NONE or >= AvatarState.PAUSED)
        {
            return;
        }
        float seconds = Runtime.Current.Time.Delta;
        // The change passed to UpdateAvatarVelocity includes gravity, so gravity is added here
        // only in frames without such a call.
        if (!mIsSteered)
        {
            mBody.Velocity += new Vector3(0f, mFigure.pGravity * mFigure.pGravityMultiplier * seconds, 0f);
        }
        mIsSteered = false;
        Sides sides = mFigure.pController.Move(mBody.Velocity * seconds);
        transform.Position = mFigure.Transform.Position;
        float upwardSpeed = mBody.Velocity.Y;
        mFigure.pVelocity = mFigure.pVelocity with { Y = upwardSpeed };
        if ((sides & Sides.Above) != 0 && upwardSpeed > 0f)
        {
            mBody.Velocity = mBody.Velocity with { Y = 0f };
        }
        else if ((sides & Sides.Below) != 0 && upwardSpeed < 0f)
        {
            Rebound(mFigure, -upwardSpeed * (mFigure._AvatarBounceParams?._BounceDissipatingFactor ?? 0f));
        }
    }

    /// <summary>Ends the bouncing; otherwise the figure would stay in the air.</summary>
    protected override void OnDestroyed() => StopBouncing();

    private void Rebound(AvatarController figure, float upwardSpeed)
    {
        // With a factor of 0.7 and a threshold of 1, a landing at speed 2 rebounds at 1.4; the
        // next landing, at 1.4, gives 0.98 and ends the bouncing.
        bool isOver = upwardSpeed < mStopThreshold;
        // Must be set before StopBouncing, which copies this velocity to the figure.
        mBody.Velocity = mBody.Velocity with { Y = isOver ? 0f : upwardSpeed };
        if (isOver)
        {
            StopBouncing();
        }
        else
        {
            figure.PlayBounceSound(true);
        }
    }
}
