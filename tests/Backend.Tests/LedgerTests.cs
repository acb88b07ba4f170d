/*
 * Checks how Ledger grants items and money, charges a balance and keeps both within limits, using
 * a real StateStore. xUnit builds a new instance for each test, so the constructor gives each one
 * fresh tables, a new user id and Fox registered as a limited-use item, and Dispose closes the
 * store afterwards.
 */
using Backend.State;

namespace Backend.Tests;

public sealed class LedgerTests : IDisposable
{
    private const int Fox = 17001, Berries = 17401;

    private readonly StateStore state = new("", TimeProvider.System);
    private readonly Guid user = Guid.NewGuid();

    public LedgerTests()
    {
        Ledger.CreateTables(state);
        // The repeated call checks that creating the tables twice does no harm; an exception here
        // would fail each test.
        Ledger.CreateTables(state);
        Ledger.SetItemUses(state, [(Fox, 1)]);
    }

    public void Dispose() => state.Dispose();

    [Fact]
    public void Only_items_without_limited_uses_are_stacked()
    {
        IReadOnlyList<GivenItem> grantedItems = Ledger.Grant(state, user, 0, 0, [new(Fox, 2), new(Berries, 3), new(Berries, 4)]);
        // Two foxes come back as two entries of 1, while both berry grants report their own
        // quantity but share one entry, hence three distinct ids.
        Assert.Equal([(Fox, 1), (Fox, 1), (Berries, 3), (Berries, 4)], grantedItems.Select(static item => (item.ItemId, item.Quantity)));
        Assert.Equal(3, grantedItems.Select(static item => item.EntryId).Distinct().Count());
        Assert.Equal(grantedItems[2].EntryId, Ledger.Grant(state, user, 0, 0, [new(Berries, 1)])[0].EntryId);
        Assert.NotEqual(grantedItems[2].EntryId, Ledger.Grant(state, Guid.NewGuid(), 0, 0, [new(Berries, 1)])[0].EntryId);
        // 3 + 4 + 1 = 8; the stranger's berry went to another entry.
        Assert.Equal(8, state.QueryValue<int>($"SELECT quantity FROM inventory WHERE id = {grantedItems[2].EntryId}"));
    }

    [Fact]
    public void A_balance_stays_between_zero_and_the_maximum()
    {
        Assert.False(Ledger.TryCharge(state, user, 1, 0));
        Ledger.Grant(state, user, 100, 5, []);
        Assert.False(Ledger.TryCharge(state, user, 100, 6));
        // The coins would have sufficed, but 6 gems exceed 5, so neither currency was taken.
        Assert.Equal((100, 5), Ledger.GetBalance(state, user));
        Assert.True(Ledger.TryCharge(state, user, 100, 5));
        Assert.Equal((0, 0), Ledger.GetBalance(state, user));
        Ledger.Grant(state, user, int.MaxValue, 1, []);
        Ledger.Grant(state, user, int.MaxValue, 1, []);
        Assert.Equal((Ledger.MaxAmount, 2), Ledger.GetBalance(state, user));
        Assert.Throws<ArgumentOutOfRangeException>(() => Ledger.TryCharge(state, user, -1, 0));
        Assert.Throws<ArgumentOutOfRangeException>(() => Ledger.Grant(state, user, 1, 0, [new(Berries, 0)]));
    }
}
