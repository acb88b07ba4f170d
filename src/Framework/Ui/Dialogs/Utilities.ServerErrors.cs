/*
 * Decides what happens after a failed web request: try again, show a message or do nothing.
 * OnServerError looks up the error text in the configured groups, whose retry limit and message
 * drive the decision, and the ShowServerError overloads pass the message on to the critical error
 * dialog. Offline errors also clear ConnectedToInternet, which IsConnectedToWWW combines with the
 * device's own state.
 */
using System.Text.RegularExpressions;

namespace Veltrix.Util;

public static partial class Utilities
{
    private const string DATA_TAMPERED_ERROR = "Data Validation Failed";

    /// <summary>Beginnings of the error texts of requests that never reached a server.</summary>
    private static readonly string[] OfflineErrors = ["Could not resolve host", "No Internet Connection"];

    /// <summary>Whether the servers are assumed to be reachable.</summary>
    public static bool ConnectedToInternet = true;

    /// <summary>Returns whether a failed request is sent again. If not, shows the configured message, unless <paramref name="inIsQuiet"/> is set.</summary>
    public static bool OnServerError(string inErrorText, string inURL, ref int inRetryCount, bool inIsQuiet = false)
    {
        // Comes before the URL checks, so excluded and quiet requests also record the lost
        // connection.
        if (Array.Exists(OfflineErrors, text => inErrorText.StartsWith(text, StringComparison.Ordinal)))
        {
            ConnectedToInternet = false;
        }
        ServerErrorMessages? messages = GameDataConfig.pInstance?.ServerErrorMessages;
        // Excluded URLs get neither a retry nor a message. If "/stats" is excluded and
        // "/stats/login" overrides it, a failure of "/stats/ping" ends here, while one of
        // "/stats/login" goes on.
        if (messages is null || (Matches(messages.ExcludeUrl, inURL) && !Matches(messages.OverrideExludeUrl, inURL)))
        {
            return false;
        }
        ServerErrorMessageGroupInfo? group = FindErrorGroup(inErrorText);
        // The caller keeps the counter between attempts. With MaxRetries 2, counts 0 and 1 become
        // 1 and 2 and return true; count 2 falls through to the message. Without a group the
        // comparison is false, so unknown errors are not retried.
        if (inRetryCount < group?.MaxRetries)
        {
            EngineLog.Error("RETRY Count " + group.MaxRetries);
            inRetryCount++;
            return true;
        }
        if (!inIsQuiet)
        {
            ShowServerError(group, null, destroyOnClick: false);
        }
        return false;
    }

    /// <summary>
    /// A null group shows nothing, so errors that match no configured text stay silent.
    /// </summary>
    public static void ShowServerError(ServerErrorMessageGroupInfo? inErrorMessageInfo, Action? errorActionHandler, bool destroyOnClick)
    {
        if (inErrorMessageInfo is not null)
        {
            ShowServerError(inErrorMessageInfo.ErrorMessageText, errorActionHandler, destroyOnClick);
        }
    }

    /// <summary>
    /// Shows the text in the critical error dialog. Returns false if the dialog was not shown, for example because a more important
    /// one is open.
    /// </summary>
    public static bool ShowServerError(LocaleString? errorText, Action? errorActionHandler, bool destroyOnClick)
    {
        Ui.UIErrorHandler? dialog = Ui.UIErrorHandler.ShowErrorUI(Ui.UIErrorHandler.ErrorMessageType.CRITICAL_ERROR);
        if (dialog == null)
        {
            return false;
        }
        // Matters only with a handler: without one, the dialog closes after its default action
        // anyway.
        dialog._DestroyOnClick = destroyOnClick;
        if (errorText is not null)
        {
            // Replaces only the text; the dialog keeps the type, priority and default action of a
            // critical error.
            dialog.SetText(errorText.GetLocalizedString());
        }
        else
        {
            EngineLog.Error("Error text is null");
        }
        if (errorActionHandler is not null)
        {
            dialog.pOnUIErrorActionEventHandler = new Ui.OnUIErrorActionEventHandler(errorActionHandler);
        }
        return true;
    }

    public static void ShowServerError(string errorText, Action? errorActionHandler) =>
        ShowServerError(FindErrorGroup(errorText), errorActionHandler, destroyOnClick: false);

    /// <summary>
    /// Appears only if a configured group has a text that occurs in this constant.
    /// </summary>
    public static void ShowGenericValidationError() => ShowServerError(DATA_TAMPERED_ERROR, null);

    public static bool IsConnectedToWWW() => Runtime.Current.Device.Internet != Reachability.None && ConnectedToInternet;

    public static T? DecryptDeserializeFromXml<T>(string inData) => DeserializeFromXml<T>(TripleDES.DecryptUnicode(inData, WebService.pSecret), isSecret: true);

    /// <summary>
    /// The first group with a text contained in the error wins, so the configured order matters.
    /// Contains is true for an empty text; the length check keeps such an entry from matching every
    /// error.
    /// </summary>
    private static ServerErrorMessageGroupInfo? FindErrorGroup(string errorText) => Array.Find(
        GameDataConfig.pInstance?.ServerErrorMessages?.Errors ?? [],
        group => Array.Find(group.ErrorTexts ?? [], text => errorText.Contains(text, StringComparison.OrdinalIgnoreCase)) is { Length: > 0 });

    /// <summary>
    /// An empty pattern would fit every URL, so it does not count as a match.
    /// </summary>
    private static bool Matches(string[]? patterns, string url) =>
        Array.Find(patterns ?? [], pattern => Matches(pattern, url)) is { Length: > 0 };

    /// <summary>
    /// The pattern may match anywhere in the URL, ignoring case. An invalid one counts as no match,
    /// so the search goes on with the next pattern.
    /// </summary>
    private static bool Matches(string pattern, string url)
    {
        try
        {
            return Regex.IsMatch(url, pattern, RegexOptions.IgnoreCase);
        }
        catch (RegexParseException exception)
        {
            EngineLog.Error($"The URL pattern \"{pattern}\" of the server errors is invalid and is ignored: {exception.Message}");
            return false;
        }
    }
}
