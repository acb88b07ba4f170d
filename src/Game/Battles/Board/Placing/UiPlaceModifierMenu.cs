/*
 * Keeps the stock of modifiers as child items, each with its modifier in pData and a count.
 * Starting a drag takes one from the stock and hands a tile to ScrabbleManager. UiPlaceModifier
 * returns a tile through AddItem when a drop fails or the player recalls, and calls ResetDrag
 * after a drop.
 */
using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>The modifiers that can still be placed, one item for each kind.</summary>
public partial class UiPlaceModifierMenu : UIMenu
{
    private readonly LongPress mPress = new();
    private ModifierTile? mDraggedTile;

    public void AddItem(ScoringModifierData modifier, int count)
    {
        UiPlaceModifierMenuItem? item = FindItem(modifier);
        if (item != null)
        {
            item.pCount += count;
            return;
        }
        ((UiPlaceModifierMenuItem)AddWidget(modifier._Name._Text)!).Init(modifier, count);
    }

    public void RemoveItem(ScoringModifierData modifier, int count)
    {
        UiPlaceModifierMenuItem? item = FindItem(modifier);
        if (item == null)
        {
            return;
        }
        item.pCount -= count;
        if (item.pCount <= 0)
        {
            RemoveWidget(item);
        }
    }

    public void ResetDrag() => mDraggedTile = null;

    /// <summary>Drags the tile itself if it is the last of its kind, otherwise a copy.</summary>
    protected override void OnBeginDrag(UIWidget widget, PointerEvent eventData)
    {
        // One drag at a time: mDraggedTile blocks another until ResetDrag clears it.
        if (mDraggedTile != null || widget is not ModifierTile { _ModifierData: { } modifier } pressed)
        {
            return;
        }
        UiPlaceModifierMenuItem item = FindItem(modifier)!;
        mDraggedTile = pressed;
        if (item.pCount > 1)
        {
            // With 3 left, the pressed tile stays in its item, the copy is dragged, and RemoveItem
            // below lowers the count to 2.
            mDraggedTile = (ModifierTile)pressed.Duplicate();
            mDraggedTile._ModifierData = modifier;
        }
        else
        {
            // Must happen before RemoveItem, which takes the count from 1 to 0 and removes the
            // item; the dragged tile would otherwise still be its child.
            item.RemoveWidget(pressed, destroy: false);
        }
        ScrabbleManager.pInstance!.SetActiveDragTile(mDraggedTile);
        RemoveItem(modifier, 1);
    }

    protected override void OnEndDrag(UIWidget widget, PointerEvent eventData) => ResetDrag();

    protected override void OnPress(UIWidget widget, bool isPressed, PointerEvent eventData) => mPress.TrackPress(isPressed, eventData);

    protected override void OnPressRepeated(UIWidget widget) => mPress.ShowTooltip(widget);

    /// <summary>
    /// Compares _Type, so separate data objects of one kind share an item. Each child needs the
    /// pData that Init sets, as it is read without a null check.
    /// </summary>
    private UiPlaceModifierMenuItem? FindItem(ScoringModifierData modifier) =>
        (UiPlaceModifierMenuItem?)pChildWidgets.Find(item => ((ScoringModifierData)item.pData!)._Type == modifier._Type);
}

/// <summary>A kind of modifier, and how many of it are left to place.</summary>
public class UiPlaceModifierMenuItem : UIWidget
{
    public ModifierTile _ModifierTile;
    public UIWidget _Count;

    private int mCount;

    public int pCount
    {
        get => mCount;
        set
        {
            // Setting the count also refreshes the label, so AddItem and RemoveItem only change
            // pCount.
            mCount = value;
            _Count.pText = value.ToString(CultureInfo.InvariantCulture);
        }
    }

    public void Init(ScoringModifierData modifier, int count)
    {
        pData = modifier;
        pCount = count;
        _ModifierTile.pSprite = modifier._ModifierUseSprite;
        _ModifierTile._ModifierData = modifier;
    }
}
