namespace Brindlemoor.Battles;

/// <summary>A word of the move, with its tiles.</summary>
public class WordData
{
    /// <summary>In the order of reading.</summary>
    public List<LetterTile> _Tiles = [];
    public string _Word = "";
    public bool _IsValidWord;
    public WordOrientation _WordOrientation;

    /// <summary>What was added to an older word: then only that scores.</summary>
    public Affix _WordAffixData;

    /// <summary>The tiles that score; none of a word that is none.</summary>
    public IEnumerable<LetterTile> pScoringTiles =>
        !_IsValidWord ? []
        : _WordAffixData.Type == AffixType.NONE ? _Tiles
        : _Tiles.GetRange(_WordAffixData.Start, _WordAffixData.Length);
}
