/*
 * Checks that account changes (registering, logging out and in, linking, changing a password,
 * reloading) leave each player's data with its owner. A test presses the account forms through
 * hand, brings the game to the hub with player, and compares what WaitForHub or Describe returns
 * before and after the change. The helpers that log out, register or link don't wait for the
 * result, so a call that waits has to follow before the state is read or changed again.
 * MakeProgress gives accounts different amounts of progress, so that mixed-up data shows as a
 * different description.
 */
using Backend.Faults;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A guest registers, logs out and in again, and a second player is added to the family account.</summary>
public sealed class FamilyTests : IDisposable
{
    /// <summary>Seconds to wait, a little longer than an account stays locked.</summary>
    private const float LOCK_SECONDS = 310f;

    /// <summary>
    /// xUnit creates a new instance of the class for each test, so no test sees another's accounts.
    /// The clock is moved ahead so that the titan event is running when MakeProgress sets it up.
    /// </summary>
    private readonly GameRun run = new(later: TitanJourneyTests.TimeUntilTitanIsAwake());
    private readonly Newcomer player;
    private readonly AccountForms hand;

    public FamilyTests()
    {
        player = new Newcomer(run);
        hand = new AccountForms(run);
    }

    private static UILoginRegisterCommon Screens => AccountForms.Screens;

    public void Dispose() => run.Dispose();

    /// <summary>
    /// Follows the value stored under "Test" and the user ID: registering must keep both, logging
    /// out must give a new ID without the value, and a player added later must take over that
    /// guest's ID.
    /// </summary>
    [Fact]
    public void Each_player_of_a_family_account_keeps_their_own_game()
    {
        Assert.Null(player.Start());
        string robinId = UserInfo.pInstance!.UserID;
        GamePairData.pPairData!.SetValueAndSave("Test", "robin's");

        // Registering turns the guest into Robin's account instead of creating another, so the ID
        // stays the same.
        RegisterRobin();
        Assert.Equal(("Robin", robinId, "robin's"), WaitForHub());

        LogOut();
        (string guestName, string guestId, string storedValue) = WaitForHub();
        Assert.Equal(("Guest", ""), (guestName, storedValue));
        Assert.NotEqual(robinId, guestId);

        hand.OpenForms();
        hand.Tap(Screens._BtnLoginTab);
        // The failed try comes first, and its message is read before the next one. The second try
        // uses the email address, so name and address both have to work for logging in.
        hand.LogIn("Robin", "leather");
        hand.ReadMessage("wrong password");
        hand.LogIn("robin@example.com", "feather");
        UIChildLogin playerChoice = Screens._UIChildLogin;
        run.WaitUntil(() => playerChoice.pVisibleInHierarchy);
        run.SaveScreenshot("family 3 choice");
        hand.Tap(playerChoice._BtnAddChild);

        UIAddChild addPlayerScreen = Screens._UIAddChild;
        AccountForms.Fill(addPlayerScreen._TxtChildName, "Marigold");
        foreach (UIDropDown menu in new[] { addPlayerScreen._YearMenu, addPlayerScreen._MonthMenu, addPlayerScreen._DateMenu })
        {
            // The same index is used for year, month and date, so each menu needs an entry there.
            menu.pSelectedWidget = menu._Menu.GetWidgetAt(11);
        }
        run.SaveScreenshot("family 4 another");
        hand.Tap(addPlayerScreen._BtnAddPlayer);
        run.WaitUntil(() => playerChoice.pVisibleInHierarchy);
        // The entries of the choice are named after their players, so the name has to match the
        // one filled in above.
        hand.Tap(playerChoice._UIChildSelectionMenu.FindWidget("ChildItem_Marigold")!);
        hand.Tap(playerChoice._BtnPlay);
        // The new player takes over the guest's progress.
        Assert.Equal(("Marigold", guestId, ""), WaitForHub());
        Assert.True(!run.Errors.Any(), string.Join("\n", run.Errors));
    }

    /// <summary>Missions, challenges, offers, the titan, the login bonus and the loot boxes are separate for each player of the account.</summary>
    [Fact]
    public void Events_are_separate_for_each_player()
    {
        Assert.Null(player.Start());
        // Robin gets 2 steps and the later guest 1, so the two descriptions can't be equal by
        // chance.
        MakeProgress(steps: 2);
        string robinsProgress = Describe();

        RegisterRobin();
        Assert.Equal(robinsProgress, Describe());

        LogOut();
        // Describe also waits for the hub here, which MakeProgress needs. An event ID of -1 with
        // no kills shows that nothing of Robin's titan progress was passed on.
        Assert.Contains("Titan: -1, 0 times, story unread", Describe());
        MakeProgress(steps: 1);
        string guestsProgress = Describe();

        hand.OpenForms();
        hand.Tap(Screens._BtnLoginTab);
        hand.LogIn("Robin", "feather");
        Assert.Equal(robinsProgress, Describe());
        // No one has registered from the second guest, so logging out has to lead back to that
        // same guest and its 1 step.
        LogOut();
        Assert.Equal(guestsProgress, Describe());
    }

