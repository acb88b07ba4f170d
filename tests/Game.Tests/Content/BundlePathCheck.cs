using System.IO;
using System.Reflection;

namespace Game.Tests.Content;

/// <summary>
/// What lies in a bundle is only looked for when it is wanted, so each path that content names must lead to something. Bundles
/// with an ending are defaults of the code, which content leaves as they are.
/// </summary>
public sealed class BundlePathCheck : IContentCheck
{
    private const string Area = "RS_DATA";

    /// <summary>The friends of a social network: no screen of this game has the button for them.</summary>
    private const string Unused = "RS_DATA/PfUiSelectFriend/PfUiSelectFriend";

    public IEnumerable<string> Check(EngineObject made) =>
        from owner in made is SceneObject root ? root.GetAllBelow<Component>(includeInactive: true) : (EngineObject[])[made]
        from text in TextsIn(owner)
        where text.Split('/') is [Area, var bundle, _] && !bundle.Contains('.') && text != Unused && !Exists(text)
        select $"{owner} names {text}, but no bundle has it.";

    /// <summary>Whether a bundle has what a path names. Where species differ, one of theirs is enough.</summary>
    public static bool Exists(string path) =>
        path.Split('/') is [Area, var bundle, var name]
        && Path.Combine(AllContent.Folder, "bundles", "data") is var bundles
        && Directory.EnumerateDirectories(bundles, bundle, IgnoringCase).Any(folder =>
            Directory.EnumerateFiles(folder, name.Replace("[species]", "*", StringComparison.Ordinal) + ".*", IgnoringCase).Any());

    private static EnumerationOptions IgnoringCase { get; } = new() { MatchCasing = MatchCasing.CaseInsensitive };

    private static IEnumerable<string> TextsIn(object owner) =>
        from field in owner.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public)
        let value = field.GetValue(owner)
        where !EngineObject.IsGone(value)
        from single in value is IEnumerable several and not string ? several.Cast<object?>() : [value]
        from text in single is string told ? [told] : ItemNumbers.IsRecord(single) ? TextsIn(single!) : []
        select text;
}
