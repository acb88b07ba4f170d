using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Shows the player's progress on the ladder.</summary>
public class UISoloTitanRewardContainer : UIWidget
{
    public UIWidget NextTierKills;
    public UIWidget TotalKills;
    public UIProgressBar _ProgressBar;
    public LocaleString _VictoryText = new("Victory");
    public LocaleString _VictoriesText = new("Victories");

    /// <summary>Follows the number; {0} is the word for victory or victories.</summary>
    public LocaleString _NextTierKillsText = new("[Review] wins needed for next reward tier");

    /// <param name="missing">Kills until the next tier, which takes <paramref name="required"/> in all.</param>
    public void Show(int kills, int total, int missing, int required)
    {
        TotalKills.pText = $"{Math.Clamp(kills, 0, total)}/{total}";
        NextTierKills.pVisible = kills < total;
        NextTierKills.pText = missing
            + _NextTierKillsText.GetLocalizedString().Replace("{0}", (missing < 2 ? _VictoryText : _VictoriesText).GetLocalizedString());
        _ProgressBar.ShowCount(Math.Clamp(required - missing, 0, required), required);
    }
}
