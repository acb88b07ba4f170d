using Backend.Services;
using Veltrix.Util;
using Veltrix.Web;

namespace Benchmarks.Services;

/// <summary>Calls that change something: signed by the game, checked and remembered by the backend, their answers read.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
[WarmupCount(15)]
public class CallBenchmarks
{
    private const int Calls = 1000;
    private const string Method = "SetScore";

    private ServedGame game = null!;
    private int answered;

    [GlobalSetup]
    public void Begin()
    {
        game = new ServedGame();
        game.Backend.Services.Add(new WebMethod(ServiceFamily.Score, Method, static _ => WebAnswer.Xml(true)));
        WebService.SetToken(game.Backend.Services.Sessions.Open(Guid.NewGuid()));
    }

    [GlobalCleanup]
    public void End() => game.Dispose();

    [Benchmark]
    public void SignAndSend1000Calls()
    {
        answered = 0;
        for (int i = 0; i < Calls; i++)
        {
            Send(score: $"{i}");
        }
        game.StepUntil(() => answered == Calls);
    }

    private void Send(string score)
    {
        string ticks = $"{WebService.Ticks}";
        var request = new ServiceRequest { _Type = Method, _URL = WebService.mScoreURL + Method, _EventDelegate = CountAnswer };
        WebService.AddCommon(request);
        request.AddParam("score", score);
        request.AddParam(WebService.PARAM_TICKS, ticks);
        request.AddParam(WebService.PARAM_SIGNATURE, Utilities.GetMd5Hash(ticks + WebService.pSecret + WebService.pUserToken + score));
        ServiceCall<bool>.Create(request).DoSet();
    }

    private void CountAnswer(string type, ServiceEvent serviceEvent, float progress, object? result, object? userData)
    {
        if (serviceEvent == ServiceEvent.ERROR)
        {
            throw new InvalidOperationException("A call was refused.");
        }
        answered += serviceEvent == ServiceEvent.COMPLETE ? 1 : 0;
    }
}
