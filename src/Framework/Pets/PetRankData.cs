using System.Linq;
using Veltrix.Achievement;

namespace Veltrix.Pet;

public delegate void PetAchievementInfoReady();

/// <summary>Receives a pet's points; null if it has none or if the request failed.</summary>
public delegate void UserAchievementInfoForPetReady(UserAchievementInfo? achievementInfo, object? userData);

public delegate void UserRankForPetReady(UserRank rank, object? userData);

public delegate void UserAchievementInfoForAllPetsReady(List<UserAchievementInfo>? achievementInfo, object? userData);

/// <summary>The points of pets, and their ranks. A pet collects points under its entity ID, as a user does.</summary>
public static class PetRankData
{
    private const int FIRST_RANK = 1;

    /// <summary>By the entity IDs of the pets.</summary>
    private static readonly Dictionary<Guid, UserAchievementInfo> mPetAchievementInfo = [];

    private static PetAchievementInfoReady? mCallback;
    private static bool mIsReady;

    /// <summary>Whether the request for the points of all the user's pets has ended, even if it failed.</summary>
    public static bool pIsReady => mIsReady;

    public static void InitAchievementInfo(PetAchievementInfoReady callback)
    {
        mCallback = callback;
        LoadUserAchievementInfoForAllPets(UserInfo.pInstance?.UserID, static (_, _) =>
        {
            mIsReady = true;
            mCallback?.Invoke();
        }, null);
    }

    public static void LoadUserAchievementInfoForAllPets(string? userID, UserAchievementInfoForAllPetsReady? callback, object? inUserData)
    {
        if (string.IsNullOrEmpty(userID))
        {
            callback?.Invoke(null, inUserData);
            return;
        }
        AchievementService.GetPetAchievementsByUserID(userID, UserSession.LimitToCurrentUser((_, serviceEvent, _, result, _) =>
        {
            if (serviceEvent.IsFinal())
            {
                callback?.Invoke(StoreEntries((result as ArrayOfUserAchievementInfo)?.UserAchievementInfo), inUserData);
            }
        }), null);
    }

    /// <summary>Returns the points of a pet if they are loaded, otherwise null.</summary>
    public static UserAchievementInfo? GetUserAchievementInfo(RaisedPetData? petData) => GetUserAchievementInfo(petData?.EntityID);

    public static UserAchievementInfo? GetUserAchievementInfo(Guid? petID) => petID is { } id ? mPetAchievementInfo.GetValueOrDefault(id) : null;

    /// <summary>Returns the pet's rank: the first one if it has no points, or if there is no pet.</summary>
    public static UserRank GetUserRank(RaisedPetData? petData) => GetUserRank(petData?.EntityID);

    public static UserRank GetUserRank(Guid? petID) => GetRank(GetUserAchievementInfo(petID));

    public static void LoadUserAchievementInfo(RaisedPetData? petData, UserAchievementInfoForPetReady? callback, bool forceLoad, object? inUserData) =>
        LoadUserAchievementInfo(petData?.EntityID, callback, forceLoad, inUserData);

    /// <summary>Gets the points of a pet, from the server if necessary.</summary>
    public static void LoadUserAchievementInfo(Guid? petID, UserAchievementInfoForPetReady? callback, bool forceLoad, object? inUserData)
    {
        if (petID is not { } id || (!forceLoad && mPetAchievementInfo.ContainsKey(id)))
        {
            callback?.Invoke(GetUserAchievementInfo(petID), inUserData);
            return;
        }
        AchievementService.GetAchievementsByUserID(id.ToString(), UserSession.LimitToCurrentUser((_, serviceEvent, _, result, _) =>
        {
            if (!serviceEvent.IsFinal())
            {
                return;
            }
            UserAchievementInfo? info = null;
            if (result is ArrayOfUserAchievementInfo { UserAchievementInfo: { Length: > 0 } entries })
            {
                info = Array.Find(entries, static entry => entry.PointTypeID == UserRankType.PetRank) ?? CreateInfo(id);
                mPetAchievementInfo[info.UserID ?? id] = info;
            }
            callback?.Invoke(info, inUserData);
        }), null);
    }

    public static void LoadUserRank(RaisedPetData? petData, UserRankForPetReady? callback, bool forceLoad, object? inUserData) =>
        LoadUserRank(petData?.EntityID, callback, forceLoad, inUserData);

    public static void LoadUserRank(Guid? petID, UserRankForPetReady? callback, bool forceLoad, object? inUserData) =>
        LoadUserAchievementInfo(petID, (info, userData) => callback?.Invoke(GetRank(info), userData), forceLoad, inUserData);

    public static void AddPoints(RaisedPetData? petData, int points) => AddPoints(petData?.EntityID, points);

    /// <summary>Adds points that the server has already given to a pet, and announces a higher rank.</summary>
    public static void AddPoints(Guid? petID, int points)
    {
        if (petID is not { } id || !UserRankData.pIsReady)
        {
            return;
        }
        if (!mPetAchievementInfo.TryGetValue(id, out UserAchievementInfo? info))
        {
            mPetAchievementInfo.Add(id, info = CreateInfo(id));
        }
        info.AchievementPointTotal = (info.AchievementPointTotal ?? 0) + points;
        int rank = UserRankData.GetUserRankByTypeAndValue(UserRankType.PetRank, info.AchievementPointTotal.Value).RankID;
        if (rank > info.RankID)
        {
            info.RankID = rank;
            SendTo("PfCheckUserMessages", "ForceUserMessageUpdate", null);
            SendTo("PfMissionManager", "OnNextRank", rank);
            SendTo("PfSanctuaryManager", "OnNextRank", new Dictionary<string, object?> { ["PetID"] = petID, ["Rank"] = rank });
        }
        if (AvAvatar.pToolbar != null)
        {
            AvAvatar.pToolbar.Send("OnUpdateRank");
        }
    }

    /// <summary>Clears the data of the user's pets.</summary>
    public static void ResetCache()
    {
        mPetAchievementInfo.Clear();
        mIsReady = false;
        mCallback = null;
    }

    private static UserRank GetRank(UserAchievementInfo? info) => UserRankData.GetUserRankByType(UserRankType.PetRank, info?.RankID ?? FIRST_RANK);

    private static UserAchievementInfo CreateInfo(Guid? petID) =>
        new() { UserID = petID, AchievementPointTotal = 0, PointTypeID = UserRankType.PetRank, RankID = FIRST_RANK };

    /// <summary>Stores one entry for each pet: its first with pet points, or a new one without any.</summary>
    private static List<UserAchievementInfo>? StoreEntries(UserAchievementInfo[]? response)
    {
        if (response is not { Length: > 0 })
        {
            return null;
        }
        List<UserAchievementInfo> infos = [.. response
            .GroupBy(static info => info.UserID)
            .Select(static entries => entries.FirstOrDefault(static info => info.PointTypeID == UserRankType.PetRank) ?? CreateInfo(entries.Key))];
        foreach (UserAchievementInfo info in infos)
        {
            if (info.UserID is { } id)
            {
                mPetAchievementInfo[id] = info;
            }
        }
        return infos;
    }

    private static void SendTo(string name, string message, object? argument)
    {
        SceneObject? receiver = Finder.ByName(name);
        if (receiver != null)
        {
            receiver.Send(message, argument);
        }
    }
}
