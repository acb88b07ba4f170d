namespace Veltrix.Store;

public delegate void PreviewItemDataEventHandler(PreviewItemData? item, bool success);

public delegate void Item3DResLoadedEventHandler(SceneObject? template, bool success);

public delegate void ItemTextureResLoadedEventHandler(Texture? texture, bool success);

/// <summary>
/// An item with the data needed to show it: definition, model and texture, each loaded once on first request. An item that has no
/// model or texture does not count as failed.
/// </summary>
public class PreviewItemData
{
    private readonly SharedResource<PreviewItemData> mDefinition = new();
    private readonly SharedResource<SceneObject> mModel = new();
    private readonly SharedResource<Texture> mTextures = new();
    private readonly SharedResource<PreviewItemData> mCombined = new();

    public PreviewItemData(ItemData itemData)
    {
        pItemData = itemData;
        mDefinition.End(this, success: true);
    }

    public PreviewItemData(int itemID) => pItemData = new ItemData { ItemID = itemID };

    /// <summary>Contains only the ID until the definition is loaded; null if that fails.</summary>
    public ItemData? pItemData { get; private set; }

    public SceneObject? p3DPrefab => mModel.Result;

    public Texture? pTexture => mTextures.Result;

    /// <summary>Combined load status of definition, model and texture.</summary>
    public ResourceLoadEvent pLoadStatus => mCombined.Status;

    public ResourceLoadEvent pDefinitionStatus => mDefinition.Status;

    /// <summary>Loads definition, model and texture.</summary>
    public void Load(PreviewItemDataEventHandler? callback)
    {
        if (mCombined.Request((item, success) => callback?.Invoke(item, success)))
        {
            Load3DPrefab((_, _) => CheckAllLoaded());
            LoadTexture((_, _) => CheckAllLoaded());
        }
    }

    public void LoadItemData(PreviewItemDataEventHandler? callback)
    {
        if (!mDefinition.Request((item, success) => callback?.Invoke(item, success)))
        {
            return;
        }
        int id = pItemData!.ItemID;
        if (ItemStoreDataLoader.GetItem(id) is { } cachedItem)
        {
            OnItemData(id, cachedItem, null);
        }
        else
        {
            ItemData.Load(id, OnItemData);
        }
    }

    public void Load3DPrefab(Item3DResLoadedEventHandler? callback) => LoadResource(
        mModel,
        (model, success) => callback?.Invoke(model, success),
        new ItemPrefabResData(),
        static item => item.AssetName,
        static loadedData => OwnerOf(((ItemPrefabResData)loadedData)._Prefab));

    public void LoadTexture(ItemTextureResLoadedEventHandler? callback) => LoadResource(
        mTextures,
        (texture, success) => callback?.Invoke(texture, success),
        new ItemTextureResData(),
        static item => item.Texture is [var first, ..] ? first.TextureName : "",
        static loadedData => ((ItemTextureResData)loadedData)._Texture);

    private static SceneObject? OwnerOf(Transform? transform) => transform == null ? null : transform.Owner;

    private void OnItemData(int itemID, ItemData? dataItem, object? inUserData)
    {
        pItemData = dataItem;
        mDefinition.End(dataItem is null ? null : this, dataItem is not null);
    }

    /// <summary>Loads a resource that the definition names; loads the definition first if necessary.</summary>
    private void LoadResource<T>(
        SharedResource<T> sharedResource,
        Action<T?, bool> callback,
        ItemResNameData resource,
        Func<ItemData, string> getName,
        Func<ItemResNameData, T?> getResult)
        where T : class
    {
        if (!sharedResource.Request(callback))
        {
            return;
        }
        mDefinition.WhenEnded(() =>
        {
            if (mDefinition.Status == ResourceLoadEvent.ERROR)
            {
                sharedResource.End(null, success: false);
                return;
            }
            resource.Init(loadedData => sharedResource.End(getResult(loadedData), success: true), getName(pItemData!));
            if (resource._ResBundleName.Length > 0)
            {
                resource.LoadData();
            }
            else
            {
                sharedResource.End(null, success: true);
            }
        });
        if (mDefinition.Status == ResourceLoadEvent.NONE)
        {
            LoadItemData(null);
        }
    }

    private void CheckAllLoaded()
    {
        if (mModel.Status.IsFinal() && mTextures.Status.IsFinal())
        {
            bool isLoaded = mModel.Status == ResourceLoadEvent.COMPLETE && mTextures.Status == ResourceLoadEvent.COMPLETE;
            mCombined.End(isLoaded ? this : null, isLoaded);
        }
    }

    /// <summary>A resource that is loaded once. A later request calls the callbacks of all earlier requests again, too.</summary>
    private sealed class SharedResource<T> where T : class
    {
        private Action<T?, bool>? callbacks;
        private Action? endActions;

        public ResourceLoadEvent Status { get; private set; }

        public T? Result { get; private set; }

        /// <summary>
        /// Adds a callback, which is called at once if the result is there. Returns true for the first caller, which must then load
        /// the resource.
        /// </summary>
        public bool Request(Action<T?, bool> callback)
        {
            callbacks += callback;
            if (Status.IsFinal())
            {
                callbacks(Result, Status == ResourceLoadEvent.COMPLETE);
                return false;
            }
            bool isFirst = Status == ResourceLoadEvent.NONE;
            Status = ResourceLoadEvent.PROGRESS;
            return isFirst;
        }

        /// <summary>Calls an action once, as soon as the load has ended.</summary>
        public void WhenEnded(Action action)
        {
            if (Status.IsFinal())
            {
                action();
            }
            else
            {
                endActions += action;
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
            endActions?.Invoke();
            callbacks?.Invoke(result, success);
        }
    }
}
