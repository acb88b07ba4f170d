using Microsoft.AspNetCore.Http;

namespace Backend.Services;

// Who may call what, and that a call is carried out once and whole.
public sealed partial class ServiceRoutes
{
    /// <summary>Whether the caller knows the game's key.</summary>
    internal bool HasRightKey(WebCall call) => Options.ApiKey.Equals(call.Find("apiKey"), StringComparison.OrdinalIgnoreCase);

    private WebAnswer Answer(WebMethod method, WebCall call)
    {
        if (!method.TakesAnyKey && method.Family != ServiceFamily.ContentReward && !HasRightKey(call))
        {
            return Refuse(method, "the API key is missing or wrong");
        }
        if (method.Demands == Proof.Signature && !Signature.IsRight(call, Options.Secret, method.SignedFields))
        {
            return Refuse(method, "the signature is missing or wrong");
        }
        WebAnswer answer = new();
        State.InTransaction(() => answer = method.Demands == Proof.Signature ? AnswerOnce(method, call) : AnswerAnew(method, call));
        return answer;
    }

    private WebAnswer AnswerOnce(WebMethod method, WebCall call)
    {
        string ticks = call.Get(Signature.Ticks);
        string signature = call.Get(Signature.Field);
        if (answers.Find(call.Token, ticks, signature, method.Path) is { } given)
        {
            return given.IsRefusal ? Refuse(method, "another method was called with these ticks", given.Status) : given;
        }
        WebAnswer answer = AnswerAnew(method, call);
        if (call.User is not null)
        {
            answers.Keep(call.Token, ticks, signature, method.Path, answer);
        }
        return answer;
    }

    private WebAnswer AnswerAnew(WebMethod method, WebCall call)
    {
        call.User = call.Token.Length > 0 ? Sessions.Find(call.Token) : null;
        if (method.Demands != Proof.None && call.User is null)
        {
            return Refuse(method, "the token is missing or opens no session");
        }
        WebAnswer answer = new();
        try
        {
            State.InTransaction(() => !(answer = method.Answer(call)).IsRefusal);
            return answer;
        }
        catch (BadCallException bad)
        {
            return Refuse(method, bad.Message, StatusCodes.Status400BadRequest);
        }
        catch (Exception failure)
        {
            return Refuse(method, failure.ToString(), StatusCodes.Status500InternalServerError);
        }
    }

    private WebAnswer Refuse(WebMethod method, string reason, int status = StatusCodes.Status401Unauthorized)
    {
        Options.Log($"{method.Path}: {status}, {reason}");
        return new WebAnswer { Status = status };
    }
}
