using Veltrix.Achievement;

namespace Veltrix.Accounts;

// Achievements that every login reports; the server rewards each of them once.
public partial class LoginManager
{
    private const int PROFILE_CREATION_ACHIEVEMENT = 205368;
    private const string ACHIEVEMENT_TRIGGERED = "AchievementTriggered";

    /// <summary>Reported at every login, after the achievement for new players.</summary>
    public List<int> _SecondaryAchievementIDs = [];

    /// <summary>Whether the achievements have yet to be sent.</summary>
    private bool mAchievementTriggered = true;
    /// <summary>Whether the server has responded to all of them, even if with an error. The game begins only then.</summary>
    private bool mAchievementSuccessful;
    private int mSecondaryAchievementCount;

    /// <summary>Whether the server may have given rewards, so that the data that they change have to be reloaded.</summary>
    private bool mMayHaveRewards;

    private void TriggerAchievements()
    {
        if (!mAchievementTriggered || !UserState.pIsReady)
        {
            return;
        }
        mAchievementTriggered = false;
        mMayHaveRewards = !UserState.TutorialComplete(ACHIEVEMENT_TRIGGERED);
        if (!mMayHaveRewards)
        {
            SendSecondaryAchievements();
        }
        else
        {
            AchievementService.SetUserAchievementAndGetReward(PROFILE_CREATION_ACHIEVEMENT, OnProfileCreationResponse, null);
        }
    }

    /// <summary>Continues the login whatever the response is. If the call failed, the achievement is sent again at the next login.</summary>
    private void OnProfileCreationResponse(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inObject is AchievementReward[] rewards)
        {
            GameUtilities.AddRewards(rewards, moduleType: "Profile Creation Achievement", playerLevel: "0");
            SendSecondaryAchievements();
            UserState.AddTutorial(ACHIEVEMENT_TRIGGERED);
            return;
        }
        VlxDebug.LogError($"!!!{inType} {(inEvent == ServiceEvent.ERROR ? "failed!!!!" : "did not return valid object!!!!")}");
        SendSecondaryAchievements();
    }

    private void SendSecondaryAchievements()
    {
        mSecondaryAchievementCount = 0;
        if (_SecondaryAchievementIDs.Count == 0)
        {
            EndAchievements();
        }
        foreach (int id in _SecondaryAchievementIDs)
        {
            AchievementService.SetUserAchievementAndGetReward(id, OnSecondaryResponse, null);
        }
    }

    private void OnSecondaryResponse(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogError($"!!!{inType} failed!!!!");
        }
        mMayHaveRewards |= inObject is not AchievementReward[] { Length: 0 };
        if (++mSecondaryAchievementCount == _SecondaryAchievementIDs.Count)
        {
            EndAchievements();
        }
    }

    private void EndAchievements()
    {
        mAchievementSuccessful = true;
        if (mMayHaveRewards)
        {
            CommonInventoryData.ReInit();
        }
    }

    /// <summary>Loads the coins, gems and experience again. They came with the profile, which may be older than the rewards.</summary>
    private void ReloadRewardedAmounts()
    {
        if (mMayHaveRewards)
        {
            Money.UpdateMoneyFromServer();
            UserRankData.LoadPoints();
        }
    }
}
