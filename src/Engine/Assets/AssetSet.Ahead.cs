using System.Linq;
using System.Threading.Tasks;

namespace Engine;

public sealed partial class AssetSet
{
    /// <summary>
    /// Loads an asset beside the frames: its files are read and its pictures decoded on other threads; it is made at the
    /// beginning of the first frame after that.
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
                Parallel.ForEach(PicturesOf([entry]).Where(static p => !p.Entry.IsMade && p.Entry.Kind == AssetKind.Picture), static picture => picture.Set.DecodeOnce(picture.Entry));
            }
        });
    }

    private HashSet<(AssetSet Set, AssetEntry Entry)> PicturesOf(IEnumerable<AssetEntry> entries)
    {
        var pictures = new HashSet<(AssetSet, AssetEntry)>();
        var seen = new HashSet<AssetEntry>();
        foreach (AssetEntry entry in entries)
        {
            CollectPictures(entry, pictures, seen);
        }
        return pictures;
    }

    private void ReadAhead(IEnumerable<AssetEntry> entries, AssetLoad? load)
    {
        (AssetSet Set, AssetEntry Entry)[] wanted = PicturesOf(entries).Where(static p => !p.Entry.IsMade && p.Entry.Decoded?.Prepared is null && p.Entry.Model is null).ToArray();
        foreach (var _ in wanted)
        {
            load?.Expect();
        }
        load?.Report();
        Parallel.ForEach(wanted, picture =>
        {
            if (picture.Entry.Kind == AssetKind.Model)
            {
                picture.Set.ModelOf(picture.Entry);
            }
            else
            {
                picture.Set.DecodeForDisplay(picture.Entry);
            }
            load?.Report();
        });
    }

    /// <summary>
    /// Finds the pictures and models that an asset will need. In a content file, every value that is the name of one, of a sprite or
    /// of a template counts; to have decoded one too many does no harm.
    /// </summary>
    private void CollectPictures(AssetEntry entry, HashSet<(AssetSet, AssetEntry)> pictures, HashSet<AssetEntry> seen)
    {
        if (!seen.Add(entry))
        {
            return;
        }
        switch (entry.Kind)
        {
            case AssetKind.Picture or AssetKind.Model:
                pictures.Add((this, entry));
                break;
            case AssetKind.Sprite when Index.Find(entry.InSheet!.Texture, AssetKind.Picture) is { } texture:
                pictures.Add((this, texture));
                break;
            case AssetKind.Template or AssetKind.Scene or AssetKind.Design:
                CollectNamed(Document(entry.Path).Root, pictures, seen);
                break;
        }
    }

    private void CollectNamed(ContentNode node, HashSet<(AssetSet, AssetEntry)> pictures, HashSet<AssetEntry> seen)
    {
        foreach (ContentAttribute attribute in node.Attributes)
        {
            CollectNamed(attribute.Value, pictures, seen);
        }
        CollectNamed(node.Text, pictures, seen);
        foreach (ContentNode child in node.Children)
        {
            CollectNamed(child, pictures, seen);
        }
    }

    private void CollectNamed(string name, HashSet<(AssetSet, AssetEntry)> pictures, HashSet<AssetEntry> seen)
    {
        // What is meant may lie within a template: "Fox/Body".
        name = name.Split('/', 2)[0];
        foreach (AssetSet set in name.Length is 0 or > 100 ? [] : Reach)
        {
            if ((set.Index.Find(name, typeof(Sprite)) ?? set.Index.Find(name, typeof(SceneObject))) is { } entry)
            {
                set.CollectPictures(entry, pictures, seen);
                return;
            }
        }
    }
}
