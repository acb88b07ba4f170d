/*
 * Hosts the tabs of the titan event and shows the time left. Each change of tab goes through
 * SetContent, whether it comes from a click, the first display, a failed load or the ladder's
 * GoBack. SetContent hides the old container, shows the new one and lets Fill load its content if
 * needed. On start, an active event whose story hasn't been seen plays the story first, and the
 * first tab waits for its OnExit.
 */
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Screen of the titan event, with tabs for the titan, the party, the ladder of rewards and the leaderboard.</summary>
public class UISoloTitanEventSummary : UI
{
    public enum SummaryTab
    {
        NONE,
        MAIN,
        INVENTORY,
        LADDER,
        LEADER_BOARDS,
    }

    public UIWidget _TimeRemaining;
    public UIWidget _BtnInfo;
    public List<EventTabData> _EventTabList = [];

    /// <summary>
    /// NONE until the first tab is shown, which ShowFirstTab relies on.
    /// </summary>
    private SummaryTab mCurrentTab;
    /// <summary>
    /// Load of the tab opened last; it is cancelled on a change of tab and when the screen is
    /// destroyed.
    /// </summary>
    private ScreenRequest? mRequest;

    private static BossBattleManager pEvents => BossBattleManager.pInstance!;

    public void SetContent(SummaryTab tab)
    {
        if (tab == mCurrentTab)
        {
            return;
        }
        if (Find(mCurrentTab) is { } previousTab)
        {
            previousTab._DataContainer.Owner.IsActive = false;
            // An unfinished party is discarded when the player leaves the tab.
            CharacterInventoryManager.pInstance!.ResetUncompleteParty();
        }
        // Set before Fill, because a failed load calls SetContent(MAIN), which compares with this
        // value. If MAIN itself fails to load, that call returns at once instead of trying
        // forever.
        mCurrentTab = tab;
        if (Find(tab) is { } newTab)
        {
            newTab._DataContainer.Owner.IsActive = true;
            newTab._TabWidget.pChecked = true;
            Fill(newTab);
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (pEvents.IsBossBattleEventActive() && !pEvents.IsBossBattleEventStoryNotified())
        {
            // OnExit is also raised when the story can't be opened, so the first tab appears
            // either way.
            UISoloTitanEventStory.OnExit += OnStoryRead;
            UISoloTitanEventStory.ShowSoloTitanEventStory();
        }
        else
        {
            ShowFirstTab();
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        _TimeRemaining.pVisible = pEvents.CanFightTitan();
        if (_TimeRemaining.pVisible)
        {
            _TimeRemaining.pText = pEvents.GetBossBattleTimeLeft() ?? "";
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The event is static and would keep calling a destroyed screen. Removing a handler that
        // isn't subscribed does nothing.
        UISoloTitanEventStory.OnExit -= OnStoryRead;
        mRequest?.Cancel();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            StateManager.pInstance!.SetState(HubState.MAIN);
        }
        else if (widget == _BtnInfo)
        {
            GameUtilities.ShowMessage(pEvents.pEventDescription);
        }
        else if (_EventTabList.Find(entry => entry._TabWidget == widget) is { } tab)
        {
            SetContent(tab._Tab);
        }
    }

    private EventTabData? Find(SummaryTab tab) => _EventTabList.Find(entry => entry._Tab == tab);

    private void OnStoryRead()
    {
        UISoloTitanEventStory.OnExit -= OnStoryRead;
        ShowFirstTab();
    }

    private void ShowFirstTab()
    {
        if (mCurrentTab == SummaryTab.NONE)
        {
            SetContent(SummaryTab.MAIN);
        }
    }

    /// <summary>Loads the content of a tab from its own bundle, if it has one, when the tab is first opened.</summary>
    private void Fill(EventTabData tab)
    {
        // Content of a tab the player has left is no longer wanted. Its container stays empty, so
        // opening that tab again starts a new load.
        mRequest?.Cancel();
        mRequest = null;
        if (tab._ContentPath.Length == 0 || tab._DataContainer.pChildUIs.Count > 0)
        {
            return;
        }
        mRequest = ScreenRequest.For<UI>(
            tab._ContentPath,
            content =>
            {
                tab._DataContainer.AddUI(content);
                if (tab._Tab == SummaryTab.INVENTORY)
                {
                    CharacterInventoryManager.pInstance!.SetupUI(content);
                }
            },
            onGivenUp: () => SetContent(SummaryTab.MAIN));
        // Sent only after it is stored: if it gave up at once, SetContent would run inside Send
        // and could store the request for MAIN, which a later assignment would overwrite.
        mRequest.Send();
    }
}

/// <summary>A tab of the event's screen.</summary>
public class EventTabData
{
    public UISoloTitanEventSummary.SummaryTab _Tab;
    public UIToggleButton _TabWidget;
    public UI _DataContainer;

    /// <summary>Bundle path of the tab's content; empty if the container already has it.</summary>
    public string _ContentPath = "";
}
