/*
 * Applies a tutorial step's actions to screens and the widgets in them. ProcessInterface resolves
 * each screen by its ID, applies the action for the screen and then those for its items. States
 * and visibility are set at every call, while animations and blinking are recorded in
 * mStartedActions and begin once. Blinking elements are collected in a list, and they blink only
 * while SwitchBlinking has subscribed the step to the manager's event.
 */
using System.Globalization;
using Veltrix.Ui;

namespace Veltrix.Tutorials;

// What steps do to screens and their widgets.
public partial class TutorialStepHandler
{
    private const string FLASH_ANIMATION = "Flash";
    private const string NORMAL_ANIMATION = "Normal";

    /// <summary>
    /// Screens found so far, by ID. A value can be null or a destroyed screen, and FindScreen
    /// searches again in both cases.
    /// </summary>
    private readonly Dictionary<string, UI?> mScreens = [];
    private readonly List<UIBase> mBlinkUI = [];

    /// <summary>Animations and blinking that have been started already and must not start again in every frame.</summary>
    private readonly HashSet<(UIBase, TutorialActions)> mStartedActions = [];

    /// <summary>Finds a screen by its ID: the path of its object, or "path/TypeName".</summary>
    public static UI? ResolveInterface(string? interfaceID)
    {
        UI? screen = Resolve(interfaceID ?? "", out string problem);
        if (problem.Length > 0)
        {
            VlxDebug.LogWarning(problem);
        }
        return screen;
    }

    public virtual void ProcessInterface(TutorialInterface[]? list)
    {
        foreach (TutorialInterface entry in list ?? [])
        {
            ProcessUInterface(FindScreen(entry._Interface), entry);
        }
    }

    public virtual void ProcessUInterface(UI? screen, TutorialInterface? entry)
    {
        if (screen == null || entry is null)
        {
            return;
        }
        // The screen comes first so that its items can make exceptions: DISABLE_ALL_ITEMS followed
        // by ENABLE on one item leaves just that button usable.
        ProcessScreen(screen, entry._Action);
        foreach (TutorialItem item in entry._Items)
        {
            // For a menu, _Button holds the position of the widget instead of its name.
            UIWidget? widget = entry._MenuInterface ? FindByIndex(screen, item._Button) : FindItem(screen, item._Button);
            if (widget != null)
            {
                ProcessItem(widget, item._Action);
            }
        }
    }

    /// <summary>Shows or hides all blinking elements. Hidden ones can still be clicked.</summary>
    public void SetUIVisibility(bool isVisible) => mBlinkUI.ForEach(element => SetElementVisible(element, isVisible));

    /// <summary>Starts or stops blinking. Elements are visible when it stops.</summary>
    internal void SwitchBlinking(bool on)
    {
        // Removing a handler that is not subscribed does nothing, so this is harmless on the first
        // call and prevents a double subscription when blinking is switched on twice.
        TutorialManager._BlinkEvent -= SetUIVisibility;
        if (!on)
        {
            // Blinking may stop while the elements are transparent, so they are made opaque again.
            SetUIVisibility(true);
        }
        else if (!pIsFinished)
        {
            TutorialManager._BlinkEvent += SetUIVisibility;
        }
    }

    /// <summary>Finds a screen by its ID. A missing screen is searched for again at each call, but logged only once.</summary>
    protected UI? FindScreen(string id)
    {
        if (mScreens.TryGetValue(id, out UI? screen) && screen != null)
        {
            return screen;
        }
        mScreens[id] = screen = Resolve(id, out string problem);
        // A problem can be reported even though a screen was found, namely when the named type is
        // missing and the first screen is taken. That is why null is tested separately below.
        if (problem.Length > 0 && mLoggedMissingNames.Add(id))
        {
            VlxDebug.LogWarning(problem);
            if (screen == null)
            {
                VlxDebug.Log("Couldn't find either a UiInterface or a ui. Skipping interface: " + id);
            }
        }
        return screen;
    }

    /// <summary>Finds a widget by its name, or by "parent/name".</summary>
    protected static UIWidget? FindItem(UIBase parent, string name)
    {
        // Splits at the first slash: "Panel/Row/Ok" looks for "Panel" and asks it for "Row/Ok".
        // Screen IDs are split at the last slash instead.
        int slash = name.IndexOf('/', StringComparison.Ordinal);
        if (slash < 0)
        {
            return parent.FindWidget(name);
        }
        UIWidget? panel = parent.FindWidget(name[..slash]);
        return panel == null ? null : panel.FindWidget(name[(slash + 1)..]);
    }

