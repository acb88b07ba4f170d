using System.Collections.Concurrent;
using System.IO;
using System.Linq;

namespace Engine;

/// <summary>
/// The assets of one source. An asset is created from its file when it is first needed, and then shared. Its name is the file's name
/// without folder and extension, ignoring case.
/// </summary>
public sealed partial class AssetSet : IDisposable
{
    private readonly ConcurrentDictionary<string, ContentDocument> documents = new();
    private readonly Lazy<AssetIndex> index;

    public AssetSet(AssetSource source, AssetLibrary library)
    {
        Source = source;
        Library = library;
        index = new Lazy<AssetIndex>(() => new AssetIndex(source, ReadDocument));
        library.Add(this);
    }

    public AssetSource Source { get; }

    public AssetLibrary Library { get; }

    /// <summary>Other sets whose assets the files of this one may use. The built-in assets may always be used.</summary>
    public List<AssetSet> Dependencies { get; } = [];

    internal AssetIndex Index => index.Value;

    /// <summary>Returns the asset with a name and type, or null if the source has none.</summary>
    public T? Load<T>(string name) where T : EngineObject => (T?)Load(name, typeof(T));

    public EngineObject? Load(string name, Type type)
    {
        AssetEntry? entry = Index.Find(name, type);
        if (entry is null)
        {
            return null;
        }
        EngineObject loadedAsset = entry.Asset ?? Create(entry);
        if (type == typeof(Sprite) && loadedAsset is Texture picture)
        {
            return entry.WholePicture ??= new Sprite(picture, new Rect(0f, 0f, picture.Width, picture.Height), entry.Name);
        }
        if (loadedAsset is SceneObject template && typeof(Component).IsAssignableFrom(type))
        {
            return template.Get(type);
        }
        return type.IsInstanceOfType(loadedAsset) ? loadedAsset : null;
    }

    /// <summary>Releases the source's files. The assets made from them stay.</summary>
    public void Close()
    {
        documents.Clear();
        Library.Remove(this);
    }

    /// <summary>Destroys all assets that were made, and releases the files.</summary>
    public void Dispose()
    {
        Close();
        if (!index.IsValueCreated)
        {
            return;
        }
        foreach (AssetEntry entry in Index.Entries)
        {
            EngineObject.Destroy(entry.WholePicture);
            EngineObject.Destroy(entry.Asset);
            entry.Asset = null;
        }
    }

    internal void UseWeakReferences()
    {
        documents.Clear();
        foreach (AssetEntry entry in Index.Entries)
        {
            entry.UseWeakReferences();
        }
    }

    /// <summary>
    /// Loads an asset that files of this set may use: its own, one of a set that it depends on, or a built-in one. Returns null if
    /// there is none.
    /// </summary>
    internal EngineObject? LoadUsable(string name, Type type)
    {
        foreach (AssetSet set in UsableSets)
        {
            if (set.Load(name, type) is { } found)
            {
                return found;
            }
        }
        return null;
    }

    /// <summary>Finds the template or model that a name means in files of this set.</summary>
    internal (AssetSet Assets, AssetEntry Entry)? FindTemplate(string name)
    {
        foreach (AssetSet set in UsableSets)
        {
            if (set.Index.Find(name, typeof(SceneObject)) is { } entry)
            {
                return (set, entry);
            }
        }
        return null;
    }

    /// <summary>Reads a model's file, once; can be called on several threads. A damaged file is reported only once.</summary>
    internal ModelFile GetModel(AssetEntry entry)
    {
        lock (entry)
        {
            if (entry.ModelError is { } damage)
            {
                throw damage;
            }
            try
            {
                return entry.Model ??= ModelReader.Read(Source.Read(entry.Path), Runtime.CurrentOrNull?.Options.Display);
            }
            catch (InvalidDataException failure)
            {
                throw entry.ModelError = Library.MarkIgnorable(
                    new ContentException(Source.Name + "/" + entry.Path, 0, $"This model can't be read: {failure.Message}", failure));
            }
        }
    }

    /// <summary>Returns the names of all assets of a type that files of this set may use.</summary>
    internal IEnumerable<string> GetAvailableNames(Type type) =>
        UsableSets.SelectMany(static set => set.Index.Entries).Where(entry => entry.Kind.CanLoadAs(type)).Select(static entry => entry.Name);

