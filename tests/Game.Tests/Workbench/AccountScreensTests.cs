/*
 * Walks through the login screens of the workbench by tapping tabs and buttons, and goes back with
 * the Escape key. The steps build on each other, because each screen is reached from the one
 * before it.
 */
namespace Game.Tests.Workbench;

public sealed class AccountScreensTests
{
    [Fact]
    public void Each_login_screen_leads_to_the_others_and_back_to_the_game()
    {
        using var stage = new WorkbenchStage("Accounts");
        stage.Tap("Register");
        UILoginRegisterCommon screens = UILoginRegisterCommon.pInstance!;
        Assert.True(screens._UIRegister.pVisibleInHierarchy);
        stage.Tap("LoginTab");
        Assert.True(screens._UILogin.pVisibleInHierarchy);
        Assert.False(screens.pVisible);
        stage.Tap("Forgotten");
        Assert.True(screens._UIPasswordRecover.pVisibleInHierarchy);
        Escape(stage);
        Assert.True(screens._UILogin.pVisibleInHierarchy);
        // Changing tabs must not add steps to go back through: one Escape is enough to close the
        // popup.
        stage.Tap("RegisterTab");
        stage.Tap("LoginTab");
        Escape(stage);
        Assert.True(LoginPopup.pInstance == null);

        stage.Tap("Children");
        // The first popup has been closed, so the instance must be read again.
        screens = UILoginRegisterCommon.pInstance!;
        Assert.Equal("Bartholomew-Ale", screens._UIChildLogin._UIChildSelectionMenu.GetWidgetAt(2)!.pText);
        Tap(stage, screens._UIChildLogin._BtnAddChild);
        Assert.True(screens._UIAddChild.pVisibleInHierarchy);
        Escape(stage);
        Assert.True(screens._UIChildLogin.pVisibleInHierarchy);
        Escape(stage);
        Assert.True(screens._UILogin.pVisibleInHierarchy);
    }

    private static void Escape(WorkbenchStage stage)
    {
        stage.Hand.Type("", KeyCode.Escape);
        stage.Hand.Wait(0.1f);
    }

    /// <summary>
    /// Taps an element by reference. Unlike the stage's own Tap, it leaves checking the log to a
    /// later step.
    /// </summary>
    private static void Tap(WorkbenchStage stage, Component target)
    {
        stage.Hand.Tap(target);
        stage.Hand.Wait(0.1f);
    }
}
