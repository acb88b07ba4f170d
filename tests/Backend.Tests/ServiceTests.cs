using System.Security.Cryptography;
using System.Text;
using System.Threading.Tasks;
using Backend.Faults;
using Backend.Services;

namespace Backend.Tests;

public sealed class ServiceTests
{
    private static readonly WebMethod Buy = new(ServiceFamily.ItemStore, "Buy", static call =>
    {
        call.State.Execute($"INSERT INTO bought (user, item) VALUES ({call.User.ToString()}, {call.GetRecord<int>("item")})");
        return WebAnswer.Xml(call.State.Value<long>($"SELECT count(*) FROM bought"));
    })
    {
        NeedsUser = true,
        IsSigned = true,
    };

    [Fact]
    public async Task Answers_the_connection_test_and_the_time()
    {
        using var content = new TestContent();
        var clock = new StoppedClock();
        await using BackendHost backend = await BackendHost.StartAsync(new BackendOptions { ContentFolder = content.ContentFolder, Clock = clock });
        using var game = new Runtime(new RuntimeOptions());

        string family = backend.Address + ServiceFamily.Content.Path[1..];
        Assert.Equal("", game.Finish(NetRequest.Get(family.TrimEnd('/'))).Error);

        NetRequest time = game.Finish(NetRequest.Post(family + "/GetAuthoritativeTime", [new("apiToken", ""), new("apiKey", backend.Options.ApiKey.ToUpperInvariant())]));
        Assert.Equal("<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<dateTime>2026-02-03T04:05:06</dateTime>", time.Text);
        Assert.Equal(401, game.Finish(NetRequest.Post(family + "GetAuthoritativeTime", [])).StatusCode);
        Assert.Equal(404, game.Finish(NetRequest.Post(family + "Unknown", [])).StatusCode);
    }

    [Fact]
    public async Task Carries_out_a_signed_call_once_however_often_it_is_sent()
    {
        using var content = new TestContent();
        var options = new BackendOptions { ContentFolder = content.ContentFolder, UserFolder = content.UserFolder };
        string token;
        using var game = new Runtime(new RuntimeOptions());
        await using (BackendHost backend = await StartShop(options))
        {
            token = backend.Services.Sessions.Open(Guid.NewGuid());
            backend.Faults.Add(new Fault(FaultKind.CutOff, "/Buy", Times: 1));
            Assert.NotEmpty(Call(backend, token, ticks: 7).Error);
            Assert.Contains("<long>1</long>", Call(backend, token, ticks: 7).Text);
            Assert.Contains("<long>2</long>", Call(backend, token, ticks: 8).Text);
            Assert.Equal(401, Call(backend, token, ticks: 9, secret: "guessed").StatusCode);
            Assert.Equal(401, Call(backend, Guid.NewGuid().ToString(), ticks: 9).StatusCode);
            Assert.Equal(400, Call(backend, token, ticks: 9, item: "<!DOCTYPE int [<!ENTITY a \"5\">]><int>&a;</int>").StatusCode);
        }
        await using (BackendHost restarted = await StartShop(options))
        {
            Assert.Contains("<long>1</long>", Call(restarted, token, ticks: 7).Text);
            Assert.Contains("<long>3</long>", Call(restarted, token, ticks: 10).Text);
        }

        NetRequest Call(BackendHost backend, string by, long ticks, string secret = "", string item = "<int>5</int>")
        {
            string text = $"{ticks}{(secret.Length > 0 ? secret : options.Secret)}{by}{item}";
            return game.Finish(NetRequest.Post(backend.Address + ServiceFamily.ItemStore.Path[1..] + "Buy",
            [
                new("apiToken", by), new("apiKey", options.ApiKey), new("item", item), new("ticks", ticks.ToString()),
                new("signature", Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)))),
            ]));
        }
    }

    [Fact]
    public async Task Refuses_a_body_that_is_too_large()
    {
        using var content = new TestContent();
        await using BackendHost backend = await BackendHost.StartAsync(new BackendOptions { ContentFolder = content.ContentFolder, LargestBody = 1000 });
        using var game = new Runtime(new RuntimeOptions());
        NetRequest request = game.Finish(NetRequest.Post(backend.Address + ServiceFamily.Content.Path[1..] + "GetAuthoritativeTime", new byte[2000], "text/plain"));
        Assert.Equal(413, request.StatusCode);
    }

    private static async Task<BackendHost> StartShop(BackendOptions options)
    {
        BackendHost backend = await BackendHost.StartAsync(options);
        backend.State.Upgrade("shop", $"CREATE TABLE bought (user TEXT, item INTEGER)");
        backend.Services.Add(Buy);
        return backend;
    }

    private sealed class StoppedClock : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => new(2026, 2, 3, 4, 5, 6, TimeSpan.Zero);
    }
}
