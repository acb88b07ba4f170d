/*
 * Plays whole situations in which a mounted or swimming pet meets its surroundings: the ground, a
 * climbable wall, a bed, a second pet and a pond. Each test builds its own stage, brings the pet
 * into the situation, advances the game and compares the resulting states. Mounting, loading and
 * removal finish in later frames, so the advances between calls and assertions are needed. The
 * current pet is kept in static members of SanctuaryManager, which several tests read again after
 * each change, because riding another pet replaces it.
 */
using Framework.Tests.Avatars;
using Veltrix.Pet;

namespace Framework.Tests.Pets;

/// <summary>Tests pets with their riders when they meet walls, water, beds and other pets.</summary>
public sealed class RiderObstacleTests
{
    [Fact]
    public void Braking_in_the_air_makes_the_pet_land()
    {
        using var stage = new FlightStage();
        SanctuaryPet pet = new SceneObject("Pet").Add<SanctuaryPet>();
        pet.pAge = RaisedPetData.GetAgeIndex(RaisedPetStage.ADULT);
        SanctuaryManager.pCurPetInstance = pet;
        stage.Drop(8f);
        stage.Figure.SetMounted(true);
        AvAvatar.pSubState = AvatarSubState.FLYING;
        stage.Figure.SetFlyingState(FlyingState.TakeOff);
        stage.Wait(1f);
        float height = stage.FigurePosition.Y;
        stage.Wait(1f);
        // The height stays the same for a second without input, so the descent that follows is due
        // to the held key.
        Assert.Equal(height, stage.FigurePosition.Y, 2);
        stage.Wait(6f, KeyCode.B);
        Assert.Equal((0f, true), (MathF.Round(stage.FigurePosition.Y, 1), stage.Figure.OnGround()));
    }

    [Fact]
    public void Riders_do_not_climb_walls()
    {
        using var stage = new FlightStage();
        stage.Figure._WallClimbParams = new AvatarWallClimbParams { _AttachAngle = 30f, _AttachOffset = 0.5f, _RaycastDistance = 1.5f };
        // The spread keeps the existing states and adds one for climbing, without gravity.
        stage.Figure._StateData = [.. stage.Figure._StateData, new() { _State = AvatarSubState.WALLCLIMB, _Gravity = 0f }];
        // The wall fills z from 3.5 to 4.5. The climbing area below fills 2.5 to 4.5, so it
        // reaches one unit out in front of the wall.
        BoxCollider wall = PetStage.AddGround("Wall", new Vector3(0f, 5f, 4f), new Vector3(10f, 10f, 1f), Utilities.GetLayer("Wall"));
        BoxCollider climbArea = PetStage.AddGround("Hold", new Vector3(0f, 5f, 3.5f), new Vector3(10f, 10f, 2f));
        (climbArea.IsTrigger, climbArea.Owner.Tag) = (true, "WallClimb");
        stage.Figure.SetMounted(true);
        stage.Wait(2f, KeyCode.W);
        Assert.Equal(AvatarSubState.NORMAL, stage.Figure.pSubState);
        // The upper limit is the wall's near face at 3.5; the lower one shows that the rider
        // really walked up to it.
        Assert.InRange(stage.FigurePosition.Z, 2f, wall.Bounds.Min.Z);
        // Only the mounted state changes here. The climb that follows proves that the wall was
        // climbable and that riding was what prevented it.
        stage.Figure.SetMounted(false);
        stage.Wait(1f, KeyCode.W);
        Assert.Equal(AvatarSubState.WALLCLIMB, stage.Figure.pSubState);
    }

    [Fact]
    public void A_pet_goes_to_bed_without_its_rider()
    {
        using var stage = new SanctuaryStage();
        AvatarController rider = FoxStage.AddPlayer();
        Transform bed = new SceneObject("Bed") { Transform = { Position = new Vector3(5f, 1f, 0f) } }.Transform;
        SanctuaryManager manager = SanctuaryStage.AddManager(manager => manager._PetSleepMarkerMale = bed);
        stage.WaitForResponses();
        SanctuaryPet pet = SanctuaryManager.pCurPetInstance!;
        // A minimum age of 0 lets the pet be mounted whatever its age.
        pet.pTypeInfo!._MinAgeToMount = 0;
        pet.Mount(rider.Owner, PetSpecialSkillType.FLY);
        stage.Process.Advance(0.1f, 2);
        Assert.Equal((true, AvatarSubState.FLYING), (pet.pIsMounted, rider.pSubState));

        // OnSleepDBYes takes no argument, so the prompt has to come first to tell the manager
        // which pet is meant.
        manager.DoSleepPrompt(pet, sleepOnly: true);
        manager.OnSleepDBYes();
        stage.Process.Advance(0.1f);
        // Going to bed undoes the whole ride: the pet and the player are both unmounted, flying
        // ends, and the pet becomes a child of the bed marker.
        Assert.Equal((false, false, AvatarSubState.NORMAL, bed), (pet.pIsMounted, rider.pPlayerMounted, rider.pSubState, pet.transform.Parent));

        // A pet marked as mNPC is refused, which the return value shows.
        pet.mNPC = true;
        Assert.False(manager.DoSleepPrompt(pet, sleepOnly: false));
    }

