/*
 * Builds a complete small world for the sanctuary tests: built-in content in a temporary folder, a
 * running process, canned answers from the services, and bundles that count as downloaded. The
 * constructor writes the content files first, then begins the process on that folder, and then
 * registers answers and bundles. A test changes Record or the answers if it needs to, calls
 * AddManager to start loading, and calls WaitForResponses before it looks at the result. Dispose
 * takes everything down again and deletes the folder last.
 */
using System.IO;
using System.Text;
using Veltrix.Achievement;
using Veltrix.Pet;

namespace Framework.Tests.Pets;

/// <summary>A logged-in player with a fox cub, and everything that the sanctuary loads for it.</summary>
internal sealed class SanctuaryStage : IDisposable
{
    /// <summary>
    /// The pet type of Record. The XML of the sanctuary data below repeats it as a literal 11, so
    /// both have to change together.
    /// </summary>
    public const int FOX = 11;

    /// <summary>
    /// Record and the answer with the pet's points share this id, which is how the 4 points find
    /// their way to this pet.
    /// </summary>
    private static readonly Guid Ember = new("11111111-2222-3333-4444-555555555555");

    /// <summary>
    /// Each stage gets a folder of its own, so stages that exist at the same time don't overwrite
    /// each other's files.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-sanctuary-");

