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
public sealed record Subject(
    string Name,
    LevelKinds Levels = LevelKinds.NONE,
    Action? Start = null,
    Func<bool>? IsReady = null,
    Action? Forget = null,
    int ForgetOrder = 0,
    Action? End = null,
    Func<bool>? HasFailed = null);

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
