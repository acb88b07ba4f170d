/*
 * Checks how a pet's record is written to and read from a single line of text, and how the record
 * handles accessories, colours, growth stages and the list of active pets. In the text each field
 * begins with a short key, separates its values with "$" and ends with "*". Fields are left out
 * when they hold a default, so reading has to supply the same defaults again. The first test goes
 * both ways, and the second reads older and damaged texts, which must not throw. The active pets
 * are kept in static members of RaisedPetData and shared by its static methods.
 */
using Veltrix.Pet;

namespace Framework.Tests.Pets;

/// <summary>Tests the record of one pet, without any services.</summary>
public sealed class PetRecordTests : IDisposable
{
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserInfo).Assembly);

    /// <summary>
    /// Each row holds the exact text expected and the name of the case that prepares the pet for
    /// it.
    /// </summary>
    public static TheoryData<string, string> Texts { get; } = new()
    {
        { "A$A*P$F*", "" },
        { "U$1*A$A*P$F*", "1" },
        { "A$N*P$F*", "hatching" },
        { "A$Ti*P$T*", "sleeping titan" },
        { "A$A*P$F*C$49$99$0$*", "colour" },
        { "A$A*P$F*S$*", "no accessories" },
        { "I$11*G$fox*T$red*A$E*P$F*S$Hat$cap&42$$*SK$FLY$2.5$RUN$1E-05$*NM$Ash*CD$-1577056283*RK$3*IP$0*", "all" },
    };

    public void Dispose() => process.Dispose();

    [Theory]
    [MemberData(nameof(Texts))]
    public void A_pet_is_written_as_one_line(string text, string kind)
    {
        // A pet of type 1 and rank 0 gets neither an "I" nor an "RK" field, which keeps the
        // shortest text to stage and sleep.
        var pet = new RaisedPetData { PetTypeID = 1, pStage = RaisedPetStage.ADULT, pRank = 0 };
        string userData = "";
        switch (kind)
        {
            case "1":
                userData = "1";
                break;
            case "hatching":
                pet.pStage = RaisedPetStage.HATCHING;
                break;
            case "sleeping titan":
                (pet.pStage, pet.pIsSleeping) = (RaisedPetStage.TITAN, true);
                break;
            case "colour":
                // Channels are scaled to 99 and cut off: 0.5 * 99 = 49.5 is written as 49, and 1
                // as 99.
                pet.SetColors([new Color(0.5f, 1f, 0f)]);
                break;
            case "no accessories":
                // An empty array still writes the field as "S$*", whereas a pet whose accessories
                // were never set has no such field.
                pet.Accessories = [];
                break;
            // The name contains both separators, which would break the line apart. They are
            // removed on writing, so "Ash" is what remains.
            case "all":
                (pet.PetTypeID, pet.Geometry, pet.Texture, pet.pStage, pet.Name, pet.pRank, pet.ImagePosition) =
                    (11, "fox", "red", RaisedPetStage.EGGINHAND, "A*s$h", 3, 0);
                pet.SetAccessory(RaisedPetAccType.Hat, "cap", null, 42);
                // The small value is written as 1E-05, so reading has to accept exponents.
                pet.Skills = [new() { Key = "FLY", Value = 2.5f }, new() { Key = "RUN", Value = 0.00001f }];
                pet.CreateDate = new DateTime(2021, 4, 20, 13, 0, 0);
                break;
        }
        Assert.Equal(text, pet.SaveToResStringEx(userData));
        Assert.Equal(userData == "1", RaisedPetData.IsMounted(text));

        RaisedPetData loadedPet = RaisedPetData.LoadFromResString(text, out string readUserData);
        // Rank 0 is not written and would be read as 1, so it is copied to keep the comparison
        // fair.
        loadedPet.pRank = pet.pRank;
        // A pet that was saved while hatching is loaded as an adult.
        pet.pStage = pet.pStage == RaisedPetStage.HATCHING ? RaisedPetStage.ADULT : pet.pStage;
        // Writing the loaded pet again compares all saved fields at once.
        Assert.Equal((userData, pet.SaveToResStringEx(userData)), (readUserData, loadedPet.SaveToResStringEx(userData)));
    }

    [Fact]
    public void Older_and_malformed_texts_are_read_as_far_as_possible()
    {
        // The older format has no keys and goes by position: user data, type, geometry and three
        // colour channels from 0 to 99. What it lacks gets a default, such as ADULT for the stage.
        RaisedPetData oldPet = RaisedPetData.LoadFromResString("7*5*m*10*20*30", out string userData);
        Assert.Equal(("7", 5, "m", RaisedPetStage.ADULT, null), (userData, oldPet.PetTypeID, oldPet.Geometry, oldPet.pStage, oldPet.Texture));
        Assert.Equal((10 / 99f, 30 / 99f), (oldPet.Colors!.Single().Red, oldPet.Colors!.Single().Blue));
        Assert.Equal(1, RaisedPetData.LoadFromResString("", out _).PetTypeID);

        // Each damaged field falls back to its default without stopping the rest, and the unknown
        // key "Q" is skipped. "U" occurs twice, and the later value "b" wins. Two numbers are too
        // few for a colour, so none is read.
        RaisedPetData malformedPet = RaisedPetData.LoadFromResString("U$a*I$x*A$Z*C$1$2*S$Hat*SK$a$b$*CD$5*RK$x*IP*Q$1*U$b*", out userData);
        Assert.Equal(
            ("b", 1, RaisedPetStage.ADULT, DateTime.MinValue, 1, null),
            (userData, malformedPet.PetTypeID, malformedPet.pStage, malformedPet.CreateDate, malformedPet.pRank, malformedPet.ImagePosition));
        Assert.Equal((0, 0, 0f), (malformedPet.Colors!.Length, malformedPet.Accessories!.Length, malformedPet.GetSkillLevel("a")));
    }

    [Fact]
    public void Accessories_are_found_with_their_items()
    {
        var pet = new RaisedPetData();
        pet.SetAccessory(RaisedPetAccType.Saddle, "RS_DATA/s/PfSaddle", "brown", 42);
        // The item's ID is stored behind the geometry as "&42" and has to be cut off again when
        // the geometry is asked for.
        Assert.Equal(
            ("RS_DATA/s/PfSaddle&42", "RS_DATA/s/PfSaddle", "brown", 42),
            (
                pet.Accessories![0].Geometry,
                pet.GetAccessoryGeometry("Saddle"),
                pet.GetAccessoryTexture(RaisedPetAccType.Saddle),
                pet.GetAccessoryItemID(RaisedPetAccType.Saddle)));
        // The ID 0 counts as present although no accessory has it, while 7 is really looked up.
        Assert.Equal([true, true, false], new[] { 42, 0, 7 }.Select(pet.HasAccessory));
        pet.RemoveAccessory(RaisedPetAccType.Saddle);
        // Removing an accessory empties its entry but keeps it in the array, so the length stays
        // 1.
        Assert.Equal(("", 0, 1), (pet.GetAccessoryGeometry("Saddle"), pet.GetAccessoryItemID(RaisedPetAccType.Saddle), pet.Accessories.Length));

        Assert.Equal(new Color(1f, 1f, 1f), pet.GetColor(0));
        pet.SetColors([new Color(0.5f, 0f, 0f), new Color(float.NaN, 0f, 0f)]);
        // White stands in for a colour with an invalid channel and for an index beyond the end.
        Assert.Equal([new Color(0.5f, 0f, 0f), new Color(1f, 1f, 1f), new Color(1f, 1f, 1f)], new[] { 0, 1, 5 }.Select(pet.GetColor));
    }

    [Fact]
    public void Growth_stages_match_ages_and_growth_states()
    {
        // Stages before BABY share its index 0. The way back gives NONE for an index outside the
        // range, such as -1 or 7.
        Assert.Equal([0, 0, 0, 1, 4], Array.ConvertAll(
            [RaisedPetStage.NONE, RaisedPetStage.HATCHING, RaisedPetStage.BABY, RaisedPetStage.CHILD, RaisedPetStage.TITAN], RaisedPetData.GetAgeIndex));
        Assert.Equal(
            [RaisedPetStage.NONE, RaisedPetStage.BABY, RaisedPetStage.TITAN, RaisedPetStage.NONE], new[] { -1, 0, 4, 7 }.Select(RaisedPetData.GetGrowthStage));
        Assert.Equal((RaisedPetStage.TEEN, RaisedPetStage.NONE), (RaisedPetData.FindStateByName("teen"), RaisedPetData.FindStateByName("old")));

        RaisedPetData.SetGrowthState(11, [new() { GrowthStateID = 1, Name = "Baby" }, new() { GrowthStateID = 2, Name = "BABY" }]);
        var pet = new RaisedPetData { PetTypeID = 11, pStage = RaisedPetStage.BABY };
        pet.SyncState();
        pet.SetState(RaisedPetStage.TITAN);
        pet.SyncState();
        // The names differ only in case, and the entry with ID 2 is the one chosen. No entry
        // exists for TITAN, so the second call keeps the state found before.
        Assert.Equal(2, pet.GrowthState!.GrowthStateID);
    }

    [Fact]
    public void The_current_pet_is_a_selected_one_of_the_highest_priority()
    {
        Assert.Null(RaisedPetData.GetCurrentInstance(11));
        RaisedPetData[] pets = [Pet(1, 5, false), Pet(2, 3, true), Pet(3, 5, true)];
        // Select runs only while the assertion reads it, so the pets are added here. The fourth
        // has the ID of the second and is rejected, despite its higher priority.
        Assert.Equal([true, true, true, false], pets.Append(Pet(2, 9, true)).Select(RaisedPetData.AppendToActivePet));
        // The third pet wins over the second by priority, 5 against 3, and over the first because
        // that one is not selected.
        Assert.Equal(pets[2], RaisedPetData.GetCurrentInstance(11));
        RaisedPetData.SetAllPetUnselected();
        // With none selected, priority alone decides. The first and third pets are equal at 5, and
        // the one added earlier is taken.
        Assert.Equal(pets[0], RaisedPetData.GetCurrentInstance(11));
        Assert.Equal((pets[1], null), (RaisedPetData.GetByID(2), RaisedPetData.GetByID(0)));

        Assert.Equal([true, true, true, false], pets.Append(pets[0]).Select(RaisedPetData.RemoveFromActivePet));
        // The type keeps its entry after its last pet is removed, but an empty entry does not
        // count as ready.
        Assert.True(RaisedPetData.pActivePets.ContainsKey(11));
        Assert.False(RaisedPetData.IsActivePetDataReady(11));

        static RaisedPetData Pet(int id, int priority, bool isSelected) =>
            new() { RaisedPetID = id, PetTypeID = 11, pPriority = priority, IsSelected = isSelected };
    }
}
