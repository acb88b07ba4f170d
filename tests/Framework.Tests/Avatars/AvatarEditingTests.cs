namespace Framework.Tests.Avatars;

public sealed class AvatarEditingTests : IDisposable
{
    private readonly Wardrobe wardrobe = new();

    public void Dispose() => wardrobe.Dispose();

    /// <summary>A type may have a line of its own in its name, and a place may have been empty.</summary>
    [Theory]
    [InlineData("Hat", true)]
    [InlineData("Face_Decal", true)]
    [InlineData("Hat", false)]
    public void What_was_worn_before_the_first_try_comes_back(string type, bool isWorn)
    {
        AvatarData.InstanceInfo own = wardrobe.Dress(isWorn ? [Wardrobe.Part("Torso", "wear/Shirt"), Wardrobe.Part(type, "wear/Cap")] : [Wardrobe.Part("Torso", "wear/Shirt")]);
        AvatarData.SetGeometrySaveDefault(type, "wear/Crown");
        AvatarData.SetGeometrySaveDefault(type, "wear/Pad");
        Assert.True(AvatarData.IsDefaultSaved(type));
        Assert.Equal("wear/Pad", own.FindPart(type)!.Geometries![0]);
        AvatarData.RestoreDefault();
        Assert.False(AvatarData.IsDefaultSaved());
        Assert.Equal(isWorn ? "wear/Cap" : null, own.FindPart(type)?.Geometries![0]);
    }

    [Fact]
    public void Lists_grow_and_attributes_are_replaced()
    {
        AvatarData.InstanceInfo own = wardrobe.Dress(Wardrobe.Part("Hand", "wear/L", "wear/R"));
        AvatarData.SetGeometry(own, "Hand", "wear/X", 3);
        Assert.Equal(["wear/L", "wear/R", "", "wear/X"], own.FindPart("hand")!.Geometries!);
        AvatarData.SetAttributes(own, "Hand", [new ItemAttribute { Key = "New", Value = "1" }, new ItemAttribute { Key = "Speed", Value = "2" }, new ItemAttribute { Key = "Jump", Value = "3" }]);
        AvatarData.SetAttribute("Hand", new AvatarPartAttribute { Key = "Speed", Value = "5" });
        Assert.Equal(["Speed 5", "Jump 3"], own.FindPart("Hand")!.Attributes!.Select(static attribute => $"{attribute.Key} {attribute.Value}"));
        Assert.Equal(Color.White, AvatarData.GetColor(7));
        own.mLoading = true;
        AvatarData.SetGeometry("Hat", "wear/Hat");
        Assert.Null(own.FindPart("Hat"));
    }

    /// <summary>One member of the group can't be had: it is left out.</summary>
    [Fact]
    public void A_group_is_put_on_when_its_last_item_has_come()
    {
        AvatarData.InstanceInfo own = wardrobe.Dress(Wardrobe.Part("Torso", "wear/Boots"));
        ItemDataRelationship[] members = [.. ((int[])[2, 3, 4]).Select(static id => new ItemDataRelationship { Type = "GroupParent", ItemId = id })];
        ItemData.AddToCache(Item(1, 12, "RS_DATA/wear/Shirt", members));
        ItemData.AddToCache(Item(2, 19, "RS_DATA/wear/Cap"));
        wardrobe.Services.Answers["GetItem"] = static _ => "";
        AvatarData.SetGroupPart(1, saveData: false);
        Assert.False(own.pIsReady);
        Assert.Null(wardrobe.Worn("Head_J/Hat"));
        FakeServices.Settle(wardrobe.Process);
        Assert.True(own.pIsReady);
        Assert.NotNull(wardrobe.Worn("Head_J/Hat"));
        Assert.Equal(3, wardrobe.Worn("Torso")!.Mesh!.Skin!.Bones.Length);
        AvatarData.RestoreDefault();
        Assert.Null(wardrobe.Worn("Head_J/Hat"));

        own.SetPartsByItemIDs([], save: false);
        FakeServices.Settle(wardrobe.Process);
        Assert.True(own.pIsReady);
    }

    [Fact]
    public void A_look_is_read_changed_and_written_back()
    {
        AvatarDataPart pads = Wardrobe.Part("ShoulderPad", "wear/L", "wear/R");
        pads.Textures = ["wear/Wool"];
        AvatarDataPart feet = Wardrobe.Part("Feet", "wear/L", "wear/R");
        feet.Textures = ["wear/Leather"];
        AvatarData.InstanceInfo own = wardrobe.Dress(pads, feet, Wardrobe.Part("Eyes", "__EMPTY__"), Wardrobe.Part("Head", "wear/Head"), Wardrobe.Part("Hat", "wear/Hat"));
        var look = new CustomAvatarState();
        look.RestoreAll();
        Assert.False(look.mIsDirty);
        look.FromAvatarData(own.mInstance!, bVersionCheck: true);
        Assert.Equal("RS_DATA/wear/Wool", look.GetData("ShoulderPadR", "_DetailTex"));

        look.ApplyItem(new ItemData { AssetName = "NULL" }, "Hat");
        look.ApplyItem(new ItemData { Texture = [new ItemDataTexture { TextureTypeName = "EyesOpen", TextureName = "RS_DATA/wear/Green" }] }, "Eyes");
        look.SetColor(2, Color.Green);
        look.ToAvatarData(own);
        Assert.Equal(["wear/Wool", "wear/Wool"], pads.Textures);
        Assert.Equal(["wear/Leather"], feet.Textures);
        Assert.Equal(("NULL", "wear/Green", Color.Green), (own.FindPart("Hat")!.Geometries![0], own.FindPart("Head")!.Textures![2], AvatarData.GetColor(2)));

        look.RestoreAll();
        Assert.Equal(("", Color.Green), (look.GetGeometryData("Hat"), look.mColors[2]));
        own.SetVersion(new Vector3(5f, 0f, 0f));
        look.FromAvatarData(own.mInstance!, bVersionCheck: true);
        Assert.NotEqual("RS_DATA/wear/Wool", look.GetData("ShoulderPadR", "_DetailTex"));
    }

    private static ItemData Item(int id, int category, string model, params ItemDataRelationship[] related) =>
        new() { ItemID = id, AssetName = model, Category = [new ItemDataCategory { CategoryId = category }], Relationship = related };
}
