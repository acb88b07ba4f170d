using System.Text.RegularExpressions;

namespace Veltrix.Util;

public static partial class Utilities
{
    private const string DATA_TAMPERED_ERROR = "Data Validation Failed";

    /// <summary>The texts with which a request fails that never reached a server.</summary>
    private static readonly string[] OfflineErrors = ["Could not resolve host", "No Internet Connection"];

    /// <summary>Whether the servers are believed to be within reach.</summary>
    public static bool ConnectedToInternet = true;

    /// <summary>
    /// Decides whether a failed request is sent again. The player reads nothing of it here: whoever lets the player wait for an
    /// answer tells of a failure, and offers a way on.
    /// </summary>
    public static bool OnServerError(string inErrorText, string inURL, ref int inRetryCount)
    {
        if (Array.Exists(OfflineErrors, text => inErrorText.StartsWith(text, StringComparison.Ordinal)))
        {
            ConnectedToInternet = false;
        }
        ServerErrorMessages? messages = GameDataConfig.pInstance?.ServerErrorMessages;
        if (messages is null || (Matches(messages.ExcludeUrl, inURL) && !Matches(messages.OverrideExludeUrl, inURL)))
        {
            return false;
        }
        if (FindErrorGroup(inErrorText) is { } group && inRetryCount < group.MaxRetries)
        {
            EngineLog.Error("RETRY Count " + group.MaxRetries);
            inRetryCount++;
            return true;
        }
        return false;
    }

    public static void ShowServerError(ServerErrorMessageGroupInfo? inErrorMessageInfo, Action? errorActionHandler, bool destroyOnClick)
    {
        if (inErrorMessageInfo is not null)
        {
            ShowServerError(inErrorMessageInfo.ErrorMessageText, errorActionHandler, destroyOnClick);
        }
    }

    /// <summary>Shows the text in the critical error dialog; false when another dialog is in the way.</summary>
    public static bool ShowServerError(LocaleString? errorText, Action? errorActionHandler, bool destroyOnClick)
    {
        Ui.UIErrorHandler? dialog = Ui.UIErrorHandler.ShowErrorUI(Ui.UIErrorHandler.ErrorMessageType.CRITICAL_ERROR);
        if (dialog == null)
        {
            return false;
        }
        dialog._DestroyOnClick = destroyOnClick;
        if (errorText is not null)
        {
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

    public static void ShowServerError(string errorText, Action? errorActionHandler) => ShowServerError(FindErrorGroup(errorText), errorActionHandler, destroyOnClick: false);

    public static void ShowGenericValidationError() => ShowServerError(DATA_TAMPERED_ERROR, null);

    public static bool IsConnectedToWWW() => Runtime.Current.Device.Internet != Reachability.None && ConnectedToInternet;

    public static T? DecryptDeserializeFromXml<T>(string inData) => DeserializeFromXml<T>(TripleDES.DecryptUnicode(inData, WebService.pSecret), isSecret: true);

    private static ServerErrorMessageGroupInfo? FindErrorGroup(string errorText) => Array.Find(
        GameDataConfig.pInstance?.ServerErrorMessages?.Errors ?? [],
        group => Array.Find(group.ErrorTexts ?? [], text => errorText.Contains(text, StringComparison.OrdinalIgnoreCase)) is { Length: > 0 });

    private static bool Matches(string[]? patterns, string url) =>
        Array.Find(patterns ?? [], pattern => Matches(pattern, url)) is { Length: > 0 };

    private static bool Matches(string pattern, string url)
    {
        try
        {
            return Regex.IsMatch(url, pattern, RegexOptions.IgnoreCase);
        }
        catch (RegexParseException failure)
        {
            EngineLog.Error($"The address pattern \"{pattern}\" of the server errors is left out: {failure.Message}");
            return false;
        }
    }
}
