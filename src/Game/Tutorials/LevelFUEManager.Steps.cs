using System.Linq;
using Brindlemoor.Battles;
using Brindlemoor.Screens;
using Veltrix.Tutorials;
using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

// What happens in the steps, and what leads from one to the next.
public partial class LevelFUEManager
{
    private const string LAST_STEP = "End";

    /// <summary>The letter records' steps, by the place of their letter in the word.</summary>
    private static readonly Dictionary<string, int> LetterSteps = new()
    {
        ["FirstLetter"] = 0,
        ["SecondLetter"] = 1,
        ["ThirdLetter"] = 2,
        ["FourthLetter"] = 3,
        ["SecondWordFirstLetter"] = 0,
    };

    /// <summary>The word that is being laid.</summary>
    private StepLetterData? mCurrentStepLetterData;
    private char mCurrentLetter;
    private GridPosition mTargetGridPosition;

    /// <summary>Whether a letter is awaited at its place.</summary>
    private bool mIsLetterDue;

    private static ScrabbleManager pLetters => ScrabbleManager.pInstance!;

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
            // The word is whole: no letter more.
            pLetters.SetTrayTilesState(WidgetState.NOT_INTERACTIVE);
        }
        Say(step);
        FindWord();
        if (LetterSteps.TryGetValue(step._Name, out int place) && mCurrentStepLetterData is { } word)
        {
            pBoardControlsEnabled = false;
            (mCurrentLetter, mTargetGridPosition) = (word._StepWord[place], word._GridPositions[place]);
            AwaitLetter();
        }
        else if (step._Name is "FirstWordComplete" or "SecondWord")
        {
            pLetters.SetTrayTilesState(WidgetState.INTERACTIVE);
        }
        PointFor(step._Name);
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

    /// <summary>The party's specials come when the lesson needs them.</summary>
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

    private void Say(TutorialStep step)
    {
        string text = step._StepText.GetLocalizedString();
        Sprite? face = Runtime.Current.Assets.Load<Sprite>("Guide" + step._IconName);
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

    private void TellMistake()
    {
        _UIScrabbleTutorPanel.pVisible = true;
        _UIScrabbleTutorPanel.pColor = _IncorrectMessageBGColor;
        _UIScrabbleTutorPanel.pText = mCurrentStepLetterData!._IncorrectWordErrorMessage.GetLocalizedString();
    }

    /// <summary>Shows on the board where the letters of the step's word belong.</summary>
    private void FindWord()
    {
        StepLetterData? word = _StepLetterData.Find(record => record._StartStepIndex <= pStepIndex && pStepIndex <= record._EndStepIndex);
        if (word != mCurrentStepLetterData)
        {
            mCurrentStepLetterData = word;
            if (word is not null)
            {
                pLetters.SpawnGuideTiles(word._StepWord, word._GridPositions);
            }
        }
    }

    private void AwaitLetter()
    {
        mIsLetterDue = true;
        StartRoutine(pLetters.PlayTrailAnimation(mCurrentLetter, mTargetGridPosition, _TrailAnimationDuration));
    }

    private void OnTileDrop(Cell? cell)
    {
        if (!mIsLetterDue || pLetters.pCurrentActiveDragTile is not LetterTile letter)
        {
            return;
        }
        mIsLetterDue = false;
        if (cell != null && cell.pUiGrid == pLetters._WordGrid && cell._GridPosition == mTargetGridPosition)
        {
            letter.pState = WidgetState.NOT_INTERACTIVE;
            StartNextTutorial();
            return;
        }
        pLetters.SetTileToTray(letter, null);
        TellMistake();
        AwaitLetter();
    }

    /// <summary>Part of a word is no mistake: nothing is said while letters are missing.</summary>
    private void OnValidateMove(bool isValidWord, TipType tip)
    {
        if (mCurrentStepLetterData is not { } word || pLetters.pTentativeTiles.Count < word._StepWord.Length)
        {
            return;
        }
        if (!isValidWord)
        {
            TellMistake();
            return;
        }
        StartNextTutorial();
        mCurrentStepLetterData = null;
    }

    private void OnAttackStarted()
    {
        _UIScrabbleTutorPanel.pVisible = false;
        pLetters.SetTrayTilesState(WidgetState.INTERACTIVE);
    }

    private void OnEnemyAttackPhaseStarted() => LeaveStep("FirstAttack");

    private void OnUserTurnStarted()
    {
        // An enemy may fall before it could strike back.
        LeaveStep("FirstAttack");
        LeaveStep("FirstEnemyAttack", "SecondAttack");
    }

    private void OnWaveWipeEnd(int wave) => OnUserTurnStarted();

    private void OnSpecialInitiated(Character caster)
    {
        // Whoever takes his time may also be able to heal by now.
        if (caster.GetSpecialAbility(0)!.pData.pTargetType == TargetType.ENEMY)
        {
            LeaveStep("UseSpecialAbility");
        }
    }

    private void OnSpecialStarted(Character caster) => LeaveStep(TARGET_STEP);

    private void LeaveStep(params ReadOnlySpan<string?> steps)
    {
        if (steps.Contains(GetStepName()))
        {
            StartNextTutorial();
        }
    }
}
