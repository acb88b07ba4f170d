using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Game.Tests.Data;

namespace Game.Tests.Characters;

/// <summary>The saved parties. The player owns two leaders (3, 4) and five others (5 to 9), each of which takes up three places of twelve.</summary>
public sealed class PartyTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly PairData saved = new() { pPairList = [] };
    private readonly UserItemData[] cards = [.. Enumerable.Range(3, 7).Select(static id => Card(id, isLeader: id < 5))];

    public PartyTests()
    {
        world.Tuning._BasePartySize = 12;
        foreach (CharacterStatsImportData row in world.Tuning._CharacterStatData!.dataArray)
        {
            (row._CharacterSize, row._RarityType) = (3, RarityType.COMMON);
        }
        world.Tuning._CharacterSizeData = [new() { _RarityType = RarityType.COMMON, _StarLevelFactor = [new() { _StarLevel = StarLevel.STAR_2, _Multiplier = 1f }] }];
        PlayerPairData.PairDataEventHandler(saved, null);
    }

    private static string Hand(CharacterInventoryManager parties) => string.Join(" ", parties.pCurrentParty.Select(static member => member.UserInventoryID));

    public void Dispose()
    {
        GameManager.pGameMode = GameMode.NORMAL;
        world.Dispose();
    }

    [Theory]
    [InlineData("3-5-6/4-7/", 1, 2, "3 5 6", 9)]
    [InlineData("3-5-6/4-7/", 2, 2, "4 7", 9)]
    [InlineData("", 1, 1, "", 0)]
    [InlineData("-5-6/", 1, 1, "", 6)] // Nobody goes without a leader,
    [InlineData("30-5-6/", 1, 1, "", 6)] // also when the leader is no longer there.
    [InlineData("3-5-60/", 1, 1, "3 5", 6)]
    [InlineData("3-5/4-7/", 3, 2, "3 5", 6)] // A new party was not finished.
    [InlineData("3-x-5//", 1, 1, "3 5", 6)]
    public void What_was_saved_comes_into_the_hand(string texts, int active, int count, string expected, int size)
    {
        CharacterInventoryManager parties = Load(texts, active);
        Assert.Equal((expected, count), (Hand(parties), parties.GetNumberOfParties()));
        if (expected != "4 7")
        {
            Assert.Equal(size, parties.GetCurrentPartySize());
        }
    }

    [Fact]
    public void Parties_wait_until_it_is_known_what_the_player_owns()
    {
        CommonInventoryData.Reset();
        saved.SetValue("AllParties", "3-5-6/");
        CharacterInventoryManager parties = new SceneObject("Parties").Add<CharacterInventoryManager>();
        world.Runtime.Step(0.1f);
        Assert.False(CharacterInventoryManager.pIsReady);
        CommonInventoryData.Init(new CommonInventoryData { Item = cards });
        world.Runtime.Step(0.1f);
        Assert.Equal((true, "3 5 6"), (CharacterInventoryManager.pIsReady, Hand(parties)));
    }

    [Fact]
    public void The_first_party_has_a_leader_and_who_is_among_the_first_three()
    {
        CharacterInventoryManager parties = Load("", 1);
        parties.FormDefaultParty();
        Assert.Equal(("3-5/", "1", "3"), (Saved("AllParties"), Saved("ActivePartyIndex"), Saved("activeWumble")));
        Assert.Equal((true, true, false), (parties.IsItemInAnyParty(3), parties.IsItemInAnyParty(5), parties.IsItemInAnyParty(6)));
    }

    [Fact]
    public void The_first_party_is_no_larger_than_allowed()
    {
        world.Tuning._BasePartySize = 5;
        CharacterInventoryManager parties = Load("", 1);
        parties.FormDefaultParty();
        Assert.Equal("3/", Saved("AllParties"));
    }

    [Fact]
    public void An_empty_party_goes_but_never_the_only_one()
    {
        CharacterInventoryManager parties = Load("3-5/4-6/3-7/", 2);
        Assert.True(parties.IsItemInAnyParty(7));
        parties.UpdateAllPartiesData("");
        Assert.Equal("3-5/3-7/", Saved("AllParties"));
        parties = Load("3-5/", 1);
        parties.UpdateAllPartiesData("");
        Assert.Equal("3-5/", Saved("AllParties"));
    }

    [Fact]
    public void Who_has_grown_too_big_leaves_and_a_leader_takes_the_party_along()
    {
        CharacterInventoryManager parties = Load("3-5-6-7/4-5/3-8/", 3);
        cards[2].UserItemAttributes!.SetValue(DataManager.STAR_LEVEL, "2");
        parties.RemovePlayerFromParties(cards[2]);
        Assert.Equal("3-6-7/4-5/3-8/", Saved("AllParties"));
        parties = Load("3-5-6-7/4-6/3-8/", 3);
        cards[0].UserItemAttributes!.SetValue(DataManager.STAR_LEVEL, "2");
        parties.RemovePlayerFromParties(cards[0]);
        Assert.Equal(("4-6/3-8/", "1", "4 6"), (Saved("AllParties"), Saved("ActivePartyIndex"), Hand(parties)));
    }

    [Theory]
    [InlineData(5, "3-6-7")]
    [InlineData(3, "")]
    public void Who_has_grown_too_big_leaves_the_party_for_titans_too(int who, string left)
    {
        saved.SetValue("SoloTitanParty", "3-5-6-7");
        CharacterInventoryManager parties = Load("4-8/", 1);
        UserItemData grown = cards[who - 3];
        grown.UserItemAttributes!.SetValue(DataManager.STAR_LEVEL, "2");
        parties.RemovePlayerFromParties(grown);
        Assert.Equal((left, "4-8/"), (Saved("SoloTitanParty"), Saved("AllParties")));
        Assert.Equal(left.Replace('-', ' '), string.Join(" ", parties.GetSoloTitanParty().OfType<UserItemData>().Select(static member => member.UserInventoryID)));
    }

    [Fact]
    public void Titans_meet_their_own_party_whatever_happens_to_the_others()
    {
        saved.SetValue("SoloTitanParty", "4-8-9");
        CharacterInventoryManager parties = Load("3-5/", 1);
        GameManager.pGameMode = GameMode.SOLO_TITAN;
        parties.GetSoloTitanParty();
        parties.SetupLeaderForEnergy();
        Assert.Equal("4 8 9", Hand(parties));
        // The members of the other parties are still no cards to sell, neither here nor there.
        Assert.True(parties.IsItemInAnyParty(5));
        GameManager.pGameMode = GameMode.NORMAL;
        parties.GetPartySelected(1);
        Assert.Equal((true, false), (parties.IsItemInAnyParty(9), parties.IsItemInAnyParty(6)));
        Assert.Equal("3", Saved("activeWumble"));
    }

    private static UserItemData Card(int id, bool isLeader)
    {
        var attributes = new PairData { Pairs = [] };
        attributes.Init();
        ItemDataCategory[] categories = [new() { CategoryId = ItemCategory.CHARACTER_CATEGORYID }, .. isLeader ? (ItemDataCategory[])[new() { CategoryId = ItemCategory.WUMBLE_LEADER }] : []];
        return new UserItemData { UserInventoryID = id, Quantity = 1, Item = new ItemData { ItemID = 101, Uses = 1, Category = categories }, UserItemAttributes = attributes };
    }

    private string Saved(string key) => saved.GetStringValue(key, "");

    private CharacterInventoryManager Load(string texts, int active)
    {
        CharacterInventoryManager.DestroyInstance();
        world.Runtime.Step(0.1f);
        CommonInventoryData.Init(new CommonInventoryData { Item = cards });
        saved.SetValue("AllParties", texts);
        saved.SetValue("ActivePartyIndex", $"{active}");
        CharacterInventoryManager parties = new SceneObject("Parties").Add<CharacterInventoryManager>();
        world.Runtime.Step(0.1f);
        return parties;
    }
}
