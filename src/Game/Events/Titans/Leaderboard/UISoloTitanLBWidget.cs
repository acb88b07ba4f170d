using Brindlemoor.Battles;
using Veltrix.Achievement;
using Veltrix.Ui;
using ScoreRow = Veltrix.HighScore.GameData;

namespace Brindlemoor.Events;

/// <summary>A row in the list of the best, or one that tells what a rank brings.</summary>
public class UISoloTitanLBWidget : UIWidget
{
    public UIWidget? _NameWidget;
    public UIWidget? _KillCount;
    public UIWidget _RankWidget;
    public List<UIWidget> _RewardsWidgets = [];

    private static BossBattleManager pEvents => BossBattleManager.pInstance!;

    /// <summary>How many titans somebody has defeated who did so much damage; each has more health than the one before.</summary>
    public static int CountKills(long score, int firstHealth, int growth)
    {
        int kills = 0;
        for (long health = firstHealth; health > 0 && score >= health; health += growth)
        {
            score -= health;
            kills++;
        }
        return kills;
    }

    public void SetUpWidget(ScoreRow inGameData, bool inUserCurrentBoss)
    {
        _NameWidget!.pText = inGameData.UserName ?? "";
        _RankWidget.pText = inGameData.RankID is { } rank ? $"{rank}" : "-";
        if (_Background != null)
        {
            pColor = UISoloTitleEventLeaderboard.IsOwn(inGameData) ? pEvents._MyRankColor : pEvents.GetRankColor(inGameData.RankID ?? 0);
        }
        SetText(_KillCount, $"{CountKills(inGameData.Value, inUserCurrentBoss ? pEvents.GetCurrentBoss() : BossBattleManager.GetBoss(UISoloTitleEventLeaderboard.GetLastBoss()?._LevelData))}");
    }

    public void SetupRewards(AchievementTaskReward[] inRewards, int inRank, Sprite inCoins, Sprite inGems)
    {
        _RankWidget.pText = $"{inRank}";
        TitanRewardSlots.Fill(_RewardsWidgets, inRewards, inCoins, inGems);
    }

    private static int CountKills(int score, WaveCharacterInfo? boss)
    {
        if (boss is null || CharacterData.GetDataForCharacterIndex(boss._Id, boss._Level, StarLevel.STAR_1, abilityLevel: 1) is not { } first)
        {
            return 0;
        }
        return CountKills(score, (int)first.pStats._Health.pTotalValue, (int)DataManager.pInstance!.GetStatLevelUpBonus(StatType.HEALTH, first.pIndex));
    }
}
