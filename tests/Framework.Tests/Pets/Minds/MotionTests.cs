/*
 * Tests what a mind shows and plays: clips, sounds, turning the head, holding an object and
 * drawing its reach. A test builds a creature with one node as its mind, sets the node's fields,
 * then starts it or lets frames pass and checks the clip states, the sound channel or the scene.
 * Where a choice is random or slow, it samples what is playing at intervals and checks the names
 * it collected. Clips last one second, so the expected times follow from counting plays.
 */
using System.Reflection;
using Veltrix.Pet;
using Veltrix.Scenery;
using Veltrix.Sounds;

namespace Framework.Tests.Pets.Minds;

/// <summary>Clips, each a second long, and what else is seen and heard of a mind.</summary>
public sealed class MotionTests : IDisposable
{
    private readonly MindStage stage = new();

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData("Bow", ClipWrap.Once, 0, false, 1.1f)]
    [InlineData("Bow", ClipWrap.Once, 2, false, 3.1f)]
    [InlineData("Bow", ClipWrap.Loop, 0, false, 99f)]
    [InlineData("Bow", ClipWrap.Loop, 0, true, 0.05f)]
    public void A_clip_is_played_as_often_as_wanted(string clip, ClipWrap mode, int repeats, bool isDoneAtOnce, float seconds)
    {
        (AIActor actor, AIBehavior_PlayAnim mind) = MindStage.Creature<AIBehavior_PlayAnim>(default, "Bow");
        (mind._AnimName, mind._Mode, mind._NumLoops, mind._CompletedAfterPlay) = (clip, mode, repeats, isDoneAtOnce);
        mind.OnStart(actor);
        float passed = 0f;
        // The loop gives up after 5 seconds, because an endless clip never leaves the active
        // state. Its row says 99, which Math.Min turns into 5. Two repeats mean three plays, so
        // about 3.1 seconds.
        for (; mind.State == AIBehaviorState.ACTIVE && passed < 5f; passed += MindStage.FRAME)
        {
            stage.Pass();
        }
        Assert.Equal(Math.Min(seconds, 5f), passed, 0.11f);
        mind._AnimName = "Unknown";
        // An unknown clip fails as soon as the node starts, without waiting for a Think call.
        mind.OnStart(actor);
        Assert.Equal(AIBehaviorState.FAILED, mind.State);
    }

    [Fact]
    public void A_clip_that_waits_is_not_done_before_it_was_played()
    {
        (AIActor actor, AIBehavior_PlayAnim mind) = MindStage.Creature<AIBehavior_PlayAnim>(default, "Jump", "Bow");
        (mind._AnimName, mind._Queue) = ("Bow", true);
        actor.animation!.Play("Jump");
        mind.OnStart(actor);
        // Jump is half done and Bow isn't playing yet. The node must not take this for a finished
        // clip.
        stage.Pass(0.5f);
        Assert.True(actor.IsPlaying("Jump") && !actor.IsPlaying("Bow") && mind.State == AIBehaviorState.ACTIVE);
        // After 1.5 seconds in total, Jump has ended and Bow is in the middle of its second.
        stage.Pass(1f);
        Assert.True(actor.IsPlaying("Bow") && mind.State == AIBehaviorState.ACTIVE);
    }

    [Fact]
    public void Others_have_a_clip_played_by_its_name()
    {
        (AIActor actor, ScriptedNode mind) = MindStage.Creature<ScriptedNode>(default, "Bow");
        // There is no node named PlayCustomAnim at this point; the call must simply get by without
        // one.
        actor.PlayCustomAnim("Bow", ClipWrap.Loop, 0);
        AIBehavior_PlayAnim node = MindStage.Node<AIBehavior_PlayAnim>("PlayCustomAnim", mind);
        actor.PlayCustomAnim("Bow", ClipWrap.Loop, 0);
        // The request only prepares the node: it is inactive and the clip keeps its old wrap mode.
        // Think is what starts it and applies the loop.
        Assert.Equal((node, AIBehaviorState.INACTIVE, ClipWrap.Once), (actor.pCustomPlayAnim, node.State, actor.animation!["Bow"]!.Wrap));
        node.Think(actor);
        Assert.Equal((AIBehaviorState.ACTIVE, ClipWrap.Loop), (node.State, actor.animation["Bow"]!.Wrap));
    }

    [Fact]
    public void Clips_are_chosen_among_all()
    {
        (AIActor actor, AIBehavior_PlayRandomAnim mind) = MindStage.Creature<AIBehavior_PlayRandomAnim>(default, "A", "B");
        mind._Animations = ["A", "B"];
        stage.Pass(0.3f);
        Assert.False(actor.IsPlaying("B"));
        HashSet<string> seen = [];
        // Twenty samples over 18 seconds give both clips many chances to be seen.
        for (int i = 0; i < 20; i++)
        {
            stage.Pass(0.9f);
            seen.UnionWith(actor.animation!.States.Where(static clip => clip.IsPlaying).Select(static clip => clip.Name));
        }
        Assert.Equal(2, seen.Count);
    }

    /// <summary>Four to six clips each: it stands, sits, and only the present pet sleeps.</summary>
    [Theory]
    [InlineData(true, false, "IdleStand IdleSit IdleSleep")]
    [InlineData(false, false, "IdleStand IdleSit")]
    [InlineData(true, true, "IdleStand")]
    public void A_pet_sits_down_and_falls_asleep(bool isPresentPet, bool hasLittleMemory, string clips)
    {
        // The field is static and not public, hence the reflection. A value would carry over from
        // one row to the next, so each row sets it before the pet is made.
        typeof(ProductConfig).GetField("mPlatformSettings", BindingFlags.Static | BindingFlags.NonPublic)!.SetValue(null, new PlatformSettings { IsLowMemory = hasLittleMemory });
        (AIActor_Pet actor, AIBehavior_PetIdle mind, _) = MindStage.Pet<AIBehavior_PetIdle>(default, "IdleStand", "IdleSit", "IdleSleep");
        SanctuaryManager.pCurPetInstance = isPresentPet ? actor.SanctuaryPet : null;
        mind._LookAtToDisable = MindStage.Node<AIBehavior_LookAtMouse>("Look");
        mind.OnStart(actor);
        List<string> seen = [];
        for (int i = 0; i < 40; i++)
        {
            stage.Pass(0.5f);
            // Only clips at full weight count, which leaves out those that are still blending in
            // or out.
            seen.AddRange(actor.animation!.States.Where(static clip => clip.IsPlaying && clip.Weight == 1f).Select(static clip => clip.Name));
        }
        Assert.Equal(clips, string.Join(' ', seen.Distinct()));
        // At one entry per half second, positions 6 to 11 lie 3.5 to 6 seconds after the start.
        // With little memory the pet never sits and IndexOf gives -1, so the check is skipped.
        Assert.True(hasLittleMemory || seen.IndexOf("IdleSit") is >= 6 and <= 11);
        // Looking at the mouse is switched off just for sleep, and ending the node must switch it
        // on again.
        Assert.Equal(seen[^1] != "IdleSleep", mind._LookAtToDisable.Enabled);
        mind.OnTerminate(actor);
        Assert.True(mind._LookAtToDisable.Enabled);
    }

    [Fact]
    public void A_sound_is_waited_for_and_stopped()
    {
        (AIActor actor, AIBehavior_PlaySound mind) = MindStage.Creature<AIBehavior_PlaySound>();
        mind._SoundName = "Purr";
        // A clip of 60 seconds can't end by itself during the test, so the silence at the end
        // comes from OnTerminate.
        actor._SoundMapper._Map = [new SoundMapper.SoundPair { Name = "Purr", Clip = new AudioClip { Name = "Purr", Length = 60f }, PlayOnMobile = true }];
        (mind._WaitForSoundToComplete, mind._StopSoundOnTerminate) = (true, true);
        // The first start has neither _PlayOnMobile nor a sound channel, and fails. The second has
        // both.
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
    public void It_looks_and_holds_things()
    {
        (AIActor actor, AIBehavior_LookAt mind) = MindStage.Creature<AIBehavior_LookAt>();
        ObjectLookAt head = MindStage.Node<ObjectLookAt>("Head", actor);
        mind._Target = new AITarget(new Vector3(5f, 0f, 5f));
        stage.Pass(2f);
        // The target lies equally far along X and Z, which is a turn of 45 degrees.
        Assert.Equal(45f, head.transform.EulerAngles.Y, 0.5f);
        mind.OnTerminate(actor);
        Assert.False(head.HasTarget());

        AIBehavior_AttachObjectTo hold = MindStage.Node<AIBehavior_AttachObjectTo>("Hold");
        // Without an object to hold, the node fails.
        Assert.Equal(AIBehaviorState.FAILED, hold.Think(actor));
        Body ball = MindStage.Place<Body>("Ball", new Vector3(3f, 0f, 0f));
        (hold._Object, hold._BoneName, hold._OffsetPosition) = (ball.Transform, "Head", Vector3.UnitY);
        Assert.Equal(AIBehaviorState.COMPLETED, hold.Think(actor));
        // The offset is applied in the space of the bone. The body becomes kinematic, so physics
        // doesn't pull it away from its new parent.
        Assert.Equal((head.transform, Vector3.UnitY, true), (ball.Transform.Parent, ball.Transform.LocalPosition, ball.IsKinematic));
        // The same node also lets go: with _Attach off, Think leaves the ball without a parent.
        hold._Attach = false;
        hold.Think(actor);
        Assert.True(ball.Transform.Parent == null);
    }

    [Fact]
    public void Its_reach_is_shown_in_the_air_and_on_the_ground()
    {
        var flyer = MindStage.Place<FlyingCreature>("Flyer", new Vector3(0f, 5f, 0f));
        AIBehavior_DrawProximity mind = MindStage.Node<AIBehavior_DrawProximity>("Reach");
        var picture = new SceneObject("Picture");
        picture.Add<GroundRing>();
        (mind._Radius, mind._Segments, mind._Color, mind._ProximityProjector) = (2f, 4, Color.Red, picture);
        mind.Think(flyer);
        LineRenderer ring = flyer.Get<LineRenderer>()!;
        // Four segments need five points, as the last repeats the first to close the ring.
        Assert.Equal((5, ring.Points[0], Color.Red), (ring.Points.Count, ring.Points[4], ring.StartColor));
        Assert.All(ring.Points, static point => Assert.Equal(2f, Vector3.Distance(point, new Vector3(0f, 5f, 0f)), 0.001f));

        flyer.IsAloft = false;
        mind.Think(flyer);
        // On the ground the line is only disabled, and a ring under the creature takes over the
        // radius and colour.
        GroundRing shown = flyer.transform.ChildAt(0).Get<GroundRing>()!;
        Assert.False(ring.Enabled);
        Assert.Equal((2f, Color.Red), (shown.Radius, shown.Color));
        mind.OnTerminate(flyer);
        // Ending treats the two differently: the line is destroyed and so compares equal to null,
        // while the ground ring is merely deactivated.
        Assert.True(ring == null && !shown.Owner.IsActive);
    }

    private sealed class FlyingCreature : AIActor
    {
        /// <summary>
        /// Lets the test switch between air and ground without moving the creature.
        /// </summary>
        public bool IsAloft = true;

        public override bool IsFlying() => IsAloft;
    }
}
