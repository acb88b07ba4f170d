namespace Veltrix.Resources;

/// <summary>Called when an asset of an item has loaded or failed.</summary>
public delegate void ItemResEventHandler(ItemResNameData resData);

/// <summary>An asset of an item, named "folder/bundle/asset" or "bundle/asset"; "NULL" means that there is none.</summary>
public class ItemResNameData
{
    private const string NO_RESOURCE = "NULL";

    private bool mLoaded;

    public string _ResFullName { get; private set; } = "";

    public string _ResName { get; private set; } = "";

    /// <summary>Path of the bundle; empty if there is nothing to load.</summary>
    public string _ResBundleName { get; private set; } = "";

    public EngineObject? _ResObject { get; private set; }

    public string _Location { get; private set; } = "RS_DATA/";

    public AssetBundle? _Bundle { get; private set; }

    public ItemResEventHandler? _Callback { get; set; }

    public virtual void Init(string? resName)
    {
        _ResBundleName = "";
        _ResObject = null;
        mLoaded = string.IsNullOrEmpty(resName);
        if (mLoaded)
        {
            return;
        }
        _ResFullName = resName!;
        string[] parts = resName!.Split('/');
        if (parts.Length is not (2 or 3))
        {
            _ResName = "";
            if (resName != NO_RESOURCE)
            {
                VlxDebug.LogError("Invalid resource " + resName);
            }
            return;
        }
        if (parts.Length == 3)
        {
            _Location = parts[0];
        }
        _ResBundleName = _Location.TrimEnd('/') + "/" + parts[^2];
        _ResName = parts[^1];
    }

    public void Init(ItemResEventHandler? callback, string? resName)
    {
        _Callback = callback;
        Init(resName);
    }

    public void Init(ItemResEventHandler? callback, string? resName, string location)
    {
        _Location = location;
        Init(callback, resName);
    }

    public void Init(string location, string? resName)
    {
        _Location = location;
        Init(resName);
    }

    /// <summary>Loads the asset on its own.</summary>
    public virtual void LoadData()
    {
        if (_ResBundleName.Length > 0)
        {
            ResourceManager.Load(_ResBundleName, OnResLoadingEvent, ResourceType.ASSET_BUNDLE);
        }
    }

    /// <summary>Loads the asset together with the others of its item.</summary>
    public virtual void LoadBundle(BundleItemData iData)
    {
        if (_ResBundleName.Length > 0)
        {
            iData.LoadBundle(_ResBundleName);
        }
    }

    /// <summary>Called when a bundle has loaded, or with null if it failed. Returns whether it was this asset's bundle.</summary>
    public virtual bool OnBundleReady(string url, AssetBundle? bd)
    {
        bool isOwn = _ResBundleName.Length > 0 && url == _ResBundleName && _ResObject == null;
        if (isOwn)
        {
            mLoaded = true;
            _Bundle = bd;
            _ResObject = bd == null ? null : LoadRes(bd);
        }
        _Callback?.Invoke(this);
        return isOwn;
    }

    public virtual EngineObject? LoadRes(AssetBundle bd) => null;

    public virtual bool IsDataLoaded() => mLoaded;

    private void OnResLoadingEvent(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ResourceLoadEvent.COMPLETE)
        {
            OnBundleReady(inURL, inObject as AssetBundle);
        }
        else if (inEvent == ResourceLoadEvent.ERROR)
        {
            _Callback?.Invoke(this);
        }
    }
}

/// <summary>An item's image.</summary>
public class ItemTextureResData : ItemResNameData
{
    public Texture? _Texture => _ResObject as Texture;

    /// <summary>Loads the image and names it after its path, so that it can be found in the memory report.</summary>
    public override EngineObject? LoadRes(AssetBundle bd)
    {
        Texture? texture = BundleLoader.LoadTexture(bd, _ResName);
        if (texture != null)
        {
            texture.Name = _ResBundleName + "/" + _ResName;
        }
        return texture;
    }
}

/// <summary>An item's voice clip.</summary>
public class ItemAudioResData : ItemResNameData
{
    public AudioClip? _Clip => _ResObject as AudioClip;

    public override EngineObject? LoadRes(AssetBundle bd) => BundleLoader.LoadAudioClip(bd, _ResName);
}

/// <summary>An item's prefab.</summary>
public class ItemPrefabResData : ItemResNameData
{
    public Transform? _Prefab => _ResObject as Transform;

    public override EngineObject? LoadRes(AssetBundle bd)
    {
        SceneObject? template = BundleLoader.LoadGameObject(bd, _ResName);
        return template == null ? null : template.Transform;
    }
}
