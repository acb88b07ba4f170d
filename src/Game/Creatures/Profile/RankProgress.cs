using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>How far the player is on the way to the next level.</summary>
public static class RankProgress
{
    private const string RANK_NAME = "RankName";

    /// <summary>Shows it by a bar, and tells the level.</summary>
    /// <param name="highest">Stands in the bar when there is no next level.</param>
    public static int Show(int points, UIProgressBar? bar, LocaleString highest)
    {
        UserRank rank = UserRankData.GetUserRankByValue(points);
        int gained = points - rank.Value;
        int span = UserRankData.GetNextRank(rank.RankID).Value - rank.Value;
        if (bar != null)
        {
            bar.pProgress = span > 0 ? (float)gained / span : 1f;
            bar.pText = span > 0 ? string.Create(CultureInfo.InvariantCulture, $"{gained}/{span}") : highest.GetLocalizedString();
        }
        else
        {
            VlxDebug.LogError("_XpProgressBar is NULL");
        }
        return rank.RankID;
    }

    /// <summary>Shows a player's level, and beside it how whoever has come so far is called.</summary>
    public static void ShowLevel(UIWidget widget, int level)
    {
        widget.pText = level.ToString(CultureInfo.InvariantCulture);
        UIBase.SetText(widget.FindWidget(RANK_NAME), UserRankData.GetUserRank(level).Name ?? "");
    }
}
