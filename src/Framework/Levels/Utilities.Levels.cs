namespace Veltrix.Util;

public static partial class Utilities
{
    /// <summary>Loads the given scene; if empty, the player's saved scene, or else the previous one.</summary>
    public static void LoadLevel(string level)
    {
        string? saved = UserState.GetSavedScene();
        ResourceManager.LoadLevel(!string.IsNullOrEmpty(level) ? level : !string.IsNullOrEmpty(saved) ? saved : ResourceManager.pLastLevel);
    }
}
