/*
 * Drives the pet services through a Device client, from creating and saving pets to selecting,
 * releasing and deleting them. Each test opens its own PetSession, which starts a backend, logs in
 * a guest and keeps the tokens of the parent and of the first child, who owns the pets. The
 * session's helpers call the services with the child's token, apart from the unsigned Selected;
 * the parent's token is used to delete the profile, and a second guest's token to try changes to a
 * pet it does not own. Egg counts and the final check for leftovers read the database directly, so
 * they do not rely on a service's own answer.
 */
using System.Threading.Tasks;
using Backend.Services;
using Veltrix.Accounts;
using Veltrix.Achievement;
using Veltrix.Items;
using Veltrix.Pet;
using Veltrix.Util;

namespace Backend.Tests;

public sealed class PetTests
{
    /// <summary>
    /// Fox is a pet type and Egg an item id. Some requests below spell the pet type out as "11", so
    /// a new value for Fox must be changed there too.
    /// </summary>
    private const int Fox = 11, Egg = 17;

    [Fact]
    public async Task Creating_a_pet_uses_up_one_egg_or_changes_nothing()
    {
        await using PetSession session = await PetSession.Open();
        // A negative quantity uses items up: the player starts with two eggs, and -1 leaves one.
        RaisedPetData pet = session.Create([new() { ItemID = Egg, Quantity = -1 }], select: true).RaisedPetData!;
        // The date is compared exactly, which works only while the clock has not been moved since
        // the call.
        Assert.Equal(
            ("EGGINHAND", session.Owner, true, session.Device.Clock.Now.UtcDateTime), (pet.GrowthState!.Name, pet.UserID, pet.IsSelected, pet.CreateDate));
        Assert.True(pet is { RaisedPetID: > 0, EntityID: not null });
        Assert.Equal(1, session.Eggs);

        // Refused: two eggs, an item that would be added instead of used up, and an unrelated item besides the egg. The last egg
        // stays.
        CreatePetResponse[] refusals =
        [
            session.Create([new() { ItemID = Egg, Quantity = -2 }]),
            session.Create([new() { ItemID = Egg, Quantity = 1 }]),
            session.Create([new() { ItemID = Egg, Quantity = -1 }, new() { ItemID = 99, Quantity = -1 }]),
        ];
        // The pattern also fails if the inventory response is missing, so a refusal has to say
        // Success = false explicitly.
        Assert.All(refusals, static refusal => Assert.True(refusal is { RaisedPetData: null, UserCommonInventoryResponse.Success: false }));
        // One egg and one pet are what the first creation left. The third request held a valid egg
        // line beside the wrong one, so this also shows that a refused request is not carried out
        // in part.
        Assert.Equal((1, 1), (session.Eggs, session.List(ServiceFamily.ContentV2, PetService.GET_ALL_ACTIVE_PETS_BY_USER_ID, ("active", "True")).Length));

        // This call takes a pet type directly, with neither pet data nor items. The first pet was
        // created as selected, so finding only the second one selected shows that
        // UnSelectOtherPets took effect.
        string simple = Utilities.SerializeToString(new RaisedPetRequest { PetTypeID = 12, SetAsSelectedPet = true, UnSelectOtherPets = true });
        RaisedPetData second = session.Device.Request<RaisedPetData>(ServiceFamily.ContentV2, PetService.CREATE_RAISED_PET, session.Token, ("request", simple));
        Assert.Equal([second.RaisedPetID], session.Selected());
    }

