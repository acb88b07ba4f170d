namespace Engine;

/// <summary>An entry in a source's index: an asset that can be made from a file, and the asset itself once it was made.</summary>
internal sealed class AssetEntry(AssetKind kind, string name, string path)
{
    private readonly AssetReference asset = new();
    private readonly AssetReference wholePicture = new();

    public AssetKind Kind { get; } = kind;

    public string Name { get; } = name;

    public string Path { get; } = path;

    /// <summary>The sprite's data in its sprite sheet; null for other assets.</summary>
    public SheetSprite? SheetSprite { get; init; }

    /// <summary>The picture, if it was already decoded on another thread.</summary>
    public Picture? DecodedPicture { get; set; }

    /// <summary>The contents of the model's file, once they were read.</summary>
    public ModelFile? Model { get; set; }

    /// <summary>The reason why the model can't be shown, or null.</summary>
    public ContentException? ModelError { get; set; }

    /// <summary>Whether the asset exists; can be called on any thread.</summary>
    public bool IsLoaded => asset.IsAlive;

    /// <summary>The asset, or null if it was not made yet or no longer exists.</summary>
    public EngineObject? Asset
    {
        get => asset.Value;
        set => asset.Value = value;
    }

    /// <summary>The sprite that shows the whole picture.</summary>
    public EngineObject? WholePicture
    {
        get => wholePicture.Value;
        set => wholePicture.Value = value;
    }

    /// <summary>Keeps only weak references to the assets, so that they are freed if nothing else uses them.</summary>
    public void UseWeakReferences()
    {
        asset.MakeWeak();
        wholePicture.MakeWeak();
        DecodedPicture = null;
        Model = null;
    }
}
