/*
 * Checks the backend over HTTP: its status codes, its handling of keys and tokens, and its limits
 * on bodies. Each test starts its own host on a temporary content folder and sends requests
 * through a game runtime with SendAndWait. The last test also opens a plain TCP connection,
 * because it has to stop in the middle of a request.
 */
using System.IO;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using System.Threading.Tasks;
using Backend.Services;

namespace Backend.Tests;

public sealed class ServiceTests
{
    [Fact]
    public async Task Answers_the_connection_test_and_the_time()
    {
        using var content = new TestContent();
        // The clock is not moved here, so the service must answer with the clock's initial time.
        var clock = new MovableClock();
        await using BackendHost backend = await BackendHost.StartAsync(new BackendOptions { ContentFolder = content.ContentFolder, Clock = clock });
        using var game = new Runtime(new RuntimeOptions());

        // The address ends with a slash and the path begins with one, so the first character of
        // the path is dropped.
        string family = backend.Address + ServiceFamily.Content.Path[1..];
        Assert.Equal("", game.SendAndWait(NetRequest.Get(family.TrimEnd('/'))).Error);

        // The doubled slash in the address and the key in capitals must both be accepted.
        NetRequest time = game.SendAndWait(
            NetRequest.Post(family + "/GetAuthoritativeTime", [new("apiToken", ""), new("apiKey", backend.Options.ApiKey.ToUpperInvariant())]));
        Assert.Equal("<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<dateTime>2026-02-03T04:05:06</dateTime>", time.Text);
        // A form without a key gets 401 for a known method, but 404 for an unknown one.
        Assert.Equal(401, game.SendAndWait(NetRequest.Post(family + "GetAuthoritativeTime", [])).StatusCode);
        Assert.Equal(404, game.SendAndWait(NetRequest.Post(family + "Unknown", [])).StatusCode);
    }

    [Fact]
    public async Task Lists_the_question_games_that_a_player_has_finished()
    {
        using var content = new TestContent();
        // The file names without their extension become the ids and names of the games.
        content.Add("files/contentdata/questions/frogs.json", "{}").Add("files/contentdata/questions/owls.json", "{}");
        await using BackendHost backend = await BackendHost.StartAsync(new BackendOptions { ContentFolder = content.ContentFolder });
        using var game = new Runtime(new RuntimeOptions());
        // The session is opened directly in the backend for a random player, so no login is
        // needed.
        string token = backend.Services.Sessions.Open(Guid.NewGuid());
        // The answer must be posted before the list is read, since it is what marks "owls" as
        // completed. "frogs" gets no answer and keeps null details.
        Send(NetRequest.Post(backend.Address + "api/user/answers", "{\"GameId\":\"owls\"}"u8.ToArray(), "application/json"));
        string games = Send(NetRequest.Get(backend.Address + "api/user/product"));
        Assert.Contains("\"Id\":\"frogs\",\"Name\":\"frogs\",\"GameName\":\"frogs\",\"UserGameDetails\":null", games);
        Assert.Contains("\"GameName\":\"owls\",\"UserGameDetails\":{\"Status\":\"completed\"", games);

        string Send(NetRequest request)
        {
            request.SetHeader("Authorization", token);
            return game.SendAndWait(request).Text!;
        }
    }

    [Fact]
    public async Task Refuses_a_body_that_is_too_large()
    {
        using var content = new TestContent();
        await using BackendHost backend = await BackendHost.StartAsync(new BackendOptions { ContentFolder = content.ContentFolder, MaxBodyBytes = 1000 });
        using var game = new Runtime(new RuntimeOptions());
        // The body has 2000 bytes, twice the limit set above.
        NetRequest request =
            game.SendAndWait(NetRequest.Post(backend.Address + ServiceFamily.Content.Path[1..] + "GetAuthoritativeTime", new byte[2000], "text/plain"));
        Assert.Equal(413, request.StatusCode);
    }

    [Fact]
    public async Task An_unfinished_post_does_not_block_other_requests()
    {
        using var content = new TestContent();
        await using BackendHost backend = await BackendHost.StartAsync(new BackendOptions { ContentFolder = content.ContentFolder, MaxLongBodies = 1 });
        using var game = new Runtime(new RuntimeOptions());
        string path = ServiceFamily.Content.Path + "GetAuthoritativeTime";
        CancellationToken cancellation = TestContext.Current.CancellationToken;
        using var idler = new TcpClient(backend.Address.Host, backend.Address.Port);
        NetworkStream stream = idler.GetStream();
        // The header promises four bytes but only "a=" follows, so the server cannot finish
        // reading this request.
        await stream.WriteAsync(Encoding.ASCII.GetBytes($"POST {path} HTTP/1.1\r\nHost: localhost\r\nContent-Length: 4\r\n\r\na="), cancellation);
        // A complete request on another connection must get its answer while the first one is
        // still open.
        Assert.Equal(
            200, game.SendAndWait(NetRequest.Post(backend.Address + path[1..], [new("apiToken", ""), new("apiKey", backend.Options.ApiKey)])).StatusCode);

        // The server was still waiting for the rest of this body.
        await stream.WriteAsync("b&"u8.ToArray(), cancellation);
        // The body is now complete as "a=b&". It holds no key, so the late answer is 401, which
        // shows that the server read the body to its end.
        using var reader = new StreamReader(stream);
        Assert.Contains("401", await reader.ReadLineAsync(cancellation));
    }
}
