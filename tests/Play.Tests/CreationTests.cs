/*
 * Plays the creation of a creature on a CreationStage: choose a species, tap next to hatch the
 * egg, dress the creature, type a name and arrive in the hub. xUnit constructs the class anew for
 * each test and disposes it afterwards, so no test inherits a stage from another. Input, waits and
 * screenshots go through stage.Run, while results are read from the game's singletons and through
 * Finder. The steps within a test depend on their order, because a tap needs the screen that the
 * step before it opened.
 */
using Backend.Faults;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.Creatures;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>An egg becomes a creature with a name and clothes, whatever goes wrong during the creation.</summary>
public sealed class CreationTests : IDisposable
{
    private readonly CreationStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_creature_is_hatched_dressed_and_taken_into_battle()
    {
        stage.WaitForSpecies();
        stage.Run.SaveScreenshot("creation species");
        stage.Run.Tap("More");
        stage.Run.SaveScreenshot("creation strengths");
        stage.Run.Tap("More");
        stage.Choose("Storm Owl");
        // The egg's player is kept because its state is followed through the whole detour: Waiting
        // before the hatching, Hatched after the next button, and Waiting again once the player
        // has gone back.
        GraphPlayer egg = Finder.OfType<UIWumbleCustomization>()!._Hatching!;
        Assert.Equal("Waiting", egg.CurrentState);
        stage.TapNext();
        stage.Run.WaitUntil(() => egg.CurrentState == "Hatched");
        stage.Wear("Paints", "Strawberry Milk");
        stage.Wear("Hats", "Acorn Cap");
        stage.Run.SaveScreenshot("creation clothes");

        // The chosen clothes stay on when the player goes back and chooses another species.
        stage.Run.Hand.Tap(CreationStage.Bar._BackButton!);
        stage.Run.WaitUntil(() => egg.CurrentState == "Waiting");
        stage.Choose("Moss Fawn");
        stage.Run.SaveScreenshot("creation another species");
        stage.TapNext();
        // No name has been typed at this point, and the next button must not be available without
        // one.
        Assert.Equal(WidgetState.DISABLED, CreationStage.Bar._NextButton.pState);
        // "Z" has one letter and misses the minimum of 2. The other name has a valid length and is
        // refused for its wording. Both must leave the player at the naming step, or the next
        // TypeName would have no field to fill.
        foreach ((string name, string answer) in new[]
        {
            ("Z", "A name needs 2 to 16 letters."),
            ("Wanker", "The owls frown at that name. How about another?"),
        })
        {
            stage.TypeName(name);
            stage.TapNext();
            stage.ReadMessage(answer);
        }
        // Typed with spaces on both sides, but expected as "Zippy" in the hub and in the battle,
        // so the game has to trim it.
        stage.TypeName("  Zippy ");
        stage.TapNext();
        stage.Run.WaitUntil(static () => LoginPopup.pInstance != null);
        // The second number is 1 after one creature and 2 in the test that hatches two, while the
        // first stays 0 in both.
        Assert.Equal((0, 1), stage.Stored);
        stage.Run.Hand.Tap(LoginPopup.pInstance!._BtnDecline!);
        stage.Run.SaveScreenshot("creature at home");
        Assert.Equal("Zippy", Finder.OfType<UIWumbleMainHud>()!._WumbleName!.pText);
        // The order counts: the new creature comes first, ahead of three companions that the test
        // did not choose. Storm Owl was hatched before going back and must not turn up.
        Assert.Equal(
            ["Moss Fawn", "Brook Otter", "Fern Fawn", "Gale Owl"],
            CharacterInventoryManager.pInstance!.pCurrentParty.Select(static member => member.Item.ItemName));

        foreach ((string button, Func<bool> isOpen) in CreationStage.StepsIntoBattle)
        {
            stage.Run.Tap(button);
            stage.Run.WaitUntil(isOpen, button);
            stage.Run.Hand.Wait(0.5f);
        }
        // With a null configuration the comparison yields false, so the wait continues until there
        // is a party member to read at index 0.
        stage.Run.WaitUntil(static () => BattleManager.pInstance != null && BattleManager.pInstance.pBattleConfig?._PartyMembers.Count > 0);
        stage.Run.SaveScreenshot("creature in battle", 8f);
        CharacterData leader = BattleManager.pInstance!.pBattleConfig._PartyMembers[0];
        IEnumerable<string> clothes = CustomizationManager.GetEquippedItems(leader.pCharacterItemData)!.Select(static item => item.ItemName);
        // "Own Colours" is appended before Distinct, so the result is the same whether or not the
        // game lists it among the clothes. Sorting makes the order of equipping irrelevant.
        Assert.Equal(
            ("Zippy", "Acorn Cap, Own Colours, Strawberry Milk, Whisperleaf Morning"),
            (leader.pName, string.Join(", ", clothes.Append("Own Colours").Distinct().Order())));

        // The story scenes of a battle show the creature, too.
        UIStorySequencePlayerWumble story = SceneObject.NewElement("Story").Add<UIStorySequencePlayerWumble>();
        stage.Run.WaitUntil(() => story.GetAllBelow<UIWumbleDisplay>().Any(display => display.pCurrentWumbleDisplayed == leader.pCharacterItemData));
        Assert.Equal("", string.Join('\n', stage.Run.Errors));
    }

