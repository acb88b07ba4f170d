using System.IO;
using System.Linq;

namespace Veltrix.Images;

// Caches images and their thumbnails on the device, so that they are downloaded only once.
public partial class ImageData
{
    public const string THUMBNAIL_PREFIX = "TH_";
    public const int THUMBNAIL_WIDTH = 192;

    /// <summary>Stands in an image's file name until its URL is known.</summary>
    public const string TIME_STAMP_PENDING = "(PENDING)";

    private static string mImageDataCachePath => Runtime.Current.UserFolder.Cache is { Length: > 0 } cache ? cache + "/ImageData/" : "";

    public static string GetImageFilename(string type, int slotIdx, string? imageURL) =>
        $"{SanitizeFileName(type)}.{slotIdx}.{(string.IsNullOrEmpty(imageURL) ? TIME_STAMP_PENDING : SanitizeFileName(GetTimeStampFromURL(imageURL)))}.png";

    /// <summary>Returns the search pattern for all file names that a slot's image can have.</summary>
    public static string GetImageFilenamePrefix(string type, int slotIdx) => $"{SanitizeFileName(type)}.{slotIdx}.*.png";

    /// <summary>Returns the part of a URL that is different for every new image; empty if there is none.</summary>
    public static string GetTimeStampFromURL(string url) => url.Split('/', StringSplitOptions.RemoveEmptyEntries).ElementAtOrDefault(2) ?? "";

    public static Texture CreateThumbnail(Texture image) =>
        Utilities.ScaleTexture(image, THUMBNAIL_WIDTH, Math.Max(1, (int)((float)image.Height * THUMBNAIL_WIDTH / image.Width)));

    public static void CacheImage(string filename, Texture image, Texture thumbnail) => UseCache(folder =>
    {
        PrivateFiles.WriteReplaceable(folder + THUMBNAIL_PREFIX + filename, thumbnail.EncodePng());
        PrivateFiles.WriteReplaceable(folder + filename, image.EncodePng());
    });

    /// <summary>Loads a new copy of a cached image; null if it is not cached.</summary>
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

    /// <summary>Renames the file of an image that was just uploaded, now that its time stamp is known.</summary>
    public static void RenameTimeStampPendingImage(string type, int slotIdx, string timeStamp) => UseCache(folder =>
    {
        foreach (string path in FindCached(folder, type, slotIdx).Where(static path => path.Contains(TIME_STAMP_PENDING, StringComparison.Ordinal)))
        {
            File.Move(
                path, folder + Path.GetFileName(path).Replace(TIME_STAMP_PENDING, SanitizeFileName(timeStamp), StringComparison.Ordinal), overwrite: true);
        }
    });

    private static void ClearCache() => UseCache(static folder => Array.ForEach(Directory.Exists(folder) ? Directory.GetFiles(folder) : [], File.Delete));

    private static List<string> FindCached(string folder, string type, int slotIdx)
    {
        string pattern = GetImageFilenamePrefix(type, slotIdx);
        return Directory.Exists(folder) ? [.. Directory.GetFiles(folder, pattern), .. Directory.GetFiles(folder, THUMBNAIL_PREFIX + pattern)] : [];
    }

    /// <summary>Replaces characters that would let a file name from the server lead to another folder.</summary>
    private static string SanitizeFileName(string part)
    {
        string text = string.Concat(part.Select(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '-' or '_' or '.' ? letter : '_'));
        return text.Replace("..", "__", StringComparison.Ordinal);
    }

    /// <summary>Runs an action on the cache folder. Errors are only logged, because images can be downloaded again.</summary>
    private static void UseCache(Action<string> action)
    {
        if (mImageDataCachePath is not { Length: > 0 } folder)
        {
            return;
        }
        try
        {
            action(folder);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            VlxDebug.LogWarning("The picture cache can't be used: " + failure.Message);
        }
    }
}