    [Fact]
    public async Task Saving_a_pet_changes_only_the_sent_values_and_needs_its_owner()
    {
        await using PetSession session = await PetSession.Open();
        // Without item requests no egg is used up, so both eggs are still there for the checks at
        // the end.
        int id = session.Create([]).RaisedPetData!.RaisedPetID;
        var first = new RaisedPetData
        {
            RaisedPetID = id,
            PetTypeID = Fox,
            Name = "Ember",
            Attributes = [Attribute("Priority", "1"), Attribute("IncubatorID", "2")],
            Colors = [new() { Red = 0.5f }],
            Gender = Gender.Female,
        };
        Assert.Equal(RaisedPetSetResult.Success, session.Set(first));
        // Name and Colors are left null and IncubatorID is not sent, to see that they survive.
        // IsReleased and IsSelected are sent as true, to see that saving ignores them.
        var second = new RaisedPetData
        {
            RaisedPetID = id,
            PetTypeID = Fox,
            Attributes = [Attribute("Priority", "3")],
            States = [new() { Key = "ENERGY", Value = 40 }],
            Gender = Gender.Female,
            IsReleased = true,
            IsSelected = true,
        };
        Assert.Equal(RaisedPetSetResult.Success, session.Set(second));

        RaisedPetData savedPet = session.OfType(Fox).Single();
        // Name and colour come from the first save and the energy from the second. Both flags are
        // still false, because selecting and releasing have calls of their own.
        Assert.Equal(
            ("Ember", 0.5f, 40f, false, false), (savedPet.Name, savedPet.Colors![0].Red, savedPet.States![0].Value, savedPet.IsSelected, savedPet.IsReleased));
        // Attributes are merged by key: Priority goes from 1 to 3, while IncubatorID keeps its 2.
        // The comparison depends on order, so IncubatorID must come first in the answer.
        Assert.Equal(["IncubatorID=2", "Priority=3"], savedPet.Attributes!.Select(static attribute => $"{attribute.Key}={attribute.Value}"));

        Assert.Equal(RaisedPetSetResult.InvalidPetName, session.Set(new RaisedPetData { RaisedPetID = id, PetTypeID = 5, Name = "?" }));
        // Three eggs are asked for but only two are held, so the new name must be refused along
        // with the items.
        Assert.Equal(
            RaisedPetSetResult.Failure,
            session.Set(new RaisedPetData { RaisedPetID = id, PetTypeID = Fox, Name = "Ash" }, items: [new() { ItemID = Egg, Quantity = -3 }]));
        // A second guest's child has a valid token of its own, so the refusals below come from not
        // owning the pet and not from a missing login.
        string strangerToken = session.Device.LoginGuest(Device.Agreement, "another").ChildList[0].ApiToken;
        Assert.Equal(RaisedPetSetResult.Failure, session.Set(new RaisedPetData { RaisedPetID = id, PetTypeID = 5 }, strangerToken));
        Assert.Contains("false", session.Device.Call(ServiceFamily.Content, PetService.SET_RAISED_PET_INACTIVE, strangerToken, ("raisedPetID", $"{id}")).Text);
        Assert.Contains(
            "false",
            session.Device.Call(
                ServiceFamily.Content, PetService.SET_SELECTED_PET, strangerToken, ("raisedPetID", $"{id}"), ("unselectOtherPets", "True")).Text);
        // OfType lists active pets of type Fox, so Single would fail if a refused call had
        // released the pet or changed its type to 5.
        Assert.Equal(("Ember", 2), (session.OfType(Fox).Single().Name, session.Eggs));

        static RaisedPetAttribute Attribute(string key, string value) => new() { Key = key, Value = value, Type = DataType.INT };
    }

