using System.Linq;
using Brindlemoor.Battles;
using Brindlemoor.Screens;
using Veltrix.Tutorials;
using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

// What happens in each step, and which events start the next one.
public partial class LevelFUEManager
{
    private const string LAST_STEP = "End";

    /// <summary>The steps in which a letter is placed, with the letter's index in the word.</summary>
    private static readonly Dictionary<string, int> LetterSteps = new()
    {
        ["FirstLetter"] = 0,
        ["SecondLetter"] = 1,
        ["ThirdLetter"] = 2,
        ["FourthLetter"] = 3,
        ["SecondWordFirstLetter"] = 0,
    };

    /// <summary>The word that the player is placing.</summary>
    private StepLetterData? mCurrentStepLetterData;
    private char mCurrentLetter;
    private GridPosition mTargetGridPosition;

    /// <summary>Whether the player has to place the current letter now.</summary>
    private bool mIsLetterDue;

    private static ScrabbleManager pBoardManager => ScrabbleManager.pInstance!;

    public override void StartTutorialStep()
    {
        if (pIsTutorialPaused || pStep is not { } step)
        {
            return;
        }
        AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_STEP, _TutIndexKeyName, pStepIndex);
        base.StartTutorialStep();
        if (step._Name is "FirstAttack" or "SecondAttack")
        {
            pBoardControlsEnabled = true;
            _UIScrabbleBottomContainer.Owner.IsActive = false;
            // The word is complete, so no more letters may be placed.
            pBoardManager.SetTrayTilesState(WidgetState.NOT_INTERACTIVE);
        }
        ShowStepText(step);
        ShowGuideWord();
        if (LetterSteps.TryGetValue(step._Name, out int letterIndex) && mCurrentStepLetterData is { } word)
        {
            pBoardControlsEnabled = false;
            (mCurrentLetter, mTargetGridPosition) = (word._StepWord[letterIndex], word._GridPositions[letterIndex]);
            AwaitLetter();
        }
        else if (step._Name is "FirstWordComplete" or "SecondWord")
        {
            pBoardManager.SetTrayTilesState(WidgetState.INTERACTIVE);
        }
        SetPointerForStep(step._Name);
    }

    private void Listen(GameManager game)
    {
        game.OnGameStateChanged += OnGameStateChanged;
        ScrabbleManager.OnValidateMove += OnValidateMove;
        ScrabbleManager.OnTileDrop += OnTileDrop;
        BattleManager.EnemyAttackPhaseStarted += OnEnemyAttackPhaseStarted;
        BattleManager.AttackStarted += OnAttackStarted;
        BattleManager.UserTurnStarted += OnUserTurnStarted;
        BattleManager.SpecialInitiated += OnSpecialInitiated;
        BattleManager.SpecialStarted += OnSpecialStarted;
        BattleManager.BattleEnded += OnBattleEnded;
        UiWaveWipe.WaveWipeEnd += OnWaveWipeEnd;
        UiRewardDisplay.OnRewardsReady += OnRewardsReady;
    }

    private void StopListening()
    {
        if (mGame != null)
        {
            mGame.OnGameStateChanged -= OnGameStateChanged;
        }
        ScrabbleManager.OnValidateMove -= OnValidateMove;
        ScrabbleManager.OnTileDrop -= OnTileDrop;
        BattleManager.EnemyAttackPhaseStarted -= OnEnemyAttackPhaseStarted;
        BattleManager.AttackStarted -= OnAttackStarted;
        BattleManager.UserTurnStarted -= OnUserTurnStarted;
        BattleManager.SpecialInitiated -= OnSpecialInitiated;
        BattleManager.SpecialStarted -= OnSpecialStarted;
        BattleManager.BattleEnded -= OnBattleEnded;
        UiWaveWipe.WaveWipeEnd -= OnWaveWipeEnd;
        UiRewardDisplay.OnRewardsReady -= OnRewardsReady;
    }

    /// <summary>Sets the cooldowns of the party's specials, so that they are ready when the tutorial needs them.</summary>
    private void PrepareSpecials()
    {
        List<Character> party = BattleManager.pInstance!._UserCharacters;
        foreach (WaveCharacterInfo member in _PlayerParty.Where(static member => member._InitialSpecialAbilityCoolDown >= 0))
        {
            Character? fighter = party.Find(fighter => fighter.pCharacterData.pIndex == member._Id);
            if (fighter != null)
            {
                fighter.GetSpecialAbility(0)?.SetCooldown(member._InitialSpecialAbilityCoolDown);
                fighter.pFighter.View.SpecialsChanged();
            }
        }
    }

    private void ShowStepText(TutorialStep step)
    {
        string text = step._StepText.GetLocalizedString();
        Sprite? face = Runtime.Current.Assets.LoadBuiltIn<Sprite>("Guide" + step._IconName);
        _Faces.ForEach(widget => widget.pSprite = face);
        if (_UIScrabbleTutorPanel.pVisible)
        {
            _UIScrabbleTutorPanel.pColor = Color.White;
            _UIScrabbleTutorPanel.pText = text;
        }
        else if (_UIBattleTutorPanel.pVisible)
        {
            _UIBattleTutorPanel.pText = text;
        }
    }

    private void ShowMistake()
    {
        _UIScrabbleTutorPanel.pVisible = true;
        _UIScrabbleTutorPanel.pColor = _IncorrectMessageBGColor;
        _UIScrabbleTutorPanel.pText = mCurrentStepLetterData!._IncorrectWordErrorMessage.GetLocalizedString();
    }

    /// <summary>Finds the word of the current step and shows on the board where its letters belong.</summary>
    private void ShowGuideWord()
    {
        StepLetterData? word = _StepLetterData.Find(record => record._StartStepIndex <= pStepIndex && pStepIndex <= record._EndStepIndex);
        if (word != mCurrentStepLetterData)
        {
            mCurrentStepLetterData = word;
            if (word is not null)
            {
                pBoardManager.SpawnGuideTiles(word._StepWord, word._GridPositions);
            }
        }
    }

    private void AwaitLetter()
    {
        mIsLetterDue = true;
        StartRoutine(pBoardManager.PlayTrailAnimation(mCurrentLetter, mTargetGridPosition, _TrailAnimationDuration));
    }

    private void OnTileDrop(Cell? cell)
    {
        if (!mIsLetterDue || pBoardManager.pCurrentActiveDragTile is not LetterTile letter)
        {
            return;
        }
        mIsLetterDue = false;
        if (cell != null && cell.pUiGrid == pBoardManager._WordGrid && cell._GridPosition == mTargetGridPosition)
        {
            letter.pState = WidgetState.NOT_INTERACTIVE;
            StartNextTutorial();
            return;
        }
        pBoardManager.SetTileToTray(letter, null);
        ShowMistake();
        AwaitLetter();
    }

    /// <summary>Starts the next step when the word is complete and valid. While letters are missing, an invalid word isn't a mistake.</summary>
    private void OnValidateMove(bool isValidWord, TipType tip)
    {
        if (mCurrentStepLetterData is not { } word || pBoardManager.pTentativeTiles.Count < word._StepWord.Length)
        {
            return;
        }
        if (!isValidWord)
        {
            ShowMistake();
            return;
        }
        StartNextTutorial();
        mCurrentStepLetterData = null;
    }

    private void OnAttackStarted()
    {
        _UIScrabbleTutorPanel.pVisible = false;
        pBoardManager.SetTrayTilesState(WidgetState.INTERACTIVE);
    }

    private void OnEnemyAttackPhaseStarted() => AdvanceFrom("FirstAttack");

    private void OnUserTurnStarted()
    {
        // An enemy may die before it could strike back.
        AdvanceFrom("FirstAttack");
        AdvanceFrom("FirstEnemyAttack", "SecondAttack");
    }

    private void OnWaveWipeEnd(int wave) => OnUserTurnStarted();

    private void OnSpecialInitiated(Character caster)
    {
        // After some turns a special that heals may be ready too, but that isn't the one to use here.
        if (caster.GetSpecialAbility(0)!.pData.pTargetType == TargetType.ENEMY)
        {
            AdvanceFrom("UseSpecialAbility");
        }
    }

    private void OnSpecialStarted(Character caster) => AdvanceFrom(TARGET_STEP);

    /// <summary>Starts the next step if the current one is among the given steps.</summary>
    private void AdvanceFrom(params ReadOnlySpan<string?> steps)
    {
        if (steps.Contains(GetStepName()))
        {
            StartNextTutorial();
        }
    }
}
