/*
 * Plays spell casts on a bare figure with one elbow joint and judges them by the joint's child
 * count and the sparks in the scene.
 */
namespace Play.Tests;

/// <summary>A figure casts a spell with a gauntlet that is downloaded for it.</summary>
public sealed class SpellCastTests
{
    [Fact]
    public void The_gauntlet_appears_with_the_first_cast_and_disappears_after_the_last()
    {
        using var stage = new HubStage();
        AvatarSpellCast spells = new SceneObject("Figure").Add<AvatarSpellCast>();
        var elbow = new SceneObject("R_Elb_J", spells.Transform);
        spells._ParticleEffect = Runtime.Current.Assets.LoadBuiltIn<SceneObject>("PfSpellSparks");
        spells.PlaySpellCastAnim();
        stage.Run.WaitUntil(() => elbow.Transform.ChildCount == 1 && Finder.ByName("Sparks") != null);
        Assert.Equal(2, elbow.GetAllBelow<MeshRenderer>().Length);

        // The removal is requested before the second cast, and the elbow must still become empty
        // after it.
        spells.DetatchGauntletLater();
        spells.PlaySpellCastAnim();
        stage.Run.WaitUntil(() => elbow.Transform.ChildCount == 0 && Finder.ByName("Sparks") == null);
        spells.PlaySpellCastAnim();
        stage.Run.WaitUntil(() => elbow.Transform.ChildCount == 1);
        EngineObject.Destroy(spells.Owner);
        // Destroying the figure must also release its download, so the wait ends when the resource
        // list no longer names it.
        stage.Run.WaitUntil(static () => !ResourceManager.GetResourcesList().Exists(static line => line.Contains("avatarspell", StringComparison.Ordinal)));
    }
}
