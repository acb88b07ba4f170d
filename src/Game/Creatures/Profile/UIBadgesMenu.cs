using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Menu of a player's badges. No badges exist yet, so it always shows that there are none.</summary>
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
