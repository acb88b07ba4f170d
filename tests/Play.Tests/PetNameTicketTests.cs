/*
 * Checks that a ticket purchase hit by four faults in a row is still charged once, and that the
 * nest takes no clicks while the purchase is pending.
 */
using Backend.Faults;
using Brindlemoor.Sanctuary;
using Veltrix.Pet;
using Veltrix.Scenery;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The player buys a ticket to rename the pet.</summary>
public sealed class PetNameTicketTests : IDisposable
{
    private readonly GameRun run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void A_player_waiting_for_the_ticket_cannot_buy_another_one()
    {
        OwnPet.EnterValley(run, OwnPet.FOX, RaisedPetStage.ADULT);
        // The balance is set in the backend table and in the client, because the last assertion
        // compares both.
        run.Backend.State.Execute($"UPDATE wallet SET gems = 100");
        Money.SetMoney(new UserGameCurrency(Money.pGameCurrency, 100));
        PetNest nest = Finder.OfType<PetNest>()!;
        nest.OnActivate();
        UiPetHome home = run.WaitFor<UiPetHome>();
        Assert.Equal(("It is fully grown.", false), (home._GrowthLine.pText, home._Growth.pVisible));
        run.Hand.Tap(home._RenameButton);
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "PurchaseItems", Times: 4));
        run.Hand.Tap(run.WaitFor<UIGenericDB>()._BtnYes!);
        run.Hand.Wait(1f);
        Assert.False(nest.Owner.Get<ObjectClickable>()!.IsActive());
        run.WaitFor<UiPetName>();
        // One ticket costs 5, so 100 becomes 95. A second charge would leave 90.
        Assert.Equal((95, 95), (Money.pCashCurrency, run.Backend.State.QueryValue<int>($"SELECT gems FROM wallet WHERE user = {UserInfo.pInstance!.UserID}")));
    }
}
