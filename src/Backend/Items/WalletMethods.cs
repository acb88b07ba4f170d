using Backend.Accounts;
using Backend.Services;
using Backend.State;

namespace Backend.Items;

/// <summary>Reads wallets, and takes what the game tells of its player's own coins.</summary>
internal sealed class WalletMethods(BackendOptions options)
{
    /// <summary>The most coins that the game can have found at once.</summary>
    private const int MostFound = 10_000;

    public void AddTo(ServiceRoutes routes)
    {
        Add("GetGameCurrency", static call => WebAnswer.Xml(call.GetWallet().GameCurrency!.Value), Proof.Token);
        Add("GetGameCurrencyByUserID", static call => WebAnswer.Xml(call.GetWallet(call.GetUser("userId")).GameCurrency!.Value), Proof.Token);
        Add("GetUserGameCurrency", static call => WebAnswer.Xml(call.GetWallet(call.GetUser("userId"))), Proof.Token);
        Add("SetGameCurrency", Change, Proof.Signature);

        void Add(string name, Func<WebCall, WebAnswer> answer, Proof demands) =>
            routes.Add(new WebMethod(ServiceFamily.Content, name, answer) { Demands = demands });
    }

    /// <summary>Whatever sum is answered, the game takes the payment for made: one that can't be made has to end in an error.</summary>
    private WebAnswer Change(WebCall call)
    {
        int amount = call.GetNumber("amount");
        int most = options.GrantsEverything ? Ledger.Most : MostFound;
        if (amount > most || amount < -Ledger.Most || !Ledger.TryCharge(call.State, call.User!.Value, Math.Max(0, -amount), 0))
        {
            return new WebAnswer { Status = 402 };
        }
        Ledger.Grant(call.State, call.User.Value, Math.Max(0, amount), 0, []);
        return WebAnswer.Xml(call.GetWallet().GameCurrency!.Value);
    }
}
