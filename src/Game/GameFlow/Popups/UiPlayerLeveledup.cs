/*
 * Announces a level that the caller passes to SetLevel, which shows the screen and fills it from
 * the player reward table; the close button only hides it, so it can be shown again.
 */
using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>Tells of a new player level and what it brings.</summary>
public class UiPlayerLeveledup : UI
{
    public UIWidget _LevelUpLevel;
    public UIWidget _PlayerPartySize;
    public UIWidget? _PlayerFriendsListSize;

    public void SetLevel(int level)
    {
        pVisible = true;
        _LevelUpLevel.pText = level.ToString(CultureInfo.InvariantCulture);
        // A level without a reward entry counts as 0, which hides the party size widget; an
        // increase of 2 shows "+2".
        int more = DataManager.pInstance!._PlayerRewards.Find(reward => reward._Level == level)?._PartySizeIncrease ?? 0;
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
