using System.Linq;

namespace Veltrix.Web;

/// <summary>A part of the product with the parts below it, and what the user has done of it.</summary>
public class UserProductMap
{
    public const string STATUS_COMPLETED = "completed";
    public const string STATUS_INPROGRESS = "inprogress";

    /// <summary>The two states in numbers.</summary>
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

    /// <summary>The signed-in user's topmost groups; none until they were loaded.</summary>
    public static List<UserProductMap>? pProductMapData { get; private set; }

    /// <summary>Stands for the present user: what is fetched for an earlier one is let go.</summary>
    internal static object pUser { get; private set; } = new();

    public static bool pIsReady => pProductMapData is not null;

    private bool pIsDone => string.Equals(UserGameDetails?.Status, STATUS_COMPLETED, StringComparison.OrdinalIgnoreCase);

    /// <summary>Hands over the user's topmost groups, loading them when they aren't there; none when that fails.</summary>
    public static void Init(Action<List<UserProductMap>?>? callback)
    {
        if (pProductMapData is not null)
        {
            callback?.Invoke(pProductMapData);
            return;
        }
        ContentService.GetUserProductDetail("", OnProductDetail, pUser);

        void OnProductDetail(string type, ServiceEvent serviceEvent, float progress, object? result, object? user)
        {
            bool isCurrent = user == pUser;
            if (isCurrent && result is UserProductMap { SubGroup: { Count: > 0 } groups })
            {
                pProductMapData = groups;
            }
            callback?.Invoke(isCurrent ? pProductMapData : null);
        }
    }

    public static void Reset()
    {
        pUser = new object();
        pProductMapData = null;
        ContentService.ForgetUser();
    }

    /// <summary>This part, or the first one below it, that has an id.</summary>
    public UserProductMap? Find(string? id) => Id == id ? this : SubGroup?.Select(part => part.Find(id)).FirstOrDefault(static found => found is not null);

    /// <summary>A part is complete by its own status, or when all parts below it are.</summary>
    public bool IsCompleted() => pIsDone || (SubGroup is { Count: > 0 } && SubGroup.TrueForAll(static part => part.IsCompleted()));

    public int GetNumSubProductCompleted() => SubGroup?.Count(static part => part.pIsDone) ?? 0;
}

/// <summary>How far a user is with a game.</summary>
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

/// <summary>What a game teaches.</summary>
public class Skill
{
    public string? CommonCoreStandards;
    public string? Id;
    public string? Name;
    public string? Description;
}
