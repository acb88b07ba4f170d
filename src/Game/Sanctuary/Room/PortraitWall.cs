using System.Linq;
using Veltrix.Profile;

namespace Brindlemoor.Sanctuary;

/// <summary>Portraits of players: the player's own first, then friends and players whom the server suggests.</summary>
public class PortraitWall : Component
{
    public List<WallPortrait> _Portraits = [];

    /// <summary>Name of the prefab that takes the pictures.</summary>
    public string _Photographer = "PfAvatarPhotoMgr";

    /// <summary>Maximum number of suggested players.</summary>
    private const int MAX_SUGGESTED_PLAYERS = 40;

    private AvatarPhotoManager mPhotographer;

    /// <summary>IDs and names of the players who have portraits.</summary>
    public List<(string User, string Name)> pPlayers { get; } = [];

    /// <summary>Takes a player's picture and waits until it is done, so that only one figure is dressed at a time.</summary>
    public IEnumerator TakePicture(string user, Action<Texture?> onTaken)
    {
        bool isTaken = false;
        mPhotographer.TakePhotoUI(
            user,
            (picture, _) =>
            {
                isTaken = true;
                onTaken(picture);
            },
            null);
        yield return Wait.Until(() => isTaken);
    }

    protected override void OnStarted()
    {
        mPhotographer = AvatarPhotoManager.Init(_Photographer)!;
        StartRoutine(ShowPortraits());
    }

    /// <summary>Updates the player's own portrait when the player's look has changed.</summary>
    /// <param name="user">ID of the player.</param>
    /// <param name="shownChanges">The number of changes that the portrait already shows.</param>
    private IEnumerator UpdateOwnPortrait(string user, int shownChanges)
    {
        int previousChanges = shownChanges;
        while (true)
        {
            yield return Wait.Seconds(1f);
            int changes = AvatarData.pInstanceInfo.pChangeCount;
            // The portrait isn't updated while the player is still trying out colours.
            if (AvatarData.pIsReady && changes != shownChanges && changes == previousChanges)
            {
                shownChanges = changes;
                TakeOwnPicture(user);
            }
            previousChanges = changes;
        }
    }

    /// <summary>Takes a picture of the figure in the scene, because the saved data doesn't have its new colours yet.</summary>
    private void TakeOwnPicture(string user)
    {
        SceneObject? figure = AvAvatar.pObject;
        Transform? head = figure == null ? null : figure.Transform.Find(AvatarData.pBoneSettings.HAT_PARENT_BONE);
        if (head == null)
        {
            return;
        }
        AvatarBlink? eyes = figure!.Get<AvatarBlink>();
        if (eyes != null)
        {
            eyes.Enabled = false;
        }
        Texture? picture = mPhotographer.pPictureCache.GetValueOrDefault(user);
        mPhotographer.TakeAShot(figure, ref picture, head);
        mPhotographer.pPictureCache[user] = picture!;
        if (eyes != null)
        {
            eyes.Enabled = true;
        }
        _Portraits[0].Show(picture);
    }

    private IEnumerator ShowPortraits()
    {
        // The player's own figure is loaded first, because the scene waits for it.
        yield return Wait.Until(static () => AvatarData.pIsReady && UserInfo.pIsReady);
        UserInfo user = UserInfo.pInstance!;
        pPlayers.Add((user.UserID, AvatarData.pInstance?.DisplayName is { Length: > 0 } name ? name : user.Username ?? ""));
        pPlayers.AddRange(BuddyList.pList
            .Where(static friend => friend.Status == BuddyStatus.Approved)
            .Select(static friend => (friend.UserID, friend.DisplayName)));
        bool hasResponse = false;
        MatchSystemService.GetSuggestedFriendList(
            MAX_SUGGESTED_PLAYERS,
            0,
            int.MaxValue,
            ServerTime.pCurrentTime.AddMonths(-1),
            PairDataConfig.pInstance.GetID(PlayerPairData.Key) ?? 0,
            UserRankType.UserRank,
            OnPlayers,
            null);
        yield return Wait.Until(() => hasResponse);
        int changes = AvatarData.pInstanceInfo.pChangeCount;
        for (int i = 0; i < Math.Min(_Portraits.Count, pPlayers.Count); i++)
        {
            WallPortrait portrait = _Portraits[i];
            portrait._Name.Text = pPlayers[i].Name;
            yield return TakePicture(pPlayers[i].User, portrait.Show);
        }
        yield return UpdateOwnPortrait(user.UserID, changes);

        void OnPlayers(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
        {
            hasResponse |= inEvent.IsFinal();
            if (inObject is SuggestFriendListResponse response)
            {
                response.result.ForEach(player => pPlayers.Add((player.userId.ToString(), player.userDisplayName)));
            }
        }
    }
}
