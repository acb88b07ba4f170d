namespace Backend.Services;

/// <summary>A method that the game can call.</summary>
public sealed record WebMethod(ServiceFamily Family, string Name, Func<WebCall, WebAnswer> Answer)
{
    /// <summary>Refuses calls without the token of a signed-in user.</summary>
    public bool NeedsUser { get; init; }

    /// <summary>Refuses calls without a right signature; for methods that change something.</summary>
    public bool IsSigned { get; init; }

    /// <summary>The fields that the signature covers, where they are not simply all of the method's own in the order sent.</summary>
    public IReadOnlyList<string>? SignedFields { get; init; }
}

/// <summary>Brings the methods of one subject. Every class that implements it is found at the start.</summary>
public interface IServiceModule
{
    void AddTo(ServiceRoutes routes);
}
