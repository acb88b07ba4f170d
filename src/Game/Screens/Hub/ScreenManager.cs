namespace Brindlemoor.Screens;

/// <summary>A manager with one screen, which it loads when it is opened.</summary>
public abstract class ScreenManager<T> : Singleton<T> where T : ScreenManager<T>
{
    public string _ScreenPath = "";

    private SceneObject? mScreen;
    private bool mIsWanted;

    protected void OpenScreen()
    {
        mIsWanted = true;
        ResourceManager.LoadAssetFromBundle(
            _ScreenPath,
            (_, _, _, loaded, _) =>
            {
                if (mIsWanted && mScreen == null && loaded is SceneObject template)
                {
                    mScreen = Instantiate(template);
                }
            },
            typeof(SceneObject));
    }

    protected void CloseScreen()
    {
        mIsWanted = false;
        Destroy(mScreen);
        mScreen = null;
    }
}
