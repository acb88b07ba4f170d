using Backend.State;
using Brindlemoor.Characters;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Helpers for training and ascending characters.</summary>
internal static class TrainingRun
{
    /// <summary>Gives the player coins and items that would take weeks to collect.</summary>
    public static void GiveGifts(this GameRun run, int coins, params ItemAmount[] gifts)
    {
        int total = Money.pGameCurrency + coins;
        Ledger.Grant(run.Backend.State, Guid.Parse(UserInfo.pInstance!.UserID!), coins, 0, gifts);
        CommonInventoryData.ReInit();
        Money.UpdateMoneyFromServer();
        run.WaitUntil(() => CommonInventoryData.pIsReady && Money.pGameCurrency >= total);
    }

    /// <summary>Taps a widget and waits until the panels have stopped moving.</summary>
    public static void TapAndWait(this GameRun run, UIWidget widget)
    {
        run.Hand.Tap(widget);
        run.Hand.Wait(0.6f);
    }

    /// <summary>Chooses a card to give up for the character on the screen: the first one with this name, or the first of all if the name is empty.</summary>
    public static void GiveUpCard(this GameRun run, string name = "")
    {
        // The team screen may be open behind the character's screen.
        UICharacterInventory? team = Finder.OfType<UICharacterInventory>();
        run.TapAndWait(Finder.AllOfType<UiCardThumbnail>().First(card =>
            card.pParentUI is UICharactersMenu { pVisibleInHierarchy: true } list && (team == null || list != team._UICharactersMenu)
            && card.pInteractableInHierarchy && card.pData is UserItemData item && !CharacterTrainingManager.pInstance!.pSelectedItems.Contains(item)
            && (name.Length == 0 || card.Name == name)));
    }

    /// <summary>Waits for the result of a training or an ascension, and closes it.</summary>
    public static void CloseTrainingResult(this GameRun run)
    {
        UICharacterTrainingResult result = run.WaitFor<UICharacterTrainingResult>();
        run.Hand.Wait(6f);
        run.TapAndWait(result.FindWidget("Anywhere")!);
    }
}
