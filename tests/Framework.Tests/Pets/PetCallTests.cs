/*
 * Checks the requests that pet code sends and the state it keeps, with FakeServices in place of
 * the real services. A test registers a response under a method name, makes calls, and has them
 * answered by WaitForResponses; until then they are pending, which the tests use to change data,
 * sign out or save again in the meantime. The constructor signs a player in and registers one pet,
 * and SavedRecords turns the recorded save requests back into pet data. Saves start either
 * directly with SaveDataReal or with SaveData followed by FlushSaveCache.
 */
using Veltrix.Pet;

namespace Framework.Tests.Pets;

/// <summary>Tests the calls that the game makes for its player's pets, and what it keeps if they fail.</summary>
public sealed class PetCallTests : IDisposable
{
    private const int FOX = 11;
    /// <summary>
    /// The digit 1 means success and occurs once in this text, so tests get a refusal by replacing
    /// it: with 4 for a name and with 2 for a purchase.
    /// </summary>
    private const string SAVED = "<SetRaisedPetResponse><RaisedPetSetResult>1</RaisedPetSetResult></SetRaisedPetResponse>";

    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserInfo).Assembly);
    private readonly FakeServices services = new();
    private readonly RaisedPetData pet = new() { RaisedPetID = 7, PetTypeID = FOX };

    public PetCallTests()
    {
        UserInfo.Init(new UserInfo { UserID = "ada" });
        // The tests flush saves by pet type, so the pet has to be registered under FOX before they
        // run.
        RaisedPetData.UpdateActivePet(FOX, pet);
        services.Responses["SetRaisedPet"] = static _ => SAVED;
    }

    /// <summary>
    /// Gives null both for a record without attributes and for one whose attributes lack a mood,
    /// which is how a save that doesn't send the mood shows up.
    /// </summary>
    private static string? GetMood(RaisedPetData pet) =>
        pet.Attributes?.FirstOrDefault(static attribute => attribute.Key == "Mood")?.Value;

    /// <summary>
    /// Evaluated anew at each use, so it includes calls made since the last look. The records are
    /// read from the request text and are therefore copies of what was sent, independent of later
    /// changes to the pet.
    /// </summary>
    private IEnumerable<RaisedPetData> SavedRecords => services.Calls
        .Where(static call => call.Method == "SetRaisedPet")
        .Select(static call => Utilities.DeserializeFromXml<RaisedPetRequest>(call["request"])!.RaisedPetData!);

    public void Dispose()
    {
        // Torn down in the reverse order of creation: the services were made after the process.
        services.Dispose();
        process.Dispose();
    }

    [Fact]
    public void Calls_have_the_fields_that_the_services_expect()
    {
        PetService.GetUnselectedPetsByTypes("ada", [3, 5, 8], null, null);
        PetService.GetUnselectedPetsByTypes("ada", [], null, null);
        PetService.GetSelectedRaisedPet("ada", selected: true, null, null);
        PetService.SetSelectedPet(12, unselectOtherPets: true, null, null);
        PetService.DeleteCurrentPetData(null, null);
        PetService.CreateRaisedPet(FOX, selectPet: true, unselectOtherPets: false, null, null);
        FakeServices.WaitForResponses(process);
        ILookup<string, FakeCall> calls = services.Calls.ToLookup(static call => call.Method);
        // An empty list of types is sent as an empty field, and sorting puts it before "3,5,8".
        Assert.Equal(["", "3,5,8"], calls["GetUnselectedPetByTypes"].Select(static call => call["petTypeIDs"]).Order());
        Assert.Equal(["isActive", "userID"], calls["GetSelectedRaisedPet"].Single().Fields.Keys.Order());
        Assert.False(calls["CreateRaisedPet"].Single().Fields.ContainsKey("signature"));
        AssertSigned(calls["SetSelectedPet"].Single(), "12True");
        AssertSigned(calls["DelCurrentPet"].Single(), "");

        // The payload is the values of the call joined without a separator, so 12 and True give
        // "12True", and a call without values gives an empty payload. Ticks and token are taken
        // from the recorded call, so the test needs no fixed clock.
        static void AssertSigned(FakeCall call, string payload) =>
            Assert.Equal(Utilities.GetMd5Hash(call["ticks"] + FakeServices.SECRET + call["apiToken"] + payload), call["signature"]);
    }

    [Fact]
    public void Only_changed_attributes_are_sent_and_the_record_stays_unchanged()
    {
        // Assigned directly and not through SetAttrData, so the attribute doesn't count as changed
        // and is missing from the request. The four that are sent are added to the sent record
        // alone; the pet keeps its single attribute.
        pet.Attributes = [new() { Key = "Priority", Value = "0", Type = DataType.INT }];
        pet.SaveDataReal();
        FakeServices.WaitForResponses(process);
        Assert.Equal(["HatchTime", "FoodEffect", "IncubatorID", "NameCustomized"], SavedRecords.Single().Attributes!.Select(static attribute => attribute.Key));
        Assert.Single(pet.Attributes);

        pet.SetColors([new Color(1f, 0f, 0f)]);
        pet.SetStateData("ENERGY", 40f);
        // Saving the meters alone leaves out the new color as well, but the pet itself must still
        // have it.
        pet.SaveDataReal(savePetMeterAlone: true);
        FakeServices.WaitForResponses(process);
        Assert.True(SavedRecords.Last() is { Attributes: null, Colors: null, States: [{ Value: 40f }] });
        Assert.Single(pet.Colors!);
    }

    [Fact]
    public void Changes_made_during_a_save_are_saved_afterwards()
    {
        pet.SetAttrData("Mood", "good", DataType.STRING);
        pet.SaveDataReal();
        // The first save is still pending here. It has gone out with "good", so "better" needs a
        // request of its own, and the third save has no changed mood left, which gives null.
        pet.SetAttrData("Mood", "better", DataType.STRING);
        pet.SaveData();
        List<SetRaisedPetResponse?> received = [];
        pet.SaveDataReal(received.Add);
        pet.SaveDataReal();
        // The callback must wait for its response and not run when the save is merely queued.
        Assert.Empty(received);
        FakeServices.WaitForResponses(process);
        Assert.Equal(["good", "better", null], SavedRecords.Select(GetMood));
        Assert.Equal(RaisedPetSetResult.Success, received.Single()!.RaisedPetSetResult);
    }

    [Fact]
    public void A_failed_save_is_repeated_when_the_services_respond_again()
    {
        // Without a registered response the call fails.
        services.Responses.Remove("SetRaisedPet");
        pet.SetAttrData("Mood", "good", DataType.STRING);
        pet.SaveData();
        for (int frame = 0; frame < 3; frame++)
        {
            RaisedPetData.FlushSaveCache(FOX);
            FakeServices.WaitForResponses(process);
        }
        // How many attempts the failing phase makes is left open; it is only counted. After that,
        // the first Resume must send the kept change once and the second must send nothing.
        int tries = SavedRecords.Count();
        services.Responses["SetRaisedPet"] = static _ => SAVED;
        RaisedPetData.Resume();
        FakeServices.WaitForResponses(process);
        RaisedPetData.Resume();
        FakeServices.WaitForResponses(process);
        Assert.Equal((tries + 1, "good"), (SavedRecords.Count(), SavedRecords.Last().FindAttrData("Mood")?.Value));
    }

    [Fact]
    public void One_pet_is_saved_at_a_time()
    {
        var otherPet = new RaisedPetData { RaisedPetID = 8, PetTypeID = FOX };
        RaisedPetData.AppendToActivePet(otherPet);
        pet.SaveData();
        otherPet.SaveData();
        // Three flushes follow each other with no response in between, yet each pet may be sent
        // just once.
        RaisedPetData.FlushSaveCache(FOX);
        RaisedPetData.FlushSaveCache(FOX);
        RaisedPetData.FlushSaveCache(FOX);
        FakeServices.WaitForResponses(process);
        Assert.Equal([7, 8], SavedRecords.Select(static saved => saved.RaisedPetID).Order());
    }

    [Fact]
    public void After_a_refused_name_the_former_name_is_saved()
    {
        // Refuses any name that begins with a question mark.
        services.Responses["SetRaisedPet"] = static call => call["request"].Contains("<n>?", StringComparison.Ordinal) ? SAVED.Replace('1', '4') : SAVED;
        foreach (string name in new[] { "?", "Ember", "??" })
        {
            pet.Name = name;
            pet.SaveData();
            // The first round sends the new name and the second gives a refused one the chance to
            // be taken back. "?" is followed by null, since the pet had no name before; "Ember" is
            // accepted and needs no second save; "??" is followed by "Ember" again.
            for (int frame = 0; frame < 2; frame++)
            {
                RaisedPetData.FlushSaveCache(FOX);
                FakeServices.WaitForResponses(process);
            }
        }
        Assert.Equal(["?", null, "Ember", "??", "Ember"], SavedRecords.Select(static saved => saved.Name));
    }

    [Fact]
    public void Changes_are_saved_even_if_a_purchase_sent_with_them_is_refused()
    {
        CommonInventoryData.Init(new CommonInventoryData());
        // Refuses a request as long as it carries a purchase. The mood is therefore sent twice:
        // first with the purchase, then without it.
        services.Responses["SetRaisedPet"] = static call => call["request"].Contains("<cir>", StringComparison.Ordinal) ? SAVED.Replace('1', '2') : SAVED;
        pet.SetAttrData("Mood", "good", DataType.STRING);
        pet.SaveData();
        pet.SaveDataReal(null, [new() { ItemID = 5, Quantity = -1 }]);
        for (int frame = 0; frame < 3; frame++)
        {
            FakeServices.WaitForResponses(process);
            RaisedPetData.FlushSaveCache(FOX);
        }
        Assert.Equal(["good", "good"], SavedRecords.Select(static saved => saved.FindAttrData("Mood")?.Value));
    }

    [Fact]
    public void Loaded_pets_are_read_and_failures_are_reported()
    {
        List<string> received = [];
        // No response is registered yet, so the load fails. The callback must run all the same,
        // with type -1 and no pets, which gives "none -1 ".
        RaisedPetData.GetSelectedRaisedPet(selected: true, OnLoaded, "none");
        FakeServices.WaitForResponses(process);
        services.Responses["GetSelectedRaisedPet"] = static _ => Utilities.SerializeToXml(new RaisedPetData[]
        {
            new()
            {
                RaisedPetID = 9,
                PetTypeID = 12,
                IsSelected = true,
                GrowthState = new() { Name = "teen" },
                Attributes = [new() { Key = "Priority", Value = "4" }, new() { Key = "FoodEffect", Value = "3=6/15/2021 3:04:05 PM|x=y" }],
            },
            new() { RaisedPetID = 10, PetTypeID = 12, GrowthState = new() { Name = "ancient" } },
        });
        RaisedPetData.GetSelectedRaisedPet(selected: true, OnLoaded, "two");
        FakeServices.WaitForResponses(process);
        Assert.Equal(["none -1 ", "two 12 2"], received);
        // Pet 9 is the selected one of type 12, so it becomes the current instance. The growth
        // state "ancient" of the other pet is unknown and has to be read as NONE.
        RaisedPetData loaded = RaisedPetData.GetCurrentInstance(12)!;
        Assert.Equal((RaisedPetStage.TEEN, 4, "3=6/15/2021 3:04:05 PM"), (loaded.pStage, loaded.pPriority, loaded.GetFoodEffectString()));
        Assert.Equal(RaisedPetStage.NONE, RaisedPetData.GetByID(10)!.pStage);

        void OnLoaded(int kind, RaisedPetData[]? pets, object? userData) => received.Add($"{userData} {kind} {pets?.Length}");
    }

    [Fact]
    public void Pets_are_chosen_and_released()
    {
        pet.IsSelected = true;
        List<string> received = [];
        var otherPet = new RaisedPetData { RaisedPetID = 8, PetTypeID = FOX };
        RaisedPetData.AppendToActivePet(otherPet);
        // The service answers, but with a refusal, so the callback gets False and the selection
        // must stay as it was.
        services.Responses["SetSelectedPet"] = static _ => "<boolean>false</boolean>";
        RaisedPetData.SetSelectedPet(8, unselectOtherPets: true, done => received.Add($"chosen {done}"), otherPet);
        FakeServices.WaitForResponses(process);
        Assert.Equal((true, false), (pet.IsSelected, otherPet.IsSelected));
        services.Responses["SetSelectedPet"] = services.Responses["SetRaisedPetInactive"] = static _ => "<boolean>true</boolean>";
        RaisedPetData.SetSelectedPet(8, unselectOtherPets: true, done => received.Add($"chosen {done}"), otherPet);
        otherPet.ReleasePet(done => received.Add($"released {done}"));
        // The release of the other pet is still pending, so this one is ignored: its callback
        // never runs and the pet remains the only active one.
        pet.ReleasePet(_ => received.Add("both at once"));
        FakeServices.WaitForResponses(process);
        Assert.Equal(["chosen False", "chosen True", "released True"], received.Order());
        Assert.Equal((false, true), (pet.IsSelected, otherPet.IsSelected));
        Assert.Equal([pet], RaisedPetData.GetActiveFerruns());
    }

    [Fact]
    public void A_response_for_a_signed_out_player_is_ignored()
    {
        services.Responses["GetActiveRaisedPet"] = static _ => Utilities.SerializeToXml(new RaisedPetData[] { new() });
        // Clears the pet that the constructor registered, so that the load starts from an empty
        // list.
        RaisedPetData.ResetActivePets(FOX);
        bool isCalled = false;
        RaisedPetData.GetActivePets(FOX, (_, _, _) => isCalled = true, null);
        // The player signs out while the call is pending, so the response arrives when nobody may
        // receive it: it must neither fill the list nor reach the callback.
        UserInfo.LogOut();
        RaisedPetData.LogOut();
        FakeServices.WaitForResponses(process);
        Assert.Empty(RaisedPetData.pActivePets);
        Assert.False(isCalled, "The next player gets the pets.");
    }

    [Fact]
    public void Simple_pets_are_loaded_once_and_their_listener_is_notified()
    {
        PetListener listener = new SceneObject("Listener").Add<PetListener>();
        services.Responses["GetCurrentPet"] = static _ => "<PetData />";
        PetData.InitCurrent(listener.Owner);
        FakeServices.WaitForResponses(process);
        // An empty response still gives the listener a pet with an empty geometry, though none
        // counts as current.
        Assert.Equal(("", false), (listener.LoadedPets.Single().Geometry, PetData.HasCurrentPet()));

        PetData.SaveCurrent(new PetDataPet { Geometry = "cat" });
        // A call without a listener is allowed. The next one is answered at once from the pet just
        // saved, with no wait for a response, and index 1 shows that nothing else was reported in
        // between.
        PetData.InitCurrent(null);
        PetData.InitCurrent(listener.Owner);
        Assert.Equal("cat", listener.LoadedPets[1].Geometry);
        PetData.SaveCurrent(null);
        Assert.False(PetData.HasCurrentPet());

        services.Responses["GetAdoptedPet"] =
            static _ => Utilities.SerializeToXml(new PetData { Pet = [new() { Dirtiness = 1.2f }, new() { Dirtiness = 0.5f }, new()] });
        PetData.InitPets(listener.Owner);
        FakeServices.WaitForResponses(process);
        PetData.SavePets(listener.Owner);
        FakeServices.WaitForResponses(process);
        PetData sent = Utilities.DeserializeFromXml<PetData>(services.Calls.Single(static call => call.Method == "SetAdoptedPet")["contentXML"])!;
        // By the time the pets are sent, dirtiness has been limited to the range from 0.01 to
        // 0.99: 1.2 becomes 0.99, 0.5 stays, and the pet without a value gets 0.01.
        Assert.Equal([0.99f, 0.5f, 0.01f], sent.Pet!.Select(static one => one.Dirtiness));
        Assert.Equal(1, listener.SaveCount);
    }
}

/// <summary>
/// PetData is handed the object that owns this component and not the component itself, and no
/// interface ties the two together. The names and parameters of the two methods therefore have to
/// stay as they are, or the notifications won't arrive.
/// </summary>
public class PetListener : Component
{
    public List<PetDataPet> LoadedPets { get; } = [];

    public int SaveCount { get; private set; }

    public void OnCurPetDataLoaded(PetDataPet pet) => LoadedPets.Add(pet);

    public void OnPetDataSaved() => SaveCount++;
}
