namespace Veltrix.Ui;

public partial class UICursorManager
{
    private static SceneObject? mLoadingGearGO;
    private static UI? mLoadingGearInterface;

    private static bool pIsGearVisible => mLoadingGearGO != null && mLoadingGearGO.IsActive;

    /// <summary>
    /// Shows the loading gear above everything and blocks all input, or hides it. Calls are not counted: the last one decides. It
    /// stays visible while the player is leaving the game.
    /// </summary>
    public static void ShowExclusiveLoadingGear(bool show)
    {
        show |= WWWAsync.pInstance.pIsLoggingOut;
        ShowLoadingGear(show);
        if (mLoadingGearInterface == null)
        {
            return;
        }
        if (show)
        {
            mLoadingGearInterface.SetExclusive(Color.White.WithAlpha(0f));
        }
        else if (mLoadingGearInterface.Get<ImageElement>() != null)
        {
            mLoadingGearInterface.RemoveExclusive();
        }
    }

    /// <summary>Shows or hides the loading gear without blocking the screens below it.</summary>
    public static void ShowLoadingGear(bool show)
    {
        if (mLoadingGearGO == null && ResourceManager.LoadAssetFromResources("PfUILoadingGears", typeof(SceneObject)) is SceneObject template)
        {
            mLoadingGearGO = Instantiate(template);
            mLoadingGearGO.Name = template.Name;
            Runtime.Current.Scenes.KeepOnSceneChange(mLoadingGearGO);
            mLoadingGearInterface = mLoadingGearGO.Get<UI>();
        }
        if (mLoadingGearGO != null)
        {
            mLoadingGearGO.IsActive = show;
        }
    }
}
