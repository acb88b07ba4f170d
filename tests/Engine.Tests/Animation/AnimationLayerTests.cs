/*
 * Plays short clips that set only the height or tilt of one object, so that a single number shows
 * how weights, layers, additive clips, fades and queues combine. `Clip` and `Still` make the
 * clips, and `NewPlayer` attaches them to the pet without starting any. Each test then starts or
 * blends clips, steps the runtime and compares the pose. The last test checks the same kind of
 * mixing through a `GraphPlayer`, whose weights come from a parameter and a layer.
 */
namespace Engine.Tests.Animation;

/// <summary>Compares several clips that move the same object with results calculated by hand.</summary>
public sealed class AnimationLayerTests : IDisposable
{
    /// <summary>
    /// Field initialisers run in the order they are written, so the runtime exists before the pet
    /// is created.
    /// </summary>
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly SceneObject pet = new("Pet");

    public void Dispose() => game.Dispose();

    private float Height => pet.Transform.LocalPosition.Y;

    [Fact]
    public void Weights_are_shared_from_the_highest_layer_down_and_additive_clips_come_on_top()
    {
        // The rest height is far from the clip heights, so any weight that falls to the rest
        // position is visible in the sum.
        pet.Transform.LocalPosition = new Vector3(0f, 100f, 0f);
        ClipPlayer player = NewPlayer(Still("Walk", 10f), Still("Run", 20f), Still("Fly", 40f), Clip("Nod", "linear 0 5, 1 9"));
        player["Fly"]!.Layer = 1;
        player["Nod"]!.IsAdditive = true;
        player["Nod"]!.Layer = 2;
        foreach ((string name, float weight) in new[] { ("Walk", 0.5f), ("Run", 0.25f) })
        {
            // A fade time of 0 makes the weight count at once, so the next step already shows the
            // final mix.
            player.Blend(name, weight, 0f);
        }
        game.Step(0.1f);
        // The remaining weight goes to the rest position: 0.5 * 10 + 0.25 * 20 + 0.25 * 100.
        Assert.Equal(35f, Height, 3);

        player.Blend("Fly", 0.6f, 0f);
        game.Step(0.1f);
        // 0.6 * 40; the other 0.4 are shared 2 : 1 by the clips of the lower layer.
        Assert.Equal(24f + (0.4f * ((2f * 10f) + 20f) / 3f), Height, 3);

        player.Blend("Nod", 0.5f, 0f);
        // Nod reaches 0.5 s, where its curve gives 7. An additive clip counts only its distance
        // from its first value, 7 - 5 = 2, and half of that is added. Walk and Run have played 0.7
        // s by then; they run once for 1 s, so longer steps here would end them.
        game.Step(0.25f);
        game.Step(0.25f);
        Assert.Equal(24f + (0.4f * ((2f * 10f) + 20f) / 3f) + (0.5f * 2f), Height, 3);
    }

    [Fact]
    public void A_tilted_object_turns_the_short_way_into_a_clip()
    {
        pet.Transform.LocalEulerAngles = new Vector3(0f, 0f, -20f);
        ClipPlayer player = NewPlayer(new MotionClip
        {
            Name = "Lean",
            Tracks = [new CurveTrack { Member = "Rotation", Curve = AnimationCurve.Parse("0 20, 1 20", null) }],
        });
        // From -20 to 20 degrees the short way is 40, and a quarter of it leads to -10, read back
        // as 350. Mixing 340 with 20 as plain numbers would give 260.
        player.Blend("Lean", 0.25f, 0f);
        game.Step(0.1f);
        Assert.Equal(360f - 10f, pet.Transform.LocalEulerAngles.Z, 3);
    }

    [Fact]
    public void An_enabled_clip_without_weight_still_advances()
    {
        ClipPlayer player = NewPlayer(Clip("Flap", "linear 0 0, 1 10"), Still("Glide", 3f));
        PlayedClip flap = player["Flap"]!;
        flap.Wrap = ClipWrap.Loop;
        flap.Enabled = true;
        player.Play("Glide");
        player.Blend("Flap", 0f, 0f);
        // Flap moves on to 0.5 s although its weight is 0. `IsPlaying` stays false without weight,
        // and Glide alone sets the height.
        game.Step(0.3f);
        game.Step(0.2f);
        Assert.Equal((0.5f, false, 3f), (flap.Time, flap.IsPlaying, Height));

        // With the weights swapped, Flap shows the time it has kept counting: 0.6 s gives a height
        // of 6. A clip that had stood still would show 1.
        player["Glide"]!.Weight = 0f;
        flap.Weight = 1f;
        game.Step(0.1f);
        Assert.Equal((true, 6f), (flap.IsPlaying, MathF.Round(Height, 3)));

        player.CrossFade("Glide", 0.2f);
        // Halfway through the fade of 0.2 s Flap still has weight. After 0.25 s it has none left,
        // and the fade has also disabled it, unlike the weight of 0 set by hand above.
        game.Step(0.1f);
        Assert.True(flap.IsPlaying);
        game.Step(0.15f);
        Assert.Equal((false, false, 3f), (flap.IsPlaying, flap.Enabled, Height));
    }

