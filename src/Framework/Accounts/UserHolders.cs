namespace Veltrix.Accounts;

/// <summary>The parent account's record.</summary>
public static class ParentData
{
    public static bool pIsReady => true;

    public static void Reset()
    {
    }
}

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
