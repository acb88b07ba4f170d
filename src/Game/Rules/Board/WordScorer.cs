namespace Brindlemoor.Battles.Rules;

public enum AffixType
{
    NONE,
    PREFIX,
    SUFFIX,
}

/// <summary>The part of a word that was added to an older one: its place and length in the word.</summary>
public readonly record struct Affix(AffixType Type, int Start, int Length);

/// <summary>Knows which tiles of a word score, and what they are worth.</summary>
public sealed class WordScorer(Board board, WordList prefixes, WordList suffixes, ScoringRules rules)
{
    /// <summary>New tiles before or after at least two old ones may form a listed prefix or suffix; then only they score.</summary>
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

    /// <summary>The cells whose tiles score; one that belongs to two words stands in it twice.</summary>
    public List<GridPosition> ScoringCells(IEnumerable<FormedWord> words)
    {
        List<GridPosition> cells = [];
        foreach (FormedWord word in words)
        {
            Affix affix = FindAffix(word);
            (int start, int length) = affix.Type == AffixType.NONE ? (0, word.Length) : (affix.Start, affix.Length);
            for (int i = start; i < start + length; i++)
            {
                cells.Add(word[i]);
            }
        }
        return cells;
    }

    public int TierTotal(List<GridPosition> cells)
    {
        int total = 0;
        foreach (GridPosition cell in cells)
        {
            total += TierAt(cell);
        }
        return total;
    }

    /// <summary>The share of its attack that each fighter adds.</summary>
    public float AttackShare(List<GridPosition> cells)
    {
        if (cells.Count >= rules.MegaTileCount)
        {
            return rules.MegaShare;
        }
        float share = 0f;
        foreach (GridPosition cell in cells)
        {
            int tier = TierAt(cell);
            share += Array.Find(rules.Tiers, row => row._Tier == tier)?._Multiplier ?? 0f;
        }
        return share;
    }

    private int TierAt(GridPosition cell) => board[cell.x, cell.y]?._LetterData._Tier ?? 0;
}

/// <param name="Tiers">What a letter of each tier is worth.</param>
/// <param name="MegaTileCount">From so many scoring tiles on, a word counts <paramref name="MegaShare"/> instead.</param>
public sealed record ScoringRules(TierData[] Tiers, int MegaTileCount = 7, float MegaShare = 0.5f);