    [Fact]
    public void A_queued_clip_waits_for_the_end_of_the_one_before()
    {
        ClipPlayer player = NewPlayer(Clip("Sit", "0 1, 1 2"), Clip("Sleep", "0 5, 1 6"), Still("Breathe", 0f));
        player["Breathe"]!.Layer = 1;
        player["Breathe"]!.Wrap = ClipWrap.Loop;
        player["Sleep"]!.Wrap = ClipWrap.Loop;
        player.Play("Sit");
        player.Queue("Sleep", 0.2f);
        // Sit lasts 1 s, so a fade of 0.2 s has to begin at 0.8 s for Sleep to take over at the
        // end. The checks lie on both sides of that point, at 0.6 s and 0.9 s. At 1.2 s Sit is
        // over.
        game.Step(0.3f);
        game.Step(0.3f);
        Assert.False(player["Sleep"]!.IsPlaying);
        game.Step(0.25f);
        game.Step(0.05f);
        Assert.True(player["Sleep"]!.IsPlaying);
        game.Step(0.3f);
        Assert.Equal((false, true), (player["Sit"]!.IsPlaying, player["Sleep"]!.IsPlaying));
    }

    [Fact]
    public void A_graph_blends_clips_by_a_parameter_and_layers_by_weight()
    {
        // The mixed clips are listed out of order (0, 4, 2), so the right neighbours are found
        // only if they are ordered by `At`. Speed 1 lies halfway between Stand and Walk and gives
        // 5; speed 3 lies halfway between Walk and Run and gives 25.
        var graph = new MotionGraph
        {
            Parameters = [MotionParameter.Parse("Speed float 1", null), MotionParameter.Parse("bWave bool", null)],
            States = [new MotionState
            {
                Name = "Move",
                Wrap = ClipWrap.Loop,
                MixBy = "Speed",
                Mix =
                [
                    new MixedClip { Clip = Still("Stand", 0f), At = 0f },
                    new MixedClip { Clip = Still("Run", 40f), At = 4f },
                    new MixedClip { Clip = Still("Walk", 10f), At = 2f },
                ],
            }],
            Layers =
            [
                new MotionLayer
                {
                    Name = "Arms",
                    Weight = 0f,
                    States =
                    [
                        new MotionState { Name = "Calm", Changes = [new MotionChange { To = "Wave", When = [MotionCondition.Parse("bWave", null)] }] },
                        new MotionState { Name = "Wave", Clip = Still("Wave", 100f) },
                    ],
                },
            ],
        };
        GraphPlayer player = pet.Add<GraphPlayer>();
        player.Graph = graph;
        game.Step(0.1f);
        Assert.Equal(5f, Height, 3);
        player.SetFloat("Speed", 3f);
        game.Step(0.1f);
        Assert.Equal(25f, Height, 3);
        // Speed 9 is beyond the last clip, so Run counts fully with 40. The Arms layer, at index 1
        // after the base layer, changes to Wave even with weight 0 but does not move the pet yet.
        player.SetFloat("Speed", 9f);
        player.SetBool("bWave", true);
        game.Step(0.1f);
        Assert.Equal(("Move", "Wave", 2, 40f), (player.CurrentState, player.GetCurrentState(1), player.LayerCount, Height));
        // A quarter of the way from 40 to Wave's 100 is 55.
        player.SetWeight(1, 0.25f);
        game.Step(0.1f);
        Assert.Equal(55f, Height, 3);
        Assert.Empty(graph.Faults);
    }

    private static MotionClip Clip(string name, string curve) =>
        new() { Name = name, Tracks = [new CurveTrack { Member = "Position.Y", Curve = AnimationCurve.Parse(curve, null) }] };

    /// <summary>
    /// Two equal keys hold the height over a full second. The invariant format matters because a
    /// comma separates keys, so a decimal comma would split a number.
    /// </summary>
    private static MotionClip Still(string name, float height) => Clip(name, FormattableString.Invariant($"0 {height}, 1 {height}"));

    /// <summary>
    /// Clips have to be assigned before they can be looked up by name. They run once and do not
    /// start by themselves, so a test that wants a loop sets `Wrap` after this call.
    /// </summary>
    private ClipPlayer NewPlayer(params MotionClip[] clips)
    {
        ClipPlayer player = pet.Add<ClipPlayer>();
        player.PlaysAtStart = false;
        player.Clips = [.. clips];
        Array.ForEach(clips, clip => player[clip.Name]!.Wrap = ClipWrap.Once);
        return player;
    }
}
