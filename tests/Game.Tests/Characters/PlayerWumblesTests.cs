/*
 * Checks how PlayerWumbles writes creatures to a PairData and reads them back. A list of inventory
 * IDs under playerWumbleIDs names the keys under which the creatures are stored as JSON, while the
 * older format keeps them together under playerWumbles. Tests write pairs directly to imitate old,
 * incomplete or invalid data, and loading must cope with it without throwing.
 */
using Brindlemoor.Creatures;

namespace Game.Tests.Characters;

/// <summary>Tests the list of creatures in the pair group that a player shares with others.</summary>
public sealed class PlayerWumblesTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly PairData pairs = new() { pPairList = [] };

    public void Dispose() => game.Dispose();

    [Fact]
    public void Each_creature_is_saved_under_its_own_key()
    {
        var wumbles = new PlayerWumbles();
        wumbles.AddWumble(new WumbleData { _InventoryID = 12, _Id = 40, _Name = "Ash", _EquippedItems = [3] });
        wumbles.AddWumble(new WumbleData { _InventoryID = 40, _Id = 7 });
        wumbles.AddWumble(null);
        wumbles.SetPlayerWumbles(pairs);
        // The null creature was not added, so it leaves no gap in the list.
        Assert.Equal("12,40", pairs.GetValue("playerWumbleIDs"));
        Assert.Equal("""{"_InventoryID":12,"_Id":40,"_Name":"Ash","_EquippedItems":[3],"_Level":1,"_StarLevel":1}""", pairs.GetValue("12"));

        // The empty entry and ID 13, which has no saved creature, are skipped.
        pairs.SetValue("playerWumbleIDs", "12,,40,13");
        PlayerWumbles loaded = PlayerWumbles.GetPlayerWumbles(pairs);
        Assert.Equal([12, 40], loaded._Wumbles.Select(static wumble => wumble._InventoryID));
        // An inventory ID has priority over a species ID.
        Assert.Equal((7, 40, null), (loaded.FindPlayerWumble(40)!._Id, loaded.FindPlayerWumble(12)!._Id, loaded.FindPlayerWumble(1)));

        loaded._Wumbles.RemoveAt(1);
        loaded.SetPlayerWumbles(pairs);
        // Saving shortens the list but leaves the removed creature's own entry behind. The list
        // decides what is loaded.
        Assert.Equal(("12", true), (pairs.GetValue("playerWumbleIDs"), pairs.KeyExists("40")));
    }

    [Fact]
    public void The_older_save_format_is_used_as_long_as_it_exists()
    {
        pairs.SetValue("playerWumbleIDs", "1");
        pairs.SetValue("1", """{"_InventoryID":1}""");
        pairs.SetValue("playerWumbles", """{"_Wumbles":[{"_InventoryID":2,"_Id":5}]}""");
        PlayerWumbles loaded = PlayerWumbles.GetPlayerWumbles(pairs);
        loaded.UpdateWumbleName(2, "Ash");
        loaded.SetPlayerWumbles(pairs);
        // The list of IDs still says 1, so the new name was saved in the older format. No creature
        // has inventory ID 5, which is why the search finds creature 2 by its species.
        Assert.Equal(("1", "Ash"), (pairs.GetValue("playerWumbleIDs"), PlayerWumbles.GetPlayerWumbles(pairs).FindPlayerWumble(5)!._Name));
    }

    /// <summary>
    /// In the last row the list names its own key, whose value isn't a creature, and an ID without
    /// any entry.
    /// </summary>
    [Theory]
    [InlineData("playerWumbles", "null")]
    [InlineData("playerWumbles", "{")]
    [InlineData("playerWumbles", """{"_Wumbles":null}""")]
    [InlineData("playerWumbles", """{"_Wumbles":[null]}""")]
    [InlineData("playerWumbleIDs", "playerWumbleIDs,x")]
    public void Invalid_creatures_of_another_player_are_ignored(string key, string value)
    {
        pairs.SetValue(key, value);
        Assert.Empty(PlayerWumbles.GetPlayerWumbles(pairs)._Wumbles);
    }

    /// <summary>Other players can write anything there: a name that doesn't fit on a card is ignored.</summary>
    [Theory]
    [InlineData("Ash", "Ash")]
    [InlineData("Ash\nis best", null)]
    [InlineData("A name that goes on and on and on and on", null)]
    public void Invalid_names_of_another_player_are_ignored(string name, string? expectedName)
    {
        pairs.SetValue("playerWumbleIDs", "1");
        pairs.SetValue("1", new WumbleData { _InventoryID = 1, _Name = name }.ToJson());
        // The creature itself must still be loaded; an invalid name becomes null.
        Assert.Equal(expectedName, PlayerWumbles.GetPlayerWumbles(pairs).FindPlayerWumble(1)!._Name);
    }
}
