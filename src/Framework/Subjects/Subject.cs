namespace Veltrix.Accounts;

/// <summary>Something that scenes start and wait for, or that belongs to the player who is signed in.</summary>
/// <param name="Name">Names its task on the load screen.</param>
/// <param name="Levels">The kinds of scenes that need it.</param>
/// <param name="Start">Begins to load it; a repeated start changes nothing.</param>
/// <param name="IsReady">Scenes open when this holds.</param>
/// <param name="Forget">Forgets the player who signs out.</param>
/// <param name="ForgetOrder">The lowest is forgotten first.</param>
/// <param name="End">Removes what outlives its scene, before the game begins anew.</param>
/// <param name="HasFailed">It could not be loaded. The waiting player is asked, and another try calls its start again.</param>
/// <param name="Resume">
/// Goes on with what the services have still to hear or to answer: in each scene that needs the subject, and there every few
/// seconds. It hears whether the scene is new, so that no screen waits any more for anything begun before.
/// </param>
/// <param name="Calls">Its calls that must count and stand alone.</param>
public sealed record Subject(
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

/// <summary>What kinds of scenes there are, by their level controllers.</summary>
[Flags]
public enum LevelKinds
{
    NONE = 0,

    /// <summary>The player's figure walks about in it.</summary>
    FIGURE = 1,

    /// <summary>A place of the game.</summary>
    GAME = 2,

    ALL = FIGURE | GAME,
}
