using Veltrix.Profile;

namespace Framework.Tests.Currency;

/// <summary>The wallet of a user with 1000 coins and 20 gems, and what it tells the services.</summary>
public sealed class MoneyTests : IDisposable
{
    private const string SET = "SetGameCurrency";
    private const string GET = "GetUserGameCurrency";

    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(Money).Assembly);
    private readonly FakeServices services = new();
    private readonly List<bool> outcomes = [];
    private int coins = 1000;

    public MoneyTests()
    {
        Accept();
        Money.OnHandleSetGameCurrency += outcomes.Add;
        UserProfile.Init(new UserProfileData { GameCurrency = coins, CashCurrency = 20 });
        Money.Init();
        process.Advance(0.1f, 2);
    }

    private (int Coins, int Gems) Held => (Money.pGameCurrency, Money.pCashCurrency);

    private string Sent => string.Join(" ", services.Calls.Where(static call => call.Method == SET).Select(static call => call["amount"]));

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    [Fact]
    public void Changes_gather_for_half_a_minute_and_show_at_once()
    {
        Assert.Equal((1000, 20), Held);
        Money.AddMoney(50, bForceUpdate: false);
        process.Advance(0.1f, 100);
        Money.AddMoney(20, bForceUpdate: false);
        Assert.Equal(1070, Money.pGameCurrency);
        process.Advance(0.1f, 195);
        Assert.Equal("", Sent);
        process.Advance(0.1f, 10);
        Settle();
        Assert.Equal(("70", 1070), (Sent, Money.pGameCurrency));
        Money.AddMoney(0, bForceUpdate: true);
        Settle();
        Assert.Equal("70", Sent);
        FakeCall call = services.Calls.First(static entry => entry.Method == SET);
        Assert.Equal(Utilities.GetMd5Hash(call["ticks"] + FakeServices.SECRET + "70"), call["signature"]);
    }

    /// <summary>The answer may have been lost, not the call: sent unchanged, the server counts it once.</summary>
    [Fact]
    public void Earned_coins_without_an_answer_go_out_again_as_they_were()
    {
        Refuse();
        Earn(70);
        Assert.Equal(1070, Money.pGameCurrency);
        Accept();
        Earn(5);
        Assert.Equal(("70 70 5", 1075), (Sent, Money.pGameCurrency));
        FakeCall[] calls = [.. services.Calls.Where(static call => call.Method == SET)];
        Assert.Equal(calls[0]["ticks"], calls[1]["ticks"]);
        Assert.Equal([false, true], outcomes);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("<html>")]
    public void A_payment_that_failed_is_not_charged_later(string? answer)
    {
        Refuse();
        if (answer is not null)
        {
            services.Answers[SET] = _ => answer;
        }
        services.Answers[GET] = _ => $"<UserGameCurrency><gc>{coins}</gc><cc>20</cc></UserGameCurrency>";
        Earn(-300);
        Assert.Equal([false], outcomes);
        Assert.Equal((1000, 20), Held);
        Accept();
        Earn(10);
        Assert.Equal(("-300 10", 1010), (Sent, Money.pGameCurrency));
    }

    [Fact]
    public void A_payment_with_coins_that_were_not_sent_yet_is_answered()
    {
        Money.AddMoney(40, bForceUpdate: false);
        Money.AddMoney(-40, bForceUpdate: true);
        Assert.Equal([true], outcomes);
        Assert.Equal(1000, Money.pGameCurrency);
    }

    [Theory]
    [InlineData(null, 1030, 20)]
    [InlineData("", 1030, 20)]
    [InlineData("<UserGameCurrency><gc>500</gc><cc>7</cc></UserGameCurrency>", 530, 7)]
    public void Amounts_read_anew_keep_what_was_not_sent(string? answer, int expectedCoins, int expectedGems)
    {
        if (answer is not null)
        {
            services.Answers[GET] = _ => answer;
        }
        Money.AddMoney(30, bForceUpdate: false);
        Money.UpdateMoneyFromServer();
        Settle();
        Assert.Equal((expectedCoins, expectedGems), Held);
    }

    [Fact]
    public void Amounts_that_could_not_be_read_are_asked_for_until_they_are_known()
    {
        Money.UpdateMoneyFromServer();
        Settle();
        services.Answers[GET] = static _ => "<UserGameCurrency><gc>500</gc><cc>7</cc></UserGameCurrency>";
        process.Advance(0.1f, 110);
        Settle();
        Assert.Equal((500, 7), Held);
        process.Advance(0.1f, 300);
        Settle();
        Assert.Equal(2, services.Calls.Count(static call => call.Method == GET));
    }

    [Fact]
    public void Coins_earned_while_the_amounts_can_not_be_read_are_sent()
    {
        Money.UpdateMoneyFromServer();
        Settle();
        Money.AddMoney(30, bForceUpdate: false);
        for (int i = 0; i < 50; i++)
        {
            process.Advance(0.1f, 10);
            Settle();
        }
        Assert.Equal("30", Sent);
    }

    [Fact]
    public void Gems_won_while_amounts_were_on_their_way_are_not_forgotten()
    {
        Queue<int> answers = new([20, 25]);
        services.Answers[GET] = _ => $"<UserGameCurrency><gc>1000</gc><cc>{answers.Dequeue()}</cc></UserGameCurrency>";
        Money.UpdateMoneyFromServer();
        Money.AddToCashCurrency(5);
        Settle();
        Assert.Equal((1000, 25), Held);
        Assert.Empty(answers);
    }

    [Fact]
    public void A_late_answer_does_not_fill_the_next_users_wallet()
    {
        services.Answers[GET] = static _ => "<UserGameCurrency><gc>5</gc><cc>5</cc></UserGameCurrency>";
        Money.AddMoney(30, bForceUpdate: false);
        Money.UpdateMoneyFromServer();
        Money.Reset();
        UserProfile.Reset();
        Money.Init();
        Settle();
        Assert.Equal("30", Sent);
        Assert.False(Money.pIsReady);
        Assert.Equal((0, 0), Held);
    }

    [Fact]
    public void Listeners_hear_of_each_change_once()
    {
        Listener listener = new SceneObject("Bar").Add<Listener>();
        Money.AddNotificationObject(listener.Owner);
        Money.AddNotificationObject(listener.Owner);
        Assert.Equal(2, listener.Heard);
        Money.AddToCashCurrency(5);
        Money.SetMoney(new UserGameCurrency(10, null));
        Money.AddToCashCurrency(5);
        Assert.Equal((5, 10, 0), (listener.Heard, Money.pGameCurrency, Money.pCashCurrency));
        Money.RemoveNotificationObject(listener.Owner);
        Money.AddToGameCurrency(1);
        Assert.Equal(5, listener.Heard);
    }

    private void Accept() => services.Answers[SET] = call => $"<int>{coins += int.Parse(call["amount"], System.Globalization.CultureInfo.InvariantCulture)}</int>";

    private void Refuse() => services.Answers.Remove(SET);

    private void Earn(int amount)
    {
        Money.AddMoney(amount, bForceUpdate: true);
        Settle();
    }

    private void Settle() => FakeServices.Settle(process);

    private sealed class Listener : Component
    {
        public int Heard { get; private set; }

        public void OnMoneyUpdated() => Heard++;
    }
}
