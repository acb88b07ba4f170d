namespace Brindlemoor.Battles;

/// <summary>Settings of the letter board and the fights, for the battle scene and for battles that are simulated without a scene.</summary>
public class BattleRulesConfig : DesignAsset
{
    public LetterData[] _LetterData = [];

    /// <summary>Value of a letter of each tier.</summary>
    public TierData[] _LetterTierData = [];

    /// <summary>Sorted by ascending amount.</summary>
    public WordTurnTierData[] _WordTurnTierData = [];
    public WordTurnTierData _MegaWordData = new();
    public int _MegaWordTileCount = 7;
    public float _MegaWordMultiplier = 0.5f;
    public TileDistribution _TileDistribution = new();
    public GridPosition _BoardSize;
    public GridPosition _StartCell;

    /// <summary>Number of tiles in the player's hand.</summary>
    public int _MaxActiveTiles = 7;
    public ScoringModifierData[] _ScoringModifierData = [];
    public AIConfig _AIConfig = new();
    public float _PositiveCounterModifier = 1.5f;
    public float _NegativeCounterModifier = 0.5f;
    public string _DictionaryFileName = "";
    public string _PrefixFileName = "";
    public string _SuffixFileName = "";
    public string _WumblesFileName = "";
    public string _BlackListFileName = "";

    public LetterData? GetLetterDataByName(string letterName) => Array.Find(_LetterData, letter => letter._Name == letterName);
}
