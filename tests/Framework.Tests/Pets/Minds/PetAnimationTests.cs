/*
 * Runs single behavior nodes on a simulated stage and checks what they leave on the creature:
 * playing clips and their weights, sound channels, transforms, line and ground rings. A test
 * builds a creature whose mind is one node, fills in the node's fields, and then either calls
 * OnStart, Think and OnTerminate itself or lets stage.Wait advance the frames. xUnit makes a new
 * instance of the class for every test case, so the stage field is fresh each time and Dispose
 * takes it down again.
 */
using System.Reflection;
using Veltrix.Pet;
using Veltrix.Scenery;
using Veltrix.Sounds;

namespace Framework.Tests.Pets.Minds;

/// <summary>Tests the clips, sounds and other visible actions of a mind. Each clip lasts a second.</summary>
public sealed class PetAnimationTests : IDisposable
{
    private readonly MindStage stage = new();

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// The count holds the repeats after the first play: 0 gives one play of a second, 2 gives
    /// three plays and about 3.1 seconds. The 99 means that the clip never ends: the loop gives up
    /// at 5 seconds, and Math.Min lowers the expected time to the same 5.
    /// </summary>
    [Theory]
    [InlineData("Bow", ClipWrap.Once, 0, false, 1.1f)]
    [InlineData("Bow", ClipWrap.Once, 2, false, 3.1f)]
    [InlineData("Bow", ClipWrap.Loop, 0, false, 99f)]
    [InlineData("Bow", ClipWrap.Loop, 0, true, 0.05f)]
    public void A_clip_is_repeated_as_often_as_configured(string clip, ClipWrap mode, int repeats, bool isDoneAtOnce, float seconds)
    {
        (AIActor actor, AIBehavior_PlayAnim mind) = MindStage.AddCreature<AIBehavior_PlayAnim>(default, "Bow");
        (mind._AnimName, mind._Mode, mind._NumLoops, mind._CompletedAfterPlay) = (clip, mode, repeats, isDoneAtOnce);
        mind.OnStart(actor);
        float elapsed = 0f;
        for (; mind.State == AIBehaviorState.ACTIVE && elapsed < 5f; elapsed += MindStage.FRAME)
        {
            stage.Wait();
        }
        Assert.Equal(Math.Min(seconds, 5f), elapsed, 0.11f);
        // Only "Bow" was given to the creature, so a restart with another name must fail within
        // OnStart, with no frame in between.
        mind._AnimName = "Unknown";
        mind.OnStart(actor);
        Assert.Equal(AIBehaviorState.FAILED, mind.State);
    }

    [Fact]
    public void A_queued_clip_completes_only_after_it_was_played()
    {
        (AIActor actor, AIBehavior_PlayAnim mind) = MindStage.AddCreature<AIBehavior_PlayAnim>(default, "Jump", "Bow");
        (mind._AnimName, mind._Queue) = ("Bow", true);
        // Jump is started behind the mind's back, so the queued Bow has to wait for it. At 0.5
        // seconds Jump is halfway through; at 1.5 seconds it is over and Bow is halfway, which is
        // why the mind is still active.
        actor.animation!.Play("Jump");
        mind.OnStart(actor);
        stage.Wait(0.5f);
        Assert.True(actor.IsPlaying("Jump") && !actor.IsPlaying("Bow") && mind.State == AIBehaviorState.ACTIVE);
        stage.Wait(1f);
        Assert.True(actor.IsPlaying("Bow") && mind.State == AIBehaviorState.ACTIVE);
    }

    [Fact]
    public void A_custom_clip_is_played_by_its_name()
    {
        (AIActor actor, ScriptedNode mind) = MindStage.AddCreature<ScriptedNode>(default, "Bow");
        // No node named PlayCustomAnim exists yet, and the call must pass without an error. The
        // same call below finds the node and remembers it, yet leaves the node inactive and the
        // clip's wrap at Once until Think runs.
        actor.PlayCustomAnim("Bow", ClipWrap.Loop, 0);
        AIBehavior_PlayAnim node = MindStage.AddNode<AIBehavior_PlayAnim>("PlayCustomAnim", mind);
        actor.PlayCustomAnim("Bow", ClipWrap.Loop, 0);
        Assert.Equal((node, AIBehaviorState.INACTIVE, ClipWrap.Once), (actor.pCustomPlayAnim, node.State, actor.animation!["Bow"]!.Wrap));
        node.Think(actor);
        Assert.Equal((AIBehaviorState.ACTIVE, ClipWrap.Loop), (node.State, actor.animation["Bow"]!.Wrap));
    }

