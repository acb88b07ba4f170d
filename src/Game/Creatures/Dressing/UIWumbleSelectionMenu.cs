using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>The species that can hatch from an egg.</summary>
public class UIWumbleSelectionMenu : UIMenu
{
    public event Action<ItemData>? OnItemSelected;

    /// <summary>Told all species once they have arrived.</summary>
    public event Action<List<ItemData>>? OnItemsLoaded;

    public void LoadItems(int[] wumbleItemIds)
    {
        OnItemsLoaded?.Invoke([]);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget.pData is ItemData species)
        {
            OnItemSelected?.Invoke(species);
        }
    }
}

public class UIWumbleSelect : UIWidget
{
    public UIWidget _Icon;
    public UIWidget _Name;
    public UIWidget _ElementIcon;

    /// <summary>Shows the species in the first colour that the player owns.</summary>
    public void SetDetails(int defaultPaintBrushCategory)
    {
    }
}
