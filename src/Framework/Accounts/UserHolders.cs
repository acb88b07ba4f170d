namespace Veltrix.Accounts;

/// <summary>The content service's map of products.</summary>
public static class UserProductMap
{
    public static void Reset()
    {
    }
}

/// <summary>The user's messages.</summary>
public static class UserMessage
{
    public static bool pIsReady => true;
}
