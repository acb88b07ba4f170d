using Backend.Content;
using Veltrix.Localization;

namespace Backend.Services;

/// <summary>Returns the texts of a language, from the same files that the game downloads.</summary>
internal sealed class LocaleModule : IServiceModule
{
    private const string FileName = "LocaleData.xml";

    public void AddTo(ServiceRoutes routes)
    {
        string folder = Path.Combine(routes.Options.ContentFolder, "files", "data");
        routes.Add(new WebMethod(ServiceFamily.Locale, LocaleService.GET_LOCALE_DATA, AuthenticationKind.None, _ => GetTexts("", folder)));
        routes.Add(new WebMethod(ServiceFamily.LocaleV2, LocaleService.GET_LOCALE_DATA, AuthenticationKind.None, call =>
            GetTexts(call.GetRecord<GetLocaleRequest>(LocaleService.PARAM_GET_LOCALE_REQUEST).Locale ?? "", folder)));
    }

    /// <summary>Returns the texts of a language, or the default texts if it has no file of its own.</summary>
    private static ServiceResponse GetTexts(string language, string folder)
    {
        string? file = Find(language) ?? Find("");
        return file is null
            ? ServiceResponse.Xml(new LocaleData())
            : new ServiceResponse { ContentType = "text/xml; charset=utf-8", Body = File.ReadAllBytes(file) };

        string? Find(string requestedLanguage) => Array.Find(Directory.Exists(folder) ? Directory.GetFiles(folder, "*.xml") : [], path =>
        {
            (string name, string fileLanguage) = LanguageSuffix.Split(Path.GetFileName(path));
            return name.Equals(FileName, StringComparison.OrdinalIgnoreCase) && fileLanguage.Equals(requestedLanguage, StringComparison.OrdinalIgnoreCase);
        });
    }
}
