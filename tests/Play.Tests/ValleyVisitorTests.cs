/*
 * Plays in the Sanctuary scene with clicks and held keys: a story followed by a ride on the
 * creature that tells it, and the behaviour of a small pet. The constructor enters the scene
 * before each test and keeps the figure's controller. The tests then let time pass with Wait and
 * read the outcome from the figure, the current pet and the objects in the scene.
 */
using Brindlemoor.Sanctuary;
using Veltrix.Avatars;
using Veltrix.Pet;
using Veltrix.Scenery;

namespace Play.Tests;

/// <summary>The strange creature in the valley, on which the player's figure can ride.</summary>
public sealed class ValleyVisitorTests : IDisposable
{
    private readonly GameRun run = new();
    /// <summary>
    /// Belongs to the first visit. After leaving the scene and coming back, the test gets the
    /// controller from AvAvatar.pObject again.
    /// </summary>
    private readonly AvatarController figure;

    public ValleyVisitorTests()
    {
        run.EnterFigureScene("Sanctuary");
        figure = AvAvatar.pObject!.Get<AvatarController>()!;
    }

    /// <summary>
    /// Assert.Null looks at the reference alone, so an instance that merely compares equal to null
    /// is turned into a real null.
    /// </summary>
    private static SanctuaryPet? Pet => SanctuaryManager.pCurPetInstance is var pet && pet != null ? pet : null;

    public void Dispose() => run.Dispose();

    [Fact]
    public void A_strange_creature_tells_its_story_and_flies_to_the_stars()
    {
        run.WaitUntil(static () => Finder.ByName("PfStranger") != null);
        run.Hand.Wait(1f);
        ObjectClickable creature = Finder.ByName("PfStranger")!.Get<ObjectClickable>()!;
        // The first click starts the story, during which the figure is hidden. The click after it
        // has ended starts the ride.
        creature.ProcessMouseUp();
        run.Hand.Wait(1f);
        Assert.Equal((false, true), (AvAvatar.pObject!.IsActive, Finder.OfType<StrangeCreature>()!._Story.Owner.IsActive));
        run.WaitUntil(static () => AvAvatar.pObject!.IsActive);
        Assert.Null(Pet);

        // A figure that was turned into a cub can't ride, so it gets its own shape back.
        Wait(0.5f);
        run.Tap("Morph");
        Wait(0.2f);
        Assert.NotNull(Finder.ByName("PfMorphCub(Clone)"));
        FigureButtons buttons = Finder.OfType<FigureButtons>()!;
        Assert.Equal((true, false, false), (buttons._Morph.pVisible, buttons._Splash.pVisible, buttons._Cast.pVisible));
        creature.ProcessMouseUp();
        run.WaitUntil(static () => Pet != null && Pet.pIsMounted);
        Wait(0.2f);
        Assert.Null(Finder.ByName("PfMorphCub(Clone)"));
        Assert.Equal(("Zephra", true), (Pet!.pData!.Name, figure.pPlayerMounted));
        Wait(0.2f, KeyCode.Space);
        // Releases the key, so that the next Space is a second press and not a longer first one.
        Wait(0.1f);
        Wait(0.2f, KeyCode.Space);
        Wait(1f, KeyCode.Space, KeyCode.W);
        Assert.Equal((AvatarSubState.FLYING, PetSpecialSkillType.FLY), (figure.pSubState, Pet.pCurrentSkillType));

        float speed = figure.pFlightSpeed;
        // One unit below the star, close enough for the ride to pick it up.
        AvAvatar.position = Finder.OfType<SpeedStar>()!.Transform.Position - Vector3.UnitY;
        Wait(0.5f);
        Assert.Equal(SanctuaryPowerUpType.SPEED, Pet.pPowerUpType);
        Assert.True(figure.pFlightSpeed > speed + 1f);

        // The player leaves the valley in the middle of the ride.
        run.Tap("Back");
        run.WaitUntil(() => run.IsSceneReady("Workbench"));
        Assert.Null(Pet);
        run.Hand.Wait(1f);
        run.Tap("Sanctuary");
        run.WaitUntil(() => run.IsSceneReady("Sanctuary"));
        Wait(1f);
        Assert.Equal(
            (false, AvatarSubState.NORMAL, true), (AvAvatar.pObject!.Get<AvatarController>()!.pPlayerMounted, AvAvatar.pSubState, AvAvatar.pInputEnabled));
    }

    [Fact]
    public void A_small_pet_follows_the_player_and_does_tricks()
    {
        run.WaitUntil(static () => Finder.ByName("Pet") != null);
        PsPet small = Finder.ByName("Pet")!.Get<PsPet>()!;
        AvAvatar.SetPosition(new Vector3(0f, 0.2f, 0f));
        Wait(4f, KeyCode.W);
        // The keys are released for four seconds, so the pet can catch up before the distance is
        // measured.
        Wait(4f);
        Assert.InRange(Vector3.Distance(AvAvatar.position, small.transform.Position), 0.5f, 3f);
        small.OnPointerClick(new PointerEvent());
        Wait(0.1f);
        Assert.StartsWith("Trick", small.GetCurrentAnimation(), StringComparison.Ordinal);
    }

    [Fact]
    public void A_small_pet_does_not_climb_the_signpost()
    {
        run.WaitUntil(static () => Finder.ByName("Pet") != null);
        PsPet small = Finder.ByName("Pet")!.Get<PsPet>()!;
        Vector3 sign = Finder.OfType<Signpost>()!.Transform.Position;
        small.transform.Position = sign;
        small.FallToGround();
        // The pet was dropped at the foot of the signpost. Landing more than 0.3 above it would
        // mean that the post was taken for ground.
        Assert.Equal(sign.Y, small.transform.Position.Y, 0.3f);
    }

    private void Wait(float seconds, params ReadOnlySpan<KeyCode> heldKeys)
    {
        // Cleared before and after, so no key stays held into the next step. A call without keys
        // is a pause with everything released.
        run.Hand.HeldKeys.Clear();
        foreach (KeyCode key in heldKeys)
        {
            run.Hand.HeldKeys.Add(key);
        }
        run.Hand.Wait(seconds);
        run.Hand.HeldKeys.Clear();
    }
}
