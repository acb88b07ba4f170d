/*
 * Follows the player's ride on a fox from mounting through flying and landing to dismounting, with
 * the speed power-ups, clips and petting that depend on it. The constructor registers the mount
 * listener, initializes the fox and gives it the player, in that order, before each test. Mount
 * only requests the ride and a later frame completes it, so tests wait briefly before they look at
 * the pet. Mount changes are collected in the events list, which starts empty because xUnit
 * creates a new instance for each test.
 */
using Veltrix.Pet;

namespace Framework.Tests.Pets;

/// <summary>Tests how a pet carries the player.</summary>
public sealed class RidingTests : IDisposable
{
    /// <summary>
    /// Field initializers run from top to bottom, so the stage exists before AddPlayer is called.
    /// The fox is set in the constructor because an initializer cannot read another instance field.
    /// </summary>
    private readonly FoxStage stage = new();
    private readonly SanctuaryPet fox;
    private readonly AvatarController player = FoxStage.AddPlayer();
    private readonly List<(bool, PetSpecialSkillType)> events = [];

    public RidingTests()
    {
        fox = stage.Fox;
        SanctuaryPet.AddMountEvent(fox, OnMountChanged);
        // The same handler is added twice on purpose: the ride test expects one event per change,
        // so a duplicate must not count.
        SanctuaryPet.AddMountEvent(fox, OnMountChanged);
        stage.InitFox();
        fox.SetAvatar(player.transform, false, false);
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_ride_becomes_a_flight_that_lands_and_ends()
    {
        fox.Mount(player.Owner, PetSpecialSkillType.RUN);
        // The player counts as mounted at once, but the pet is only pending until the next frames.
        Assert.Equal((true, false, true), (fox.pMountPending, fox.pIsMounted, player.pPlayerMounted));
        stage.Wait(0.1f);
        Assert.Equal((false, true, PetSpecialSkillType.RUN, true), (fox.pMountPending, fox.pIsMounted, fox.pCurrentSkillType, SanctuaryManager.pMountedState));
        Assert.Equal((player._FlyingBone, Vector3.Zero), (fox.transform.Parent, fox.transform.LocalPosition));
        // The rider's figure sits about 1 above its parent, and goes back to zero after the
        // dismount below.
        Assert.Equal(2f, player.transform.Find("Avatar")!.LocalPosition.Y + 1f, 0.01f);

        // Gliding while mounted turns the ride into a flight without a second call to Mount.
        player.SendBelow("StartGliding");
        stage.Wait(0.1f);
        Assert.Equal((true, PetSpecialSkillType.FLY, AvatarSubState.FLYING), (fox.pIsFlying, fox.pCurrentSkillType, AvAvatar.pSubState));
        fox.OnFlyLanding(player.Owner);
        // Landing ends the flight but not the ride, so the pet stays mounted.
        Assert.Equal((false, true, AvatarSubState.NORMAL), (fox.pIsFlying, fox.pIsMounted, AvAvatar.pSubState));

        stage.Listener.Events.Clear();
        fox.OnFlyDismount(player.Owner, true);
        Assert.Equal((false, false, null, 0f), (fox.pIsMounted, player.pPlayerMounted, fox.transform.Parent, MathF.Round(fox.transform.Position.Y, 2)));
        Assert.Equal(Vector3.Zero, player.transform.Find("Avatar")!.LocalPosition);
        // The change to flying and back raises no event, and the dismount reports RUN again.
        Assert.Equal([(true, PetSpecialSkillType.RUN), (false, PetSpecialSkillType.RUN)], events);
        Assert.Equal((false, stage.Listener.Owner), (SanctuaryManager.pMountedState, fox._ActionDoneMessageObject));
    }

    /// <summary>The game checks in every frame whether the rider wears a suit to glide away in.</summary>
    [Fact]
    public void Flying_on_a_pet_allocates_no_memory()
    {
        player._FlyingData = new AvatarFlyingData();
        // At this height the pet cannot reach the ground, so landing does not disturb the
        // measurement.
        player.transform.Position = new Vector3(0f, 1000f, 0f);
        stage.Settings._UpdateFrequency = 1e6f;
        fox.Mount(player.Owner, PetSpecialSkillType.FLY);
        stage.Wait(1f);
        Assert.Equal(0, Allocations.LeastOf(_ => stage.Meadow.Process.Game.Step(0.02f)));
        // Confirms that the measured frames really belonged to a flight.
        Assert.True(fox.pIsFlying);
    }

    [Fact]
    public void The_player_cannot_dismount_in_the_air_where_that_is_forbidden()
    {
        fox._NoFlyingLanding = true;
        fox.Mount(player.Owner, PetSpecialSkillType.FLY);
        stage.Wait(0.1f);
        fox.OnFlyDismount(player.Owner, true);
        // The refused dismount leaves the pet mounted and sets the take-off timer to 0.8. Single
        // fails if a dismount event had been added to the mount event.
        Assert.Equal((true, 0.8f, true), (fox.pIsMounted, player.pFlyTakeOffTimer, events.Single().Item1));
    }

    [Fact]
    public void Young_pets_cannot_be_mounted_and_flightless_pets_only_run()
    {
        fox.SetTypeInfo(stage.Type, false);
        // This minimum lies above the fox's age, so Mount must leave neither a pending ride nor a
        // mounted player.
        stage.Type._MinAgeToMount = 9;
        Assert.False(fox.IsMountAllowed());
        fox.Mount(player.Owner, PetSpecialSkillType.RUN);
        stage.Wait(0.1f);
        Assert.Equal((false, false, false), (fox.pIsMounted, fox.pMountPending, player.pPlayerMounted));
        (stage.Type._MinAgeToMount, fox.pIsFlightless) = (0, true);
        // Flying is requested, but a flightless pet is mounted for running instead.
        fox.Mount(player.Owner, PetSpecialSkillType.FLY);
        stage.Wait(0.1f);
        Assert.Equal(PetSpecialSkillType.RUN, fox.pCurrentSkillType);
    }

    [Fact]
    public void A_speed_power_up_ends_after_its_duration()
    {
        fox._PowerUpData = [new() { _Type = SanctuaryPowerUpType.SPEED, _Duration = 2, _Value = 0.5f }];
        fox.Mount(player.Owner, PetSpecialSkillType.RUN);
        stage.Wait(0.1f);
        float normalSpeed = player.pMaxForwardSpeed;
        fox.StartPowerUp(SanctuaryPowerUpType.SPEED, null);
        // A second start must not add up: the speed is 1.5 times the normal one, not 2 or 2.25
        // times.
        fox.StartPowerUp(SanctuaryPowerUpType.SPEED, null);
        Assert.Equal(normalSpeed * 1.5f, player.pMaxForwardSpeed, 0.001f);
        stage.Wait(2.2f);
        Assert.Equal(normalSpeed, player.pMaxForwardSpeed, 0.001f);
        fox.StartPowerUp(SanctuaryPowerUpType.SPEED, null);
        // Destroying the pet while its power-up still runs must give the player the normal speed
        // back.
        EngineObject.Destroy(fox.Owner);
        stage.Wait(0.1f);
        Assert.Equal(normalSpeed, player.pMaxForwardSpeed, 0.001f);
    }

    [Fact]
    public void Flying_clips_follow_the_steering()
    {
        fox.Mount(player.Owner, PetSpecialSkillType.FLY);
        stage.Wait(0.1f);
        player.pFlyingRoll = 0.25f;
        for (int i = 0; i < 10; i++)
        {
            // One unit in each 0.05 seconds is a speed of 20 units per second, kept up for half a
            // second while the roll stays at 0.25.
            player.transform.Position += Vector3.UnitX;
            stage.Wait(0.05f);
        }
        ClipPlayer clips = fox.animation!;
        // How the weight is shared between turning and banking is left open; only their sum must
        // be about 1.
        Assert.Equal(1f, clips["FlyTurnLeft"]!.Weight + clips["BankingLeft"]!.Weight, 0.05f);
        Assert.Equal((0f, 0f, 0f), (clips["FlyForward"]!.Weight, clips["FlyForwardGlide"]!.Weight, clips["BankingRight"]!.Weight));

        // A requested animation has priority over the flying clips.
        fox.pAnimToPlay = "Refuse";
        // Leaves time for the blend from the flying clips to the requested one to finish.
        stage.Wait(0.8f);
        Assert.Equal((1f, 0f), (clips["Refuse"]!.Weight, clips["FlyTurnLeft"]!.Weight + clips["BankingLeft"]!.Weight));
    }

    [Fact]
    public void Food_makes_the_player_faster_on_foot_too()
    {
        fox._PowerUpData = [new() { _Type = SanctuaryPowerUpType.SPEED, _Duration = 2, _Value = 0.5f }];
        float normalSpeed = player.pMaxForwardSpeed;
        // The fox is not mounted in this test, so the bonus has to reach a player on foot.
        fox.StartPowerUp(SanctuaryPowerUpType.SPEED, "-1/-1");
        Assert.Equal(normalSpeed * 1.5f, player.pMaxForwardSpeed, 0.001f);
        stage.Wait(2.2f);
        Assert.Equal((normalSpeed, SanctuaryPowerUpType.NONE), (player.pMaxForwardSpeed, fox.pPowerUpType));
    }

    [Fact]
    public void Mounting_a_pet_ends_petting()
    {
        fox.SetCamera(stage.Meadow.Camera);
        fox.SetCanBePetted(true);
        // The head's place on the screen is worked out through the camera, so that the press lands
        // on it.
        Vector3 headOnScreen = stage.Meadow.Camera.WorldToScreen(fox.GetHeadPosition());
        (stage.Meadow.Hand.MousePosition, stage.Meadow.Hand.MouseButtons) = (new Vector2(headOnScreen.X, headOnScreen.Y), 1);
        stage.Wait(1f);
        Assert.Equal((true, "GlassDownPetHead"), (fox.pIsPetting, fox.pAnimToPlay));
        fox.Mount(player.Owner, PetSpecialSkillType.RUN);
        stage.Wait(0.1f);
        // Mounting also clears the requested petting clip, which would otherwise take priority
        // over the riding clips.
        Assert.Equal((true, false, ""), (fox.pIsMounted, fox.pIsPetting, fox.pAnimToPlay));
    }

    [Fact]
    public void A_pet_that_was_hidden_follows_the_player_again()
    {
        // The player is moved far from the fox, so a target left near the starting point would
        // fall outside the range checked below.
        player.transform.Position = new Vector3(40f, 0f, 0f);
        stage.Wait(1f);
        fox.Owner.IsActive = false;
        stage.Wait(0.1f);
        fox.Owner.IsActive = true;
        stage.Wait(1f);
        Assert.InRange(fox.mAvatarTarget!.Position.X, 38f, 42f);
    }

    private void OnMountChanged(bool isMount, PetSpecialSkillType skill) => events.Add((isMount, skill));
}
