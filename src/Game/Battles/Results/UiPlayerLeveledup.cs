using System.Globalization;
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>Announces a new player level and how much larger the party may be.</summary>
public class UiPlayerLeveledup : UI
{
    public UIWidget _LevelUpLevel;
    public UIWidget _PlayerPartySize;
    public UIWidget? _PlayerFriendsListSize;

    /// <summary>Shows a new level, with the benefits of all levels after <paramref name="previousLevel"/>; null means the new level only.</summary>
    public void SetLevel(int level, int? previousLevel = null)
    {
        pVisible = true;
        _LevelUpLevel.pText = level.ToString(CultureInfo.InvariantCulture);
        int partySizeIncrease = DataManager.pInstance._PlayerRewards
            .Where(reward => reward._Level > (previousLevel ?? level - 1) && reward._Level <= level)
            .Sum(static reward => reward._PartySizeIncrease);
        _PlayerPartySize.pVisible = partySizeIncrease > 0;
        _PlayerPartySize.pText = "+" + partySizeIncrease.ToString(CultureInfo.InvariantCulture);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget.Name == "CloseBtn")
        {
            pVisible = false;
        }
    }
}
