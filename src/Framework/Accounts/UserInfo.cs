namespace Veltrix.Accounts;

/// <summary>The signed-in user's record. As long as nobody can sign in there is one player on this device.</summary>
public class UserInfo
{
    private const string LOCAL_USER = "00000000-0000-0000-0000-000000000001";

    public string UserID = LOCAL_USER;
    public string ParentUserID = LOCAL_USER;
    public string? Partner;

    public static UserInfo? pInstance { get; private set; } = new();

    public static bool pIsReady => pInstance is not null;

    public static string pParentUserID => pInstance?.ParentUserID ?? "";

    /// <summary>In years; 0 when unknown.</summary>
    public static int GetAge() => 0;

    public static Gender GetGender() => Gender.Unknown;

    public static void Reset() => pInstance = new UserInfo();
}

public enum Gender
{
    Unknown,
    Male,
    Female,
}
