namespace Brindlemoor.Events;

public enum RewardTab
{
    DAILY,
}

/// <summary>Opens the rewards.</summary>
public class RewardManager : Singleton<RewardManager>
{
    public string _ScreenPath = "";

    private SceneObject? mScreen;
    private bool mIsWanted;

    public void LoadUI(RewardTab tab)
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

    public void Destroy()
    {
        mIsWanted = false;
        Destroy(mScreen);
        mScreen = null;
    }
}
