using System.Net.Http;
using Backend;
using Backend.Services;
using Veltrix.Util;

namespace Benchmarks.Services;

/// <summary>Calls the services as the game does, as one logged-in player.</summary>
internal sealed class SignedCaller(BackendHost backend, Guid player) : IDisposable
{
    private readonly HttpClient client = new();
    private readonly string token = backend.Services.Sessions.Open(player);
    private int ticks;

    public byte[] Call(ServiceFamily family, string method, params (string Name, string Value)[] fields)
    {
        string stamp = $"{++ticks}";
        string signature = Utilities.GetMd5Hash(stamp + backend.Options.Secret + token + string.Concat(fields.Select(static field => field.Value)));
        using var request = new HttpRequestMessage(HttpMethod.Post, new Uri(backend.Address, family.Path[1..] + method))
        {
            Content = new FormUrlEncodedContent(
            [
                new("apiToken", token), new("apiKey", backend.Options.ApiKey), .. fields.Select(static field => KeyValuePair.Create(field.Name, field.Value)),
                new("ticks", stamp), new("signature", signature),
            ]),
        };
        using HttpResponseMessage answer = client.Send(request).EnsureSuccessStatusCode();
        using var body = new MemoryStream();
        answer.Content.ReadAsStream().CopyTo(body);
        return body.ToArray();
    }

    public void Dispose() => client.Dispose();
}
