using System.Linq;

namespace Brindlemoor.Creatures;

/// <summary>
/// What a creature wears. The pictures of each layer replace parts of the figure or are attached to them, so that they move with it.
/// Items that were taken off stay visible until all new ones are loaded, which avoids flickering.
/// </summary>
public sealed class FigureOutfit
{
    private readonly List<WornItem> mWorn = [];
    private readonly List<RigPart> mParts = [];
    private readonly Dictionary<string, RigPart> mPartsByPath = [];
    private readonly Dictionary<RigPart, Sprite?> mOriginalSprites = [];
    private SceneObject? mFigure;
    private Vector2 mFigureSize;

    /// <summary>Height of the clothes above the figure's feet, in the figure's units.</summary>
    private float mHeight;

    /// <summary>Category of scenery: the pictures of its items are the same for all species.</summary>
    public int pSceneryCategory { get; set; } = Items.ItemCategory.BACKGROUND;

    /// <summary>Whether the figure becomes smaller if a hat needs more space than the figure has.</summary>
    public bool pFitsHats { get; set; }

    /// <summary>Whether items were put on, taken off or loaded since the last call of <see cref="Dress"/>.</summary>
    public bool pIsStale { get; private set; }

    public bool pIsLoading => mWorn.Exists(static worn => worn is { pIsTakenOff: false, pIsLoading: true });

    /// <summary>Wears the same as a character of the player, but without scenery. For figures that are shown in other surroundings.</summary>
    public void WearSameAs(UserItemData entry) =>
        Wear(entry.Item, CustomizationManager.GetEquippedItems(entry)?.FindAll(item => !item.HasCategory(pSceneryCategory)) ?? []);

    /// <summary>Wears these items and no others.</summary>
    /// <param name="species">The item of the creature's species.</param>
    public void Wear(ItemData species, List<ItemData> items)
    {
        foreach (WornItem worn in mWorn.Where(worn => worn.pSpecies.ItemID != species.ItemID || !items.Exists(item => item.ItemID == worn.pItem.ItemID)))
        {
            worn.pIsTakenOff = true;
        }
        items.ForEach(item => PutOn(species, item));
        pIsStale = true;
    }

    public void PutOn(ItemData species, ItemData item)
    {
        pIsStale = true;
        foreach (WornItem other in mWorn.Where(worn => worn.pSpecies.ItemID != species.ItemID))
        {
            other.pIsTakenOff = true;
        }
        if (mWorn.Find(worn => worn.pItem.ItemID == item.ItemID && worn.pSpecies.ItemID == species.ItemID) is { } existing)
        {
            // The item that was put on last covers the others.
            mWorn.Remove(existing);
            mWorn.Add(existing);
            existing.pIsTakenOff = false;
            return;
        }
        var newItem = new WornItem(species, item, () => pIsStale = true);
        mWorn.Add(newItem);
        newItem.Load(item.HasCategory(pSceneryCategory));
    }

    public void TakeOff(ItemData item)
    {
        pIsStale = true;
        mWorn.FindAll(worn => worn.pItem.ItemID == item.ItemID).ForEach(static worn => worn.pIsTakenOff = true);
    }

    /// <summary>Takes everything off at once.</summary>
    public void Clear()
    {
        pIsStale = true;
        mWorn.ForEach(static worn => worn.pIsTakenOff = true);
        Dress();
    }

    /// <summary>Releases all items when the figure is destroyed.</summary>
    public void Release()
    {
        mFigure = null;
        mWorn.ForEach(static worn => worn.Release());
        mWorn.Clear();
    }

    /// <summary>Sets the figure to dress from now on.</summary>
    public void SetFigure(SceneObject figure)
    {
        mFigure = figure;
        mFigureSize = figure.TryGet(out RigGraphic? graphic) ? graphic.FigureSize : Vector2.Zero;
        mParts.Clear();
        mPartsByPath.Clear();
        mOriginalSprites.Clear();
        figure.CollectBelow(mParts, includeInactive: true);
        foreach (RigPart part in mParts)
        {
            mPartsByPath[GetPath(part.Transform, figure.Transform)] = part;
            mOriginalSprites[part] = part.Sprite;
        }
        pIsStale = true;
    }

