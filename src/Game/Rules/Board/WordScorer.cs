namespace Brindlemoor.Battles.Rules;

public enum AffixType
{
    NONE,
    PREFIX,
    SUFFIX,
}

/// <summary>A prefix or suffix that was added to an older word: its start and length in the new word.</summary>
public readonly record struct Affix(AffixType Type, int Start, int Length)
{
    /// <summary>Returns the part of the word that scores: the affix, or the whole word if there is none.</summary>
    public Range GetScoringPart(int wordLength) => Type == AffixType.NONE ? ..wordLength : Start..(Start + Length);
}

/// <summary>Determines which tiles of a word score, and what they are worth.</summary>
public sealed class WordScorer(Board board, WordList prefixes, WordList suffixes, ScoringRules rules)
{
    /// <summary>Returns the listed prefix or suffix that new tiles add to at least two old ones, if there is one. Only its tiles score then.</summary>
    public Affix FindAffix(FormedWord word)
    {
        int lockedCount = 0;
        int firstNew = -1;
        int lastNew = -1;
        for (int i = 0; i < word.Length; i++)
        {
            GridPosition cell = word[i];
            if (board.IsLocked(cell.x, cell.y))
            {
                lockedCount++;
            }
            else
            {
                firstNew = firstNew < 0 ? i : firstNew;
                lastNew = i;
            }
        }
        int newCount = word.Length - lockedCount;
        if (lockedCount < 2 || newCount == 0 || lastNew - firstNew + 1 != newCount)
        {
            return default;
        }
        Span<char> letters = stackalloc char[word.Length];
        word.Spell(board, letters);
        ReadOnlySpan<char> added = letters.Slice(firstNew, newCount);
        return firstNew == 0 && prefixes.Contains(added) ? new Affix(AffixType.PREFIX, 0, newCount)
            : lastNew == word.Length - 1 && suffixes.Contains(added) ? new Affix(AffixType.SUFFIX, firstNew, newCount)
            : default;
    }

    /// <summary>Returns the cells whose tiles score. A cell that belongs to two words is listed twice.</summary>
    public List<GridPosition> GetScoringCells(IEnumerable<FormedWord> words)
    {
        List<GridPosition> cells = [];
        foreach (FormedWord word in words)
        {
            (int start, int length) = FindAffix(word).GetScoringPart(word.Length).GetOffsetAndLength(word.Length);
            for (int i = start; i < start + length; i++)
            {
                cells.Add(word[i]);
            }
        }
        return cells;
    }

    public int GetTierTotal(List<GridPosition> cells)
    {
        int total = 0;
        foreach (GridPosition cell in cells)
        {
            total += GetTier(cell);
        }
        return total;
    }

    /// <summary>Returns the bonus that each fighter gets for the cells, as a fraction of its attack.</summary>
    public float GetAttackBonusFraction(List<GridPosition> cells)
    {
        if (cells.Count >= rules.MegaTileCount)
        {
            return rules.MegaBonusFraction;
        }
        float fraction = 0f;
        foreach (GridPosition cell in cells)
        {
            int tier = GetTier(cell);
            fraction += Array.Find(rules.Tiers, row => row._Tier == tier)?._Multiplier ?? 0f;
        }
        return fraction;
    }

    private int GetTier(GridPosition cell) => board[cell.x, cell.y]?._LetterData._Tier ?? 0;
}

/// <param name="Tiers">The bonus for a letter of each tier.</param>
/// <param name="MegaTileCount">The number of scoring tiles from which a word is worth <paramref name="MegaBonusFraction"/> instead.</param>
public sealed record ScoringRules(TierData[] Tiers, int MegaTileCount = 7, float MegaBonusFraction = 0.5f);
