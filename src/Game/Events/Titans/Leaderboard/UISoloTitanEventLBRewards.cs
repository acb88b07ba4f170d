using System.Linq;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Shows the rewards for each of the top ranks.</summary>
public class UISoloTitanEventLBRewards : UI
{
    public UIMenu _Menu;
    public Sprite _CoinsIcon;
    public Sprite _GemsIcon;

    public void SetupUI()
    {
        pVisible = true;
        SetExclusive();
        if (RedeemableAchievements.pIsReady)
        {
            SetupRewards();
        }
    }

    /// <summary>Creates a row for each rank whose rewards are known from the server.</summary>
    public void SetupRewards()
    {
        _Menu.ClearChildren();
        foreach ((int place, int group) in BossBattleManager.pInstance!._LBTaskGroupIDs.Index())
        {
            if (RedeemableAchievements.FindAchievementTask(group) is not null && FindRewards(group) is { } rewards)
            {
                ((UISoloTitanLBWidget)_Menu.AddWidget($"reward{place}")!).SetupRewards(rewards, place + 1, _CoinsIcon, _GemsIcon);
            }
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget.Name == "BtnClose")
        {
            RemoveExclusive();
            pVisible = false;
        }
    }

    /// <summary>Returns the reward that the rank gives next; if there is none, the player's unclaimed one.</summary>
    private static AchievementTaskReward[]? FindRewards(int group) =>
        RedeemableAchievements.FindAchievementInfo(group)?.pRewards ?? RedeemableAchievements.FindClaimableReward(group)?._AchievementRewards;
}
