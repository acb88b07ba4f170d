/*
 * Carries out the ways out of the game: quitting, logging out, or going to the hub or the level
 * selection. Confirm opens a dialog that gets the name of the method to run on yes. Quitting and
 * changing the state first report an abandoned level, while logging out does not.
 */
using Brindlemoor.Battles;

namespace Brindlemoor.GameFlow;

// Methods that the confirmation dialogs call by name.
public partial class UIGameSettings
{
    public void ExitGame()
    {
        ReportQuit();
        Runtime.Current.Quit();
    }

    public void LogOut()
    {
        GameManager.pGameMode = GameMode.NORMAL;
        GameUtilities.LogOutAndReload(deleteCredential: true);
        Destroy(Owner);
    }

    public void LoadHub()
    {
        // A solo titan battle has its own quit report and ends its high scores with send set to
        // false before the common steps.
        if (GameManager.pInstance != null && GameManager.pGameMode == GameMode.SOLO_TITAN)
        {
            if (BossBattleManager.pInstance != null)
            {
                BossBattleManager.pInstance.SetBossBattleAnalytics("Quit");
            }
            GameManager.pInstance.SendHighScores(send: false);
        }
        Leave(HubState.MAIN);
    }

    public void LoadLevelSelection() => Leave(HubState.LEVEL_SELECTION);

    private static void ReportQuit()
    {
        // Outside a battle there is no level to report.
        if (StateManager.pInstance!.pState == HubState.BATTLE && GameManager.pInstance != null)
        {
            Dictionary<string, object> parameters = GameManager.pInstance.GetAnalyticsParams(
                won: false, havePlayedTime: true, havePartySize: false, out string levelName);
            AnalyticAgent.LogProgressionEvent(EngineProgressionEvent.LEVEL_QUIT, levelName, parameters);
        }
    }

    private void Leave(HubState state)
    {
        // The report must come before the state changes, because it is made only while the state
        // is still BATTLE.
        ReportQuit();
        StateManager.pInstance!.SetState(state);
        Destroy(Owner);
    }

    private void Confirm(LocaleString title, LocaleString message, string yesMessage) =>
        GameUtilities.DisplayGenericDB(
            "PfUIGenericDB", message.GetLocalizedString(), title.GetLocalizedString(), Owner, null, yesMessage, GameUtilities.JUST_CLOSE);
}
