using System.Globalization;
using System.Linq;

namespace Brindlemoor.Characters;

// The saved parties, which other players can read. Each is a string of inventory IDs joined by "-", starting with the leader's.
public partial class CharacterInventoryManager
{
    public const string _ActivePartyIndex = "ActivePartyIndex";
    public const string _Parties = "AllParties";
    public const string _SoloTitanParty = "SoloTitanParty";

    private const char MEMBER_SEPARATOR = '-';
    private const char PARTY_SEPARATOR = '/';

    private readonly SortedDictionary<int, string> mParties = [];

    /// <summary>Inventory IDs in all numbered parties except the current one.</summary>
    private readonly HashSet<int> mOtherPartyMembers = [];

    /// <summary>Inventory IDs in the titan party; empty while that is the current one.</summary>
    private readonly HashSet<int> mTitanPartyMembers = [];

    private int mCurrentPartyIndex = 1;
    private string mSoloTitanParty = "";

    /// <summary>Saved parties by number, from 1.</summary>
    public IReadOnlyDictionary<int, string> pParties => mParties;

    /// <summary>The party for titan battles; empty until there is one.</summary>
    public string pSoloTitanParty => mSoloTitanParty;

    public int GetActivePartyIndex() => mCurrentPartyIndex;

    public int GetNumberOfParties() => Math.Max(mParties.Count, 1);

    /// <summary>Makes a numbered party the current one and returns its slots. A party that is not saved is empty.</summary>
    public IReadOnlyList<UserItemData?> GetPartySelected(int inPartyIndex) => SetCurrentParty(mParties.GetValueOrDefault(inPartyIndex, ""));

    /// <summary>Makes the titan party the current one and returns its slots.</summary>
    public IReadOnlyList<UserItemData?> GetSoloTitanParty() => SetCurrentParty(mSoloTitanParty);

    /// <summary>Loads the saved parties and updates the current one.</summary>
    public void LoadAllParties()
    {
        mParties.Clear();
        string[] texts = ReadValue(_Parties, "").Split(PARTY_SEPARATOR, StringSplitOptions.RemoveEmptyEntries);
        for (int i = 0; i < texts.Length; i++)
        {
            mParties[i + 1] = texts[i];
        }
        mSoloTitanParty = ReadValue(_SoloTitanParty, mSoloTitanParty);
        LoadCurrentParty();
        SetupLeaderForEnergy();
    }

    public void SetActivePartyIndex(int inPartyID)
    {
        PlayerPairData.pPairData?.SetValue(_ActivePartyIndex, Text(inPartyID));
        mCurrentPartyIndex = inPartyID;
        LoadCurrentParty();
        SetupLeaderForEnergy();
    }

    /// <summary>Selects the leader of the active party as the one whose energy is used. The current party does not change.</summary>
    public void SetupLeaderForEnergy()
    {
        if (EnergyManager.pInstance != null)
        {
            EnergyManager.pInstance.InitializeLeaderEnergyData(FindLeader(mParties.GetValueOrDefault(mCurrentPartyIndex, "")));
        }
    }

    /// <summary>Returns the current party as a string. It starts with "-" if there is no leader.</summary>
    public string GetCurrentPartyString()
    {
        string leader = mLeaderInParty is null ? "" : Text(mLeaderInParty.UserInventoryID);
        return leader + string.Concat(pQuellaranParty.Select(static member => MEMBER_SEPARATOR + Text(member.UserInventoryID)));
    }

    /// <summary>Stores a string as the active party. An empty string removes the party, unless it is the only one.</summary>
    public void UpdateAllPartiesData(string partyPlayers)
    {
        if (partyPlayers.Length > 0)
        {
            mParties[mCurrentPartyIndex] = partyPlayers;
        }
        else if (mParties.Count > 1)
        {
            mParties.Remove(mCurrentPartyIndex);
        }
        WriteParties();
    }

    public void UpdateSoloTitanPartyPairData(string partyPlayers)
    {
        if (partyPlayers.Length > 0)
        {
            mSoloTitanParty = partyPlayers;
            PlayerPairData.pPairData?.SetValue(_SoloTitanParty, partyPlayers);
        }
    }

    public void SavePairData() => PlayerPairData.Save();

    /// <summary>
    /// Creates the first party of a new player from the first leader and those of the first three characters that fit. Has no effect
    /// without a leader.
    /// </summary>
    public void FormDefaultParty()
    {
        UserItemData[] characters = GetOwnedItems(_CharacterCategoryID);
        if (GetOwnedItems(_LeadersCategoryID) is not [var leader, ..])
        {
            return;
        }
        string party = Text(leader.UserInventoryID);
        int freeSize = pMaxPartySize - SizeOf(leader);
        foreach (UserItemData member in characters.Take(_MaxNumberOfPlayersInParty - 1).Where(item => !IsLeader(item)))
        {
            if (SizeOf(member) <= freeSize)
            {
                party += MEMBER_SEPARATOR + Text(member.UserInventoryID);
                freeSize -= SizeOf(member);
            }
        }
        UpdateAllPartiesData(party);
        LoadAllParties();
        SetActivePartyIndex(1);
        SavePairData();
    }

