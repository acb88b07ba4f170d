namespace Backend.Tests;

/// <summary>Steps a game without a window until its request to the backend has ended.</summary>
internal static class Play
{
    public static NetRequest Finish(this Runtime game, NetRequest request)
    {
        request.Send();
        Assert.False(request.IsDone);
        for (int frame = 0; frame < 100 && !request.IsDone; frame++)
        {
            game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10));
            game.Step(0.1f);
        }
        Assert.True(request.IsDone, $"{request.Url} was not answered");
        return request;
    }
}
