using Backend.Content;
using Veltrix.Localization;

namespace Backend.Services;

/// <summary>Gives the texts of a language from the files that the game downloads, too.</summary>
internal sealed class LocaleModule : IServiceModule
{
    private const string FileName = "LocaleData.xml";

    public void AddTo(ServiceRoutes routes)
    {
        string folder = Path.Combine(routes.Options.ContentFolder, "files", "data");
        routes.Add(new WebMethod(ServiceFamily.Locale, LocaleService.GET_LOCALE_DATA, _ => TextsOf("", folder)) { Demands = Proof.None });
        routes.Add(new WebMethod(ServiceFamily.LocaleV2, LocaleService.GET_LOCALE_DATA, call =>
            TextsOf(call.GetRecord<GetLocaleRequest>(LocaleService.PARAM_GET_LOCALE_REQUEST).Locale ?? "", folder)) { Demands = Proof.None });
    }

    /// <summary>A language without a file of its own gets the default one.</summary>
    private static WebAnswer TextsOf(string language, string folder)
    {
        string? file = Find(language) ?? Find("");
        return file is null ? WebAnswer.Xml(new LocaleData()) : new WebAnswer { ContentType = "text/xml; charset=utf-8", Body = File.ReadAllBytes(file) };

        string? Find(string wanted) => Array.Find(Directory.Exists(folder) ? Directory.GetFiles(folder, "*.xml") : [], path =>
        {
            (string name, string own) = LanguageEnding.Split(Path.GetFileName(path));
            return name.Equals(FileName, StringComparison.OrdinalIgnoreCase) && own.Equals(wanted, StringComparison.OrdinalIgnoreCase);
        });
    }
}
