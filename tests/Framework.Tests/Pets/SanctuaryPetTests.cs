/*
 * Checks the values that make up a raised pet: its meters, mood, skills, age and colours. Most
 * tests build a FoxStage, adjust the record or type where needed, call InitFox, and then change
 * one thing and compare. Changes made before InitFox shape how the pet is created, while later
 * ones act on the living pet. Meters start at 100 and several expectations are differences from
 * that value. Some settings used here are static, so they reach beyond a single stage.
 */
using Veltrix.Pet;

namespace Framework.Tests.Pets;

/// <summary>Tests how a raised pet is created, feels, learns and grows.</summary>
public sealed class SanctuaryPetTests
{
    [Fact]
    public void A_pet_reports_once_that_it_is_ready_and_then_each_counted_action()
    {
        using var stage = new FoxStage();
        // The listener is inactive while the pet gets ready, and the message must reach it without
        // activating it.
        stage.Listener.Owner.IsActive = false;
        stage.InitFox();
        stage.Wait(0.5f);
        // Half a second of frames has passed, and Single fails if the pet reported more than once.
        Assert.Equal((false, "ready Fox"), (stage.Listener.Owner.IsActive, stage.Listener.Events.Single()));
        Assert.Equal(
            (100f, 100f, true),
            (
                stage.Fox.GetMeterValue(SanctuaryPetMeterType.ENERGY),
                stage.Record.FindStateData("HEALTH")!.Value,
                stage.Fox.IsMeterFull(SanctuaryPetMeterType.HAPPINESS)));
        stage.Listener.Owner.IsActive = true;
        stage.Fox.UpdateActionMeters(PetActions.TOW, 1f, true, false);
        Assert.Equal(["ready Fox", "counts TOW"], stage.Listener.Events);
    }

    [Fact]
    public void Meters_fall_over_time_unless_paused_or_held_by_food()
    {
        using var stage = new FoxStage();
        stage.InitFox();
        stage.Wait(3f);
        // Energy falls from 100 by about 6 in three seconds, roughly 2 per second.
        Assert.InRange(Energy(), 93f, 95f);
        stage.Fox.pMeterPaused = true;
        float pausedEnergy = Energy();
        stage.Wait(3f);
        // Without forceUpdate a paused meter ignores even a direct change, so the 5 has no effect.
        stage.Fox.SetMeter(SanctuaryPetMeterType.ENERGY, 5f, forceUpdate: false);
        Assert.Equal(pausedEnergy, Energy());
        stage.Fox.pMeterPaused = false;
        // Food holds the meter until the stored time, here a day ahead. The meter is no longer
        // paused, so only this entry keeps it still.
        stage.Record.pFoodEffect[(int)SanctuaryPetMeterType.ENERGY] = ServerTime.pCurrentTime.AddDays(1);
        stage.Wait(3f);
        Assert.Equal(pausedEnergy, Energy());
        // With an expired time the meter falls again, and the entry is removed from the record.
        stage.Record.pFoodEffect[(int)SanctuaryPetMeterType.ENERGY] = ServerTime.pCurrentTime.AddDays(-1);
        stage.Wait(2f);
        Assert.True(Energy() < pausedEnergy && stage.Record.pFoodEffect.Count == 0);
        stage.Fox.SetMeter(SanctuaryPetMeterType.ENERGY, -7f, forceUpdate: true);
        // Values are kept between 0.01 and the maximum of 100, so -7 becomes 0.01 and 700 becomes
        // 100.
        Assert.Equal(0.01f, Energy());
        stage.Fox.SetMeter(SanctuaryPetMeterType.ENERGY, 700f, forceUpdate: true);
        Assert.Equal(100f, Energy());

        // Only the current pet's meters change over time.
        SanctuaryManager.pCurPetInstance = null;
        stage.Wait(3f);
        Assert.Equal(100f, Energy());

        float Energy() => stage.Fox.GetMeterValue(SanctuaryPetMeterType.ENERGY);
    }

