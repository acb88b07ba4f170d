namespace Veltrix.Util;

public static partial class GameUtilities
{
    /// <summary>All subjects of the game; set by the game when it starts.</summary>
    public static IReadOnlyList<Subject> pSubjects { get; set; } = [];
}