    [Fact]
    public void Logging_in_instead_of_hatching_restores_the_existing_creature()
    {
        stage.HatchEgg("Ember Fox", "Blaze");
        Assert.Null(stage.ReachHub());
        var player = new Newcomer(stage.Run);
        player.Register("Robin", keepsProgress: true);
        // The account was registered with its progress first, so that Blaze belongs to Robin.
        // Without the stored credential the reload has to end in the creation again.
        GameUtilities.LogOutAndReload(deleteCredential: true);
        Assert.Null(player.Reach(static () => CreationStage.Hub != null && CreationStage.Hub.pState == HubState.CREATION));
        stage.Run.Hand.FrameSeconds = 0.05f;
        stage.WaitForSpecies();
        stage.Run.Tap("Recover");
        stage.Run.WaitUntil(static () => LoginPopup.pInstance != null);
        stage.Run.Hand.Wait(0.5f);
        UILoginRegisterCommon screens = LoginPopup.pInstance!._Screens;
        stage.Run.Hand.Tap(screens._BtnLoginTab);
        screens._UILogin._TxtEmail.pText = "Robin";
        screens._UILogin._TxtPassword.pText = Newcomer.Password("Robin");
        stage.Run.Hand.Wait(0.3f);
        stage.Run.SaveScreenshot("creation login");
        stage.Run.Hand.Tap(screens._UILogin._BtnLogin);
        // A closed popup is not enough, because the hub's name widget is read next.
        stage.Run.WaitUntil(() => LoginPopup.pInstance == null && player.IsHome);
        Assert.Equal("Blaze", Finder.OfType<UIWumbleMainHud>()!._WumbleName!.pText);
    }

    [Fact]
    public void A_second_egg_brings_another_creature_and_the_first_still_leads()
    {
        stage.HatchEgg("Ember Fox", "Blaze");
        Assert.Null(stage.ReachHub());
        // The row goes straight into the server's database, so the restart has to follow it before
        // the second egg can be hatched.
        stage.Run.Backend.State.Execute(
            $"INSERT INTO inventory (user, container, item, quantity, uses) VALUES ({UserInfo.pInstance!.UserID.ToString()}, 1, 17361, 1, 0)");
        stage.Restart();
        stage.HatchEgg("Moss Fawn", "Fern");
        stage.Run.WaitUntil(static () => CreationStage.Hub.pState == HubState.MAIN);
        stage.Run.Hand.Wait(1f);
        // The popup follows a first creature but must not follow a second. The wait before this
        // check gives it time to appear.
        Assert.True(LoginPopup.pInstance == null);
        Assert.Equal((0, 2), stage.Stored);
        Assert.Equal(["Blaze", "Fern"], PlayerWumbles.GetPlayerWumbles()._Wumbles.Select(static wumble => wumble._Name));
        Assert.Equal("Ember Fox", CharacterInventoryManager.pInstance!.pLeaderInParty!.Item.ItemName);
        Assert.Equal("", string.Join('\n', stage.Run.Errors));
    }

    [Fact]
    public void The_egg_can_be_opened_from_the_hub_if_its_screen_failed_to_load()
    {
        stage.WaitForSpecies();
        // Leaving the creation by setting the state skips the hatching, which gives a hub with an
        // empty party.
        CreationStage.Hub.SetState(HubState.MAIN);
        stage.Run.WaitFor<UiMainHub>();
        stage.Run.SaveScreenshot("nobody at home");
        Assert.Empty(CharacterInventoryManager.pInstance!.pCurrentParty);
        // The cache is emptied before the fault is added, because a cached bundle could be loaded
        // without the request that is meant to fail.
        stage.Run.Game.BundleCache.Clear();
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "pfuiwumblecustomization"));
        stage.Run.Tap("Figure");
        stage.Run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB);
        stage.Run.SaveScreenshot("creation does not come");
        stage.Run.Tap("No");
        stage.Run.WaitFor<UiMainHub>();
        stage.Run.Backend.Faults.Clear();
        stage.Run.Tap("Figure");
        stage.HatchEgg("Ember Fox", "Blaze");
        stage.Run.WaitUntil(static () => CreationStage.Hub.pState == HubState.MAIN && CharacterInventoryManager.pInstance!.pCurrentParty.Count == 4);
    }
}