    private static UI? Resolve(string id, out string problem)
    {
        problem = "";
        // An empty ID means that no screen is wanted, so it gives null without a problem to log.
        if (id.Length == 0)
        {
            return null;
        }
        // "Root/Menu/ShopUI" gives the path "Root/Menu" and the type "ShopUI"; an ID without a
        // slash is all path.
        int slash = id.LastIndexOf('/');
        string path = slash < 0 ? id : id[..slash];
        SceneObject? owner = Finder.ByName(path);
        if (owner == null)
        {
            problem = "GameObject not found " + path;
            return null;
        }
        if (slash >= 0)
        {
            string type = id[(slash + 1)..];
            UI? typed = Array.Find(owner.GetAllBelow<UI>(), screen => IsOfType(screen, type));
            if (typed != null)
            {
                return typed;
            }
            problem = $"{path} has no {type}; its first screen is taken.";
        }
        UI? first = owner.GetBelow<UI>();
        if (first == null)
        {
            // Replaces the message about the missing type, since there is no first screen to take
            // either.
            problem = path + " has no screen.";
        }
        return first;
    }

    /// <summary>
    /// Accepts digits only: "3" gives the widget at index 3, while "-1", " 3" or a name gives null.
    /// </summary>
    private static UIWidget? FindByIndex(UI screen, string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int index) ? screen.GetWidgetAt(index) : null;

    private static bool IsOfType(UI screen, string type)
    {
        // Climbs through the base classes, so an ID may name a base class of the screen. The bare
        // type name is compared, without namespace and with case.
        Type? currentType = screen.GetType();
        while (currentType is not null && currentType.Name != type)
        {
            currentType = currentType.BaseType;
        }
        return currentType is not null;
    }

    private static void SetElementVisible(UIBase element, bool isVisible)
    {
        // An element in the blinking list may have been destroyed in the meantime.
        if (element != null)
        {
            // Changes the alpha of a group, which is added on first use, so blinking does not
            // touch the element's own pVisible.
            ElementGroup group = element.TryGet(out ElementGroup? existingGroup) ? existingGroup : element.Owner.Add<ElementGroup>();
            group.Alpha = isVisible ? 1f : 0f;
        }
    }

    private void ProcessScreen(UI screen, TutorialActions action)
    {
        switch (action)
        {
            case TutorialActions.ENABLE_ALL_ITEMS or TutorialActions.DISABLE_ALL_ITEMS:
                // Reaches the widgets in pChildWidgets; the screen's own state and visibility stay
                // as they are.
                screen.pChildWidgets.ForEach(widget =>
                    widget.pState = action == TutorialActions.ENABLE_ALL_ITEMS ? WidgetState.INTERACTIVE : WidgetState.DISABLED);
                break;
            case TutorialActions.SHOW_ALL_ITEMS or TutorialActions.HIDE_ALL_ITEMS:
                screen.pChildWidgets.ForEach(widget => widget.pVisible = action == TutorialActions.SHOW_ALL_ITEMS);
                break;
            default:
                ProcessElement(screen, action);
                break;
        }
    }

    private void ProcessItem(UIWidget widget, TutorialActions action)
    {
        if (action is not (TutorialActions.FLASH or TutorialActions.SHOW or TutorialActions.STOP_FLASH))
        {
            ProcessElement(widget, action);
            return;
        }
        // The animation is tested first, so a widget without one is not recorded and can still
        // start later. A recorded pair of widget and action is skipped, which keeps a flash from
        // restarting at each call.
        if (widget.pAnim2D == null || !mStartedActions.Add((widget, action)))
        {
            return;
        }
        if (action == TutorialActions.STOP_FLASH)
        {
            widget.pAnim2D.Stop();
        }
        else
        {
            // SHOW plays the normal animation and does not set pVisible; VISIBLE does that.
            widget.pAnim2D.Play(action == TutorialActions.FLASH ? FLASH_ANIMATION : NORMAL_ANIMATION);
        }
    }

    private void ProcessElement(UIBase element, TutorialActions action)
    {
        switch (action)
        {
            case TutorialActions.ENABLE:
                element.pState = WidgetState.INTERACTIVE;
                break;
            case TutorialActions.DISABLE:
                element.pState = WidgetState.DISABLED;
                break;
            case TutorialActions.VISIBLE or TutorialActions.INVISIBLE:
                element.pVisible = action == TutorialActions.VISIBLE;
                break;
            // The condition also records the pair, but it is evaluated only when the action
            // matches. A repeated BLINK_ON therefore adds no second entry to the list.
            case TutorialActions.BLINK_ON when mStartedActions.Add((element, action)):
                mBlinkUI.Add(element);
                break;
            case TutorialActions.BLINK_OFF when mStartedActions.Add((element, action)):
                mBlinkUI.Remove(element);
                // The element may be in its transparent phase, and once off the list it gets no
                // further blink event to restore it.
                SetElementVisible(element, true);
                // Makes a widget visible even if it was hidden before; a screen keeps the
                // visibility that it has.
                element.pVisible |= element is UIWidget;
                break;
            default:
                break;
        }
    }
}
