using Brindlemoor.Battles;

namespace Brindlemoor.Tutorials;

/// <summary>The lesson of the first battle.</summary>
public class LevelFUEManager : FeatureTutorial<LevelFUEManager>
{
    /// <summary>The hand with which the player learns.</summary>
    public LetterData[] _Letters = [];

    /// <summary>Whether the player may move and enlarge the view of the board.</summary>
    public bool pBoardControlsEnabled { get; set; }

    public LetterData[] GetLetters() => _Letters;
}
