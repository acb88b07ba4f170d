namespace Brindlemoor.Accounts;

/// <summary>The signed-in user's record.</summary>
public static partial class UserInfo
{
    public static bool pIsReady => true;

    public static string pParentUserID => "";

    public static void Reset()
    {
    }
}

/// <summary>The "Global" group of the user's saved state.</summary>
public static partial class UserState
{
    public static bool pIsReady => true;

    public static string GetSavedScene() => "";

    public static void Reset()
    {
    }
}

/// <summary>Named key-value groups that the server keeps.</summary>
public partial class PairData
{
    public static void Reset()
    {
    }
}

/// <summary>The user's points and ranks.</summary>
public static partial class UserRankData
{
    public static bool pIsReady => true;

    public static void Reset()
    {
    }
}

/// <summary>The wallet.</summary>
public static partial class Money
{
    public static bool pIsReady => true;

    public static void Reset()
    {
    }
}

/// <summary>The parent account's record.</summary>
public static partial class ParentData
{
    public static bool pIsReady => true;

    public static void Reset()
    {
    }
}

/// <summary>The content service's map of products.</summary>
public static partial class UserProductMap
{
    public static void Reset()
    {
    }
}

/// <summary>The user's profile.</summary>
public static partial class UserProfile
{
    public static void Reset()
    {
    }
}
