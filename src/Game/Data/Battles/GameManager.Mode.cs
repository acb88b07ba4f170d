namespace Brindlemoor.Battles;

public enum GameMode
{
    NORMAL,
    SOLO_TITAN,
}

public partial class GameManager
{
    /// <summary>The kind of the present or next battle.</summary>
    public static GameMode pGameMode { get; set; }
}
