/*
 * Checks two scene parts by letting simulated time pass: the timer that returns pooled objects,
 * and the part that scales an object.
 */
using Brindlemoor.SceneParts;

namespace Game.Tests.SceneParts;

public sealed class ScenePartTests
{
    [Fact]
    public void Expired_objects_return_to_the_pool_and_are_reused()
    {
        var hand = new SimulatedInput();
        using var game = new Runtime(new RuntimeOptions { Input = hand });
        ObjectPool pool = new SceneObject("Pool").Add<ObjectPool>();
        SceneObject spark = new("Spark") { IsActive = false };
        ObSelfDestructTimer timer = spark.Add<ObSelfDestructTimer>();
        timer._Pool = pool;
        SceneObject first = pool.Spawn(spark);
        SceneObject second = pool.Spawn(spark);
        Assert.NotSame(first, second);
        first.Transform.LocalPosition = Vector3.One;
        // The second object goes back by hand and the first one later by its timer, so the pool
        // gets them in the order second, first.
        pool.Despawn(second);
        hand.Wait(0.9f);
        Assert.True(first.IsActive);
        hand.Wait(0.2f);
        Assert.False(first.IsActive);
        // The object returned last comes out first.
        Assert.Equal([first, second], [pool.Spawn(spark), pool.Spawn(spark)]);
        Assert.Equal((Vector3.Zero, true), (first.Transform.LocalPosition, first.IsActive));
        hand.Wait(0.5f);
        // The timer has started afresh. With the 1.1 seconds of its first life still counted, the
        // object would be gone by now.
        Assert.True(first.IsActive);
    }
    [Fact]
    public void An_object_reaches_its_final_scale()
    {
        var hand = new SimulatedInput();
        using var game = new Runtime(new RuntimeOptions { Input = hand });
        SceneObject flower = new("Flower");
        flower.Add<Scale>()._EndScale = new Vector3(3f);
        hand.Wait(1.1f);
        // The comparison is exact, so the scale must end on the target and not just near it.
        Assert.Equal(new Vector3(3f), flower.Transform.LocalScale);
    }
}
