using Veltrix.Ui;

namespace Brindlemoor.Creatures;

// The display's layers and the items worn on them.
public partial class UIWumbleDisplay
{
    /// <summary>Placeholder for the species in the paths of pictures.</summary>
    public const string SPECIES = WornItem.SPECIES;

    /// <summary>Parent of the three rects below; kept square, like the scenery.</summary>
    public ElementRect? _Stage;
    public ElementRect? _BackgroundsParent;
    public ElementRect? _ForegroundsParent;
    public ElementRect? _PartsParent;

    /// <summary>Category whose items have the same pictures for all species.</summary>
    public int _BackgroundItemCategory = Items.ItemCategory.BACKGROUND;

    /// <summary>Puts one item on the creature.</summary>
    /// <param name="wumble">The species.</param>
    public void SetWumbleDisplay(ItemData wumble, ItemData item)
    {
        ShowSpecies(wumble);
        pOutfit.PutOn(wumble, item);
    }

    /// <summary>Shows the current creature with an item in place of what it wears in the same category.</summary>
    public void PreviewItem(ItemData previewItem)
    {
        if (mSpecies is not null && Items.ItemCategory.IsCustomizationItem(previewItem, out int category))
        {
            Wear(mSpecies, [.. mEquippedItems.FindAll(item => !item.HasCategory(category)), previewItem]);
        }
    }

    /// <summary>Takes one item off; the others stay.</summary>
    /// <param name="wumble">The species.</param>
    public void ResetWumbleDisplay(ItemData wumble, ItemData removedItem, List<ItemData> otherItems) => pOutfit.TakeOff(removedItem);

    /// <summary>Takes off all items of a category.</summary>
    public void ResetWumbleDisplay(int categoryId)
    {
        List<ItemData> removed = mEquippedItems.FindAll(item => item.HasCategory(categoryId));
        mEquippedItems.RemoveAll(removed.Contains);
        removed.ForEach(pOutfit.TakeOff);
    }

    /// <summary>Hides the creature and releases its pictures.</summary>
    public void ResetData()
    {
        pOutfit.Clear();
        ShowParts(false);
        OnDressed();
    }

    /// <summary>Returns the widget of a layer; it is visible only while the layer shows something.</summary>
    public UIWidget? GetPartWidget(string partType) => FindWidget(partType, recursive: false);

    /// <summary>If <paramref name="showNonParts"/> is false, hides background and foreground and lets the creature fill the whole space.</summary>
    public void DisplayNonParts(bool showNonParts)
    {
        if (showNonParts)
        {
            return;
        }
        pOutfit.pFitsHats = true;
        foreach (ElementRect? scenery in (ReadOnlySpan<ElementRect?>)[_BackgroundsParent, _ForegroundsParent])
        {
            if (scenery != null)
            {
                scenery.Owner.IsActive = false;
            }
        }
        foreach (ElementRect? rect in (ReadOnlySpan<ElementRect?>)[_Stage, _PartsParent])
        {
            if (rect != null)
            {
                rect.LocalScale = Vector3.One;
                rect.Stretch();
            }
        }
        _Stage = null;
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (_Stage != null)
        {
            _Stage.SizeDelta = new Vector2(MathF.Min(pRectTransform.Size.X, pRectTransform.Size.Y));
        }
    }

    protected override void OnVisibleInHierarchyChanged(bool newVisible)
    {
        base.OnVisibleInHierarchyChanged(newVisible);
        // The clothes may have been loaded while the display was hidden.
        OnDressed();
    }

    protected override Transform pHolder => _PartsParent != null ? _PartsParent : base.pHolder;

    protected override void OnDressed()
    {
        foreach (UIWidget layer in pChildWidgets)
        {
            if (layer._Background != null)
            {
                layer.pSprite = pOutfit.FindPicture(layer.Owner.Name) as Sprite;
            }
            layer.pVisible = pFigure != null && pFigure.ActiveInHierarchy && pOutfit.IsLayerVisible(layer.Owner.Name);
        }
    }

    private void ShowParts(bool shown)
    {
        if (_PartsParent != null)
        {
            _PartsParent.Owner.IsActive = shown;
        }
    }
}
