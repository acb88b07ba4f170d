using Microsoft.AspNetCore.Http;
using Backend.Accounts;
using Backend.Content;
using Backend.Items;
using Backend.State;
using Veltrix.Accounts;

namespace Backend.Services;

/// <summary>Finds the method that a request asks for, checks who calls, and lets it answer.</summary>
public sealed partial class ServiceRoutes
{
    /// <summary>As long as nearly all calls are at most.</summary>
    private const int ShortBody = 32 * 1024;

    private readonly Dictionary<string, WebMethod> methods = new(StringComparer.OrdinalIgnoreCase);
    private readonly HashSet<string> families = new(ServiceFamily.Configured.Select(static f => f.Path.TrimEnd('/')), StringComparer.OrdinalIgnoreCase);
    private readonly AnswerMemory answers;
    private readonly SemaphoreSlim bodies;
    private readonly PasswordLetter letter;

    internal ServiceRoutes(StateStore state, BackendOptions options)
    {
        State = state;
        Options = options;
        Catalogue = new Catalogue(options);
        Sessions = new Sessions(state, options.Clock);
        answers = new AnswerMemory(state);
        letter = new PasswordLetter(options);
        bodies = new SemaphoreSlim(options.BodiesAtOnce);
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

    /// <summary>The invented players whom users meet, in the form in which they are suggested.</summary>
    internal List<SuggestFriendListResult> Players => field ??= ServerTable.Read<SuggestFriendListResponse>(Options, "Players").result;

    public void Add(WebMethod method)
    {
        if (!methods.TryAdd(method.Path, method))
        {
            throw new InvalidOperationException($"{method.Path} is answered by two methods; remove one.");
        }
    }

    internal async Task<WebAnswer> Answer(HttpRequest request, string path)
    {
        if (HttpMethods.IsGet(request.Method) && families.Contains(path))
        {
            // The game asks for a family's own address to learn whether it is connected.
            return new WebAnswer();
        }
        if (!methods.TryGetValue(path, out WebMethod? method))
        {
            return new WebAnswer { Status = StatusCodes.Status404NotFound };
        }
        byte[] start = new byte[ShortBody];
        int count = await request.Body.ReadAtLeastAsync(start, ShortBody, throwOnEndOfStream: false, request.HttpContext.RequestAborted).ConfigureAwait(false);
        if (count < ShortBody)
        {
            return Answer(method, request, start.AsMemory(0, count));
        }
        // What a long body needs in memory is needed for so many at once only; the others wait on the wire. Short ones don't take
        // a place: whoever begins to send and never ends would hold up the game.
        await bodies.WaitAsync(request.HttpContext.RequestAborted).ConfigureAwait(false);
        try
        {
            using var body = new MemoryStream();
            body.Write(start);
            await request.Body.CopyToAsync(body, request.HttpContext.RequestAborted).ConfigureAwait(false);
            return Answer(method, request, body.GetBuffer().AsMemory(0, (int)body.Length));
        }
        finally
        {
            bodies.Release();
        }
    }

    private WebAnswer Answer(WebMethod method, HttpRequest request, ReadOnlyMemory<byte> body)
    {
        WebAnswer answer = Answer(method, Read(request, body));
        return Options.Rules.ResponseHashValidationRules is { Count: > 0 } ? Signature.Add(answer, Options.AnswerKey) : answer;
    }

    private WebCall Read(HttpRequest request, ReadOnlyMemory<byte> body)
    {
        bool isForm = request.ContentType?.StartsWith("application/x-www-form-urlencoded", StringComparison.OrdinalIgnoreCase) ?? false;
        return new WebCall
        {
            Fields = isForm ? FormText.Read(body.Span, Options.MostFields, Options.LongestField) : [],
            Body = body,
            Headers = request.Headers.ToDictionary(static h => h.Key, static h => h.Value.ToString(), StringComparer.OrdinalIgnoreCase),
            Secret = Options.Secret,
            State = State,
            Clock = Options.Clock,
            Letter = letter,
        };
    }
}
