namespace Framework.Tests.Core;

public sealed class SingletonTests
{
    [Fact]
    public void Only_one_of_two_copies_that_start_together_is_kept()
    {
        using var game = new Runtime(new RuntimeOptions());
        new SceneObject("One").Add<Keeper>();
        new SceneObject("Other").Add<Keeper>();
        game.Step(0.1f);
        Assert.Single(Finder.AllOfType<Keeper>());
        Assert.True(Keeper.pInstance == Finder.OfType<Keeper>());
    }

    [Fact]
    public void A_copy_in_a_later_scene_is_destroyed()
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
