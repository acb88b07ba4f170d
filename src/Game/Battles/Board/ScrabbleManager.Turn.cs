using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

// Playing a word, from the click on the button until the battle takes over.
public partial class ScrabbleManager
{
    /// <summary>Plays the tiles on the board, or returns them to the hand if the move is not valid.</summary>
    public void PlayTiles()
    {
        if (!pIsPlayerTurn)
        {
            return;
        }
        if (!CheckIfValidMove())
        {
            SetActiveTilesToTray();
            return;
        }
        TryResolveTurn();
        if (AchievementManager.pInstance != null)
        {
            AchievementManager.pInstance.SetAchievement(AchievementType.SPELL_WORDS);
        }
        if (BattleManager.pInstance != null)
        {
            BattleManager.pInstance.pNormalPlayActive = true;
        }
        // The validated words must not change before they are submitted.
        UiScrabble.SetState(_WordGrid, WidgetState.NOT_INTERACTIVE);
        UiScrabble.SetState(_UiScrabble, WidgetState.DISABLED);
        PlaySound(_PlayWordSFX);
        OnTilePlayed?.Invoke();
        // The turn is submitted when the camera shows the whole board.
        ResetBoardFocus(SubmitTurn);
    }

    /// <summary>Calculates what the words of a turn are worth in the battle.</summary>
    public PlayedTurn MakePlayedTurn(List<WordData> words)
    {
        List<LetterTile> scoringTiles = GetScoringTiles(words);
        List<BoardModifier> modifiers = GetScoringModifiers(scoringTiles).ConvertAll(static modifier => modifier.pBoardModifier);
        if (mAutoAttackTile == null || !scoringTiles.Contains(mAutoAttackTile))
        {
            return new PlayedTurn(words.Count > 0, GetWordAttackMultiplier(scoringTiles), modifiers);
        }
        GameData data = GameData.pInstance!;
        BattleManager? battle = BattleManager.pInstance;
        float? autoplayMultiplier = battle == null ? null : battle.pAutoplayWordMultiplier;
        AIDifficulty? autoplayDifficulty = battle == null ? null : battle.pAutoplayAIDifficulty;
        return new PlayedTurn(
            true, autoplayMultiplier ?? data._AutoAttackWordMultiplier, modifiers, autoplayDifficulty ?? data._AutoAttackAIDifficulty);
    }

    /// <summary>Locks the placed tiles, refills the hand and raises <see cref="TurnSubmitted"/>.</summary>
    private void SubmitTurn()
    {
        CancelDrag();
        UpdateWordMissions();
        foreach (LetterTile tile in pTentativeTiles)
        {
            mPlayedTiles.Add(tile);
            tile.PlayTile();
            mTrayTiles.Remove(tile);
        }
        // Only for the banner; the bonus depends on the scoring tiles.
        pIsMega = pTentativeTiles.Count == _Rules._MegaWordTileCount;
        pTentativeTiles.Clear();
        ShowRemainingTiles();
        FillTrayTiles();
        List<WordData> words = [.. mCurrentTurnWords];
        mCurrentTurnWords.Clear();
        mMatchGuideTiles = false;
        ClearGuideTiles();
        TurnSubmitted?.Invoke(words);
        if (BattleManager.pInstance == null)
        {
            UiScrabble.SetState(_WordGrid, WidgetState.INTERACTIVE);
            UiScrabble.SetState(_UiScrabble, WidgetState.INTERACTIVE);
        }
    }

    private void UpdateWordMissions()
    {
        if (CurrentBattle is not { } battle)
        {
            return;
        }
        foreach (WordData word in mCurrentTurnWords)
        {
            battle.UpdateMission(TaskSubType.MAKE_LETTER_COUNT, 1, word._Word);
            battle.UpdateMission(TaskSubType.MAKE_WORDS_WITH_LETTER, 1, word._Word);
            battle.UpdateMission(TaskSubType.MAKE_WORDS_WITH_CONSONANTS, 1, word._Word);
            battle.UpdateMission(TaskSubType.MAKE_WORDS_WITH_VOWELS, 1, word._Word);
            if (word._WordAffixData.Type != AffixType.NONE)
            {
                battle.UpdateMission(TaskSubType.EXTEND_WORDS);
            }
        }
        battle.UpdateMission(TaskSubType.MAKE_COMBO_WORDS, 1, mCurrentTurnWords.Count.ToString(CultureInfo.InvariantCulture));
    }
}
