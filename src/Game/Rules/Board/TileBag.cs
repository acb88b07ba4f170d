namespace Brindlemoor.Battles.Rules;

/// <summary>The tiles that are still to be drawn.</summary>
public sealed class TileBag(IRandom random)
{
    private TileDistribution distribution = new();

    public List<TileData> _Tiles { get; } = [];

    public int GetNumberOfTilesRemaining() => _Tiles.Count;

    /// <param name="findLetter">Finds the letter of a name; tiles of unknown letters are left out.</param>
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

    /// <summary>Draws from the bag; none when it is empty.</summary>
    public TileData? GetRandomTile() => GetRandomTile(_Tiles);

    /// <summary>Takes a tile out of a list.</summary>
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

    /// <summary>Takes tiles out of a list, as many as there are, with no more copies of a letter than allowed.</summary>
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

    /// <summary>A new hand: its vowels, then its consonants.</summary>
    public List<TileData> GetFullSet(int count)
    {
        List<TileData> vowels = _Tiles.FindAll(static tile => tile._LetterData._IsVowel);
        List<TileData> consonants = _Tiles.FindAll(static tile => !tile._LetterData._IsVowel);
        int wanted = (int)MathF.Round(random.Range(distribution._VowelCount.Min, distribution._VowelCount.Max), MidpointRounding.AwayFromZero);
        List<TileData> drawn = GetRandomTiles(vowels, Math.Min(count, wanted), distribution._MaxDuplicates);
        drawn.AddRange(GetRandomTiles(consonants, count - drawn.Count, distribution._MaxDuplicates));
        _Tiles.RemoveAll(drawn.Contains);
        return drawn;
    }
}
