using Brindlemoor.Battles;
using Brindlemoor.Creatures;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// Ways to leave the screen. Each of them records the victory first.
public partial class UiResultScreenWin
{
    // What follows the offer of a friend request: the next level, or the way back to the hub.
    private const string NEXT = "Next";
    private const string MAIN = "Main";

    private static StateManager pHub => StateManager.pInstance!;

    /// <summary>Whether the player creates a first character next, and the hub has a screen for that.</summary>
    private static bool pIsCreationNext => CustomizationManager.pIsFirstCreationNext && pHub.HasState(HubState.CREATION);

    /// <summary>Called when the player has decided whether to send a friend request to the ally's owner.</summary>
    public void OnBuddyInvitePopupClosed(string state)
    {
        if (state == NEXT)
        {
            GoToNextLevel();
        }
        else if (state == MAIN && GameManager.pGameMode == GameMode.SOLO_TITAN)
        {
            GoToLadder();
        }
        else if (state == MAIN)
        {
            pHub.SetState(pResultScreen.ForceLoadHub() ? HubState.MAIN : HubState.LEVEL_SELECTION);
        }
    }

    public void CloseResults()
    {
        if (pIsCreationNext)
        {
            pHub.SetState(HubState.CREATION, true, HubState.MAIN);
        }
        else if (OfferFriendRequest(MAIN))
        {
            // OnBuddyInvitePopupClosed continues from here.
        }
        else if (GameManager.pGameMode == GameMode.SOLO_TITAN)
        {
            GoToLadder();
        }
        else
        {
            bool leadsToHub = pHub.pPrevState != HubState.WORLD_MAP && pResultScreen.ForceLoadHub();
            DestroyResultScreen();
            pHub.SetState(leadsToHub ? HubState.MAIN : HubState.LEVEL_SELECTION);
        }
    }

    public void DestroyResultScreen()
    {
        UiResultScreen.IsSkipTicketUsed = false;
        pResultScreen.Dismiss();
    }

    private static void GoToLadder() => pHub.SetState(HubState.SOLO_TITAN, UISoloTitanEventSummary.SummaryTab.LADDER, true);

    /// <summary>Records the victory, and then opens what the clicked button stands for.</summary>
    private IEnumerator UpdatePlayerProgress(UIWidget triggerButton)
    {
        if (mIsLeaving)
        {
            yield break;
        }
        mIsLeaving = true;
        UICursorManager.ShowExclusiveLoadingGear(true);
        pResultScreen.pReport!.RecordVictory(OnPlayerProgressUpdated);
        while (!mPlayerProgressUpdated)
        {
            yield return null;
        }
        if (triggerButton == _OkBtn)
        {
            CloseResults();
            yield break;
        }
        DestroyResultScreen();
        if (triggerButton == _ReplayButton)
        {
            pHub.SetState(HubState.PRE_BATTLE, mSelectedLevelInfo);
        }
        else if (!OfferFriendRequest(NEXT))
        {
            GoToNextLevel();
        }
    }

    private void OnPlayerProgressUpdated()
    {
        UICursorManager.ShowExclusiveLoadingGear(false);
        mPlayerProgressUpdated = true;
    }

    private void GoToNextLevel()
    {
        LevelData[] levels = mSelectedLevelInfo._Difficulty!._Levels;
        mSelectedLevelInfo._Level = levels[Math.Min(mSelectedLevelInfo.pLevelIndex + 1, levels.Length - 1)];
        pHub.SetState(HubState.PRE_BATTLE, mSelectedLevelInfo);
    }

    /// <summary>
    /// Offers to send a friend request to the suggested player who owns the ally. Returns false if there is no such player, or if the
    /// friends list contains that player already.
    /// </summary>
    private bool OfferFriendRequest(string nextState)
    {
        if (BattleManager.pInstance == null || BattleManager.pInstance.pBattleConfig.mSuggestFriend is not { } owner
            || BuddyList.pInstance is not { } friends || friends.GetBuddy(owner.userId.ToString()) is not null)
        {
            return false;
        }
        MatchSystemService.InitiateMatchRequest(
            UserInfo.pInstance?.UserID ?? "", pData._SuggestedFriendAllyCharacterCoolDownInMinuets, [owner.userId.ToString()]);
        UiBuddyInvitePopup.Show(owner, OnBuddyInvitePopupClosed, nextState);
        return true;
    }
}
