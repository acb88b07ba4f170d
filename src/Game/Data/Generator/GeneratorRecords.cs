using System.Linq;

namespace Brindlemoor.GameFlow;

/// <summary>A character that the generator can choose, with the ranges of its level and star level.</summary>
public class LGCharacterData
{
    public int _CharacterID;
    public Vector2 _CharacterLevelRange;
    public Vector2 _StarLevelRange;
}

/// <summary>A generated character. Several waves can share it.</summary>
public class LGCharacter(CharacterData characterData)
{
    public CharacterData _CharacterData = characterData;

    /// <summary>Adds levels. If that exceeds the maximum of the star level, the character rises to the next star level, if there is one.</summary>
    public void AddLevels(int levels)
    {
        int level = _CharacterData.pLevel + levels;
        StarLevel star = _CharacterData.pStarLevel;
        int cap = DataManager.pInstance.GetStarLevelUpData(star)?._MaxLevels ?? int.MaxValue;
        if (level > cap)
        {
            (level, star) = star < StarLevel.STAR_6 ? (level - cap, star + 1) : (cap, star);
        }
        _CharacterData = CharacterData.GetDataForItemId(_CharacterData.pId, level, star) ?? _CharacterData;
    }
}

/// <summary>A wave of generated characters. Waves are sorted by power, the weakest first.</summary>
public class WavesData : IComparable<WavesData>
{
    public List<LGCharacter> _WaveCharacters = [];

    public int pTotalWavePower => _WaveCharacters.Sum(character => character._CharacterData.GetTotalPower());

    public int CompareTo(WavesData? other) => pTotalWavePower.CompareTo(other?.pTotalWavePower ?? 0);
}
