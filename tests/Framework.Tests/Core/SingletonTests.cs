namespace Framework.Tests.Core;

public sealed class SingletonTests
{
    [Fact]
    public void Of_two_copies_that_start_together_one_stays()
    {
        using var game = new Runtime(new RuntimeOptions());
        new SceneObject("One").Add<Keeper>();
        new SceneObject("Other").Add<Keeper>();
        game.Step(0.1f);
        Assert.Single(Finder.AllOfType<Keeper>());
        Assert.True(Keeper.pInstance == Finder.OfType<Keeper>());
    }

    [Fact]
    public void A_kept_one_outlives_the_copy_of_a_later_scene()
    {
        using var game = new Runtime(new RuntimeOptions());
        Keeper first = new SceneObject("First").Add<Keeper>();
        game.Step(0.1f);
        new SceneObject("Later").Add<Keeper>();
        game.Step(0.1f);
        Assert.True(Keeper.pInstance == first);
        Assert.Single(Finder.AllOfType<Keeper>());
    }

    private sealed class Keeper : Singleton<Keeper>;
}
