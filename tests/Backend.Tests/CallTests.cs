/*
 * Checks that signed calls take effect once, even when responses are lost, the server restarts or
 * a call fails halfway. The tests send calls to a small shop whose Buy method returns the number
 * sold so far, so a repeated purchase would show in the response. The ticks passed with a call let
 * the server recognise a repetition. Faults, snapshots and a clock set by hand create the lost
 * responses, crashes and expired sessions.
 */
using System.Threading.Tasks;
using Backend.Faults;

namespace Backend.Tests;

public sealed class CallTests
{
    [Fact]
    public async Task A_signed_call_is_executed_only_once_however_often_it_is_sent()
    {
        await using Shop shop = await Shop.Open();
        shop.Backend.Faults.Add(new Fault(FaultKind.CutOff, "/Buy", Times: 1));
        // The purchase is made but its response is lost. The repetition with the same ticks gets
        // the stored 1 instead of buying a second time.
        Assert.NotEmpty(shop.Call("Buy", ticks: 7).Error);
        Assert.Contains("<long>1</long>", shop.Call("Buy", ticks: 7).Text);
        Assert.Contains("<long>2</long>", shop.Call("Buy", ticks: 8).Text);
        // The same ticks with another item count as a new call, so ticks alone don't identify a
        // repetition.
        Assert.Contains("<long>3</long>", shop.Call("Buy", ticks: 8, item: "<int>6</int>").Text);

        // While the session is in use, the server still recognises its old calls and repeats their responses.
        for (int i = 0; i < 3; i++)
        {
            // Three rounds make 60 days, more than the 40 days that end the session below. It
            // survives because each round uses it.
            shop.Clock.Now += TimeSpan.FromDays(20);
            await shop.Restart();
            Assert.Contains("<long>1</long>", shop.Call("Buy", ticks: 7).Text);
            Assert.Contains("<long>3</long>", shop.Call("Look", ticks: 0).Text);
        }
        shop.Clock.Now += TimeSpan.FromDays(40);
        await shop.Restart();
        Assert.Equal(401, shop.Call("Buy", ticks: 7).StatusCode);
        // The stored responses are removed together with the expired session.
        Assert.Equal(0, shop.Backend.State.QueryValue<long>($"SELECT count(*) FROM answer"));
    }

    [Fact]
    public async Task Calls_without_a_valid_signature_or_token_are_refused_and_logged()
    {
        await using Shop shop = await Shop.Open();
        Assert.Equal(401, shop.Call("Buy", ticks: 1, signature: "guessed").StatusCode);
        Assert.Equal(401, shop.Call("Buy", ticks: 1, token: Guid.NewGuid().ToString()).StatusCode);
        Assert.Equal(401, shop.Post("Buy", [new("apiKey", shop.Backend.Options.ApiKey), new("item", Shop.Item)]).StatusCode);
        Assert.Equal(401, shop.Call("Look", ticks: 1, token: "").StatusCode);
        // The four refusals above leave one log entry each: 4 + 1 = 5.
        Assert.Equal(5, shop.Log.Count + 1);
        Assert.Contains("signature", shop.Log[0]);
    }

    [Fact]
    public async Task Ticks_cannot_be_reused_for_another_method()
    {
        await using Shop shop = await Shop.Open();
        shop.Call("Buy", ticks: 1);
        Assert.Equal(409, shop.Call("BuyTwice", ticks: 1).StatusCode);
        // Although this call fails, its ticks stay tied to its method, so Buy can't use them
        // afterwards.
        shop.Call("BuyTooMuch", ticks: 2);
        Assert.Equal(409, shop.Call("Buy", ticks: 2).StatusCode);
        Assert.Equal(1, shop.Sold);
    }

    [Fact]
    public async Task A_call_that_ends_in_an_error_changes_nothing_and_may_be_tried_again()
    {
        await using Shop shop = await Shop.Open();
        Assert.Equal(402, shop.Call("BuyTooMuch", ticks: 1).StatusCode);
        // The entity would expand to a valid 5, but a document type declaration in an argument is
        // refused.
        Assert.Equal(400, shop.Call("Buy", ticks: 2, item: "<!DOCTYPE int [<!ENTITY a \"5\">]><int>&a;</int>").StatusCode);
        // Throws after the purchase is written but before it is committed, so the write must be
        // undone.
        shop.AfterWriting = static () => throw new InvalidOperationException("broken");
        Assert.Equal(500, shop.Call("Buy", ticks: 3).StatusCode);
        Assert.Contains("broken", shop.Log[^1]);
        Assert.Equal(0, shop.Sold);

        shop.AfterWriting = static () => { };
        Assert.Contains("<long>1</long>", shop.Call("Buy", ticks: 3).Text);
    }

    [Fact]
    public async Task A_call_that_ends_its_session_can_be_repeated()
    {
        await using Shop shop = await Shop.Open();
        Assert.Contains("true", shop.Call("SignOut", ticks: 1).Text);
        // The first call ended the session, yet its repetition gets the stored response. New ticks
        // are refused.
        Assert.Contains("true", shop.Call("SignOut", ticks: 1).Text);
        Assert.Equal(401, shop.Call("SignOut", ticks: 2).StatusCode);
    }

    [Fact]
    public async Task A_crash_before_the_response_leaves_one_purchase()
    {
        await using Shop shop = await Shop.Open();
        string beforeCommit = "";
        // The hook runs before the commit, so this snapshot lacks the purchase. The one taken
        // after the call contains it.
        shop.AfterWriting = () => beforeCommit = shop.TakeSnapshot();
        shop.Call("Buy", ticks: 1);
        string beforeResponse = shop.TakeSnapshot();
        foreach ((string snapshot, int sold) in new[] { (beforeCommit, 0), (beforeResponse, 1) })
        {
            await shop.RestartWith(snapshot);
            Assert.Equal(sold, shop.Sold);
            // Stops the hook from taking another snapshot during the repeated call.
            shop.AfterWriting = static () => { };
            // Both crashes end alike: the first snapshot buys now, the second repeats the stored
            // response.
            Assert.Contains("<long>1</long>", shop.Call("Buy", ticks: 1).Text);
            Assert.Equal(1, shop.Sold);
        }
    }

    [Fact]
    public async Task Forms_beyond_the_limits_are_refused_unread()
    {
        await using Shop shop = await Shop.Open();
        // These forms carry no signature. The status 413 instead of 401 shows that the limits are
        // checked first, for 11 fields here and for 10,000 characters below.
        Assert.Equal(413, shop.Post("Look", [.. Enumerable.Repeat(new KeyValuePair<string, string>("a", ""), 11)]).StatusCode);
        Assert.Equal(413, shop.Post("Look", [new("a", new string('x', 10_000))]).StatusCode);
        Assert.Contains("<long>0</long>", shop.Call("Look", ticks: 1).Text);
    }
}
