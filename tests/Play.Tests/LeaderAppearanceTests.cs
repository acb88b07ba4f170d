/*
 * Gives the leader a name and two pieces of clothing, then visits the feeding popup, the training
 * screen, the training result and the battle banner to see that the cap is worn there. The test is
 * one long path through a single HubStage, so screens are closed on the way before the next part
 * begins. AssertDressed judges a screen by the sprites on its first visible figure. A last check
 * with another fighter proves that the banner doesn't keep the leader's look.
 */
using Backend.State;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.Creatures;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The leader is shown with its own name and clothes where it is trained and fed, and when it announces a special attack.</summary>
public sealed class LeaderAppearanceTests : IDisposable
{
    private const int PINK = 17602, CAP = 17623;
    private const string NAME = "Ginger";

    private readonly HubStage stage = new();

    private static UserItemData Leader => CustomizationManager.pActiveWumble!;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_leader_keeps_its_name_and_clothes_when_fed_trained_and_in_battle()
    {
        stage.WaitFor<UiMainHub>();
        // The record is stored with the leader's own inventory entry and repeats the IDs of that
        // entry. The screens are opened after the callback has reported success, as they could
        // otherwise be built from the old data.
        var record = new WumbleData { _InventoryID = Leader.UserInventoryID, _Id = Leader.Item.ItemID, _Name = NAME, _EquippedItems = [PINK, CAP] };
        bool isStored = false;
        ItemManager.UpdateItemPairData(Leader, DataManager.WUMBLE_DATA, record.ToJson(), true, stored => isStored = stored);
        stage.Run.WaitUntil(() => isStored);

        UIPetFeedPopup.ShowFeedPopup();
        UIPetFeedPopup feedPopup = stage.WaitFor<UIPetFeedPopup>();
        stage.Run.SaveScreenshot("leader meal");
        AssertDressed(feedPopup);
        stage.Run.Hand.Tap(feedPopup._BackButton!);

        stage.Run.GiveGifts(5000, new ItemAmount(17012, 3));
        CharacterTrainingManager.pInstance!.LoadUI(CharacterTab.GENERAL, Leader, null);
        stage.WaitFor<UICharacterDetails>();
        CharacterTrainingManager.pInstance.ShowTrainingUI(TrainingType.TRAIN);
        stage.Run.Hand.Wait(1f);
        stage.Run.GiveUpCard("Candle Imp");
        stage.Run.SaveScreenshot("leader training");
        AssertDressed(Finder.OfType<UICharacterTraining>()!);
        Assert.Equal(NAME, Finder.OfType<UICharacterTraining>()!._NameWidget!.pText);
        stage.Run.TapAndWait(Finder.OfType<UICharacterTraining>()!.FindWidget("Button")!);
        UICharacterTrainingResult result = stage.WaitFor<UICharacterTrainingResult>();
        stage.Run.Hand.Wait(5f);
        stage.Run.SaveScreenshot("leader result");
        AssertDressed(result);
        stage.Run.TapAndWait(result.FindWidget("Anywhere")!);
        stage.Run.Hand.Tap(Finder.OfType<UICharacterDetails>()!._BtnClose!);

        HubStage.Hub.SetState(HubState.PRE_BATTLE, HubStage.FirstLevel);
        stage.Run.Hand.Tap(stage.WaitFor<UiPreBattleProgression>()._BattleButton);
        stage.Run.WaitUntil(static () => BattleManager.pInstance != null && BattleManager.pInstance.pBattle.Guard.IsFighting);
        UiAbilityDisplay banner = Finder.OfType<UiAbilityDisplay>(includeInactive: true)!;
        // The banner is shown directly instead of waiting for a fighter's special attack. The
        // search includes inactive objects because the banner's owner is inactive while nothing is
        // announced.
        banner.Show(BattleManager.pInstance!._UserCharacters.Find(static hero => hero.pCharacterData.pName == NAME)!, 0);
        stage.Run.Hand.Wait(0.7f);
        stage.Run.SaveScreenshot("leader special", 0f);
        AssertDressed(banner);
        // The first announcement must be over before the same banner is used again, so that the
        // second one starts from what the first has left behind.
        stage.Run.WaitUntil(() => !banner.Owner.IsActive);

        // The next fighter in the same place doesn't wear the leader's clothes.
        banner.Show(BattleManager.pInstance._UserCharacters.Find(static hero => !hero.pCharacterData.pIsLeader)!, 0);
        stage.Run.Hand.Wait(0.7f);
        stage.Run.SaveScreenshot("follower special", 0f);
        Assert.False(WearsCap(banner));
    }

    private static void AssertDressed(UI screen) => Assert.True(WearsCap(screen));

    private static bool WearsCap(UI screen)
    {
        // First throws if the screen has no visible figure, so a missing figure fails the test
        // even where the cap is expected to be absent.
        UIFigure figure = screen.GetAllBelow<UIFigure>().First(static figure => figure.pFigure != null && figure.pVisibleInHierarchy);
        // The cap is recognised by the texture that a rig part shows, not by the equipped item
        // IDs, so the clothes must have reached the figure itself.
        return figure.pFigure!.GetAllBelow<RigPart>().Any(static part =>
            part.Sprite != null && part.Sprite.Texture.Name.Contains("AcornCap", StringComparison.Ordinal));
    }
}
