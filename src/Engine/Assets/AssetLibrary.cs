using System.Collections.Concurrent;
using System.Linq;

namespace Engine;

/// <summary>All available assets: those that ship with the program, and those of the loaded bundles.</summary>
public sealed partial class AssetLibrary : IDisposable
{
    private readonly List<AssetSet> sets = [];
    private Palette? palette;
    private TextStyles? textStyles;
    private ContentBuild? currentBuild;
    private readonly List<AssetEntry> unfinishedEntries = [];
    private readonly ConcurrentDictionary<string, bool> loggedFaults = new();
    private IReadOnlyList<Texture> keptPictures = [];

    public AssetLibrary(string builtInFolder)
    {
        BuiltInFolder = builtInFolder;
        BuiltIn = new AssetSet(new FolderSource(builtInFolder), this);
    }

    public string BuiltInFolder { get; }

    /// <summary>Whether content is being checked: then no fault is ignored.</summary>
    internal bool IsStrict { get; set; }

    /// <summary>The types that content files may name; add the game's assembly before loading content that uses its components.</summary>
    public ContentTypes Types { get; } = new();

    /// <summary>The colours that content and texts can name.</summary>
    public Palette Palette => palette ??= ReadPalette();

    /// <summary>The text styles that content can name.</summary>
    internal TextStyles TextStyles => textStyles ??= new TextStyles(GetBuiltInDocuments(AssetKind.TextStyles));

    /// <summary>The assets that ship with the program.</summary>
    public AssetSet BuiltIn { get; }

    /// <summary>Loads an asset that ships with the program by its name, ignoring case; returns null if there is none.</summary>
    public T? LoadBuiltIn<T>(string name) where T : EngineObject => BuiltIn.Load<T>(name);

    public EngineObject? LoadBuiltIn(string name, Type type) => BuiltIn.Load(name, type);

    /// <summary>The fonts that ship with the program.</summary>
    internal IEnumerable<Font> BuiltInFonts => BuiltIn.GetAvailableNames(typeof(Font)).Select(LoadBuiltIn<Font>).OfType<Font>();

    /// <summary>Returns all existing assets of a type, from all sources.</summary>
    public IReadOnlyList<T> GetLoaded<T>() where T : EngineObject =>
        sets.SelectMany(static set => set.Index.Entries).Select(static entry => entry.Asset).OfType<T>().ToArray();

    /// <summary>Frees all assets that nothing uses. They are loaded again when needed.</summary>
    public void UnloadUnused()
    {
        foreach (AssetSet set in sets)
        {
            set.UseWeakReferences();
        }
    }

    /// <summary>Keeps the loaded pictures in memory until the next scene is created, which often uses the same ones.</summary>
    public void KeepPicturesForNextScene() => keptPictures = GetLoaded<Texture>();

    internal void ReleaseKeptPictures() => keptPictures = [];

    public void Dispose()
    {
        foreach (AssetSet set in sets.ToArray())
        {
            set.Dispose();
        }
    }

    internal void Add(AssetSet set) => sets.Add(set);

    internal void Remove(AssetSet set) => sets.Remove(set);

    /// <summary>Finds a scene by name, among the built-in ones and those of loaded bundles.</summary>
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
    /// Creates an asset from its file. If a second asset is needed while the first is being created, it is returned at once, with its
    /// objects and components but perhaps without their values; all are complete when the outermost call returns. If one fails, none
    /// is kept.
    /// </summary>
    internal EngineObject Build(AssetEntry entry, Action<ContentBuild> make)
    {
        unfinishedEntries.Add(entry);
        Build(make);
        return entry.Asset!;
    }

    internal void Build(Action<ContentBuild> make)
    {
        if (currentBuild is not null)
        {
            make(currentBuild);
            return;
        }
        currentBuild = new ContentBuild(this);
        try
        {
            currentBuild.Run(make);
        }
        catch
        {
            unfinishedEntries.ForEach(static entry => entry.Asset = null);
            throw;
        }
        finally
        {
            unfinishedEntries.Clear();
            currentBuild = null;
        }
    }

    /// <summary>
    /// Marks a fault as ignorable, because only the damaged part is missing then, and logs it once. While content is being checked,
    /// it counts like any other fault.
    /// </summary>
    internal ContentException MarkIgnorable(ContentException fault)
    {
        fault.IsIgnorable = !IsStrict;
        if (fault.IsIgnorable && loggedFaults.TryAdd(fault.Message, true))
        {
            EngineLog.Error(fault.Message);
        }
        return fault;
    }

    private IEnumerable<ContentDocument> GetBuiltInDocuments(AssetKind kind) =>
        BuiltIn.Index.Entries.Where(entry => entry.Kind == kind).Select(entry => BuiltIn.GetDocument(entry.Path));

    private Palette ReadPalette()
    {
        var newPalette = new Palette();
        var faults = new ContentFaults();
        foreach (ContentNode node in GetBuiltInDocuments(AssetKind.Palette).SelectMany(static file => file.Root.Children))
        {
            if (node["name"] is not { } name || !Color.TryParse(node["value"], out Color color) || !newPalette.Add(name, color))
            {
                faults.Add(node.Error("A colour needs a unique name and a value such as #4A2C1A."));
            }
        }
        faults.ThrowIfAny();
        return newPalette;
    }
}
