using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Shows everything from which screens are made, a page for each family; pages are opened from a menu, by arrows or by name.</summary>
public class WorkbenchScreen : UI
{
    public List<WorkbenchEntry> _Pages = [];
    public UIMenu _Contents;

    /// <summary>The sheet on which everything lies.</summary>
    public ElementRect _Panel;

    /// <summary>Holds the open page.</summary>
    public UI _Place;

    public UIWidget _Title;
    public UIWidget _Hint;
    public UIButton _BtnPrevious;
    public UIButton _BtnNext;

    private const int CONTENTS = -1;

    /// <summary>What lies in the scene when no page is open.</summary>
    private HashSet<Transform> mOwn = [];
    private Routine? mTurning;
    private string mTitle = "";
    private string mHint = "";
    private int mIndex = CONTENTS;

    /// <summary>The open page; none while the contents are shown.</summary>
    public UI? pPage { get; private set; }

    public void OpenPage(string name) => Open(_Pages.FindIndex(page => page._Name.Equals(name, StringComparison.OrdinalIgnoreCase)));

    protected override void OnStarted()
    {
        base.OnStarted();
        GameUtilities.pSubjects = Subjects.Table;
        // The guest may be back from a scene of the game.
        WorkbenchGuest.SignOut();
        if (LaunchSettings.pHost.Length > 0)
        {
            ProductConfig.Init();
        }
        mOwn = [.. Runtime.Current.Scenes.Active.RootObjects];
        mTitle = _Title.pText;
        mHint = _Hint.pText;
        foreach (WorkbenchEntry page in _Pages)
        {
            UIWidget entry = _Contents.AddWidget(page._Name)!;
            entry.pText = page._Title;
            ((UIButton)entry).pIconSprite = page._Icon;
        }
        string wanted = LaunchSettings.Get(LaunchSettings.Page);
        OpenPage(wanted);
        if (mIndex == CONTENTS && wanted.Length > 0)
        {
            EngineLog.Warning($"The workbench has no page \"{wanted}\". It has {string.Join(", ", _Pages.ConvertAll(static page => page._Name))}.");
        }
        ResourceManager.DestroyLoadScreen();
        UICursorManager.pVisibility = true;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        WorkbenchGuest.Leave();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnPrevious || widget == _BtnNext)
        {
            int pages = _Pages.Count;
            Open((Math.Max(mIndex, 0) + (widget == _BtnNext ? 1 : pages - 1)) % pages);
        }
        else if (widget == _BackButton && mIndex == CONTENTS)
        {
            ResourceManager.LoadLevel(GameConfig.pLoginScene);
        }
        else
        {
            // The back button is no page, so it leads to the contents.
            OpenPage(widget.Name);
        }
    }

    private void Open(int index)
    {
        mIndex = index;
        bool isPage = index != CONTENTS;
        // Whoever comes back from a scene of the game finds it again.
        LaunchSettings.Set(LaunchSettings.Page, isPage ? _Pages[index]._Name : "");
        _Contents.pVisible = !isPage;
        _BtnPrevious.pVisible = isPage;
        _BtnNext.pVisible = isPage;
        _Title.pText = isPage ? _Pages[index]._Title : mTitle;
        _Hint.pText = isPage ? _Pages[index]._Hint : mHint;
        _Panel.AnchorMin = _Panel.AnchorMin with { Y = isPage ? _Pages[index]._Bottom : 0f };
        StopRoutine(mTurning);
        mTurning = StartRoutine(Turn());
    }

    /// <summary>
    /// A page goes with all that it has opened, at a frame's end: no answer reaches what is half gone. Then its player is
    /// forgotten, as by a log-out, and the next page finds nothing of it.
    /// </summary>
    private IEnumerator Turn()
    {
        yield return Wait.EndOfFrame;
        if (pPage != null)
        {
            _Place.RemoveUI(pPage);
        }
        foreach (Transform opened in Runtime.Current.Scenes.Active.RootObjects.Except(mOwn).ToArray())
        {
            Destroy(opened.Owner);
        }
        yield return null;
        WorkbenchGuest.SignOut();
        if (mIndex != CONTENTS)
        {
            pPage = Instantiate(_Pages[mIndex]._Template, _Place.Transform).Get<UI>()!;
            _Place.AddUI(pPage);
        }
    }
}

/// <summary>A page of the workbench as the contents name it.</summary>
public class WorkbenchEntry
{
    public string _Name = "";
    public string _Title = "";

    /// <summary>Tells what can be tried on the page.</summary>
    public string _Hint = "";

    public Sprite? _Icon;
    public SceneObject _Template;

    /// <summary>The share of the screen below the page's sheet, for pages that use it otherwise.</summary>
    public float _Bottom;
}
