namespace Brindlemoor.Battles;

/// <summary>A word that the current move forms, with its tiles.</summary>
public class WordData
{
    /// <summary>Tiles in reading order.</summary>
    public List<LetterTile> _Tiles = [];
    public string _Word = "";
    public bool _IsValidWord;
    public WordOrientation _WordOrientation;

    /// <summary>Part that the move added to an older word; only this part scores then.</summary>
    public Affix _WordAffixData;

    /// <summary>Tiles that score; empty if the word is not valid.</summary>
    public IEnumerable<LetterTile> pScoringTiles => _IsValidWord ? _Tiles[_WordAffixData.GetScoringPart(_Tiles.Count)] : [];
}
