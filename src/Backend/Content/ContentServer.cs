using Backend.Services;
using Engine;

namespace Backend.Content;

/// <summary>
/// Serves files and bundles under "/content/DEVICE/AREA/NAME"; every device class gets the same. A start looks through the
/// content once, when it is first asked: what is changed later is served after the next start.
/// </summary>
public sealed class ContentServer
{
    private const string Prefix = "/content/";

    /// <summary>What lies at the root of the host: notices for everyone.</summary>
    private readonly string hostFolder;

    private readonly Lazy<ContentIndex> index;
    private readonly Dictionary<string, Lazy<byte[]>> made = new(StringComparer.OrdinalIgnoreCase);

    internal ContentServer(BackendOptions options)
    {
        hostFolder = Path.Combine(options.ContentFolder, "files", "host");
        index = new(() => options.Content ?? new ContentIndex(options.ContentFolder, options.ContentTypes));
        Add($"{ContentArea.Root.Folder}/{options.Product}", () => Manifest.Pack());
        Add($"data/{options.VersionList}", () => index.Value.Versions);
    }

    /// <summary>All bundles with their hashes, sizes and dependencies.</summary>
    public BundleManifest Manifest => index.Value.Manifest;

    /// <summary>Serves a file that is made when first asked for. The name begins with an area.</summary>
    public void Add(string name, Func<byte[]> make) => made.Add(name, new Lazy<byte[]>(make));

    /// <summary>The answer to a content address; none when the address is no content address.</summary>
    internal WebAnswer? Find(string path)
    {
        if (!path.StartsWith(Prefix, StringComparison.OrdinalIgnoreCase))
        {
            string notice = Path.Combine(hostFolder, Path.GetFileName(path));
            return path.LastIndexOf('/') == 0 && File.Exists(notice) ? new WebAnswer { ContentType = TypeOf(notice), Body = File.ReadAllBytes(notice) } : null;
        }
        int device = path.IndexOf('/', Prefix.Length);
        string name = device < 0 ? "" : path[(device + 1)..];
        if (made.TryGetValue(name, out Lazy<byte[]>? file))
        {
            return new WebAnswer { ContentType = TypeOf(name), Body = file.Value };
        }
        if (index.Value.Files.TryGetValue(name, out string? stored))
        {
            return new WebAnswer { ContentType = TypeOf(stored), Body = File.ReadAllBytes(stored) };
        }
        return Manifest.HashOf(name).IsKnown
            ? new WebAnswer { Body = index.Value.Bundles[name].Pack() }
            : new WebAnswer { Status = 404 };
    }

    private static string TypeOf(string path) => Path.GetExtension(path).ToLowerInvariant() switch
    {
        ".xml" => "text/xml",
        ".txt" => "text/plain; charset=utf-8",
        ".html" => "text/html; charset=utf-8",
        ".json" => "application/json",
        ".png" => "image/png",
        ".jpg" => "image/jpeg",
        ".ogg" => "audio/ogg",
        ".wav" => "audio/wav",
        _ => WebAnswer.Binary,
    };
}