    [Fact]
    public void A_random_clip_is_chosen_among_all()
    {
        (AIActor actor, AIBehavior_PlayRandomAnim mind) = MindStage.AddCreature<AIBehavior_PlayRandomAnim>(default, "A", "B");
        mind._Animations = ["A", "B"];
        stage.Wait(0.3f);
        Assert.False(actor.IsPlaying("B"));
        HashSet<string> playedClips = [];
        // The samples are 0.9 seconds apart, less than a clip lasts, so no clip can slip between
        // two of them. Twenty samples cover about 18 clips.
        for (int i = 0; i < 20; i++)
        {
            stage.Wait(0.9f);
            playedClips.UnionWith(actor.animation!.States.Where(static clip => clip.IsPlaying).Select(static clip => clip.Name));
        }
        Assert.Equal(2, playedClips.Count);
    }

    /// <summary>Each pose lasts four to six clips: the pet stands, then sits, and only the current pet falls asleep.</summary>
    [Theory]
    [InlineData(true, false, "IdleStand IdleSit IdleSleep")]
    [InlineData(false, false, "IdleStand IdleSit")]
    [InlineData(true, true, "IdleStand")]
    public void A_pet_sits_down_and_falls_asleep(bool isCurrentPet, bool isLowMemory, string clips)
    {
        // Reflection reaches a private static field, so renaming mPlatformSettings breaks this
        // line at run time and the compiler won't notice. The value is set before the pet exists,
        // so its mind has it from the first frame.
        typeof(ProductConfig).GetField("mPlatformSettings", BindingFlags.Static | BindingFlags.NonPublic)!.SetValue(
            null, new PlatformSettings { IsLowMemory = isLowMemory });
        (AIActor_Pet actor, AIBehavior_PetIdle mind, _) = MindStage.AddPet<AIBehavior_PetIdle>(default, "IdleStand", "IdleSit", "IdleSleep");
        SanctuaryManager.pCurPetInstance = isCurrentPet ? actor.SanctuaryPet : null;
        mind._LookAtToDisable = MindStage.AddNode<AIBehavior_LookAtMouse>("Look");
        mind.OnStart(actor);
        List<string> playedClips = [];
        // Forty samples cover 20 seconds. Standing ends after 6 seconds at the latest and sitting
        // after 12, which leaves time to fall asleep. The weight of 1 leaves out clips that are
        // still fading.
        for (int i = 0; i < 40; i++)
        {
            stage.Wait(0.5f);
            playedClips.AddRange(actor.animation!.States.Where(static clip => clip.IsPlaying && clip.Weight == 1f).Select(static clip => clip.Name));
        }
        Assert.Equal(clips, string.Join(' ', playedClips.Distinct()));
        // Index 8 is the sample at 4.5 seconds if every sample before it added one clip. A sample
        // taken during a fade can add none, so the index may be lower than the time suggests.
        Assert.True(isLowMemory || playedClips.IndexOf("IdleSit") is >= 6 and <= 11);
        // Falling asleep switches off the node that looks at the mouse, and OnTerminate has to
        // switch it on again, even when the pet is asleep at that moment.
        Assert.Equal(playedClips[^1] != "IdleSleep", mind._LookAtToDisable.Enabled);
        mind.OnTerminate(actor);
        Assert.True(mind._LookAtToDisable.Enabled);
    }

