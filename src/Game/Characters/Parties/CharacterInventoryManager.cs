using System.Linq;
using Brindlemoor.Battles;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

/// <summary>
/// Manages the player's parties. One of them is the current one, which is shown, edited and taken into battle. Before a titan battle
/// this is the titan party, otherwise the active one of the numbered parties.
/// </summary>
public partial class CharacterInventoryManager : Singleton<CharacterInventoryManager>
{
    /// <summary>Maximum number of party members, including the leader.</summary>
    public int _MaxNumberOfPlayersInParty = 4;

    public int _LeadersCategoryID = ItemCategory.WUMBLE_LEADER;
    public int _CharacterCategoryID = ItemCategory.CHARACTER_CATEGORYID;

    private bool mIsReady;

    /// <summary>Inventory to which the members of the current party belong, and its <see cref="CommonInventoryData.pAddedCount"/> at the last check.</summary>
    private CommonInventoryData? mInventory;
    private int mLastAddedCount = -1;

    private UserItemData? mLeaderInParty;

    /// <summary>Whether the parties have been loaded.</summary>
    public static bool pIsReady => pInstance != null && pInstance.mIsReady;

    /// <summary>The current party, leader first; empty without a leader.</summary>
    public IReadOnlyList<UserItemData> pCurrentParty => mLeaderInParty is null ? [] : [mLeaderInParty, .. pQuellaranParty];

    /// <summary>Members of the current party, without the leader.</summary>
    public List<UserItemData> pQuellaranParty { get; } = [];

    public UserItemData? pLeaderInParty
    {
        get => mLeaderInParty;
        private set
        {
            mLeaderInParty = value;
            if (value is not null && !IsTitanNext)
            {
                // Other players see this leader.
                PlayerPairData.pPairData?.SetValue(DataManager.ACTIVE_WUMBLE, Text(value.UserInventoryID));
            }
        }
    }

    /// <summary>Slots of the current party. The first is the leader's and may be null.</summary>
    private IReadOnlyList<UserItemData?> pPartySlots => mLeaderInParty is null && pQuellaranParty.Count == 0 ? [] : [mLeaderInParty, .. pQuellaranParty];

    private static bool IsTitanNext => GameManager.pGameMode == GameMode.SOLO_TITAN;

    public static void DestroyInstance()
    {
        if (pInstance != null)
        {
            pInstance.Destroy();
        }
    }

    public void Destroy() => Destroy(Owner);

    public UserItemData? GetActiveLeader() => mLeaderInParty;

    public int GetQuellaranPartySize() => pQuellaranParty.Sum(SizeOf);

    public int GetCurrentPartySize() => GetQuellaranPartySize() + (mLeaderInParty is null ? 0 : SizeOf(mLeaderInParty));

    /// <summary>
    /// Whether a character fits into the current party: in addition to the leader, or in the leader's place if <paramref
    /// name="inUseLeader"/> is false.
    /// </summary>
    public bool CanPlayerFitInPartyBySize(UserItemData inItem, bool inUseLeader) =>
        SizeOf(inItem) + (inUseLeader ? GetCurrentPartySize() : GetQuellaranPartySize()) <= pMaxPartySize;

    public bool IsItemInCurrentParty(int inID) =>
        mLeaderInParty?.UserInventoryID == inID || pQuellaranParty.Exists(member => member.UserInventoryID == inID);

    /// <summary>
    /// Whether a character is in a party and must be kept. While another party is edited, the titan party is ignored: it is usually a
    /// copy, and characters that the player has just removed would still be marked.
    /// </summary>
    public bool IsItemInAnyParty(int inID) =>
        mOtherPartyMembers.Contains(inID) || IsItemInCurrentParty(inID) || (!pPartyEditStatus && mTitanPartyMembers.Contains(inID));

    /// <summary>Returns the cards that training can use up: those that are neither leaders nor in a party.</summary>
    public UserItemData[] GetSpareCards() => Array.FindAll(
        CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID) ?? [],
        card => !card.Item.HasCategory(ItemCategory.WUMBLE_LEADER) && !IsItemInAnyParty(card.UserInventoryID));

    protected override void OnFrame()
    {
        // Parties consist of owned characters. Until the inventory is loaded, every party would seem empty.
        if (!PlayerPairData.pIsReady || !CommonInventoryData.pIsReady || CommonInventoryData.pHasFailed)
        {
            return;
        }
        CommonInventoryData inventory = CommonInventoryData.pInstance!;
        if (!mIsReady)
        {
            Init();
        }
        else if (inventory != mInventory)
        {
            RefreshPartyMembers();
        }
        mInventory = inventory;
        if (GamePairData.pIsReady && !GamePairData.pHasFailed && inventory.pAddedCount != mLastAddedCount)
        {
            OnInventoryChanged();
            mLastAddedCount = inventory.pAddedCount;
        }
    }

    private static int pMaxPartySize => DataManager.pInstance.GetMaxPartySize();

    private static int SizeOf(UserItemData item) => DataManager.pInstance.GetCharacterPartySize(item);

    private bool IsLeader(UserItemData item) => item.Item.HasCategory(_LeadersCategoryID);

    /// <summary>Updates the team after characters have arrived, or after the inventory was loaded again and some are gone.</summary>
    private void OnInventoryChanged()
    {
        InitialCharacterStats.AssignMissing();
        AddOwnedToCodex();
        if (mSellItems.RemoveAll(static item => FindOwnedItem(item.UserInventoryID) is null) > 0)
        {
            UpdateSellInfo();
        }
        OnHandleCharacterUpgraded();
    }

    /// <summary>Replaces the members of the current party by their entries in a newly loaded inventory.</summary>
    private void RefreshPartyMembers()
    {
        mLastAddedCount = -1;
        mLeaderInParty = FindOwnedItem(mLeaderInParty?.UserInventoryID ?? 0);
        UserItemData[] members = [.. pQuellaranParty.Select(static member => FindOwnedItem(member.UserInventoryID)).OfType<UserItemData>()];
        pQuellaranParty.Clear();
        pQuellaranParty.AddRange(members);
        SetupLeaderForEnergy();
        if (pSelling)
        {
            // Clears the selection, whose entries belong to the old inventory.
            SetSelling(selling: true);
        }
        OnHandleCharacterUpgraded();
    }
}
