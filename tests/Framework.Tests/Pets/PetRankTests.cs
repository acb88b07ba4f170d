/*
 * Checks how points turn into pet ranks and how ranks, age and accessories affect meters and
 * locked store items. LoadRanks passes a small table of ranks and attributes straight to the
 * handlers of UserRankData, and PetRankData then keeps the points and rank of each pet by its ID.
 * Tests that load points set an XML answer in the fake services and wait for it, since the result
 * arrives later through a callback. Pet ranks use point type 8 and the player's own rank type 1,
 * and the two must not mix. RankListener records the notices about new ranks.
 */
using Veltrix.Achievement;
using Veltrix.Pet;
using Veltrix.Store;

namespace Framework.Tests.Pets;

/// <summary>Tests three ranks of pets, which begin at 0, 10 and 30 points, and what they bring.</summary>
public sealed class PetRankTests : IDisposable
{
    private const int FOX = 11;

    private static readonly Guid Ember = new("11111111-2222-3333-4444-555555555555");

    /// <summary>
    /// Fields are initialized from top to bottom, so the process runs before the fake services are
    /// created, and Dispose ends them in reverse. The assembly of the tests is passed as well
    /// because it declares RankListener.
    /// </summary>
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserInfo).Assembly, typeof(RankListener).Assembly);
    private readonly FakeServices services = new();
    private readonly RaisedPetData pet = new() { EntityID = Ember, PetTypeID = FOX, pStage = RaisedPetStage.ADULT };

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    [Fact]
    public void Without_a_sanctuary_pets_have_the_first_rank()
    {
        Assert.True(SanctuaryManager.pIsReady);
        // The ranks have not been loaded yet, so this first rank is a default.
        Assert.Equal((1, 8), (PetRankData.GetUserRank(SanctuaryManager.pCurPetData).RankID, PetRankData.GetUserRank(SanctuaryManager.pCurPetData).PointTypeID));
        LoadRanks();
        // The second value is what the item requires: a rank if RankId is set, and a number of
        // points if Points is set.
        Assert.Equal((true, 2), IsLocked(new ItemData { RankId = 2, RewardTypeID = UserRankType.PetRank }));
        Assert.Equal((false, 1), IsLocked(new ItemData { RankId = 1, RewardTypeID = UserRankType.PetRank }));
        Assert.Equal((true, 5), IsLocked(new ItemData { Points = 5, RewardTypeID = UserRankType.PetRank }));

        SanctuaryManager.pCurPetData = pet;
        // Ten points are exactly where the second rank begins, so the limit itself counts as
        // reached. They also cover the item that needs 5 points.
        PetRankData.AddPoints(pet, 10);
        Assert.Equal((false, 2), IsLocked(new ItemData { RankId = 2, RewardTypeID = UserRankType.PetRank }));
        Assert.Equal((false, 5), IsLocked(new ItemData { Points = 5, RewardTypeID = UserRankType.PetRank }));
        // The player's own rank is checked separately.
        Assert.Equal((true, 2), IsLocked(new ItemData { RankId = 2, RewardTypeID = UserRankType.UserRank }));

        // The tuple is evaluated from left to right, so the call has set "needed" before it is
        // read.
        static (bool IsLocked, int Needed) IsLocked(ItemData item) => (new StoreItemData(item, 1).IsRankLocked(out int needed, UserRankType.UserRank), needed);
    }

    [Fact]
    public void Losing_points_never_lowers_a_pets_rank()
    {
        // Points added before the ranks are loaded are dropped. The total at the end proves it: 35
        // - 20 = 15, without the 99.
        PetRankData.AddPoints(pet, 99);
        Assert.Null(PetRankData.GetUserAchievementInfo(pet));
        LoadRanks();
        // Nothing registers the listener, so the notice has to reach it through the object it was
        // added to.
        RankListener listener = new SceneObject("PfSanctuaryManager").Add<RankListener>();
        // Thirty-five points pass the limits at 10 and 30 in one go. The later loss leaves 15
        // points, below the third rank, yet the rank stays 3. Points for a null pet are ignored.
        PetRankData.AddPoints(pet, 35);
        PetRankData.AddPoints(pet, -20);
        PetRankData.AddPoints((RaisedPetData?)null, 50);
        Assert.Equal((15, 3), (PetRankData.GetUserAchievementInfo(Ember)!.AchievementPointTotal, PetRankData.GetUserRank(pet).RankID));
        // Single also checks that one notice was sent, although two ranks were gained at once.
        Assert.Equal((Ember, 3), (listener.RankEvents.Single()["PetID"], listener.RankEvents.Single()["Rank"]));
    }

    [Fact]
    public void Each_pet_has_one_entry_with_pet_points()
    {
        LoadRanks();
        Guid otherId = Guid.NewGuid();
        // For Ember the entry of type 1 is skipped, and the first one of type 8 wins over the
        // second, so 12 points remain and not 40. The other pet has no entry of type 8 and gets
        // one with 0 points and rank 1.
        services.Responses["GetPetAchievementsByUserID"] =
            _ => Write([Info(Ember, 1, 50, 5), Info(Ember, 8, 12, 2), Info(Ember, 8, 40, 3), Info(otherId, 1, 50, 5)]);
        List<UserAchievementInfo>? all = null;
        PetRankData.LoadUserAchievementInfoForAllPets("ada", (infos, _) => all = infos, null);
        FakeServices.WaitForResponses(process);
        Assert.Equal([(Ember, 12, 2), (otherId, 0, 1)], all!.Select(static info => (info.UserID!.Value, info.AchievementPointTotal!.Value, info.RankID)));

        List<int> ranks = [];
        // Points that are already loaded are answered at once, without a request. A forced load
        // asks the service again, so its callback comes only after the wait.
        PetRankData.LoadUserRank(pet, OnRankLoaded, forceLoad: false, null);
        services.Responses["GetAchievementsByUserID"] = _ => Write([Info(Ember, 1, 50, 5)]);
        PetRankData.LoadUserRank(pet, OnRankLoaded, forceLoad: true, null);
        Assert.Equal([2], ranks);
        FakeServices.WaitForResponses(process);
        // With the answer removed the callback must still come, again with the first rank, and the
        // stored points end up as 0.
        services.Responses.Remove("GetAchievementsByUserID");
        PetRankData.LoadUserRank(pet, OnRankLoaded, forceLoad: true, null);
        FakeServices.WaitForResponses(process);
        Assert.Equal([2, 1, 1], ranks);
        Assert.Equal(0, PetRankData.GetUserAchievementInfo(pet)!.AchievementPointTotal);

        void OnRankLoaded(UserRank rank, object? userData) => ranks.Add(rank.RankID);
    }

    [Fact]
    public void Pet_points_count_as_ready_even_if_loading_them_fails()
    {
        int callbackCount = 0;
        UserInfo.Init(new UserInfo { UserID = "ada" });
        PetRankData.InitAchievementInfo(() => callbackCount++);
        // The callback and the ready flag both wait for the request to end, and the callback must
        // run exactly once.
        Assert.False(PetRankData.pIsReady);
        FakeServices.WaitForResponses(process);
        Assert.Equal((true, 1), (PetRankData.pIsReady, callbackCount));
    }

    [Fact]
    public void The_maximum_of_a_meter_depends_on_rank_age_and_accessories()
    {
        LoadRanks();
        SanctuaryData data = new SceneObject("Sanctuary").Add<SanctuaryData>();
        // The pet's resources stand at index 3, the age of an adult.
        data._PetTypes = [new() { _TypeID = FOX, _Name = "Fox", _AgeData = [new(), new(), new(), new() { _PetResList = [new() { _Prefab = "fox" }] }] }];
        var adultModifier = new SanctuaryPetMeterModifier { _MeterMultiplierAtAge = [new() { _PetStage = RaisedPetStage.ADULT, _Value = 0.5f }] };
        data._Settings = [new() { _Name = "Default", _EnergyModifier = adultModifier, _HealthModifier = adultModifier }];
        // Energy is the first rank's 100 raised by half for an adult: 100 * 1.5 = 150. The ranks
        // define nothing for happiness and health, so those two stay the same at the higher rank
        // below.
        Assert.Equal([1f, 150f, 75f], Maxima());
        PetRankData.AddPoints(pet, 30);
        CommonInventoryData.Init(new CommonInventoryData { Item = [WornItem(1), WornItem(2)] });
        // The last arguments are the IDs of the inventory items above, through which the
        // accessories' multipliers are found.
        pet.SetAccessory(RaisedPetAccType.Hat, "cap", "", 1);
        pet.SetAccessory(RaisedPetAccType.Saddle, "saddle", "", 2);
        // The third rank has the same maxima as the second.
        Assert.Equal([1f, 900f, 75f], Maxima());

        // A meter without a stored value starts at its maximum. A stored number replaces it, but
        // NaN counts as not stored.
        Assert.Equal(900f, SanctuaryData.GetMeter(SanctuaryPetMeterType.ENERGY, pet).Value);
        pet.SetStateData("ENERGY", 7f);
        Assert.Equal(7f, SanctuaryData.GetMeter(SanctuaryPetMeterType.ENERGY, pet).Value);
        pet.SetStateData("ENERGY", float.NaN);
        Assert.Equal(900f, SanctuaryData.GetMeter(SanctuaryPetMeterType.ENERGY, pet).Value);

        pet.Geometry = "fox";
        Assert.Equal((279, 0), (data._PetTypes[0].FindAccCatID(pet, RaisedPetAccType.Texture), data._PetTypes[0].FindAccCatID(pet, RaisedPetAccType.Horn)));

        float[] Maxima() => Array.ConvertAll(
            [SanctuaryPetMeterType.HAPPINESS, SanctuaryPetMeterType.ENERGY, SanctuaryPetMeterType.HEALTH],
            type => SanctuaryData.GetMaxMeter(type, pet));

        static UserItemData WornItem(int id) =>
            new()
            {
                UserInventoryID = id,
                Quantity = 1,
                Item = new ItemData { ItemID = id, Attribute = [new ItemAttribute { Key = "EnergyMultiplier", Value = "1" }] },
            };
    }

    [Fact]
    public void The_last_matching_rule_sets_how_fast_a_meter_falls()
    {
        var meter = new SanctuaryPetMeterInfo
        {
            _DecreaseRate = 1f,
            DecreaseRateModifierAtAge = [new() { _PetStage = RaisedPetStage.ADULT, _Rate = 2f }, new() { _PetStage = RaisedPetStage.BABY, _Rate = 9f }],
            _RelatedMeters = [new() { _Type = SanctuaryPetMeterType.ENERGY, _Value = 10f, _DecreaseRate = 4f }],
            _DecreaseRateMultiplier = 0.25f,
        };
        // At 10 the related meter is not below its limit, so the adult's rate applies: 2 * (1 -
        // 0.25) = 1.5. At 9 the related rule comes last and wins: 4 * 0.75 = 3. The rule for
        // babies never matches this pet.
        Assert.Equal((1.5f, 3f), (meter.GetDecreaseRate(pet, static _ => 10f), meter.GetDecreaseRate(pet, static _ => 9f)));
    }

    /// <summary>
    /// Calls the handlers directly, as if the services had just answered, so no wait is needed.
    /// </summary>
    private static void LoadRanks()
    {
        UserRankData.Init([new UserAchievementInfo { PointTypeID = 1, RankID = 1 }]);
        UserRankData.WsGetEventHandler(AchievementService.GET_ALL_RANKS, ServiceEvent.COMPLETE, 1f, new ArrayOfUserRank
        {
            UserRank =
            [
                new() { PointTypeID = 1, GlobalRankID = 1 },
                .. new[] { 0, 10, 30 }.Select(static (value, i) => new UserRank { PointTypeID = 8, Value = value, GlobalRankID = 61 + i }),
            ],
        }, null);
        // These IDs are the global ones from 61 to 63, not the ranks 1 to 3. The third rank is
        // left without attributes on purpose of the fallback to the one before.
        UserRankData.WsGetEventHandler(TempServices.GET_RANK_ATTRIBUTE_DATA, ServiceEvent.COMPLETE, 1f, new ArrayOfRankAttributeData
        {
            RankAttributeData =
            [
                new() { RankID = 61, Attributes = [new() { Key = "ENERGY", Value = "100" }] },
                new() { RankID = 62, Attributes = [new() { Key = "ENERGY", Value = "200" }] },
            ],
        }, null);
    }

    private static UserAchievementInfo Info(Guid pet, int type, int total, int rank) =>
        new() { UserID = pet, PointTypeID = type, AchievementPointTotal = total, RankID = rank };

    private static string Write(UserAchievementInfo[] infos) => Utilities.SerializeToXml(new ArrayOfUserAchievementInfo { UserAchievementInfo = infos });
}

/// <summary>
/// Keeps the data of each notice in the order of arrival, with the pet's ID under "PetID" and its
/// new rank under "Rank".
/// </summary>
public class RankListener : Component
{
    public List<Dictionary<string, object?>> RankEvents { get; } = [];

    public void OnNextRank(Dictionary<string, object?> rank) => RankEvents.Add(rank);
}
