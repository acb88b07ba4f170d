using System.Linq;
using System.Threading.Tasks;

namespace Engine;

public sealed partial class AssetSet
{
    /// <summary>
    /// Loads an asset beside the frames: its files are read, its pictures decoded and its models made ready on other threads; it
    /// is made at the beginning of the first frame after that.
    /// </summary>
    public AssetLoad LoadLater(string name, Type type)
    {
        AssetEntry? entry = Index.Find(name, type);
        return Library.Await(AssetLoad.Start(() => Load(name, type), load =>
        {
            if (entry is not null)
            {
                ReadAhead([entry], load);
            }
        }));
    }

    /// <summary>Reads a scene's files ahead.</summary>
    internal AssetLoad ReadSceneLater(AssetEntry scene) => Library.Await(AssetLoad.Start(static () => null, load => ReadAhead([scene], load)));

    /// <summary>Decodes a scene's pictures, several at once, and waits for them.</summary>
    internal void ReadSceneNow(AssetEntry scene) => ReadAhead([scene], load: null);

    /// <summary>Begins to decode a scene's pictures before there is a game to show them; what is not ready when the game asks is waited for there.</summary>
    internal void BeginDecoding(string scene)
    {
        _ = Task.Run(() =>
        {
            if (Index.Find(scene, AssetKind.Scene) is { } entry)
            {
                Parallel.ForEach(SlowFilesOf([entry]).Where(static file => !file.Entry.IsMade && file.Entry.Kind == AssetKind.Picture), static file => file.Set.DecodeOnce(file.Entry));
            }
        });
    }

    /// <summary>The pictures and models that some assets need.</summary>
    private HashSet<(AssetSet Set, AssetEntry Entry)> SlowFilesOf(IEnumerable<AssetEntry> entries)
    {
        var files = new HashSet<(AssetSet, AssetEntry)>();
        var seen = new HashSet<AssetEntry>();
        foreach (AssetEntry entry in entries)
        {
            Collect(entry, files, seen);
        }
        return files;
    }

    private void ReadAhead(IEnumerable<AssetEntry> entries, AssetLoad? load)
    {
        (AssetSet Set, AssetEntry Entry)[] wanted = SlowFilesOf(entries).Where(static file => !file.Entry.IsMade && file.Entry.Decoded?.Prepared is null && file.Entry.Model is null).ToArray();
        foreach (var _ in wanted)
        {
            load?.Expect();
        }
        load?.Report();
        Parallel.ForEach(wanted, file =>
        {
            try
            {
                if (file.Entry.Kind == AssetKind.Model)
                {
                    file.Set.ModelOf(file.Entry);
                }
                else
                {
                    file.Set.DecodeForDisplay(file.Entry);
                }
            }
            catch (ContentException)
            {
                // It comes up again where the damaged file is needed; the others are read all the same.
            }
            load?.Report();
        });
    }

    /// <summary>
    /// Finds the pictures and models that an asset will need. In a content file, every value that is the name of one, of a sprite or
    /// of a template counts; to have decoded one too many does no harm.
    /// </summary>
    private void Collect(AssetEntry entry, HashSet<(AssetSet, AssetEntry)> files, HashSet<AssetEntry> seen)
    {
        if (!seen.Add(entry))
        {
            return;
        }
        switch (entry.Kind)
        {
            case AssetKind.Picture or AssetKind.Model:
                files.Add((this, entry));
                break;
            case AssetKind.Sprite when Index.Find(entry.InSheet!.Texture, AssetKind.Picture) is { } texture:
                files.Add((this, texture));
                break;
            case AssetKind.Template or AssetKind.Scene or AssetKind.Design:
                CollectNamed(Document(entry.Path).Root, files, seen);
                break;
        }
    }

    private void CollectNamed(ContentNode node, HashSet<(AssetSet, AssetEntry)> files, HashSet<AssetEntry> seen)
    {
        foreach (ContentAttribute attribute in node.Attributes)
        {
            CollectNamed(attribute.Value, files, seen);
        }
        CollectNamed(node.Text, files, seen);
        foreach (ContentNode child in node.Children)
        {
            CollectNamed(child, files, seen);
        }
    }

    private void CollectNamed(string name, HashSet<(AssetSet, AssetEntry)> files, HashSet<AssetEntry> seen)
    {
        // What is meant may lie within a template: "Fox/Body".
        name = name.Split('/', 2)[0];
        foreach (AssetSet set in name.Length is 0 or > 100 ? [] : Reach)
        {
            if ((set.Index.Find(name, typeof(Sprite)) ?? set.Index.Find(name, typeof(SceneObject))) is { } entry)
            {
                set.Collect(entry, files, seen);
                return;
            }
        }
    }
}
