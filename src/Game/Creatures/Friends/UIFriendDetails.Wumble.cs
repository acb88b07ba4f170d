using System.Globalization;

namespace Brindlemoor.Creatures;

// The friend's creature. Loaded data is kept for the next time the friend is shown, because the row may show another friend by the
// time it arrives.
public partial class UIFriendDetails
{
    private const float SECONDS_BETWEEN_RETRIES = 10f;

    /// <summary>Record of the creature that leads the friend's party; null until it is loaded.</summary>
    public WumbleData? pActiveWumble => pActiveWumbleId < 0 ? null : pPlayerWumbles?.FindPlayerWumble(pActiveWumbleId);

    private void LoadWumble(Buddy buddy)
    {
        pPlayerWumbles = null;
        pActiveWumbleId = -1;
        _PlayerWumble.pVisible = false;
        _WumbleLevel.pVisible = false;
        if (UIFriends.pBuddyDatas.GetValueOrDefault(buddy.UserID) is { pPairData: not null } loaded)
        {
            ShowWumble(buddy, loaded);
            return;
        }
        var data = new BuddyData();
        UIFriends.pBuddyDatas[buddy.UserID] = data;
        OtherPlayer.Load(buddy.UserID, shared =>
        {
            data.pPairData = shared;
            if (this == null || !IsShowing(buddy))
            {
                return;
            }
            if (shared is null)
            {
                RetryLater();
            }
            else
            {
                ShowWumble(buddy, data);
            }
        });
    }

    private void ShowWumble(Buddy buddy, BuddyData data)
    {
        pPlayerWumbles = PlayerWumbles.GetPlayerWumbles(data.pPairData!);
        pActiveWumbleId = data.pPairData!.GetIntValue(DataManager.ACTIVE_WUMBLE, -1);
        if (pActiveWumble is not { } wumble)
        {
            return;
        }
        SetText(_WumbleLevel, wumble._Level.ToString(CultureInfo.InvariantCulture), visible: true);
        if (data.pActiveWumble is { } species)
        {
            Fill(species, wumble);
            return;
        }
        ItemData.Load(wumble._Id, (_, item, _) =>
        {
            data.pActiveWumble = item;
            if (this == null || !IsShowing(buddy))
            {
                return;
            }
            if (item is null)
            {
                RetryLater();
            }
            else
            {
                Fill(item, wumble);
            }
        });
    }

    /// <summary>Tries again later, after a request has failed.</summary>
    private void RetryLater()
    {
        CancelCalls(nameof(SetDetails));
        CallLater(nameof(SetDetails), SECONDS_BETWEEN_RETRIES);
    }

    private void Fill(ItemData species, WumbleData wumble)
    {
        _PlayerWumble.pVisible = true;
        _PlayerWumble.SetDetails(species, wumble);
    }
}
