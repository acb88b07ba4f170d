using Backend.Accounts;
using Backend.Services;
using Backend.State;

namespace Backend.Items;

/// <summary>The web methods for wallets. The game may read everyone's, but change only its own player's coins.</summary>
internal sealed class WalletMethods(BackendOptions options)
{
    /// <summary>The maximum number of coins that the game may report as found at once.</summary>
    private const int MaxFoundCoins = 10_000;

    public void AddTo(ServiceRoutes routes)
    {
        Add("GetGameCurrency", static call => ServiceResponse.Xml(call.GetWallet().GameCurrency!.Value), AuthenticationKind.Token);
        Add(
            "GetGameCurrencyByUserID",
            static call => ServiceResponse.Xml(call.GetWallet(call.GetUser("userId")).GameCurrency!.Value),
            AuthenticationKind.Token);
        Add("GetUserGameCurrency", static call => ServiceResponse.Xml(call.GetWallet(call.GetUser("userId"))), AuthenticationKind.Token);
        Add("SetGameCurrency", Change, AuthenticationKind.Signature);

        void Add(string name, Func<WebCall, ServiceResponse> handler, AuthenticationKind demands) =>
            routes.Add(new WebMethod(ServiceFamily.Content, name, demands, handler));
    }

    /// <summary>Adds or removes coins. The game takes every returned sum for a successful payment, so a failed payment must return an error status.</summary>
    private ServiceResponse Change(WebCall call)
    {
        int amount = call.GetNumber("amount");
        int maxAmount = options.GrantsEverything ? Ledger.MaxAmount : MaxFoundCoins;
        if (amount > maxAmount || amount < -Ledger.MaxAmount || !Ledger.TryCharge(call.State, call.User!.Value, Math.Max(0, -amount), 0))
        {
            return new ServiceResponse { Status = 402 };
        }
        Ledger.Grant(call.State, call.User.Value, Math.Max(0, amount), 0, []);
        return ServiceResponse.Xml(call.GetWallet().GameCurrency!.Value);
    }
}
