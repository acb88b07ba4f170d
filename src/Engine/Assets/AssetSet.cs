using System.Collections.Concurrent;
using System.IO;
using System.Linq;

namespace Engine;

/// <summary>
/// The assets of one source. An asset is made from its file when first asked for and then shared. Names are file names
/// without folder and ending, and ignore case.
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

    /// <summary>Other sets whose assets the files of this one may name; the built-in content needs no mention.</summary>
    public List<AssetSet> Dependencies { get; } = [];

    internal AssetIndex Index => index.Value;

    /// <summary>The asset of a name and type; none when the source has no such asset.</summary>
    public T? Load<T>(string name) where T : EngineObject => (T?)Load(name, typeof(T));

    public EngineObject? Load(string name, Type type)
    {
        AssetEntry? entry = Index.Find(name, type);
        if (entry is null)
        {
            return null;
        }
        EngineObject made = entry.Asset ?? Make(entry);
        if (type == typeof(Sprite) && made is Texture picture)
        {
            return entry.WholePicture ??= new Sprite(picture, new Rect(0f, 0f, picture.Width, picture.Height), entry.Name);
        }
        if (made is SceneObject template && typeof(Component).IsAssignableFrom(type))
        {
            return template.Get(type);
        }
        return type.IsInstanceOfType(made) ? made : null;
    }

    /// <summary>Lets go of the source's files; what was made from them lives on.</summary>
    public void Close()
    {
        documents.Clear();
        Library.Remove(this);
    }

    /// <summary>Destroys all assets that were made, and lets go of the files.</summary>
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

    internal void Loosen()
    {
        documents.Clear();
        foreach (AssetEntry entry in Index.Entries)
        {
            entry.Loosen();
        }
    }

    /// <summary>An asset that files of this set may name: its own, one of a set that it depends on, or a built-in one.</summary>
    internal EngineObject? Find(string name, Type type)
    {
        foreach (AssetSet set in Reach)
        {
            if (set.Load(name, type) is { } found)
            {
                return found;
            }
        }
        return null;
    }

    /// <summary>The template or model that files of this set mean by a name.</summary>
    internal (AssetSet Assets, AssetEntry Entry)? FindTemplate(string name)
    {
        foreach (AssetSet set in Reach)
        {
            if (set.Index.Find(name, typeof(SceneObject)) is { } entry)
            {
                return (set, entry);
            }
        }
        return null;
    }

    /// <summary>What a model's file holds, read once; several threads may ask. A damaged one is reported once, whoever asks for it.</summary>
    internal ModelFile ModelOf(AssetEntry entry)
    {
        lock (entry)
        {
            if (entry.Damage is { } known)
            {
                throw known;
            }
            try
            {
                return entry.Model ??= ModelReader.Read(Source.Read(entry.Path), Runtime.CurrentOrNone?.Options.Display);
            }
            catch (InvalidDataException failure)
            {
                throw entry.Damage = Library.Bear(new ContentException(Source.Name + "/" + entry.Path, 0, $"This is no model that can be shown: {failure.Message}", failure));
            }
        }
    }

    /// <summary>The names of all assets of a type that files of this set may name.</summary>
    internal IEnumerable<string> NamesInReach(Type type) =>
        Reach.SelectMany(static set => set.Index.Entries).Where(entry => entry.Kind.Gives(type)).Select(static entry => entry.Name);

    /// <summary>A content file, read once.</summary>
    internal ContentDocument Document(string path) => documents.GetOrAdd(path, ReadObjects);

    private IEnumerable<AssetSet> Reach => [this, .. Dependencies, .. ReferenceEquals(this, Library.BuiltIn) ? [] : (ReadOnlySpan<AssetSet>)[Library.BuiltIn]];

    private ContentDocument ReadObjects(string path)
    {
        ContentDocument document = ReadDocument(path);
        return document.Root.Name == "Rig" ? document.With(RigTranslator.Translate(document.Root, Index)) : document;
    }

    private ContentDocument ReadDocument(string path) => ContentDocument.Read(Source.Name + "/" + path, Source.Read(path));

    private EngineObject Make(AssetEntry entry)
    {
        switch (entry.Kind)
        {
            case AssetKind.Template:
                return Library.Build(entry, build => MakeTemplate(entry, build));
            case AssetKind.Model:
                return entry.Asset = ModelOf(entry).Make(entry.Name, parent: null);
            case AssetKind.Design:
                return Library.Build(entry, build => MakeDesign(entry, build));
            case AssetKind.Picture:
                Picture picture = DecodeForDisplay(entry);
                entry.Decoded = null;
                return entry.Asset = new Texture(picture, entry.Name, () => Decode(entry).Pixels);
            case AssetKind.Sprite:
                return entry.Asset = entry.InSheet!.Make(entry.Name, TextureOf(entry));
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

    private Texture TextureOf(AssetEntry sprite) =>
        Load<Texture>(sprite.InSheet!.Texture) ?? throw sprite.InSheet.Node.Document.Root.Error($"There is no picture \"{sprite.InSheet.Texture}\" for this sheet.");

    private Picture DecodeForDisplay(AssetEntry entry)
    {
        lock (entry)
        {
            Picture picture = DecodeOnce(entry);
            return entry.Decoded = picture.Prepared is null ? picture.For(Runtime.Current.Options.Display, Index.DensityOf(entry.Name)) : picture;
        }
    }

    /// <summary>Decodes a picture unless that was done ahead; several threads may ask.</summary>
    private Picture DecodeOnce(AssetEntry entry)
    {
        lock (entry)
        {
            return entry.Decoded ??= Decode(entry, Runtime.CurrentOrNone?.Options.Display);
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
            throw new ContentException(Source.Name + "/" + entry.Path, 0, $"This is no picture that can be read: {failure.Message}", failure);
        }
    }

    private void MakeTemplate(AssetEntry entry, ContentBuild build) =>
        entry.Asset = build.MakeTemplate(Document(entry.Path), entry.Name, this, parent: null, includer: null);

    private void MakeDesign(AssetEntry entry, ContentBuild build)
    {
        ContentDocument document = Document(entry.Path);
        Type type = Library.Types.Find(document.Root.Name, typeof(DesignAsset), out string reason) ?? throw document.Root.Error(reason);
        var asset = (DesignAsset)Activator.CreateInstance(type, nonPublic: true)!;
        asset.Name = entry.Name;
        entry.Asset = asset;
        var scope = new ContentScope(document, this);
        build.Later(() => new ValueReader(Library, scope, host: null).Fill(asset, document.Root));
    }
}
