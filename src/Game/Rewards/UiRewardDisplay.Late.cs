using System.Linq;
using Brindlemoor.Items;
using Brindlemoor.Tutorials;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// What the player has won, while the services don't tell what it is. The device notes it until they do and the player is at home.
// Boxes that nobody has opened, such as one whose purchase ended without an answer, are opened there too.
public partial class UiRewardDisplay
{
    private const float SECONDS_BETWEEN_LOOKS = 1f;

    /// <summary>Items and their numbers.</summary>
    private readonly Dictionary<int, int> mLate = [];

    private static string pLateNote => "lateRewards" + UserInfo.pInstance?.UserID;

    private static bool pIsPlayerFree =>
        UI._GlobalExclusiveUI == null && mRequest is null && !ResourceManager.pLevelLoading && !ResourceManager.pLevelLoadingScreen && StateManager.pInstance != null
        && (StateManager.pInstance.pState == HubState.REWARDS || (StateManager.pInstance.pState == HubState.MAIN && Finder.OfType<CommonLevelBrm>()!.pWaitListCompleted))
        && Finder.OfType<UiRewardDisplay>() == null && Array.TrueForAll(Finder.AllOfType<PointerTutorial>(), static lesson => lesson.pIsTutorialPaused);

    /// <summary>Sees to it that the player gets to see what an outage has hidden.</summary>
    public static void ShowLate()
    {
        CommonLevelBrm? scene = Finder.OfType<CommonLevelBrm>();
        if (scene != null)
        {
            scene.StartRoutine(ShowWhenKnown());
        }
    }

    /// <summary>Boxes have been given of which no screen tells any more: finds out which the player has, and opens them.</summary>
    public static void ShowArrival(CommonInventoryResponse answer)
    {
        // The player may have signed out meanwhile.
        if (CommonInventoryData.pIsReady)
        {
            // A reading that is under way may not have them yet; it is repeated because of this.
            CommonInventoryData.pInstance.Recount(answer);
            CommonInventoryData.pInstance.ReadAgain();
            ShowLate();
        }
    }

    private static IEnumerator ShowWhenKnown()
    {
        // More may be noted meanwhile, or somebody else has shown it.
        while (CommonInventoryData.pInstance.pIsInDoubt || FindLate() is not null)
        {
            if (pIsPlayerFree && !CommonInventoryData.pInstance.pIsInDoubt && FindLate() is { } late)
            {
                int[] unknown = [.. late.Items.Keys.Where(static item => !ItemData.IsCached(item))];
                if (unknown.Length == 0)
                {
                    KeptNote.Remove(pLateNote);
                    Show(late);
                    yield break;
                }
                // The inventory doesn't tell what was used up since. With any answer, also none, the rest can be opened.
                Array.ForEach(unknown, static item => ItemData.Load(item, null));
            }
            yield return Wait.UnscaledSeconds(SECONDS_BETWEEN_LOOKS);
        }
    }

    private static Late? FindLate()
    {
        Late late = KeptNote.Read<Late>(pLateNote) ?? new Late([]);
        foreach (UserItemData box in CommonInventoryData.pInstance.GetItems(ItemCategory.LOOT_BOX) ?? [])
        {
            late.Items.TryAdd(box.Item.ItemID, box.Quantity);
        }
        return late.Items.Count > 0 ? late : null;
    }

    private static void Show(Late late)
    {
        // Boxes may have been opened along with others meanwhile.
        int[] held = [.. late.Items.Keys.Where(static item => CommonInventoryData.pInstance.FindItem(item) is not null)];
        if (held.Length > 0)
        {
            DisplayRewardDrop(
                display =>
                {
                    display.mIsTold = true;
                    display.SetLootBoxRarity(held.Max(static item => UIStoreBrm.LookOf(ItemData.FindCached(item)!)), RewardLootBoxType.GAMEPLAY);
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
            KeptNote.Write(pLateNote, new Late(mLate));
            mLate.Clear();
            ShowLate();
            TellUnanswered();
        }
    }

    private sealed record Late(Dictionary<int, int> Items);
}
