/*
 * Holds level layouts in public fields, whose initial values remain when the JSON omits them.
 */
namespace Veltrix.LevelEditor;

/// <summary>A file of level layouts.</summary>
public class Levels
{
    public List<LevelInfo> LevelList = [];
}

public class LevelInfo
{
    public string LevelName = "";
    public int LevelDifficulty;
    public List<GameObjectProperties> GameObjectProperties = [];
}
