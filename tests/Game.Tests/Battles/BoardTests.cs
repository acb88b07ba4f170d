/*
 * Tests move checking, word scoring and the bag of tiles. Read turns a drawing into a board and
 * the cells of the current move, which a MoveChecker or a WordScorer then judges; the results are
 * spelled back as text, so a capital in an expected word marks an older tile. The tests of the bag
 * use FixedRandom without rolls, which picks the lowest choice each time and makes the drawn
 * letters predictable.
 */
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;

namespace Game.Tests.Battles;

/// <summary>
/// Tests the rules of the board. A board is written from the top row down, with "/" between rows: capital letters are already played,
/// small letters are the current move, a dot is a free cell. The first word must cover the second cell of the third row.
/// </summary>
public sealed class BoardTests
{
    /// <summary>
    /// The word bad is in both lists, so the order of the checks decides its result. The lists also
    /// end their lines differently, and both ways must be understood.
    /// </summary>
    private static readonly WordList Words = new("cat\r\nat\r\nplay\r\nreplay\r\nplayed\r\nplays\r\ntea\r\nas\r\noat\r\nboats\r\nta\r\nto\r\nbad\r\nrat\r\n");
    private static readonly WordList Blacklist = new("bad\n");

    [Theory]
    [InlineData("...../...../.....", TipType.REMAININGTILES, "")]
    [InlineData("...../...../cat..", TipType.VALIDWORD, "cat")]
    [InlineData("...../...../.a...", TipType.SINGLETILE, "")]
    [InlineData("cat../...../.....", TipType.NOTSTARTTILE, "")]
    [InlineData("c..../.a.../.....", TipType.NOTSTRAIGHTLINE, "")]
    [InlineData("...../...../ca.t.", TipType.NOSPACES, "")]
    [InlineData(".c.../...../.a...", TipType.NOSPACES, "")]
    [InlineData("...../...../xat..", TipType.INVALIDWORD, "xat")]
    [InlineData("...../...../bad..", TipType.BLACKLISTED, "")]
    [InlineData(".a.../.t.../CAT..", TipType.INVALIDWORD, "atA")]
    [InlineData("at.../...../CAT..", TipType.NOTTOUCHINGLOCKEDTILE, "")]
    [InlineData("...a./...t./CAT..", TipType.NOTTOUCHINGLOCKEDTILE, "")]
    [InlineData("...../PLAYs/.....", TipType.VALIDWORD, "PLAYs")]
    [InlineData("...../CAT../.ta..", TipType.VALIDWORD, "ta, At, Ta")]
    [InlineData("...../CAT../at...", TipType.INVALIDWORD, "at, Ca, At")]
    [InlineData("...B./...A./.tad.", TipType.BLACKLISTED, "")]
    [InlineData("...../cAt../.....", TipType.VALIDWORD, "cAt")]
    public void A_move_is_rejected_for_its_first_fault(string rows, TipType expected, string words)
    {
        (Board board, GridPosition[] move) = Read(rows);
        var checker = new MoveChecker(board, Words, Blacklist);
        // Check also fills Words, the main word first and the crossing words after it: ta below
        // CAT gives ta, At and Ta. Misplaced moves and blacklisted words leave it empty. In the
        // last blacklist case tad is an unknown word, yet the crossing BAd decides, so the
        // blacklist comes before the word list.
        TipType tip = checker.Check(move);
        Assert.Equal((expected, words), (tip, string.Join(", ", checker.Words.Select(word => word.Spell(board)))));
    }

    /// <summary>
    /// The capitals are the older word. In rePLAY only re scores. The word bOATs grows at both
    /// ends, PLeaY grows in its middle and xx is no known prefix, so these score in full.
    /// </summary>
    [Theory]
    [InlineData("rePLAY", AffixType.PREFIX, "re")]
    [InlineData("PLAYed", AffixType.SUFFIX, "ed")]
    [InlineData("As", AffixType.NONE, "As")]
    [InlineData("bOATs", AffixType.NONE, "bOATs")]
    [InlineData("play", AffixType.NONE, "play")]
    [InlineData("xxPLAY", AffixType.NONE, "xxPLAY")]
    [InlineData("PLeaY", AffixType.NONE, "PLeaY")]
    public void A_known_prefix_or_suffix_of_an_older_word_scores_alone(string row, AffixType expected, string scoring)
    {
        (Board board, _) = Read(row);
        var scorer = new WordScorer(board, new WordList("re"), new WordList("ed\ns"), new ScoringRules([]));
        FormedWord word = board.FindWordThrough(new GridPosition(0, 0), WordOrientation.ROW);
        Assert.Equal(expected, scorer.FindAffix(word).Type);
        Assert.Equal(scoring, string.Concat(scorer.GetScoringCells([word]).Select(cell => board[cell.x, cell.y]!._LetterData._Letter)));
    }

