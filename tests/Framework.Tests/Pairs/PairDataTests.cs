/*
 * Checks the in-memory behaviour of a PairData group: lookup, change tracking and preparation for
 * sending. The Pairs array is only the transport form; Init makes its entries available to the
 * lookups, edits go to that working state, and PrepareArray writes the result back to the array.
 */
namespace Framework.Tests.Pairs;

public sealed class PairDataTests
{
    private readonly PairData group = new() { Pairs = [new Pair { PairKey = "coins", PairValue = "12" }, new Pair { PairKey = "odd", PairValue = "x" }] };

    [Fact]
    public void Values_can_be_read_only_after_Init()
    {
        Assert.Equal(PairData.LIST_NOT_VALID, group.GetValue("coins"));
        Assert.Equal(5, group.GetIntValue("coins", 5));
        group.Init();
        Assert.Equal(12, group.GetIntValue("coins", 5));
        // "x" is not a number, so the default is returned, just as for a group that is not ready.
        Assert.Equal(5, group.GetIntValue("odd", 5));
        Assert.Equal(PairData.VALUE_NOT_DEFINED, group.GetValue("Coins"));
    }

    [Fact]
    public void Only_a_change_makes_a_group_unsaved()
    {
        var stamp = new DateTime(2021, 6, 15);
        group.Init();
        // Gives a known baseline, so the flag reflects only the calls that follow.
        group._IsDirty = false;
        group.SetValue("coins", "12", stamp);
        Assert.False(group.RemoveByKey("none"));
        // Writing the equal value "12" must leave the date untouched as well, and removing an
        // unknown key is no change.
        Assert.Equal((false, default), (group._IsDirty, group.FindByKey("coins")!.UpdateDate));
        group.SetValue("coins", "13", stamp);
        Assert.Equal((true, stamp), (group._IsDirty, group.FindByKey("coins")!.UpdateDate));
    }

    [Fact]
    public void The_array_to_be_sent_contains_the_changes()
    {
        group.Init();
        group.SetValue("gems", "1");
        Assert.True(group.RemoveByKey("odd"));
        group.PrepareArray();
        Assert.Equal(["coins", "gems"], group.Pairs!.Select(static pair => pair.PairKey));
    }
}
