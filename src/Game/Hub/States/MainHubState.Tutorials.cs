using Brindlemoor.Items;
using Brindlemoor.Screens;

namespace Brindlemoor.GameFlow;

public partial class MainHubState
{
    public string _LevelSelectTutorialPrefabPath = "";
    public string _TrainingTutorialPrefabPath = "";
    public string _SummonsTutorialPrefabPath = "";
    public string _AscendTutorialPrefabPath = "";
    public string _NewUserPowerUpSelectionTutorialPath = "";
    public string _ExistingUserPowerUpSelectionTutorialPath = "";

    /// <summary>Whether the tutorial is incomplete and has a prefab.</summary>
    private static bool IsDue(string key, string path) => path.Length > 0 && !UserState.TutorialComplete(key);

    /// <summary>Deletes unfinished tutorials, because they start again from a new copy.</summary>
    private static void EndTutorials() => Array.ForEach(Finder.AllOfType<PointerTutorial>(), static lesson => lesson.DeleteInstance());

    private static bool HasLeader() => CharacterInventoryManager.pInstance != null && CharacterInventoryManager.pInstance.pLeaderInParty is not null;

    /// <summary>Whether the player has a card that the tutorials can consume.</summary>
    private static bool HasSpareCard() => CharacterInventoryManager.pInstance != null && CharacterInventoryManager.pInstance.GetSpareCards().Length > 0;

    /// <summary>Loads a tutorial. <paramref name="onDone"/> is called even if that fails.</summary>
    private static void LoadTutorial<T>(
        string path, Action<T> onLoaded, Action? onDone = null, bool showLoadingGear = true) where T : Veltrix.Tutorials.TutorialManager =>
        ScreenRequest.For<T>(
            path,
            tutorial =>
            {
                onLoaded(tutorial);
                onDone?.Invoke();
            },
            onGivenUp: () => onDone?.Invoke(),
            showLoadingGear).Send();

    private static void Begin(Veltrix.Tutorials.TutorialManager tutorial)
    {
        AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_START, tutorial._TutIndexKeyName, 0);
        tutorial.PlayTutorial();
    }

    /// <summary>Whether the player owns the power-up that the tutorial on choosing power-ups needs.</summary>
    private static bool HasTutorialPowerUp() =>
        Array.Exists(GameData.pInstance!._PowerUps, static powerUp =>
            powerUp._Name == PowerUpSelectionTutorialManager.POWER_UP && CommonInventoryData.pInstance.GetQuantity(powerUp._Id) > 0);

    /// <summary>
    /// Starts the tutorial that is due, as soon as the three screens of the hub are loaded. The conditions must exclude each other,
    /// because each running tutorial shows a hand of its own.
    /// </summary>
    private void CheckTutorialReady()
    {
        if (mUiMainTopHUD == null || mUiMainBottomHUD == null || mUiMainHub == null)
        {
            return;
        }
        UiMainHub hub = mUiMainHub;
        UiMainBottomHUD bottomHud = mUiMainBottomHUD;
        GameData data = GameData.pInstance!;
        string powerUpTutorial = mCurrentLandIndex == 0 && mLevelIndex == 1 ? _NewUserPowerUpSelectionTutorialPath
            : (mCurrentLandIndex != 0 || mLevelIndex >= 3) && !UiPreBattle.ConflictsWithTutorial() ? _ExistingUserPowerUpSelectionTutorialPath
            : "";
        if (IsDue(data._LevelSelectTutorialKey, _LevelSelectTutorialPrefabPath) && HasLeader())
        {
            LoadTutorial<LevelSelectTutorialManager>(_LevelSelectTutorialPrefabPath, tutorial =>
            {
                tutorial._Target = hub._BtnWorld;
                Begin(tutorial);
            });
        }
        else if (IsDue(data._PowerUpSelectionTutorialKey, powerUpTutorial) && HasTutorialPowerUp())
        {
            // It stays paused until the player is before a battle, and doesn't prevent other tutorials from starting.
            LoadTutorial<PowerUpSelectionTutorialManager>(powerUpTutorial, tutorial => tutorial.PauseTutorial(), showLoadingGear: false);
        }
        if (mLevelIndex == 3 && IsDue(data._SummonsTutorialTutorialKey, _SummonsTutorialPrefabPath))
        {
            if (CommonInventoryData.pInstance.GetItems(ItemCategory.COMMON_SUMMON_TOKEN) is null or [])
            {
                VlxDebug.LogError("Common Summon Token Not Found!");
                // The player has already used all of them, and so knows what the tutorial explains.
                UserState.AddTutorial(data._SummonsTutorialTutorialKey);
            }
            else
            {
                LoadTutorial<SummonsTutorialManager>(_SummonsTutorialPrefabPath, tutorial =>
                {
                    Begin(tutorial);
                    tutorial.pTarget = bottomHud._Summons;
                });
            }
        }
        if (mLevelIndex == 2 && IsDue(data._EvolveTutorialKey, _AscendTutorialPrefabPath) && HasSpareCard())
        {
            LoadTutorial<AscendTutorialManager>(_AscendTutorialPrefabPath, tutorial =>
            {
                tutorial.pTarget = bottomHud._Team;
                Begin(tutorial);
            });
        }
    }
}
