namespace Backend.Tests;

/// <summary>Steps a game without a window until its request to the backend has ended.</summary>
internal static class RuntimeExtensions
{
    public static NetRequest SendAndWait(this Runtime game, NetRequest request)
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
