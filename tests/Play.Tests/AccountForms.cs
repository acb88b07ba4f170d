/*
 * Drives the game's account screens the way a player would, with the hand of the GameRun it is
 * given. The register and login forms must be on the screen before Register or LogIn is called,
 * because both reach them through Screens. Neither waits for an outcome, so the caller has to, for
 * example with ReadMessage. ChangePassword goes past the screens and calls LoginManager directly.
 */
using Brindlemoor.GameFlow;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Fills in the account forms, which the player opens from the settings.</summary>
internal sealed class AccountForms(GameRun run)
{
    public static UILoginRegisterCommon Screens => UILoginRegisterCommon.pInstance!;

    public static string Message => Finder.OfType<UIGenericDB>()!._TxtDialog!.pText;

    public static void Fill(UIEditBox box, string text) => box.pText = text;

    public void Tap(UIWidget widget)
    {
        run.Hand.Wait(0.3f);
        run.Hand.Tap(widget);
        run.Hand.Wait(0.3f);
    }

    public UIGameSettings OpenSettings()
    {
        run.Tap("Settings");
        return run.WaitFor<UIGameSettings>();
    }

    public void OpenForms()
    {
        Tap(OpenSettings()._BtnRegister);
        run.WaitUntil(() => LoginPopup.pInstance != null);
    }

    public void Register(string name, string email, string password)
    {
        UIRegister form = Screens._UIRegister;
        Fill(form._TxtPlayerFirstName, name);
        Fill(form._TxtEmail, email);
        Fill(form._TxtPassword, password);
        run.SaveScreenshot("account register");
        Tap(form._BtnRegister);
    }

    public void LogIn(string name, string password)
    {
        Fill(Screens._UILogin._TxtEmail, name);
        Fill(Screens._UILogin._TxtPassword, password);
        Tap(Screens._UILogin._BtnLogin);
    }

    /// <summary>Changes the password, and returns whether the game got a confirmation.</summary>
    public bool ChangePassword(string currentPassword, string newPassword)
    {
        // Null means that no answer has come yet. A refusal is false and ends the wait too, which
        // a plain bool could not tell from waiting.
        bool? isChanged = null;
        LoginManager.pInstance!.UpdateParent(currentPassword, newPassword, response => isChanged = response._Status);
        run.WaitUntil(() => isChanged is not null);
        return isChanged!.Value;
    }

    /// <summary>Logs out, and stays at the title screen.</summary>
    public void LogOut()
    {
        Tap(OpenSettings()._BtnLogout);
        Tap(Finder.OfType<UIGenericDB>()!._BtnYes!);
        run.WaitUntil(() => run.IsSceneReady("Login"));
    }

    /// <summary>Waits for a message, closes it and returns its text.</summary>
    public string ReadMessage(string what)
    {
        run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null, what);
        // The text is read before the tap on OK, because Message looks up the open dialog anew and
        // has nothing to read once that is closed.
        string text = Message;
        run.SaveScreenshot("account " + what);
        Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        return text;
    }
}
