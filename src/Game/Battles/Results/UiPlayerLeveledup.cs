using System.Globalization;
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>Tells of a new player level and what it brings.</summary>
public class UiPlayerLeveledup : UI
{
    public UIWidget _LevelUpLevel;
    public UIWidget _PlayerPartySize;
    public UIWidget? _PlayerFriendsListSize;

    /// <summary>Tells of one new level, or of all that were reached since an earlier one.</summary>
    public void SetLevel(int level, int? before = null)
    {
        pVisible = true;
        _LevelUpLevel.pText = level.ToString(CultureInfo.InvariantCulture);
        int more = DataManager.pInstance._PlayerRewards.Where(reward => reward._Level > (before ?? level - 1) && reward._Level <= level).Sum(static reward => reward._PartySizeIncrease);
        _PlayerPartySize.pVisible = more > 0;
        _PlayerPartySize.pText = "+" + more.ToString(CultureInfo.InvariantCulture);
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
