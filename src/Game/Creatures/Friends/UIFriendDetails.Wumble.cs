using System.Globalization;

namespace Brindlemoor.Creatures;

// The friend's creature. Answers are kept for the next time the friend comes into view; by then the row may show somebody else.
public partial class UIFriendDetails
{
    private const float SECONDS_BETWEEN_TRIES = 10f;

    /// <summary>The record of the creature that is shown.</summary>
    public WumbleData? pActiveWumble => pActiveWumbleId < 0 ? null : pPlayerWumbles?.FindPlayerWumble(pActiveWumbleId);

    private void LoadWumble(Buddy buddy)
    {
        pPlayerWumbles = null;
        pActiveWumbleId = -1;
        _PlayerWumble.pVisible = false;
        _WumbleLevel.pVisible = false;
        if (UIFriends.pBuddyDatas.GetValueOrDefault(buddy.UserID) is { pPairData: not null } known)
        {
            ShowWumble(buddy, known);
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
                AskAgain();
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
                AskAgain();
            }
            else
            {
                Fill(item, wumble);
            }
        });
    }

    /// <summary>What was lost comes when the services answer again.</summary>
    private void AskAgain()
    {
        CancelCalls(nameof(SetDetails));
        CallLater(nameof(SetDetails), SECONDS_BETWEEN_TRIES);
    }

    private void Fill(ItemData species, WumbleData wumble)
    {
        _PlayerWumble.pVisible = true;
        _PlayerWumble.SetDetails(species, wumble);
    }
}
