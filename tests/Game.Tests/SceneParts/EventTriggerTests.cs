/*
 * Runs an event trigger through about twenty minutes of a simulated clock and logs the minute of
 * each event and each warning sound. Every pass of the loop advances the game by 0.2 seconds but
 * the clock by ten, so the 120 passes take 24 seconds of game time.
 */
using Brindlemoor.SceneParts;
using Veltrix.Sounds;

namespace Game.Tests.SceneParts;

public sealed class EventTriggerTests
{
    [Theory]
    [InlineData(2, "8 warning, 10 event, 18 warning, 20 event")]
    [InlineData(0, "10 event, 10 warning, 20 event, 20 warning")]
    public void The_event_warns_and_starts_every_ten_minutes(int minutesBefore, string expected)
    {
        var clock = new Clock();
        using var process = GameProcess.Begin(new RuntimeOptions { TimeProvider = clock }, AllContent.GameTypes);
        SoundChannel warning = new SceneObject("Warning").Add<SoundChannel>();
        // The clip is shorter than one step of 0.2 seconds, so PLAY doesn't remain the last event
        // and one warning is logged once.
        warning.pClip = new AudioClip { Length = 0.1f };
        warning._ReleaseOnStop = false;
        EventTrigger trigger = new SceneObject("Trigger").Add<EventTrigger>();
        trigger._SoundFx = warning;
        trigger._SoundFxTimeBefore = minutesBefore;
        trigger._ActiveTime = 1f;
        trigger._ActivateObject = [new SceneObject("Guest")];
        List<string> log = [];
        for (; clock.Seconds < 21 * 60; clock.Seconds += 10)
        {
            // An event shows itself by the guest that appears below the trigger. It is logged
            // before the warning, hence "10 event, 10 warning" when both fall into one step.
            int guestCount = trigger.Transform.ChildCount;
            process.Advance(0.2f);
            if (trigger.Transform.ChildCount > guestCount)
            {
                log.Add($"{(int)clock.Seconds / 60} event");
            }
            if (warning.pLastEvent == SoundEventType.PLAY)
            {
                log.Add($"{(int)clock.Seconds / 60} warning");
            }
        }
        Assert.Equal(expected, string.Join(", ", log));
    }

    /// <summary>A clock that starts one minute past the hour, in every time zone.</summary>
    private sealed class Clock : TimeProvider
    {
        public double Seconds { get; set; } = 60;

        public override long GetTimestamp() => (long)(Seconds * TimestampFrequency);

        /// <summary>
        /// Noon is taken as local time because noon in UTC would be half past in zones with an
        /// offset of half an hour.
        /// </summary>
        public override DateTimeOffset GetUtcNow() => new DateTimeOffset(new DateTime(2024, 5, 1, 12, 0, 0, DateTimeKind.Local)).AddSeconds(Seconds);
    }
}
