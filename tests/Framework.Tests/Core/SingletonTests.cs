/*
 * Checks that Singleton keeps one component of a type and that pInstance refers to it. A step of
 * the runtime follows the adding of components before the tests count what is left.
 */
namespace Framework.Tests.Core;

public sealed class SingletonTests
{
    [Fact]
    public void Only_one_of_two_copies_that_start_together_is_kept()
    {
        using var game = new Runtime(new RuntimeOptions());
        new SceneObject("One").Add<TestSingleton>();
        new SceneObject("Other").Add<TestSingleton>();
        // Both copies exist before this step. Either may survive, so the test only requires that
        // pInstance is the survivor.
        game.Step(0.1f);
        Assert.Single(Finder.AllOfType<TestSingleton>());
        Assert.True(TestSingleton.pInstance == Finder.OfType<TestSingleton>());
    }

    [Fact]
    public void A_copy_in_a_later_scene_is_destroyed()
    {
        using var game = new Runtime(new RuntimeOptions());
        TestSingleton first = new SceneObject("First").Add<TestSingleton>();
        game.Step(0.1f);
        new SceneObject("Later").Add<TestSingleton>();
        // Here the first copy has already been through a step, so it must be the one that stays.
        game.Step(0.1f);
        Assert.True(TestSingleton.pInstance == first);
        Assert.Single(Finder.AllOfType<TestSingleton>());
    }

    private sealed class TestSingleton : Singleton<TestSingleton>;
}
