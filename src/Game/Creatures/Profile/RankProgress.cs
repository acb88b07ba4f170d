using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Shows a player's level and the progress to the next one.</summary>
public static class RankProgress
{
    private const string RANK_NAME = "RankName";

    /// <summary>Shows the progress in a bar and returns the level.</summary>
    /// <param name="highest">Text in the bar if there is no next level.</param>
    public static int Show(int points, UIProgressBar? bar, LocaleString highest)
    {
        UserRank rank = UserRankData.GetUserRankByValue(points);
        int gained = points - rank.Value;
        int needed = UserRankData.GetNextRank(rank.RankID).Value - rank.Value;
        if (bar != null)
        {
            bar.pProgress = needed > 0 ? (float)gained / needed : 1f;
            bar.pText = needed > 0 ? $"{GameUtilities.FormatNumber(gained)}/{GameUtilities.FormatNumber(needed)}" : highest.GetLocalizedString();
        }
        else
        {
            VlxDebug.LogError("_XpProgressBar is NULL");
        }
        return rank.RankID;
    }

    /// <summary>Shows a player's level and the name of its rank.</summary>
    public static void ShowLevel(UIWidget widget, int level)
    {
        widget.pText = level.ToString(CultureInfo.InvariantCulture);
        UIBase.SetText(widget.FindWidget(RANK_NAME), UserRankData.GetUserRank(level).Name ?? "");
    }
}
