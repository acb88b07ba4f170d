using System.Linq;
using Veltrix.Profile;

namespace Brindlemoor.Sanctuary;

/// <summary>Portraits of players: first one's own, then friends and those whom the services name.</summary>
public class PortraitWall : Component
{
    public List<WallPortrait> _Portraits = [];

    /// <summary>The template of who takes the pictures.</summary>
    public string _Photographer = "PfAvatarPhotoMgr";

    /// <summary>How many others there are at most.</summary>
    private const int MOST = 40;

    private AvatarPhotoManager mPhotographer;

    /// <summary>Whose portraits there are, with their names.</summary>
    public List<(string User, string Name)> pPlayers { get; } = [];

    /// <summary>Has a player's picture taken; goes on until it has come, so that figures are dressed one after another.</summary>
    public IEnumerator Take(string user, Action<Texture?> show)
    {
        bool isTaken = false;
        mPhotographer.TakePhotoUI(
            user,
            (picture, _) =>
            {
                isTaken = true;
                show(picture);
            },
            null);
        yield return Wait.Until(() => isTaken);
    }

    protected override void OnStarted()
    {
        mPhotographer = AvatarPhotoManager.Init(_Photographer)!;
        StartRoutine(HangAll());
    }

    /// <summary>One's own portrait shows what one puts on.</summary>
    /// <param name="user">Oneself.</param>
    /// <param name="shown">The count of changes that the portrait has.</param>
    private IEnumerator FollowOwnLook(string user, int shown)
    {
        int before = shown;
        while (true)
        {
            yield return Wait.Seconds(1f);
            int changes = AvatarData.pInstanceInfo.pChangeCount;
            // Whoever still tries colours is left alone.
            if (AvatarData.pIsReady && changes != shown && changes == before)
            {
                shown = changes;
                TakeOwn(user);
            }
            before = changes;
        }
    }

    /// <summary>Takes the picture of the figure that is being dressed: no record has its colours yet.</summary>
    private void TakeOwn(string user)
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

    private IEnumerator HangAll()
    {
        // One's own figure comes first: the scene waits for it.
        yield return Wait.Until(static () => AvatarData.pIsReady && UserInfo.pIsReady);
        UserInfo user = UserInfo.pInstance!;
        pPlayers.Add((user.UserID, AvatarData.pInstance?.DisplayName is { Length: > 0 } name ? name : user.Username ?? ""));
        pPlayers.AddRange(BuddyList.pList.Where(static friend => friend.Status == BuddyStatus.Approved).Select(static friend => (friend.UserID, friend.DisplayName)));
        bool isAnswered = false;
        MatchSystemService.GetSuggestedFriendList(
            MOST, 0, int.MaxValue, ServerTime.pCurrentTime.AddMonths(-1), PairDataConfig.pInstance.GetID(PlayerPairData.Key) ?? 0, UserRankType.UserRank, OnPlayers, null);
        yield return Wait.Until(() => isAnswered);
        int changes = AvatarData.pInstanceInfo.pChangeCount;
        for (int i = 0; i < Math.Min(_Portraits.Count, pPlayers.Count); i++)
        {
            WallPortrait portrait = _Portraits[i];
            portrait._Name.Text = pPlayers[i].Name;
            yield return Take(pPlayers[i].User, portrait.Show);
        }
        yield return FollowOwnLook(user.UserID, changes);

        void OnPlayers(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
        {
            isAnswered |= inEvent.IsFinal();
            if (inObject is SuggestFriendListResponse answer)
            {
                answer.result.ForEach(player => pPlayers.Add((player.userId.ToString(), player.userDisplayName)));
            }
        }
    }
}
