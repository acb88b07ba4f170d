/*
 * Turns the tiles placed this turn into a verdict and into the text, sounds and highlights that go
 * with it. CheckIfValidMove collects the occupied positions, lets mMoveChecker judge them, stores
 * the formed words in mCurrentTurnWords and may replace the verdict when tutorial hints are
 * active. UpdateWordTip then displays the result: a valid move goes on to ShowBonus, other results
 * to GetTipText. ShowRemainingTiles enters the same display path with no words, so the list is
 * empty there.
 */
using System.Globalization;

namespace Brindlemoor.Battles;

// Validation of the move, and the text that tells the player its result.
public partial class ScrabbleManager
{
    /// <summary>
    /// Follows the count, as in "5 tiles left"; a count of 1 takes the next text, and 0 shows
    /// _NoTileLeftText without a number.
    /// </summary>
    public LocaleString _RemainingTileLeftText = new("tiles left");
    public LocaleString _LastTileLeftText = new("tile left");
    public LocaleString _NoTileLeftText = new("No tiles left. Try “Auto”!");
    public LocaleString _NoStartTileText = new("Start tile needs to be occupied");
    public LocaleString _SingleTileText = new("One tile word not allowed");
    public LocaleString _InvalidWordText = new("is not a valid word");
    public LocaleString _AttackBonusText = new("Attack bonus");
    public LocaleString _MegaWordText = new("Mega");
    public LocaleString _NotStraightLineText = new("Tiles need to be in a straight line");
    public LocaleString _NoSpacesText = new("No spaces allowed between tiles");
    public LocaleString _NotTouchingLockedTileText = new("New tiles need to touch old tiles");
    public LocaleString _NotTouchingGuideTilesText = new("Drag the letters to the indicated positions");
    /// <summary>
    /// Also the fallback of GetTipText: a TipType without its own arm there shows this text.
    /// </summary>
    public LocaleString _BlaclklistedText = new("It's a blacklisted word");

    /// <summary>Validates the tiles placed this turn and shows the result. Returns whether the move can be played.</summary>
    public bool CheckIfValidMove()
    {
        mCurrentTurnWords.Clear();
        Span<GridPosition> move = stackalloc GridPosition[pTentativeTiles.Count];
        int placedCount = 0;
        foreach (LetterTile tile in pTentativeTiles)
        {
            // A placed letter that is picked up again stays in pTentativeTiles while it has no
            // cell, so the span can be longer than the part that is filled.
            if (tile._Cell != null)
            {
                move[placedCount++] = tile._Cell._GridPosition;
            }
        }
        TipType tip = mMoveChecker.Check(move[..placedCount]);
        // For other results the list stays empty, so code that indexes the words must first check
        // the tip.
        if (tip is TipType.VALIDWORD or TipType.INVALIDWORD)
        {
            foreach (FormedWord word in mMoveChecker.Words)
            {
                mCurrentTurnWords.Add(MakeWord(word));
            }
        }
        // With three hints, two placed tiles give NOTMATCHINGGUIDETILES whatever the checker said.
        // Three tiles that form a valid word must also match each hint by cell and letter, while
        // an invalid word of three keeps INVALIDWORD.
        if (mMatchGuideTiles && mGuideTiles.Count > 0 && placedCount > 0)
        {
            if (tip == TipType.VALIDWORD && placedCount > mGuideTiles.Count)
            {
                // Leaves before the display and OnValidateMove, so the previous tip stays on
                // screen.
                return false;
            }
            // A word with missing letters is not reported as invalid.
            tip = placedCount < mGuideTiles.Count || (tip == TipType.VALIDWORD && !mGuideTiles.TrueForAll(IsGuideMatched))
                ? TipType.NOTMATCHINGGUIDETILES
                : tip;
        }
        UpdateWordTip(tip, mCurrentTurnWords);
        OnValidateMove?.Invoke(tip == TipType.VALIDWORD, tip);
        return tip == TipType.VALIDWORD;
    }

    /// <summary>Shows why a move is not valid, or its attack bonus.</summary>
    public void UpdateWordTip(TipType tipType, List<WordData> wordsFormed)
    {
        // Without a screen, ShowBonus is not reached either, so BattleManager receives no score.
        if (_UiScrabble == null)
        {
            return;
        }
        _UiScrabble.HideValidWordIndicator();
        _UiScrabble.HideWordScoreIndicator();
        // Changes the display alone: CheckIfValidMove keeps its own tip, still returns false and
        // passes INVALIDWORD to OnValidateMove.
        if (tipType == TipType.INVALIDWORD && !_UseWordVerificationTip)
        {
            tipType = TipType.VALIDWORD;
        }
        if (tipType == TipType.VALIDWORD)
        {
            ShowBonus(_UiScrabble, wordsFormed);
            return;
        }
        if (tipType == TipType.INVALIDWORD)
        {
            PlaySound(_InvalidWordSFX);
            _UiScrabble.ShowValidWordIndicator(false, wordsFormed[0]._Tiles[0]);
        }
        _UiScrabble.SetWordTipText(GetTipText(tipType, wordsFormed));
        // Played tiles are reset too, because a word can run through tiles from earlier turns.
        SetScoringLook(pTentativeTiles, false);
        SetScoringLook(mPlayedTiles, false);
    }

