using System.IO;
using System.Linq;

namespace Veltrix.Images;

// Pictures and their thumbnails on the device, so that they are downloaded once.
public partial class ImageData
{
    public const string THUMBNAIL_PREFIX = "TH_";
    public const int THUMBNAIL_WIDTH = 192;

    /// <summary>Stands in the name of a picture until its address is known.</summary>
    public const string TIME_STAMP_PENDING = "(PENDING)";

    private static string mImageDataCachePath => Runtime.Current.UserFolder.Cache is { Length: > 0 } cache ? cache + "/ImageData/" : "";

    public static string GetImageFilename(string type, int slotIdx, string? imageURL) =>
        $"{MakeSafe(type)}.{slotIdx}.{(string.IsNullOrEmpty(imageURL) ? TIME_STAMP_PENDING : MakeSafe(GetTimeStampFromURL(imageURL)))}.png";

    /// <summary>Fits all names that a slot's picture can have.</summary>
    public static string GetImageFilenamePrefix(string type, int slotIdx) => $"{MakeSafe(type)}.{slotIdx}.*.png";

    /// <summary>The part of an address that every new picture changes; empty when it has none.</summary>
    public static string GetTimeStampFromURL(string url) => url.Split('/', StringSplitOptions.RemoveEmptyEntries).ElementAtOrDefault(2) ?? "";

    public static Texture CreateThumbnail(Texture image) =>
        Utilities.ScaleTexture(image, THUMBNAIL_WIDTH, Math.Max(1, (int)((float)image.Height * THUMBNAIL_WIDTH / image.Width)));

    public static void CacheImage(string filename, Texture image, Texture thumbnail) => UseCache(folder =>
    {
        PrivateFiles.WriteReplaceable(folder + THUMBNAIL_PREFIX + filename, thumbnail.EncodePng());
        PrivateFiles.WriteReplaceable(folder + filename, image.EncodePng());
    });

    /// <summary>A new copy of a kept picture; none when there is none.</summary>
    public static Texture? GetCachedImage(string filename, bool thumbnail)
    {
        Texture? image = null;
        UseCache(folder =>
        {
            string path = folder + (thumbnail ? THUMBNAIL_PREFIX : "") + filename;
            image = File.Exists(path) ? Texture.Decode(File.ReadAllBytes(path), filename) : null;
        });
        return image;
    }

    public static void DeleteCachedImage(string type, int slotIdx) => UseCache(folder => FindCached(folder, type, slotIdx).ForEach(File.Delete));

    /// <summary>Gives a picture that was just uploaded the name under which it will be looked for.</summary>
    public static void RenameTimeStampPendingImage(string type, int slotIdx, string timeStamp) => UseCache(folder =>
    {
        foreach (string path in FindCached(folder, type, slotIdx).Where(static path => path.Contains(TIME_STAMP_PENDING, StringComparison.Ordinal)))
        {
            File.Move(path, folder + Path.GetFileName(path).Replace(TIME_STAMP_PENDING, MakeSafe(timeStamp), StringComparison.Ordinal), overwrite: true);
        }
    });

    private static void EmptyCache() => UseCache(static folder => Array.ForEach(Directory.Exists(folder) ? Directory.GetFiles(folder) : [], File.Delete));

    private static List<string> FindCached(string folder, string type, int slotIdx)
    {
        string pattern = GetImageFilenamePrefix(type, slotIdx);
        return Directory.Exists(folder) ? [.. Directory.GetFiles(folder, pattern), .. Directory.GetFiles(folder, THUMBNAIL_PREFIX + pattern)] : [];
    }

    /// <summary>A part of a file name that leads nowhere else, whatever a server has sent.</summary>
    private static string MakeSafe(string part) =>
        string.Concat(part.Select(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '-' or '_' or '.' ? letter : '_')).Replace("..", "__", StringComparison.Ordinal);

    /// <summary>What can't be kept on the device is downloaded again.</summary>
    private static void UseCache(Action<string> use)
    {
        if (mImageDataCachePath is not { Length: > 0 } folder)
        {
            return;
        }
        try
        {
            use(folder);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            VlxDebug.LogWarning("The kept pictures can't be used: " + failure.Message);
        }
    }
}
