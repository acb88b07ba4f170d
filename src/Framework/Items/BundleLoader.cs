using Veltrix.Content.Util;
using Veltrix.Ui;

namespace Veltrix.Resources;

/// <summary>Loads assets from loaded bundles. Subclasses can also load a table and the bundles that it names.</summary>
public class BundleLoader
{
    private int mNumBundleLoaded;
    private int mNumBundles;
    private string mMasterTblName = "";

    /// <summary>The bundles of the last load.</summary>
    public List<AssetBundle> _Bundles { get; } = [];

    public List<string> _BundleNames { get; } = [];

    /// <summary>The table that lists what to load.</summary>
    public Table? _MasterTbl { get; private set; }

    public bool IsLoading => mNumBundleLoaded < mNumBundles;

    public static Texture? LoadTexture(AssetBundle? bd, string? s) => Load<Texture>(bd, s);

    public static SceneObject? LoadGameObject(AssetBundle? bd, string? s) => Load<SceneObject>(bd, s);

    public static AudioClip? LoadAudioClip(AssetBundle? bd, string? s) => Load<AudioClip>(bd, s);

    /// <summary>Returns a bundle if it is loaded; otherwise starts loading it.</summary>
    public static AssetBundle? FindBundle(string bname)
    {
        var bundle = ResourceManager.Load(bname, null) as AssetBundle;
        if (bundle == null)
        {
            VlxDebug.LogError($"Bundle [{bname}] not loaded yet.");
        }
        return bundle;
    }

    /// <summary>Starts loading the items that are visible in a list.</summary>
    public static void SetVisibleRangeStatic(UIBase? menu, int sIdx, int numItems)
    {
        if (menu == null)
        {
            return;
        }
        int end = Math.Min(sIdx + numItems, menu.pChildWidgets.Count);
        for (int index = sIdx; index < end; index++)
        {
            UIWidget widget = menu.pChildWidgets[index];
            if (widget.pData is not BundleItemData item)
            {
                VlxDebug.LogError($"Item {widget.Name} at index = {index} missing user data");
            }
            else if (item.IsNotLoaded())
            {
                item.LoadResource();
            }
        }
    }

    /// <summary>Shows the loading cursor for an item.</summary>
    public static UIWidget? GetLoadingItemStatic(object? ud)
    {
        UICursorManager.SetCursor("Loading", showHideSystemCursor: true);
        UIWidget? cursor = UICursorManager.GetCursorItem();
        if (cursor != null)
        {
            cursor.pVisible = true;
            cursor.pState = WidgetState.NOT_INTERACTIVE;
            cursor.pData = IsNullOrDestroyed(ud) ? cursor.pData : ud;
        }
        return cursor;
    }

    public virtual void SetVisibleRange(UIBase? menu, int sIdx, int numItems) => SetVisibleRangeStatic(menu, sIdx, numItems);

    /// <summary>Loads a table from a spreadsheet file, and then the bundles.</summary>
    public virtual void LoadMainTable(string xmlName, string tName)
    {
        mMasterTblName = tName;
        ResourceManager.Load(xmlName, OnMainTableLoadingEvent);
    }

    /// <summary>Whether a record of the table is used; subclasses can leave out records.</summary>
    public virtual bool IsRecordInMenu(Table table, int recIdx) => true;

    /// <summary>Adds a bundle to the list of bundles to load, unless it is there already.</summary>
    public virtual void ProcessBundle(string bname) => Utilities.Add(_BundleNames, bname, allowDuplicate: false);

    public bool IsBundleInList(string bname) => _BundleNames.Contains(bname);

    public virtual void CreateAndLoadBundleList()
    {
        _Bundles.Clear();
        mNumBundles = _BundleNames.Count;
        mNumBundleLoaded = 0;
        if (mNumBundles == 0)
        {
            OnAllBundlesLoaded();
        }
        _BundleNames.ForEach(name => ResourceManager.Load(name, OnResLoadingEvent));
    }

    protected virtual void OnMainTableLoadingEvent(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        // Without a table there is nothing to load, but the callbacks at the end are still needed.
        _MasterTbl = inObject is string text ? ReadTable(text) : null;
        if (_MasterTbl is null)
        {
            VlxDebug.LogError($"!! Main table {mMasterTblName} load failed.");
        }
        OnMainTableLoaded();
    }

    private Table? ReadTable(string text)
    {
        var reader = new TableXMLReader();
        reader.TryLoadString(text);
        return reader[mMasterTblName];
    }

    /// <summary>Called before the bundles are loaded; subclasses add the table's bundles to the list here.</summary>
    protected virtual void OnMainTableLoaded() => CreateAndLoadBundleList();

    /// <summary>Called when every bundle in the list has loaded or failed.</summary>
    protected virtual void OnAllBundlesLoaded()
    {
    }

    private static T? Load<T>(AssetBundle? bundle, string? name) where T : EngineObject
    {
        if (bundle == null)
        {
            VlxDebug.LogError($"Bundle for {name} not loaded yet.");
            return null;
        }
        if (string.IsNullOrEmpty(name))
        {
            return null;
        }
        T? asset = bundle.Load<T>(name);
        if (asset == null)
        {
            VlxDebug.LogError($"Resource [{name}] doesn't exist in bundle {bundle.Name}");
        }
        return asset;
    }

    private void OnResLoadingEvent(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inObject is AssetBundle bundle)
        {
            bundle.Name = inURL;
            _Bundles.Add(bundle);
        }
        else
        {
            VlxDebug.LogError("Can not down load bundle ==> " + inURL);
        }
        if (++mNumBundleLoaded == mNumBundles)
        {
            OnAllBundlesLoaded();
        }
    }
}
