using System.Linq;
using System.Threading.Tasks;

namespace Engine;

public sealed partial class AssetSet
{
    /// <summary>
    /// Loads an asset in the background: other threads read its files, decode its pictures and prepare its models. The asset is
    /// created at the beginning of the first frame after that.
    /// </summary>
    public AssetLoad LoadInBackground(string name, Type type)
    {
        AssetEntry? entry = Index.Find(name, type);
        return Library.AddLoad(AssetLoad.Start(() => Load(name, type), load =>
        {
            if (entry is not null)
            {
                PreloadFiles([entry], load);
            }
        }));
    }

    /// <summary>Reads the files of a scene in the background.</summary>
    internal AssetLoad ReadSceneInBackground(AssetEntry scene) => Library.AddLoad(AssetLoad.Start(static () => null, load => PreloadFiles([scene], load)));

    /// <summary>Decodes a scene's pictures, several at once, and waits for them.</summary>
    internal void ReadSceneNow(AssetEntry scene) => PreloadFiles([scene], load: null);

    /// <summary>Starts to decode a scene's pictures before the game exists. If one isn't ready when the game needs it, the game waits for it.</summary>
    internal void PreloadPictures(string scene)
    {
        _ = Task.Run(() =>
        {
            if (Index.Find(scene, AssetKind.Scene) is { } entry)
            {
                IEnumerable<(AssetSet Set, AssetEntry Entry)> pictures = FindPicturesAndModels([entry])
                    .Where(static file => !file.Entry.IsLoaded && file.Entry.Kind == AssetKind.Picture);
                Parallel.ForEach(pictures, static file => file.Set.DecodeOnce(file.Entry));
            }
        });
    }

    /// <summary>Returns the pictures and models that some assets need.</summary>
    private HashSet<(AssetSet Set, AssetEntry Entry)> FindPicturesAndModels(IEnumerable<AssetEntry> entries)
    {
        var files = new HashSet<(AssetSet, AssetEntry)>();
        var visited = new HashSet<AssetEntry>();
        foreach (AssetEntry entry in entries)
        {
            Collect(entry, files, visited);
        }
        return files;
    }

    private void PreloadFiles(IEnumerable<AssetEntry> entries, AssetLoad? load)
    {
        (AssetSet Set, AssetEntry Entry)[] unloadedFiles = FindPicturesAndModels(entries)
            .Where(static file => !file.Entry.IsLoaded && file.Entry.DecodedPicture?.Prepared is null && file.Entry.Model is null)
            .ToArray();
        foreach (var _ in unloadedFiles)
        {
            load?.AddExpectedFile();
        }
        load?.ReportStep();
        Parallel.ForEach(unloadedFiles, file =>
        {
            try
            {
                if (file.Entry.Kind == AssetKind.Model)
                {
                    file.Set.GetModel(file.Entry);
                }
                else
                {
                    file.Set.DecodeForDisplay(file.Entry);
                }
            }
            catch (ContentException)
            {
                // The same exception is thrown again where the damaged file is needed; the others are read all the same.
            }
            load?.ReportStep();
        });
    }

    /// <summary>
    /// Finds the pictures and models that an asset will need. Every value in a content file that is the name of a picture, model,
    /// sprite or template counts as needed; decoding one too many does no harm.
    /// </summary>
    private void Collect(AssetEntry entry, HashSet<(AssetSet, AssetEntry)> files, HashSet<AssetEntry> visited)
    {
        if (!visited.Add(entry))
        {
            return;
        }
        switch (entry.Kind)
        {
            case AssetKind.Picture or AssetKind.Model:
                files.Add((this, entry));
                break;
            case AssetKind.Sprite when Index.Find(entry.SheetSprite!.Texture, AssetKind.Picture) is { } texture:
                files.Add((this, texture));
                break;
            case AssetKind.Template or AssetKind.Scene or AssetKind.Design:
                CollectNamed(GetDocument(entry.Path).Root, files, visited);
                break;
        }
    }

    private void CollectNamed(ContentNode node, HashSet<(AssetSet, AssetEntry)> files, HashSet<AssetEntry> visited)
    {
        foreach (ContentAttribute attribute in node.Attributes)
        {
            CollectNamed(attribute.Value, files, visited);
        }
        CollectNamed(node.Text, files, visited);
        foreach (ContentNode child in node.Children)
        {
            CollectNamed(child, files, visited);
        }
    }

    private void CollectNamed(string name, HashSet<(AssetSet, AssetEntry)> files, HashSet<AssetEntry> visited)
    {
        // The name may lead to an object in a template: "Fox/Body". Values of more than 100 characters are texts, not names.
        name = name.Split('/', 2)[0];
        foreach (AssetSet set in name.Length is 0 or > 100 ? [] : UsableSets)
        {
            if ((set.Index.Find(name, typeof(Sprite)) ?? set.Index.Find(name, typeof(SceneObject))) is { } entry)
            {
                set.Collect(entry, files, visited);
                return;
            }
        }
    }
}
