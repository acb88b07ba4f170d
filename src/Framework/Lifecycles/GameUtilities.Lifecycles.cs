namespace Veltrix.Util;

public static partial class GameUtilities
{
    /// <summary>The life cycles of all data of the game; set by the game when it starts.</summary>
    public static IReadOnlyList<DataLifecycle> pDataLifecycles { get; set; } = [];
}
