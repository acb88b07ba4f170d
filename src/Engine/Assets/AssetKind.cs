using System.Linq;

namespace Engine;

/// <summary>
/// The kind of a content file, determined by its extension, or a sprite in a sheet. If several assets with the same name can be
/// loaded as a type, the kind that is listed first here is used.
/// </summary>
internal enum AssetKind
{
    /// <summary>Files that are no assets, such as licences and notes.</summary>
    None,
    Template,
    Model,
    Design,
    Picture,
    Sprite,
    Sound,
    Film,
    Font,
    Text,
    Scene,
    Sheet,
    Palette,
    TextStyles,
}

internal static class AssetKinds
{
    /// <summary>The extensions, longer ones first: ".scene.xml" must not count as ".xml".</summary>
    private static readonly (string Ending, AssetKind Kind)[] Extensions =
    [
        (".template.xml", AssetKind.Template), (".rig.xml", AssetKind.Template), (".scene.xml", AssetKind.Scene), (".asset.xml", AssetKind.Design),
        (".sheet.xml", AssetKind.Sheet), (".palette.xml", AssetKind.Palette), (".styles.xml", AssetKind.TextStyles),
        (".glb", AssetKind.Model), (".png", AssetKind.Picture), (".jpg", AssetKind.Picture), (".ogg", AssetKind.Sound),
        (".wav", AssetKind.Sound), (".avi", AssetKind.Film), (".ttf", AssetKind.Font),
        (".txt", AssetKind.Text), (".xml", AssetKind.Text), (".json", AssetKind.Text), (".csv", AssetKind.Text), (".bytes", AssetKind.Text),
    ];

    /// <summary>Returns the kind of a file and its name as an asset, which has no folder and no extension.</summary>
    public static AssetKind FromPath(string path, out string name)
    {
        string file = path[(path.LastIndexOf('/') + 1)..];
        (string ending, AssetKind kind) = Extensions.FirstOrDefault(
            e => file.EndsWith(e.Ending, StringComparison.OrdinalIgnoreCase), (Ending: "", Kind: AssetKind.None));
        name = file[..^ending.Length];
        return kind;
    }

    /// <summary>Whether an asset of a kind can be loaded as a type.</summary>
    public static bool CanLoadAs(this AssetKind kind, Type type) => kind switch
    {
        AssetKind.Template or AssetKind.Model => type.IsAssignableFrom(typeof(SceneObject)) || typeof(Component).IsAssignableFrom(type),
        AssetKind.Design => type.IsAssignableFrom(typeof(DesignAsset)) || typeof(DesignAsset).IsAssignableFrom(type),
        AssetKind.Picture => type.IsAssignableFrom(typeof(Texture)) || type == typeof(Sprite),
        AssetKind.Sprite => type.IsAssignableFrom(typeof(Sprite)),
        AssetKind.Sound => type.IsAssignableFrom(typeof(AudioClip)),
        AssetKind.Film => type.IsAssignableFrom(typeof(Film)),
        AssetKind.Font => type.IsAssignableFrom(typeof(Font)),
        AssetKind.Text => type.IsAssignableFrom(typeof(TextAsset)),
        _ => false,
    };
}