    [Fact]
    public async Task Lists_of_pets_follow_selection_and_release()
    {
        await using PetSession session = await PetSession.Open();
        // Create does not ask to unselect other pets, so all three stay selected. The array is
        // filled at once, which keeps the ids in order of creation.
        int[] ids = [.. Enumerable.Range(0, 3).Select(_ => session.Create([], select: true).RaisedPetData!.RaisedPetID)];
        Assert.Equal(ids, session.Selected());
        Assert.True(session.CallAndCheck(PetService.SET_SELECTED_PET, ("raisedPetID", $"{ids[1]}"), ("unselectOtherPets", "True")));
        Assert.Equal([ids[1]], session.Selected());
        Assert.Equal([ids[1]], Ids(session.List(ServiceFamily.Content, PetService.GET_SELECTED_RAISED_PET_BY_TYPE, ("petTypeID", "11"), ("isActive", "True"))));
        // The types are a comma-separated list. The player has no pet of type 5, so only the two
        // unselected foxes are returned.
        Assert.Equal([ids[0], ids[2]], Ids(session.List(ServiceFamily.Content, PetService.GET_UNSELECTED_PETS_BY_TYPES, ("petTypeIDs", "5,11"))));
        // An empty list of types means no pets, not all pets.
        Assert.Empty(session.List(ServiceFamily.Content, PetService.GET_UNSELECTED_PETS_BY_TYPES, ("petTypeIDs", "")));

        // The selected pet is released here. That must also end its selection, and a released pet
        // cannot be selected again, so the player is left without a selected pet.
        Assert.True(session.CallAndCheck(PetService.SET_RAISED_PET_INACTIVE, ("raisedPetID", $"{ids[1]}")));
        Assert.False(session.CallAndCheck(PetService.SET_SELECTED_PET, ("raisedPetID", $"{ids[1]}"), ("unselectOtherPets", "True")));
        Assert.Empty(session.Selected());
        Assert.Equal([ids[0], ids[2]], Ids(session.OfType(Fox)));
        Assert.Equal([ids[1]], Ids(session.List(ServiceFamily.Content, PetService.GET_RELEASED_RAISED_PET, ("petTypeID", "11"))));
        // With active set to False the same call that lists active pets returns the released ones.
        Assert.Equal([ids[1]], Ids(session.List(ServiceFamily.ContentV2, PetService.GET_ALL_ACTIVE_PETS_BY_USER_ID, ("active", "False"))));

        static IEnumerable<int> Ids(RaisedPetData[] pets) => pets.Select(static pet => pet.RaisedPetID);
    }

    [Fact]
    public async Task Pet_points_go_to_the_selected_pet_and_are_deleted_with_it()
    {
        await using PetSession session = await PetSession.Open();
        // This pet stays selected when the next one is created, so two pets are selected, and the
        // reward must go to the later one.
        session.Create([], select: true);
        Guid pet = session.Create([], select: true).RaisedPetData!.EntityID!.Value;
        AchievementReward reward = session.Device.Request<AchievementReward[]>(
            ServiceFamily.Achievement, "SetUserAchievementAndGetReward", session.Token, ("achievementID", "1")).Single();
        Assert.Equal((pet, 30), (reward.EntityID, reward.Amount));
        UserAchievementInfo[] points = session.Device.Request<ArrayOfUserAchievementInfo>(
            ServiceFamily.Achievement, "GetPetAchievementsByUserID", session.Token, ("userID", $"{session.Owner}")).UserAchievementInfo;
        // The first pet is listed too, with 0 points, although it has earned nothing.
        Assert.Equal([0, 30], points.Select(static info => info.AchievementPointTotal));
        // For a pet, UserID holds the pet's EntityID and not the id of its owner.
        Assert.Equal((pet, 8), (points[1].UserID, points[1].PointTypeID));

        session.Device.Call(ServiceFamily.RegistrationV3, "DeleteProfile", session.ParentToken, ("userID", $"{session.Owner}"));
        // Neither count can be negative, so a sum of 0 means that both tables are empty.
        Assert.Equal(0, session.Device.Backend.State.QueryValue<long>($"SELECT (SELECT count(*) FROM pet) + (SELECT count(*) FROM points)"));
    }

    [Fact]
    public async Task Simple_pets_are_saved_as_they_are_sent()
    {
        await using PetSession session = await PetSession.Open();
        Assert.Equal("", session.Device.Call(ServiceFamily.Content, PetService.GET_CURRENT_PET, session.Token).Text);
        // The same text is saved as the current and as the adopted pet. Deleting the current one
        // must leave the adopted one readable, which shows that the two are kept apart.
        string pets = Utilities.ProcessSendObject(new PetData { Pet = [new() { Geometry = "cat", Dirtiness = 0.5f }] });
        Assert.True(session.CallAndCheck(PetService.SET_CURRENT_PET, ("contentXML", pets)));
        Assert.True(session.CallAndCheck(PetService.SET_ADOPTED_PET, ("contentXML", pets)));
        Assert.True(session.CallAndCheck(PetService.DEL_CURRENT_PET));
        Assert.Equal("", session.Device.Call(ServiceFamily.Content, PetService.GET_CURRENT_PET, session.Token).Text);
        Assert.Equal("cat", session.Device.Request<PetData>(ServiceFamily.Content, PetService.GET_ADOPTED_PET, session.Token).Pet![0].Geometry);
    }

