/*
 * Saves avatars through the content services and checks what the player and others then see of
 * them. One test follows a single player from guest to registered account and through a series of
 * refused avatars; the other lets two guests look at each other. Avatars travel as XML text in a
 * form field, and the token sent with a call decides whose avatar is meant.
 */
using System.Threading.Tasks;
using Backend.Services;
using Veltrix.Accounts;
using Veltrix.Avatars;
using Veltrix.Profile;
using Veltrix.Util;

namespace Backend.Tests;

public sealed class AvatarTests
{
    [Fact]
    public async Task An_avatar_is_saved_and_shows_the_current_player_name()
    {
        await using Device device = await Device.Start();
        ParentLoginInfo guest = device.LoginGuest(Device.Agreement);
        string token = guest.ChildList[0].ApiToken;
        // A player who has saved no avatar gets an empty text, while the profile below still shows
        // a figure with the name Guest.
        Assert.Equal("", device.Call(ServiceFamily.Content, "GetAvatar", token).Text);
        Assert.Equal("Guest", Profile().DisplayName);

        var figure = new AvatarData(AvatarData.VERSION) { GenderType = Gender.Female, SetUserNameToDisplayName = true };
        // Set runs twice here, so this also checks that saving the same avatar again succeeds.
        Assert.Equal((true, "Guest"), (Set(figure).Success, Set(figure).DisplayName));
        device.Register("ada@example.org", "secret", "Ada", Device.Name);
        // The local functions below read this variable when they are called, so from here on they
        // act with the new token.
        token = device.LoginParent("ada", "secret").ChildList[0].ApiToken;
        AvatarData savedAvatar = device.Request<AvatarData>(ServiceFamily.Content, "GetAvatar", token);
        // The avatar wasn't saved again after registering. It shows Ada because it was set to
        // follow the user name. The version is kept in the first part.
        Assert.Equal(("Ada", Gender.Female, AvatarData.VERSION), (savedAvatar.DisplayName, savedAvatar.GenderType, savedAvatar.Part![0].GetVersion()));

        Assert.True(Set(new AvatarData { DisplayName = "Red Fox" }).Success);
        Assert.Equal("Red Fox", Profile().DisplayName);
        SetAvatarResult refusal = Set(new AvatarData { DisplayName = "?" });
        // A refusal reports the name that is still in force, not the refused one, and offers the
        // user name as a suggestion.
        Assert.Equal((false, AvatarValidationResult.AvatarDisplayNameInvalid, "Red Fox"), (refusal.Success, refusal.StatusCode, refusal.DisplayName));
        Assert.Contains("Ada", refusal.Suggestions!.Suggestion!);

        AvatarDataPart hat = new("Hat");
        // Maps each expected result to parts that should cause it. The 500 hats have different
        // names so that their number is the problem and not a duplicate, and "Hat" and "hat" show
        // that case is ignored when types are compared.
        Dictionary<AvatarValidationResult, AvatarDataPart[]> invalidParts = new()
        {
            [AvatarValidationResult.PartInvalid] = [.. Enumerable.Range(0, 500).Select(static i => new AvatarDataPart("Hat" + i))],
            [AvatarValidationResult.PartTypeDuplicate] = [hat, new("hat")],
            [AvatarValidationResult.PartTypeEmpty] = [hat, new("")],
            [AvatarValidationResult.PartTypeLengthInvalid] = [new(new string('x', 1000))],
            [AvatarValidationResult.TexturesInvalid] = [new("Hat") { Textures = new string[1000] }],
            [AvatarValidationResult.GeometriesInvalid] = [new("Hat") { Geometries = [new string('x', 1000)] }],
            [AvatarValidationResult.OffsetsInvalid] = [new("Hat") { Offsets = new AvatarDataPartOffset[1] }],
            [AvatarValidationResult.OffsetsNotFloat] = [new("Hat") { Offsets = [new() { Y = float.NaN }] }],
        };
        // Keys and values of a dictionary are enumerated in the same order, so each status is
        // compared with the key of its own parts.
        Assert.Equal(invalidParts.Keys, invalidParts.Values.Select(parts => Set(new AvatarData { Part = parts }).StatusCode));
        // A float property can't hold a word, so the number is replaced in the finished XML. The
        // angle brackets keep the replacement to an element whose whole text is 5.
        string text = Utilities.ProcessSendObject(new AvatarData { Part = [new("Hat") { Offsets = [new() { X = 5f }] }] }).Replace(">5<", ">red<");
        Assert.Equal(
            AvatarValidationResult.OffsetsNotFloat,
            device.Request<SetAvatarResult>(ServiceFamily.ContentV2, "SetAvatar", token, ("contentXML", text)).StatusCode);
        // None of the refused avatars replaced the saved one.
        Assert.Equal("Red Fox", Profile().DisplayName);

        SetAvatarResult Set(AvatarData avatar) =>
            device.Request<SetAvatarResult>(ServiceFamily.ContentV2, "SetAvatar", token, ("contentXML", Utilities.ProcessSendObject(avatar)));

        AvatarData Profile() => device.Request<UserProfileData>(ServiceFamily.Profile, "GetUserProfile", token).AvatarInfo!.AvatarData!;
    }

    [Fact]
    public async Task Players_see_each_others_figures()
    {
        await using Device device = await Device.Start();
        string token = device.LoginGuest(Device.Agreement).ChildList[0].ApiToken;
        AvatarDisplayData own = device.Request<AvatarDisplayData>(ServiceFamily.Content, "GetAvatarDisplayData", token);
        // Display data exist even without a saved avatar: the name falls back to Guest, and the
        // rank of 1 appears in both places.
        Assert.Equal(("Guest", 1, 1), (own.GetDisplayName(), own.RankID, own.AchievementInfo!.RankID));

        // The other device name gives a second guest, separate from the first.
        UserLoginInfo fox = device.LoginGuest(Device.Agreement, "another device").ChildList[0];
        (string, string) foxField = ("userID", fox.UserID);
        Assert.Equal("", device.Call(ServiceFamily.Content, "GetAvatarByUserID", token, foxField).Text);
        device.Request<SetAvatarResult>(
            ServiceFamily.ContentV2,
            "SetAvatar",
            fox.ApiToken,
            ("contentXML", Utilities.ProcessSendObject(new AvatarData { DisplayName = "Red Fox", GenderType = Gender.Male })));
        Assert.Equal(Gender.Male, device.Request<AvatarData>(ServiceFamily.Content, "GetAvatarByUserID", token, foxField).GenderType);
        AvatarDisplayData otherDisplay = device.Request<AvatarDisplayData>(ServiceFamily.Content, "GetAvatarDisplayDataByUserID", token, foxField);
        // The display name comes from the avatar, while the user name remains Guest. The parent's
        // ID is left blank for other players.
        Assert.Equal(("Red Fox", "Guest", ""), (otherDisplay.GetDisplayName(), otherDisplay.UserInfo!.Username, otherDisplay.UserInfo.ParentUserID));

        (string, string) unknownUserField = ("userID", "00000000-0000-0000-0000-000000000001");
        // An unknown player gets the same empty text as a player without an avatar, not an error.
        Assert.Equal("", device.Call(ServiceFamily.Content, "GetAvatarByUserID", token, unknownUserField).Text);
        Assert.Equal("", device.Call(ServiceFamily.Content, "GetAvatarDisplayDataByUserID", token, unknownUserField).Text);
        // Looking at others needs a token of one's own, even for a player who exists.
        Assert.NotEqual(200, device.Call(ServiceFamily.Content, "GetAvatarByUserID", "", foxField).StatusCode);
    }
}
