namespace Veltrix.Store;

/// <summary>Shows items on a figure, such as the player's own or a pet, beside the <see cref="UIStorePreview"/> on the same object.</summary>
public abstract class FigurePreview : Component
{
    /// <summary>What kind of preview it is.</summary>
    public abstract StorePreviewCategory pCategory { get; }

    /// <summary>The figure, as long as it is shown; the player can turn it.</summary>
    public abstract Transform? pFigure { get; }

    /// <summary>Whether an item is shown on this figure.</summary>
    public abstract bool CanShow(ItemData item);

    /// <summary>Brings the figure for an entry of the store.</summary>
    public abstract void Open(StoreItemData? selected);

    /// <summary>Takes the figure away and everything off it that isn't the player's.</summary>
    public abstract void Close();

    public abstract void ShowPreview(StorePreviewPage page);

    public virtual void OnPurchaseItem(ItemData item)
    {
    }

    /// <summary>The player leaves the store.</summary>
    public virtual void ProcessStoreExit()
    {
    }
}
