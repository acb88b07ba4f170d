using System.Net;
using System.Net.Http;
using System.Threading;

namespace Engine;

/// <summary>The connections that all requests share.</summary>
internal static class HttpChannel
{
    public static readonly HttpClient Client = new(new SocketsHttpHandler
    {
        Proxy = new LoopbackIsDirect(HttpClient.DefaultProxy),
        UseCookies = false,
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    /// <summary>The machine's proxy settings, except that this machine itself is always spoken to directly.</summary>
    private sealed class LoopbackIsDirect(IWebProxy settings) : IWebProxy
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
