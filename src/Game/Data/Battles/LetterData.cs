namespace Brindlemoor.Battles;

/// <summary>A letter that tiles can have.</summary>
public class LetterData
{
    /// <summary>Name by which the bag and the tutorials refer to the letter.</summary>
    public string _Name = "";
    public char _Letter;

    /// <summary>Decides how much the letter is worth.</summary>
    public int _Tier;
    public bool _IsVowel;
}

/// <summary>Refers to a letter by name.</summary>
public class LetterLabel(string name)
{
    public string _Name = name;

    public LetterLabel()
        : this("")
    {
    }
}

/// <summary>One tile of the bag. Tiles are compared by reference, because several can have the same letter.</summary>
public sealed class TileData(LetterData letter)
{
    public LetterData _LetterData { get; } = letter;
}

/// <summary>The tiles in a new bag, and the rules for drawing a hand from it.</summary>
public class TileDistribution
{
    public TileInfo[] _Tiles = [];

    /// <summary>Range for the number of vowels in a new hand.</summary>
    public MinMax _VowelCount = new();

    /// <summary>Maximum number of copies of a letter beyond the first; 0 means no limit.</summary>
    public int _MaxDuplicates;
}

public class TileInfo
{
    public LetterLabel _Letter = new();
    public int _Total;
}

/// <summary>Text and sound that celebrate a word whose letters reach an amount.</summary>
public class WordTurnTierData
{
    public int _Amount;
    public LocaleString _Descriptor = new("");
    public AudioClip? _SFX;
}