    [Fact]
    public void A_node_can_wait_for_its_sound_and_stop_it()
    {
        (AIActor actor, AIBehavior_PlaySound mind) = MindStage.AddCreature<AIBehavior_PlaySound>();
        mind._SoundName = "Purr";
        // The clip lasts 60 seconds, far longer than the test, so a silent channel at the end can
        // only come from OnTerminate.
        actor._SoundMapper._Map = [new SoundMapper.SoundPair { Name = "Purr", Clip = new AudioClip { Name = "Purr", Length = 60f }, PlayOnMobile = true }];
        (mind._WaitForSoundToComplete, mind._StopSoundOnTerminate) = (true, true);
        // This start happens while the node's own _PlayOnMobile is false and the creature has no
        // SoundChannel. Both are supplied before the second start, which succeeds.
        mind.OnStart(actor);
        Assert.Equal(AIBehaviorState.FAILED, mind.State);
        mind._PlayOnMobile = true;
        SoundChannel channel = actor.Owner.Add<SoundChannel>();
        mind.OnStart(actor);
        Assert.Equal((AIBehaviorState.ACTIVE, "Purr", true), (mind.Think(actor), channel.pClipName, channel.pIsPlaying));
        mind.OnTerminate(actor);
        Assert.Equal((AIBehaviorState.COMPLETED, false), (mind.State, channel.pIsPlaying));
    }

    [Fact]
    public void A_creature_looks_at_a_target_and_holds_an_object()
    {
        (AIActor actor, AIBehavior_LookAt mind) = MindStage.AddCreature<AIBehavior_LookAt>();
        ObjectLookAt head = MindStage.AddNode<ObjectLookAt>("Head", actor);
        // The target is as far along X as along Z, so the head has to turn by 45 degrees.
        mind._Target = new AITarget(new Vector3(5f, 0f, 5f));
        stage.Wait(2f);
        Assert.Equal(45f, head.transform.EulerAngles.Y, 0.5f);
        mind.OnTerminate(actor);
        Assert.False(head.HasTarget());

        AIBehavior_AttachObjectTo hold = MindStage.AddNode<AIBehavior_AttachObjectTo>("Hold");
        // The node has no object to hold yet, so Think fails. Later "Head" names the node added
        // above, which becomes the parent of the ball, with the offset as local position.
        Assert.Equal(AIBehaviorState.FAILED, hold.Think(actor));
        Body ball = MindStage.AddObject<Body>("Ball", new Vector3(3f, 0f, 0f));
        (hold._Object, hold._BoneName, hold._OffsetPosition) = (ball.Transform, "Head", Vector3.UnitY);
        Assert.Equal(AIBehaviorState.COMPLETED, hold.Think(actor));
        Assert.Equal((head.transform, Vector3.UnitY, true), (ball.Transform.Parent, ball.Transform.LocalPosition, ball.IsKinematic));
        hold._Attach = false;
        hold.Think(actor);
        Assert.True(ball.Transform.Parent == null);
    }

    [Fact]
    public void The_radius_is_drawn_in_the_air_and_on_the_ground()
    {
        var flyer = MindStage.AddObject<FlyingCreature>("Flyer", new Vector3(0f, 5f, 0f));
        AIBehavior_DrawProximity mind = MindStage.AddNode<AIBehavior_DrawProximity>("Reach");
        var picture = new SceneObject("Picture");
        picture.Add<GroundRing>();
        (mind._Radius, mind._Segments, mind._Color, mind._ProximityProjector) = (2f, 4, Color.Red, picture);
        mind.Think(flyer);
        LineRenderer ring = flyer.Get<LineRenderer>()!;
        // Four segments need five points, because the last point repeats the first to close the
        // ring.
        Assert.Equal((5, ring.Points[0], Color.Red), (ring.Points.Count, ring.Points[4], ring.StartColor));
        Assert.All(ring.Points, static point => Assert.Equal(2f, Vector3.Distance(point, new Vector3(0f, 5f, 0f)), 0.001f));

        // Landing disables the line and uses a ring on a child of the creature. OnTerminate then
        // removes the line, so that the reference held here compares equal to null, while the
        // ground ring's object is merely inactive.
        flyer.IsAloft = false;
        mind.Think(flyer);
        GroundRing groundRing = flyer.transform.ChildAt(0).Get<GroundRing>()!;
        Assert.False(ring.Enabled);
        Assert.Equal((2f, Color.Red), (groundRing.Radius, groundRing.Color));
        mind.OnTerminate(flyer);
        Assert.True(ring == null && !groundRing.Owner.IsActive);
    }

    /// <summary>
    /// Lets a test choose between air and ground directly, without moving the creature.
    /// </summary>
    private sealed class FlyingCreature : AIActor
    {
        public bool IsAloft = true;

        public override bool IsFlying() => IsAloft;
    }
}
