/*
 * Plays the word-laying side of a battle: each call to Play lays one word or swaps the hand.
 * WordFinder proposes a move, Judge puts it on the board briefly to score it, and the move with
 * the highest worth is then laid and locked. Finder, checker and scorer share one board, so each
 * trial has to leave it as it was. The random source is shared too, so the order of draws affects
 * the outcome.
 */
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.GameFlow;

namespace Benchmarks.Battles.Simulation;

/// <summary>The board, tile bag and hand of one battle, with a simulated player who lays words.</summary>
internal sealed class SimulatedBoard
{
    private readonly Board board;
    private readonly TileBag bag;
    private readonly MoveChecker checker;
    private readonly WordScorer scorer;
    private readonly WordFinder finder;
    private readonly List<TileData> hand = [];
    /// <summary>
    /// Modifiers not yet used; Play removes those that a laid word covers, and nothing adds them
    /// back.
    /// </summary>
    private readonly List<BoardModifier> boardModifiers;
    private readonly int handSize;
    private readonly Speller speller;
    private readonly IRandom random;

    public SimulatedBoard(BattleContent content, LevelData level, Speller speller, IRandom random)
    {
        (this.speller, this.random) = (speller, random);
        BattleRulesConfig rules = content.Rules;
        handSize = rules._MaxActiveTiles;
        board = new Board(rules._BoardSize.x, rules._BoardSize.y, rules._StartCell);
        bag = new TileBag(random);
        bag.FillBag(rules._TileDistribution, rules.GetLetterDataByName);
        checker = new MoveChecker(board, content.Dictionary, content.Blacklist);
        scorer = new WordScorer(
            board, content.Prefixes, content.Suffixes, new ScoringRules(rules._LetterTierData, rules._MegaWordTileCount, rules._MegaWordMultiplier));
        finder = new WordFinder(board, checker, content.Words, random);
        boardModifiers = [.. CreateModifiers(content, random.Pick(level._ModifierSelectionList)!._Name)];
        Refill();
    }

    /// <summary>
    /// Empties only the board; the hand, the bag and the used-up modifiers carry over to the next
    /// wave.
    /// </summary>
    public void Clear() => board.Clear();

    /// <summary>Lays the best word that the player thinks of. Without a word the player swaps all letters, which costs the turn.</summary>
    public PlayedTurn Play()
    {
        (GridPosition Cell, TileData Tile)[] best = [];
        PlayedTurn? turn = null;
        // Below zero, so that even a word worth 0 is taken rather than swapping the hand.
        float mostWorth = -1f;
        for (int idea = 0; idea < speller.Ideas; idea++)
        {
            int length = speller.DrawLength(random);
            // A drawn length of 5 tries 5, 4, 3 and 2 letters, and stops at the first that yields
            // a word.
            while (length > 1 && !finder.Find(hand, length))
            {
                length--;
            }
            if (length < 2)
            {
                // Even two letters failed, so further ideas are skipped; a word from an earlier
                // idea is still played.
                break;
            }
            (PlayedTurn foundTurn, float worth) = Judge();
            // On a tie the earlier idea stays. The move is copied because the finder reuses its
            // list in the next search.
            if (worth > mostWorth)
            {
                (best, turn, mostWorth) = ([.. finder.Move], foundTurn, worth);
            }
        }
        if (turn is null)
        {
            // The tiles go back before the refill, so the new hand may contain some of them again.
            hand.ForEach(bag.AddTile);
            hand.Clear();
            Refill();
            return new PlayedTurn(HasWords: false, 0f, []);
        }
        foreach ((GridPosition cell, TileData tile) in best)
        {
            board.Set(cell, tile);
            // Later words connect through locked cells, and the finder treats a board without any
            // as the first turn.
            board.Lock(cell);
            hand.Remove(tile);
        }
        boardModifiers.RemoveAll(turn.Modifiers.Contains);
        Refill();
        return turn;
    }

    /// <summary>
    /// Yields one modifier per target count, all at the same cell, so a count of 3 gives three
    /// entries there.
    /// </summary>
    private static IEnumerable<BoardModifier> CreateModifiers(BattleContent content, string preset)
    {
        foreach (ScoringModifierInfo placed in content.Tables._ScoringModifierPresets.Find(candidate => candidate._Name == preset)!._ScoringModifiers)
        {
            ScoringModifierData data = Array.Find(
                content.Rules._ScoringModifierData, data => data._Type == placed._Type && data._Variation == placed._Variation)!;
            for (int i = 0; i < data._TargetCount; i++)
            {
                yield return new BoardModifier(placed._GridPosition, data);
            }
        }
    }

    /// <summary>
    /// Scores the finder's current move, so it must follow a successful Find. The cells are emptied
    /// again before returning.
    /// </summary>
    private (PlayedTurn Turn, float Worth) Judge()
    {
        Span<GridPosition> cells = stackalloc GridPosition[finder.Move.Count];
        for (int i = 0; i < cells.Length; i++)
        {
            cells[i] = finder.Move[i].Cell;
            board.Set(cells[i], finder.Move[i].Tile);
        }
        // The result is ignored since Find accepted the move already; the call is for the words
        // that the scorer reads next.
        checker.Check(cells);
        List<GridPosition> scoring = scorer.GetScoringCells(checker.Words);
        float attackShare = scorer.GetAttackBonusFraction(scoring);
        List<BoardModifier> modifiers = boardModifiers.FindAll(piece => scoring.Contains(piece.Position));
        foreach (GridPosition cell in cells)
        {
            board.Set(cell, null);
        }
        // Each covered modifier adds 0.2 to the worth but not to the turn itself: a share of 0.5
        // with two modifiers is worth 0.9 and beats 0.8 with none.
        return (new PlayedTurn(HasWords: true, attackShare, modifiers), attackShare + (0.2f * modifiers.Count));
    }

    /// <summary>
    /// Draws only the missing tiles, so unused ones stay in the hand.
    /// </summary>
    private void Refill() => hand.AddRange(bag.GetRefill(hand, handSize - hand.Count));
}