    private static void SetScoringLook(List<LetterTile> tiles, bool active, bool isMultiplied = false)
    {
        foreach (LetterTile tile in tiles)
        {
            tile.SetTileScoringActive(active, isMultiplied);
        }
    }

    private string GetTipText(TipType tipType, List<WordData> words) => tipType switch
    {
        TipType.REMAININGTILES => GetRemainingTilesText(CountRemainingTiles()),
        TipType.INVALIDWORD => $"{words.Find(static word => !word._IsValidWord)?._Word.ToUpperInvariant()} {_InvalidWordText.GetLocalizedString()}",
        TipType.NOTSTARTTILE => _NoStartTileText.GetLocalizedString(),
        TipType.SINGLETILE => _SingleTileText.GetLocalizedString(),
        TipType.NOTSTRAIGHTLINE => _NotStraightLineText.GetLocalizedString(),
        TipType.NOSPACES => _NoSpacesText.GetLocalizedString(),
        TipType.NOTTOUCHINGLOCKEDTILE => _NotTouchingLockedTileText.GetLocalizedString(),
        TipType.NOTMATCHINGGUIDETILES => _NotTouchingGuideTilesText.GetLocalizedString(),
        _ => _BlaclklistedText.GetLocalizedString(),
    };

    /// <summary>Returns how many tiles are left. Without any, only autoplay can attack.</summary>
    private string GetRemainingTilesText(int count) => count == 0
        ? _NoTileLeftText.GetLocalizedString()
        : string.Create(CultureInfo.InvariantCulture, $"{count} {(count == 1 ? _LastTileLeftText : _RemainingTileLeftText).GetLocalizedString()}");

    /// <summary>
    /// Needs at least one word, since the indicators are placed on the tiles of a word.
    /// </summary>
    private void ShowBonus(UiScrabble screen, List<WordData> words)
    {
        PlaySound(_ValidWordSFX);
        List<LetterTile> scoringTiles = GetScoringTiles(words);
        int total = GetWordTierTotal(scoringTiles);
        if (BattleManager.pInstance != null)
        {
            // Runs at each validation shown as valid, such as after a drop, and not just when the
            // word is played.
            BattleManager.pInstance.AddWordScore(total);
        }
        // Enough scoring tiles give the mega text whatever the total; below that count the total
        // selects the tier.
        LocaleString descriptor = scoringTiles.Count >= _Rules._MegaWordTileCount ? _MegaWordText : GetWordTurnTierData(total)._Descriptor;
        screen.SetWordTipText($"{_AttackBonusText.GetLocalizedString()} {descriptor.GetLocalizedString()}");

        // Factors multiply, so 2 and 3 show as 6, and no modifiers leave 1. The total is not
        // multiplied here.
        float factor = 1f;
        GetScoringModifiers(pTentativeTiles).ForEach(modifier => factor *= modifier.pBoardModifier.WordFactor);
        // Both indicators use one word, a row if there is one: validity at its first tile, score
        // at its last.
        WordData shownWord = words.Find(static word => word._WordOrientation == WordOrientation.ROW) ?? words[0];
        screen.ShowValidWordIndicator(true, shownWord._Tiles[0]);
        screen.ShowWordScoreIndicator(shownWord._Tiles[^1], total, (int)MathF.Round(factor));
        SetScoringLook(pTentativeTiles, false);
        SetScoringLook(mPlayedTiles, false);
        // Must come after the two resets, which would otherwise clear it. The unrounded factor
        // decides the look, so 1.2 counts as multiplied although the indicator gets 1.
        SetScoringLook(scoringTiles, true, factor > 1f);
    }

    /// <summary>Shows the number of tiles left while the board has no word to play.</summary>
    private void ShowRemainingTiles()
    {
        UpdateWordTip(TipType.REMAININGTILES, []);
        if (_UiScrabble != null)
        {
            // UpdateWordTip does not touch the play button, so it is disabled separately.
            _UiScrabble.SetPlayWordButtonInteractableState(false);
            _UiScrabble.SetTileTrayButton();
        }
    }
}
