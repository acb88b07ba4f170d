using Backend.Services;
using Engine;

namespace Backend.Content;

/// <summary>
/// Serves files and bundles under "/content/DEVICE/AREA/NAME"; every device class gets the same. The content folder is indexed at the
/// first request, so later changes need a restart.
/// </summary>
public sealed class ContentServer
{
    private const string Prefix = "/content/";

    /// <summary>The folder of the files at the root of the host, such as notices for all players.</summary>
    private readonly string hostFolder;

    private readonly Lazy<ContentIndex> index;
    private readonly Dictionary<string, Lazy<byte[]>> generatedFiles = new(StringComparer.OrdinalIgnoreCase);

    internal ContentServer(BackendOptions options)
    {
        hostFolder = Path.Combine(options.ContentFolder, "files", "host");
        index = new(() => options.Content ?? new ContentIndex(options.ContentFolder, options.ContentTypes));
        Add($"{ContentArea.Root.Folder}/{options.Product}", () => Manifest.Pack());
        Add($"data/{options.VersionList}", () => index.Value.Versions);
    }

    /// <summary>All bundles with their hashes, sizes and dependencies.</summary>
    public BundleManifest Manifest => index.Value.Manifest;

    /// <summary>Adds a file that is created at the first request for it. The name begins with an area.</summary>
    public void Add(string name, Func<byte[]> create) => generatedFiles.Add(name, new Lazy<byte[]>(create));

    /// <summary>Returns the response to a content URL, or null if the path is no content URL.</summary>
    internal ServiceResponse? Find(string path)
    {
        if (!path.StartsWith(Prefix, StringComparison.OrdinalIgnoreCase))
        {
            string notice = Path.Combine(hostFolder, Path.GetFileName(path));
            return path.LastIndexOf('/') == 0 && File.Exists(notice)
                ? new ServiceResponse { ContentType = GetContentType(notice), Body = File.ReadAllBytes(notice) }
                : null;
        }
        int deviceEnd = path.IndexOf('/', Prefix.Length);
        string name = deviceEnd < 0 ? "" : path[(deviceEnd + 1)..];
        if (generatedFiles.TryGetValue(name, out Lazy<byte[]>? file))
        {
            return new ServiceResponse { ContentType = GetContentType(name), Body = file.Value };
        }
        if (index.Value.Files.TryGetValue(name, out string? stored))
        {
            return new ServiceResponse { ContentType = GetContentType(stored), Body = File.ReadAllBytes(stored) };
        }
        return Manifest.GetHash(name).IsKnown
            ? new ServiceResponse { Body = index.Value.Bundles[name].Pack() }
            : new ServiceResponse { Status = 404 };
    }

    private static string GetContentType(string path) => Path.GetExtension(path).ToLowerInvariant() switch
    {
        ".xml" => "text/xml",
        ".txt" => "text/plain; charset=utf-8",
        ".html" => "text/html; charset=utf-8",
        ".json" => "application/json",
        ".png" => "image/png",
        ".jpg" => "image/jpeg",
        ".ogg" => "audio/ogg",
        ".wav" => "audio/wav",
        _ => ServiceResponse.BinaryContentType,
    };
}
