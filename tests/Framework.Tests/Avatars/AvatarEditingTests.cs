/*
 * Checks how AvatarData and CustomAvatarState edit the parts of an avatar: trying on and
 * restoring, changing geometries and attributes, wearing a group of items, and converting a look
 * in both directions. Wardrobe.Dress supplies the worn parts and returns the InstanceInfo. Most
 * edits go through static methods of AvatarData, and the tests then read the result from that same
 * InstanceInfo. Only the group test needs responses from the fake services.
 */
namespace Framework.Tests.Avatars;

public sealed class AvatarEditingTests : IDisposable
{
    private readonly Wardrobe wardrobe = new();

    public void Dispose() => wardrobe.Dispose();

    /// <summary>The name of a part type may contain an underscore, and the player may have worn nothing of that type.</summary>
    [Theory]
    [InlineData("Hat", true)]
    [InlineData("Face_Decal", true)]
    [InlineData("Hat", false)]
    public void Restoring_brings_back_the_part_worn_before_the_first_try(string type, bool isWorn)
    {
        AvatarData.InstanceInfo avatarInfo = wardrobe.Dress(isWorn
            ? [Wardrobe.Part("Torso", "wear/Shirt"), Wardrobe.Part(type, "wear/Cap")]
            : [Wardrobe.Part("Torso", "wear/Shirt")]);
        // Two tries in a row: the first replaces the cap by the crown, the second the crown by the
        // pad. Restoring must give the cap, so the second try may not overwrite the saved default
        // with the crown.
        AvatarData.SetGeometrySaveDefault(type, "wear/Crown");
        AvatarData.SetGeometrySaveDefault(type, "wear/Pad");
        Assert.True(AvatarData.IsDefaultSaved(type));
        Assert.Equal("wear/Pad", avatarInfo.FindPart(type)!.Geometries![0]);
        AvatarData.RestoreDefault();
        Assert.False(AvatarData.IsDefaultSaved());
        // If nothing of the type was worn, restoring has to remove the part altogether. FindPart
        // then returns null, and so does the whole expression.
        Assert.Equal(isWorn ? "wear/Cap" : null, avatarInfo.FindPart(type)?.Geometries![0]);
    }

    [Fact]
    public void Geometry_lists_grow_and_attributes_are_replaced()
    {
        AvatarData.InstanceInfo avatarInfo = wardrobe.Dress(Wardrobe.Part("Hand", "wear/L", "wear/R"));
        // Index 3 lies beyond the two existing entries, so the list is extended to four and the
        // skipped index 2 is filled with an empty string. The lookup below uses "hand" to show
        // that case doesn't matter.
        AvatarData.SetGeometry(avatarInfo, "Hand", "wear/X", 3);
        Assert.Equal(["wear/L", "wear/R", "", "wear/X"], avatarInfo.FindPart("hand")!.Geometries!);
        AvatarData.SetAttributes(
            avatarInfo,
            "Hand",
            [
                new ItemAttribute { Key = "New", Value = "1" },
                new ItemAttribute { Key = "Speed", Value = "2" },
                new ItemAttribute { Key = "Jump", Value = "3" },
            ]);
        // Speed is replaced in place, from 2 to 5, and keeps its position before Jump. The
        // attribute with the key New, passed above, is not among the expected results.
        AvatarData.SetAttribute("Hand", new AvatarPartAttribute { Key = "Speed", Value = "5" });
        Assert.Equal(["Speed 5", "Jump 3"], avatarInfo.FindPart("Hand")!.Attributes!.Select(static attribute => $"{attribute.Key} {attribute.Value}"));
        Assert.Equal(Color.White, AvatarData.GetColor(7));
        // While the avatar is marked as loading, SetGeometry has no effect, so no Hat part is
        // created.
        avatarInfo.mLoading = true;
        AvatarData.SetGeometry("Hat", "wear/Hat");
        Assert.Null(avatarInfo.FindPart("Hat"));
    }

