using Microsoft.AspNetCore.Http;
using Backend.Accounts;
using Backend.Content;
using Backend.Items;
using Backend.State;
using Veltrix.Accounts;

namespace Backend.Services;

/// <summary>Finds the web method for a request, checks the caller, and calls the method.</summary>
public sealed partial class ServiceRoutes
{
    /// <summary>The size in bytes from which a body counts as long; nearly all are shorter.</summary>
    private const int LongBodySize = 32 * 1024;

    private readonly Dictionary<string, WebMethod> methods = new(StringComparer.OrdinalIgnoreCase);
    private readonly HashSet<string> families = new(ServiceFamily.Configured.Select(static f => f.Path.TrimEnd('/')), StringComparer.OrdinalIgnoreCase);
    private readonly ResponseStore responses;
    private readonly SemaphoreSlim longBodies;
    private readonly PasswordLetter letter;

    internal ServiceRoutes(StateStore state, BackendOptions options)
    {
        State = state;
        Options = options;
        Catalogue = new Catalogue(options);
        Sessions = new Sessions(state, options.Clock);
        responses = new ResponseStore(state);
        letter = new PasswordLetter(options);
        longBodies = new SemaphoreSlim(options.MaxLongBodies);
        foreach (Type type in typeof(ServiceRoutes).Assembly.GetTypes())
        {
            if (type.IsClass && !type.IsAbstract && type.IsAssignableTo(typeof(IServiceModule)))
            {
                ((IServiceModule)Activator.CreateInstance(type, nonPublic: true)!).AddTo(this);
            }
        }
    }

    public BackendOptions Options { get; }

    public StateStore State { get; }

    public Sessions Sessions { get; }

    internal Catalogue Catalogue { get; }

    /// <summary>The invented players whom users meet, in the form in which the game gets them as suggestions.</summary>
    internal List<SuggestFriendListResult> Players => field ??= ServerTable.Read<SuggestFriendListResponse>(Options, "Players").result;

    public void Add(WebMethod method)
    {
        if (!methods.TryAdd(method.Path, method))
        {
            throw new InvalidOperationException($"{method.Path} was added twice; remove one of the methods.");
        }
    }

    internal async Task<ServiceResponse> HandleRequest(HttpRequest request, string path)
    {
        if (HttpMethods.IsGet(request.Method) && families.Contains(path))
        {
            // The game requests a family's base URL to check its connection.
            return new ServiceResponse();
        }
        if (!methods.TryGetValue(path, out WebMethod? method))
        {
            return new ServiceResponse { Status = StatusCodes.Status404NotFound };
        }
        byte[] buffer = new byte[LongBodySize];
        int count =
            await request.Body.ReadAtLeastAsync(buffer, LongBodySize, throwOnEndOfStream: false, request.HttpContext.RequestAborted).ConfigureAwait(false);
        if (count < LongBodySize)
        {
            return HandleRequest(method, request, buffer.AsMemory(0, count));
        }
        // Only a limited number of long bodies may be in memory at once; the others wait. Short ones are not limited, because a
        // client that stops sending in the middle would block the game.
        await longBodies.WaitAsync(request.HttpContext.RequestAborted).ConfigureAwait(false);
        try
        {
            using var body = new MemoryStream();
            body.Write(buffer);
            await request.Body.CopyToAsync(body, request.HttpContext.RequestAborted).ConfigureAwait(false);
            return HandleRequest(method, request, body.GetBuffer().AsMemory(0, (int)body.Length));
        }
        finally
        {
            longBodies.Release();
        }
    }

    private ServiceResponse HandleRequest(WebMethod method, HttpRequest request, ReadOnlyMemory<byte> body)
    {
        ServiceResponse response = CheckAndExecute(method, Read(request, body));
        return Options.Rules.ResponseHashValidationRules is { Count: > 0 } ? Signature.Add(response, Options.AnswerKey) : response;
    }

    private WebCall Read(HttpRequest request, ReadOnlyMemory<byte> body)
    {
        bool isForm = request.ContentType?.StartsWith("application/x-www-form-urlencoded", StringComparison.OrdinalIgnoreCase) ?? false;
        return new WebCall
        {
            Fields = isForm ? FormText.Read(body.Span, Options.MaxFormFields, Options.MaxFieldBytes) : [],
            Body = body,
            Headers = request.Headers.ToDictionary(static h => h.Key, static h => h.Value.ToString(), StringComparer.OrdinalIgnoreCase),
            Secret = Options.Secret,
            State = State,
            Clock = Options.Clock,
            Letter = letter,
        };
    }
}
