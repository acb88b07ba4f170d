using System.Net;
using System.Net.Http;
using System.Threading;

namespace Engine;

/// <summary>The HTTP client that all requests share.</summary>
internal static class HttpChannel
{
    public static readonly HttpClient Client = new(new SocketsHttpHandler
    {
        Proxy = new LoopbackBypass(HttpClient.DefaultProxy),
        UseCookies = false,
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    /// <summary>Uses the system's proxy settings, but connects to this machine directly.</summary>
    private sealed class LoopbackBypass(IWebProxy settings) : IWebProxy
    {
        public ICredentials? Credentials
        {
            get => settings.Credentials;
            set => settings.Credentials = value;
        }

        public Uri? GetProxy(Uri destination) => destination.IsLoopback ? null : settings.GetProxy(destination);

        public bool IsBypassed(Uri host) => host.IsLoopback || settings.IsBypassed(host);
    }
}
