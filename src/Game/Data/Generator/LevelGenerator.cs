using System.Linq;
using Brindlemoor.Battles;

namespace Brindlemoor.GameFlow;

/// <summary>
/// Design tool that fills the levels of a land with enemies, the weakest first. The L key generates characters and groups them into
/// waves, the O key assigns the waves to the levels. It needs a scene of its own and is not part of the game.
/// </summary>
public class LevelGenerator : Singleton<LevelGenerator>
{
    public List<LGCharacterData> _CharacterPool = [];
    public int _GenerateCharacterLimit = 100;
    public int _WavesPerLevel = 4;
    public Vector2 _ChatactersPerWaveRange = new(2f, 4f);
    public int _GenerateDataForLevels = 10;
    public int _MaxDuplicateCharactersPerWave = 2;
    public LandData? _LandData;
    public int _MediumDifficultyLevelFactor = 5;
    public int _HardDifficultyLevelFactor = 10;
    public int _StartLevelindex;
    public AIDifficulty _EasyLevelAIDifficulty;
    public AIDifficulty _MediumLevelAIDifficulty;
    public AIDifficulty _HardLevelAIDifficulty;

    private readonly List<LGCharacter> mCharacters = [];
    private readonly List<WavesData> mWaves = [];

    public void GenerateData()
    {
        GenerateCharacters();
        GenerateWaves();
    }

    /// <summary>Generates the same number of characters from each template, in the order of the pool.</summary>
    public void GenerateCharacters()
    {
        mCharacters.Clear();
        int perTemplate = Math.Max(_GenerateCharacterLimit / Math.Max(_CharacterPool.Count, 1), 1);
        for (int i = 0; i < _GenerateCharacterLimit && _CharacterPool.Count > 0; i++)
        {
            LGCharacterData template = _CharacterPool[Math.Min(i / perTemplate, _CharacterPool.Count - 1)];
            int itemId = DataManager.pInstance.GetCharacterStatsByIndex(template._CharacterID)?._ItemID ?? 0;
            if (CharacterData.GetDataForItemId(itemId, PickRandom(template._CharacterLevelRange), (StarLevel)PickRandom(template._StarLevelRange)) is { } data)
            {
                mCharacters.Add(new LGCharacter(data));
            }
        }
    }

    public void GenerateWaves()
    {
        mWaves.Clear();
        for (int i = 0; i < _WavesPerLevel * _GenerateDataForLevels && mCharacters.Count > 0; i++)
        {
            var wave = new WavesData();
            for (int n = PickRandom(_ChatactersPerWaveRange); n > 0; n--)
            {
                LGCharacter drawn = mCharacters[Runtime.Current.Random.Range(0, mCharacters.Count)];
                if (wave._WaveCharacters.Count(other => other._CharacterData.pId == drawn._CharacterData.pId) < _MaxDuplicateCharactersPerWave)
                {
                    wave._WaveCharacters.Add(drawn);
                }
            }
            mWaves.Add(wave);
        }
        mWaves.Sort();
    }

    /// <summary>Assigns the waves to the levels of each difficulty, beginning with the weakest, until there are none left.</summary>
    public void SetupWaves()
    {
        foreach (DifficultyLevel difficulty in _LandData == null ? [] : _LandData._DifficultyLevels)
        {
            int waveIndex = 0;
            foreach (LevelData level in difficulty._Levels.Skip(_StartLevelindex))
            {
                level._Waves = [.. mWaves.Skip(waveIndex).Take(_WavesPerLevel).Select(wave => MakeWave(wave, difficulty._Label))];
                level.pLevelPower = level._Waves.Sum(wave => wave.pWavePower);
                waveIndex += _WavesPerLevel;
            }
        }
    }

    protected override void OnFrame()
    {
        if (Runtime.Current.Input.WasReleased(KeyCode.L))
        {
            GenerateData();
        }
        if (Runtime.Current.Input.WasReleased(KeyCode.O))
        {
            SetupWaves();
        }
    }

    /// <summary>Returns a random whole number from a range, both ends included.</summary>
    private static int PickRandom(Vector2 range) => Math.Min((int)Runtime.Current.Random.Range(range.X, range.Y + 1f), (int)range.Y);

    private WaveInfo MakeWave(WavesData wave, string label)
    {
        (int additionalLevels, AIDifficulty aiDifficulty) = label switch
        {
            "Medium" => (_MediumDifficultyLevelFactor, _MediumLevelAIDifficulty),
            "Hard" => (_HardDifficultyLevelFactor, _HardLevelAIDifficulty),
            _ => (0, _EasyLevelAIDifficulty),
        };
        if (additionalLevels != 0)
        {
            wave._WaveCharacters.ForEach(character => character.AddLevels(additionalLevels));
        }
        return new WaveInfo
        {
            _Characters = [.. wave._WaveCharacters.Select(character => character._CharacterData)
                .Select(data => new WaveCharacterInfo(data.pIndex, 0, data.pLevel, data.pStarLevel, aiDifficulty, data.pName))],
            pWavePower = wave.pTotalWavePower,
        };
    }
}
