namespace Veltrix.Resources;

/// <summary>Hears that a part of an item is ready, or has failed.</summary>
public delegate void ItemResEventHandler(ItemResNameData resData);

/// <summary>One asset of an item, named "folder/bundle/asset" or "bundle/asset"; "NULL" names none.</summary>
public class ItemResNameData
{
    private const string NO_RESOURCE = "NULL";

    private bool mLoaded;

    public string _ResFullName { get; private set; } = "";

    public string _ResName { get; private set; } = "";

    /// <summary>The bundle's path; empty when there is nothing to load.</summary>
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

    /// <summary>Loads the part by itself.</summary>
    public virtual void LoadData()
    {
        if (_ResBundleName.Length > 0)
        {
            ResourceManager.Load(_ResBundleName, OnResLoadingEvent, ResourceType.ASSET_BUNDLE);
        }
    }

    /// <summary>Lets the item load the part with its others.</summary>
    public virtual void LoadBundle(BundleItemData iData)
    {
        if (_ResBundleName.Length > 0)
        {
            iData.LoadBundle(_ResBundleName);
        }
    }

    /// <summary>A bundle has arrived, or none in its place; true when it was this part's.</summary>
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

/// <summary>An item's picture.</summary>
public class ItemTextureResData : ItemResNameData
{
    public Texture? _Texture => _ResObject as Texture;

    public override EngineObject? LoadRes(AssetBundle bd) => BundleLoader.LoadTexture(bd, _ResName);
}

/// <summary>An item's spoken text.</summary>
public class ItemAudioResData : ItemResNameData
{
    public AudioClip? _Clip => _ResObject as AudioClip;

    public override EngineObject? LoadRes(AssetBundle bd) => BundleLoader.LoadAudioClip(bd, _ResName);
}

/// <summary>An item's object template.</summary>
public class ItemPrefabResData : ItemResNameData
{
    public Transform? _Prefab => _ResObject as Transform;

    public override EngineObject? LoadRes(AssetBundle bd)
    {
        SceneObject? template = BundleLoader.LoadGameObject(bd, _ResName);
        return template == null ? null : template.Transform;
    }
}