    /// <summary>Updates the figure with the items that are loaded.</summary>
    public void Dress()
    {
        pIsStale = false;
        List<WornItem> takenOff = pIsLoading ? [] : mWorn.FindAll(static worn => worn.pIsTakenOff);
        mWorn.RemoveAll(takenOff.Contains);
        if (mFigure != null)
        {
            DressFigure(mFigure);
        }
        // The figure no longer shows these items, so they can be released.
        takenOff.ForEach(static worn => worn.Release());
    }

    /// <summary>Returns the picture of a layer, or null if nothing is worn there or another item hides the layer.</summary>
    public EngineObject? FindPicture(string layer) =>
        IsHidden(layer) ? null : mWorn.FindLast(worn => worn.pPictures.ContainsKey(layer))?.pPictures[layer];

    /// <summary>Whether the figure shows anything on a layer.</summary>
    public bool IsLayerVisible(string layer) => FindPicture(layer) != null || mParts.Exists(part => part != null && part.Layer == layer && part.Sprite != null);

    public bool IsHidden(string layer) => mWorn.Exists(worn => worn.Hides(layer));

    private static string GetPath(Transform part, Transform figure) =>
        part.Parent == figure || part.Parent == null ? part.Owner.Name : GetPath(part.Parent, figure) + "/" + part.Owner.Name;

    private void DressFigure(SceneObject figure)
    {
        mHeight = 0f;
        foreach (RigPart part in mParts.Where(static part => part.Layer.Length > 0))
        {
            part.Sprite = IsHidden(part.Layer) || FindPicture(part.Layer) != null ? null : mOriginalSprites[part];
        }
        foreach (string layer in mWorn.SelectMany(static worn => worn.pPictures.Keys).Distinct().ToList())
        {
            if (FindPicture(layer) is SceneObject picture)
            {
                Show(picture, layer);
            }
        }
        if (figure.TryGet(out RigGraphic? graphic))
        {
            graphic.FigureSize = pFitsHats ? mFigureSize with { Y = Math.Max(mFigureSize.Y, mHeight) } : mFigureSize;
            graphic.FindParts();
        }
    }

    private void Show(SceneObject picture, string layer)
    {
        List<RigPart> pictureParts = [];
        picture.CollectBelow(pictureParts, includeInactive: true);
        foreach (RigPart source in pictureParts.Where(part => part.Layer == layer && part.Sprite != null))
        {
            string path = GetPath(source.Transform, picture.Transform);
            if (mPartsByPath.ContainsKey(path) || AttachPart(source, path))
            {
                mPartsByPath[path].Sprite = source.Sprite;
                mHeight = Math.Max(mHeight, GetTop(source, picture.Transform));
            }
        }
    }

    private static float GetTop(RigPart part, Transform picture)
    {
        float top = part.Sprite!.Size.Y * (1f - part.Sprite.Pivot.Y);
        for (Transform parent = part.Transform; parent != picture; parent = parent.Parent!)
        {
            top += parent.LocalPosition.Y;
        }
        return top;
    }

    /// <summary>Adds a part that the figure itself does not have. Returns false if there is no part to attach it to.</summary>
    private bool AttachPart(RigPart source, string path)
    {
        int end = path.LastIndexOf('/');
        if (end < 0 || !mPartsByPath.TryGetValue(path[..end], out RigPart? parent))
        {
            return false;
        }
        RigPart part = new SceneObject(source.Owner.Name, parent.Transform).Add<RigPart>();
        part.Transform.LocalPosition = source.Transform.LocalPosition;
        part.Layer = source.Layer;
        part.Order = source.Order;
        mParts.Add(part);
        mPartsByPath[path] = part;
        mOriginalSprites[part] = null;
        return true;
    }
}
