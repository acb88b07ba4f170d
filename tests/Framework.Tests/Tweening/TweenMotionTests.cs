/*
 * Advances a Runtime frame by frame and checks jump, punch and completion tweens on a single
 * object. The object is created in the constructor body, after the field initialiser has made the
 * Runtime, and each test gets a new pair because xUnit creates an instance per test.
 */
using Veltrix.Tweening;

namespace Framework.Tests.Tweening;

public sealed class TweenMotionTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly SceneObject target;

    public TweenMotionTests() => target = new SceneObject("Thing");

    [Fact]
    public void A_jump_rises_and_lands_at_its_target()
    {
        float highest = 0f;
        Tween.JumpLocalFromHere(target, new Vector3(10f, 0f, 0f), height: 5f, jumps: 1, seconds: 0.5f);
        for (int i = 0; i < 40; i++)
        {
            game.Advance(1f / 60f);
            highest = Math.Max(highest, target.Transform.LocalPosition.Y);
        }
        // The highest point is taken from single frames, so it may miss the true peak a little;
        // the landing point has to be exact.
        Assert.Equal(5f, highest, 0.2f);
        Assert.Equal(new Vector3(10f, 0f, 0f), target.Transform.LocalPosition);
    }

    [Fact]
    public void A_scale_punch_ends_at_the_original_size()
    {
        target.Transform.LocalScale = new Vector3(2f);
        float largest = 0f;
        // Starts above the sizes that the punch reaches, so that the first frame already replaces
        // it.
        float smallest = 9f;
        Tween.PunchScale(target, new Vector3(1f), 0.5f, vibrations: 1, elasticity: 0.5f);
        for (int i = 0; i < 40; i++)
        {
            game.Advance(1f / 60f);
            largest = Math.Max(largest, target.Transform.LocalScale.X);
            smallest = Math.Min(smallest, target.Transform.LocalScale.X);
        }
        Assert.InRange(largest, 2.5f, 3f);
        Assert.InRange(smallest, 1.7f, 1.95f);
        Assert.Equal(new Vector3(2f), target.Transform.LocalScale);
    }

    [Fact]
    public void Completing_tweens_ends_them_at_once_and_calls_back()
    {
        int callbackCount = 0;
        Tween.MoveFromHere(target, new Vector3(10f, 0f, 0f), 1f, onComplete: _ => callbackCount++);
        Tween.ScaleFromHere(target, new Vector3(3f), 1f, delay: 0.5f, onComplete: _ => callbackCount++);
        // Only 0.1 of 1 second has passed and the second tween waits for 0.5, so the end values
        // compared below can come from Complete alone.
        game.Advance(0.1f);
        Tween.Complete(target);
        Assert.Equal((new Vector3(10f, 0f, 0f), new Vector3(3f), 2), (target.Transform.Position, target.Transform.LocalScale, callbackCount));
        Assert.False(Tween.IsRunning(target));
    }

    public void Dispose() => game.Dispose();
}
