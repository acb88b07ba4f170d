namespace Brindlemoor.GameFlow;

public partial class CommonLevelBrm
{
    /// <summary>Raised with the scene's name, once, when the scene is ready.</summary>
    public static event Action<string>? OnLevelReady;
}
