/*
 * Flies, brakes and swims on a pet in the valley by holding keys and stepping the game.
 * OwnPet.EnterValley supplies the pet, and mounting it must come before any key. Failed checks
 * print the rider's state and position, since the outcome depends on physics and timing.
 */
using Veltrix.Avatars;
using Veltrix.Pet;
using Veltrix.Tutorials;

namespace Play.Tests;

/// <summary>A rider takes off with a second jump, and lands by braking.</summary>
public sealed class TakeOffTests : IDisposable
{
    private readonly GameRun run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void A_second_jump_takes_off_at_any_moment_and_frame_rate()
    {
        SanctuaryPet gryph = OwnPet.EnterValley(run, OwnPet.GRYPH, RaisedPetStage.ADULT);
        AvatarController figure = AvAvatar.pObject!.Get<AvatarController>()!;
        // Ten frames a second and sixty are both tried, because a short key press may last for
        // only a single slow frame.
        foreach (float frame in (float[])[0.1f, 1f / 60f])
        {
            foreach (float pause in (float[])[0.1f, 0.3f, 0.5f, 0.6f, 0.8f])
            {
                gryph.Mount(figure.Owner, PetSpecialSkillType.RUN);
                Wait(0.5f);
                Press();
                Wait(pause);
                Press();
                Wait(0.5f);
                Assert.True(
                    figure.pSubState == AvatarSubState.FLYING && AvAvatar.position.Y > 2f,
                    $"Frames of {frame} s, and {pause} s between the jumps: {figure.pSubState} at {AvAvatar.position}");
                // Each round must begin on the ground. The rider is taken off the pet, set back to
                // the normal state and moved to the same spot before the next pause is tried.
                gryph.OnFlyDismountImmediate(figure.Owner, false);
                AvAvatar.pSubState = AvatarSubState.NORMAL;
                AvAvatar.TeleportTo(new Vector3(0f, 0.1f, -9f));
                Wait(1f);
            }

            void Press()
            {
                run.Hand.HeldKeys.Add(KeyCode.Space);
                Wait(0.1f);
                run.Hand.HeldKeys.Remove(KeyCode.Space);
            }

            void Wait(float seconds)
            {
                // Rounding keeps a tiny division error from adding a frame. Half a second makes 5
                // frames of 0.1 seconds, or 30 at sixty a second.
                for (int i = 0; i < MathF.Round(seconds / frame); i++)
                {
                    run.Hand.StepGame(frame);
                }
            }
        }
    }

    [Theory]
    [InlineData(RaisedPetStage.ADULT)]
    [InlineData(RaisedPetStage.TITAN)]
    public void Braking_over_the_pond_ends_in_the_water_and_jumping_takes_off_again(RaisedPetStage stage)
    {
        SanctuaryPet gryph = OwnPet.EnterValley(run, OwnPet.GRYPH, stage);
        // The rider starts in the air above the pond, so that braking brings the pet down on
        // water.
        AvAvatar.TeleportTo(new Vector3(24f, 3f, 0f));
        gryph.Mount(AvAvatar.pObject!, PetSpecialSkillType.FLY);
        run.WaitUntil(static () => AvAvatar.pSubState == AvatarSubState.FLYING);
        run.Hand.HeldKeys.Add(KeyCode.B);
        run.WaitUntil(static () => AvAvatar.pSubState == AvatarSubState.SWIMMING, seconds: 15f);
        run.Hand.HeldKeys.Clear();
        run.Hand.Wait(1f);
        Assert.Equal((true, AvatarSubState.SWIMMING), (gryph.pIsMounted, AvAvatar.pSubState));
        // Two jumps are needed, as on land: the second one takes off. The key is released in
        // between, so that they count as separate presses.
        for (int jump = 0; jump < 2; jump++)
        {
            run.Hand.HeldKeys.Add(KeyCode.Space);
            run.Hand.Wait(0.1f);
            run.Hand.HeldKeys.Clear();
            run.Hand.Wait(0.9f);
        }
        run.Hand.Wait(0.5f);
        Assert.True(AvAvatar.pSubState == AvatarSubState.FLYING && AvAvatar.position.Y > 1f, $"{AvAvatar.pSubState} at {AvAvatar.position}");
    }

    [Fact]
    public void A_young_pet_carries_its_rider_above_the_water()
    {
        SanctuaryPet fox = OwnPet.EnterValley(run, OwnPet.FOX, RaisedPetStage.TEEN);
        run.WaitUntil(static () => TutorialManager._CurrentActiveTutorialObject != null);
        // The tutorial that starts with this pet is closed first, so that it can't interfere with
        // the ride.
        Finder.OfType<TutorialManager>()!.Exit();
        AvAvatar.TeleportTo(new Vector3(24f, 0f, 0f));
        fox.Mount(AvAvatar.pObject!, PetSpecialSkillType.RUN);
        run.WaitUntil(static () => AvAvatar.pSubState == AvatarSubState.SWIMMING);
        run.Hand.Wait(2f);
        run.SaveScreenshot("young pet in the pond");
        // Measured from the pond's own height, so a positive value means that the seat is above
        // the surface wherever the pond lies.
        float seatHeight = fox.FindBoneTransform(fox._Bone_Seat)!.Position.Y - Finder.ByName("Pond")!.Transform.Position.Y;
        Assert.True(fox.pIsMounted && seatHeight > 0f, $"The seat is at {seatHeight}.");
    }
}
