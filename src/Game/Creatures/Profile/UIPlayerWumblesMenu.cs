using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>A player's creatures, one on each page.</summary>
public class UIPlayerWumblesMenu : UIMenu
{
    /// <summary>Told which of the player's own creatures is seen.</summary>
    public event Action<UserItemData>? OnItemSelected;

    /// <summary>Told which creature is seen when the menu shows records.</summary>
    public event Action<WumbleData>? OnWumbleSelected;

    public void LoadMenu(UserItemData[] wumbles)
    {
        if (wumbles.Length > 0)
        {
            OnItemSelected?.Invoke(wumbles[0]);
        }
    }

    /// <summary>Shows records, which may be another player's.</summary>
    public void LoadMenu(PlayerWumbles playerWumbles)
    {
        if (playerWumbles._Wumbles.Count > 0)
        {
            OnWumbleSelected?.Invoke(playerWumbles._Wumbles[0]);
        }
    }
}
