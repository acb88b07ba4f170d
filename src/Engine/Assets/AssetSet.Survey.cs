namespace Engine;

/// <summary>What was made of one content file or sprite: an asset, or the objects at the top of a scene; or the reason why it can't be made.</summary>
public sealed record ContentItem(string File, string Name, IReadOnlyList<EngineObject> Made, Exception? Fault);

public sealed partial class AssetSet
{
    /// <summary>Makes everything that the source holds, scenes too, without bringing any object to life; for checks of the content.</summary>
    public IEnumerable<ContentItem> LoadAll()
    {
        Library.IsStrict = true;
        foreach (AssetEntry entry in Index.Entries)
        {
            if (entry.Kind is AssetKind.Sheet or AssetKind.Palette or AssetKind.TextStyles)
            {
                continue;
            }
            IReadOnlyList<EngineObject> made = [];
            Exception? fault = null;
            try
            {
                made = entry.Kind == AssetKind.Scene ? new SceneLoad(entry.Name, isAdditive: true, this, entry, files: null).MakeObjects() : [entry.Asset ?? Make(entry)];
                if (entry.Kind == AssetKind.Picture)
                {
                    // Without a display only its size has been read.
                    Decode(entry);
                }
            }
            catch (Exception failure)
            {
                fault = failure;
            }
            yield return new ContentItem(Source.Name + "/" + entry.Path, entry.Name, made, fault);
        }
    }
}
