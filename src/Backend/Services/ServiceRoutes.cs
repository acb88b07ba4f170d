using Microsoft.AspNetCore.Http;
using Backend.Items;
using Backend.State;

namespace Backend.Services;

/// <summary>Finds the method that a request asks for, checks who calls, and lets it answer.</summary>
public sealed partial class ServiceRoutes
{
    private readonly Dictionary<string, WebMethod> methods = new(StringComparer.OrdinalIgnoreCase);
    private readonly HashSet<string> families = new(ServiceFamily.Configured.Select(static f => f.Path.TrimEnd('/')), StringComparer.OrdinalIgnoreCase);
    private readonly AnswerMemory answers;
    private readonly SemaphoreSlim bodies;

    internal ServiceRoutes(StateStore state, BackendOptions options)
    {
        State = state;
        Options = options;
        Catalogue = new Catalogue(options);
        Sessions = new Sessions(state, options.Clock);
        answers = new AnswerMemory(state);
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
        // What a body needs in memory is needed for so many at once only; the others wait on the wire.
        await bodies.WaitAsync(request.HttpContext.RequestAborted).ConfigureAwait(false);
        try
        {
            WebAnswer answer = Answer(method, await Read(request).ConfigureAwait(false));
            return Options.Rules.ResponseHashValidationRules is { Count: > 0 } ? Signature.Add(answer, Options.AnswerKey) : answer;
        }
        finally
        {
            bodies.Release();
        }
    }

    private async Task<WebCall> Read(HttpRequest request)
    {
        using var body = new MemoryStream();
        await request.Body.CopyToAsync(body, request.HttpContext.RequestAborted).ConfigureAwait(false);
        ReadOnlyMemory<byte> bytes = body.GetBuffer().AsMemory(0, (int)body.Length);
        bool isForm = request.ContentType?.StartsWith("application/x-www-form-urlencoded", StringComparison.OrdinalIgnoreCase) ?? false;
        return new WebCall
        {
            Fields = isForm ? FormText.Read(bytes.Span, Options.MostFields, Options.LongestField) : [],
            Body = bytes,
            Headers = request.Headers.ToDictionary(static h => h.Key, static h => h.Value.ToString(), StringComparer.OrdinalIgnoreCase),
            Secret = Options.Secret,
            State = State,
            Clock = Options.Clock,
        };
    }
}
