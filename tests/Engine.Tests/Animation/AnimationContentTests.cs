/*
 * Builds templates, scenes, clips and motion graphs from XML text in a `MemorySource`, steps a
 * `Runtime` by fixed times and compares the animated transforms with numbers worked out by hand.
 * An `AssetSet` joins the texts to the runtime's assets, so it must exist before a template or
 * scene is loaded by name. Names inside the texts link the assets: a player names its graph, and a
 * state names its clip. The last test needs no runtime, as it asks a graph built in code for its
 * list of faults.
 */
namespace Engine.Tests.Animation;

public sealed class AnimationContentTests
{
    /// <summary>
    /// Idle adds its curve to the scale that Body already has, because the track is relative. No
    /// object called Hat exists in the template; the optional track lets the test still demand an
    /// empty log. The change outside the states applies to the whole graph, whereas those inside a
    /// state leave only that state.
    /// </summary>
    private const string Graph =
        """
        <MotionGraph Parameters="tAttack trigger, bDie bool">
          <States>
            <Item Name="Idle" Wrap="Loop" Length="2">
              <Tracks>
                <CurveTrack Path="Body" Member="Scale.Y" Curve="0 0, 1 0.5, 2 0" IsRelative="true"/>
                <CurveTrack Path="Body/Hat" Member="Rotation" Curve="0 5" IsOptional="true"/>
              </Tracks>
              <Changes><Item To="Attack" When="tAttack" Blend="0.1"/></Changes>
            </Item>
            <Item Name="Attack" Clip="Hop"><Changes><Item To="Idle" Blend="0.1"/></Changes></Item>
            <Item Name="Fallen"/>
          </States>
          <Changes><Item To="Fallen" When="bDie"/></Changes>
        </MotionGraph>
        """;

    /// <summary>
    /// The jump peaks at 0.2 s, the same moment as the event, so one step of 0.2 s can check both
    /// the height of the curve and the call.
    /// </summary>
    private const string Hop =
        """
        <MotionClip>
          <Tracks><CurveTrack Member="Position.X" Curve="0 0, 0.2 80, 0.5 0" IsRelative="true"/></Tracks>
          <Events><Item Time="0.2" Method="FireAttack"/></Events>
        </MotionClip>
        """;

    [Fact]
    public void A_graph_written_as_content_animates_a_template()
    {
        using var game = new Runtime(new RuntimeOptions());
        List<LogEntry> log = [];
        EngineLog.EntryWritten += log.Add;
        // Registers this assembly's types so that the template can name the nested `Fighter`
        // component as an element.
        game.Assets.Types.Add(typeof(Fighter).Assembly);
        var assets = new AssetSet(
            new MemorySource(
                ("Fox.template.xml", "<Object position='5 0'><GraphPlayer Graph='FighterMotion'/><Fighter/><Object name='Body' scale='2 2 2'/></Object>"),
                ("FighterMotion.asset.xml", Graph),
                ("Hop.asset.xml", Hop)),
            game.Assets);
        SceneObject fox = EngineObject.Instantiate(assets.Load<SceneObject>("Fox")!);
        Transform body = fox.Transform.Find("Body")!;
        // Two steps bring Idle to 0.5 s, where the smooth curve is halfway between 0 and 0.5.
        // Added to the scale of 2 this gives 2.25.
        game.Step(0.25f);
        game.Step(0.25f);
        Assert.Equal(2.25f, body.LocalScale.Y, 4);
        fox.Get<GraphPlayer>()!.SetTrigger("tAttack");
        // Attack reaches 0.2 s: X is 5 + 80 = 85 and the event has fired once. The 0.1 s blend is
        // over, and since Attack has no track for Body, its scale is back at 2.
        game.Step(0.2f);
        Assert.Equal(85f, fox.Transform.LocalPosition.X, 4);
        Assert.Equal((1, 2f), (fox.Get<Fighter>()!.Hits, body.LocalScale.Y));
        // This step brings Attack to its end at 0.5 s, and the next one covers the 0.1 s blend to
        // Idle, after which X is at its own 5 again.
        game.Step(0.3f);
        game.Step(0.1f);
        Assert.Equal((5f, "Idle"), (fox.Transform.LocalPosition.X, fox.Get<GraphPlayer>()!.CurrentState));
        Assert.Empty(log);
    }

