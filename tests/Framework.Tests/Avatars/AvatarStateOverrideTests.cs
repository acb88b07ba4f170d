namespace Framework.Tests.Avatars;

public sealed class AvatarStateOverrideTests : IDisposable
{
    private readonly FlightStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_flower_lets_it_jump_higher_for_a_while()
    {
        Assert.Equal(1.5f, Jump(), 1);
        AvatarStateOverride flower = AvatarStateOverride.SetOrCreate(stage.Figure.Owner, AvatarSubState.NORMAL, true, 30f, -10f, 3f, 5f)!;
        Assert.Same(flower, AvatarStateOverride.SetOrCreate(stage.Figure.Owner, AvatarSubState.NORMAL, true, 5f, -10f, 4f, 5f));
        Assert.Equal(4f, Jump(), 1);
        stage.Figure.OnUpdateAvatar();
        AvAvatar.pSubState = AvatarSubState.NORMAL;
        Assert.Equal(4f, Jump(), 1);
        flower.OnStartTimer();
        stage.Play(4.9f);
        Assert.Equal(-10f, stage.Figure.pGravity);
        stage.Play(0.2f);
        Assert.Equal((-16f, 4.25f), (stage.Figure.pGravity, stage.Figure.pCurrentStateData!._MaxAirSpeed));
        Assert.Equal(1.5f, Jump(), 1);
        Assert.Equal(1.5f, stage.Figure._StateData[0]._JumpValues._MinJumpHeight);
        Assert.Null(AvatarStateOverride.FindOverride(stage.Figure.Owner, AvatarSubState.NORMAL));
    }

    [Theory]
    [InlineData(true, -16f)]
    [InlineData(false, -10f)]
    public void It_ends_with_the_scene_unless_it_shall_go_along(bool isOfScene, float gravity)
    {
        AvatarStateOverride.SetOrCreate(stage.Figure.Owner, AvatarSubState.NORMAL, isOfScene, 30f, -10f, 3f, 5f);
        stage.Figure.Owner.Send("OnSceneLoaded", "Next");
        Assert.Equal(gravity, stage.Figure.GetStateDataFromSubState(AvatarSubState.NORMAL)!._Gravity);
    }

    private float Jump()
    {
        float highest = 0f;
        stage.Figure.Jump(null);
        for (int i = 0; i < 150; i++)
        {
            stage.Play(0.02f);
            highest = Math.Max(highest, stage.At.Y);
        }
        return MathF.Round(highest * 2f) / 2f;
    }
}