    /// <summary>
    /// Linking Robin's account while Ada is signed in must neither switch the player nor mix the
    /// progress of the two, even after both have logged in again.
    /// </summary>
    [Fact]
    public void Linked_accounts_keep_their_own_games()
    {
        Assert.Null(player.Start());
        MakeProgress(steps: 2);
        RegisterRobin();
        string robinsProgress = Describe();
        LogOut();
        // Only the waiting matters here; the description is dropped.
        Describe();
        MakeProgress(steps: 1);
        Register("Ada", "ada@example.com", "marbles");
        string adasProgress = Describe();

        UIAccountLinking linking = OpenLinking();
        Link(linking, "Robin", "leather");
        Assert.Equal(linking._InvalidUserNamePassword.GetLocalizedString(), hand.ReadMessage("wrong password of a link"));
        Link(linking, "Robin", "feather");
        // The variable is never assigned again, so this becomes true only because the comparison
        // treats a destroyed screen as null.
        run.WaitUntil(() => linking == null);
        Assert.Equal("robin@example.com", Finder.OfType<UIGameSettings>()!._WumbleUserName.pText);
        run.SaveScreenshot("family 5 linked");
        hand.Tap(Finder.OfType<UIGameSettings>()!._BackButton!);
        Assert.Equal(adasProgress, Describe());
        Assert.Equal("Ada", UserInfo.pInstance!.Username);

        LogOut();
        Describe();
        hand.OpenForms();
        hand.Tap(Screens._BtnLoginTab);
        hand.LogIn("Robin", "feather");
        Assert.Equal(robinsProgress, Describe());
        LogOut();
        Describe();
        hand.OpenForms();
        hand.Tap(Screens._BtnLoginTab);
        hand.LogIn("Ada", "marbles");
        Assert.Equal(adasProgress, Describe());
        Assert.True(LoginManager.pInstance!.IsAccountLinked);
    }

