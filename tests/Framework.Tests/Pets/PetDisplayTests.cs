/*
 * Drives the pet meter, the console commands and the riding of creatures through a SanctuaryStage,
 * which xUnit builds anew for each test case and disposes afterwards. The tests put avatar,
 * toolbar and templates in place first, add the manager next and then call WaitForResponses,
 * because the current pet exists only once the responses have arrived. From then on they change
 * the pet through its own methods or the manager's and read the result back from widgets or from
 * the static members of SanctuaryManager. Those static members are the state that the display, the
 * console and a ridden creature share.
 */
using Veltrix.Pet;
using Veltrix.Ui;

namespace Framework.Tests.Pets;

public sealed class PetDisplayTests : IDisposable
{
    private readonly SanctuaryStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_pet_meter_shows_the_current_pet()
    {
        AvAvatar.pObject = new SceneObject("Figure");
        // The toolbar and its anchor must exist before the meter is created, since the meter is
        // expected to end up below PetMeterAnchor.
        AvAvatar.pToolbar = SceneObject.NewElement("Toolbar");
        SceneObject.NewElement("PetMeterAnchor", AvAvatar.pToolbar.Transform);
        SceneObject display = stage.CreateFromTemplate("PfUiPetMeterDO");
        UiPetMeter meter = display.Get<UiPetMeter>()!;
        SanctuaryManager manager = SanctuaryStage.AddManager();
        stage.WaitForResponses();
        SanctuaryPet pet = SanctuaryManager.pCurPetInstance!;
        Assert.Equal(("PetMeterAnchor", meter), (display.Transform.Parent!.Name, manager.pPetMeter));
        Assert.Equal(("Ember", "1", 0.4f), (Text("TxtPetName"), Text("TxtFerrunLevel"), Progress()));

        // Energy drives the text and the bar: 0.05 becomes "5 / 100" and flashes red, while 0.5
        // stays normal. Happiness alone accounts for the mood, from FiredUp at 1 to Angry at 0.1.
        foreach ((float energy, float happiness, string text, string bar, string mood) in new[]
        {
            (1f, 1f, "100 / 100", "Normal", "FiredUp"),
            (0.5f, 0.5f, "50 / 100", "Normal", "Happy"),
            (0.05f, 0.1f, "5 / 100", "FlashRed", "Angry"),
        })
        {
            pet.SetMeter(SanctuaryPetMeterType.ENERGY, energy, false);
            pet.SetMeter(SanctuaryPetMeterType.HAPPINESS, happiness, false);
            Assert.Equal((text, bar, mood), (Text("TxtMeterBarEnergy"), Anim("MeterBarEnergyBkg"), Anim("FerrunMood")));
        }
        // This relies on the order of the rows, as the last one leaves the energy at 0.05.
        Assert.True(meter.IsMeterFlashing());

        // A new rank fills the pet's happiness again.
        manager.AddXP(6);
        // The loop left happiness at 0.1, so the value of 1 here comes from the new rank. The
        // label, the progress bar and the pet's data must all agree on that rank.
        Assert.Equal(("2", 1f, 2, 1f), (Text("TxtFerrunLevel"), Progress(), pet.pData!.pRank, pet.GetMeterValue(SanctuaryPetMeterType.HAPPINESS)));

        // A visiting pet takes its place in the display for a while.
        var visitor = new RaisedPetData { PetTypeID = SanctuaryStage.FOX, pStage = RaisedPetStage.BABY, Geometry = pet.pData.Geometry, pNoSave = true };
        SanctuaryPetItemData guest = SanctuaryManager.CreatePet(visitor, Vector3.Zero, Quaternion.Identity, null, "");
        stage.WaitForResponses();
        // Remembering the text before the swap lets the test show that the first pet's own energy
        // returns, not the visitor's 30.
        string original = Text("TxtMeterBarEnergy");
        SanctuaryManager.LoadTempPet(guest.pPet!, cacheInstance: true);
        guest.pPet!.SetMeter(SanctuaryPetMeterType.ENERGY, 0.3f, false);
        Assert.Equal("30 / 100", Text("TxtMeterBarEnergy"));
        SanctuaryManager.ResetToActivePet();
        Assert.Equal((original, pet), (Text("TxtMeterBarEnergy"), SanctuaryManager.pCurPetInstance));

        // A pet that the player rides takes its place, too.
        pet.SetMeter(SanctuaryPetMeterType.ENERGY, 0.2f, false);
        MountableNPCPet creature = new SceneObject("Creature").Add<MountableNPCPet>();
        creature._MountablePetData = new() { _Name = "Zephra", _TypeID = SanctuaryStage.FOX, _Age = RaisedPetStage.TEEN };
        creature.StartMount();
        stage.WaitForResponses();
        Assert.Equal(("Zephra", "100 / 100"), (Text("TxtPetName"), Text("TxtMeterBarEnergy")));
        // The player's own pet still changes during the ride, but the display must ignore it. The
        // new value of 0.1 appears as "10 / 100" only after the ride has ended.
        pet.SetMeter(SanctuaryPetMeterType.ENERGY, 0.1f, false);
        Assert.Equal("100 / 100", Text("TxtMeterBarEnergy"));
        creature.OnLoadLevelStarted("Hub");
        Assert.Equal(("Ember", "10 / 100"), (Text("TxtPetName"), Text("TxtMeterBarEnergy")));

        string Text(string name) => meter.FindWidget(name)!.pText;

        float Progress() => ((UIProgressBar)meter.FindWidget("FerrunXpMeter")!).pProgress;

        // Gives null when no animation is current, whereas a missing widget makes the test fail
        // with an exception.
        string? Anim(string name) => meter.FindWidget(name)!.pAnim2D!.pCurrentAnimInfo?._Name;
    }

