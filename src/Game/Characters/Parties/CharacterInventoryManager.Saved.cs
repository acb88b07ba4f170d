using System.Globalization;
using System.Linq;

namespace Brindlemoor.Characters;

// The parties as they are saved, where other players can read them: each is a text of inventory ids joined by "-", the leader's first.
public partial class CharacterInventoryManager
{
    public const string _ActivePartyIndex = "ActivePartyIndex";
    public const string _Parties = "AllParties";
    public const string _SoloTitanParty = "SoloTitanParty";

    private const char BETWEEN_MEMBERS = '-';
    private const char AFTER_PARTY = '/';

    private readonly SortedDictionary<int, string> mParties = [];

    /// <summary>Who is in a numbered party other than the one in hand.</summary>
    private readonly HashSet<int> mInOtherParties = [];

    /// <summary>Who is in the party for titans, while another is in hand.</summary>
    private readonly HashSet<int> mInTitanParty = [];

    private int mCurrentPartyIndex = 1;
    private string mSoloTitanParty = "";

    /// <summary>The saved parties by number, from 1 on.</summary>
    public IReadOnlyDictionary<int, string> pParties => mParties;

    /// <summary>The party for titans; empty until there is one.</summary>
    public string pSoloTitanParty => mSoloTitanParty;

    public int GetActivePartyIndex() => mCurrentPartyIndex;

    public int GetNumberOfParties() => Math.Max(mParties.Count, 1);

    /// <summary>Takes a numbered party into the hand; one that isn't saved is empty.</summary>
    public IReadOnlyList<UserItemData?> GetPartySelected(int inPartyIndex) => TakeInHand(mParties.GetValueOrDefault(inPartyIndex, ""));

    /// <summary>Takes the party for titans into the hand.</summary>
    public IReadOnlyList<UserItemData?> GetSoloTitanParty() => TakeInHand(mSoloTitanParty);

    /// <summary>Reads the saved parties and takes the one in hand anew.</summary>
    public void LoadAllParties()
    {
        mParties.Clear();
        string[] texts = ReadValue(_Parties, "").Split(AFTER_PARTY, StringSplitOptions.RemoveEmptyEntries);
        for (int i = 0; i < texts.Length; i++)
        {
            mParties[i + 1] = texts[i];
        }
        mSoloTitanParty = ReadValue(_SoloTitanParty, mSoloTitanParty);
        TakeCurrentParty();
        SetupLeaderForEnergy();
    }

    public void SetActivePartyIndex(int inPartyID)
    {
        PlayerPairData.pPairData?.SetValue(_ActivePartyIndex, Text(inPartyID));
        mCurrentPartyIndex = inPartyID;
        TakeCurrentParty();
        SetupLeaderForEnergy();
    }

    /// <summary>Makes the leader of the active party the one whose energy is spent. The party in hand stays.</summary>
    public void SetupLeaderForEnergy()
    {
        if (EnergyManager.pInstance != null)
        {
            EnergyManager.pInstance.InitializeLeaderEnergyData(FindLeader(mParties.GetValueOrDefault(mCurrentPartyIndex, "")));
        }
    }

    /// <summary>The party in hand as a text. Without a leader it begins with a "-".</summary>
    public string GetCurrentPartyString() =>
        (mLeaderInParty is null ? "" : Text(mLeaderInParty.UserInventoryID)) + string.Concat(pQuellaranParty.Select(static member => BETWEEN_MEMBERS + Text(member.UserInventoryID)));

    /// <summary>Keeps a text as the active party. An empty one removes that party, but never the only one.</summary>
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
    /// The first party of a new player: the first leader, and whoever else is among the first three characters and fits in. Without a
    /// leader there is none yet.
    /// </summary>
    public void FormDefaultParty()
    {
        UserItemData[] held = GetHeld(_CharacterCategoryID);
        if (GetHeld(_LeadersCategoryID) is not [var leader, ..])
        {
            return;
        }
        string party = Text(leader.UserInventoryID);
        int room = pMaxPartySize - SizeOf(leader);
        foreach (UserItemData member in held.Take(_MaxNumberOfPlayersInParty - 1).Where(item => !IsLeader(item)))
        {
            if (SizeOf(member) <= room)
            {
                party += BETWEEN_MEMBERS + Text(member.UserInventoryID);
                room -= SizeOf(member);
            }
        }
        UpdateAllPartiesData(party);
        LoadAllParties();
        SetActivePartyIndex(1);
        SavePairData();
    }

