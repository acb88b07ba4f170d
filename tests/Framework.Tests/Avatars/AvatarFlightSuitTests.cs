/*
 * Tests when the figure may glide and when the Soar and Remove buttons are shown. Wear swaps the
 * whole avatar data for a pair of gloves and an empty wing part, and GetVisibleButtons reads both
 * button states at once. On foot the gloves decide; a mounted figure uses the flight suit equipped
 * last, or one picked from the loaded store. Button states follow the simulation, so stage.Wait
 * has to run before they are read.
 */
using Veltrix.Inputs;
using Veltrix.Store;

namespace Framework.Tests.Avatars;

public sealed class AvatarFlightSuitTests : IDisposable
{
    private readonly FlightStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_flight_suit_allows_soaring_and_can_be_removed_after_landing()
    {
        stage.Drop();
        Assert.Equal((false, false), GetVisibleButtons());
        stage.Drop();
        Wear("Suits/WingSuitGloves");
        stage.Wait(0.1f);
        Assert.Equal((true, false), GetVisibleButtons());
        stage.Figure.Owner.Add<AvatarGlideButtons>();
        // The G key reaches the glide through AvatarGlideButtons, which is why that component is
        // added first. Once the figure glides, the Soar button is gone again.
        stage.Wait(0.1f, KeyCode.G);
        Assert.Equal(AvatarSubState.GLIDING, stage.Figure.pSubState);
        Assert.Equal((false, false), GetVisibleButtons());

        // Half a unit above the ground the glide ends almost at once. The Remove button then
        // appears for a limited time: it is still there after 3 seconds and gone after 10 more.
        AvAvatar.SetPosition(new Vector3(0f, 0.5f, 0f));
        stage.Wait(3f);
        Assert.Equal(AvatarSubState.NORMAL, stage.Figure.pSubState);
        Assert.Equal((false, true), GetVisibleButtons());
        stage.Wait(10f);
        Assert.Equal((false, false), GetVisibleButtons());
    }

    [Fact]
    public void The_remove_button_disappears_when_pressed()
    {
        stage.Figure.OnGlideLanding();
        stage.Wait(0.1f);
        Assert.Equal((false, true), GetVisibleButtons());
        stage.Wait(0.1f, KeyCode.X);
        stage.Wait(0.1f);
        Assert.Equal((false, false), GetVisibleButtons());
    }

    [Fact]
    public void A_rider_glides_in_the_suit_that_was_used_last()
    {
        AvatarController figure = stage.Figure;
        Wear("Plain");
        figure.SetMounted(true);
        Assert.False(figure.IsAllowedToGlide());
        // The ID of the suit is also written to the wing part, as the attribute LEFS. It counts
        // only while mounted, since the plain gloves forbid gliding on foot.
        figure.SetLastEquippedFlightSuit(new ItemData { ItemID = 77 });
        Assert.True(figure.IsAllowedToGlide());
        Assert.Equal("77", AvatarData.pInstanceInfo.FindPart("Wing")!.Attributes!.Single(static attribute => attribute.Key == "LEFS").Value);
        figure.SetMounted(false);
        Assert.False(figure.IsAllowedToGlide());
    }

    /// <summary>
    /// A suit fits if its gender matches and any of its relations is GroupParent. For a male rider,
    /// 1, 2 and 3 lack that relation and 4 has the wrong gender, so 5 wins over the later 6. For a
    /// female rider only 4 is left.
    /// </summary>
    [Theory]
    [InlineData(Gender.Male, 5)]
    [InlineData(Gender.Female, 4)]
    public void A_rider_without_a_suit_gets_the_first_of_the_shop_that_fits(Gender gender, int suit)
    {
        AvatarController figure = stage.Figure;
        Wear("Plain");
        AvatarData.pInstanceInfo.mInstance!.GenderType = gender;
        var suits = new StoreCategoryData();
        suits.AddData(
        [
            Suit(1, "M", "GroupChild", "Other"),
            Suit(2, "M", "Prereq"),
            Suit(3, "M"),
            Suit(4, "F", "GroupParent"),
            Suit(5, "M", "Prereq", "GroupParent"),
            Suit(6, "M", "GroupParent"),
        ]);
        var store = new StoreData();
        store.AddCategoryData(new StoreFilter(228), suits);
        figure.OnStoreLoaded(store);
        figure.SetMounted(true);
        Assert.True(figure.IsAllowedToGlide());
        Assert.Equal(suit, figure.pLastEquippedFlightSuit!.ItemID);

        // Setting the suit that was already picked is no change, so the wing part gets no
        // attribute.
        figure.SetLastEquippedFlightSuit(figure.pLastEquippedFlightSuit);
        Assert.Null(AvatarData.pInstanceInfo.FindPart("Wing")!.Attributes);

        static ItemData Suit(int id, string gender, params string[] relations) => new()
        {
            ItemID = id,
            Attribute = [new() { Key = "Gender", Value = gender }],
            Relationship = Array.ConvertAll(relations, static type => new ItemDataRelationship { Type = type }),
        };
    }

    private static (bool Soar, bool Remove) GetVisibleButtons() =>
        (VlxInput.pInstance.GetInputTypeState("Soar", InputType.BUTTONS), VlxInput.pInstance.GetInputTypeState("Remove", InputType.BUTTONS));

    /// <summary>
    /// The gloves' texture belongs at index 1, after an empty first entry. Both ready flags are set
    /// by hand because nothing is loaded here, and the wing part must exist for the tests that look
    /// up its attributes.
    /// </summary>
    private static void Wear(string gloves)
    {
        AvatarData.pInstanceInfo.mInstance = new AvatarData { Part = [new("Hand") { Textures = ["", gloves] }, new("Wing")] };
        AvatarData.pInstanceInfo.mBundlesReady = AvatarData.pInstanceInfo.mTexturesReady = true;
    }
}
