using Backend.Services;
using Backend.State;
using Veltrix.Currency;
using Veltrix.Items;

namespace Backend.Items;

/// <summary>What the methods of items and money read and answer alike.</summary>
internal static class ItemCalls
{
    /// <summary>The caller's own inventory.</summary>
    public static Inventory GetInventory(this WebCall call, int container = Ledger.MainContainer) => new(call.State, call.User!.Value, container);

    /// <summary>The caller's wallet.</summary>
    public static UserGameCurrency GetWallet(this WebCall call) => GetWallet(call, call.User!.Value);

    public static UserGameCurrency GetWallet(this WebCall call, Guid user)
    {
        (int coins, int gems) = Ledger.Balance(call.State, user);
        return new UserGameCurrency(coins, gems) { UserID = user };
    }

    /// <summary>Carries out a change as a whole. Where it gives nothing it is undone, and the game is told that it failed.</summary>
    public static WebAnswer AnswerWhole(this WebCall call, Func<CommonInventoryResponse?> change)
    {
        CommonInventoryResponse? answer = null;
        return WebAnswer.Xml(call.State.InTransaction(() => (answer = change()) is not null) ? answer : new CommonInventoryResponse());
    }
}
