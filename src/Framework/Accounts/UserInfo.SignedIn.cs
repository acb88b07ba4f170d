namespace Veltrix.Accounts;

/// <summary>The signed-in user. As long as nobody can sign in there is one player on this device.</summary>
public partial class UserInfo
{
    private const string LOCAL_USER = "00000000-0000-0000-0000-000000000001";

    public static UserInfo? pInstance { get; private set; } = MakeLocalUser();

    public static bool pIsReady => pInstance is not null;

    public static string pParentUserID => pInstance?.ParentUserID ?? "";

    /// <summary>In years; 0 when unknown.</summary>
    public static int GetAge() => pInstance?.Age ?? 0;

    public static Gender GetGender() => pInstance?.GenderID ?? Gender.Unknown;

    /// <summary>Takes a record that came with another answer.</summary>
    public static void Init(UserInfo userInfo) => pInstance = userInfo;

    public static void Reset() => pInstance = MakeLocalUser();

    private static UserInfo MakeLocalUser() => new() { UserID = LOCAL_USER, ParentUserID = LOCAL_USER };
}
