using Backend.Faults;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A guest registers, logs out and in again, and a second player of the family joins.</summary>
public sealed class FamilyTests : IDisposable
{
    /// <summary>A little longer than an account stays closed.</summary>
    private const float LOCK_SECONDS = 310f;

    private readonly GameRun run = new(later: TitanJourneyTests.WhileATitanIsAwake());
    private readonly Newcomer player;
    private readonly AccountHand hand;

    public FamilyTests()
    {
        player = new Newcomer(run);
        hand = new AccountHand(run);
    }

    private static UILoginRegisterCommon Screens => AccountHand.Screens;

    public void Dispose() => run.Dispose();

    [Fact]
    public void Everyone_of_a_family_finds_their_own_game_again()
    {
        Assert.Null(player.Start());
        string robin = UserInfo.pInstance!.UserID;
        GamePairData.pPairData!.SetValueAndSave("Test", "robin's");

        RegisterRobin();
        Assert.Equal(("Robin", robin, "robin's"), Arrive());

        LogOut();
        (string guestName, string guest, string left) = Arrive();
        Assert.Equal(("Guest", ""), (guestName, left));
        Assert.NotEqual(robin, guest);

        hand.OpenForms();
        hand.Tap(Screens._BtnLoginTab);
        hand.LogIn("Robin", "leather");
        run.PlayUntil(() => Finder.OfType<UIGenericDB>() != null, "the refusal");
        run.Show("family 2 refusal");
        hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        hand.LogIn("robin@example.com", "feather");
        UIChildLogin family = Screens._UIChildLogin;
        run.PlayUntil(() => family.pVisibleInHierarchy, "the choice of the player");
        run.Show("family 3 choice");
        hand.Tap(family._BtnAddChild);

        UIAddChild another = Screens._UIAddChild;
        AccountHand.Fill(another._TxtChildName, "Marigold");
        foreach (UIDropDown menu in new[] { another._YearMenu, another._MonthMenu, another._DateMenu })
        {
            menu.pSelectedWidget = menu._Menu.GetWidgetAt(11);
        }
        run.Show("family 4 another");
        hand.Tap(another._BtnAddPlayer);
        run.PlayUntil(() => family.pVisibleInHierarchy, "the choice of the player");
        hand.Tap(family._UIChildSelectionMenu.FindWidget("ChildItem_Marigold")!);
        hand.Tap(family._BtnPlay);
        // She takes over what the guest has begun.
        Assert.Equal(("Marigold", guest, ""), Arrive());
        Assert.True(!run.Errors.Any(), string.Join("\n", run.Errors));
    }

    /// <summary>Missions, challenges, offers, the titan, the days in a row and the boxes belong to whoever has begun them.</summary>
    [Fact]
    public void Everyone_has_events_of_their_own()
    {
        Assert.Null(player.Start());
        Begin(steps: 2);
        string robins = Describe();

        RegisterRobin();
        Assert.Equal(robins, Describe());

        LogOut();
        Assert.Contains("Titan: -1, 0 times", Describe());
        Begin(steps: 1);
        string guests = Describe();

        hand.OpenForms();
        hand.Tap(Screens._BtnLoginTab);
        hand.LogIn("Robin", "feather");
        Assert.Equal(robins, Describe());
        LogOut();
        Assert.Equal(guests, Describe());
    }

    [Fact]
    public void Linked_accounts_keep_their_own_games()
    {
        Assert.Null(player.Start());
        Begin(steps: 2);
        RegisterRobin();
        string robins = Describe();
        LogOut();
        Describe();
        Begin(steps: 1);
        Register("Ada", "ada@example.com", "marbles");
        string adas = Describe();

        UIAccountLinking linking = OpenLinking();
        Link(linking, "Robin", "leather");
        run.PlayUntil(() => Finder.OfType<UIGenericDB>() != null, "the refusal");
        Assert.Equal(linking._InvalidUserNamePassword.GetLocalizedString(), Finder.OfType<UIGenericDB>()!._TxtDialog!.pText);
        hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        Link(linking, "Robin", "feather");
        run.PlayUntil(() => linking == null, "the link");
        Assert.Equal("robin@example.com", Finder.OfType<UIGameSettings>()!._WumbleUserName.pText);
        run.Show("family 5 linked");
        hand.Tap(Finder.OfType<UIGameSettings>()!._BackButton!);
        Assert.Equal(adas, Describe());
        Assert.Equal("Ada", UserInfo.pInstance!.Username);

        LogOut();
        Describe();
        hand.OpenForms();
        hand.Tap(Screens._BtnLoginTab);
        hand.LogIn("Robin", "feather");
        Assert.Equal(robins, Describe());
        LogOut();
        Describe();
        hand.OpenForms();
        hand.Tap(Screens._BtnLoginTab);
        hand.LogIn("Ada", "marbles");
        Assert.Equal(adas, Describe());
        Assert.True(LoginManager.pInstance!.IsAccountLinked);
    }

