/*
 * Checks a zone that takes an object through three phases in turn: slowdown, halt and
 * acceleration. The constructor sets an object moving at 4 units per second towards a trigger box,
 * and each test fills in the phases it needs before time runs. A phase can wait at its end until
 * ResumeStep is called, so the tests compare the speed before and after that call.
 */
using Veltrix.Splines;

namespace Framework.Tests.Splines;

/// <summary>Tests an object that moves through a zone 4 to 5 units away from the start.</summary>
public sealed class SplineZoneTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly SplineControl mover;
    private readonly SplineControlModifier zone;

    public SplineZoneTests()
    {
        mover = new SceneObject("Mover").Add<SplineControl>();
        mover.Owner.Add<SphereCollider>().Radius = 0.1f;
        mover.SetSpline(SplineTests.Straight(100));
        mover.Speed = 4f;
        zone = new SceneObject("Zone").Add<SplineControlModifier>();
        // The box begins at 4 and the sphere has a radius of 0.1, so they touch when the object is
        // at 3.9, after about 1 s. The waiting times in the tests are counted from there.
        zone.transform.Position = new Vector3(0f, 0f, 4.5f);
        zone.Owner.Add<BoxCollider>().IsTrigger = true;
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_zone_slows_stops_and_then_accelerates_an_object()
    {
        SceneObject lookTarget = new("View");
        lookTarget.Transform.EulerAngles = new Vector3(0f, 90f, 0f);
        zone._Slowdown = new SplineControlData { _Speed = 2f, _Duration = 1f };
        zone._Halt = new SplineControlData { _Duration = 1f, _PauseStep = true, _LookAtMarker = lookTarget, _LookAtTweenDuration = 1f };
        zone._Accelerate = new SplineControlData { _Speed = 6f, _Duration = 2f };

        Wait(1.5f);
        // About half of the slowdown from 4 to 2 has passed, so the speed is near 3.
        Assert.InRange(mover.Speed, 2.5f, 3.5f);
        Wait(3f);
        // Slowdown and halt end at about 2 s and 3 s. At 4.5 s the object still stands, because
        // the halt waits to be resumed.
        Assert.Equal(0f, mover.Speed);
        Assert.True(mover.transform.Forward.X > 0.99f, "The object isn't turned to its target.");
        zone.ResumeStep(isForceResume: false);
        Wait(1f);
        // The acceleration runs from 0 to 6 over 2 s, so half of it gives 3.
        Assert.Equal(3f, mover.Speed, 0.2f);
        Wait(1.1f);
        Assert.Equal(6f, mover.Speed);
    }

    /// <summary>Without force, a phase that is still running goes on, but no longer waits at its end.</summary>
    [Theory]
    [InlineData(false, 0f, false)]
    [InlineData(true, 5f, true)]
    public void Only_a_forced_resume_ends_a_running_phase(bool isForced, float speed, bool waitsLater)
    {
        zone._Halt = new SplineControlData { _Duration = 2f, _PauseStep = true };
        zone._Accelerate = new SplineControlData { _Speed = 5f, _Duration = 0.1f };
        Wait(1.5f);
        zone.ResumeStep(isForced);
        Wait(0.2f);
        // The halt runs from about 1 s to 3 s. Without force it goes on at speed 0 and only its
        // wait is cancelled; with force it ends at once, the speed reaches 5 within 0.1 s, and the
        // wait stays set for later.
        Assert.Equal((speed, waitsLater), (mover.Speed, zone._Halt._PauseStep));
        Wait(2f);
        Assert.Equal(5f, mover.Speed);
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void A_phase_without_duration_can_wait_for_a_resume(bool isSlowdownPaused, bool isHaltPaused)
    {
        zone._Slowdown._PauseStep = isSlowdownPaused;
        zone._Halt._PauseStep = isHaltPaused;
        zone._Accelerate = new SplineControlData { _Speed = 6f, _Duration = 0.1f };
        Wait(1.5f);
        // A phase without duration leaves the speed at 4 even while it waits, but it still holds
        // back the acceleration.
        Assert.Equal(4f, mover.Speed);
        zone.ResumeStep(isForceResume: false);
        Wait(0.2f);
        Assert.Equal(6f, mover.Speed);
    }

    [Fact]
    public void A_zone_without_effects_releases_the_object_after_two_seconds()
    {
        Wait(1.2f);
        Assert.Equal(4f, mover.Speed);
        zone._Halt = new SplineControlData { _Duration = 9f };
        // Called by hand, because the object doesn't meet the box a second time. At about 1.3 s
        // the zone still holds the object from its first entry, so the new halt is ignored; the
        // same call after two more seconds stops it at once.
        zone.OnTriggerEntered(mover.Owner.Get<SphereCollider>()!);
        Wait(0.1f);
        Assert.Equal(4f, mover.Speed);
        Wait(2f);
        zone.OnTriggerEntered(mover.Owner.Get<SphereCollider>()!);
        Assert.Equal(0f, mover.Speed);
    }

    [Fact]
    public void A_zone_for_one_object_ignores_all_others()
    {
        zone._Object = new SceneObject("Another object");
        zone._Halt = new SplineControlData { _Duration = 9f };
        Wait(1.5f);
        Assert.Equal(4f, mover.Speed);
    }

    private void Wait(float seconds)
    {
        // Counts steps instead of adding up times, so that rounding errors don't build up: 1.5 s
        // is 90 steps.
        for (int i = 0; i < seconds * 60f; i++)
        {
            game.Step(1f / 60f);
        }
    }
}
