using System.Linq;

namespace Veltrix.Content;

/// <summary>How an item is shown: flags as lessons write them.</summary>
[Flags]
internal enum AssetType
{
    TEXT = 1,
    IMAGE = 2,

    /// <summary>A text or an image, by chance.</summary>
    EITHER = 4,

    /// <summary>For answers: like the question's display area.</summary>
    AS_DISPLAY_AREA = 8,

    VOICES = 16,
    IMAGE_IF_ANY = 32,
    TEXT_IF_ANY = 64,
}

internal static class AssetTypes
{
    /// <summary>In lessons this stands for a missing image.</summary>
    private const string NO_IMAGE = "0";

    public static bool Has(this AssetType inType, AssetType inFlag) => (inType & inFlag) != 0;

    public static bool HasImage(ImageList? inImages) => inImages is not null && inImages.Values.Any(static file => file != NO_IMAGE);

    /// <summary>Decides by chance where the type leaves it open.</summary>
    public static AssetType Draw(this AssetType inType) =>
        !inType.Has(AssetType.EITHER) ? inType : Runtime.Current.Random.Range(0, 2) == 0 ? AssetType.TEXT : AssetType.IMAGE;

    /// <summary>Whether an item of this type is shown as a text or as images; none when it is neither.</summary>
    public static AssetType Choose(this AssetType inType, List<string> inText, ImageList inImages)
    {
        AssetType shown = default;
        if (inType.Has(AssetType.TEXT_IF_ANY))
        {
            shown = inText.Count > 0 ? AssetType.TEXT : AssetType.IMAGE;
        }
        if (inType.Has(AssetType.IMAGE_IF_ANY))
        {
            shown = HasImage(inImages) ? AssetType.IMAGE : AssetType.TEXT;
        }
        AssetType drawn = inType.Draw();
        return drawn.Has(AssetType.IMAGE) ? AssetType.IMAGE : drawn.Has(AssetType.TEXT) ? AssetType.TEXT : shown;
    }
}
