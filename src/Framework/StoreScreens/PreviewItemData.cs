namespace Veltrix.Store;

public delegate void PreviewItemDataEventHandler(PreviewItemData? item, bool success);

public delegate void Item3DResLoadedEventHandler(SceneObject? template, bool success);

public delegate void ItemTextureResLoadedEventHandler(Texture? texture, bool success);

/// <summary>
/// An item with what is needed to show it: definition, model and texture, each loaded once when it is first asked for. An
/// item without a model or a texture is none that has failed.
/// </summary>
public class PreviewItemData
{
    private readonly Part<PreviewItemData> mDefinition = new();
    private readonly Part<SceneObject> mModel = new();
    private readonly Part<Texture> mTextures = new();
    private readonly Part<PreviewItemData> mWhole = new();

    public PreviewItemData(ItemData itemData)
    {
        pItemData = itemData;
        mDefinition.End(this, success: true);
    }

    public PreviewItemData(int itemID) => pItemData = new ItemData { ItemID = itemID };

    /// <summary>Only the id, until the definition has come; none when it can't be had.</summary>
    public ItemData? pItemData { get; private set; }

    public SceneObject? p3DPrefab => mModel.Result;

    public Texture? pTexture => mTextures.Result;

    /// <summary>How far the load of all three has come.</summary>
    public ResourceLoadEvent pLoadStatus => mWhole.Status;

    public ResourceLoadEvent pDefinitionStatus => mDefinition.Status;

    /// <summary>Loads all there is.</summary>
    public void Load(PreviewItemDataEventHandler? callback)
    {
        if (mWhole.Ask((item, success) => callback?.Invoke(item, success)))
        {
            Load3DPrefab((_, _) => CheckWhole());
            LoadTexture((_, _) => CheckWhole());
        }
    }

    public void LoadItemData(PreviewItemDataEventHandler? callback)
    {
        if (!mDefinition.Ask((item, success) => callback?.Invoke(item, success)))
        {
            return;
        }
        int id = pItemData!.ItemID;
        if (ItemStoreDataLoader.GetItem(id) is { } known)
        {
            OnItemData(id, known, null);
        }
        else
        {
            ItemData.Load(id, OnItemData);
        }
    }

    public void Load3DPrefab(Item3DResLoadedEventHandler? callback) => LoadPart(
        mModel,
        (model, success) => callback?.Invoke(model, success),
        new ItemPrefabResData(),
        static item => item.AssetName,
        static found => OwnerOf(((ItemPrefabResData)found)._Prefab));

    public void LoadTexture(ItemTextureResLoadedEventHandler? callback) => LoadPart(
        mTextures,
        (texture, success) => callback?.Invoke(texture, success),
        new ItemTextureResData(),
        static item => item.Texture is [var first, ..] ? first.TextureName : "",
        static found => ((ItemTextureResData)found)._Texture);

    private static SceneObject? OwnerOf(Transform? transform) => transform == null ? null : transform.Owner;

    private void OnItemData(int itemID, ItemData? dataItem, object? inUserData)
    {
        pItemData = dataItem;
        mDefinition.End(dataItem is null ? null : this, dataItem is not null);
    }

    /// <summary>Loads what the definition names, the definition first.</summary>
    private void LoadPart<T>(Part<T> part, Action<T?, bool> callback, ItemResNameData resource, Func<ItemData, string> nameOf, Func<ItemResNameData, T?> take)
        where T : class
    {
        if (!part.Ask(callback))
        {
            return;
        }
        mDefinition.WhenEnded(() =>
        {
            if (mDefinition.Status == ResourceLoadEvent.ERROR)
            {
                part.End(null, success: false);
                return;
            }
            resource.Init(found => part.End(take(found), success: true), nameOf(pItemData!));
            if (resource._ResBundleName.Length > 0)
            {
                resource.LoadData();
            }
            else
            {
                part.End(null, success: true);
            }
        });
        if (mDefinition.Status == ResourceLoadEvent.NONE)
        {
            LoadItemData(null);
        }
    }

    private void CheckWhole()
    {
        if (mModel.Status.IsFinal() && mTextures.Status.IsFinal())
        {
            bool isLoaded = mModel.Status == ResourceLoadEvent.COMPLETE && mTextures.Status == ResourceLoadEvent.COMPLETE;
            mWhole.End(isLoaded ? this : null, isLoaded);
        }
    }

    /// <summary>Something that is loaded once. All who have asked for it hear the result, and again whenever another one asks.</summary>
    private sealed class Part<T> where T : class
    {
        private Action<T?, bool>? asked;
        private Action? next;

        public ResourceLoadEvent Status { get; private set; }

        public T? Result { get; private set; }

        /// <summary>Tells the result, at once where it is there; true for the first who asks, who is to load it.</summary>
        public bool Ask(Action<T?, bool> callback)
        {
            asked += callback;
            if (Status.IsFinal())
            {
                asked(Result, Status == ResourceLoadEvent.COMPLETE);
                return false;
            }
            bool isFirst = Status == ResourceLoadEvent.NONE;
            Status = ResourceLoadEvent.PROGRESS;
            return isFirst;
        }

        /// <summary>Does something once, when the result is there.</summary>
        public void WhenEnded(Action action)
        {
            if (Status.IsFinal())
            {
                action();
            }
            else
            {
                next += action;
            }
        }

        public void End(T? result, bool success)
        {
            if (Status.IsFinal())
            {
                return;
            }
            Result = result;
            Status = success ? ResourceLoadEvent.COMPLETE : ResourceLoadEvent.ERROR;
            next?.Invoke();
            asked?.Invoke(result, success);
        }
    }
}
