using Brindlemoor.Battles;

namespace Brindlemoor.Tutorials;

/// <summary>The lesson of the first battle.</summary>
public class LevelFUEManager : Veltrix.Tutorials.TutorialManager
{
    /// <summary>The first battle's lesson, while there is one.</summary>
    public static LevelFUEManager? pInstance { get; private set; }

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

    protected override void OnCreated() => pInstance = this;

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(pInstance, this))
        {
            pInstance = null;
        }
        base.OnDestroyed();
    }
}
