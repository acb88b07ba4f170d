using Backend.Services;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Achievement;
using Veltrix.Avatars;
using Veltrix.Web;

namespace Backend.Accounts;

/// <summary>Keeps the players' figures.</summary>
internal sealed class AvatarModule : IServiceModule
{
    private const int MostEntries = 20;
    private const int LongestType = 50;
    private const int LongestText = 250;

    private NameRules names = new();

    public void AddTo(ServiceRoutes routes)
    {
        Prepare(routes.State);
        Points.Prepare(routes.State);
        names = NameRules.Read(routes.Options);
        Add(AvatarService.GET_AVATAR, static call => Find(call.State, call.User!.Value));
        Add(AvatarService.GET_AVATAR_BY_USER_ID, static call => Find(call.State, call.GetUser(AvatarService.PARAM_USER_ID)));
        Add(AvatarService.GET_AVATAR_DISPLAY_DATA, static call => DisplayOf(call, call.User!.Value));
        Add(AvatarService.GET_AVATAR_DISPLAY_DATA_BY_USER_ID, static call =>
            call.GetUser(AvatarService.PARAM_USER_ID) is var user && AccountAccess.IsKnown(call.State, user) ? DisplayOf(call, user) : null);
        routes.Add(new WebMethod(ServiceFamily.ContentV2, AvatarService.SET_AVATAR, Set));

        void Add<T>(string name, Func<WebCall, T?> answer) where T : class => routes.Add(new WebMethod(ServiceFamily.Content, name, call =>
            answer(call) is { } record ? WebAnswer.Xml(record) : new WebAnswer()) { Demands = Proof.Token });
    }

    public static void Prepare(StateStore state)
    {
        AccountAccess.Prepare(state);
        state.Upgrade("avatars", $"CREATE TABLE avatar (user TEXT PRIMARY KEY, record TEXT NOT NULL) WITHOUT ROWID");
    }

    /// <summary>A player's figure; none where none was stored, or a damaged one. A name that follows the account's is the present one.</summary>
    public static AvatarData? Find(StateStore state, Guid user)
    {
        if (state.Value<string>($"SELECT record FROM avatar WHERE user = {user.ToString()}") is not { } record || XmlRecords.ReadKept<AvatarData>(record) is not { } avatar)
        {
            return null;
        }
        if (avatar.SetUserNameToDisplayName == true)
        {
            avatar.DisplayName = AccountAccess.NameOf(state, user);
        }
        return avatar;
    }

    /// <summary>What may be seen of a player. Who has no figure yet has a name all the same.</summary>
    public static AvatarDisplayData DisplayOf(WebCall call, Guid user)
    {
        DateTimeOffset now = call.Clock.GetUtcNow();
        UserAchievementInfo[] points = [.. Points.Of(call.State, user)];
        UserAchievementInfo? own = Array.Find(points, static total => total.PointTypeID == UserRankType.UserRank);
        return new AvatarDisplayData
        {
            AvatarData = Find(call.State, user) ?? new AvatarData { DisplayName = AccountAccess.NameOf(call.State, user) },
            UserInfo = user == call.User ? UserRecords.Of(call.State, user, now) : UserRecords.PublicOf(call.State, user, now),
            AchievementInfo = own,
            Achievements = points,
            RankID = own?.RankID ?? 0,
        };
    }

    /// <summary>Keeps the figure of a sample player.</summary>
    public static void Write(StateStore state, Guid user, AvatarData avatar) =>
        state.Execute($"INSERT INTO avatar VALUES ({user.ToString()}, {XmlRecords.WriteText(avatar)}) ON CONFLICT DO UPDATE SET record = excluded.record WHERE record != excluded.record");

    private static AvatarValidationResult Check(AvatarDataPart? part) =>
        part is null || (part.Attributes is { } attributes && (attributes.Length > MostEntries || Array.Exists(attributes, static attribute => attribute is null || IsTooLong(attribute.Key) || IsTooLong(attribute.Value)))) ? AvatarValidationResult.PartInvalid
        : string.IsNullOrWhiteSpace(part.PartType) ? AvatarValidationResult.PartTypeEmpty
        : part.PartType.Length > LongestType ? AvatarValidationResult.PartTypeLengthInvalid
        : !AreSound(part.Textures) ? AvatarValidationResult.TexturesInvalid
        : !AreSound(part.Geometries) ? AvatarValidationResult.GeometriesInvalid
        : part.Offsets is { } offsets && (offsets.Length > MostEntries || Array.IndexOf(offsets, null) >= 0) ? AvatarValidationResult.OffsetsInvalid
        : Array.Exists(part.Offsets ?? [], static offset => !float.IsFinite(offset.X + offset.Y + offset.Z)) ? AvatarValidationResult.OffsetsNotFloat
        : AvatarValidationResult.Valid;

    private static bool AreSound(string?[]? names) => names is null || (names.Length <= MostEntries && !Array.Exists(names, IsTooLong));

    private static bool IsTooLong(string? text) => text?.Length > LongestText;

    private WebAnswer Set(WebCall call)
    {
        AvatarData avatar = call.GetRecord<AvatarData>("contentXML");
        string own = AccountAccess.NameOf(call.State, call.User!.Value);
        if (avatar.SetUserNameToDisplayName == true)
        {
            avatar.DisplayName = own;
        }
        AvatarValidationResult result = Check(avatar, own);
        if (result == AvatarValidationResult.Valid)
        {
            Write(call.State, call.User!.Value, avatar);
        }
        return WebAnswer.Xml(new SetAvatarResult
        {
            Success = result == AvatarValidationResult.Valid,
            StatusCode = result,
            DisplayName = result == AvatarValidationResult.Valid ? avatar.DisplayName : Find(call.State, call.User!.Value)?.DisplayName,
            Suggestions = result == AvatarValidationResult.AvatarDisplayNameInvalid ? new SuggestionResult { Suggestion = Suggest(own) } : null,
        });
    }

    private AvatarValidationResult Check(AvatarData avatar, string own)
    {
        AvatarDataPart?[] parts = avatar.Part ?? [];
        AvatarValidationResult wrong = parts.Length > AvatarData.MOST_PARTS ? AvatarValidationResult.PartInvalid : parts.Select(Check).FirstOrDefault(static result => result != AvatarValidationResult.Valid);
        return wrong != default ? wrong
            : parts.DistinctBy(static part => part!.PartType, StringComparer.OrdinalIgnoreCase).Count() < parts.Length ? AvatarValidationResult.PartTypeDuplicate
            : avatar.DisplayName is { Length: > 0 } name && name != own && names.Check(name) != NameValidationResult.Ok ? AvatarValidationResult.AvatarDisplayNameInvalid
            : AvatarValidationResult.Valid;
    }

    /// <summary>Names near the account's own.</summary>
    private string[] Suggest(string own) => Array.FindAll([own, "Little " + own, "Brave " + own], name => names.Check(name) == NameValidationResult.Ok);
}
