using System.Linq;

namespace Veltrix.Web;

/// <summary>A part of the product with its subparts, and the user's progress in it.</summary>
public class UserProductMap
{
    public const string STATUS_COMPLETED = "completed";
    public const string STATUS_INPROGRESS = "inprogress";

    /// <summary>The two states as numbers.</summary>
    public enum Status
    {
        INPROGRESS,
        COMPLETED,
    }

    public string? Id;
    public string? Name;
    public string? Description;
    public string? GameName;
    public UserGameDetail? UserGameDetails;
    public List<UserProductMap>? SubGroup;
    public List<Skill>? Skill;

    /// <summary>The logged-in user's top-level groups; null until they are loaded.</summary>
    public static List<UserProductMap>? pProductMapData { get; private set; }

    internal static UserSession pUserSession { get; private set; } = new();

    public static bool pIsReady => pProductMapData is not null;

    private bool pIsDone => string.Equals(UserGameDetails?.Status, STATUS_COMPLETED, StringComparison.OrdinalIgnoreCase);

    /// <summary>Passes the user's top-level groups to the callback, and loads them first if necessary; null if that fails.</summary>
    public static void Init(Action<List<UserProductMap>?>? callback)
    {
        if (pProductMapData is not null)
        {
            callback?.Invoke(pProductMapData);
            return;
        }
        ContentService.GetUserProductDetail("", OnProductDetail, pUserSession);

        void OnProductDetail(string type, ServiceEvent serviceEvent, float progress, object? result, object? session)
        {
            bool isCurrent = session == pUserSession;
            if (isCurrent && result is UserProductMap { SubGroup: { Count: > 0 } groups })
            {
                pProductMapData = groups;
            }
            callback?.Invoke(isCurrent ? pProductMapData : null);
        }
    }

    public static void Reset()
    {
        pUserSession = new UserSession();
        pProductMapData = null;
        ContentService.ForgetUser();
    }

    /// <summary>Returns this part, or the first one below it, with the given ID.</summary>
    public UserProductMap? Find(string? id) => Id == id ? this : SubGroup?.Select(part => part.Find(id)).FirstOrDefault(static found => found is not null);

    /// <summary>Whether the part's own status is completed, or all parts below it are complete.</summary>
    public bool IsCompleted() => pIsDone || (SubGroup is { Count: > 0 } && SubGroup.TrueForAll(static part => part.IsCompleted()));

    public int GetNumSubProductCompleted() => SubGroup?.Count(static part => part.pIsDone) ?? 0;
}

/// <summary>A user's progress in a game.</summary>
public class UserGameDetail
{
    public string? GameSetupID;
    public string? UserQuestionMapID;
    public string? UserID;
    public string? Status;
    public double Percentage;
    public DateTime CreatedDate;
    public DateTime UpdatedDate;
}

/// <summary>A skill that a game teaches.</summary>
public class Skill
{
    public string? CommonCoreStandards;
    public string? Id;
    public string? Name;
    public string? Description;
}
