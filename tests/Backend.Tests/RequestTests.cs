/*
 * Sends requests from the game runtime to an echo method, a bare TCP listener, local files and
 * addresses that cannot answer. InitializeAsync starts a backend for the test and DisposeAsync
 * takes it down again. The echo method keeps the call it got in a field, which tests compare with
 * what they sent. A result becomes visible only when the game is stepped after the pending work
 * has ended, so tests either use SendAndWait or do these two steps themselves.
 */
using System.Collections;
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using System.Threading.Tasks;
using Backend.Services;

namespace Backend.Tests;

public sealed class RequestTests : IAsyncLifetime
{
    private readonly TestContent content = new();
    private readonly Runtime game = new(new RuntimeOptions());
    private BackendHost backend = null!;
    /// <summary>
    /// Set by the echo method while it answers, so it is null until a request to "echo" has been
    /// sent and waited for.
    /// </summary>
    private WebCall? received;

    public async ValueTask InitializeAsync()
    {
        backend = await BackendHost.StartAsync(new BackendOptions { ContentFolder = content.ContentFolder });
        // No authentication is asked for, so tests can post any fields or bytes without a token or
        // key.
        backend.Services.Add(new WebMethod(ServiceFamily.ContentReward, "echo", AuthenticationKind.None, call =>
        {
            received = call;
            return new ServiceResponse { Body = call.Body, Headers = [("SIGNATURE", "abc")] };
        }));
    }

    public async ValueTask DisposeAsync()
    {
        // The game goes first, then the backend it talks to, and last the folder that the backend
        // was started on.
        game.Dispose();
        await backend.DisposeAsync();
        content.Dispose();
    }

    [Fact]
    public void Posts_a_form_in_the_order_of_its_fields()
    {
        // The fields cover a repeated name, an empty value, characters with a meaning in forms, a
        // long value and text that looks escaped already: "%41" must not arrive as "A".
        KeyValuePair<string, string>[] form = [new("z", "ä & b=c+d"), new("a", ""), new("z", "%41\n"), new("xml", new string('<', 100_000))];
        NetRequest request = game.SendAndWait(NetRequest.Post(backend.Address + "echo", form));
        Assert.Equal(form, received!.Fields);
        // The echo method names this header in capitals, so the lookup must ignore case.
        Assert.Equal("abc", request.ResponseHeaders!["signature"]);
        Assert.Equal((1f, 1f), (request.UploadProgress, request.DownloadProgress));
    }

    [Fact]
    public void Sends_a_raw_body_with_headers()
    {
        NetRequest request = NetRequest.Post(backend.Address + "echo", Encoding.UTF8.GetBytes("{\"a\":\"ü\"}"), "text/plain");
        // This replaces the "text/plain" given to Post, and the backend must see only the new
        // type.
        request.SetHeader("Content-Type", "application/json");
        request.SetHeader("Authorization", "Bearer x");
        Assert.Equal("{\"a\":\"ü\"}", game.SendAndWait(request).Text);
        Assert.Equal(("application/json", "Bearer x"), (received!.Headers["content-type"], received.Headers["Authorization"]));
    }

    [Fact]
    public void Reports_progress_for_a_response_of_unknown_length()
    {
        // Port 0 lets the system pick a free port, which LocalEndpoint then reports.
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        NetRequest request = NetRequest.Get($"http://{server.LocalEndpoint}/");
        request.Send();
        // The response states no length, so its body ends when the connection closes at the end of
        // this block.
        using (TcpClient connection = server.AcceptTcpClient())
        {
            NetworkStream stream = connection.GetStream();
            _ = stream.Read(new byte[4096]);
            stream.Write("HTTP/1.1 200 OK\r\n\r\nso far, "u8);
            // HasBegun steps the game on each try. The rest of the body is written only after
            // progress was seen, which proves that it is reported before the end is known.
            Assert.True(SpinWait.SpinUntil(HasBegun, TimeSpan.FromSeconds(10)));
            stream.Write("and on"u8);
        }
        Assert.True(game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10)));
        game.Step(0.1f);
        Assert.Equal("so far, and on", request.Text);

        bool HasBegun()
        {
            game.Step(0.1f);
            return request.DownloadProgress > 0f;
        }
    }

    [Fact]
    public void A_request_is_done_only_after_the_next_frame()
    {
        NetRequest request = NetRequest.Get(backend.Address + "nothing");
        request.Send();
        Assert.True(game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10)));
        // The work in the background has ended, but the request changes to done only within Step.
        Assert.False(request.IsDone);
        game.Step(0.1f);
        Assert.True(request.IsDone);
    }

    [Fact]
    public void A_routine_waits_for_a_request()
    {
        var waiter = new SceneObject("Waiter").Add<Waiter>();
        NetRequest request = NetRequest.Get(backend.Address + "nothing");
        request.Send();
        waiter.WaitFor(request);
        Assert.Equal(0, waiter.Status);
        game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10));
        game.Step(0.1f);
        // One step both completes the request and resumes the routine that waits for it. The
        // status is 404 because no method "nothing" was added.
        Assert.Equal(404, waiter.Status);
    }

    [Fact]
    public void Reads_pictures_and_local_files()
    {
        byte[] picture = Convert.FromBase64String("iVBORw0KGgoAAAANSUhEUgAAAAIAAAABCAYAAAD0In+KAAAADklEQVR4nGP4z8DwHwQBEPgD/U6VwW8AAAAASUVORK5CYII=");
        // The space in the name must survive the trip through the address, where AbsoluteUri
        // writes it as "%20".
        string path = Path.Combine(Directory.CreateDirectory(content.UserFolder).FullName, "a b.png");
        File.WriteAllBytes(path, picture);
        NetRequest request = game.SendAndWait(NetRequest.Get(new Uri(path).AbsoluteUri, ResponseKind.Texture));
        Assert.Equal("", request.Error);
        Assert.Equal((2, 1), (request.Texture!.Width, request.Texture.Height));
        // Reading the property twice must give the same object, not a second texture.
        Assert.Same(request.Texture, request.Texture);

        File.WriteAllText(path, "no picture");
        NetRequest unreadable = game.SendAndWait(NetRequest.Get(new Uri(path).AbsoluteUri, ResponseKind.Texture));
        Assert.NotEmpty(unreadable.Error);
        Assert.True(unreadable.Texture == null);
    }

    /// <summary>
    /// The cases are a refused connection, a name under the reserved domain "invalid" that does not
    /// resolve, and an address without a scheme, which the error must repeat. Without a response
    /// the status stays 0 and the headers null.
    /// </summary>
    [Theory]
    [InlineData("http://127.0.0.1:1/", "Could not connect")]
    [InlineData("http://no-such-host.invalid/", "Could not resolve host")]
    [InlineData("RS_DATA/x", "RS_DATA/x")]
    public void Reports_why_there_was_no_response(string address, string error)
    {
        NetRequest request = game.SendAndWait(NetRequest.Get(address));
        Assert.Contains(error, request.Error);
        Assert.Equal(0, request.StatusCode);
        Assert.Null(request.ResponseHeaders);
    }

    private sealed class Waiter : Component
    {
        public int Status { get; private set; }

        public void WaitFor(NetRequest request) => StartRoutine(Run(request));

        private IEnumerator Run(NetRequest request)
        {
            // Yielding the request hands it to the runtime, which continues here once it is done.
            // Until then Status keeps its initial 0.
            yield return request;
            Status = request.StatusCode;
        }
    }
}
