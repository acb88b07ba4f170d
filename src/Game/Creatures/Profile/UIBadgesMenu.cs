using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>A player's badges. There are none yet.</summary>
public class UIBadgesMenu : UIMenu
{
    public UIWidget _NoBadges;

    public void LoadItems() => _NoBadges.pVisible = true;
}

public class UIBadge : UIWidget
{
    public void SetDetails()
    {
    }
}
