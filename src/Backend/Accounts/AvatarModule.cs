using Backend.Services;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Avatars;
using Veltrix.Web;

namespace Backend.Accounts;

/// <summary>Keeps the players' figures.</summary>
internal sealed class AvatarModule : IServiceModule
{
    private const int MostParts = 100;
    private const int MostEntries = 20;
    private const int LongestType = 50;
    private const int LongestText = 250;

    private NameRules names = new();

    public void AddTo(ServiceRoutes routes)
    {
        Prepare(routes.State);
        names = NameRules.Read(routes.Options);
        routes.Add(new WebMethod(ServiceFamily.Content, AvatarService.GET_AVATAR, static call => Find(call.State, call.User!.Value) is { } avatar ? WebAnswer.Xml(avatar) : new WebAnswer()) { Demands = Proof.Token });
        routes.Add(new WebMethod(ServiceFamily.ContentV2, AvatarService.SET_AVATAR, Set));
    }

    public static void Prepare(StateStore state)
    {
        AccountAccess.Prepare(state);
        state.Upgrade("avatars", $"CREATE TABLE avatar (user TEXT PRIMARY KEY, record TEXT NOT NULL) WITHOUT ROWID");
    }

    /// <summary>A player's figure; none where none was stored. A name that follows the account's is the present one.</summary>
    public static AvatarData? Find(StateStore state, Guid user)
    {
        if (state.Value<string>($"SELECT record FROM avatar WHERE user = {user.ToString()}") is not { } record)
        {
            return null;
        }
        AvatarData avatar = XmlRecords.Read<AvatarData>(record);
        if (avatar.SetUserNameToDisplayName == true)
        {
            avatar.DisplayName = AccountAccess.NameOf(state, user);
        }
        return avatar;
    }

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
            call.State.Execute($"INSERT OR REPLACE INTO avatar VALUES ({call.User!.Value.ToString()}, {XmlRecords.WriteText(avatar)})");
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
        AvatarValidationResult wrong = parts.Length > MostParts ? AvatarValidationResult.PartInvalid : parts.Select(Check).FirstOrDefault(static result => result != AvatarValidationResult.Valid);
        return wrong != default ? wrong
            : parts.DistinctBy(static part => part!.PartType, StringComparer.OrdinalIgnoreCase).Count() < parts.Length ? AvatarValidationResult.PartTypeDuplicate
            : avatar.DisplayName is { Length: > 0 } name && name != own && names.Check(name) != NameValidationResult.Ok ? AvatarValidationResult.AvatarDisplayNameInvalid
            : AvatarValidationResult.Valid;
    }

    /// <summary>Names near the account's own.</summary>
    private string[] Suggest(string own) => Array.FindAll([own, "Little " + own, "Brave " + own], name => names.Check(name) == NameValidationResult.Ok);
}
