namespace Veltrix.Util;

public static partial class GameUtilities
{
    /// <summary>The game's table of all that it holds; set by the game when it starts.</summary>
    public static IReadOnlyList<Subject> pSubjects { get; set; } = [];
}