    /// <summary>The letters are named after their tiers. Seven tiles count as one great word, whatever their tiers are.</summary>
    [Theory]
    [InlineData("113", 5, 0.5f)]
    [InlineData("9", 9, 0f)]
    [InlineData("1111111", 7, 2f)]
    public void Letters_are_worth_their_tier(string row, int total, float share)
    {
        (Board board, _) = Read(row);
        // The row 113 gives 1 + 1 + 3 = 5 and 0.1 + 0.1 + 0.3 = 0.5. Tier 9 has no entry, so it
        // counts in the total but adds no share. Seven tiles get the fixed 2 instead of 0.7.
        var rules = new ScoringRules(
            [new() { _Tier = 1, _Multiplier = 0.1f }, new() { _Tier = 2, _Multiplier = 0.2f }, new() { _Tier = 3, _Multiplier = 0.3f }],
            MegaTileCount: 7,
            MegaBonusFraction: 2f);
        var scorer = new WordScorer(board, new WordList(), new WordList(), rules);
        List<GridPosition> cells = scorer.GetScoringCells([board.FindWordThrough(default, WordOrientation.ROW)]);
        Assert.Equal((total, share), (scorer.GetTierTotal(cells), scorer.GetAttackBonusFraction(cells)));
    }

    [Fact]
    public void A_new_hand_has_its_vowels_first_and_no_letter_too_often()
    {
        var distribution = new TileDistribution
        {
            _Tiles = [Tiles("A", 5), Tiles("E", 5), Tiles("N", 9), Tiles("R", 9), Tiles("S", 9), Tiles("?", 9)],
            _VowelCount = new(3f, 3f),
            _MaxDuplicates = 1,
        };
        var bag = new TileBag(new FixedRandom());
        // The ? has no letter data, so its tiles stay out and the bag holds 5 + 5 + 27 = 37, of
        // which a hand of 7 leaves 30. One duplicate means two of a letter: A, A and E fill the
        // three vowels, then come N, N, R, R.
        bag.FillBag(distribution, name => name == "?" ? null : new LetterData { _Name = name, _Letter = name[0], _IsVowel = name is "A" or "E" });
        Assert.Equal("AAENNRR", string.Concat(bag.GetFullSet(7).Select(tile => tile._LetterData._Letter)));
        Assert.Equal(30, bag.GetNumberOfTilesRemaining());

        // Three different letters, each at most twice, make six.
        Assert.Equal(6, bag.GetRandomTiles([.. bag._Tiles.Where(tile => !tile._LetterData._IsVowel)], 7, maxDuplicates: 1).Count);
        Assert.Null(new TileBag(new FixedRandom()).GetRandomTile());
    }

    /// <summary>
    /// If the hand has no vowel, the last of the three draws becomes one, so R gets NNA. With E in
    /// the hand the lowest rolls give NNN. Either way 3 of the 10 tiles leave the bag.
    /// </summary>
    [Theory]
    [InlineData("R", "NNA")]
    [InlineData("E", "NNN")]
    public void A_refilled_hand_has_a_vowel(string hand, string drawn)
    {
        static LetterData Letter(string name) => new() { _Name = name, _Letter = name[0], _IsVowel = name is "A" or "E" };
        var bag = new TileBag(new FixedRandom());
        bag.FillBag(new TileDistribution { _Tiles = [Tiles("N", 9), Tiles("A", 1)] }, Letter);
        Assert.Equal(drawn, string.Concat(bag.GetRefill([new TileData(Letter(hand))], 3).Select(tile => tile._LetterData._Letter)));
        Assert.Equal(7, bag.GetNumberOfTilesRemaining());
    }

    private static TileInfo Tiles(string letter, int total) => new() { _Letter = new LetterLabel(letter), _Total = total };

    /// <summary>
    /// Here y counts from the bottom: of three rows the top one has y 2 and the third has y 0,
    /// where the start cell (1, 0) lies. Whatever is neither a capital nor a dot joins the move,
    /// digits included. A digit also sets the tier of its tile; other tiles have tier 1.
    /// </summary>
    private static (Board Board, GridPosition[] Move) Read(string text)
    {
        string[] rows = text.Split('/');
        var board = new Board(rows[0].Length, rows.Length, new GridPosition(1, 0));
        List<GridPosition> move = [];
        for (int row = 0; row < rows.Length; row++)
        {
            for (int x = 0; x < rows[row].Length; x++)
            {
                char letter = rows[row][x];
                var cell = new GridPosition(x, rows.Length - 1 - row);
                board.Set(cell, letter == '.' ? null : new TileData(new LetterData { _Letter = letter, _Tier = char.IsAsciiDigit(letter) ? letter - '0' : 1 }));
                if (char.IsAsciiLetterUpper(letter))
                {
                    board.Lock(cell);
                }
                else if (letter != '.')
                {
                    move.Add(cell);
                }
            }
        }
        return (board, [.. move]);
    }
}
