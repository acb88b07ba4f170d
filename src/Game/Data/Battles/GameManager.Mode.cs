namespace Brindlemoor.Battles;

public enum GameMode
{
    NORMAL,
    SOLO_TITAN,
}

public partial class GameManager
{
    /// <summary>Mode of the current or next battle.</summary>
    public static GameMode pGameMode { get; set; }
}
