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
                if (loaded is not SceneObject template)
                {
                    return;
                }
                if (mIsWanted && mScreen == null)
                {
                    mScreen = Instantiate(template);
                    BundleUser.Add(mScreen, _ScreenPath);
                }
                else
                {
                    ResourceManager.Unload(_ScreenPath);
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
