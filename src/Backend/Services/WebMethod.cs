namespace Backend.Services;

/// <summary>What a call must bring besides the game's key.</summary>
public enum Proof
{
    /// <summary>The token of a signed-in user and a right signature. Such a call is carried out once, however often it is sent.</summary>
    Signature,

    /// <summary>The token of a signed-in user; for methods that change nothing, or that may be repeated.</summary>
    Token,

    /// <summary>Nothing; for methods that anyone may call.</summary>
    None,
}

/// <summary>A method that the game can call. A call that ends in an error status changes nothing.</summary>
public sealed record WebMethod(ServiceFamily Family, string Name, Func<WebCall, WebAnswer> Answer)
{
    /// <summary>Whom the method is open to: only to signed calls unless it says otherwise.</summary>
    public Proof Demands { get; init; }

    /// <summary>The fields that the signature covers, where they are not simply all of the method's own in the order sent.</summary>
    public IReadOnlyList<string>? SignedFields { get; init; }

    /// <summary>For a method that tells by itself that the game's key is wrong.</summary>
    public bool TakesAnyKey { get; init; }

    public string Path => Family.Path + Name;
}

/// <summary>Brings the methods of one subject. Every class that implements it is found at the start.</summary>
public interface IServiceModule
{
    void AddTo(ServiceRoutes routes);
}
