using System.Linq;

namespace Veltrix.Content;

/// <summary>How an item is shown. Lesson files contain these flags.</summary>
[Flags]
internal enum AssetType
{
    TEXT = 1,
    IMAGE = 2,

    /// <summary>A text or an image, chosen at random.</summary>
    EITHER = 4,

    /// <summary>For answers: the same as the question's display area.</summary>
    AS_DISPLAY_AREA = 8,

    VOICES = 16,
    IMAGE_IF_ANY = 32,
    TEXT_IF_ANY = 64,
}

internal static class AssetTypes
{
    /// <summary>Stands for a missing image in lesson files.</summary>
    private const string NO_IMAGE = "0";

    public static bool Has(this AssetType inType, AssetType inFlag) => (inType & inFlag) != 0;

    public static bool HasImage(ImageList? inImages) => inImages is not null && inImages.Values.Any(static file => file != NO_IMAGE);

    /// <summary>Chooses text or image at random if the type allows both.</summary>
    public static AssetType ResolveEither(this AssetType inType) =>
        !inType.Has(AssetType.EITHER) ? inType : Runtime.Current.Random.Range(0, 2) == 0 ? AssetType.TEXT : AssetType.IMAGE;

    /// <summary>Returns whether an item is shown as a text or as images; 0 if it is neither.</summary>
    public static AssetType ChooseTextOrImage(this AssetType inType, List<string> inText, ImageList inImages)
    {
        AssetType fallbackType = default;
        if (inType.Has(AssetType.TEXT_IF_ANY))
        {
            fallbackType = inText.Count > 0 ? AssetType.TEXT : AssetType.IMAGE;
        }
        if (inType.Has(AssetType.IMAGE_IF_ANY))
        {
            fallbackType = HasImage(inImages) ? AssetType.IMAGE : AssetType.TEXT;
        }
        AssetType pickedType = inType.ResolveEither();
        return pickedType.Has(AssetType.IMAGE) ? AssetType.IMAGE : pickedType.Has(AssetType.TEXT) ? AssetType.TEXT : fallbackType;
    }
}
