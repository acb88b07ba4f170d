using System.IO;
using System.Reflection;

namespace Game.Tests.Content;

/// <summary>
/// Assets in bundles are only looked up when they are needed, so this checks that each path in the content leads to an asset. Bundle
/// names with an extension are defaults of the code, which content leaves unchanged.
/// </summary>
public sealed class BundlePathCheck : IContentCheck
{
    private const string Area = "RS_DATA";

    /// <summary>The screen for friends from a social network; no screen of this game has the button for it.</summary>
    private const string UnusedPath = "RS_DATA/PfUiSelectFriend/PfUiSelectFriend";

    public IEnumerable<string> Check(EngineObject asset) =>
        from owner in asset is SceneObject root ? root.GetAllBelow<Component>(includeInactive: true) : (EngineObject[])[asset]
        from text in GetTexts(owner)
        where text.Split('/') is [Area, var bundle, _] && !bundle.Contains('.') && text != UnusedPath && !Exists(text)
        select $"{owner} names {text}, but no bundle has it.";

    /// <summary>Whether a bundle contains the asset that a path names. If the path depends on the species, the asset of one species is enough.</summary>
    public static bool Exists(string path) =>
        path.Split('/') is [Area, var bundle, var name]
        && Path.Combine(AllContent.Folder, "bundles", "data") is var bundles
        && Directory.EnumerateDirectories(bundles, bundle, IgnoringCase).Any(folder =>
            Directory.EnumerateFiles(folder, name.Replace("[species]", "*", StringComparison.Ordinal) + ".*", IgnoringCase).Any());

    private static EnumerationOptions IgnoringCase { get; } = new() { MatchCasing = MatchCasing.CaseInsensitive };

    private static IEnumerable<string> GetTexts(object owner) =>
        from field in owner.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public)
        let value = field.GetValue(owner)
        where !EngineObject.IsNullOrDestroyed(value)
        from element in value is IEnumerable collection and not string ? collection.Cast<object?>() : [value]
        from text in element is string directText ? [directText] : ItemNumbers.IsRecord(element) ? GetTexts(element!) : []
        select text;
}
