namespace Brindlemoor.Characters;

/// <summary>Offers food when there is too little energy.</summary>
public static class UIPetFeedPopup
{
    public static void ShowFeedPopup(Action<Veltrix.Ui.UI?>? OnFeedPopupLoaded, UserItemData? inUserItemData) => ShowFeedPopup();

    public static void ShowFeedPopup() => GameUtilities.DisplayGenericDB("PfUIGenericDB", "Your friends are tired. Let them rest a while.", "Energy", null, "OnOK");
}
