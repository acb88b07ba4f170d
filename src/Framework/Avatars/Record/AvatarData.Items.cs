using System.Linq;

namespace Veltrix.Avatars;

// How figures put on items. A change is complete when the last of its items has come, and then what it needs is fetched.
public partial class AvatarData
{
    /// <summary>Puts something into the right hand of the player's own figure, for good.</summary>
    public static void AttachRightHandProp(int itemID) => pInstanceInfo.SetPartsByItemIDs([itemID], save: true);

    public static void SetGroupPart(int itemID, bool saveData) => pInstanceInfo.SetGroupPart(itemID, saveData);

    public static void SetGroupPart(InstanceInfo instanceInfo, int itemID) => instanceInfo.SetGroupPart(itemID, save: false);

    public partial class InstanceInfo
    {
        /// <summary>Puts on some items, each on its part.</summary>
        public void SetPartsByItemIDs(int[] ids, bool save)
        {
            if (mInstance is not null)
            {
                mSave |= save;
                Await(ids, OnPartLoadItemDataReady);
            }
        }

        /// <summary>Puts on an item with all that belongs to its group, in place of what was tried on before.</summary>
        public void SetGroupPart(int itemID, bool save)
        {
            if (pIsReady)
            {
                RestoreDefault();
                mSave |= save;
                mParentItemID = itemID;
                Await([itemID], OnItemDataReady);
            }
        }

        private void OnPartLoadItemDataReady(int itemID, ItemData? dataItem, object? inUserData)
        {
            PutOn(dataItem, isGroup: false);
            CountItem();
        }

        private void OnItemDataReady(int itemID, ItemData? dataItem, object? inUserData)
        {
            PutOn(dataItem, isGroup: true);
            if (itemID == mParentItemID)
            {
                mParentItemID = 0;
                Await([.. dataItem?.GetGroupItems() ?? []], OnItemDataReady);
            }
            CountItem();
        }

        private void Await(int[] ids, ItemDataEventHandler callback)
        {
            mBundlesReady = false;
            // One more, so that the change doesn't end before all have been asked for.
            mNumItemToBeLoaded += ids.Length + 1;
            Array.ForEach(ids, id => ItemData.Load(id, callback));
            CountItem();
        }

        /// <summary>Writes an item into the record. One that didn't come, or belongs on no part, changes nothing.</summary>
        private void PutOn(ItemData? item, bool isGroup)
        {
            if (GetItemPartType(item) is not { Length: > 0 } type)
            {
                return;
            }
            Change(() =>
            {
                foreach ((int slot, string resource) in ((string[])[item!.AssetName, item.Geometry2 ?? ""]).Index())
                {
                    bool isRemoved = resource.Equals(AvatarDataPart.REMOVED, StringComparison.OrdinalIgnoreCase);
                    if (isRemoved && isGroup)
                    {
                        SetGeometrySaveDefault(this, type, AvatarDataPart.REMOVED, slot);
                    }
                    else if (!isRemoved && CustomAvatarState.NameOf(resource) is { } model)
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

        private void CountItem()
        {
            if (--mNumItemToBeLoaded > 0)
            {
                return;
            }
            if (mSave)
            {
                mSave = false;
                Change(Save);
            }
            Begin();
            mAssetsToDownload.Clear();
            LoadBundles();
        }

        /// <summary>Lets the record be changed although the figure is not ready.</summary>
        private void Change(Action change)
        {
            (bool isLoading, mLoading, mBundlesReady) = (mLoading, false, true);
            change();
            (mLoading, mBundlesReady) = (isLoading, false);
        }
    }
}
