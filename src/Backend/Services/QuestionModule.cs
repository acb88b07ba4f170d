using System.Text.Json;
using Veltrix.Web;

namespace Backend.Services;

/// <summary>Serves the question game from its content file and takes the answers.</summary>
internal sealed class QuestionModule : IServiceModule
{
    private static readonly JsonSerializerOptions Form = new() { IncludeFields = true, PropertyNameCaseInsensitive = true };

    public void AddTo(ServiceRoutes routes)
    {
        string folder = Path.Combine(routes.Options.ContentFolder, "files", "contentdata", "questions");
        routes.Add(new WebMethod(ServiceFamily.ContentReward, ContentService.GET_USER_QUESTIONS, call =>
        {
            string game = Read<UserQuestionRequest>(call).GameID ?? "";
            string? file = Directory.Exists(folder) ? Array.Find(Directory.GetFiles(folder, "*.json"), path => Path.GetFileNameWithoutExtension(path) == game) : null;
            return file is null ? new WebAnswer { Status = 404 } : new WebAnswer { ContentType = "application/json", Body = File.ReadAllBytes(file) };
        }) { Demands = Proof.None });
        routes.Add(new WebMethod(ServiceFamily.ContentReward, ContentService.SET_USER_ANSWERS, static call =>
        {
            Read<UserAnswer>(call);
            return new WebAnswer { ContentType = "application/json", Body = JsonSerializer.SerializeToUtf8Bytes(new UserQuestionAnswerResponse { Success = true }, Form) };
        }) { Demands = Proof.None });
    }

    private static T Read<T>(WebCall call)
    {
        try
        {
            return JsonSerializer.Deserialize<T>(call.Body.Span, Form) ?? throw new BadCallException("the body is empty");
        }
        catch (JsonException failure)
        {
            throw new BadCallException(failure.Message);
        }
    }
}
