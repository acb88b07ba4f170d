/*
 * Checks that an override changes the gravity and jump height of a sub-state for a while and that
 * the former values return afterwards. Jumps are measured on the stage's figure and not read from
 * its settings, so the tests also notice an override that is stored but not used.
 */
namespace Framework.Tests.Avatars;

public sealed class AvatarStateOverrideTests : IDisposable
{
    private readonly FlightStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void An_override_raises_jumps_until_its_timer_ends()
    {
        Assert.Equal(1.5f, MeasureJump(), 1);
        AvatarStateOverride stateOverride = AvatarStateOverride.SetOrCreate(stage.Figure.Owner, AvatarSubState.NORMAL, true, 30f, -10f, 3f, 5f)!;
        // A second call for the same sub-state updates the existing override: the jump height goes
        // from 3 to 4.
        Assert.Same(stateOverride, AvatarStateOverride.SetOrCreate(stage.Figure.Owner, AvatarSubState.NORMAL, true, 5f, -10f, 4f, 5f));
        Assert.Equal(4f, MeasureJump(), 1);
        // Neither an avatar update nor entering the sub-state again may discard the override.
        stage.Figure.OnUpdateAvatar();
        AvAvatar.pSubState = AvatarSubState.NORMAL;
        Assert.Equal(4f, MeasureJump(), 1);
        // The five seconds count only from here, so the override is still there after 4.9 seconds
        // and gone after 5.1.
        stateOverride.OnStartTimer();
        stage.Wait(4.9f);
        Assert.Equal(-10f, stage.Figure.pGravity);
        stage.Wait(0.2f);
        Assert.Equal((-16f, 4.25f), (stage.Figure.pGravity, stage.Figure.pCurrentStateData!._MaxAirSpeed));
        Assert.Equal(1.5f, MeasureJump(), 1);
        Assert.Equal(1.5f, stage.Figure._StateData[0]._JumpValues._MinJumpHeight);
        Assert.Null(AvatarStateOverride.FindOverride(stage.Figure.Owner, AvatarSubState.NORMAL));
    }

    [Theory]
    [InlineData(true, -16f)]
    [InlineData(false, -10f)]
    public void An_override_ends_with_the_scene_only_if_it_belongs_to_it(bool isSceneOnly, float gravity)
    {
        AvatarStateOverride.SetOrCreate(stage.Figure.Owner, AvatarSubState.NORMAL, isSceneOnly, 30f, -10f, 3f, 5f);
        stage.Figure.Owner.Send("OnSceneLoaded", "Next");
        Assert.Equal(gravity, stage.Figure.GetStateDataFromSubState(AvatarSubState.NORMAL)!._Gravity);
    }

    /// <summary>
    /// Returns the greatest height within three seconds, rounded to halves, so 3.9 counts as 4. The
    /// figure must stand at height 0 before, and it lands in time for the next call: a jump of 4 at
    /// gravity -10 takes about 1.8 seconds.
    /// </summary>
    private float MeasureJump()
    {
        float highest = 0f;
        stage.Figure.Jump(null);
        for (int i = 0; i < 150; i++)
        {
            stage.Wait(0.02f);
            highest = Math.Max(highest, stage.FigurePosition.Y);
        }
        return MathF.Round(highest * 2f) / 2f;
    }
}
