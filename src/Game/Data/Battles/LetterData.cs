namespace Brindlemoor.Battles;

/// <summary>A letter of the game.</summary>
public class LetterData
{
    /// <summary>By which the bag and the tutorials name it.</summary>
    public string _Name = "";
    public char _Letter;

    /// <summary>How strong it is.</summary>
    public int _Tier;
    public bool _IsVowel;
}

/// <summary>Names a letter.</summary>
public class LetterLabel(string name)
{
    public string _Name = name;

    public LetterLabel()
        : this("")
    {
    }
}

/// <summary>One tile of the bag. Tiles are told apart by what they are, not by their letter.</summary>
public sealed class TileData(LetterData letter)
{
    public LetterData _LetterData { get; } = letter;
}

/// <summary>What a new bag holds, and how a hand is drawn from it.</summary>
public class TileDistribution
{
    public TileInfo[] _Tiles = [];

    /// <summary>The vowels of a new hand.</summary>
    public MinMax _VowelCount = new();

    /// <summary>Copies of a letter beyond the first; 0 is no limit.</summary>
    public int _MaxDuplicates;
}

public class TileInfo
{
    public LetterLabel _Letter = new();
    public int _Total;
}

/// <summary>How a word is celebrated whose letters reach an amount.</summary>
public class WordTurnTierData
{
    public int _Amount;
    public LocaleString _Descriptor = new("");
    public AudioClip? _SFX;
}
