using System.Linq;

namespace Brindlemoor.Battles.Rules;

/// <summary>The tiles that are still to be drawn.</summary>
public sealed class TileBag(IRandom random)
{
    private TileDistribution distribution = new();

    public List<TileData> _Tiles { get; } = [];

    public int GetNumberOfTilesRemaining() => _Tiles.Count;

    /// <param name="findLetter">Returns the letter with the given name, or null. Tiles of unknown letters are left out.</param>
    public void FillBag(TileDistribution tileDistribution, Func<string, LetterData?> findLetter)
    {
        distribution = tileDistribution;
        foreach (TileInfo info in tileDistribution._Tiles)
        {
            LetterData? letter = findLetter(info._Letter._Name);
            for (int i = 0; letter is not null && i < info._Total; i++)
            {
                _Tiles.Add(new TileData(letter));
            }
        }
    }

    public void AddTile(TileData tile) => _Tiles.Add(tile);

    /// <summary>Draws a random tile from the bag, or returns null if it is empty.</summary>
    public TileData? GetRandomTile() => GetRandomTile(_Tiles);

    /// <summary>Removes a random tile from a list and returns it, or null if the list is empty.</summary>
    public TileData? GetRandomTile(List<TileData> sampleSet)
    {
        if (sampleSet.Count == 0)
        {
            return null;
        }
        int index = random.Range(0, sampleSet.Count);
        TileData tile = sampleSet[index];
        sampleSet.RemoveAt(index);
        return tile;
    }

    /// <summary>
    /// Removes up to <paramref name="count"/> random tiles from a list and returns them. After its first tile, a letter can be drawn
    /// <paramref name="maxDuplicates"/> more times; 0 means no limit.
    /// </summary>
    public List<TileData> GetRandomTiles(List<TileData> sampleSet, int count, int maxDuplicates)
    {
        List<TileData> drawn = [];
        while (drawn.Count < count && GetRandomTile(sampleSet) is { } tile)
        {
            drawn.Add(tile);
            char letter = tile._LetterData._Letter;
            if (maxDuplicates >= 1 && drawn.FindAll(other => other._LetterData._Letter == letter).Count > maxDuplicates)
            {
                sampleSet.RemoveAll(other => other._LetterData._Letter == letter);
            }
        }
        return drawn;
    }

    /// <summary>Draws a new hand from the bag: first the vowels, then the consonants.</summary>
    public List<TileData> GetFullSet(int count)
    {
        List<TileData> vowels = _Tiles.FindAll(IsVowel);
        List<TileData> consonants = _Tiles.FindAll(static tile => !IsVowel(tile));
        int vowelCount = (int)MathF.Round(random.Range(distribution._VowelCount.Min, distribution._VowelCount.Max), MidpointRounding.AwayFromZero);
        List<TileData> drawn = GetRandomTiles(vowels, Math.Min(count, vowelCount), distribution._MaxDuplicates);
        drawn.AddRange(GetRandomTiles(consonants, count - drawn.Count, distribution._MaxDuplicates));
        _Tiles.RemoveAll(drawn.Contains);
        return drawn;
    }

    /// <summary>
    /// Draws up to <paramref name="count"/> tiles for a hand: a new hand if it is empty, otherwise random tiles. If neither has a vowel, the
    /// last tile is one, because hardly any word would fit.
    /// </summary>
    public List<TileData> GetRefill(IReadOnlyCollection<TileData> hand, int count)
    {
        // The last letters may be too few vowels or consonants for a full set.
        List<TileData> drawn = hand.Count == 0 ? GetFullSet(count) : [];
        bool hasVowel = hand.Concat(drawn).Any(IsVowel);
        while (drawn.Count < count && _Tiles.Count > 0)
        {
            List<TileData> vowels = hasVowel || drawn.Count < count - 1 ? [] : _Tiles.FindAll(IsVowel);
            TileData tile = (vowels.Count > 0 ? GetRandomTile(vowels) : GetRandomTile())!;
            _Tiles.Remove(tile);
            drawn.Add(tile);
            hasVowel |= IsVowel(tile);
        }
        return drawn;
    }

    private static bool IsVowel(TileData tile) => tile._LetterData._IsVowel;
}
