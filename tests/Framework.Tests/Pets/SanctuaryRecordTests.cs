/*
 * Checks the rules that follow from a pet's record: whether the pet may be shown, whether it can
 * afford an action, how it hatches and ages, and whether it is locked. The constructor puts the
 * rule data into the scene, a fox with two ages and one action that costs energy, and the tests
 * pass records to SanctuaryManager, which answers from that data. The process has to run before
 * the data is created, and it is disposed after the services.
 */
using Veltrix.Pet;

namespace Framework.Tests.Pets;

/// <summary>Tests what the sanctuary works out from a pet's record.</summary>
public sealed class SanctuaryRecordTests : IDisposable
{
    private const int FOX = 11, KEY = 70;

    /// <summary>
    /// Field initialisers run from top to bottom and before the constructor, so the process is
    /// already running when the constructor adds its scene object.
    /// </summary>
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserInfo).Assembly);
    private readonly FakeServices services = new();
    private readonly RaisedPetData pet = new() { PetTypeID = FOX, pStage = RaisedPetStage.BABY, Gender = Gender.Female };

    public SanctuaryRecordTests()
    {
        SanctuaryData data = new SceneObject("Sanctuary").Add<SanctuaryData>();
        // The index in _AgeData is the age: entry 0 has no models, entry 1 has one without a
        // gender and one for females, so the female fox gets "she" at age 1.
        data._PetTypes = [new()
        {
            _TypeID = FOX,
            _Name = "Fox",
            _AgeData = [new(), new() { _PetResList = [new() { _Prefab = "he" }, new() { _Gender = Gender.Female, _Prefab = "she" }] }],
        }];
        data._Settings = [new()
        {
            _Name = "Default",
            _Meters = [new() { _Type = SanctuaryPetMeterType.ENERGY }],
            _ActionMeterData = [new() { _ID = PetActions.TOW, _MeterType = SanctuaryPetMeterType.ENERGY, _Delta = -0.5f }],
        }];
    }

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    [Fact]
    public void Pets_of_unknown_stages_and_hatching_ones_are_not_shown()
    {
        // Enum.GetValues returns the values in numeric order, so the expected list must keep that
        // order, too.
        RaisedPetStage[] shown =
            [.. Enum.GetValues<RaisedPetStage>().Where(static stage => SanctuaryManager.IsPetInstanceAllowed(new RaisedPetData { pStage = stage }))];
        Assert.Equal(
            [RaisedPetStage.EGGINHAND, RaisedPetStage.BABY, RaisedPetStage.CHILD, RaisedPetStage.TEEN, RaisedPetStage.ADULT, RaisedPetStage.TITAN], shown);
        pet.Invalidate(save: false);
        Assert.Equal(
            (false, false, false),
            (SanctuaryManager.IsPetInstanceAllowed(pet), SanctuaryManager.IsPetHatched(pet), SanctuaryManager.IsPetInstanceAllowed(null)));
    }

    [Fact]
    public void An_action_needs_the_energy_that_it_costs()
    {
        Assert.True(SanctuaryManager.IsActionAllowed(pet, PetActions.TOW));
        // Towing costs 0.5, so 0.4 is too little, while eating has no entry in _ActionMeterData
        // and needs no energy. The blank record is refused even that.
        pet.SetStateData("ENERGY", 0.4f);
        Assert.Equal(
            (false, true, false),
            (
                SanctuaryManager.IsActionAllowed(pet, PetActions.TOW),
                SanctuaryManager.IsActionAllowed(pet, PetActions.EAT),
                SanctuaryManager.IsActionAllowed(new RaisedPetData(), PetActions.EAT)));
    }

    [Fact]
    public void A_pet_hatches_after_its_time_and_grows_into_its_model()
    {
        DateTime now = ServerTime.pCurrentTime;
        SanctuaryManager.StartHatching(pet);
        // Rounding to whole minutes absorbs the moment that passes between reading the clock and
        // starting to hatch.
        Assert.Equal((RaisedPetStage.HATCHING, -1, 60), (pet.pStage, pet.pIncubatorID, (int)Math.Round((pet.pHatchEndTime - now).TotalMinutes)));
        pet.HatchPet("egg", [new Color(1f, 0f, 0f)], Gender.Female);
        SanctuaryManager manager = new SceneObject("Manager").Add<SanctuaryManager>();
        manager.SetAge(pet, 1, inSave: false);
        // The fox has entries for ages 0 and 1 only, so age 9 must leave the stage and the model
        // as age 1 set them.
        manager.SetAge(pet, 9, inSave: false);
        Assert.Equal((RaisedPetStage.CHILD, "she"), (pet.pStage, pet.Geometry));
    }

    [Fact]
    public void A_pet_is_locked_until_its_key_item_is_unlocked()
    {
        Assert.False(SanctuaryManager.IsPetLocked(pet, "Key"));
        pet.SetAttrData("Key", $"{KEY}", DataType.INT);
        Assert.True(SanctuaryManager.IsPetLocked(pet, "Key"));
        // The inventory is given this same object, so changing Locked below is enough to unlock
        // the pet without another Init.
        var key = new ItemData { ItemID = KEY, Locked = true };
        CommonInventoryData.Init(new CommonInventoryData { Item = [new() { UserInventoryID = 1, Quantity = 1, Item = key }] });
        Assert.True(SanctuaryManager.IsPetLocked(pet, "Key"));
        key.Locked = false;
        Assert.False(SanctuaryManager.IsPetLocked(pet, "Key"));
    }
}
