using Brindlemoor.Creatures;

namespace Game.Tests.Characters;

/// <summary>The list of creatures in the group that a player shares.</summary>
public sealed class PlayerWumblesTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly PairData pairs = new() { pPairList = [] };

    public void Dispose() => game.Dispose();

    [Fact]
    public void Each_creature_has_a_text_of_its_own()
    {
        var wumbles = new PlayerWumbles();
        wumbles.AddWumble(new WumbleData { _InventoryID = 12, _Id = 40, _Name = "Ash", _EquippedItems = [3] });
        wumbles.AddWumble(new WumbleData { _InventoryID = 40, _Id = 7 });
        wumbles.AddWumble(null);
        wumbles.SetPlayerWumbles(pairs);
        Assert.Equal("12,40", pairs.GetValue("playerWumbleIDs"));
        Assert.Equal("""{"_InventoryID":12,"_Id":40,"_Name":"Ash","_EquippedItems":[3],"_Level":1,"_StarLevel":1}""", pairs.GetValue("12"));

        pairs.SetValue("playerWumbleIDs", "12,,40,13");
        PlayerWumbles read = PlayerWumbles.GetPlayerWumbles(pairs);
        Assert.Equal([12, 40], read._Wumbles.Select(static wumble => wumble._InventoryID));
        // An inventory id comes before a species.
        Assert.Equal((7, 40, null), (read.FindPlayerWumble(40)!._Id, read.FindPlayerWumble(12)!._Id, read.FindPlayerWumble(1)));

        read._Wumbles.RemoveAt(1);
        read.SetPlayerWumbles(pairs);
        Assert.Equal(("12", true), (pairs.GetValue("playerWumbleIDs"), pairs.KeyExists("40")));
    }

    [Fact]
    public void The_older_form_holds_as_long_as_it_is_there()
    {
        pairs.SetValue("playerWumbleIDs", "1");
        pairs.SetValue("1", """{"_InventoryID":1}""");
        pairs.SetValue("playerWumbles", """{"_Wumbles":[{"_InventoryID":2,"_Id":5}]}""");
        PlayerWumbles read = PlayerWumbles.GetPlayerWumbles(pairs);
        read.UpdateWumbleName(2, "Ash");
        read.SetPlayerWumbles(pairs);
        Assert.Equal(("1", "Ash"), (pairs.GetValue("playerWumbleIDs"), PlayerWumbles.GetPlayerWumbles(pairs).FindPlayerWumble(5)!._Name));
    }

    [Theory]
    [InlineData("playerWumbles", "null")]
    [InlineData("playerWumbles", "{")]
    [InlineData("playerWumbles", """{"_Wumbles":null}""")]
    [InlineData("playerWumbles", """{"_Wumbles":[null]}""")]
    [InlineData("playerWumbleIDs", "playerWumbleIDs,x")]
    public void Nonsense_of_another_player_is_left_out(string key, string value)
    {
        pairs.SetValue(key, value);
        Assert.Empty(PlayerWumbles.GetPlayerWumbles(pairs)._Wumbles);
    }

    /// <summary>Anybody can write anything there: what does not fit on a card is no name.</summary>
    [Theory]
    [InlineData("Ash", "Ash")]
    [InlineData("Ash\nis best", null)]
    [InlineData("A name that goes on and on and on and on", null)]
    public void Odd_names_of_another_player_are_dropped(string name, string? seen)
    {
        pairs.SetValue("playerWumbleIDs", "1");
        pairs.SetValue("1", new WumbleData { _InventoryID = 1, _Name = name }.ToJson());
        Assert.Equal(seen, PlayerWumbles.GetPlayerWumbles(pairs).FindPlayerWumble(1)!._Name);
    }
}
