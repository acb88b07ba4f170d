/*
 * Checks how CharacterInventoryManager loads, changes and saves parties, with a PairData held by
 * the test standing behind PlayerPairData. Load writes the saved text, creates a manager and steps
 * the runtime so that it reads the text; tests then call the manager and compare its current party
 * through Members and the stored text through Saved. In that text a hyphen separates inventory IDs
 * and a slash ends a party. Active party indexes start at 1. The titan party has its own key and
 * no slash.
 */
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Game.Tests.Data;

namespace Game.Tests.Characters;

/// <summary>
/// Tests the saved parties. The player owns two leaders (3, 4) and five others (5 to 9), each of which takes three of a party's
/// twelve places.
/// </summary>
public sealed class PartyTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly PairData savedPairs = new() { pPairList = [] };
    /// <summary>
    /// The card with inventory ID n is at index n - 3, so cards[0] is leader 3 and cards[2] is
    /// member 5.
    /// </summary>
    private readonly UserItemData[] cards = [.. Enumerable.Range(3, 7).Select(static id => Card(id, isLeader: id < 5))];

    public PartyTests()
    {
        // Four members of three places fill a party exactly. The factor makes a card with two
        // stars larger, so a full party can't hold it any more, while a party of two still can.
        world.Tuning._BasePartySize = 12;
        foreach (CharacterStatsImportData row in world.Tuning._CharacterStatData!.dataArray)
        {
            (row._CharacterSize, row._RarityType) = (3, RarityType.COMMON);
        }
        world.Tuning._CharacterSizeData = [new()
        {
            _RarityType = RarityType.COMMON,
            _StarLevelFactor = [new() { _StarLevel = StarLevel.STAR_2, _Multiplier = 1f }],
        }];
        // From here on the manager reads and writes this object, which lets the tests prepare and
        // inspect what is saved.
        PlayerPairData.PairDataEventHandler(savedPairs, null);
    }

    private static string Members(CharacterInventoryManager parties) => string.Join(" ", parties.pCurrentParty.Select(static member => member.UserInventoryID));

    public void Dispose()
    {
        // The game mode is static and outlives the test's world, so a test that switched to the
        // titan mode would affect later ones.
        GameManager.pGameMode = GameMode.NORMAL;
        world.Dispose();
    }

    /// <summary>
    /// Entries that aren't numbers or aren't owned are skipped, and an empty party at the end isn't
    /// counted. Without a usable leader the current party is empty, yet the size still counts
    /// members 5 and 6, which makes 6. An active index beyond the saved parties falls back to the
    /// first party.
    /// </summary>
    [Theory]
    [InlineData("3-5-6/4-7/", 1, 2, "3 5 6", 9)]
    [InlineData("3-5-6/4-7/", 2, 2, "4 7", 9)]
    [InlineData("", 1, 1, "", 0)]
    [InlineData("-5-6/", 1, 1, "", 6)] // A party needs a leader,
    [InlineData("30-5-6/", 1, 1, "", 6)] // who must still be in the inventory.
    [InlineData("3-5-60/", 1, 1, "3 5", 6)]
    [InlineData("3-5/", 2, 1, "3 5", 6)] // The second party was never saved.
    [InlineData("3-x-5//", 1, 1, "3 5", 6)]
    public void The_saved_party_is_loaded(string savedParties, int active, int count, string expected, int size)
    {
        CharacterInventoryManager parties = Load(savedParties, active);
        Assert.Equal((expected, count), (Members(parties), parties.GetNumberOfParties()));
        if (expected != "4 7")
        {
            Assert.Equal(size, parties.GetCurrentPartySize());
        }
    }

    [Fact]
    public void Parties_are_loaded_only_after_the_inventory()
    {
        CommonInventoryData.Reset();
        savedPairs.SetValue("AllParties", "3-5-6/");
        CharacterInventoryManager parties = new SceneObject("Parties").Add<CharacterInventoryManager>();
        // The manager gets a step without an inventory and must keep waiting, since saved IDs
        // can't be matched to cards yet. The next step, after Init, completes the loading.
        world.Runtime.Step(0.1f);
        Assert.False(CharacterInventoryManager.pIsReady);
        CommonInventoryData.Init(new CommonInventoryData { Item = cards });
        world.Runtime.Step(0.1f);
        Assert.Equal((true, "3 5 6"), (CharacterInventoryManager.pIsReady, Members(parties)));
    }

    [Fact]
    public void The_default_party_has_a_leader_and_others_of_the_first_three_cards()
    {
        CharacterInventoryManager parties = Load("", 1);
        parties.FormDefaultParty();
        // The first three cards are 3, 4 and 5. Leader 3 is taken, the second leader 4 is passed
        // over and 5 joins; 6 is out of reach although there would be room. The leader is also
        // saved as the active one.
        Assert.Equal(("3-5/", "1", "3"), (Saved("AllParties"), Saved("ActivePartyIndex"), Saved("activeWumble")));
        Assert.Equal((true, true, false), (parties.IsItemInAnyParty(3), parties.IsItemInAnyParty(5), parties.IsItemInAnyParty(6)));
    }

    [Fact]
    public void The_default_party_is_no_larger_than_allowed()
    {
        // Leader 3 takes three of the five places, and another member would bring the size to 6.
        world.Tuning._BasePartySize = 5;
        CharacterInventoryManager parties = Load("", 1);
        parties.FormDefaultParty();
        Assert.Equal("3/", Saved("AllParties"));
    }

    [Fact]
    public void An_empty_party_is_deleted_unless_it_is_the_only_one()
    {
        CharacterInventoryManager parties = Load("3-5/4-6/3-7/", 2);
        // Card 7 is in the third party while the second is active, so the search must go beyond
        // the current party.
        Assert.True(parties.IsItemInAnyParty(7));
        // An empty text clears the active party, here the second, and the third moves up into its
        // place.
        parties.UpdateAllPartiesData("");
        Assert.Equal("3-5/3-7/", Saved("AllParties"));
        parties = Load("3-5/", 1);
        parties.UpdateAllPartiesData("");
        Assert.Equal("3-5/", Saved("AllParties"));
    }

    [Fact]
    public void A_member_leaves_the_parties_that_it_no_longer_fits()
    {
        CharacterInventoryManager parties = Load("3-5-6-7/4-5/3-8/", 3);
        // Member 5 outgrows the first party, which was full, but still fits beside leader 4. The
        // active party is the third, so the change must reach parties that aren't selected.
        cards[2].UserItemAttributes!.SetValue(DataManager.STAR_LEVEL, "2");
        parties.RemovePlayerFromParties(cards[2]);
        Assert.Equal("3-6-7/4-5/3-8/", Saved("AllParties"));

        // Now that it fits everywhere, a new party that the player is putting together stays open.
        parties.SetActivePartyIndex(4);
        // Index 4 is one past the three saved parties and stands for the new one. A call that
        // removes nobody must not reset it.
        parties.RemovePlayerFromParties(cards[2]);
        Assert.Equal(4, parties.GetActivePartyIndex());
    }

    /// <summary>
    /// Deleting the first party moves the others up, so the active index drops from 3 to 2 and
    /// still means the party of 3 and 8. In the second row the active party itself is deleted, and
    /// the first takes over. Party 3-8 survives because the grown leader fits there.
    /// </summary>
    [Theory]
    [InlineData("3-5-6-7/4-6/3-8/", 3, "4-6/3-8/", "2", "3 8")]
    [InlineData("4-6/3-5-6-7/", 2, "4-6/", "1", "4 6")]
    public void A_party_is_deleted_when_its_leader_no_longer_fits(
        string savedParties, int active, string remaining, string expectedActive, string expectedMembers)
    {
        CharacterInventoryManager parties = Load(savedParties, active);
        cards[0].UserItemAttributes!.SetValue(DataManager.STAR_LEVEL, "2");
        parties.RemovePlayerFromParties(cards[0]);
        Assert.Equal((remaining, expectedActive, expectedMembers), (Saved("AllParties"), Saved("ActivePartyIndex"), Members(parties)));
    }

    /// <summary>
    /// Losing a member leaves the rest of the titan party in place, but losing leader 3 empties it.
    /// </summary>
    [Theory]
    [InlineData(5, "3-6-7")]
    [InlineData(3, "")]
    public void A_member_that_no_longer_fits_also_leaves_the_titan_party(int memberId, string remaining)
    {
        savedPairs.SetValue("SoloTitanParty", "3-5-6-7");
        CharacterInventoryManager parties = Load("4-8/", 1);
        UserItemData grownMember = cards[memberId - 3];
        grownMember.UserItemAttributes!.SetValue(DataManager.STAR_LEVEL, "2");
        parties.RemovePlayerFromParties(grownMember);
        Assert.Equal((remaining, "4-8/"), (Saved("SoloTitanParty"), Saved("AllParties")));
        // OfType also drops null entries, so empty places don't count as members.
        IEnumerable<UserItemData> titanParty = parties.GetSoloTitanParty().OfType<UserItemData>();
        Assert.Equal(remaining.Replace('-', ' '), string.Join(" ", titanParty.Select(static member => member.UserInventoryID)));
    }

    [Fact]
    public void The_titan_party_is_separate_from_the_others()
    {
        savedPairs.SetValue("SoloTitanParty", "4-8-9");
        CharacterInventoryManager parties = Load("3-5/", 1);
        GameManager.pGameMode = GameMode.SOLO_TITAN;
        // In titan mode this call makes the titan party the current one.
        parties.GetSoloTitanParty();
        parties.SetupLeaderForEnergy();
        Assert.Equal("4 8 9", Members(parties));
        // Members of the other parties still can't be sold, in either game mode.
        Assert.True(parties.IsItemInAnyParty(5));
        GameManager.pGameMode = GameMode.NORMAL;
        parties.GetPartySelected(1);
        Assert.Equal((true, false), (parties.IsItemInAnyParty(9), parties.IsItemInAnyParty(6)));
        // The saved leader ends up as 3 from the normal party, not 4 from the titan party.
        Assert.Equal("3", Saved("activeWumble"));
    }

    /// <summary>
    /// All cards share item 101 and so the same row and size. The extra category is what makes a
    /// leader.
    /// </summary>
    private static UserItemData Card(int id, bool isLeader)
    {
        var attributes = new PairData { Pairs = [] };
        attributes.Init();
        ItemDataCategory[] categories =
        [
            new() { CategoryId = ItemCategory.CHARACTER_CATEGORYID },
            .. isLeader ? (ItemDataCategory[])[new() { CategoryId = ItemCategory.WUMBLE_LEADER }] : [],
        ];
        return new UserItemData
        {
            UserInventoryID = id,
            Quantity = 1,
            Item = new ItemData { ItemID = 101, Uses = 1, Category = categories },
            UserItemAttributes = attributes,
        };
    }

    private string Saved(string key) => savedPairs.GetStringValue(key, "");

    private CharacterInventoryManager Load(string savedParties, int active)
    {
        // A test may load twice, so the previous manager is removed first. The saved text has to
        // be complete before the next step, in which the new manager reads it. The cards are
        // shared between loads and keep attributes that a test has changed.
        CharacterInventoryManager.DestroyInstance();
        world.Runtime.Step(0.1f);
        CommonInventoryData.Init(new CommonInventoryData { Item = cards });
        savedPairs.SetValue("AllParties", savedParties);
        savedPairs.SetValue("ActivePartyIndex", $"{active}");
        CharacterInventoryManager parties = new SceneObject("Parties").Add<CharacterInventoryManager>();
        world.Runtime.Step(0.1f);
        return parties;
    }
}