    [Theory]
    [InlineData(81f, 11f, Character_Mood.firedup, 1f)]
    [InlineData(20f, 10f, Character_Mood.happy | Character_Mood.tired, 1f)]
    [InlineData(19f, 50f, Character_Mood.angry, 0.5f)]
    public void Meters_set_the_mood_and_the_riding_speed(float happiness, float energy, Character_Mood mood, float speed)
    {
        // The rows sit at the limits: happiness 20 is still happy and 19 is angry, while energy 10
        // is tired and 11 is not. Only the angry row halves the riding speed; being tired leaves
        // it at 1.
        using var stage = new FoxStage();
        stage.InitFox();
        stage.Fox.SetMeter(SanctuaryPetMeterType.ENERGY, energy, false);
        stage.Fox.SetMeter(SanctuaryPetMeterType.HAPPINESS, happiness, false);
        Assert.Equal((mood, speed), (stage.Fox.mMood, stage.Fox.GetMountedSpeedModifer()));
    }

    [Fact]
    public void Damage_to_the_player_also_hurts_the_pet()
    {
        using var stage = new FoxStage();
        AvatarController player = FoxStage.AddPlayer();
        stage.InitFox();
        stage.Fox.RegisterAvatarDamage();
        // Registering twice must not count damage twice: a hit of 30 leaves 70, not 40.
        stage.Fox.RegisterAvatarDamage();
        player.TakeHit(30f, null);
        Assert.Equal((70f, false), (stage.Fox.GetMeterValue(SanctuaryPetMeterType.HEALTH), stage.Fox.pIsExhausted));
        // Immunity is switched off so that the second hit counts. Its 80 exceeds the remaining 70
        // and exhausts the pet.
        player.SetImmune(false, 0f);
        player.TakeHit(80f, null);
        Assert.True(stage.Fox.pIsExhausted);
    }

    [Theory]
    [InlineData(true, 0, 3f)]
    [InlineData(false, 0, 2f)]
    [InlineData(false, 1, 3f)]
    public void A_skill_rises_once_a_day_if_the_date_is_checked(bool isDateIgnored, int daysAgo, float level)
    {
        using var stage = new FoxStage();
        stage.InitFox();
        stage.Record.UpdateSkillData("PLAY", 2f, save: false);
        // The date decides the outcome when it is checked: a skill updated today stays at 2, one
        // updated yesterday rises to 3.
        stage.Record.GetSkillData("PLAY")!.UpdateDate = ServerTime.pCurrentTime.AddDays(-daysAgo);
        SanctuaryPet.pSkillNoDateCheck = isDateIgnored;
        try
        {
            stage.Fox.UpdateActionMeters(PetActions.TOW, 0.5f, doUpdateSkill: true, doSave: false);
        }
        finally
        {
            // The flag is static and would affect other tests, so it is set back even if the
            // action throws.
            SanctuaryPet.pSkillNoDateCheck = true;
        }
        // Energy drops from 100 to 95 in all three rows, so the action costs energy even when the
        // skill does not rise.
        Assert.Equal((level, 95f), (stage.Fox.GetSkillLevel(PetSkills.PLAY), stage.Fox.GetMeterValue(SanctuaryPetMeterType.ENERGY)));
    }

    [Theory]
    [InlineData("Energy=20", 70f)]
    [InlineData("Energy=20 FoxEnergy=30", 80f)]
    [InlineData("Hunger=20", 55f)]
    [InlineData("", 55f)]
    public void Food_changes_energy_by_its_item_or_by_the_default(string attributes, float energy)
    {
        using var stage = new FoxStage();
        stage.InitFox();
        stage.Fox.SetMeter(SanctuaryPetMeterType.ENERGY, 50f, false);
        // Starting from 50, the general value 20 gives 70. A value for foxes replaces it, giving
        // 80 and not 100. Food without an energy value adds the default of 5. An empty text splits
        // into no attributes.
        stage.Fox.DoEat(new ItemData
        {
            Attribute = [.. attributes.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select(static text => new ItemAttribute { Key = text.Split('=')[0], Value = text.Split('=')[1] })],
        });
        Assert.Equal(energy, stage.Fox.GetMeterValue(SanctuaryPetMeterType.ENERGY));
    }

