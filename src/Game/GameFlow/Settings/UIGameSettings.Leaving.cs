/*
 * Carries out the ways to leave from the settings: quitting, logging out, or moving to another hub
 * state, after which the settings screen destroys itself.
 */
using Brindlemoor.Battles;

namespace Brindlemoor.GameFlow;

// What the confirmation dialogs call by name.
public partial class UIGameSettings
{
    public void ExitGame() => Runtime.Current.Quit();

    public void LogOut()
    {
        GameManager.pGameMode = GameMode.NORMAL;
        GameUtilities.LogOutAndReload(deleteCredential: true);
    }

    public void LoadHub() => Leave(HubState.MAIN);

    public void LoadLevelSelection() => Leave(HubState.LEVEL_SELECTION);

    private void Leave(HubState state)
    {
        StateManager.pInstance!.SetState(state);
        Destroy(Owner);
    }

    /// <summary>
    /// The dialog reports to Owner by method name, so yesMessage must match a method exactly, such
    /// as "LoadHub"; renaming one means changing its callers' strings too.
    /// </summary>
    private void Confirm(LocaleString title, LocaleString message, string yesMessage) =>
        GameUtilities.DisplayGenericDB("PfUIGenericDB", message.GetLocalizedString(), title.GetLocalizedString(), Owner, null, yesMessage, "OnNo");
}