    /// <summary>Returns a content file, which is read only once.</summary>
    internal ContentDocument GetDocument(string path) => documents.GetOrAdd(path, ReadTranslatedDocument);

    private IEnumerable<AssetSet> UsableSets =>
        [this, .. Dependencies, .. ReferenceEquals(this, Library.BuiltIn) ? [] : (ReadOnlySpan<AssetSet>)[Library.BuiltIn]];

    private ContentDocument ReadTranslatedDocument(string path)
    {
        ContentDocument document = ReadDocument(path);
        return document.Root.Name == "Rig" ? document.WithRoot(RigTranslator.Translate(document.Root, Index)) : document;
    }

    private ContentDocument ReadDocument(string path) => ContentDocument.Read(Source.Name + "/" + path, Source.Read(path));

    private EngineObject Create(AssetEntry entry)
    {
        switch (entry.Kind)
        {
            case AssetKind.Template:
                return Library.Build(entry, build => MakeTemplate(entry, build));
            case AssetKind.Model:
                return entry.Asset = GetModel(entry).Create(entry.Name, parent: null);
            case AssetKind.Design:
                return Library.Build(entry, build => MakeDesign(entry, build));
            case AssetKind.Picture:
                Picture picture = DecodeForDisplay(entry);
                entry.DecodedPicture = null;
                return entry.Asset = new Texture(picture, entry.Name, () => Decode(entry).Pixels);
            case AssetKind.Sprite:
                return entry.Asset = entry.SheetSprite!.Create(entry.Name, GetTexture(entry));
            case AssetKind.Sound:
                return entry.Asset = AudioClip.Read(entry.Name, Source.Read(entry.Path));
            case AssetKind.Film:
                return entry.Asset = Film.Read(entry.Name, Source.Read(entry.Path));
            case AssetKind.Font:
                return entry.Asset = new Font(entry.Name, Source.Read(entry.Path));
            default:
                return entry.Asset = new TextAsset(entry.Name, Source.Read(entry.Path));
        }
    }

    private Texture GetTexture(AssetEntry sprite) =>
        Load<Texture>(sprite.SheetSprite!.Texture)
            ?? throw sprite.SheetSprite.Node.Document.Root.Error($"There is no picture \"{sprite.SheetSprite.Texture}\" for this sheet.");

    private Picture DecodeForDisplay(AssetEntry entry)
    {
        lock (entry)
        {
            Picture picture = DecodeOnce(entry);
            return entry.DecodedPicture = picture.Prepared is null
                ? picture.PrepareFor(Runtime.Current.Options.Display, Index.GetDensity(entry.Name))
                : picture;
        }
    }

    /// <summary>Decodes a picture, unless that was already done; can be called on several threads.</summary>
    private Picture DecodeOnce(AssetEntry entry)
    {
        lock (entry)
        {
            return entry.DecodedPicture ??= Decode(entry, Runtime.CurrentOrNull?.Options.Display);
        }
    }

    private Picture Decode(AssetEntry entry, IDisplay? display = null)
    {
        try
        {
            return Picture.Read(Source.Read(entry.Path), display);
        }
        catch (Exception failure) when (Picture.IsDamage(failure))
        {
            throw new ContentException(Source.Name + "/" + entry.Path, 0, $"This picture can't be read: {failure.Message}", failure);
        }
    }

    private void MakeTemplate(AssetEntry entry, ContentBuild build) =>
        entry.Asset = build.MakeTemplate(GetDocument(entry.Path), entry.Name, this, parent: null, includer: null);

    private void MakeDesign(AssetEntry entry, ContentBuild build)
    {
        ContentDocument document = GetDocument(entry.Path);
        Type type = Library.Types.Find(document.Root.Name, typeof(DesignAsset), out string reason) ?? throw document.Root.Error(reason);
        var asset = (DesignAsset)Activator.CreateInstance(type, nonPublic: true)!;
        asset.Name = entry.Name;
        entry.Asset = asset;
        var scope = new ContentScope(document, this);
        build.RunLater(() => new ValueReader(Library, scope, host: null).Fill(asset, document.Root));
    }
}
