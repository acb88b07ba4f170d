namespace Brindlemoor.Battles;

// The settings of each power-up. What it does is in Battles/PowerUps.

/// <summary>Heals one fighter or the whole team.</summary>
public partial class HealCharacter : TargetedPowerUp
{
    /// <summary>Percent of the total health.</summary>
    public float _HealPercentage;
}

/// <summary>Revives a defeated fighter.</summary>
public partial class ReviveCharacter : TargetedPowerUp
{
    /// <summary>Share of the total health with which the fighter returns.</summary>
    public float _Health = 0.5f;
}

/// <summary>Swaps chosen tiles of the tray.</summary>
public partial class SwapTiles : PowerUp;

/// <summary>Swaps the whole tray.</summary>
public partial class SwapAllTiles : PowerUp;

/// <summary>Removes the played tiles from the board.</summary>
public partial class ClearBoard : PowerUp;