    [Fact]
    public void A_pet_grows_only_to_ages_of_its_type()
    {
        using var stage = new FoxStage(RaisedPetStage.BABY);
        stage.InitFox();
        // Turns on the pet's log messages, which are compared below.
        VlxDebug._Mask = SanctuaryPet.LOG_MASK;
        stage.Type._AgeData[0]._SkillsRequired = [new() { _Skill = PetSkills.PLAY, _Level = 2f }];
        stage.Type._AgeData[0]._MinTotalSkillLevelToNextAge = 2f;
        stage.Record.UpdateSkillData("PLAY", 1f, save: false);
        // A level of 1 is below the required 2, but it is still added to the total.
        Assert.Equal((false, 1f), (stage.Fox.CheckForSkillCompleted(), stage.Fox.pSkillLevel));
        stage.Record.UpdateSkillData("PLAY", 2f, save: false);
        Assert.True(stage.Fox.CheckForSkillCompleted());
        Assert.Equal(
            ["Check pet skills, needed = 2", "---- Checking PLAY = 2", "Check pet skills Met total = 2"],
            stage.Meadow.Process.Log.Select(static entry => entry.Text).TakeLast(3));

        // Ages outside the list are refused, and the pet keeps age 0.
        Assert.Equal((false, false, 0), (stage.Fox.SetAge(9, true, false, null), stage.Fox.SetAge(-1, true, false, null), stage.Fox.pAge));
        Assert.True(stage.Fox.GrowToNextAge());
        // Growing goes from age 0 straight to 2, skipping the age between them.
        Assert.Equal((2, RaisedPetStage.TEEN, 8f), (stage.Fox.pAge, stage.Record.pStage, stage.Fox.pRunSpeed));
        Assert.True(stage.Fox.GrowToNextAge());
        // An adult has no further age, so the call returns false and the stage stays the same.
        Assert.Equal((false, RaisedPetStage.ADULT), (stage.Fox.GrowToNextAge(), stage.Record.pStage));
    }

    [Fact]
    public void A_pet_of_an_unknown_type_still_appears()
    {
        using var stage = new FoxStage();
        stage.Record.PetTypeID = 99;
        stage.InitFox();
        stage.Wait(0.5f);
        // The type stays null, yet the pet still reports that it is ready.
        Assert.Equal((null, 1), (stage.Fox.pTypeInfo, stage.Listener.Events.Count));
    }

    [Fact]
    public void A_pets_colours_come_from_its_record_or_else_from_its_model()
    {
        using var stage = new FoxStage();
        SkinRenderer coat = new SceneObject("Coat", stage.Fox.transform).Add<SkinRenderer>();
        var shared = new Material();
        shared.GetOrAddValue("_PrimaryColor").Color = Color.Green;
        coat.Materials = [shared];
        // The record holds a single red colour, while a pet needs three.
        stage.Record.Colors = [new() { Red = 1f }];
        stage.InitFox();
        // The incomplete list is replaced by three colours, the first being the model's green
        // instead of red.
        Assert.Equal((3, Color.Green), (stage.Record.Colors!.Length, stage.Record.GetColor(0)));
        stage.Fox.SetColors(Color.Blue, Color.White, Color.White, bSaveData: false);
        // The pet colours its own copy of the material; the shared one stays green, so other users
        // of it are not recoloured.
        Assert.Equal((Color.Blue, Color.Green), (coat.Materials[0].GetOrAddValue("_PrimaryColor").Color, shared.GetOrAddValue("_PrimaryColor").Color));

        // A skin replaces the pet's material, and restores it when it is taken off.
        PetSkin skin = new SceneObject("Frost").Add<PetSkin>();
        (skin._Materials, skin._RenderersToChange) = ([new Material { Shader = "Ice" }], ["Coat"]);
        stage.Fox.SetAccessory(RaisedPetAccType.Materials, skin.Owner, null);
        Assert.Equal("Ice", coat.Materials[0].Shader);
        stage.Fox.SetAccessory(RaisedPetAccType.Materials, null, null);
        // The blue was set before the skin was put on, so the pet's own material comes back, not
        // the model's green one.
        Assert.Equal(("Diffuse", Color.Blue), (coat.Materials[0].Shader, coat.Materials[0].GetOrAddValue("_PrimaryColor").Color));
    }
}