    [Fact]
    public void Who_never_heard_that_the_password_was_changed_still_comes_in()
    {
        Assert.Null(player.Start());
        RegisterRobin();
        Arrive();
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "UpdateParent"));
        Assert.False(hand.ChangePassword("feather", "acorns"));
        run.Backend.Faults.Clear();
        // Another try fails, as the old password is none any more.
        Assert.False(hand.ChangePassword("feather", "beechnuts"));
        GameUtilities.LogOutAndReload();
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        Assert.Null(player.Reach(() => player.IsHome));
        Assert.Equal(("Robin", "acorns"), (UserInfo.pInstance!.Username, LoginManager.pPassword));
    }

    [Fact]
    public void Who_guesses_too_often_has_to_wait_even_with_the_right_password()
    {
        Assert.Null(player.Start());
        RegisterRobin();
        Arrive();
        GameUtilities.LogOutAndReload(deleteCredential: true);
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        Assert.Null(player.Reach(() => player.IsHome));
        hand.OpenForms();
        hand.Tap(Screens._BtnLoginTab);
        List<string> answers = [];
        foreach (string password in (string[])[.. Enumerable.Repeat("leather", 5), "feather"])
        {
            hand.LogIn("Robin", password);
            run.PlayUntil(() => Finder.OfType<UIGenericDB>() != null, "the refusal");
            answers.Add(Finder.OfType<UIGenericDB>()!._TxtDialog!.pText);
            hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        }
        Assert.NotEqual(answers[0], answers[^1]);
        run.Hand.Wait(LOCK_SECONDS);
        hand.LogIn("Robin", "feather");
        Assert.Equal("Robin", Arrive().Name);
    }

    [Fact]
    public void A_registered_player_is_the_same_after_the_reload_that_follows_a_long_pause()
    {
        Assert.Null(player.Start());
        RegisterRobin();
        (string Name, string Id, string Kept) before = Arrive();
        GameDataConfig.pInstance!.ReloadOnMinimizeScenes.SceneNames = ["Hub"];
        run.Game.NotifyPaused(true);
        run.Hand.Wait(17f);
        run.Game.NotifyPaused(false);
        Assert.True(ResourceManager.pLevelLoading);
        run.PlayUntil(() => run.IsSceneReady("Hub"), "the forest");
        Assert.Equal(before, Arrive());
    }

    private UIAccountLinking OpenLinking()
    {
        run.Tap("Settings");
        run.PlayUntil(() => Finder.OfType<UIGameSettings>() != null, "the settings");
        hand.Tap(Finder.OfType<UIGameSettings>()!._BtnWumbleLink);
        return run.WaitFor<UIAccountLinking>();
    }

    private void Link(UIAccountLinking screen, string name, string password)
    {
        AccountHand.Fill(screen._TxtUserName, name);
        AccountHand.Fill(screen._TxtPassword, password);
        hand.Tap(screen._BtnSubmit);
    }

    private void RegisterRobin() => Register("Robin", "robin@example.com", "feather");

    private void Register(string name, string email, string password)
    {
        hand.OpenForms();
        hand.Register(name, email, password);
    }

    private void LogOut()
    {
        hand.LogOut();
        run.Tap("TapToStart");
    }

    /// <summary>Begins some of everything that lasts for days.</summary>
    private void Begin(int steps)
    {
        run.PlayUntil(static () => RewardManager.pInstance!.pActiveMissions is not null && CrossOverEventManager.pInstance!.IsEventStarted(), "the missions");
        NoticeRun.WinLevels();
        NoticeRun.ComeHome();
        run.PassNotices();
        foreach (DailyMissionTask mission in (DailyMissionTask[])[RewardManager.pInstance!.pActiveMissions!._ActiveMissions[0], CrossOverEventManager.pInstance!.pActiveMissions!._ActiveMissions[0]])
        {
            MissionSteps.Add(mission, points: steps);
        }
        DailyBonusAndPromo.pInstance!.StartOffers((PromoPackageTriggerType.Level, 5));
        BossBattleManager.pInstance!.SetupNewSoloTitanEvent();
        BossBattleManager.pInstance.SetBossBattleKillCount(steps);
        SoloTitanTokenManager.pInstance!.RemoveToken(steps);
        RewardManager.pInstance.UpdateParentLootBoxPoints(steps);
        run.Hand.Wait(2f);
    }

    private string Describe()
    {
        run.PlayUntil(static () => LoginPopup.pInstance == null, "the end of the registration");
        Assert.Null(player.Reach(() => player.IsHome));
        run.PlayUntil(static () => RewardManager.pInstance!.pActiveMissions is not null && CrossOverEventManager.pInstance!.IsEventStarted(), "the missions");
        run.Hand.Wait(1f);
        BossBattleManager titans = BossBattleManager.pInstance!;
        DailyBonusAndPromo bonus = DailyBonusAndPromo.pInstance!;
        return $"""
            Missions: {Tell(RewardManager.pInstance!.pActiveMissions!)}
            Challenges: {Tell(CrossOverEventManager.pInstance!.pActiveMissions!)}
            Offers: {string.Join(", ", bonus.GetActivePromoPackageOffers().Select(static offer => $"{offer.ItemID} since {offer.GetOfferDetails()!.mOfferStartTime}"))}
            Titan: {titans.pBossEventProgress.EventID}, {titans.pBossEventProgress.KillCount} times, {SoloTitanTokenManager.pInstance!.pSoloTitanTokens} tokens
            Bonus: {bonus.pCurrentDayCount} days, next {bonus.pDayCount}
            Boxes: {RewardManager.GetDailyRewardIndex()}, {RewardManager.GetParentLootBoxDetails()}
            Money: {Money.pGameCurrency}, {Money.pCashCurrency}
            """;

        static string Tell(ActiveDailyMissionTasks set) => string.Join(", ", set._ActiveMissions.Select(static mission => $"{mission._TaskCode} {mission.pTotalCounter}"));
    }

    /// <summary>Waits for the forest, and tells whose it is: the name, the id and what was kept.</summary>
    private (string Name, string Id, string Kept) Arrive()
    {
        run.PlayUntil(() => LoginPopup.pInstance == null && player.IsHome, "the forest");
        return (UserInfo.pInstance!.Username!, UserInfo.pInstance.UserID, GamePairData.pPairData!.GetStringValue("Test", ""));
    }
}
