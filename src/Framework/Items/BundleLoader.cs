using Veltrix.Content.Util;
using Veltrix.Ui;

namespace Veltrix.Resources;

/// <summary>Takes assets out of loaded bundles; for its subclasses it loads a table and the bundles that they find in it.</summary>
public class BundleLoader
{
    private int mNumBundleLoaded;
    private int mNumBundles;
    private string mMasterTblName = "";

    /// <summary>The bundles of the last load.</summary>
    public List<AssetBundle> _Bundles { get; } = [];

    public List<string> _BundleNames { get; } = [];

    /// <summary>The table that names what there is to load.</summary>
    public Table? _MasterTbl { get; private set; }

    public bool IsLoading => mNumBundleLoaded < mNumBundles;

    public static Texture? LoadTexture(AssetBundle? bd, string? s) => Load<Texture>(bd, s);

    public static SceneObject? LoadGameObject(AssetBundle? bd, string? s) => Load<SceneObject>(bd, s);

    public static AudioClip? LoadAudioClip(AssetBundle? bd, string? s) => Load<AudioClip>(bd, s);

    /// <summary>A bundle that is loaded already; one that is not begins to load.</summary>
    public static AssetBundle? FindBundle(string bname)
    {
        var bundle = ResourceManager.Load(bname, null) as AssetBundle;
        if (bundle == null)
        {
            VlxDebug.LogError($"Bundle [{bname}] not loaded yet.");
        }
        return bundle;
    }

    /// <summary>Starts the loads of the items that a list shows.</summary>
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
            cursor.pData = IsGone(ud) ? cursor.pData : ud;
        }
        return cursor;
    }

    public virtual void SetVisibleRange(UIBase? menu, int sIdx, int numItems) => SetVisibleRangeStatic(menu, sIdx, numItems);

    /// <summary>Loads a spreadsheet file, takes one of its tables, and then the bundles.</summary>
    public virtual void LoadMainTable(string xmlName, string tName)
    {
        mMasterTblName = tName;
        ResourceManager.Load(xmlName, OnMainTableLoadingEvent);
    }

    /// <summary>Lets a subclass leave out records of the table.</summary>
    public virtual bool IsRecordInMenu(Table table, int recIdx) => true;

    /// <summary>Puts a bundle on the list to load, once.</summary>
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
        // Without a table there is nothing to load, but whoever waits for the end still hears of it.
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

    /// <summary>The place to put the table's bundles on the list, before they are loaded.</summary>
    protected virtual void OnMainTableLoaded() => CreateAndLoadBundleList();

    /// <summary>Every bundle of the list has loaded or failed.</summary>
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
