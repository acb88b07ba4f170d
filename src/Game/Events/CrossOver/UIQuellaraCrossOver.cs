/*
 * Shows the active missions as rows of a menu, the last one as the grand challenge, and turns
 * clicks on their buttons into events or a reward popup. SetupUI fills the menu through
 * PopulateMenu and scrolls to the current day. PopulateMenu keeps pCrossOverChallengeList in the
 * order of the missions, on which both that scrolling and AllQuestClaimed depend. OnFrame then
 * refreshes the rows whenever the server clock says an update is due. The intro popup opens by
 * itself until a key in the player's pair data records it, and later through the info button.
 */
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Screen with the challenges of the week.</summary>
public class UIQuellaraCrossOver : UI
{
    private const string INTRO_KEY = "CrossOverShown";

    public UICrossOverIntroDB _IntroPopUp;
    public UIButton _ButtonInfo;
    public UIMenu _Menu;
    public LocaleString _EventCrossOverTitleText = new("Crossover");
    public LocaleString _EventTitleText = new("Grand");
    public LocaleString _GrandEventTitleText = new("Grand");
    public LocaleString _EventCrossOverExpiredTitleText = new("Crossover Expired");
    public LocaleString _EventExpiredTitleText = new("Grand Expired");
    public LocaleString _UnlocksText = new("Unlocks in");

    /// <summary>Shown while the grand challenge is locked because others are not done.</summary>
    public LocaleString _GrandQuestText = new();

    /// <summary>
    /// State that ServerTime.IsUpdateDue keeps between frames to tell when the rows are due again.
    /// </summary>
    private long mLastSecond;

    /// <summary>Raised when the player wants to swap a challenge.</summary>
    public static event Action<DailyMissionTask>? OnSwapDailyTask;

    /// <summary>Raised when the player wants to complete an expired challenge for gems.</summary>
    public static event Action<DailyMissionTask>? OnPurchaseAutoCompleteQuest;

    /// <summary>
    /// The position of a row serves as its day, counted from 0, and the last row is the grand
    /// challenge.
    /// </summary>
    public List<UICrossOverChallenge> pCrossOverChallengeList { get; } = [];

    /// <summary>
    /// The manager must exist while the screen is in use; the operator only silences the compiler.
    /// </summary>
    private static CrossOverEventManager pManager => CrossOverEventManager.pInstance!;

    public void SetupUI()
    {
        SetExclusive();
        PopulateMenu();
        int last = pCrossOverChallengeList.Count - 1;
        // With 7 rows, day 9 is cut to index 6, the grand challenge. Without rows the index is
        // negative, and ElementAtOrDefault gives null instead of throwing.
        int today = Math.Min(pManager.GetCurrentDay(), last);
        // If today's challenge is done, the list scrolls to tomorrow's.
        bool isDone = today >= 0 && today < last && pCrossOverChallengeList[today].pCurrentStatus == QUEST_STATUS.CLAIMED;
        _Menu.BringIntoView(pCrossOverChallengeList.ElementAtOrDefault(isDone ? today + 1 : today));
        // Without pair data the comparison is null == false, which doesn't hold, so the intro
        // stays closed.
        if (GamePairData.pPairData?.KeyExists(INTRO_KEY) == false)
        {
            ShowIntroDB();
        }
    }

    public void ShowIntroDB()
    {
        // The key records that the popup was opened, not that the player has closed it.
        GamePairData.pPairData?.SetValueAndSave(INTRO_KEY, "true");
        _IntroPopUp.Owner.IsActive = true;
        _IntroPopUp.SetExclusive();
    }

    public void PopulateMenu()
    {
        // The menu and the list are emptied together; rows left in the list would shift the day
        // indexes.
        _Menu.ClearChildren();
        pCrossOverChallengeList.Clear();
        List<DailyMissionTask> missions = pManager.pActiveMissions?._ActiveMissions ?? [];
        for (int i = 0; i < missions.Count; i++)
        {
            if (_Menu.AddWidget("Quest_" + missions[i]._TaskCode) is UICrossOverChallenge row)
            {
                pCrossOverChallengeList.Add(row);
                // Of 5 missions, the one at index 4 gets the grand title and those at 0 to 3 the
                // title of the week.
                row.Setup(this, missions[i], i, i == missions.Count - 1 ? _GrandEventTitleText.GetLocalizedString() : GetEventTitleText());
            }
        }
    }

    public string GetEventTitleText() => (pManager.IsWumbleRewardWeek() ? _EventCrossOverTitleText : _EventTitleText).GetLocalizedString();

    public string GetEventExpiredTitleText() => (pManager.IsWumbleRewardWeek() ? _EventCrossOverExpiredTitleText : _EventExpiredTitleText).GetLocalizedString();

    /// <summary>Whether all challenges except the grand one are done.</summary>
    public bool AllQuestClaimed() =>
        pCrossOverChallengeList.SkipLast(1).All(static row => row.pCurrentStatus is QUEST_STATUS.COMPLETED or QUEST_STATUS.CLAIMED);

    protected override void OnFrame()
    {
        base.OnFrame();
        if (ServerTime.IsUpdateDue(ref mLastSecond))
        {
            pCrossOverChallengeList.ForEach(static row => row.UpdateQuest());
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            pManager.DestroyCrossOverUI();
        }
        else if (widget == _ButtonInfo)
        {
            ShowIntroDB();
        }
        else if (widget.pData is DailyMissionTask challenge)
        {
            // The names must match those of the widgets in the row exactly; a click on a widget
            // with another name does nothing here.
            switch (widget.Name)
            {
                case "SwapBtn":
                    OnSwapDailyTask?.Invoke(challenge);
                    break;
                case "ExpiredButton":
                    OnPurchaseAutoCompleteQuest?.Invoke(challenge);
                    break;
                case "CompletedWidget" or "ClaimExpiredButton":
                    UICrossOverRewards.ShowRewardDB(challenge, skipclaim: false);
                    pManager.DestroyCrossOverUI();
                    break;
            }
        }
    }
}

/// <summary>Popup that explains the challenges.</summary>
public class UICrossOverIntroDB : UI
{
    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            // Undoes ShowIntroDB, which made the popup active and exclusive.
            RemoveExclusive();
            Owner.IsActive = false;
        }
    }
}
