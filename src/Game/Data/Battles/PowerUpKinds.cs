namespace Brindlemoor.Battles;

/// <summary>Heals one fighter or all.</summary>
public partial class HealCharacter : TargetedPowerUp
{
    /// <summary>Percent of the total health.</summary>
    public float _HealPercentage;
}

/// <summary>Brings a fallen fighter back.</summary>
public partial class ReviveCharacter : TargetedPowerUp
{
    /// <summary>The share of the total health it returns with.</summary>
    public float _Health = 0.5f;
}

/// <summary>Swaps chosen tiles of the tray.</summary>
public partial class SwapTiles : PowerUp;

/// <summary>Swaps the whole tray.</summary>
public partial class SwapAllTiles : PowerUp;

/// <summary>Clears the played tiles off the board.</summary>
public partial class ClearBoard : PowerUp;
