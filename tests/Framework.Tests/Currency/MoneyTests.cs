/*
 * Runs the static Money class against FakeServices, which records each call and answers from its
 * Responses table. The constructor loads a profile and steps the process so that Money is ready;
 * tests then change amounts, advance time or wait for responses, and compare the wallet with the
 * amounts sent. AcceptChanges and FailChanges switch the server between accepting and failing
 * changes. Earned coins may wait and be retried, while a payment is sent at once and dropped if it
 * fails.
 */
using Veltrix.Profile;

namespace Framework.Tests.Currency;

/// <summary>Tests the wallet of a user with 1000 coins and 20 gems, and what it sends to the services.</summary>
public sealed class MoneyTests : IDisposable
{
    private const string SET = "SetGameCurrency";
    private const string GET = "GetUserGameCurrency";

    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(Money).Assembly);
    private readonly FakeServices services = new();
    private readonly List<bool> outcomes = [];
    /// <summary>
    /// The balance on the server side. It moves only when AcceptChanges handles a request, unlike
    /// the wallet, which shows changes before they are sent.
    /// </summary>
    private int coins = 1000;

    public MoneyTests()
    {
        AcceptChanges();
        Money.OnHandleSetGameCurrency += outcomes.Add;
        // The profile must be there before Money.Init, since the wallet takes its first amounts
        // from it. The two steps afterwards let Money get ready.
        UserProfile.Init(new UserProfileData { GameCurrency = coins, CashCurrency = 20 });
        Money.Init();
        process.Advance(0.1f, 2);
    }

    private (int Coins, int Gems) Amounts => (Money.pGameCurrency, Money.pCashCurrency);

    private string SentAmounts => string.Join(" ", services.Calls.Where(static call => call.Method == SET).Select(static call => call["amount"]));

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    [Fact]
    public void Changes_are_shown_at_once_and_sent_after_half_a_minute()
    {
        Assert.Equal((1000, 20), Amounts);
        // The wait runs from the first change: 100 steps make 10 seconds, 195 more make 29.5, and
        // nothing is sent yet. The next 10 steps pass 30 seconds and send 50 + 20 as one amount,
        // so the second change does not restart the wait.
        Money.AddMoney(50, bForceUpdate: false);
        process.Advance(0.1f, 100);
        Money.AddMoney(20, bForceUpdate: false);
        Assert.Equal(1070, Money.pGameCurrency);
        process.Advance(0.1f, 195);
        Assert.Equal("", SentAmounts);
        process.Advance(0.1f, 10);
        WaitForResponses();
        Assert.Equal(("70", 1070), (SentAmounts, Money.pGameCurrency));
        // A forced update with nothing to send makes no request.
        Money.AddMoney(0, bForceUpdate: true);
        WaitForResponses();
        Assert.Equal("70", SentAmounts);
        FakeCall call = services.Calls.First(static entry => entry.Method == SET);
        Assert.Equal(Utilities.GetMd5Hash(call["ticks"] + FakeServices.SECRET + "70"), call["signature"]);
    }

    /// <summary>Maybe only the response was lost, not the request. If the same request is sent again unchanged, the server counts it once.</summary>
    [Fact]
    public void A_failed_request_with_earned_coins_is_sent_again_unchanged()
    {
        FailChanges();
        AddAndSend(70);
        Assert.Equal(1070, Money.pGameCurrency);
        AcceptChanges();
        AddAndSend(5);
        // The 70 is sent again by itself and the 5 follows as its own request. Merging them into
        // 75 would count the 70 twice if the server had already booked it. Equal ticks mark the
        // first two calls as the same request.
        Assert.Equal(("70 70 5", 1075), (SentAmounts, Money.pGameCurrency));
        FakeCall[] calls = [.. services.Calls.Where(static call => call.Method == SET)];
        Assert.Equal(calls[0]["ticks"], calls[1]["ticks"]);
        Assert.Equal([false, true], outcomes);
    }

    /// <summary>
    /// No answer, an empty one and one that cannot be parsed all count as failure.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("<html>")]
    public void A_payment_that_failed_is_not_charged_later(string? response)
    {
        FailChanges();
        if (response is not null)
        {
            services.Responses[SET] = _ => response;
        }
        // The server's balance stays at 1000 because no accepted change has touched it, so a
        // reload gives the amounts from before the payment.
        services.Responses[GET] = _ => $"<UserGameCurrency><gc>{coins}</gc><cc>20</cc></UserGameCurrency>";
        AddAndSend(-300);
        Assert.Equal([false], outcomes);
        Assert.Equal((1000, 20), Amounts);
        AcceptChanges();
        AddAndSend(10);
        // The 300 must not reappear: only the new 10 is sent after the failure.
        Assert.Equal(("-300 10", 1010), (SentAmounts, Money.pGameCurrency));
    }

    [Fact]
    public void A_payment_with_unsent_coins_is_confirmed()
    {
        Money.AddMoney(40, bForceUpdate: false);
        // The payment cancels the 40 unsent coins, leaving a sum of 0. It is still confirmed, and
        // at once: the test does not wait for a response.
        Money.AddMoney(-40, bForceUpdate: true);
        Assert.Equal([true], outcomes);
        Assert.Equal(1000, Money.pGameCurrency);
    }

    /// <summary>
    /// The 30 unsent coins are added to what the server reports, 500 + 30 = 530, while gems are
    /// taken over as they are. If the reload fails, the old amounts stay.
    /// </summary>
    [Theory]
    [InlineData(null, 1030, 20)]
    [InlineData("", 1030, 20)]
    [InlineData("<UserGameCurrency><gc>500</gc><cc>7</cc></UserGameCurrency>", 530, 7)]
    public void Unsent_changes_are_kept_when_the_amounts_are_reloaded(string? response, int expectedCoins, int expectedGems)
    {
        if (response is not null)
        {
            services.Responses[GET] = _ => response;
        }
        Money.AddMoney(30, bForceUpdate: false);
        Money.UpdateMoneyFromServer();
        WaitForResponses();
        Assert.Equal((expectedCoins, expectedGems), Amounts);
    }

    [Fact]
    public void Amounts_are_requested_until_they_are_loaded()
    {
        // No answer is set for this request yet, so it fails. Money repeats it by itself within
        // the next 11 seconds and stops once it succeeds: 30 more seconds bring no third request.
        Money.UpdateMoneyFromServer();
        WaitForResponses();
        services.Responses[GET] = static _ => "<UserGameCurrency><gc>500</gc><cc>7</cc></UserGameCurrency>";
        process.Advance(0.1f, 110);
        WaitForResponses();
        Assert.Equal((500, 7), Amounts);
        process.Advance(0.1f, 300);
        WaitForResponses();
        Assert.Equal(2, services.Calls.Count(static call => call.Method == GET));
    }

    [Fact]
    public void Coins_earned_while_the_amounts_can_not_be_read_are_sent()
    {
        Money.UpdateMoneyFromServer();
        WaitForResponses();
        Money.AddMoney(30, bForceUpdate: false);
        // The reload is never answered. Waiting after each of the 50 seconds lets its failures
        // arrive, and the coins must still go out, exactly once.
        for (int i = 0; i < 50; i++)
        {
            process.Advance(0.1f, 10);
            WaitForResponses();
        }
        Assert.Equal("30", SentAmounts);
    }

    [Fact]
    public void Gems_won_during_a_reload_are_kept()
    {
        // The answer of 20 belongs to a request made before the 5 gems were won. It must not
        // stand, so a second request has to fetch 25; the empty queue proves that there were two.
        Queue<int> gemAmounts = new([20, 25]);
        services.Responses[GET] = _ => $"<UserGameCurrency><gc>1000</gc><cc>{gemAmounts.Dequeue()}</cc></UserGameCurrency>";
        Money.UpdateMoneyFromServer();
        Money.AddToCashCurrency(5);
        WaitForResponses();
        Assert.Equal((1000, 25), Amounts);
        Assert.Empty(gemAmounts);
    }

    [Fact]
    public void A_late_response_does_not_change_the_next_users_wallet()
    {
        services.Responses[GET] = static _ => "<UserGameCurrency><gc>5</gc><cc>5</cc></UserGameCurrency>";
        Money.AddMoney(30, bForceUpdate: false);
        Money.UpdateMoneyFromServer();
        // Reset comes while the reload is still open and the 30 coins are unsent. The coins are
        // still sent for the old user, but the answer of 5 and 5 must not reach the new wallet,
        // which has no profile and so stays at 0 and not ready.
        Money.Reset();
        UserProfile.Reset();
        Money.Init();
        WaitForResponses();
        Assert.Equal("30", SentAmounts);
        Assert.False(Money.pIsReady);
        Assert.Equal((0, 0), Amounts);
    }

    [Fact]
    public void Listeners_are_notified_once_per_change()
    {
        Listener listener = new SceneObject("Bar").Add<Listener>();
        Money.AddNotificationObject(listener.Owner);
        Money.AddNotificationObject(listener.Owner);
        // Each registration notifies the object at once, even the repeated one, but it is listed
        // only once: the three changes below raise the count to 5, not 8.
        Assert.Equal(2, listener.UpdateCount);
        Money.AddToCashCurrency(5);
        // Null leaves the gem amount unknown. It reads as 0, and adding 5 gems afterwards does not
        // alter that.
        Money.SetMoney(new UserGameCurrency(10, null));
        Money.AddToCashCurrency(5);
        Assert.Equal((5, 10, 0), (listener.UpdateCount, Money.pGameCurrency, Money.pCashCurrency));
        Money.RemoveNotificationObject(listener.Owner);
        Money.AddToGameCurrency(1);
        Assert.Equal(5, listener.UpdateCount);
    }

    /// <summary>
    /// Answers with the new total, not with the change, as the wallet expects.
    /// </summary>
    private void AcceptChanges() =>
        services.Responses[SET] = call => $"<int>{coins += int.Parse(call["amount"], System.Globalization.CultureInfo.InvariantCulture)}</int>";

    /// <summary>
    /// Without an entry in Responses the request fails.
    /// </summary>
    private void FailChanges() => services.Responses.Remove(SET);

    private void AddAndSend(int amount)
    {
        Money.AddMoney(amount, bForceUpdate: true);
        WaitForResponses();
    }

    private void WaitForResponses() => FakeServices.WaitForResponses(process);

    private sealed class Listener : Component
    {
        public int UpdateCount { get; private set; }

        public void OnMoneyUpdated() => UpdateCount++;
    }
}
