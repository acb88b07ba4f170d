using System.Linq;

namespace Brindlemoor.Creatures;

/// <summary>
/// What a creature wears. The pictures of each layer take the place of the figure's own parts, or hang on these, so all of it
/// moves with the figure. What is taken off stays until all that was put on has come: nothing flickers when clothes are changed.
/// </summary>
public sealed class FigureOutfit
{
    private readonly List<WornItem> mWorn = [];
    private readonly List<RigPart> mParts = [];
    private readonly Dictionary<string, RigPart> mByPath = [];
    private readonly Dictionary<RigPart, Sprite?> mOwnSprites = [];
    private SceneObject? mFigure;

    /// <summary>Such items are scenery: their pictures are the same for all species.</summary>
    public int pSceneryCategory { get; set; } = Items.ItemCategory.BACKGROUND;

    /// <summary>Something has come or gone since <see cref="Dress"/>.</summary>
    public bool pIsStale { get; private set; }

    public bool pIsLoading => mWorn.Exists(static worn => worn is { pIsTakenOff: false, pIsLoading: true });

    /// <summary>Wears what a creature of the player has on, before no scenery: for figures that stand somewhere else.</summary>
    public void WearAs(UserItemData entry) => Wear(entry.Item, CustomizationManager.GetEquippedItems(entry)?.FindAll(item => !item.HasCategory(pSceneryCategory)) ?? []);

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
        if (mWorn.Find(worn => worn.pItem.ItemID == item.ItemID && worn.pSpecies.ItemID == species.ItemID) is { } kept)
        {
            // The latest lies above the others.
            mWorn.Remove(kept);
            mWorn.Add(kept);
            kept.pIsTakenOff = false;
            return;
        }
        var made = new WornItem(species, item, () => pIsStale = true);
        mWorn.Add(made);
        made.Load(item.HasCategory(pSceneryCategory));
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

    /// <summary>Lets everything go with the figure itself.</summary>
    public void Release()
    {
        mFigure = null;
        mWorn.ForEach(static worn => worn.Release());
        mWorn.Clear();
    }

    /// <summary>Dresses another figure from now on.</summary>
    public void Follow(SceneObject figure)
    {
        mFigure = figure;
        mParts.Clear();
        mByPath.Clear();
        mOwnSprites.Clear();
        figure.CollectBelow(mParts, includeInactive: true);
        foreach (RigPart part in mParts)
        {
            mByPath[PathOf(part.Transform, figure.Transform)] = part;
            mOwnSprites[part] = part.Sprite;
        }
        pIsStale = true;
    }

    /// <summary>Shows on the figure what has come.</summary>
    public void Dress()
    {
        pIsStale = false;
        List<WornItem> gone = pIsLoading ? [] : mWorn.FindAll(static worn => worn.pIsTakenOff);
        mWorn.RemoveAll(gone.Contains);
        if (mFigure != null)
        {
            DressFigure(mFigure);
        }
        // Now nobody shows them any more.
        gone.ForEach(static worn => worn.Release());
    }

    /// <summary>The picture of a layer, in whatever form it has; none where nothing is worn, or something else hides it.</summary>
    public EngineObject? FindPicture(string layer) =>
        IsHidden(layer) ? null : mWorn.FindLast(worn => worn.pPictures.ContainsKey(layer))?.pPictures[layer];

    /// <summary>Whether something is seen on a layer of the figure.</summary>
    public bool IsSeen(string layer) => FindPicture(layer) != null || mParts.Exists(part => part != null && part.Layer == layer && part.Sprite != null);

    public bool IsHidden(string layer) => mWorn.Exists(worn => worn.Hides(layer));

    private static string PathOf(Transform part, Transform figure) => part.Parent == figure || part.Parent == null ? part.Owner.Name : PathOf(part.Parent, figure) + "/" + part.Owner.Name;

    private void DressFigure(SceneObject figure)
    {
        foreach (RigPart part in mParts.Where(static part => part.Layer.Length > 0))
        {
            part.Sprite = IsHidden(part.Layer) || FindPicture(part.Layer) != null ? null : mOwnSprites[part];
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
            graphic.FindParts();
        }
    }

    private void Show(SceneObject picture, string layer)
    {
        List<RigPart> drawn = [];
        picture.CollectBelow(drawn, includeInactive: true);
        foreach (RigPart source in drawn.Where(part => part.Layer == layer && part.Sprite != null))
        {
            string path = PathOf(source.Transform, picture.Transform);
            if (mByPath.ContainsKey(path) || Hang(source, path))
            {
                mByPath[path].Sprite = source.Sprite;
            }
        }
    }

    /// <summary>Hangs something on a part of the figure that it doesn't have by nature.</summary>
    private bool Hang(RigPart source, string path)
    {
        int end = path.LastIndexOf('/');
        if (end < 0 || !mByPath.TryGetValue(path[..end], out RigPart? holder))
        {
            return false;
        }
        RigPart part = new SceneObject(source.Owner.Name, holder.Transform).Add<RigPart>();
        part.Transform.LocalPosition = source.Transform.LocalPosition;
        part.Layer = source.Layer;
        part.Order = source.Order;
        mParts.Add(part);
        mByPath[path] = part;
        mOwnSprites[part] = null;
        return true;
    }
}
