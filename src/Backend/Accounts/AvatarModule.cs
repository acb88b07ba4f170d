/*
 * Serves four token-authenticated reads of avatars and display data, and one call that validates
 * and stores the caller's own avatar. AddTo must run first: it creates the tables the handlers
 * query, loads the name rules and registers the routes. Reads go through Find, which parses the
 * XML kept per user and refreshes the display name if the avatar follows the account. Set applies
 * the same name rule, then runs Check over the parts and the name, and calls Write only for a
 * valid result.
 */
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Achievement;
using Veltrix.Avatars;
using Veltrix.Web;

namespace Backend.Accounts;

/// <summary>Stores and returns the players' avatars.</summary>
internal sealed class AvatarModule : IServiceModule
{
    /// <summary>
    /// The limit applies separately to a part's attributes, textures, geometries and offsets;
    /// exactly 20 entries still pass.
    /// </summary>
    private const int MaxEntries = 20;
    private const int MaxTypeLength = 50;
    private const int MaxTextLength = 250;

    /// <summary>
    /// AddTo replaces these rules with those from the options, and both Check and SuggestNames read
    /// them, so a suggested name passes the same test as a submitted one.
    /// </summary>
    private NameRules names = new();

    public void AddTo(ServiceRoutes routes)
    {
        CreateTables(routes.State);
        Points.CreateTables(routes.State);
        names = NameRules.Read(routes.Options);
        Add(AvatarService.GET_AVATAR, static call => Find(call.State, call.User!.Value));
        Add(AvatarService.GET_AVATAR_BY_USER_ID, static call => Find(call.State, call.GetUser(AvatarService.PARAM_USER_ID)));
        Add(AvatarService.GET_AVATAR_DISPLAY_DATA, static call => GetDisplayData(call, call.User!.Value));
        // An unknown ID or a deleted child gives an empty response. Without the IsKnown test,
        // GetDisplayData would make up an avatar with an empty name for it. A malformed ID throws
        // in GetUser.
        Add(AvatarService.GET_AVATAR_DISPLAY_DATA_BY_USER_ID, static call =>
            call.GetUser(AvatarService.PARAM_USER_ID) is var user && AccountAccess.IsKnown(call.State, user) ? GetDisplayData(call, user) : null);
        routes.Add(new WebMethod(ServiceFamily.ContentV2, AvatarService.SET_AVATAR, Set));

        // A null record becomes a response without content, not an error, so a player without an
        // avatar is a normal case.
        void Add<T>(string name, Func<WebCall, T?> getRecord) where T : class =>
            routes.Add(new WebMethod(ServiceFamily.Content, name, AuthenticationKind.Token, call =>
                getRecord(call) is { } record ? ServiceResponse.Xml(record) : new ServiceResponse()));
    }

    public static void CreateTables(StateStore state)
    {
        // Find takes current names from the child table, so the account tables are needed as well.
        AccountAccess.CreateTables(state);
        state.Upgrade("avatars", $"CREATE TABLE avatar (user TEXT PRIMARY KEY, record TEXT NOT NULL) WITHOUT ROWID");
    }

    /// <summary>
    /// Loads a player's avatar; null if none is stored or the stored one is damaged. An avatar that uses the account's name gets the
    /// current one.
    /// </summary>
    public static AvatarData? Find(StateStore state, Guid user)
    {
        if (state.QueryValue<string>($"SELECT record FROM avatar WHERE user = {user.ToString()}") is not { } record
            || XmlRecords.ReadStored<AvatarData>(record) is not { } avatar)
        {
            return null;
        }
        // The stored name dates from the last save, so it is replaced on each read and a renamed
        // child shows the new name. The flag can be null, which counts as false.
        if (avatar.SetUserNameToDisplayName == true)
        {
            avatar.DisplayName = AccountAccess.GetDisplayName(state, user);
        }
        return avatar;
    }

    /// <summary>Returns what is displayed about a player. A player without an avatar gets one that only has a name.</summary>
    public static AvatarDisplayData GetDisplayData(WebCall call, Guid user)
    {
        DateTimeOffset now = call.Clock.GetUtcNow();
        UserAchievementInfo[] points = [.. Points.GetTotals(call.State, user)];
        // Stays null if the totals hold no UserRank entry; RankID then falls back to 0.
        UserAchievementInfo? rank = Array.Find(points, static total => total.PointTypeID == UserRankType.UserRank);
        return new AvatarDisplayData
        {
            AvatarData = Find(call.State, user) ?? new AvatarData { DisplayName = AccountAccess.GetDisplayName(call.State, user) },
            UserInfo = user == call.User ? UserRecords.GetFullInfo(call.State, user, now) : UserRecords.GetPublicInfo(call.State, user, now),
            AchievementInfo = rank,
            Achievements = points,
            RankID = rank?.RankID ?? 0,
        };
    }

