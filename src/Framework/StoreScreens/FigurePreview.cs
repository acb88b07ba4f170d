namespace Veltrix.Store;

/// <summary>Shows items on a figure, such as the avatar or a pet, for the <see cref="UIStorePreview"/> on the same object.</summary>
public abstract class FigurePreview : Component
{
    public abstract StorePreviewCategory pCategory { get; }

    /// <summary>The figure, which the player can rotate; null while none is shown.</summary>
    public abstract Transform? pFigure { get; }

    /// <summary>Whether an item is shown on this figure.</summary>
    public abstract bool CanShow(ItemData item);

    /// <summary>Shows the figure when an entry of the store is opened.</summary>
    public abstract void Open(StoreItemData? selected);

    /// <summary>Removes the figure from view, and all items that were only tried on.</summary>
    public abstract void Close();

    public abstract void ShowPreview(StorePreviewPage page);

    public virtual void OnPurchaseItem(ItemData item)
    {
    }

    /// <summary>Called when the player leaves the store.</summary>
    public virtual void ProcessStoreExit()
    {
    }
}
