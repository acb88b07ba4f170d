/*
 * Fills a row either from a score, whose points are turned into a kill count, or from a rank's
 * rewards, which TitanRewardSlots lays out.
 */
using Brindlemoor.Battles;
using Veltrix.Achievement;
using Veltrix.Ui;
using ScoreRow = Veltrix.HighScore.GameData;

namespace Brindlemoor.Events;

/// <summary>Row for a player in the leaderboard, or for the rewards of a rank.</summary>
public class UISoloTitanLBWidget : UIWidget
{
    public UIWidget? _NameWidget;
    public UIWidget? _KillCount;
    public UIWidget _RankWidget;
    public List<UIWidget> _RewardsWidgets = [];

    private static BossBattleManager pEvents => BossBattleManager.pInstance!;

    public void SetUpWidget(ScoreRow inGameData, bool inUserCurrentBoss)
    {
        _NameWidget!.pText = inGameData.UserName ?? "";
        _RankWidget.pText = inGameData.RankID is { } rank ? $"{rank}" : "-";
        if (_Background != null)
        {
            // The player's own color takes precedence over that of the rank; a missing rank is
            // looked up as 0.
            pColor = UISoloTitleEventLeaderboard.IsOwn(inGameData) ? pEvents._MyRankColor : pEvents.GetRankColor(inGameData.RankID ?? 0);
        }
        // Kills depend on the titan's health, so the flag must match the event of the scores.
        // Without a titan or its health, the count is 0.
        WaveCharacterInfo? titan = inUserCurrentBoss
            ? pEvents.GetCurrentBoss()
            : BossBattleManager.GetBoss(UISoloTitleEventLeaderboard.GetLastBoss()?._LevelData);
        SetText(_KillCount, $"{(titan is null ? 0 : TitanHealth.Of(titan)?.CountKills(inGameData.Value) ?? 0)}");
    }

    public void SetupRewards(AchievementTaskReward[] inRewards, int inRank, Sprite inCoins, Sprite inGems)
    {
        _RankWidget.pText = $"{inRank}";
        TitanRewardSlots.Fill(_RewardsWidgets, inRewards, inCoins, inGems);
    }
}