    /// <summary>Stores a user's avatar, unless it has not changed.</summary>
    public static void Write(StateStore state, Guid user, AvatarData avatar) => state.Execute(
        $"""
        INSERT INTO avatar VALUES ({user.ToString()}, {XmlRecords.WriteText(avatar)})
        ON CONFLICT DO UPDATE SET record = excluded.record WHERE record != excluded.record
        """);

    /// <summary>
    /// Returns the first failure, and the order matters: later tests rely on the part not being
    /// null, and the finiteness test on no offset being null. Adding the coordinates lets one test
    /// find NaN or infinity in any of them; finite values whose sum overflows are refused too.
    /// </summary>
    private static AvatarValidationResult Check(AvatarDataPart? part) =>
        part is null || !AreValid(part.Attributes) ? AvatarValidationResult.PartInvalid
        : string.IsNullOrWhiteSpace(part.PartType) ? AvatarValidationResult.PartTypeEmpty
        : part.PartType.Length > MaxTypeLength ? AvatarValidationResult.PartTypeLengthInvalid
        : !AreValid(part.Textures) ? AvatarValidationResult.TexturesInvalid
        : !AreValid(part.Geometries) ? AvatarValidationResult.GeometriesInvalid
        : part.Offsets is { } offsets && (offsets.Length > MaxEntries || Array.IndexOf(offsets, null) >= 0) ? AvatarValidationResult.OffsetsInvalid
        : Array.Exists(part.Offsets ?? [], static offset => !float.IsFinite(offset.X + offset.Y + offset.Z)) ? AvatarValidationResult.OffsetsNotFloat
        : AvatarValidationResult.Valid;

    private static bool AreValid(AvatarPartAttribute?[]? attributes) =>
        attributes is null
            || (attributes.Length <= MaxEntries
                && Array.TrueForAll(attributes, static attribute => attribute is not null && !IsTooLong(attribute.Key) && !IsTooLong(attribute.Value)));

    private static bool AreValid(string?[]? names) => names is null || (names.Length <= MaxEntries && !Array.Exists(names, IsTooLong));

    /// <summary>
    /// Null compares as false, so missing text is accepted; 250 characters pass and 251 don't.
    /// </summary>
    private static bool IsTooLong(string? text) => text?.Length > MaxTextLength;

    private ServiceResponse Set(WebCall call)
    {
        AvatarData avatar = call.GetRecord<AvatarData>("contentXML");
        string accountName = AccountAccess.GetDisplayName(call.State, call.User!.Value);
        // Done before Check, so that the name equals the account's name and skips the name rules.
        if (avatar.SetUserNameToDisplayName == true)
        {
            avatar.DisplayName = accountName;
        }
        AvatarValidationResult result = Check(avatar, accountName);
        if (result == AvatarValidationResult.Valid)
        {
            Write(call.State, call.User!.Value, avatar);
        }
        // After a refusal the reply carries the name still stored, or null without a stored
        // avatar, so the game can go back to it. Suggestions are sent only if the name was the
        // reason.
        return ServiceResponse.Xml(new SetAvatarResult
        {
            Success = result == AvatarValidationResult.Valid,
            StatusCode = result,
            DisplayName = result == AvatarValidationResult.Valid ? avatar.DisplayName : Find(call.State, call.User!.Value)?.DisplayName,
            Suggestions = result == AvatarValidationResult.AvatarDisplayNameInvalid ? new SuggestionResult { Suggestion = SuggestNames(accountName) } : null,
        });
    }

    private AvatarValidationResult Check(AvatarData avatar, string accountName)
    {
        AvatarDataPart?[] parts = avatar.Part ?? [];
        // With too many parts, none is examined. Otherwise the first failing part decides, and
        // FirstOrDefault yields the enum's default if none fails, which is why the next test
        // compares with default.
        AvatarValidationResult partResult = parts.Length > AvatarData.MAX_PARTS
            ? AvatarValidationResult.PartInvalid
            : parts.Select(Check).FirstOrDefault(static result => result != AvatarValidationResult.Valid);
        // The duplicate test runs only after all parts have passed, so no part or type is null
        // there. Types differing only in case are duplicates: "Hat" and "hat" leave 1 distinct
        // type for 2 parts. An empty name or the account's own name isn't checked against the
        // rules.
        return partResult != default ? partResult
            : parts.DistinctBy(static part => part!.PartType, StringComparer.OrdinalIgnoreCase).Count() < parts.Length
                ? AvatarValidationResult.PartTypeDuplicate
            : avatar.DisplayName is { Length: > 0 } name && name != accountName && names.Check(name) != NameValidationResult.Ok
                ? AvatarValidationResult.AvatarDisplayNameInvalid
            : AvatarValidationResult.Valid;
    }

    /// <summary>Suggests display names based on the account's name.</summary>
    private string[] SuggestNames(string accountName) =>
        Array.FindAll([accountName, "Little " + accountName, "Brave " + accountName], name => names.Check(name) == NameValidationResult.Ok);
}
