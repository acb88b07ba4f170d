namespace Brindlemoor.Battles;

public enum GameMode
{
    NORMAL,
    SOLO_TITAN,
}

/// <summary>Runs a battle.</summary>
public static class GameManager
{
    /// <summary>The kind of the present or next battle.</summary>
    public static GameMode pGameMode { get; set; }
}

/// <summary>Tells when battles end and go on.</summary>
public static class BattleManager
{
    public static event Action<bool>? BattleEnded;

    public static event Action? BattleRevived;

    public static void EndBattle(bool won) => BattleEnded?.Invoke(won);

    public static void Revive() => BattleRevived?.Invoke();
}

/// <summary>The board of letters.</summary>
public static class ScrabbleManager
{
    public static bool pIsAutoplaying { get; private set; }

    public static void SetAutoplay(bool autoplay) => pIsAutoplaying = autoplay;
}
