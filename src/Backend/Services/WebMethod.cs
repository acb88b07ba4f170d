namespace Backend.Services;

/// <summary>What a request must contain besides the API key.</summary>
public enum AuthenticationKind
{
    /// <summary>The token of a logged-in user and a valid signature. Such a request is executed only once, even if it is sent again.</summary>
    Signature,

    /// <summary>The token of a logged-in user; for methods that change nothing, or that may be repeated.</summary>
    Token,

    /// <summary>Nothing; for methods that anyone may call.</summary>
    None,
}

/// <summary>A method that the game can call. If it returns an error status, its changes are undone.</summary>
/// <param name="Demands">What a request must contain.</param>
public sealed record WebMethod(ServiceFamily Family, string Name, AuthenticationKind Demands, Func<WebCall, ServiceResponse> Handler)
{
    public WebMethod(ServiceFamily family, string name, Func<WebCall, ServiceResponse> handler)
        : this(family, name, AuthenticationKind.Signature, handler)
    {
    }

    /// <summary>The fields that the signature covers; null if it covers all of the method's own fields in the order sent.</summary>
    public IReadOnlyList<string>? SignedFields { get; init; }

    /// <summary>Whether requests with a missing or wrong API key are accepted, too.</summary>
    public bool TakesAnyKey { get; init; }

    public string Path => Family.Path + Name;
}

/// <summary>Adds the web methods of one subject. All classes that implement it are found at the start.</summary>
public interface IServiceModule
{
    void AddTo(ServiceRoutes routes);
}
