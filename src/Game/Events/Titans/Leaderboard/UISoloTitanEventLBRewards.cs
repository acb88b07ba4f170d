using System.Linq;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Tells what each of the first ranks brings.</summary>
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

    /// <summary>A row for each rank of which the services know.</summary>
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

    /// <summary>What the rank brings next, or what waits for the player already.</summary>
    private static AchievementTaskReward[]? FindRewards(int group) =>
        RedeemableAchievements.FindAchievementInfo(group)?.pRewards ?? RedeemableAchievements.FindWaitingReward(group)?._AchievementRewards;
}