    [Fact]
    public void The_players_own_pet_waits_on_the_ground_while_another_one_is_ridden()
    {
        using var stage = new SanctuaryStage();
        AvatarController rider = FoxStage.AddPlayer();
        SanctuaryStage.AddManager();
        stage.WaitForResponses();
        SanctuaryPet ownPet = SanctuaryManager.pCurPetInstance!;
        ownPet.pTypeInfo!._MinAgeToMount = 0;
        ownPet.Mount(rider.Owner, PetSpecialSkillType.RUN);
        stage.Process.Advance(0.1f, 2);
        // Gives the player's pet a type number other than the creature's, so the two records
        // differ in type.
        ownPet.pData!.PetTypeID = SanctuaryStage.FOX + 1;
        MountableNPCPet creature = new SceneObject("Creature") { Transform = { Position = new Vector3(6f, 0f, 0f) } }.Add<MountableNPCPet>();
        creature._MountablePetData = new() { _Name = "Zephra", _TypeID = SanctuaryStage.FOX, _Age = RaisedPetStage.TEEN };
        creature.StartMount();
        stage.WaitForResponses();
        stage.Process.Advance(0.1f, 3);
        // Riding the creature has replaced the current pet, so this is a different object from
        // ownPet.
        SanctuaryPet mountedPet = SanctuaryManager.pCurPetInstance!;
        // The own pet was being ridden when the creature was mounted. It must have been dismounted
        // and stand at ground height 0.
        Assert.Equal(
            ("Zephra", true, false, 0f), (mountedPet.pData!.Name, mountedPet.pIsMounted, ownPet.pIsMounted, MathF.Round(ownPet.transform.Position.Y, 2)));

        mountedPet.OnFlyDismount(rider.Owner, true);
        stage.Process.Advance(0.1f, 2);
        // Dismounting hands the role of current pet back to the player's own, which follows the
        // player again.
        Assert.Equal((ownPet, false, true), (SanctuaryManager.pCurPetInstance, rider.pPlayerMounted, ownPet.FollowingAvatar()));

        // A player who logs out while riding leaves neither pet to the next player.
        creature.StartMount();
        stage.WaitForResponses();
        stage.Process.Advance(0.1f, 3);
        // The reset comes while the creature is still ridden, so the pet that was set aside must
        // not return when the level changes.
        SanctuaryManager.Reset();
        creature.OnLoadLevelStarted("Login");
        stage.Process.Advance(0.1f);
        Assert.Equal((0, null), (SanctuaryStage.Pets.Length, SanctuaryManager.pCurPetData));
    }

    [Fact]
    public void The_players_own_pet_sleeps_on_while_another_one_is_ridden()
    {
        using var stage = new SanctuaryStage();
        AvatarController rider = FoxStage.AddPlayer();
        SanctuaryManager manager = SanctuaryStage.AddManager();
        stage.WaitForResponses();
        SanctuaryPet ownPet = SanctuaryManager.pCurPetInstance!;
        ownPet.pTypeInfo!._MinAgeToMount = 0;
        // The own pet is sent to sleep before the ride, so there is a sleeping state to preserve.
        manager.DoSleepPrompt(ownPet, sleepOnly: true);
        manager.OnSleepDBYes();
        stage.Process.Advance(0.1f);
        MountableNPCPet creature = new SceneObject("Creature") { Transform = { Position = new Vector3(6f, 0f, 0f) } }.Add<MountableNPCPet>();
        creature._MountablePetData = new() { _Name = "Zephra", _TypeID = SanctuaryStage.FOX, _Age = RaisedPetStage.TEEN };
        creature.StartMount();
        stage.WaitForResponses();
        stage.Process.Advance(0.1f, 3);
        // The current record already belongs to the creature while the pet that was set aside
        // keeps sleeping.
        Assert.Equal(("Zephra", Character_State.sleep), (SanctuaryManager.pCurPetData!.Name, ownPet.mState));
        SanctuaryManager.pCurPetInstance!.OnFlyDismount(rider.Owner, true);
        stage.Process.Advance(0.1f, 2);
        // Sleep is checked in the saved record and in the live state, since the two are separate
        // values.
        Assert.Equal((ownPet, true, Character_State.sleep), (SanctuaryManager.pCurPetInstance, ownPet.pData!.pIsSleeping, ownPet.mState));
    }

    [Theory]
    [InlineData(3f, -0.27f)]
    [InlineData(0.1f, -0.1f)]
    public void A_swimming_pet_floats_lower_in_deep_water(float depth, float bodyHeight)
    {
        using var stage = new PetStage();
        BoxCollider pond = PetStage.AddGround("Pond", new Vector3(0f, 10f, 0f), new Vector3(40f, 10f, 40f), PetStage.WATER);
        // The pond's transform is at y = 10. Moving the box down by 5 with a height of 10 makes
        // the water reach from 0 to 10, so its surface is at 10.
        pond.Center = new Vector3(0f, -5f, 0f);
        // The bottom is 1 thick, so its top lies at 10 - depth: at 7 for the deep case and at 9.9
        // for the shallow one.
        PetStage.AddGround("Bottom", new Vector3(0f, 9.5f - depth, 0f), new Vector3(40f, 1f, 40f));
        PsPet hare = PetStage.AddCreature<PsPet>("Hare", "Idle", "Swim");
        // The swimming offset is applied to this child, while the pet's own transform stays on the
        // surface.
        Transform bones = new SceneObject("MainRoot", hare.transform).Transform;
        hare.transform.Position = new Vector3(0f, 10f, 0f);
        stage.Process.Advance(0.1f);
        hare.FallToGround();
        stage.Process.Advance(0.05f, 60);
        // In deep water the body sinks by 0.27. With 0.1 of water it sinks by just 0.1, so it does
        // not go through the bottom.
        Assert.Equal((10f, bodyHeight), (hare.transform.Position.Y, MathF.Round(bones.LocalPosition.Y, 2)));
    }
}
