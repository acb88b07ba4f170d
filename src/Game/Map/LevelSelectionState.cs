/*
 * Turns the state's parameters into a selection of land, difficulty and level, loads the level
 * screen and reacts to its events. Initialize sets the selection before it requests the prefab,
 * because the loaded callback and the loot search read it. The callback subscribes the handlers,
 * hides the screen and starts the loot search. Confirming a level stores it in the selection,
 * which then becomes the parameter of the next state. DeInitialize undoes the subscriptions and
 * clears the screen reference, which later callbacks test for null.
 */
using System.Linq;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>The hub state in which the player chooses a level. It keeps the selection for when the player returns.</summary>
public partial class LevelSelectionState : BaseStateLogic
{
    public string _LevelSelectionPrefabPath = "";
    public string _ResultScreenPrefabPath = "";

    private UiLevelSelect? mLevelSelectionUI;

    public SelectedLevelInfo? pSelectedLevelInfo { get; private set; }

    public override void Initialize(List<object?> stateParams)
    {
        LandData? land = stateParams.OfType<LandData>().FirstOrDefault();
        if (land != null)
        {
            // A land in the parameters replaces the whole object instead of changing it, so a loot
            // search that is still running can tell that its selection is outdated.
            pSelectedLevelInfo = new SelectedLevelInfo
            {
                _Land = land,
                _Difficulty = PlayerProgress.GetPlayerProgress()?.GetCurrentDifficulty(land) ?? GetDefaultDifficulty(land),
                _Level = stateParams.OfType<LevelData>().FirstOrDefault(),
            };
        }
        else
        {
            // Without a land in the parameters, an existing selection is kept. Just an entry with
            // no selection starts at the first land and its first difficulty.
            LandData first = GameData.pInstance!._LandData[0];
            pSelectedLevelInfo ??= new SelectedLevelInfo { _Land = first, _Difficulty = first._DifficultyLevels[0] };
            // The parameters of this state always contain the land.
            stateParams.Add(pSelectedLevelInfo._Land);
        }
        base.Initialize(stateParams);
        pStateManager.ShowTopHud(true);
        pStateManager.SetContent(_LevelSelectionPrefabPath, showLoadingGear: true, OnLevelSelectionUILoaded);
    }

    public override void DeInitialize()
    {
        base.DeInitialize();
        // The field is still null if the state is left before the prefab has loaded; no handler
        // was subscribed then.
        if (mLevelSelectionUI != null)
        {
            mLevelSelectionUI.OnLevelConfirmedEvent -= OnLevelConfirmed;
            mLevelSelectionUI.OnLevelSkipEvent -= OnLevelSkip;
            mLevelSelectionUI.OnDifficultySelectEvent -= OnDifficultySelect;
            mLevelSelectionUI.OnBackoutEvent -= OnLevelSelectionBackout;
        }
        mLevelSelectionUI = null;
        RemoveActionBar();
    }

    /// <summary>Returns the first difficulty if the player's progress isn't known, or the last one if the land is completed.</summary>
    private static DifficultyLevel GetDefaultDifficulty(LandData land) =>
        PlayerProgress.GetPlayerProgress() is null ? land._DifficultyLevels[0] : land._DifficultyLevels[^1];

    private void OnLevelSelectionUILoaded(UI? ui, object? userData)
    {
        mLevelSelectionUI = (UiLevelSelect)ui!;
        mLevelSelectionUI.SetSkipTicketCount(GetSkipTicketQuantity());
        mLevelSelectionUI.OnLevelConfirmedEvent += OnLevelConfirmed;
        mLevelSelectionUI.OnLevelSkipEvent += OnLevelSkip;
        mLevelSelectionUI.OnDifficultySelectEvent += OnDifficultySelect;
        mLevelSelectionUI.OnBackoutEvent += OnLevelSelectionBackout;
        mAdditionalUI.Add(mLevelSelectionUI);
        // It is still empty.
        mLevelSelectionUI.pVisible = false;
        LoadLootThenShowLevels();
        UiPreBattle.Preload();
    }

    /// <summary>Points a running tutorial at the first level and locks the others.</summary>
    private static void HandOverToTutorial(UIMenu menu)
    {
        LevelSelectTutorialManager? tutorial = LevelSelectTutorialManager.pInstance;
        if (tutorial == null)
        {
            return;
        }
        // Index 0 stays unlocked: with five levels, the range covers the four from index 1. The
        // menu needs at least one child, because GetRange throws on a count of -1.
        menu.pChildWidgets.GetRange(1, menu.pChildWidgets.Count - 1).ForEach(level => tutorial.LockWidget(level));
        tutorial.StartStepAt(LevelSelectTutorialManager.LEVEL, menu.pChildWidgets[0]);
    }

    private void OnLevelConfirmed(LevelData level)
    {
        pSelectedLevelInfo!._Level = level;
        pStateManager.SetState(HubState.PRE_BATTLE, pSelectedLevelInfo);
    }

    private void OnDifficultySelect(DifficultyLevel difficulty) => pSelectedLevelInfo!._Difficulty = difficulty;

    private void OnLevelSelectionBackout()
    {
        pStateManager.SetBottomActionBar(null, instantiate: false);
        pStateManager.SetState(HubState.WORLD_MAP);
    }
}
