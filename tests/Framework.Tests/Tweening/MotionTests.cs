/*
 * Plays tweens on one object by advancing the Runtime in small frames and looks at the path as
 * well as the end. The first two tests record the extremes on the way, and the third cuts its
 * tweens short with Complete.
 */
using Veltrix.Tweening;

namespace Framework.Tests.Tweening;

public sealed class MotionTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly SceneObject thing;

    public MotionTests() => thing = new SceneObject("Thing");

    [Fact]
    public void A_jump_rises_and_lands_at_its_target()
    {
        float highest = 0f;
        Tween.JumpLocalFromHere(thing, new Vector3(10f, 0f, 0f), height: 5f, jumps: 1, seconds: 0.5f);
        // 40 frames of 1/60 second are about 0.67 seconds, so the tween of 0.5 seconds is over
        // when its end is compared.
        for (int i = 0; i < 40; i++)
        {
            game.Advance(1f / 60f);
            highest = Math.Max(highest, thing.Transform.LocalPosition.Y);
        }
        Assert.Equal(5f, highest, 0.2f);
        Assert.Equal(new Vector3(10f, 0f, 0f), thing.Transform.LocalPosition);
    }

    [Fact]
    public void A_scale_punch_ends_at_the_original_size()
    {
        thing.Transform.LocalScale = new Vector3(2f);
        float largest = 0f;
        float smallest = 9f;
        Tween.PunchScale(thing, new Vector3(1f), 0.5f, vibrations: 1, elasticity: 0.5f);
        for (int i = 0; i < 40; i++)
        {
            game.Advance(1f / 60f);
            largest = Math.Max(largest, thing.Transform.LocalScale.X);
            smallest = Math.Min(smallest, thing.Transform.LocalScale.X);
        }
        // From 2, a punch of 1 swings up without passing 3, then back below the original size, and
        // settles at exactly 2.
        Assert.InRange(largest, 2.5f, 3f);
        Assert.InRange(smallest, 1.7f, 1.95f);
        Assert.Equal(new Vector3(2f), thing.Transform.LocalScale);
    }

    [Fact]
    public void Completing_tweens_ends_them_at_once_and_calls_back()
    {
        int callbackCount = 0;
        Tween.MoveFromHere(thing, new Vector3(10f, 0f, 0f), 1f, onComplete: _ => callbackCount++);
        // The scale tween is still in its delay after 0.1 seconds, yet Complete takes it to its
        // end as well and both callbacks run.
        Tween.ScaleFromHere(thing, new Vector3(3f), 1f, delay: 0.5f, onComplete: _ => callbackCount++);
        game.Advance(0.1f);
        Tween.Complete(thing);
        Assert.Equal((new Vector3(10f, 0f, 0f), new Vector3(3f), 2), (thing.Transform.Position, thing.Transform.LocalScale, callbackCount));
        Assert.False(Tween.IsRunning(thing));
    }

    public void Dispose() => game.Dispose();
}
