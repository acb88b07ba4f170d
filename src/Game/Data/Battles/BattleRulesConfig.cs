namespace Brindlemoor.Battles;

/// <summary>The numbers of the letter board and of the fights, for the scene and for whoever plays battles without one.</summary>
public class BattleRulesConfig : DesignAsset
{
    public LetterData[] _LetterData = [];

    /// <summary>What a letter of each tier is worth.</summary>
    public TierData[] _LetterTierData = [];

    /// <summary>By rising amount.</summary>
    public WordTurnTierData[] _WordTurnTierData = [];
    public WordTurnTierData _MegaWordData = new();
    public int _MegaWordTileCount = 7;
    public float _MegaWordMultiplier = 0.5f;
    public TileDistribution _TileDistribution = new();
    public GridPosition _BoardSize;
    public GridPosition _StartCell;

    /// <summary>The player's hand.</summary>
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
