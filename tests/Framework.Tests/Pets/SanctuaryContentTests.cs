/*
 * Loads a pet type from a template written to a temporary folder and checks that its values arrive
 * in the static lookups of SanctuaryData and RaisedPetData. The order matters: the file is
 * written, the process starts on the folder, and the template is loaded and instantiated before
 * anything is looked up.
 */
using System.IO;
using Veltrix.Pet;

namespace Framework.Tests.Pets;

public sealed class SanctuaryContentTests
{
    [Fact]
    public void Pet_types_are_loaded_from_content()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-pets-");
        // The part of the file name before ".template.xml" is the name that LoadBuiltIn is given
        // below.
        File.WriteAllText(Path.Combine(folder.FullName, "PfSanctuaryData.template.xml"), """
            <Object>
              <SanctuaryData>
                <_PetTypes>
                  <Item _Name="Fox" _TypeID="11" _FerrunClass="KEEN" _TicketItemIDList="70, 71">
                    <_NameText _Text="A fox"/>
                    <_GrowthStates><Item GrowthStateID="5" Name="BABY" PetTypeID="11" Order="1"/></_GrowthStates>
                    <_AgeData><Item _RunSpeed="3"><_PetResList><Item _Gender="Female" _Prefab="RS_DATA/fox/PfFox"/></_PetResList></Item></_AgeData>
                    <_Stats _Attack="5"/>
                  </Item>
                </_PetTypes>
                <_Settings>
                  <Item _Name="Default">
                    <_Meters><Item _Type="HEALTH" _DecreaseRate="-0.5"/></_Meters>
                    <_SpeedModifers><Item _Mood="tired" _Mounted="0.5"/></_SpeedModifers>
                    <_HealthModifier><_MeterMultiplierAtAge><Item _PetStage="ADULT" _Value="1"/></_MeterMultiplierAtAge></_HealthModifier>
                  </Item>
                </_Settings>
              </SanctuaryData>
            </Object>
            """);
        try
        {
            using GameProcess process = GameProcess.Begin(new RuntimeOptions { BuiltInContentFolder = folder.FullName }, typeof(UserInfo).Assembly);
            // The lookups below are static and take no instance; they find the type once this
            // object has been created.
            EngineObject.Instantiate(process.Game.Assets.LoadBuiltIn<SceneObject>("PfSanctuaryData")!);
            SanctuaryPetTypeInfo fox = SanctuaryData.FindSanctuaryPetTypeInfo("Fox")!;
            // The model comes from the first age entry, index 0, and its entry for females.
            Assert.Equal((11, "A fox", 5f, "RS_DATA/fox/PfFox"), (fox._TypeID, fox._NameText._Text, fox._Stats._Attack, fox.FindModel(0, Gender.Female)));
            // Growth states are stored under the type's number, here 11.
            Assert.Equal("BABY", RaisedPetData.pGrowStates[11].Single().Name);
            // The template gives a multiplier of 1 for adults and no maximum, so the 100 is a
            // default.
            Assert.Equal(100f, SanctuaryData.GetMaxMeter(SanctuaryPetMeterType.HEALTH, new RaisedPetData { PetTypeID = 11, pStage = RaisedPetStage.ADULT }));

            // Pets of this age have the model of their type unless they are given another.
            var pet = RaisedPetData.CreateCustomizedPetData(11, RaisedPetStage.BABY, null, Gender.Female, null, noColorMap: false);
            // No colours were passed in, yet the new record has three.
            Assert.Equal(("RS_DATA/fox/PfFox", 3), (pet.Geometry, pet.Colors!.Length));
            // Static data outlives the process, so it is cleared; the type can no longer be found.
            SanctuaryData.Reset();
            Assert.Null(SanctuaryData.FindSanctuaryPetTypeInfo(11));
        }
        finally
        {
            // The process is declared inside the try block, so it has already been disposed when
            // the folder is deleted.
            folder.Delete(recursive: true);
        }
    }
}
