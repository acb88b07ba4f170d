using Backend.Services;
using Backend.State;
using Veltrix.Currency;
using Veltrix.Items;

namespace Backend.Items;

/// <summary>Helpers that the web methods for items and money share.</summary>
internal static class ItemCalls
{
    /// <summary>Returns the caller's own inventory.</summary>
    public static Inventory GetInventory(this WebCall call, int container = Ledger.MainContainer) => new(call.State, call.User!.Value, container);

    /// <summary>Returns the caller's wallet.</summary>
    public static UserGameCurrency GetWallet(this WebCall call) => GetWallet(call, call.User!.Value);

    public static UserGameCurrency GetWallet(this WebCall call, Guid user)
    {
        (int coins, int gems) = Ledger.GetBalance(call.State, user);
        return new UserGameCurrency(coins, gems) { UserID = user };
    }

    /// <summary>Executes a change in a transaction. If the change returns null, it is undone and the response reports a failure.</summary>
    public static ServiceResponse ExecuteInTransaction(this WebCall call, Func<CommonInventoryResponse?> change)
    {
        CommonInventoryResponse? response = null;
        return ServiceResponse.Xml(call.State.InTransaction(() => (response = change()) is not null) ? response : new CommonInventoryResponse());
    }
}
