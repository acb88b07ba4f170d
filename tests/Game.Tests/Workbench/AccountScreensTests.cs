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
        Tap(stage, screens._UIPasswordRecover._BtnClose);
        Assert.True(screens._UILogin.pVisibleInHierarchy);
        Tap(stage, screens._BackButton!);
        Assert.True(LoginPopup.pInstance == null);

        stage.Tap("Children");
        screens = UILoginRegisterCommon.pInstance!;
        Assert.Equal("Bartholomew-Ale", screens._UIChildLogin._UIChildSelectionMenu.GetWidgetAt(2)!.pText);
        Tap(stage, screens._UIChildLogin._BtnAddChild);
        Assert.True(screens._UIAddChild.pVisibleInHierarchy);
        Tap(stage, screens._UIAddChild._Close);
        Tap(stage, screens._UIChildLogin._BtnClose);
        Assert.True(screens._UILogin.pVisibleInHierarchy);
    }

    private static void Tap(WorkbenchStage stage, Component target)
    {
        stage.Hand.Tap(target);
        stage.Hand.Wait(0.1f);
    }
}
