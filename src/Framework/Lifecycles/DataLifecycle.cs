namespace Veltrix.Accounts;

/// <summary>A part of the game's data and its life cycle: scenes load it and wait for it, and it is cleared when the player logs out.</summary>
/// <param name="Name">Name of its task on the load screen.</param>
/// <param name="Levels">Kinds of scenes that need it.</param>
/// <param name="Start">
/// Starts to load it; further calls have no effect. A scene starts all its data at once, so the other data may not be
/// loaded yet.
/// </param>
/// <param name="IsReady">Whether it is loaded. Scenes do not open before.</param>
/// <param name="Forget">Clears the data of a player who logs out.</param>
/// <param name="ForgetOrder">
/// Order in which data is cleared, lowest first. Only those with 0 can still use <c>UserInfo.pInstance</c>, for example to store
/// something for this player.
/// </param>
/// <param name="End">Removes objects that outlive their scene, before the game is restarted.</param>
/// <param name="HasFailed">Whether loading has failed. The player is then asked whether to retry, which calls Start again.</param>
/// <param name="Resume">
/// Continues unfinished server requests: at the start of each scene that needs the data, and every few seconds after that. The
/// argument is true at the start of a scene, when no screen waits for earlier requests any more.
/// </param>
/// <param name="Calls">Its requests that are kept in the outbox until the server has responded.</param>
public sealed record DataLifecycle(
    string Name,
    LevelKinds Levels = LevelKinds.NONE,
    Action? Start = null,
    Func<bool>? IsReady = null,
    Action? Forget = null,
    int ForgetOrder = 0,
    Action? End = null,
    Func<bool>? HasFailed = null,
    Action<bool>? Resume = null,
    OutboxKind? Calls = null);

/// <summary>Kinds of scenes, by their level controllers.</summary>
[Flags]
public enum LevelKinds
{
    NONE = 0,

    /// <summary>A scene in which the player's avatar walks about.</summary>
    FIGURE = 1,

    /// <summary>A scene in which the game itself is played, such as the hub or a battle.</summary>
    GAME = 2,

    ALL = FIGURE | GAME,
}
