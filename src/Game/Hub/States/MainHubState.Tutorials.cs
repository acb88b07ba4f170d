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

    /// <summary>A tutorial that is not done and for which there is a template.</summary>
    private static bool IsDue(string key, string path) => path.Length > 0 && !UserState.TutorialComplete(key);

    /// <summary>A lesson that the player has left begins anew, and so from a copy of its own.</summary>
    private static void EndLessons() => Array.ForEach(Finder.AllOfType<PointerTutorial>(), static lesson => lesson.DeleteInstance());

    private static bool HasLeader() => CharacterInventoryManager.pInstance != null && CharacterInventoryManager.pInstance.pLeaderInParty is not null;

    /// <summary>Whether the player has a card of which a lesson can show the use: one that is no leader and in no party.</summary>
    private static bool HasSpareCard()
    {
        CharacterInventoryManager? parties = CharacterInventoryManager.pInstance;
        UserItemData[] cards = CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID) ?? [];
        return parties != null && Array.Exists(cards, card => !card.Item.HasCategory(ItemCategory.WUMBLE_LEADER) && !parties.IsItemInAnyParty(card.UserInventoryID));
    }

    /// <summary>Loads a tutorial; what comes then also comes when there is none to be had.</summary>
    private static void LoadTutorial<T>(string path, Action<T> onLoaded, Action? then = null, bool showLoadingGear = true) where T : Veltrix.Tutorials.TutorialManager =>
        ScreenRequest.For<T>(
            path,
            tutorial =>
            {
                onLoaded(tutorial);
                then?.Invoke();
            },
            onGivenUp: () => then?.Invoke(),
            showLoadingGear).Send();

    private static void Begin(Veltrix.Tutorials.TutorialManager tutorial)
    {
        AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_START, tutorial._TutIndexKeyName, 0);
        tutorial.PlayTutorial();
    }

    /// <summary>Whether the player owns what the lesson on choosing power-ups takes along.</summary>
    private static bool HasLessonPowerUp() =>
        Array.Exists(GameData.pInstance!._PowerUps, static powerUp => powerUp._Name == PowerUpSelectionTutorialManager.POWER_UP && CommonInventoryData.pInstance.GetQuantity(powerUp._Id) > 0);

    private void CheckTutorialReady()
    {
        if (mUiMainTopHUD == null || mUiMainBottomHUD == null || mUiMainHub == null)
        {
            return;
        }
        UiMainHub hub = mUiMainHub;
        UiMainBottomHUD bar = mUiMainBottomHUD;
        GameData data = GameData.pInstance!;
        string powerUpTutorial = mCurrentLandIndex == 0 && mLevelIndex == 1 ? _NewUserPowerUpSelectionTutorialPath
            : (mCurrentLandIndex != 0 || mLevelIndex >= 3) && !UiPreBattle.IsLessonPlaceTaken() ? _ExistingUserPowerUpSelectionTutorialPath
            : "";
        if (IsDue(data._LevelSelectTutorialKey, _LevelSelectTutorialPrefabPath) && HasLeader())
        {
            LoadTutorial<LevelSelectTutorialManager>(_LevelSelectTutorialPrefabPath, tutorial =>
            {
                tutorial._Target = hub._BtnWorld;
                Begin(tutorial);
            });
        }
        else if (IsDue(data._PowerUpSelectionTutorialKey, powerUpTutorial) && HasLessonPowerUp())
        {
            // It waits until the player is before a battle, and keeps no other lesson from beginning.
            LoadTutorial<PowerUpSelectionTutorialManager>(powerUpTutorial, tutorial => tutorial.PauseTutorial(), showLoadingGear: false);
        }
        if (mLevelIndex == 3 && IsDue(data._SummonsTutorialTutorialKey, _SummonsTutorialPrefabPath))
        {
            if (CommonInventoryData.pInstance.GetItems(ItemCategory.COMMON_SUMMON_TOKEN) is null or [])
            {
                VlxDebug.LogError("Common Summon Token Not Found!");
            }
            else
            {
                LoadTutorial<SummonsTutorialManager>(_SummonsTutorialPrefabPath, tutorial =>
                {
                    Begin(tutorial);
                    tutorial.pTarget = bar._Summons;
                });
            }
        }
        if (mLevelIndex == 2 && IsDue(data._EvolveTutorialKey, _AscendTutorialPrefabPath) && HasSpareCard())
        {
            LoadTutorial<AscendTutorialManager>(_AscendTutorialPrefabPath, tutorial =>
            {
                tutorial.pTarget = bar._Team;
                Begin(tutorial);
            });
        }
    }
}
