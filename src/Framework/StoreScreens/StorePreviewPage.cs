namespace Veltrix.Store;

public delegate void StorePageLoadedEventHandler(StorePreviewPage page, bool success);

/// <summary>One page of a preview: an item as a model or a picture, or several items on one figure.</summary>
public class StorePreviewPage
{
    private readonly UIStorePreview mUIStorePreview;
    private readonly StorePageLoadedEventHandler mCallback;
    private bool mActive;

    public StorePreviewPage(UIStorePreview owner, int parentItemID, int itemID, StorePageLoadedEventHandler callback)
    {
        (mUIStorePreview, pParentItemID, mCallback) = (owner, parentItemID, callback);
        pPreviewItemList = new PreviewItemDataList(parentItemID);
        AddItem(itemID);
    }

    /// <summary>ID of the item that is previewed as a whole, such as a pack.</summary>
    public int pParentItemID { get; }

    public PreviewItemDataList pPreviewItemList { get; }

    /// <summary>The model, or null if the page shows none.</summary>
    public SceneObject? pCurrent3DObject { get; private set; }

    /// <summary>How many times the previewed pack contains the page's item.</summary>
    public int pCount { get; private set; } = 1;

    /// <summary>The first item, or null until it is fully loaded.</summary>
    public ItemData? pCurrentItemData => pPreviewItemList.pList is [{ pLoadStatus: ResourceLoadEvent.COMPLETE } first, ..] ? first.pItemData : null;

    public void AddItem(int itemID)
    {
        if (itemID > 0)
        {
            pPreviewItemList.AddItem(itemID);
        }
    }

    public bool HasItem(int itemID) => pPreviewItemList.HasItem(itemID);

    public void IncrementCount() => pCount++;

    public void ShowItem()
    {
        mActive = true;
        pPreviewItemList.LoadResList((_, _, success) => OnAllLoaded(success));
    }

    /// <summary>Removes the model when another page is shown, and ignores what is still being loaded.</summary>
    public void StopLoading()
    {
        mActive = false;
        EngineObject.Destroy(pCurrent3DObject);
        pCurrent3DObject = null;
    }

    private void OnAllLoaded(bool success)
    {
        if (!mActive)
        {
            return;
        }
        if (success && pCurrentItemData is { } item && mUIStorePreview.GetPreviewCategory(item) == StorePreviewCategory.Normal3D)
        {
            if (item.GetAttribute("2D", defaultValue: false))
            {
                mUIStorePreview.Show2D(item.GetAttribute("Preview", item.IconName), item.GetAttribute("2D Size", ""));
            }
            else
            {
                PlaceModel(item);
            }
        }
        mCallback(this, success);
    }

    private void PlaceModel(ItemData item)
    {
        PreviewItemData first = pPreviewItemList.pList[0];
        if (first.p3DPrefab == null || mUIStorePreview._3DMarker == null)
        {
            return;
        }
        EngineObject.Destroy(pCurrent3DObject);
        SceneObject model = EngineObject.Instantiate(first.p3DPrefab, mUIStorePreview._3DMarker);
        pCurrent3DObject = model;
        model.IsActive = true;
        model.Transform.LocalPosition = Vector3.Zero;
        model.Transform.LocalRotation = Quaternion.Identity;
        model.Send("ApplyViewInfo", "Store");
        if (item.HasAttribute("StoreScale"))
        {
            model.Transform.LocalScale = Vector3.One * item.GetAttribute("StoreScale", 1f);
        }
        if (first.pTexture != null)
        {
            Utilities.SetObjectTexture(model, 0, first.pTexture);
        }
        mUIStorePreview.FitToDisplayArea(model);
    }
}
