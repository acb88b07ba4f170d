using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

// Playing a word: from the button until the battle takes over.
public partial class ScrabbleManager
{
    /// <summary>Plays what lies on the board, or takes it back where it doesn't count.</summary>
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
        TryTakeTurn();
        if (AchievementManager.pInstance != null)
        {
            AchievementManager.pInstance.SetAchievement(AchievementType.SPELL_WORDS);
        }
        if (BattleManager.pInstance != null)
        {
            BattleManager.pInstance.pNormalPlayActive = true;
        }
        // Nothing moves until the words that were checked are submitted.
        UiScrabble.SetState(_WordGrid, WidgetState.NOT_INTERACTIVE);
        UiScrabble.SetState(_UiScrabble, WidgetState.DISABLED);
        PlaySound(_PlayWordSFX);
        OnTilePlayed?.Invoke();
        ResetBoardFocus(SubmitTurn);
    }

    /// <summary>What the words of a turn mean for the battle.</summary>
    public PlayedTurn MakePlayedTurn(List<WordData> words)
    {
        List<LetterTile> scoring = GetScoringTiles(words);
        List<BoardModifier> modifiers = GetScoringModifiers(scoring).ConvertAll(static modifier => modifier.pBoardModifier);
        if (mAutoAttackTile == null || !scoring.Contains(mAutoAttackTile))
        {
            return new PlayedTurn(words.Count > 0, GetWordAttackMultiplier(scoring), modifiers);
        }
        GameData data = GameData.pInstance!;
        BattleManager? battle = BattleManager.pInstance;
        return battle == null
            ? new PlayedTurn(true, data._AutoAttackWordMultiplier, modifiers, data._AutoAttackAIDifficulty)
            : new PlayedTurn(true, battle.pAutoplayWordMultiplier ?? data._AutoAttackWordMultiplier, modifiers, battle.pAutoplayAIDifficulty ?? data._AutoAttackAIDifficulty);
    }

    /// <summary>Fixes the placed tiles to the board, fills the hand and hands the words over.</summary>
    private void SubmitTurn()
    {
        LetGoOfTile();
        CountMissions();
        foreach (LetterTile tile in pTentativeTiles)
        {
            mPlayedTiles.Add(tile);
            tile.PlayTile();
            mTrayTiles.Remove(tile);
        }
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

    private void CountMissions()
    {
        if (CurrentBattle is not { } battle)
        {
            return;
        }
        foreach (WordData word in mCurrentTurnWords)
        {
            battle.CountMission(TaskSubType.MAKE_LETTER_COUNT, 1, word._Word);
            battle.CountMission(TaskSubType.MAKE_WORDS_WITH_LETTER, 1, word._Word);
            battle.CountMission(TaskSubType.MAKE_WORDS_WITH_CONSONANTS, 1, word._Word);
            battle.CountMission(TaskSubType.MAKE_WORDS_WITH_VOWELS, 1, word._Word);
            if (word._WordAffixData.Type != AffixType.NONE)
            {
                battle.CountMission(TaskSubType.EXTEND_WORDS);
            }
        }
        battle.CountMission(TaskSubType.MAKE_COMBO_WORDS, 1, mCurrentTurnWords.Count.ToString(CultureInfo.InvariantCulture));
    }
}
