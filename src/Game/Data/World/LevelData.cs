using System.Linq;
using Brindlemoor.Battles;

namespace Brindlemoor.GameFlow;

/// <summary>A level with its enemies, board, allies, loot and stories.</summary>
public class LevelData
{
    public string _Name = "";
    public string _Description = "";
    public List<ModifierSelection> _ModifierSelectionList = [];
    public WaveInfo[] _Waves = [];
    public AllyType _AllyType;
    public PlayableStoryCharacterData _PlayableStoryCharacters = new();
    public MinMax _LootBoxRange = new();
    /// <summary>In percent.</summary>
    public float _LootBoxDropChance;
    public RarityData[] _RarityData = [];
    public string _IntroStorySequencePath = "";
    public OutroSequences _OutroPrefabs = new();
    public OutroSequences _BonusPrefabs = new();
    public int _EnergyRequired;
    public int _PowerRequired;
    public AudioClip? _OpeningSFX;
    public AudioClip? _LevelMusic;

    public int pLevelPower { get; set; }

    public bool IsBossLevel() => GetBossInfo() is not null;

    public WaveCharacterInfo? GetBossInfo() => _Waves.SelectMany(wave => wave._Characters).FirstOrDefault(character => character._IsBoss);

    /// <summary>Returns each kind of enemy in the level once, in the order of their first appearance.</summary>
    public WaveCharacterInfo[] GetCharactersList() => [.. _Waves.SelectMany(wave => wave._Characters).DistinctBy(GetDisplayName)];

    /// <summary>Returns the loot table for display, rare items first.</summary>
    public List<RarityLootData> GetRarityLootDataList() =>
    [
        .. _RarityData
            .SelectMany(row => row._ItemRarityData.Select(item => new RarityLootData(item._ItemID, row._Rarity)))
            .OrderBy(loot => loot.sortParameter),
    ];

    private static string GetDisplayName(WaveCharacterInfo character) =>
        CharacterData.GetDataForCharacterIndex(character._Id, level: 1, StarLevel.STAR_1, abilityLevel: 1)?.pName ?? character._Name;

    /// <summary>A preset of board modifiers that can be chosen for the level, and how likely it is.</summary>
    public class ModifierSelection
    {
        public string _Name = "";
        public int _Weight;
    }

    /// <summary>The stories after a won and a lost battle.</summary>
    public class OutroSequences
    {
        public string _VictoryStorySequencePath = "";
        public string _DefeatStorySequencePath = "";
    }
}

/// <summary>The kinds of allies that may help in a level.</summary>
public enum AllyType
{
    STORY,
    USER,
    BOTH,
}

/// <summary>The story characters who can help the player in a level.</summary>
public class PlayableStoryCharacterData
{
    public int[] _CharacterIds = [];
    public int _Level;
    public StarLevel _StarLevel;
    public int _AbilityLevel;
}
