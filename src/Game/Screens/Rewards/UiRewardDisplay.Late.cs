using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// What the player has won, while the services don't tell what it is. The device notes it until they do and the player is at home.
public partial class UiRewardDisplay
{
    private const float SECONDS_BETWEEN_LOOKS = 1f;

    /// <summary>Items and their numbers.</summary>
    private readonly Dictionary<int, int> mLate = [];

    private static string pLateNote => "lateRewards" + UserInfo.pInstance?.UserID;

    private static bool pIsPlayerFree =>
        UI._GlobalExclusiveUI == null && mRequest is null && !ResourceManager.pLevelLoading && !ResourceManager.pLevelLoadingScreen && StateManager.pInstance != null
        && (StateManager.pInstance.pState == HubState.REWARDS || (StateManager.pInstance.pState == HubState.MAIN && Finder.OfType<CommonLevelBrm>()!.pWaitListCompleted))
        && Finder.OfType<UiRewardDisplay>() == null;

    /// <summary>Sees to it that the player gets to see what an outage has hidden.</summary>
    public static void ShowLate()
    {
        // The wallet stays in all scenes until the player signs out.
        if (Money.pInstance != null && KeptNote.Read<Late>(pLateNote) is { } late)
        {
            Money.pInstance.StartRoutine(ShowWhenKnown(late));
        }
    }

    private static IEnumerator ShowWhenKnown(Late late)
    {
        while (!late.Items.Keys.All(static item => ItemData.FindCached(item) is not null) || !pIsPlayerFree)
        {
            yield return Wait.UnscaledSeconds(SECONDS_BETWEEN_LOOKS);
        }
        if (KeptNote.Read<Late>(pLateNote) is null)
        {
            // Another one was faster.
            yield break;
        }
        KeptNote.Remove(pLateNote);
        // Boxes may have been opened along with others meanwhile.
        int[] held = [.. late.Items.Keys.Where(static item => CommonInventoryData.pInstance?.FindItem(item) is not null)];
        if (held.Length > 0)
        {
            DisplayRewardDrop(
                display =>
                {
                    display.SetLootBoxRarity(late.Rarity, late.Type);
                    Array.ForEach(held, item => display.AddItemReward(item, late.Items[item]));
                    display.RedeemAllRewards();
                },
                container: null,
                allowSell: true);
        }
    }

    private void KeepLate(Reward reward)
    {
        if (reward.pItemID is { } item && ItemData.FindCached(item) is null)
        {
            mLate[item] = mLate.GetValueOrDefault(item) + (reward.pQuantity ?? 1);
        }
    }

    private void NoteLate()
    {
        if (mLate.Count > 0)
        {
            foreach ((int item, int quantity) in KeptNote.Read<Late>(pLateNote)?.Items ?? [])
            {
                mLate[item] = mLate.GetValueOrDefault(item) + quantity;
            }
            KeptNote.Write(pLateNote, new Late(mLate, mLook.Rarity, mLook.Type));
            ShowLate();
            TellUnanswered();
        }
    }

    private sealed record Late(Dictionary<int, int> Items, RarityType Rarity, RewardLootBoxType Type);
}
