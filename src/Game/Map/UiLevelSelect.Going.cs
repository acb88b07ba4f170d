using Brindlemoor.Creatures;

namespace Brindlemoor.Screens;

// The ways out of the list: into the level, past it, or to a place where there is room for what will be won.
public partial class UiLevelSelect
{
    /// <summary>The selection, kept while the player is offered room for more characters.</summary>
    private LevelData? mPrevLevelData;

    /// <summary>Who has more characters than places has to make or buy room first.</summary>
    private void WithRoomForCharacters(Action go)
    {
        CharacterInventoryManager? characters = CharacterInventoryManager.pInstance;
        if (characters == null || !characters.ForceUseInventoryItems())
        {
            go();
            return;
        }
        mPrevLevelData = mSelectedLevelData;
        characters.ShowSlotItemsBuyPopup(OnPurchaseDone, OnShowInventoryClicked);
    }

    /// <summary>Strangers may help in some levels, so they are looked for before the party is formed.</summary>
    private void Confirm(LevelData level)
    {
        if (level._AllyType != AllyType.STORY && BuddyManagerBrm.pInstance is { } friends)
        {
            friends.PreLoadSuggestedFriends(() =>
            {
                if (this != null)
                {
                    OnLevelConfirmedEvent?.Invoke(level);
                }
            });
        }
        else
        {
            OnLevelConfirmedEvent?.Invoke(level);
        }
    }

    private void OnPurchaseDone(bool success, List<CommonInventoryResponseItem>? bought)
    {
        if (success)
        {
            mSelectedLevelData = mPrevLevelData;
        }
        else
        {
            VlxDebug.LogError("Purchase failed!!");
        }
    }

    private void OnShowInventoryClicked()
    {
        ClearSelection();
        StateManager.pInstance!.SetState(HubState.INVENTORY);
    }
}
