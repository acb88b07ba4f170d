using Brindlemoor.Battles;

namespace Brindlemoor.Tutorials;

/// <summary>The lesson of the first battle.</summary>
public class LevelFUEManager : FeatureTutorial<LevelFUEManager>
{
    /// <summary>The hand with which the player learns.</summary>
    public LetterData[] _Letters = [];

    /// <summary>What the first battle brings.</summary>
    public int _RewardedCoins;
    public int _RewardedGems;

    /// <summary>Items that the lesson has given, and that the player gets to see after the battle.</summary>
    public List<int> _RewardLookupItemIds = [];

    /// <summary>Whether the player may move and enlarge the view of the board.</summary>
    public bool pBoardControlsEnabled { get; set; }

    public LetterData[] GetLetters() => _Letters;
}
