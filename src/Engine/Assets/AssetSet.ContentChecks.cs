namespace Engine;

/// <summary>The result of loading one content file or sprite: an asset, the top objects of a scene, or the exception.</summary>
public sealed record ContentItem(string File, string Name, IReadOnlyList<EngineObject> Objects, Exception? Fault);

public sealed partial class AssetSet
{
    /// <summary>Creates everything in the source, including scenes, without running the objects' hooks; for checks of the content.</summary>
    public IEnumerable<ContentItem> LoadAll()
    {
        Library.IsStrict = true;
        foreach (AssetEntry entry in Index.Entries)
        {
            if (entry.Kind is AssetKind.Sheet or AssetKind.Palette or AssetKind.TextStyles)
            {
                continue;
            }
            IReadOnlyList<EngineObject> objects = [];
            Exception? fault = null;
            try
            {
                objects = entry.Kind == AssetKind.Scene
                    ? new SceneLoad(entry.Name, isAdditive: true, this, entry, files: null).MakeObjects()
                    : [entry.Asset ?? Create(entry)];
                if (entry.Kind == AssetKind.Picture)
                {
                    // Without a display, only the picture's size has been read so far.
                    Decode(entry);
                }
            }
            catch (Exception failure)
            {
                fault = failure;
            }
            yield return new ContentItem(Source.Name + "/" + entry.Path, entry.Name, objects, fault);
        }
    }
}
