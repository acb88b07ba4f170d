using Veltrix.Sounds;
using Veltrix.Ui;

namespace Veltrix.Resources;

/// <summary>An item that downloads its image and voice clip when it comes into view, and then shows them on its widget.</summary>
public class BundleItemData
{
    private const int NOT_LOADED = -1;

    /// <summary>Number of requested bundles that have loaded or failed.</summary>
    protected int mCurLoadingBundleIdx;

    /// <summary>Number of requested bundles.</summary>
    protected int mNumBundles = NOT_LOADED;

    /// <summary>For items whose image should keep its own size; not used here.</summary>
    protected bool mMakePixelPerfect;

    private bool mLoadingCalled;

    public BundleItemData()
    {
    }

    public BundleItemData(string? tn, string? sn)
    {
        _ItemTextureData.Init(tn);
        _ItemRVOData.Init(sn);
    }

    public ItemTextureResData _ItemTextureData { get; } = new();

    public ItemAudioResData _ItemRVOData { get; } = new();

    public List<string> _BundleNames { get; } = [];

    /// <summary>Whether the item is shown or has nothing to load.</summary>
    public bool pIsReady { get; protected set; }

    /// <summary>Whether every bundle has loaded or failed.</summary>
    public bool pIsEnded => mLoadingCalled && mCurLoadingBundleIdx >= mNumBundles;

    public UIWidget? pWidget { get; set; }

    public Texture? _IconTexture => _ItemTextureData._Texture;

    public AudioClip? _Dlg => _ItemRVOData._Clip;

    public virtual bool IsDownloaded() => mNumBundles != NOT_LOADED;

    public virtual bool IsNotLoaded() => !mLoadingCalled;

    public virtual void LoadResource()
    {
        pIsReady = false;
        mLoadingCalled = true;
        mNumBundles = 0;
        mCurLoadingBundleIdx = 0;
        _BundleNames.Clear();
        _ItemTextureData.LoadBundle(this);
        _ItemRVOData.LoadBundle(this);
        pIsReady = pIsReady || mNumBundles == 0;
    }

    public void LoadBundle(string bname)
    {
        if (!_BundleNames.Contains(bname))
        {
            mNumBundles++;
            _BundleNames.Add(bname);
            ResourceManager.Load(bname, OnResLoadingEvent, ResourceType.ASSET_BUNDLE);
        }
    }

    public virtual void InstanceData()
    {
    }

    public virtual void ReleaseData()
    {
    }

    public virtual void ShowLoadingItem(bool inShow)
    {
    }

    /// <summary>Shows the image on the widget and lets the voice clip play when the pointer hovers over it.</summary>
    protected virtual void OnAllDownloaded()
    {
        if (pWidget == null || _IconTexture == null)
        {
            return;
        }
        ShowTexture(pWidget, _IconTexture);
        pWidget.pState = WidgetState.INTERACTIVE;
        if (_Dlg != null)
        {
            pWidget._HoverEffects ??= new UIEffects();
            pWidget._HoverEffects._Clip = new Sound(_Dlg, new SoundSettings { _Pool = "VO_Pool" });
        }
        pIsReady = true;
        pWidget.pVisible = true;
    }

    protected virtual void ShowTexture(UIWidget widget, Texture texture)
    {
        if (widget._RawImageBackground != null)
        {
            widget.pTexture = texture;
        }
        else if (widget._Background != null)
        {
            widget.pSprite = ToSprite(texture);
        }
    }

    protected static Sprite ToSprite(Texture texture) => new(texture, new Rect(0f, 0f, texture.Width, texture.Height), texture.Name);

    protected virtual void OnBundleProgress(string url, float progress)
    {
    }

    protected virtual void OnBundleError(string url) => OnBundleReady(url, null);

    protected virtual void OnBundleReady(string url, AssetBundle? bd)
    {
        _ItemTextureData.OnBundleReady(url, bd);
        _ItemRVOData.OnBundleReady(url, bd);
        if (++mCurLoadingBundleIdx == mNumBundles)
        {
            OnAllDownloaded();
        }
    }

    private void OnResLoadingEvent(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        switch (inEvent)
        {
            case ResourceLoadEvent.PROGRESS:
                OnBundleProgress(inURL, inProgress);
                break;
            case ResourceLoadEvent.COMPLETE:
                OnBundleReady(inURL, inObject as AssetBundle);
                break;
            case ResourceLoadEvent.ERROR:
                OnBundleError(inURL);
                break;
        }
    }
}
