using Backend.State;
using Brindlemoor.Characters;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>What a player does to let characters grow.</summary>
internal static class TrainingRun
{
    /// <summary>Gives the player what takes some weeks to collect.</summary>
    public static void Present(this GameRun run, int coins, params ItemAmount[] gifts)
    {
        int total = Money.pGameCurrency + coins;
        Ledger.Grant(run.Backend.State, Guid.Parse(UserInfo.pInstance!.UserID!), coins, 0, gifts);
        CommonInventoryData.ReInit();
        Money.UpdateMoneyFromServer();
        run.PlayUntil(() => CommonInventoryData.pIsReady && Money.pGameCurrency >= total, "the gifts");
    }

    /// <summary>Taps, and waits until the panels have moved.</summary>
    public static void Press(this GameRun run, UIWidget widget)
    {
        run.Hand.Tap(widget);
        run.Hand.Wait(0.6f);
    }

    /// <summary>Gives up a card for the character on the screen: the first one, or the first of a name.</summary>
    public static void GiveUpCard(this GameRun run, string name = "")
    {
        // Behind the character's screen may lie the team's.
        UICharacterInventory? team = Finder.OfType<UICharacterInventory>();
        run.Press(Finder.AllOfType<UiCardThumbnail>().First(card =>
            card.pParentUI is UICharactersMenu { pVisibleInHierarchy: true } list && (team == null || list != team._UICharactersMenu)
            && card.pInteractableInHierarchy && card.pData is UserItemData item && !CharacterTrainingManager.pInstance!.pSelectedItems.Contains(item)
            && (name.Length == 0 || card.Name == name)));
    }

    /// <summary>Sees what a training or an ascension has brought.</summary>
    public static void SeeGrowth(this GameRun run)
    {
        UICharacterTrainingResult result = run.WaitFor<UICharacterTrainingResult>();
        run.Hand.Wait(6f);
        run.Press(result.FindWidget("Anywhere")!);
    }
}