    /// <summary>A player with two eggs, who calls the pet services.</summary>
    private sealed class PetSession : IAsyncDisposable
    {
        public required Device Device { get; init; }

        public required string ParentToken { get; init; }

        public required string Token { get; init; }

        public required Guid Owner { get; init; }

        /// <summary>
        /// The query does not add up rows, so it relies on the eggs being stacked in a single
        /// inventory entry. The user id is compared as text.
        /// </summary>
        public int Eggs => Device.Backend.State.QueryValue<int>($"SELECT quantity FROM inventory WHERE user = {Owner.ToString()} AND item = {Egg}");

        public static async Task<PetSession> Open()
        {
            // Achievement 1 gives 30 points of type 8; the test of pet points expects exactly
            // these numbers.
            Device device = await Device.Start(static content => content.Add(
                "server/Achievements.xml", "<Achievements><Achievement ID=\"1\"><AR><a>30</a><p>8</p></AR></Achievement></Achievements>"));
            ParentLoginInfo guest = device.LoginGuest(Device.Agreement);
            return new PetSession
            {
                Device = device,
                ParentToken = guest.ApiToken,
                Token = guest.ChildList[0].ApiToken,
                Owner = Guid.Parse(guest.ChildList[0].UserID),
            };
        }

        /// <summary>
        /// Always creates a Fox, with empty pet data. UnSelectOtherPets is left unset, so pets
        /// selected earlier stay selected.
        /// </summary>
        public CreatePetResponse Create(CommonInventoryRequest[] items, bool select = false)
        {
            var request = new RaisedPetRequest
            {
                PetTypeID = Fox,
                SetAsSelectedPet = select,
                RaisedPetData = new RaisedPetData(),
                CommonInventoryRequests = items,
            };
            return Device.Request<CreatePetResponse>(
                ServiceFamily.ContentV2, PetService.CREATE_PET, Token, ("request", Utilities.ProcessSendObject(request)));
        }

        /// <summary>
        /// Uses the owner's token unless another is given, which lets a test act as a stranger on
        /// the same pet. Without items the request asks for no inventory change.
        /// </summary>
        public RaisedPetSetResult Set(RaisedPetData pet, string? token = null, CommonInventoryRequest[]? items = null) => Device.Request<SetRaisedPetResponse>(
            ServiceFamily.ContentV3,
            PetService.SET_ACTIVE_RAISED_PET,
            token ?? Token,
            ("request", Utilities.ProcessSendObject(new RaisedPetRequest { RaisedPetData = pet, CommonInventoryRequests = items }))).RaisedPetSetResult;

        public RaisedPetData[] OfType(int petTypeId) => List(ServiceFamily.Content, PetService.GET_ACTIVE_RAISED_PET, ("petTypeID", $"{petTypeId}"));

        /// <summary>
        /// Puts the owner's userID in front of the given fields, so callers pass only what is
        /// special to the method.
        /// </summary>
        public RaisedPetData[] List(ServiceFamily family, string method, params (string Name, string Value)[] fields) =>
            Device.Request<RaisedPetData[]>(family, method, Token, [("userID", $"{Owner}"), .. fields]);

        /// <summary>Returns the selected pets, requested without keys and signature.</summary>
        public IEnumerable<int> Selected()
        {
            // No token is passed, so the player is named only by the userID field.
            NetRequest response = Device.CallUnsigned(
                ServiceFamily.Content, PetService.GET_SELECTED_RAISED_PET, ("userID", $"{Owner}"), ("isActive", "True"));
            return Utilities.DeserializeFromXml<RaisedPetData[]>(response.Text)!.Select(static pet => pet.RaisedPetID);
        }

        /// <summary>
        /// Returns the service's own true or false, so the caller must assert which one it expects.
        /// </summary>
        public bool CallAndCheck(string method, params (string Name, string Value)[] fields) =>
            Device.Request<bool>(ServiceFamily.Content, method, Token, fields);

        public ValueTask DisposeAsync() => Device.DisposeAsync();
    }
}