    /// <summary>The first party against titans is the active one.</summary>
    public void FormDefaultSoloTitanParty()
    {
        UpdateSoloTitanPartyPairData(mParties.GetValueOrDefault(mCurrentPartyIndex, ""));
        TakeCurrentParty();
        SavePairData();
    }

    /// <summary>Takes a character that has grown out of the parties in which there is no longer room for it; a leader takes its party along.</summary>
    public void RemovePlayerFromParties(UserItemData inItemData)
    {
        string titanParty = WithoutOutgrown(mSoloTitanParty, inItemData);
        bool isChanged = titanParty != mSoloTitanParty;
        if (isChanged)
        {
            mSoloTitanParty = titanParty;
            PlayerPairData.pPairData?.SetValue(_SoloTitanParty, titanParty);
        }
        for (int number = mParties.Keys.LastOrDefault(); number > 0; number--)
        {
            string party = mParties.GetValueOrDefault(number, "");
            string left = WithoutOutgrown(party, inItemData);
            if (left == party)
            {
                continue;
            }
            isChanged = true;
            if (left.Length == 0)
            {
                mParties.Remove(number);
            }
            else
            {
                mParties[number] = left;
            }
        }
        if (!isChanged)
        {
            return;
        }
        if (mCurrentPartyIndex > mParties.Count)
        {
            mCurrentPartyIndex = 1;
            PlayerPairData.pPairData?.SetValue(_ActivePartyIndex, Text(1));
        }
        WriteParties();
        SavePairData();
        LoadAllParties();
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private static string ReadValue(string key, string ifMissing) => PlayerPairData.pPairData?.GetStringValue(key, ifMissing) ?? ifMissing;

    /// <summary>The ids of a party; 0 in the place of a missing leader.</summary>
    private static int[] ReadIds(string party) => party.Length == 0 ? [] : Array.ConvertAll(party.Split(BETWEEN_MEMBERS), static piece => StringUtil.Parse(piece, 0));

    private static UserItemData? FindHeld(int id) => id > 0 ? CommonInventoryData.pInstance.FindItemByUserInventoryID(id) : null;

    private static UserItemData? FindLeader(string party) => ReadIds(party) is [var leader, ..] ? FindHeld(leader) : null;

    /// <summary>What the player owns and the services know; anything else can't be named yet.</summary>
    private static UserItemData[] GetHeld(int category) => Array.FindAll(CommonInventoryData.pInstance.GetItems(category) ?? [], static item => item.UserInventoryID > 0);

    /// <summary>A party without a character that has become too big for it; nothing is left without its leader.</summary>
    private static string WithoutOutgrown(string party, UserItemData grown)
    {
        int[] ids = ReadIds(party);
        return !ids.Contains(grown.UserInventoryID) || ids.Select(FindHeld).OfType<UserItemData>().Sum(SizeOf) <= pMaxPartySize ? party
            : ids[0] == grown.UserInventoryID ? ""
            : string.Join(BETWEEN_MEMBERS, party.Split(BETWEEN_MEMBERS).Where(piece => piece != Text(grown.UserInventoryID)));
    }

    private void Init()
    {
        mIsReady = true;
        mCurrentPartyIndex = PlayerPairData.pPairData!.GetIntValue(_ActivePartyIndex, 1);
        LoadAllParties();
        if (!mParties.ContainsKey(mCurrentPartyIndex) && mParties.Count > 0)
        {
            // The last visit ended while a new party was being put together.
            SetActivePartyIndex(1);
        }
    }

    private void WriteParties() => PlayerPairData.pPairData?.SetValue(_Parties, string.Concat(mParties.Values.Select(static party => party + AFTER_PARTY)));

    private IReadOnlyList<UserItemData?> TakeCurrentParty() => IsTitanNext ? GetSoloTitanParty() : GetPartySelected(mCurrentPartyIndex);

    private IReadOnlyList<UserItemData?> TakeInHand(string party)
    {
        int[] ids = ReadIds(party);
        pLeaderInParty = FindLeader(party);
        pQuellaranParty.Clear();
        pQuellaranParty.AddRange(ids.Skip(1).Select(FindHeld).OfType<UserItemData>());
        mInOtherParties.Clear();
        mInTitanParty.Clear();
        mInTitanParty.UnionWith(IsTitanNext ? [] : ReadIds(mSoloTitanParty));
        foreach ((int number, string other) in mParties)
        {
            if (IsTitanNext || number != mCurrentPartyIndex)
            {
                mInOtherParties.UnionWith(ReadIds(other));
            }
        }
        return pPlaces;
    }
}
