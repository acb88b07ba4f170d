namespace Veltrix.Avatars;

/// <summary>Carries a figure while it bounces on something soft. The figure's controller makes it, and tells it how fast it is.</summary>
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

    /// <summary>What gravity and the stick add in this frame.</summary>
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
        if (!mIsSteered)
        {
            mBody.Velocity += new Vector3(0f, mFigure.pGravity * mFigure.pGravityMultiplier * seconds, 0f);
        }
        mIsSteered = false;
        Sides sides = mFigure.pController.Move(mBody.Velocity * seconds);
        transform.Position = mFigure.Transform.Position;
        float upwards = mBody.Velocity.Y;
        mFigure.pVelocity = mFigure.pVelocity with { Y = upwards };
        if ((sides & Sides.Above) != 0 && upwards > 0f)
        {
            mBody.Velocity = mBody.Velocity with { Y = 0f };
        }
        else if ((sides & Sides.Below) != 0 && upwards < 0f)
        {
            Rebound(mFigure, -upwards * (mFigure._AvatarBounceParams?._BounceDissipatingFactor ?? 0f));
        }
    }

    /// <summary>The figure would hang in the air without this.</summary>
    protected override void OnDestroyed() => StopBouncing();

    private void Rebound(AvatarController figure, float upwards)
    {
        bool isOver = upwards < mStopThreshold;
        mBody.Velocity = mBody.Velocity with { Y = isOver ? 0f : upwards };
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