    /// <summary>One member of the group can't be loaded: it is left out.</summary>
    [Fact]
    public void A_group_is_put_on_when_its_last_item_has_loaded()
    {
        AvatarData.InstanceInfo avatarInfo = wardrobe.Dress(Wardrobe.Part("Torso", "wear/Boots"));
        ItemDataRelationship[] members = [.. ((int[])[2, 3, 4]).Select(static id => new ItemDataRelationship { Type = "GroupParent", ItemId = id })];
        ItemData.AddToCache(Item(1, 12, "RS_DATA/wear/Shirt", members));
        ItemData.AddToCache(Item(2, 19, "RS_DATA/wear/Cap"));
        // Item 2 is cached, but items 3 and 4 have to be requested, and both get an empty
        // response.
        wardrobe.Services.Responses["GetItem"] = static _ => "";
        AvatarData.SetGroupPart(1, saveData: false);
        Assert.False(avatarInfo.pIsReady);
        // The cap is available from the start and still isn't shown, because the group is put on
        // as a whole after the last response.
        Assert.Null(wardrobe.FindRenderer("Head_J/Hat"));
        FakeServices.WaitForResponses(wardrobe.Process);
        Assert.True(avatarInfo.pIsReady);
        Assert.NotNull(wardrobe.FindRenderer("Head_J/Hat"));
        Assert.Equal(3, wardrobe.FindRenderer("Torso")!.Mesh!.Skin!.Bones.Length);
        AvatarData.RestoreDefault();
        Assert.Null(wardrobe.FindRenderer("Head_J/Hat"));

        // An empty list has no item whose loading could finish the change, but the avatar must
        // become ready all the same.
        avatarInfo.SetPartsByItemIDs([], save: false);
        FakeServices.WaitForResponses(wardrobe.Process);
        Assert.True(avatarInfo.pIsReady);
    }

    [Fact]
    public void A_look_is_read_changed_and_written_back()
    {
        AvatarDataPart pads = Wardrobe.Part("ShoulderPad", "wear/L", "wear/R");
        pads.Textures = ["wear/Wool"];
        AvatarDataPart feet = Wardrobe.Part("Feet", "wear/L", "wear/R");
        feet.Textures = ["wear/Leather"];
        AvatarData.InstanceInfo avatarInfo = wardrobe.Dress(
            pads, feet, Wardrobe.Part("Eyes", "__EMPTY__"), Wardrobe.Part("Head", "wear/Head"), Wardrobe.Part("Hat", "wear/Hat"));
        var look = new CustomAvatarState();
        look.RestoreAll();
        // Restoring a new state changes nothing and must not mark it as dirty.
        Assert.False(look.mIsDirty);
        look.FromAvatarData(avatarInfo.mInstance!, bVersionCheck: true);
        // The look holds full paths, so wear/Wool gains the prefix RS_DATA/ when read and loses it
        // when written back.
        Assert.Equal("RS_DATA/wear/Wool", look.GetData("ShoulderPadR", "_DetailTex"));

        look.ApplyItem(new ItemData { AssetName = "NULL" }, "Hat");
        look.ApplyItem(new ItemData { Texture = [new ItemDataTexture { TextureTypeName = "EyesOpen", TextureName = "RS_DATA/wear/Green" }] }, "Eyes");
        look.SetColor(2, Color.Green);
        look.ToAvatarData(avatarInfo);
        // The pads came with one texture for two sides and are written back with one for each
        // side. The feet, which nobody changed, keep their single entry.
        Assert.Equal(["wear/Wool", "wear/Wool"], pads.Textures);
        Assert.Equal(["wear/Leather"], feet.Textures);
        // The texture chosen for the eyes ends up at index 2 of the Head part, not in the Eyes
        // part.
        Assert.Equal(
            ("NULL", "wear/Green", Color.Green),
            (avatarInfo.FindPart("Hat")!.Geometries![0], avatarInfo.FindPart("Head")!.Textures![2], AvatarData.GetColor(2)));

        look.RestoreAll();
        // RestoreAll empties the hat's geometry but leaves the colour that was set.
        Assert.Equal(("", Color.Green), (look.GetGeometryData("Hat"), look.mColors[2]));
        // After the version is set to 5, a read with the version check no longer takes over the
        // wool texture, though the part still contains it.
        avatarInfo.SetVersion(new Vector3(5f, 0f, 0f));
        look.FromAvatarData(avatarInfo.mInstance!, bVersionCheck: true);
        Assert.NotEqual("RS_DATA/wear/Wool", look.GetData("ShoulderPadR", "_DetailTex"));
    }

    private static ItemData Item(int id, int category, string model, params ItemDataRelationship[] related) =>
        new() { ItemID = id, AssetName = model, Category = [new ItemDataCategory { CategoryId = category }], Relationship = related };
}
