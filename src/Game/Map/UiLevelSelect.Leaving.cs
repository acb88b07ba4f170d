using Brindlemoor.Creatures;

namespace Brindlemoor.Screens;

// Leaving the list: entering a level, skipping it, or making room for new characters.
public partial class UiLevelSelect
{
    /// <summary>The selected level, restored after the player has bought room for more characters.</summary>
    private LevelData? mPrevLevelData;

    /// <summary>Runs the action, unless the player has more characters than slots and must first make or buy room.</summary>
    private void RunIfEnoughSlots(Action action)
    {
        CharacterInventoryManager? characters = CharacterInventoryManager.pInstance;
        if (characters == null || !characters.ForceUseInventoryItems())
        {
            action();
            return;
        }
        mPrevLevelData = mSelectedLevelData;
        characters.ShowSlotItemsBuyPopup(OnPurchaseDone, OnShowInventoryClicked);
    }

    /// <summary>Confirms a level. If other players may help in it, suggested ones are loaded first.</summary>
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
