namespace Engine;

/// <summary>A place in a source's index: what can be made from a file, and what was made.</summary>
internal sealed class AssetEntry(AssetKind kind, string name, string path)
{
    private readonly AssetHold made = new();
    private readonly AssetHold wholePicture = new();

    public AssetKind Kind { get; } = kind;

    public string Name { get; } = name;

    public string Path { get; } = path;

    /// <summary>What a sprite sheet says of a sprite.</summary>
    public SheetSprite? InSheet { get; init; }

    /// <summary>A picture that was decoded ahead, on another thread.</summary>
    public Picture? Decoded { get; set; }

    /// <summary>A model that was read, ahead or when it was first needed.</summary>
    public ModelFile? Model { get; set; }

    /// <summary>Why the model can't be shown.</summary>
    public ContentException? Damage { get; set; }

    /// <summary>Whether the asset was made and still lives; may be asked on any thread.</summary>
    public bool IsMade => made.IsFull;

    /// <summary>The asset where it was made and still lives.</summary>
    public EngineObject? Asset
    {
        get => made.Value;
        set => made.Value = value;
    }

    /// <summary>The sprite that shows the whole of a picture.</summary>
    public EngineObject? WholePicture
    {
        get => wholePicture.Value;
        set => wholePicture.Value = value;
    }

    /// <summary>Leaves it to the others who use the assets whether they stay in memory.</summary>
    public void Loosen()
    {
        made.Loosen();
        wholePicture.Loosen();
        Decoded = null;
        Model = null;
    }
}
