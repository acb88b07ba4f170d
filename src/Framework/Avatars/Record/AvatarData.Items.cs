using System.Linq;

namespace Veltrix.Avatars;

// Puts items on figures. A change is complete when the data of its last item is loaded; then the assets are loaded.
public partial class AvatarData
{
    /// <summary>Puts an item into the right hand of the player's own figure, and saves it.</summary>
    public static void AttachRightHandProp(int itemID) => pInstanceInfo.SetPartsByItemIDs([itemID], save: true);

    public static void SetGroupPart(int itemID, bool saveData) => pInstanceInfo.SetGroupPart(itemID, saveData);

    public static void SetGroupPart(InstanceInfo instanceInfo, int itemID) => instanceInfo.SetGroupPart(itemID, save: false);

    public partial class InstanceInfo
    {
        /// <summary>Puts on several items, each on its part.</summary>
        public void SetPartsByItemIDs(int[] ids, bool save)
        {
            if (mInstance is not null)
            {
                mSave |= save;
                LoadItems(ids, OnPartLoadItemDataReady);
            }
        }

        /// <summary>Puts on an item with all other items of its outfit, after removing what was only tried on.</summary>
        public void SetGroupPart(int itemID, bool save)
        {
            if (pIsReady)
            {
                RestoreDefault();
                mSave |= save;
                mParentItemID = itemID;
                LoadItems([itemID], OnItemDataReady);
            }
        }

        private void OnPartLoadItemDataReady(int itemID, ItemData? dataItem, object? inUserData)
        {
            PutOn(dataItem, isGroup: false);
            CountLoadedItem();
        }

        private void OnItemDataReady(int itemID, ItemData? dataItem, object? inUserData)
        {
            PutOn(dataItem, isGroup: true);
            if (itemID == mParentItemID)
            {
                mParentItemID = 0;
                LoadItems([.. dataItem?.GetGroupItems() ?? []], OnItemDataReady);
            }
            CountLoadedItem();
        }

        private void LoadItems(int[] ids, ItemDataEventHandler callback)
        {
            mBundlesReady = false;
            // One more, so that the change can't end before all items are requested.
            mNumItemToBeLoaded += ids.Length + 1;
            Array.ForEach(ids, id => ItemData.Load(id, callback));
            CountLoadedItem();
        }

        /// <summary>Writes an item into the avatar data. Does nothing if the item could not be loaded or belongs to no part.</summary>
        private void PutOn(ItemData? item, bool isGroup)
        {
            if (GetItemPartType(item) is not { Length: > 0 } type)
            {
                return;
            }
            ChangeWhileLoading(() =>
            {
                foreach ((int slot, string resource) in ((string[])[item!.AssetName, item.Geometry2 ?? ""]).Index())
                {
                    bool isRemoved = resource.Equals(AvatarDataPart.REMOVED, StringComparison.OrdinalIgnoreCase);
                    if (isRemoved && isGroup)
                    {
                        SetGeometrySaveDefault(this, type, AvatarDataPart.REMOVED, slot);
                    }
                    else if (!isRemoved && CustomAvatarState.ToAssetName(resource) is { } model)
                    {
                        SetGeometrySaveDefault(this, type, model, slot);
                    }
                }
                if (isGroup)
                {
                    SetAttributes(this, type, item.Attribute);
                }
                string style = item.GetTextureNameNoPath(pTextureSettings.TEXTURE_TYPE_STYLE);
                SetStyleTexture(this, type, style.Length > 0 ? style : AvatarDataPart.REMOVED);
            });
        }

        private void CountLoadedItem()
        {
            if (--mNumItemToBeLoaded > 0)
            {
                return;
            }
            if (mSave)
            {
                mSave = false;
                ChangeWhileLoading(Save);
            }
            MarkAsLoading();
            mAssetsToDownload.Clear();
            LoadBundles();
        }

        /// <summary>Allows a change of the avatar data although the figure is not ready.</summary>
        private void ChangeWhileLoading(Action change)
        {
            (bool isLoading, mLoading, mBundlesReady) = (mLoading, false, true);
            change();
            (mLoading, mBundlesReady) = (isLoading, false);
        }
    }
}