    /// <summary>Uses the active party as the first titan party.</summary>
    public void FormDefaultSoloTitanParty()
    {
        UpdateSoloTitanPartyPairData(mParties.GetValueOrDefault(mCurrentPartyIndex, ""));
        LoadCurrentParty();
        SavePairData();
    }

    /// <summary>Removes a character from all parties for which it has become too large. If it is the leader, the whole party is removed.</summary>
    public void RemovePlayerFromParties(UserItemData inItemData)
    {
        string titanParty = RemoveOutgrown(mSoloTitanParty, inItemData);
        bool isChanged = titanParty != mSoloTitanParty;
        if (isChanged)
        {
            mSoloTitanParty = titanParty;
            PlayerPairData.pPairData?.SetValue(_SoloTitanParty, titanParty);
        }
        for (int number = mParties.Keys.LastOrDefault(); number > 0; number--)
        {
            string party = mParties.GetValueOrDefault(number, "");
            string remaining = RemoveOutgrown(party, inItemData);
            if (remaining == party)
            {
                continue;
            }
            isChanged = true;
            if (remaining.Length == 0)
            {
                mParties.Remove(number);
                if (number < mCurrentPartyIndex)
                {
                    // The parties after the removed one are renumbered, and the same one stays active.
                    mCurrentPartyIndex--;
                }
            }
            else
            {
                mParties[number] = remaining;
            }
        }
        if (!isChanged)
        {
            return;
        }
        if (mCurrentPartyIndex > mParties.Count)
        {
            mCurrentPartyIndex = 1;
        }
        PlayerPairData.pPairData?.SetValue(_ActivePartyIndex, Text(mCurrentPartyIndex));
        WriteParties();
        SavePairData();
        LoadAllParties();
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private static string ReadValue(string key, string defaultValue) => PlayerPairData.pPairData?.GetStringValue(key, defaultValue) ?? defaultValue;

    /// <summary>Returns the inventory IDs of a party; 0 stands for a missing leader.</summary>
    private static int[] ReadIds(string party) =>
        party.Length == 0 ? [] : Array.ConvertAll(party.Split(MEMBER_SEPARATOR), static idText => StringUtil.Parse(idText, 0));

    private static UserItemData? FindOwnedItem(int id) => id > 0 ? CommonInventoryData.pInstance.FindItemByUserInventoryID(id) : null;

    private static UserItemData? FindLeader(string party) => ReadIds(party) is [var leader, ..] ? FindOwnedItem(leader) : null;

    /// <summary>Returns the player's items that the server knows. Others have no inventory ID yet.</summary>
    private static UserItemData[] GetOwnedItems(int category) =>
        Array.FindAll(CommonInventoryData.pInstance.GetItems(category) ?? [], static item => item.UserInventoryID > 0);

    /// <summary>Returns the party without a character that has become too large for it. Returns an empty string if that character is the leader.</summary>
    private static string RemoveOutgrown(string party, UserItemData grown)
    {
        int[] ids = ReadIds(party);
        return !ids.Contains(grown.UserInventoryID) || ids.Select(FindOwnedItem).OfType<UserItemData>().Sum(SizeOf) <= pMaxPartySize ? party
            : ids[0] == grown.UserInventoryID ? ""
            : string.Join(MEMBER_SEPARATOR, party.Split(MEMBER_SEPARATOR).Where(idText => idText != Text(grown.UserInventoryID)));
    }

    private void Init()
    {
        mIsReady = true;
        mCurrentPartyIndex = PlayerPairData.pPairData!.GetIntValue(_ActivePartyIndex, 1);
        LoadAllParties();
        if (!mParties.ContainsKey(mCurrentPartyIndex) && mParties.Count > 0)
        {
            // The last session ended while a new party was being created.
            SetActivePartyIndex(1);
        }
    }

    private void WriteParties() => PlayerPairData.pPairData?.SetValue(_Parties, string.Concat(mParties.Values.Select(static party => party + PARTY_SEPARATOR)));

    private IReadOnlyList<UserItemData?> LoadCurrentParty() => IsTitanNext ? GetSoloTitanParty() : GetPartySelected(mCurrentPartyIndex);

    private IReadOnlyList<UserItemData?> SetCurrentParty(string party)
    {
        int[] ids = ReadIds(party);
        pLeaderInParty = FindLeader(party);
        pQuellaranParty.Clear();
        pQuellaranParty.AddRange(ids.Skip(1).Select(FindOwnedItem).OfType<UserItemData>());
        mOtherPartyMembers.Clear();
        mTitanPartyMembers.Clear();
        mTitanPartyMembers.UnionWith(IsTitanNext ? [] : ReadIds(mSoloTitanParty));
        foreach ((int number, string otherParty) in mParties)
        {
            if (IsTitanNext || number != mCurrentPartyIndex)
            {
                mOtherPartyMembers.UnionWith(ReadIds(otherParty));
            }
        }
        return pPartySlots;
    }
}
