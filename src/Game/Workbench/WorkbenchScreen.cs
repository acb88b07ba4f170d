using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Shows everything that screens are made of, with a page for each kind. Pages are opened from a menu, with arrows or by name.</summary>
public class WorkbenchScreen : UI
{
    public List<WorkbenchEntry> _Pages = [];
    public UIMenu _Contents;

    /// <summary>The panel on which all content is shown.</summary>
    public ElementRect _Panel;

    /// <summary>Contains the open page.</summary>
    public UI _Place;

    public UIWidget _Title;
    public UIWidget _Hint;
    public UIButton _BtnPrevious;
    public UIButton _BtnNext;

    private const int CONTENTS_INDEX = -1;

    /// <summary>The root objects of the scene that belong to the workbench itself, not to a page.</summary>
    private HashSet<Transform> mOwnRoots = [];
    private Routine? mPageSwitch;
    private string mTitle = "";
    private string mHint = "";
    private int mIndex = CONTENTS_INDEX;

    /// <summary>The open page, or null while the contents are shown.</summary>
    public UI? pPage { get; private set; }

    public void OpenPage(string name) => Open(_Pages.FindIndex(page => page._Name.Equals(name, StringComparison.OrdinalIgnoreCase)));

    protected override void OnStarted()
    {
        base.OnStarted();
        GameUtilities.pDataLifecycles = DataLifecycles.Table;
        // The guest may still be logged in after a visit to a scene of the game.
        WorkbenchGuest.LogOut();
        if (LaunchSettings.pHost.Length > 0)
        {
            ProductConfig.Init();
        }
        mOwnRoots = [.. Runtime.Current.Scenes.Active.RootObjects];
        mTitle = _Title.pText;
        mHint = _Hint.pText;
        foreach (WorkbenchEntry page in _Pages)
        {
            UIWidget entry = _Contents.AddWidget(page._Name)!;
            entry.pText = page._Title;
            ((UIButton)entry).pIconSprite = page._Icon;
        }
        string requestedPage = LaunchSettings.Get(LaunchSettings.Page);
        OpenPage(requestedPage);
        if (mIndex == CONTENTS_INDEX && requestedPage.Length > 0)
        {
            EngineLog.Warning($"The workbench has no page \"{requestedPage}\". It has {string.Join(", ", _Pages.ConvertAll(static page => page._Name))}.");
        }
        ResourceManager.DestroyLoadScreen();
        UICursorManager.pVisibility = true;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        WorkbenchGuest.OnWorkbenchClosed();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnPrevious || widget == _BtnNext)
        {
            int pages = _Pages.Count;
            Open((Math.Max(mIndex, 0) + (widget == _BtnNext ? 1 : pages - 1)) % pages);
        }
        else if (widget == _BackButton && mIndex == CONTENTS_INDEX)
        {
            ResourceManager.LoadLevel(GameConfig.pLoginScene);
        }
        else
        {
            // No page has the name of the back button, so that button opens the contents.
            OpenPage(widget.Name);
        }
    }

    private void Open(int index)
    {
        mIndex = index;
        bool isPage = index != CONTENTS_INDEX;
        // Stored so that the same page opens after a visit to a scene of the game.
        LaunchSettings.Set(LaunchSettings.Page, isPage ? _Pages[index]._Name : "");
        _Contents.pVisible = !isPage;
        _BtnPrevious.pVisible = isPage;
        _BtnNext.pVisible = isPage;
        _Title.pText = isPage ? _Pages[index]._Title : mTitle;
        _Hint.pText = isPage ? _Pages[index]._Hint : mHint;
        _Panel.AnchorMin = _Panel.AnchorMin with { Y = isPage ? _Pages[index]._Bottom : 0f };
        StopRoutine(mPageSwitch);
        mPageSwitch = StartRoutine(SwitchPage());
    }

    /// <summary>
    /// Closes the old page with everything that it has opened, and opens the new one. This happens at the end of a frame, so that no
    /// callback reaches a page that is partly destroyed. The guest is logged out in between, so that the new page finds none of the
    /// old one's data.
    /// </summary>
    private IEnumerator SwitchPage()
    {
        yield return Wait.EndOfFrame;
        if (pPage != null)
        {
            _Place.RemoveUI(pPage);
        }
        foreach (Transform opened in Runtime.Current.Scenes.Active.RootObjects.Except(mOwnRoots).ToArray())
        {
            Destroy(opened.Owner);
        }
        yield return null;
        WorkbenchGuest.LogOut();
        if (mIndex != CONTENTS_INDEX)
        {
            pPage = Instantiate(_Pages[mIndex]._Template, _Place.Transform).Get<UI>()!;
            _Place.AddUI(pPage);
        }
    }
}

/// <summary>A page in the workbench's menu.</summary>
public class WorkbenchEntry
{
    public string _Name = "";
    public string _Title = "";

    /// <summary>Text that explains what can be tried on the page.</summary>
    public string _Hint = "";

    public Sprite? _Icon;
    public SceneObject _Template;

    /// <summary>Fraction of the screen's height below the panel, for pages that show something else there.</summary>
    public float _Bottom;
}