    public SanctuaryStage()
    {
        // The three layers that the ground check ignores all have a number in Layers: 6 for
        // Avatar, 9 for IgnoreGroundRay and 8 for Ignore Raycast. A name added to the second list
        // needs a number in the first.
        Write("GameConfig.asset.xml", """
            <GameConfig>
              <_KeyData><Item _Key="LoginScene" _Web="Login"/></_KeyData>
              <_KeyValues>
                <Item _Key="Layers" _Values="Water:4, Avatar:6, Ignore Raycast:8, IgnoreGroundRay:9"/>
                <Item _Key="GroundCheckIgnoreLayers" _Values="Avatar, IgnoreGroundRay, Ignore Raycast"/>
              </_KeyValues>
            </GameConfig>
            """);
        // Both dialog templates use this text. A value such as "#Yes" refers to the object of that
        // name further down, so renaming an object means changing its reference, too.
        const string DIALOG = """
            <Object rect="fill">
              <Canvas/>
              <UIGenericDB _BtnYes="#Yes" _BtnNo="#No" _BtnOK="#OK" _TxtDialog="#Text"/>
              <Object name="Text" rect="fill"><UIWidget _Text="#Lines"/><Object name="Lines" rect="fill"><TextElement text=""/></Object></Object>
              <Object name="Yes" rect="10x10"><UIButton/></Object>
              <Object name="No" rect="10x10"><UIButton/></Object>
              <Object name="OK" rect="10x10"><UIButton/></Object>
            </Object>
            """;
        Write("PfMrwUIGenericDB.template.xml", DIALOG);
        Write("PfMrwUIGenericDBSm.template.xml", DIALOG);
        // The tests look up widgets of this meter by object name, such as FerrunMood, and read the
        // name of the animation that is playing. Each _Name among the animations is therefore part
        // of what is tested: a mood without an entry here could not be shown.
        Write("PfUiPetMeterDO.template.xml", """
            <Object rect="fill">
              <Canvas/>
              <UiPetMeter/>
              <Object name="TxtPetName" rect="9x9"><UIWidget _Text="#A"/><Object name="A" rect="fill"><TextElement text=""/></Object></Object>
              <Object name="TxtFerrunLevel" rect="9x9"><UIWidget _Text="#B"/><Object name="B" rect="fill"><TextElement text=""/></Object></Object>
              <Object name="TxtMeterBarEnergy" rect="9x9"><UIWidget _Text="#C"/><Object name="C" rect="fill"><TextElement text=""/></Object></Object>
              <Object name="FerrunXpMeter" rect="9x9"><UIProgressBar _FillImage="#D"/><Object name="D" rect="fill"><ImageElement/></Object></Object>
              <Object name="MeterBarEnergyBkg" rect="9x9">
                <UIWidget/><UIAnim2D><_Anims><Item _Name="Normal" _Length="1"/><Item _Name="FlashRed" _Length="1"/></_Anims></UIAnim2D>
              </Object>
              <Object name="FerrunMood" rect="9x9">
                <UIWidget/>
                <UIAnim2D>
                  <_Anims><Item _Name="FiredUp" _Length="1"/><Item _Name="Happy" _Length="1"/><Item _Name="Angry" _Length="1"/></_Anims>
                </UIAnim2D>
              </Object>
            </Object>
            """);
        // The console's window starts disabled and invisible, so it doesn't cover the other
        // elements.
        Write("PfConsole.template.xml", """
            <Object rect="fill">
              <VlxConsole _UIConsole="#Window"/>
              <Canvas/>
              <Object name="Window" rect="fill"><UIConsole Enabled="false" _Visible="false" _ConsoleText="#Output"/></Object>
              <Object name="Output" rect="fill"><UIWidget _Text="#Lines"/><Object name="Lines" rect="fill"><TextElement text=""/></Object></Object>
            </Object>
            """);
        // The folder must hold its files by now, since it is the source of the built-in content.
        // The fixed seed makes random choices repeat from run to run.
        Process = GameProcess.Begin(
            new RuntimeOptions { BuiltInContentFolder = folder.FullName, Seed = 3 }, typeof(PetBase).Assembly, typeof(PetStage).Assembly);
        Services = new FakeServices();
        // The box is 1 high and its centre is at -0.5, so its top is at height 0, where the tests
        // place the figure and the markers.
        PetStage.AddGround("Meadow", new Vector3(0f, -0.5f, 0f), new Vector3(200f, 1f, 200f));
        UserInfo.Init(new UserInfo { UserID = "ada" });
        // The two ranks start at 0 and 10 points, so the pet's 4 points lie within the first one
        // and a gain of 2 doesn't lead to the next.
        Services.Responses["GetAllRanks"] = static _ => Utilities.SerializeToXml(new ArrayOfUserRank
        {
            UserRank = [new() { GlobalRankID = 61, PointTypeID = 8, Value = 0 }, new() { GlobalRankID = 62, PointTypeID = 8, Value = 10 }],
        });
        Services.Responses["GetRankAttributeData"] = static _ => Utilities.SerializeToXml(new ArrayOfRankAttributeData { RankAttributeData = [] });
        Services.Responses["GetPetAchievementsByUserID"] = static _ => Utilities.SerializeToXml(new ArrayOfUserAchievementInfo
        {
            UserAchievementInfo = [new() { UserID = Ember, PointTypeID = 8, AchievementPointTotal = 4, RankID = 1 }],
        });
        // The player's own ranks are set directly and are empty, so no answer has to be registered
        // for them.
        UserRankData.Init(new ArrayOfUserAchievementInfo { UserAchievementInfo = [] });
        // The lambda reads Record when the call is answered, not here, so a test can still replace
        // or change the pet after the constructor. Without a pet the answer is an empty array, not
        // an error.
        Services.Responses["GetSelectedRaisedPet"] = _ => Utilities.SerializeToXml(Record is null ? Array.Empty<RaisedPetData>() : [Record]);
        // Saving gets this same answer whatever was sent, and Record stays as it is. A later load
        // therefore returns the pet as the test set it, not as the game saved it.
        Services.Responses["SetRaisedPet"] = static _ => "<SetRaisedPetResponse><RaisedPetSetResult>1</RaisedPetSetResult></SetRaisedPetResponse>";
        // The three ages share one model, so a single bundle serves them all. The only settings
        // are named Default and have the two meters HAPPINESS and ENERGY, and the two texts at the
        // end are for the questions about sleeping and waking.
        AddBundle("RS_DATA/pfsanctuarydata", "PfSanctuaryData", """
            <Object>
              <SanctuaryData>
                <_PetTypes>
                  <Item _Name="Fox" _TypeID="11">
                    <_GrowthStates>
                      <Item GrowthStateID="3" Name="EGGINHAND" PetTypeID="11"/>
                      <Item GrowthStateID="5" Name="BABY" PetTypeID="11"/>
                      <Item GrowthStateID="7" Name="TEEN" PetTypeID="11"/>
                    </_GrowthStates>
                    <_AgeData>
                      <Item _Name="Cub"><_PetResList><Item _Prefab="RS_DATA/Fox.orbpak/PfFox"/></_PetResList></Item>
                      <Item _Name="Child"><_PetResList><Item _Prefab="RS_DATA/Fox.orbpak/PfFox"/></_PetResList></Item>
                      <Item _Name="Young"><_PetResList><Item _Prefab="RS_DATA/Fox.orbpak/PfFox"/></_PetResList><_GrowthText _Text="It has grown!"/></Item>
                    </_AgeData>
                    <_SleepText><Item _Text="Shall it sleep?"/></_SleepText>
                    <_WakeupText _Text="Wake it?"/>
                  </Item>
                </_PetTypes>
                <_Settings><Item _Name="Default"><_Meters><Item _Type="HAPPINESS"/><Item _Type="ENERGY"/></_Meters></Item></_Settings>
              </SanctuaryData>
            </Object>
            """);
        // A model path such as RS_DATA/Fox.orbpak/PfFox consists of the bundle and the template in
        // it. The bundle is registered in lower case and without its extension, the template under
        // its exact name.
        AddBundle("RS_DATA/fox", "PfFox", """
            <Object>
              <ClipPlayer/>
              <SanctuaryPet/>
              <Object name="Main_Root"><Object name="Head_J"/></Object>
            </Object>
            """);
        // These two bundles hold just an empty object, so that they count as loaded although they
        // offer no clips.
        AddBundle("RS_SHARED/holletfoxanimplayer", "Nothing", "<Object/>");
        AddBundle("RS_SHARED/holletfoxanimfull", "Nothing", "<Object/>");
    }

