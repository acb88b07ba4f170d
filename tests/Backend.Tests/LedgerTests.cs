using Backend.State;

namespace Backend.Tests;

public sealed class LedgerTests : IDisposable
{
    private const int Fox = 17001, Berries = 17401;

    private readonly StateStore state = new("", TimeProvider.System);
    private readonly Guid user = Guid.NewGuid();

    public LedgerTests()
    {
        Ledger.Prepare(state);
        Ledger.Prepare(state);
        Ledger.Learn(state, [(Fox, 1)]);
    }

    public void Dispose() => state.Dispose();

    [Fact]
    public void Whatever_is_used_up_gets_an_entry_for_each_unit_and_all_else_is_stacked()
    {
        IReadOnlyList<GivenItem> given = Ledger.Grant(state, user, 0, 0, [new(Fox, 2), new(Berries, 3), new(Berries, 4)]);
        Assert.Equal([(Fox, 1), (Fox, 1), (Berries, 3), (Berries, 4)], given.Select(static item => (item.ItemId, item.Quantity)));
        Assert.Equal(3, given.Select(static item => item.EntryId).Distinct().Count());
        Assert.Equal(given[2].EntryId, Ledger.Grant(state, user, 0, 0, [new(Berries, 1)])[0].EntryId);
        Assert.NotEqual(given[2].EntryId, Ledger.Grant(state, Guid.NewGuid(), 0, 0, [new(Berries, 1)])[0].EntryId);
        Assert.Equal(8, state.Value<int>($"SELECT quantity FROM inventory WHERE id = {given[2].EntryId}"));
    }

    [Fact]
    public void Nobody_pays_more_than_there_is_or_holds_more_than_can_be_counted()
    {
        Assert.False(Ledger.TryCharge(state, user, 1, 0));
        Ledger.Grant(state, user, 100, 5, []);
        Assert.False(Ledger.TryCharge(state, user, 100, 6));
        Assert.Equal((100, 5), Ledger.Balance(state, user));
        Assert.True(Ledger.TryCharge(state, user, 100, 5));
        Assert.Equal((0, 0), Ledger.Balance(state, user));
        Ledger.Grant(state, user, int.MaxValue, 1, []);
        Ledger.Grant(state, user, int.MaxValue, 1, []);
        Assert.Equal((Ledger.Most, 2), Ledger.Balance(state, user));
        Assert.Throws<ArgumentOutOfRangeException>(() => Ledger.TryCharge(state, user, -1, 0));
        Assert.Throws<ArgumentOutOfRangeException>(() => Ledger.Grant(state, user, 1, 0, [new(Berries, 0)]));
    }
}
