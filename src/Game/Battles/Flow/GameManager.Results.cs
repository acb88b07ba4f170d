using Brindlemoor.Screens;

namespace Brindlemoor.Battles;

public partial class GameManager
{
    private ScreenRequest? mResultRequest;
    private UiResultScreen? mResultScreen;

    /// <summary>Notes the result for the services.</summary>
    private LevelReport? mReport;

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
            // The hub's scene makes up for what is noted.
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