    [Fact]
    public void Console_commands_change_the_pet()
    {
        UIWidget output = stage.CreateFromTemplate("PfConsole").Transform.Find("Output")!.Get<UIWidget>()!;
        var command = new SanctuaryConsole.Pet();
        SanctuaryStage.AddManager();
        // The manager exists, but its responses have not been handled yet, so the command finds no
        // pet.
        Assert.Equal("No pet found!!!", RunCommand("meter"));
        stage.WaitForResponses();
        Assert.Equal("Happy : 1, Energy : 1", RunCommand("meter"));
        Assert.Equal("- pet meter happy set to .0.5", RunCommand("happy 0.5"));
        // Text that is no number is reported as 0, yet the meter reads 0.01 on the next line.
        Assert.Equal("- pet meter energy set to .0", RunCommand("energy abc"));
        Assert.Equal("Happy : 0.5, Energy : 0.01", RunCommand("meter"));
        Assert.Equal("you need to incubate your larva first.", RunCommand("reset"));
        // Ages are indexes of growth stages: -1 and 9 lie outside the range and change nothing,
        // while 2 further down selects TEEN.
        Assert.Equal("- pet age not set.-1", RunCommand("age -1"));
        Assert.Equal("- pet age not set.9", RunCommand("age 9"));
        Assert.Equal("- 50 xp add to pet.", RunCommand("addxp 50"));
        // These two commands write nothing, the second because its value is missing.
        Assert.Equal("", RunCommand("feed"));
        Assert.Equal("", RunCommand("happy"));

        Assert.Equal("- pet age set to Young", RunCommand("age 2"));
        stage.WaitForResponses();
        // The count of 1 shows that changing the age leaves no second pet behind in the scene.
        Assert.Equal((RaisedPetStage.TEEN, 1), (SanctuaryManager.pCurPetInstance!.pData!.pStage, SanctuaryStage.Pets.Length));

        RunCommand("give");
        stage.WaitForResponses();
        Assert.Equal(("Fox", true, 1), (SanctuaryManager.pCurPetInstance!.pData!.Name, SanctuaryManager.pCurPetData!.pNoSave, SanctuaryStage.Pets.Length));

        // Empties the output first, so that a silent command gives "" and not the previous answer.
        // Only the last line is returned, and "happy 0.5" reaches the command as the two arguments
        // "happy" and "0.5".
        string RunCommand(string line)
        {
            output.pText = "";
            command.Execute([.. line.Split(' ')]);
            return output.pText.Split('\n')[^1];
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_players_own_pet_waits_while_a_creature_is_ridden(bool hasOwnPet)
    {
        // The record has to be removed before the manager is added and loads it. Without a record
        // the current pet stays null.
        stage.Record = hasOwnPet ? stage.Record : null;
        AvAvatar.pObject = new SceneObject("Figure");
        SanctuaryStage.AddManager();
        stage.WaitForResponses();
        SanctuaryPet? original = SanctuaryManager.pCurPetInstance;
        var creature = new SceneObject("Creature") { Transform = { Position = new Vector3(6f, 0f, 0f) } };
        BoxCollider body = creature.Add<BoxCollider>();
        MountableNPCPet mountable = creature.Add<MountableNPCPet>();
        // No pet type has the ID 99, so the mount must fail without switching off the collider or
        // replacing the current pet.
        mountable._MountablePetData = new() { _TypeID = 99, _Age = RaisedPetStage.TEEN };
        mountable.StartMount();
        stage.WaitForResponses();
        Assert.Equal((true, original), (body.Enabled, SanctuaryManager.pCurPetInstance));

        // With an existing pet type the creature can be mounted.
        mountable._MountablePetData._TypeID = SanctuaryStage.FOX;
        mountable.StartMount();
        // A second request while the first is still loading must not create another pet, which the
        // count below checks: 2 with an own pet, otherwise 1.
        mountable.StartMount();
        stage.WaitForResponses();
        SanctuaryPet mountedPet = SanctuaryManager.pCurPetInstance!;
        Assert.Equal((false, true, hasOwnPet ? 2 : 1), (body.Enabled, mountedPet.pData!.pNoSave, SanctuaryStage.Pets.Length));
        Assert.Same(mountedPet.pData, SanctuaryManager.pCurPetData);

        mountable.OnLoadLevelStarted("Hub");
        stage.Process.Advance(0.1f);
        // The variable still holds its reference, so the comparison of mountedPet with null is
        // true only because the component has been destroyed.
        Assert.Equal(
            (true, original, (original == null ? null : original.pData), true),
            (body.Enabled, SanctuaryManager.pCurPetInstance, SanctuaryManager.pCurPetData, mountedPet == null));
    }
}
