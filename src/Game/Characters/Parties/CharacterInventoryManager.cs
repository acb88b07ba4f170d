using System.Linq;
using Brindlemoor.Battles;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

/// <summary>
/// The player's parties. One of them is in hand: it is shown, changed and taken into battle. Before a battle with a titan that
/// is the party kept for titans, otherwise the active one of the numbered parties.
/// </summary>
public partial class CharacterInventoryManager : Singleton<CharacterInventoryManager>
{
    /// <summary>The leader counts.</summary>
    public int _MaxNumberOfPlayersInParty = 4;

    public int _LeadersCategoryID = ItemCategory.WUMBLE_LEADER;
    public int _CharacterCategoryID = ItemCategory.CHARACTER_CATEGORYID;

    private bool mIsReady;

    /// <summary>The inventory of which the party in hand is made, and how many had come there at the last look.</summary>
    private CommonInventoryData? mInventory;
    private int mArrivals = -1;

    private UserItemData? mLeaderInParty;

    /// <summary>The parties have been loaded.</summary>
    public static bool pIsReady => pInstance != null && pInstance.mIsReady;

    /// <summary>The party in hand, its leader first. Nobody goes anywhere without a leader.</summary>
    public IReadOnlyList<UserItemData> pCurrentParty => mLeaderInParty is null ? [] : [mLeaderInParty, .. pQuellaranParty];

    /// <summary>Those in the party in hand who follow the leader.</summary>
    public List<UserItemData> pQuellaranParty { get; } = [];

    public UserItemData? pLeaderInParty
    {
        get => mLeaderInParty;
        private set
        {
            mLeaderInParty = value;
            if (value is not null && !IsTitanNext)
            {
                // Other players meet this one.
                PlayerPairData.pPairData?.SetValue(DataManager.ACTIVE_WUMBLE, Text(value.UserInventoryID));
            }
        }
    }

    /// <summary>The places of the party in hand; that of the leader is the first, and may be empty.</summary>
    private IReadOnlyList<UserItemData?> pPlaces => mLeaderInParty is null && pQuellaranParty.Count == 0 ? [] : [mLeaderInParty, .. pQuellaranParty];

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

    /// <summary>Whether there is room for a character beside the party in hand, or in place of its leader.</summary>
    public bool CanPlayerFitInPartyBySize(UserItemData inItem, bool inUseLeader) =>
        SizeOf(inItem) + (inUseLeader ? GetCurrentPartySize() : GetQuellaranPartySize()) <= pMaxPartySize;

    public bool IsItemInCurrentParty(int inID) =>
        mLeaderInParty?.UserInventoryID == inID || pQuellaranParty.Exists(member => member.UserInventoryID == inID);

    /// <summary>
    /// Whether a character is to stay. The party for titans, mostly a copy, doesn't count while another one is changed: the marks then
    /// tell who has been taken out.
    /// </summary>
    public bool IsItemInAnyParty(int inID) =>
        mInOtherParties.Contains(inID) || IsItemInCurrentParty(inID) || (!pPartyEditStatus && mInTitanParty.Contains(inID));

    protected override void OnFrame()
    {
        // A party is made of what is owned: while that isn't known, every party would seem empty.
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
            TakeNewEntries();
        }
        mInventory = inventory;
        if (GamePairData.pIsReady && !GamePairData.pHasFailed && inventory.pArrivals != mArrivals)
        {
            TakeArrivals();
            mArrivals = inventory.pArrivals;
        }
    }

    private static int pMaxPartySize => DataManager.pInstance.GetMaxPartySize();

    private static int SizeOf(UserItemData item) => DataManager.pInstance.GetCharacterPartySize(item);

    private bool IsLeader(UserItemData item) => item.Item.HasCategory(_LeadersCategoryID);

    /// <summary>Somebody has come, or the inventory was read again and some have gone.</summary>
    private void TakeArrivals()
    {
        UnseenCharacters.GiveStats();
        EnterHeldCharacters();
        if (mSellItems.RemoveAll(static item => FindHeld(item.UserInventoryID) is null) > 0)
        {
            UpdateSellInfo();
        }
        OnHandleCharacterUpgraded();
    }

    /// <summary>The inventory was loaded anew, and all its entries are others: the party in hand goes on with them.</summary>
    private void TakeNewEntries()
    {
        mArrivals = -1;
        mLeaderInParty = FindHeld(mLeaderInParty?.UserInventoryID ?? 0);
        UserItemData[] members = [.. pQuellaranParty.Select(static member => FindHeld(member.UserInventoryID)).OfType<UserItemData>()];
        pQuellaranParty.Clear();
        pQuellaranParty.AddRange(members);
        SetupLeaderForEnergy();
        if (pSelling)
        {
            SetSelling(selling: true);
        }
        OnHandleCharacterUpgraded();
    }
}
