using System.Linq;
using Brindlemoor.Battles;
using Brindlemoor.Creatures;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>
/// Lists the possible allies: story characters, then friends, then suggested players, who have a similar level. The creatures of
/// other players are loaded when their rows scroll into view.
/// </summary>
public class UiPreBattleAlliesMenu : UIMenu
{
    /// <summary>Shown while the list is empty.</summary>
    public SceneObject? _Nobody;

    private const string ROW = "AllyWidget";

    public void SetMenu()
    {
        ShowNoAllies(true);
        if (pChildWidgets.Count > 0)
        {
            ClearChildren();
        }
        if (StateManager.FindParam<SelectedLevelInfo>() is not { _Level: { } level })
        {
            return;
        }
        if (GameManager.pGameMode == GameMode.SOLO_TITAN)
        {
            LoadFriends();
            return;
        }
        if (level._AllyType is AllyType.STORY or AllyType.BOTH)
        {
            AddStoryAllies(level._PlayableStoryCharacters);
        }
        if (level._AllyType is AllyType.USER or AllyType.BOTH && BuddyList.pIsReady && !LoadFriends())
        {
            LoadSuggestedFriends();
        }
    }

    /// <summary>Lists the friends. If their levels could not be loaded, each is shown with level 1.</summary>
    public void PopulateFriendsMenu(UserRankData[]? ranks, object? userData)
    {
        if (this == null)
        {
            return;
        }
        ShowNoAllies(pChildWidgets.Count == 0);
        foreach (Buddy friend in BuddyList.pList.Where(static buddy => buddy.pIsFriend))
        {
            UiPreBattleAllyDetails row = AddRow();
            row.pUserRankData = Array.Find(ranks ?? [], rank => rank.UserID.ToString().Equals(friend.UserID, StringComparison.OrdinalIgnoreCase));
            row.pBuddy = friend;
        }
        if (GameManager.pGameMode == GameMode.NORMAL)
        {
            LoadSuggestedFriends();
        }
    }

    /// <summary>Adds the suggested players. <see cref="BuddyManagerBrm.PreLoadSuggestedFriends"/> has loaded them before the screen opened.</summary>
    public void LoadSuggestedFriends()
    {
        foreach (SuggestFriendListResult player in BuddyManagerBrm.pInstance?.pSuggestFriendListResults ?? [])
        {
            if (!BuddyList.pList.Any(friend => player.userId.ToString().Equals(friend.UserID, StringComparison.OrdinalIgnoreCase)))
            {
                UiPreBattleAllyDetails row = AddRow();
                row.pUserRankData = new UserRankData { CurrentRank = UserRankData.GetUserRankByValue(player.totalPoints) };
                row.pSuggestFriend = player;
            }
        }
    }

    public override void LoadWidget(UIWidget widget)
    {
        base.LoadWidget(widget);
        if (widget is UiPreBattleAllyDetails row)
        {
            row.Load();
        }
    }

    /// <summary>Requests the friends' levels. Returns false if the player has no friends.</summary>
    private bool LoadFriends()
    {
        if (BuddyList.pList.Length == 0)
        {
            return false;
        }
        // Until the response arrives, it is unknown whether there are allies.
        ShowNoAllies(false);
        UserRankData.GetUserRankByUserID(Array.ConvertAll(BuddyList.pList, static friend => friend.UserID), PopulateFriendsMenu, null);
        return true;
    }

    private void AddStoryAllies(PlayableStoryCharacterData allies)
    {
        foreach (int index in allies._CharacterIds.Where(static index => index > 0))
        {
            if (CharacterData.GetDataForCharacterIndex(index, allies._Level, allies._StarLevel, allies._AbilityLevel) is { } ally)
            {
                UiPreBattleAllyDetails row = AddRow();
                row.pData = ally;
                row.SetDetails("", null);
                SelectIfNoneSelected(row);
            }
        }
    }

    private UiPreBattleAllyDetails AddRow()
    {
        ShowNoAllies(false);
        var row = (UiPreBattleAllyDetails)AddWidget(ROW)!;
        row.Clear();
        row.pOnCooldown = OnCooldown;
        row.pOnReady = SelectIfNoneSelected;
        return row;
    }

    private void ShowNoAllies(bool isShown)
    {
        if (_Nobody != null)
        {
            _Nobody.IsActive = isShown;
        }
    }

    /// <summary>Selects the first available ally for the player. In titan battles an ally costs tokens, so none is selected.</summary>
    private void SelectIfNoneSelected(UiPreBattleAllyDetails row)
    {
        if (pSelectedWidget == null && GameManager.pGameMode == GameMode.NORMAL)
        {
            pSelectedWidget = row._Toggle;
        }
    }

    /// <summary>Moves an ally on cooldown to the end of the list. The row is added again, so that the menu loads the row that takes its place.</summary>
    private void OnCooldown(UiPreBattleAllyDetails row)
    {
        AddWidget(row);
        row.Transform.SiblingIndex = row.Transform.Parent!.ChildCount - 1;
    }
}
