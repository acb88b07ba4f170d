using System.Collections.Concurrent;
using System.Linq;

namespace Engine;

/// <summary>All assets at hand: those that ship with the program, and those of the loaded bundles.</summary>
public sealed partial class AssetLibrary : IDisposable
{
    private readonly List<AssetSet> sets = [];
    private Palette? palette;
    private TextStyles? textStyles;
    private ContentBuild? current;
    private readonly List<AssetEntry> unfinished = [];
    private readonly ConcurrentDictionary<string, bool> borne = new();
    private IReadOnlyList<Texture> keptPictures = [];

    public AssetLibrary(string builtInFolder)
    {
        BuiltInFolder = builtInFolder;
        BuiltIn = new AssetSet(new FolderSource(builtInFolder), this);
    }

    public string BuiltInFolder { get; }

    /// <summary>Content is being checked: nothing is borne.</summary>
    internal bool IsStrict { get; set; }

    /// <summary>The types that content files may name; add the game's assembly before loading content that uses its components.</summary>
    public ContentTypes Types { get; } = new();

    /// <summary>The colours that content and texts can name.</summary>
    public Palette Palette => palette ??= ReadPalette();

    /// <summary>The looks of texts that content can name.</summary>
    internal TextStyles TextStyles => textStyles ??= new TextStyles(BuiltInFiles(AssetKind.TextStyles));

    /// <summary>The assets that ship with the program.</summary>
    public AssetSet BuiltIn { get; }

    /// <summary>An asset that ships with the program, by name, ignoring case; none when there is none.</summary>
    public T? Load<T>(string name) where T : EngineObject => BuiltIn.Load<T>(name);

    public EngineObject? Load(string name, Type type) => BuiltIn.Load(name, type);

    /// <summary>The fonts that ship with the program.</summary>
    internal IEnumerable<Font> BuiltInFonts => BuiltIn.NamesInReach(typeof(Font)).Select(Load<Font>).OfType<Font>();

    /// <summary>The assets of a type that were made and still live, of all sources.</summary>
    public IReadOnlyList<T> Loaded<T>() where T : EngineObject =>
        sets.SelectMany(static set => set.Index.Entries).Select(static entry => entry.Asset).OfType<T>().ToArray();

    /// <summary>Lets go of all assets that nothing uses; they are made anew when asked for.</summary>
    public void UnloadUnused()
    {
        foreach (AssetSet set in sets)
        {
            set.Loosen();
        }
    }

    /// <summary>Keeps the pictures at hand until the next scene is made, which often shows the same ones.</summary>
    public void KeepPicturesForNextScene() => keptPictures = Loaded<Texture>();

    internal void LetGoOfKeptPictures() => keptPictures = [];

    public void Dispose()
    {
        foreach (AssetSet set in sets.ToArray())
        {
            set.Dispose();
        }
    }

    internal void Add(AssetSet set) => sets.Add(set);

    internal void Remove(AssetSet set) => sets.Remove(set);

    /// <summary>The scene of a name: a built-in one, or one of a loaded bundle.</summary>
    internal (AssetSet Assets, AssetEntry Entry)? FindScene(string name)
    {
        foreach (AssetSet set in sets)
        {
            if (set.Index.Find(name, AssetKind.Scene) is { } entry)
            {
                return (set, entry);
            }
        }
        return null;
    }

    internal IEnumerable<string> SceneNames =>
        sets.SelectMany(static set => set.Index.Entries).Where(static entry => entry.Kind == AssetKind.Scene).Select(static entry => entry.Name);

    /// <summary>
    /// Makes an asset out of its file. One that another needs while that is being made is given at once, with its objects and
    /// components but perhaps not yet their values; all are whole when the outermost is given. None stays when one fails.
    /// </summary>
    internal EngineObject Build(AssetEntry entry, Action<ContentBuild> make)
    {
        unfinished.Add(entry);
        Build(make);
        return entry.Asset!;
    }

    internal void Build(Action<ContentBuild> make)
    {
        if (current is not null)
        {
            make(current);
            return;
        }
        current = new ContentBuild(this);
        try
        {
            current.Run(make);
        }
        catch
        {
            unfinished.ForEach(static entry => entry.Asset = null);
            throw;
        }
        finally
        {
            unfinished.Clear();
            current = null;
        }
    }

    /// <summary>Takes a fault that costs the game only the thing itself: it is logged once, and the rest is shown. Checks of the content count it like any other.</summary>
    internal ContentException Bear(ContentException fault)
    {
        fault.IsBearable = !IsStrict;
        if (fault.IsBearable && borne.TryAdd(fault.Message, true))
        {
            EngineLog.Error(fault.Message);
        }
        return fault;
    }

    private IEnumerable<ContentDocument> BuiltInFiles(AssetKind kind) =>
        BuiltIn.Index.Entries.Where(entry => entry.Kind == kind).Select(entry => BuiltIn.Document(entry.Path));

    private Palette ReadPalette()
    {
        var read = new Palette();
        var faults = new ContentFaults();
        foreach (ContentNode node in BuiltInFiles(AssetKind.Palette).SelectMany(static file => file.Root.Children))
        {
            if (node["name"] is not { } name || !Color.TryParse(node["value"], out Color color) || !read.Add(name, color))
            {
                faults.Add(node.Error("A colour needs a name that no other bears and a value such as #4A2C1A."));
            }
        }
        faults.ThrowIfAny();
        return read;
    }
}
