/*
 * Wraps the profile of one user, either shared with the static copy of the logged-in user or
 * requested from ProfileService. Init starts the work, and replies arrive in ServiceEventHandler,
 * which routes them by request type. Until data is there, pIsReady is false and the getters return
 * neutral values such as 0, null or an empty string. Answers set here go on to UserProfileData,
 * which reports back to the same handler.
 */
namespace Veltrix.Profile;

/// <summary>Loads the profile of any user; the static members hold the profile of the logged-in user.</summary>
public partial class UserProfile
{
    private UserProfileData? mProfileData;
    private string mUserID = "";
    private bool mIsError;

    public string UserID => mUserID;

    public AvatarDisplayData? AvatarInfo => mProfileData?.AvatarInfo;

    public int BuddyCount => mProfileData?.BuddyCount ?? 0;

    public UserAnswerData? AnswerData => mProfileData?.AnswerData;

    public int RoomVisitCount => mProfileData?.ActivityCount ?? 0;

    public int GameCurrency => mProfileData?.GameCurrency ?? 0;

    /// <summary>Whether the last request failed. For the logged-in user's profile, see <see cref="pHasFailed"/> instead.</summary>
    public bool pIsError => mIsError;

    public bool pIsReady => mProfileData is not null;

    /// <summary>Begins to load a user's profile.</summary>
    public static UserProfile LoadUserProfile(string uid)
    {
        var profile = new UserProfile();
        profile.Init(uid);
        return profile;
    }

    public void Init(string uid)
    {
        mUserID = uid;
        // For the logged-in user no request is made: this instance shares the static object, so it
        // is ready at once and an answer changed through one is seen through the other.
        if (pProfileData is not null && uid == pProfileData.ID)
        {
            mProfileData = pProfileData;
        }
        else
        {
            ProfileService.GetUserProfileByUserID(uid, ServiceEventHandler, null);
        }
    }

    /// <summary>
    /// Uses data that the caller already has, so nothing is requested and the static profile stays
    /// as it is.
    /// </summary>
    public void Init(string uid, UserProfileData profile)
    {
        mUserID = uid;
        mProfileData = profile;
    }

    public Gender GetGender() => AvatarInfo?.UserInfo?.GenderID ?? Gender.Unknown;

    public bool HasGroup() => mProfileData?.HasGroup() ?? false;

    public UserProfileGroupData[]? GetGroups() => mProfileData?.Groups;

    public ProfileUserAnswer? FindQuestionAnswer(int qid) => mProfileData?.FindQuestionAnswer(qid);

    /// <summary>
    /// Does nothing until the profile is loaded, because the answer is stored in mProfileData
    /// before it is sent.
    /// </summary>
    public void SetQuestionAnswer(ProfileUserAnswer sel) => mProfileData?.SetQuestionAnswer(sel, ServiceEventHandler, null);

    public void AnswerQuestion(ProfileUserAnswer s) => SetQuestionAnswer(s);

    public string GetGenderURL(SceneObject? avatar) => mProfileData?.GetGenderURL(avatar) ?? "";

    public string GetCountryURL(SceneObject? avatar) => mProfileData?.GetCountryURL(avatar) ?? "";

    /// <summary>Handles the responses of the profile service.</summary>
    public void ServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inType == ProfileService.GET_USER_PROFILE)
        {
            // Success clears an earlier error; a failure is reported by pHasFailed.
            mIsError &= inEvent == ServiceEvent.ERROR;
            OnOwnProfile(inEvent, inObject as UserProfileData, inUserData as UserProfile);
            return;
        }
        // The result of sending answers also ends here: it sets the flag but matches neither
        // branch below.
        mIsError = inEvent == ServiceEvent.ERROR;
        if (mIsError)
        {
            return;
        }
        if (inType == ProfileService.GET_USER_PROFILE_BY_USER_ID)
        {
            OnProfile(inObject as UserProfileData);
        }
        else if (inType == ProfileService.GET_QUESTIONS)
        {
            OnQuestions(inObject as ProfileQuestionData);
        }
    }

    private void OnProfile(UserProfileData? profile)
    {
        // A request can succeed and still carry no usable object; that counts as an error, and the
        // earlier data is kept.
        if (profile is null)
        {
            EngineLog.Error("Get profile data failed");
            mIsError = true;
            return;
        }
        mProfileData = profile;
        // Publishes the logged-in user's data, so that a later Init with the same ID needs no
        // request.
        if (profile.ID == UserInfo.pInstance?.UserID)
        {
            pProfileData = profile;
        }
    }

    private void OnQuestions(ProfileQuestionData? questions)
    {
        if (questions is null)
        {
            EngineLog.Error("Get profile question data failed");
            mIsError = true;
        }
        // An empty reply doesn't erase questions that were loaded before; those are distributed
        // again.
        pQuestionData = questions ?? pQuestionData;
        if (pQuestionData is not null)
        {
            DistributeData();
        }
    }
}
