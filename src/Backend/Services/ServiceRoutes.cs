using Microsoft.AspNetCore.Http;
using Backend.State;

namespace Backend.Services;

/// <summary>Finds the method that a request asks for, checks who calls, and lets it answer.</summary>
public sealed class ServiceRoutes
{
    private readonly Dictionary<string, WebMethod> methods = new(StringComparer.OrdinalIgnoreCase);
    private readonly HashSet<string> families = new(ServiceFamily.Configured.Select(static f => f.Path.TrimEnd('/')), StringComparer.OrdinalIgnoreCase);
    private readonly AnswerMemory answers;

    internal ServiceRoutes(StateStore state, BackendOptions options)
    {
        State = state;
        Options = options;
        Sessions = new Sessions(state, options.Clock);
        answers = new AnswerMemory(state, options.Clock);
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

    public void Add(WebMethod method)
    {
        if (!methods.TryAdd(method.Family.Path + method.Name, method))
        {
            throw new InvalidOperationException($"{method.Family.Path}{method.Name} is answered by two methods; remove one.");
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
        using var body = new MemoryStream();
        await request.Body.CopyToAsync(body, request.HttpContext.RequestAborted).ConfigureAwait(false);
        WebAnswer answer = Answer(method, request.Headers, body.ToArray(), isForm: request.ContentType?.StartsWith("application/x-www-form-urlencoded", StringComparison.OrdinalIgnoreCase) ?? false);
        return Options.Rules.ResponseHashValidationRules is { Count: > 0 } ? Signature.Add(answer, Options.AnswerKey) : answer;
    }

    private WebAnswer Answer(WebMethod method, IHeaderDictionary headers, byte[] body, bool isForm)
    {
        List<KeyValuePair<string, string>> fields = isForm ? FormText.Read(body) : [];
        string token = fields.Find(static f => f.Key == "apiToken").Value ?? "";
        var call = new WebCall
        {
            Fields = fields,
            Body = body,
            Headers = headers.ToDictionary(static h => h.Key, static h => h.Value.ToString(), StringComparer.OrdinalIgnoreCase),
            User = token.Length > 0 ? Sessions.Find(token) : null,
            State = State,
            Clock = Options.Clock,
        };
        if (method.Family != ServiceFamily.ContentReward && !Options.ApiKey.Equals(call.Find("apiKey"), StringComparison.OrdinalIgnoreCase))
        {
            return Refuse(method, "the API key is missing or wrong");
        }
        if (method.NeedsUser && call.User is null)
        {
            return Refuse(method, "the token is missing or opens no session");
        }
        if (method.IsSigned && !Signature.IsRight(call, token, Options.Secret, method.SignedFields))
        {
            return Refuse(method, "the signature is missing or wrong");
        }
        try
        {
            return method.IsSigned ? answers.Once(token, call.Get(Signature.Ticks), method.Name, () => method.Answer(call)) : method.Answer(call);
        }
        catch (BadCallException bad)
        {
            Options.Log($"{method.Family.Path}{method.Name}: {bad.Message}");
            return new WebAnswer { Status = StatusCodes.Status400BadRequest };
        }
    }

    private WebAnswer Refuse(WebMethod method, string reason)
    {
        Options.Log($"{method.Family.Path}{method.Name} was refused: {reason}");
        return new WebAnswer { Status = StatusCodes.Status401Unauthorized };
    }
}
