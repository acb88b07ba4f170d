using Brindlemoor.Screens;

namespace Brindlemoor.Battles;

public partial class GameManager
{
    private ScreenRequest? mResultRequest;
    private UiResultScreen? mResultScreen;

    /// <summary>Stores the result until the server has confirmed it.</summary>
    private LevelReport? mReport;

    /// <summary>Loads what follows the battle while the player still sees its end.</summary>
    private void PreloadResults()
    {
        ResourceManager.KeepInScene(_ResultScreenPrefabPath);
        UiRewardDisplay.Preload();
        if (StateManager.pInstance != null)
        {
            StateManager.pInstance.PreloadScene(HubState.MAIN);
        }
    }

    private void ShowResults()
    {
        mResultRequest = ScreenRequest.For<UiResultScreen>(
            _ResultScreenPrefabPath,
            screen =>
            {
                mResultScreen = screen;
                screen.pLootRarityList = _CollectedLootBoxList;
                screen.pReport = mReport;
                screen.Show(mGameWon, pCurrentLevelInfo, pIsFirstAttempt);
            },
            // The hub sends the stored result later.
            static () => StateManager.pInstance!.SetState(HubState.MAIN));
        mResultRequest.Send();
    }

    private void CloseResults()
    {
        if (mResultScreen != null)
        {
            mResultScreen.Dismiss();
        }
        mResultScreen = null;
    }
}