    [Fact]
    public void Signing_in_works_after_the_response_to_a_password_change_was_lost()
    {
        Assert.Null(player.Start());
        RegisterRobin();
        WaitForHub();
        // Added only once the hub is reached, so that registering isn't affected. The server
        // handles the request, but its response is cut off.
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "UpdateParent"));
        Assert.False(hand.ChangePassword("feather", "acorns"));
        run.Backend.Faults.Clear();
        // The password was changed although the response was lost, so a second try with the old password fails.
        Assert.False(hand.ChangePassword("feather", "beechnuts"));
        // The credential is kept, so the game signs in by itself and has to end up with "acorns",
        // although the change was reported as failed.
        GameUtilities.LogOutAndReload();
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.Null(player.Reach(() => player.IsHome));
        Assert.Equal(("Robin", "acorns"), (UserInfo.pInstance!.Username, LoginManager.pPassword));
    }

    [Fact]
    public void Too_many_wrong_passwords_lock_the_account_for_a_while()
    {
        Assert.Null(player.Start());
        RegisterRobin();
        WaitForHub();
        // Without the stored credential the game comes back as a guest, so the password has to be
        // typed.
        GameUtilities.LogOutAndReload(deleteCredential: true);
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.Null(player.Reach(() => player.IsHome));
        hand.OpenForms();
        hand.Tap(Screens._BtnLoginTab);
        List<string> messages = [];
        // Five wrong passwords, then the right one. The sixth message must differ from the first,
        // which shows that the account is locked and not that the password was wrong.
        foreach (string password in (string[])[.. Enumerable.Repeat("leather", 5), "feather"])
        {
            hand.LogIn("Robin", password);
            messages.Add(hand.ReadMessage("log-in failure"));
        }
        Assert.NotEqual(messages[0], messages[^1]);
        run.Hand.Wait(LOCK_SECONDS);
        hand.LogIn("Robin", "feather");
        Assert.Equal("Robin", WaitForHub().Name);
    }

    [Fact]
    public void A_player_stays_signed_in_when_the_game_reloads_after_a_long_pause()
    {
        Assert.Null(player.Start());
        RegisterRobin();
        (string Name, string Id, string Stored) before = WaitForHub();
        GameDataConfig.pInstance!.ReloadOnMinimizeScenes.SceneNames = ["Hub"];
        run.Game.NotifyPaused(true);
        run.Hand.Wait(17f);
        run.Game.NotifyPaused(false);
        // Proves that the reload has begun; otherwise the waits below could pass on the hub that
        // was there before the pause.
        Assert.True(ResourceManager.pLevelLoading);
        run.WaitUntil(() => run.IsSceneReady("Hub"));
        Assert.Equal(before, WaitForHub());
    }

    private UIAccountLinking OpenLinking()
    {
        hand.Tap(hand.OpenSettings()._BtnWumbleLink);
        return run.WaitFor<UIAccountLinking>();
    }

    /// <summary>
    /// Only submits the form. The caller waits for the error message or for the screen to close.
    /// </summary>
    private void Link(UIAccountLinking screen, string name, string password)
    {
        AccountForms.Fill(screen._TxtUserName, name);
        AccountForms.Fill(screen._TxtPassword, password);
        hand.Tap(screen._BtnSubmit);
    }

    private void RegisterRobin() => Register("Robin", "robin@example.com", "feather");

    private void Register(string name, string email, string password)
    {
        hand.OpenForms();
        hand.Register(name, email, password);
    }

    /// <summary>
    /// Stops after the tap on the title, while the game is still on its way to the hub as a guest.
    /// </summary>
    private void LogOut()
    {
        hand.LogOut();
        run.Tap("TapToStart");
    }

    /// <summary>Makes some progress in every event that lasts for days.</summary>
    private void MakeProgress(int steps)
    {
        // Both mission lists are read below, so they have to be loaded first.
        run.WaitUntil(static () => RewardManager.pInstance!.pActiveMissions is not null && CrossOverEventManager.pInstance!.IsEventStarted());
        NoticeRun.WinLevels();
        NoticeRun.ReenterHub();
        run.PassNotices();
        MissionSteps.Add(RewardManager.pInstance!.pActiveMissions!._ActiveMissions[0], points: steps);
        MissionSteps.Add(CrossOverEventManager.pInstance!.pActiveMissions!._ActiveMissions[0], points: steps);
        DailyBonusAndPromo.pInstance!.StartOffers((PromoPackageTriggerType.Level, 10));
        // The event is set up before its kill count and story flag are set, as these belong to the
        // current event.
        BossBattleManager.pInstance!.SetupNewSoloTitanEvent();
        BossBattleManager.pInstance.SetBossBattleKillCount(steps);
        BossBattleManager.pInstance.BossBattleEventStoryNotified();
        SoloTitanTokenManager.pInstance!.RemoveToken(steps);
        RewardManager.pInstance.UpdateParentLootBoxPoints(steps);
        run.Hand.Wait(2f);
    }

    /// <summary>Waits for the hub, and describes the player's progress in all events, and the money.</summary>
    private string Describe()
    {
        run.WaitUntil(static () => LoginPopup.pInstance == null);
        Assert.Null(player.Reach(() => player.IsHome));
        run.WaitUntil(static () => RewardManager.pInstance!.pActiveMissions is not null && CrossOverEventManager.pInstance!.IsEventStarted());
        run.Hand.Wait(1f);
        BossBattleManager titans = BossBattleManager.pInstance!;
        DailyBonusAndPromo bonus = DailyBonusAndPromo.pInstance!;
        // The start time is included, so an offer that starts again after a log-in counts as a
        // change.
        IEnumerable<string> offers = bonus.GetActivePromoPackageOffers()
            .Select(static offer => $"{offer.ItemID} since {offer.GetOfferDetails()!.mOfferStartTime}");
        return $"""
            Missions: {DescribeMissions(RewardManager.pInstance!.pActiveMissions!)}
            Challenges: {DescribeMissions(CrossOverEventManager.pInstance!.pActiveMissions!)}
            Offers: {string.Join(", ", offers)}
            Titan: {titans.pBossEventProgress.EventID}, {titans.pBossEventProgress.KillCount} times, story {(titans.IsBossBattleEventStoryNotified() ? "read" : "unread")}
            Tokens: {SoloTitanTokenManager.pInstance!.pSoloTitanTokens}
            Bonus: {bonus.pCurrentDayCount} days, next {bonus.pDayCount}
            Boxes: {RewardManager.GetDailyRewardIndex()}, {RewardManager.GetParentLootBoxDetails()}
            Money: {Money.pGameCurrency}, {Money.pCashCurrency}
            """;

        static string DescribeMissions(ActiveDailyMissionTasks set) =>
            string.Join(", ", set._ActiveMissions.Select(static mission => $"{mission._TaskCode} {mission.pTotalCounter}"));
    }

    /// <summary>Waits until the hub is shown, and returns the player's name, ID and a stored test value.</summary>
    private (string Name, string Id, string Stored) WaitForHub()
    {
        // The hub alone isn't enough: the log-in popup has to be gone too.
        run.WaitUntil(() => LoginPopup.pInstance == null && player.IsHome);
        // The stored value is "" for a player who never saved one, which is how a new guest is
        // told from Robin with "robin's".
        return (UserInfo.pInstance!.Username!, UserInfo.pInstance.UserID, GamePairData.pPairData!.GetStringValue("Test", ""));
    }
}
