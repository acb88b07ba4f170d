namespace Veltrix.Util;

public static partial class GameUtilities
{
    /// <summary>Makes a dialog from its template; none when there is no such dialog.</summary>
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

    /// <summary>Shows a dialog with a button for each message name given; a click sends that message to an object.</summary>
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
        dialog.SetButtonVisibility(!string.IsNullOrEmpty(yesMessage), !string.IsNullOrEmpty(noMessage), !string.IsNullOrEmpty(okMessage), !string.IsNullOrEmpty(closeMessage));
        dialog.SetText(text, interactive: false);
        if (title is not null)
        {
            dialog.SetTitle(title);
        }
        dialog.SetMessage(msgObj, yesMessage ?? "", noMessage ?? "", okMessage ?? "", closeMessage ?? "");
        dialog.SetDestroyOnClick(destroyOnClick);
        return dialog;
    }

    /// <summary>Tells the player something that only has to be read.</summary>
    public static Ui.UIGenericDB? ShowMessage(string text, string title = "") => DisplayGenericDB("PfUIGenericDB", text, title, msgObj: null, okMessage: "OK");

    public static void SortByName<T>(T[] t) where T : Component => Array.Sort(t, (a, b) => string.Compare(a.Name, b.Name, StringComparison.CurrentCulture));

    /// <summary>Picks an index with a chance in proportion to its weight; -1 without weights.</summary>
    public static int GetRandomWeightedIndex(IReadOnlyList<int>? weights)
    {
        int total = 0;
        foreach (int weight in weights ?? [])
        {
            total += Math.Max(weight, 0);
        }
        int drawn = Runtime.Current.Random.Range(0, total);
        for (int i = 0; i < (weights?.Count ?? 0); i++)
        {
            drawn -= Math.Max(weights![i], 0);
            if (drawn < 0 || total == 0)
            {
                return i;
            }
        }
        return -1;
    }

    /// <summary>Counts the calls on this device and tells whether it was the wanted one; then the count begins anew.</summary>
    public static bool HasPromptFrequencyReached(string prefKey, int requiredCount)
    {
        if (requiredCount == 0)
        {
            return true;
        }
        DeviceStore store = Runtime.Current.Store;
        bool isFirst = !store.Has(prefKey);
        int count = store.GetInt(prefKey, 0) + 1;
        bool isReached = !isFirst && count >= requiredCount;
        store.SetInt(prefKey, isReached ? 0 : count);
        VlxDebug.Log($"Frequency count for {prefKey} is : {count}, required count : {requiredCount}");
        return isReached;
    }
}