    [Fact]
    public void Animations_in_a_scene_start_with_its_first_frame()
    {
        using var game = new Runtime(new RuntimeOptions());
        _ = new AssetSet(
            new MemorySource(
                ("Wood.scene.xml", """
                    <Scene>
                      <Object name="Fox"><GraphPlayer Graph="Breath"/><Object name="Body"/></Object>
                      <Object name="Leaf"><ClipPlayer Clips="Drift"/></Object>
                    </Scene>
                    """),
                ("Breath.asset.xml", """
                    <MotionGraph><States><Item Name="Idle" Wrap="Loop" Length="1">
                      <Tracks><CurveTrack Path="Body" Member="Scale.Y" Curve="linear 0 1, 1 2"/></Tracks>
                    </Item></States></MotionGraph>
                    """),
                ("Drift.asset.xml", """
                    <MotionClip Wrap="Loop" Length="1"><Tracks><CurveTrack Member="Position.X" Curve="linear 0 0, 1 10"/></Tracks></MotionClip>
                    """)),
            game.Assets);
        game.Scenes.Load("Wood");
        // Six steps make 1.5 s, which is 0.5 s into the second loop: scale 1.5 and X 5. If the
        // players missed the first frame, they would stand at 0.25 s and give 1.25 and 2.5.
        for (int frame = 0; frame < 6; frame++)
        {
            game.Step(0.25f);
        }
        Assert.Equal((1.5f, 5f), (Finder.ByName("Fox/Body")!.Transform.LocalScale.Y, Finder.ByName("Leaf")!.Transform.LocalPosition.X));
    }

    /// <summary>One state animates the whole scale, the next only its X part: neither may undo the other in any frame.</summary>
    [Fact]
    public void Resetting_the_old_state_does_not_affect_the_new_one()
    {
        using var game = new Runtime(new RuntimeOptions());
        _ = new AssetSet(
            new MemorySource(
                ("Room.scene.xml", "<Scene><Object name='Chest'><GraphPlayer Graph='Fall'/></Object></Scene>"),
                ("Fall.asset.xml",
                """
                <MotionGraph><States>
                  <Item Name='Away' Length='0.5'><Tracks><CurveTrack Member='Scale' Curve='0 0'/></Tracks><Changes><Item To='Coming'/></Changes></Item>
                  <Item Name='Coming' Length='0.5'><Tracks><CurveTrack Member='Scale.X' Curve='0 2'/></Tracks><Changes><Item To='There'/></Changes></Item>
                  <Item Name='There' Wrap='Loop' Length='1'><Tracks><CurveTrack Member='Scale' Curve='linear 0 3, 1 3'/></Tracks></Item>
                </States></MotionGraph>
                """)),
            game.Assets);
        // Changes without a condition wait for the end of their state. Away therefore ends in the
        // second frame and Coming in the fourth, which gives the widths 0, 2, 2, 3 and then a
        // steady 3. A late reset of the old state would show up as the rest width in one of the
        // frames.
        game.Scenes.Load("Room");
        List<float> widths = [];
        for (int frame = 0; frame < 8; frame++)
        {
            game.Step(0.25f);
            widths.Add(Finder.ByName("Chest")!.Transform.LocalScale.X);
        }
        Assert.Equal([0f, 2f, 2f, 3f, 3f, 3f, 3f, 3f], widths);
    }

    [Fact]
    public void A_graph_reports_its_faults()
    {
        // Both names are misspelt on purpose. The expected list also fixes the order for one
        // change: first its target, then its conditions.
        var graph = new MotionGraph
        {
            States = [new MotionState { Name = "Idle", Changes = [new MotionChange { To = "Idel", When = [MotionCondition.Parse("bDye", null)] }] }],
        };
        Assert.Equal(["there is no state \"Idel\"", "there is no parameter \"bDye\""], graph.Faults);
    }

    private sealed class Fighter : Component
    {
        public int Hits { get; private set; }

        /// <summary>
        /// Called by name through the event in the clip, so renaming it breaks the link without a
        /// compiler error.
        /// </summary>
        private void FireAttack() => Hits++;
    }
}