    public GameProcess Process { get; }

    public FakeServices Services { get; }

    /// <summary>The selected pet, as the services have it.</summary>
    public RaisedPetData? Record { get; set; } = new()
    {
        RaisedPetID = 7,
        EntityID = Ember,
        PetTypeID = FOX,
        Name = "Ember",
        Gender = Gender.Male,
        Geometry = "RS_DATA/Fox.orbpak/PfFox",
        GrowthState = new RaisedPetGrowthState { GrowthStateID = 5, Name = "BABY", PetTypeID = FOX },
        IsSelected = true,
    };

    /// <summary>The pets in the scene.</summary>
    public static SanctuaryPet[] Pets => Finder.AllOfType<SanctuaryPet>();

    /// <summary>
    /// Adds the manager to an inactive object and activates it only when all fields are set, so
    /// that the manager starts with its final settings. The configure action runs after the
    /// defaults, pooling and BABY as the nursery age, and can therefore override them. Calling this
    /// a second time in one test stands for entering another scene.
    /// </summary>
    public static SanctuaryManager AddManager(Action<SanctuaryManager>? configure = null)
    {
        var owner = new SceneObject("PfSanctuaryManager") { IsActive = false };
        SanctuaryManager manager = owner.Add<SanctuaryManager>();
        manager._PoolingEnabled = true;
        manager._NurseryAges = [RaisedPetStage.BABY];
        configure?.Invoke(manager);
        owner.IsActive = true;
        return manager;
    }

    /// <summary>
    /// Makes a copy of a template that the constructor wrote, named without the ending
    /// .template.xml. The copy gets the name of the template, and the caller owns it.
    /// </summary>
    public SceneObject CreateFromTemplate(string template)
    {
        SceneObject instance = EngineObject.Instantiate(Process.Game.Assets.LoadBuiltIn<SceneObject>(template)!);
        instance.Name = template;
        return instance;
    }

    /// <summary>Steps frames until all pending calls are answered.</summary>
    public void WaitForResponses()
    {
        // Handling an answer can lead to further calls, for example when the pet is known and its
        // data has to follow, so one round of waiting may not be enough.
        for (int i = 0; i < 3; i++)
        {
            FakeServices.WaitForResponses(Process);
        }
    }

    /// <summary>
    /// The folder goes last, because the process uses it for its content until it is disposed.
    /// </summary>
    public void Dispose()
    {
        Services.Dispose();
        Process.Dispose();
        folder.Delete(recursive: true);
    }

    /// <summary>Adds a bundle with one template as if it had been downloaded already.</summary>
    private static void AddBundle(string url, string template, string content) =>
        LoadedBundles.Add(url, (template + ".template.xml", Encoding.UTF8.GetBytes(content)));

    /// <summary>
    /// Writes a content file under its full name, including the ending. An existing file of that
    /// name is replaced.
    /// </summary>
    private void Write(string name, string content) => File.WriteAllText(Path.Combine(folder.FullName, name), content);
}
