using System.Text.Json.Serialization;

namespace Veltrix.Web;

/// <summary>An image, sound or text of a question game.</summary>
public class Asset
{
    /// <summary>"Image", "Sound" or "Text".</summary>
    public string? AssetType;

    public string? AssetSubType;
    public string? Actor;
    public string? Url;
    public string? Id;
    public string? Name;
    public string? Description;

    private EngineObject? mAsset;

    /// <summary>Path of the bundle that contains the asset; empty if the asset is a file of its own.</summary>
    public string pBundleUrl =>
        Url is { } url && !url.Contains("://", StringComparison.Ordinal) && url.Split('/') is [var folder, var bundle, _]
            ? folder + "/" + bundle
            : "";

    public bool pIsBundle => pBundleUrl.Length > 0;

    public bool pIsLoadable => AssetType is "Image" or "Sound" && !string.IsNullOrEmpty(Url);

    [JsonIgnore]
    public Texture? pTexture => mAsset as Texture;

    /// <summary>The sound, once it is loaded.</summary>
    [JsonIgnore]
    public AudioClip? pVO => mAsset as AudioClip;

    /// <summary>Loads the image or sound, and calls back even if that fails. For a text, nothing is loaded and the callback is not called.</summary>
    public void LoadAsset(Action<object?> onAssetLoaded, object? userData)
    {
        if (AssetType is not ("Image" or "Sound"))
        {
            return;
        }
        ResourceType type = AssetType == "Image" ? ResourceType.IMAGE : ResourceType.AUDIO;
        ResourceManager.Load(
            Url!,
            (url, loadEvent, _, loaded, _) =>
            {
                if (!loadEvent.IsFinal())
                {
                    return;
                }
                if (loaded is EngineObject asset)
                {
                    mAsset = asset;
                    asset.Name = url[(url.LastIndexOf('/') + 1)..];
                }
                onAssetLoaded(userData);
            },
            type);
    }
}

/// <summary>Types of assets. The server sends them as text.</summary>
public enum AssetType
{
    Text,
    Sound,
    Image,
}

public enum AssetSubType
{
    Sfx,
    Vo,
}
