/*
 * HandleRequest enters at CheckAndExecute, which tests the API key and the signature before it
 * opens a transaction. Calls that demand a signature then pass through ExecuteOnce, which looks
 * for a stored response; others go straight to ExecuteMethod, which finds the user and runs the
 * handler. Refusals return a bare status, and the reason goes only to the log.
 */
using Microsoft.AspNetCore.Http;

namespace Backend.Services;

// Checks who may call a method, and ensures that a request is executed completely and only once.
public sealed partial class ServiceRoutes
{
    /// <summary>Whether the request has the right API key.</summary>
    internal bool HasValidApiKey(WebCall call) => Options.ApiKey.Equals(call.Find("apiKey"), StringComparison.OrdinalIgnoreCase);

    private ServiceResponse CheckAndExecute(WebMethod method, WebCall call)
    {
        if (!method.TakesAnyKey && method.Family != ServiceFamily.ContentReward && !HasValidApiKey(call))
        {
            return Refuse(method, "the API key is missing or wrong");
        }
        if (method.Demands == AuthenticationKind.Signature && !Signature.IsValid(call, Options.Secret, method.SignedFields))
        {
            return Refuse(method, "the signature is missing or wrong");
        }
        ServiceResponse response = new();
        // Saves the method's changes and the stored response together. If the method fails, only its own inner transaction is undone.
        State.InTransaction(() => response = method.Demands == AuthenticationKind.Signature ? ExecuteOnce(method, call) : ExecuteMethod(method, call));
        return response;
    }

    private ServiceResponse ExecuteOnce(WebMethod method, WebCall call)
    {
        string ticks = call.Get(Signature.Ticks);
        string signature = call.Get(Signature.Field);
        // This comes before the session check in ExecuteMethod, so a repeated call that closed its
        // own session still gets its first response. If method A has used ticks 100, method B gets
        // 409 for them.
        if (responses.Find(call.Token, ticks, signature, method.Path) is { } storedResponse)
        {
            return storedResponse.IsError ? Refuse(method, "another method was called with these ticks", storedResponse.Status) : storedResponse;
        }
        ServiceResponse response = ExecuteMethod(method, call);
        // Without a session there is no row that the answer table's token column could reference.
        if (call.User is not null)
        {
            responses.Save(call.Token, ticks, signature, method.Path, response);
        }
        return response;
    }

    private ServiceResponse ExecuteMethod(WebMethod method, WebCall call)
    {
        call.User = call.Token.Length > 0 ? Sessions.Find(call.Token) : null;
        if (method.Demands != AuthenticationKind.None && call.User is null)
        {
            return Refuse(method, "the token is missing or belongs to no session");
        }
        ServiceResponse response = new();
        try
        {
            // An error status undoes the handler's changes just as an exception does, yet the
            // response is still returned. Sessions.Find ran outside this inner transaction, so its
            // updates are kept.
            State.InTransaction(() => !(response = method.Handler(call)).IsError);
            return response;
        }
        catch (BadRequestException bad)
        {
            return Refuse(method, bad.Message, StatusCodes.Status400BadRequest);
        }
        catch (Exception failure)
        {
            // Because the exception stops here, the outer transaction goes on and ExecuteOnce can
            // store the error to block its ticks.
            return Refuse(method, failure.ToString(), StatusCodes.Status500InternalServerError);
        }
    }

    private ServiceResponse Refuse(WebMethod method, string reason, int status = StatusCodes.Status401Unauthorized)
    {
        Options.Log($"{method.Path}: {status}, {reason}");
        return new ServiceResponse { Status = status };
    }
}
