/*
 * Checks how avatar records are created, merged, filtered and validated, and how item categories
 * map to part types. The tests call the static methods of AvatarData and AvatarDataPart directly
 * and compare the results with literal values, so they share no fields and can run in any order.
 * Those that need a running game create a Runtime and dispose it at the end.
 */
namespace Framework.Tests.Avatars;

public sealed class AvatarRecordTests
{
    [Fact]
    public void A_default_record_has_the_parts_of_its_gender()
    {
        using var game = new Runtime(new RuntimeOptions());
        AvatarData girl = AvatarData.CreateDefault(Gender.Unknown);
        Assert.Equal(Gender.Female, girl.GenderType);
        Assert.Equal(
            [
                "Version", "Legs", "Feet", "WristBand", "Hand", "Torso", "Head", "Hair", "Hat", "ShoulderPad", "FaceMask", "Wing", "Eyes", "Mouth",
                "Skin", "HandPropR", "Back",
            ],
            girl.Part!.Select(static part => part.PartType));
        Assert.Equal(new Vector3(6f, 1f, 0f), girl.Part![0].GetVersion());
        // Indexes 2 and 6 are Feet and Head in the list above.
        Assert.Equal(
            (2, 2, 6, 4), (girl.Part[2].Geometries!.Length, girl.Part[2].Textures!.Length, girl.Part[6].Textures!.Length, girl.Part[6].Offsets!.Length));

        // The lower-case "legs" must count as Legs, and the unknown Tail must survive. Merge
        // changes its first argument: it keeps these two parts in front and appends the 16 of 17
        // default parts that are missing, which makes 18.
        var worn = new AvatarData { Part = [new AvatarDataPart("legs"), new AvatarDataPart("Tail")] };
        AvatarData.Merge(worn, girl);
        Assert.Equal(["legs", "Tail", "Version", "Feet"], worn.Part.Take(4).Select(static part => part.PartType));
        Assert.Equal(18, worn.Part.Length);
        // When parts are selected, Version comes along unasked and a name that is listed twice
        // gives its part twice. When parts are excluded, Version can be removed like the others:
        // 17 - 2 = 15.
        Assert.Equal(["Version", "Head", "Head"], AvatarData.CreateFilteredData(girl, ["Head", "head"], true).Part!.Select(static part => part.PartType));
        Assert.Equal(15, AvatarData.CreateFilteredData(girl, ["head", "version"], false).Part!.Length);
        Assert.Empty(AvatarData.CreateFilteredData(girl, null, true).Part!);
    }

    [Fact]
    public void A_version_is_stored_in_whole_numbers()
    {
        var part = new AvatarDataPart(AvatarData.VERSION_PART_TYPE);
        // The fractions are cut off towards zero. Rounding would turn 6.9 into 7, and rounding
        // down would turn -0.5 into -1.
        part.SetVersion(new Vector3(6.9f, 1.2f, -0.5f));
        Assert.Equal(new Vector3(6f, 1f, 0f), part.GetVersion());
        Assert.Equal(default, new AvatarDataPart().GetVersion());
    }

    /// <summary>Records of other players are read, too, so their values can't be trusted.</summary>
    [Theory]
    [InlineData("shoes/PfShoeL", true)]
    [InlineData("nullify/Hat", true)]
    [InlineData("", false)]
    [InlineData("__EMPTY__", false)]
    [InlineData("PLACEHOLDER", false)]
    [InlineData("null", false)]
    [InlineData("https://example.org/hat", false)]
    [InlineData("../../secret", false)]
    [InlineData(@"shoes\PfShoeL", false)]
    [InlineData("file:/shoes", false)]
    public void Only_valid_bundle_paths_are_downloaded(string name, bool isValid)
    {
        Assert.Equal(isValid, AvatarDataPart.IsResourceValid(name));
        List<string> bundles = [];
        // The name occurs three times in the part but may be added only once.
        AvatarData.AddBundles(new AvatarData { Part = [new AvatarDataPart("Hat") { Geometries = [name, name], Textures = [name] }] }, bundles);
        Assert.Equal(isValid ? [name] : [], bundles);
    }

    [Fact]
    public void The_category_of_an_item_determines_its_part_type()
    {
        using var game = new Runtime(new RuntimeOptions());
        // An unknown category such as 603 is skipped in favour of a later known one. If none is
        // known, the type is empty.
        Assert.Equal(("Hat", "Hand", ""), (TypeOf(603, 19), TypeOf(228), TypeOf(603, 0)));
        // The two lookups aren't inverse: category 228 gives Hand above, while Wing has the ID 228
        // and Hand has 464.
        Assert.Equal((228, 464, 0), (AvatarData.GetCategoryID("wing"), AvatarData.GetCategoryID("Hand"), AvatarData.GetCategoryID("Cloak")));
        Assert.Equal(
            (13, 14, 20, 0),
            (
                AvatarData.GetPartTypeEnumIdx("WristBand"),
                AvatarData.GetPartTypeEnumIdx("WristBand", 1),
                AvatarData.GetPartTypeEnumIdx(""),
                AvatarData.GetPartTypeEnumIdx("Cloak")));
        Assert.Equal(("Legs", "Torso", ""), (AvatarData.GetParentPartType("Feet"), AvatarData.GetParentPartType("Hat"), AvatarData.GetParentPartType("Tail")));

        static string TypeOf(params int[] categories) =>
            AvatarData.GetItemPartType(new ItemData { Category = Array.ConvertAll(categories, static id => new ItemDataCategory { CategoryId = id }) });
    }
}
