using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>The event's screen: the titan, the party against it, the ladder of rewards and the list of scores.</summary>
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

    private SummaryTab mCurrentTab;
    private ScreenRequest? mRequest;

    private static BossBattleManager pEvents => BossBattleManager.pInstance!;

    public void SetContent(SummaryTab tab)
    {
        if (tab == mCurrentTab)
        {
            return;
        }
        if (Find(mCurrentTab) is { } left)
        {
            left._DataContainer.Owner.IsActive = false;
            // A party that is being put together is forgotten on the way.
            CharacterInventoryManager.pInstance!.ResetUncompleteParty();
        }
        mCurrentTab = tab;
        if (Find(tab) is { } shown)
        {
            shown._DataContainer.Owner.IsActive = true;
            shown._TabWidget.pChecked = true;
            Fill(shown);
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (pEvents.IsBossBattleEventActive() && !pEvents.IsBossBattleEventStoryNotified())
        {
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
        _TimeRemaining.pVisible = pEvents.IsHuntOpen();
        if (_TimeRemaining.pVisible)
        {
            _TimeRemaining.pText = pEvents.GetBossBattleTimeLeft() ?? "";
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        UISoloTitanEventStory.OnExit -= OnStoryRead;
        mRequest?.Drop();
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

    /// <summary>What has a bundle of its own comes when its tab is first opened.</summary>
    private void Fill(EventTabData tab)
    {
        mRequest?.Drop();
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
        mRequest.Send();
    }
}

/// <summary>A tab of the event's screen.</summary>
public class EventTabData
{
    public UISoloTitanEventSummary.SummaryTab _Tab;
    public UIToggleButton _TabWidget;
    public UI _DataContainer;

    /// <summary>The bundle path of what the container gets; empty when it has it already.</summary>
    public string _ContentPath = "";
}
