namespace Veltrix.Util;

public static partial class Utilities
{
    /// <summary>Loads a scene: the one named, else the one that the player left last time, else the one before this.</summary>
    public static void LoadLevel(string level)
    {
        string? saved = UserState.GetSavedScene();
        ResourceManager.LoadLevel(!string.IsNullOrEmpty(level) ? level : !string.IsNullOrEmpty(saved) ? saved : ResourceManager.pLastLevel);
    }
}
