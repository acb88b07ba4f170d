namespace Veltrix.Util;

public static partial class GameUtilities
{
    /// <summary>Message for a button that only closes its dialog. No object has a method with this name.</summary>
    public const string JUST_CLOSE = "OnNo";

    /// <summary>Creates a dialog from its prefab, or returns null if there is none.</summary>
    public static Ui.UIGenericDB? CreateUIGenericDB(string assetName, string dbName)
    {
        if (string.IsNullOrEmpty(assetName) || string.IsNullOrEmpty(dbName)
            || ResourceManager.LoadAssetFromResources(assetName, typeof(SceneObject)) is not SceneObject template)
        {
            return null;
        }
        SceneObject dialog = Instantiate(template);
        dialog.Name = dbName;
        return dialog.Get<Ui.UIGenericDB>();
    }

    /// <summary>Shows a dialog with a button for each message name given. A click sends that message to <paramref name="msgObj"/>.</summary>
    public static Ui.UIGenericDB? DisplayGenericDB(
        string assetName,
        string text,
        string? title,
        SceneObject? msgObj,
        string? okMessage,
        string? yesMessage = null,
        string? noMessage = null,
        string? closeMessage = null,
        bool destroyOnClick = true)
    {
        Ui.UIGenericDB? dialog = CreateUIGenericDB(assetName, assetName);
        if (dialog == null)
        {
            return null;
        }
        dialog.SetButtonVisibility(
            !string.IsNullOrEmpty(yesMessage), !string.IsNullOrEmpty(noMessage), !string.IsNullOrEmpty(okMessage), !string.IsNullOrEmpty(closeMessage));
        dialog.SetText(text, interactive: false);
        if (title is not null)
        {
            dialog.SetTitle(title);
        }
        dialog.SetMessage(msgObj, yesMessage ?? "", noMessage ?? "", okMessage ?? "", closeMessage ?? "");
        dialog.SetDestroyOnClick(destroyOnClick);
        return dialog;
    }

    /// <summary>Shows a message with an OK button.</summary>
    public static Ui.UIGenericDB? ShowMessage(string text, string title = "") => DisplayGenericDB("PfUIGenericDB", text, title, msgObj: null, okMessage: "OK");

    /// <summary>Tells the player that something has failed. Returns null while a session error, such as a lost connection, is on display.</summary>
    public static Ui.UIGenericDB? ShowFailure(string text, string title = "") => Ui.UIErrorHandler.pInstance == null ? ShowMessage(text, title) : null;
}
