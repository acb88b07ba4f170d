using Backend.Services;
using Veltrix.Util;
using Veltrix.Web;

namespace Benchmarks.Services;

/// <summary>Measures calls that change data: signed by the game, checked and stored by the backend, and their responses read.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
[WarmupCount(15)]
public class CallBenchmarks
{
    private const int Calls = 1000;
    private const string Method = "SetScore";

    private ServedGame game = null!;
    private int responseCount;

    [GlobalSetup]
    public void Begin()
    {
        game = new ServedGame();
        game.Backend.Services.Add(new WebMethod(ServiceFamily.Score, Method, static _ => ServiceResponse.Xml(true)));
        WebService.SetToken(game.Backend.Services.Sessions.Open(Guid.NewGuid()));
    }

    [GlobalCleanup]
    public void End() => game.Dispose();

    [Benchmark]
    public void SignAndSend1000Calls()
    {
        responseCount = 0;
        for (int i = 0; i < Calls; i++)
        {
            Send(score: $"{i}");
        }
        game.StepUntil(() => responseCount == Calls);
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
        responseCount += serviceEvent == ServiceEvent.COMPLETE ? 1 : 0;
    }
}
