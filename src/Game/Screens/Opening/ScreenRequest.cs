using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>
/// The one way to a screen, or a tutorial, out of a bundle. The gear turns until it is there; when it does not arrive, the
/// player can try again or go back. Who asked hears of exactly one end, unless the request was dropped.
/// </summary>
public sealed class ScreenRequest
{
    private static int mGears;

    private readonly string mPath;
    private readonly Action<SceneObject> mOnOpened;
    private readonly Action? mOnGivenUp;
    private readonly bool mShowsGear;
    private bool mHasGear;
    private bool mIsOver;
    private Scene? mScene;

    private ScreenRequest(string path, Action<SceneObject> onOpened, Action? onGivenUp, bool showGear)
    {
        mPath = path;
        mOnOpened = onOpened;
        mOnGivenUp = onGivenUp;
        mShowsGear = showGear;
    }

    /// <summary>Asks for a copy of a template "folder/bundle/asset". Without something to do when the player gives up, only another try is offered.</summary>
    public static ScreenRequest For<T>(string path, Action<T> onOpened, Action? onGivenUp = null, bool showGear = true) where T : Component =>
        new(path, copy => onOpened(copy.Get<T>()!), onGivenUp, showGear);

    /// <summary>Sends the request, or sends it again. What is loaded already is there at once.</summary>
    public void Send()
    {
        if (!mIsOver)
        {
            mScene = Runtime.Current.Scenes.Active;
            ShowGear(mShowsGear);
            ResourceManager.LoadAssetFromBundle(mPath, OnLoaded, typeof(SceneObject));
        }
    }

    /// <summary>Nobody waits any longer: neither a screen nor a question comes.</summary>
    public void Drop()
    {
        mIsOver = true;
        ShowGear(false);
    }

    private void OnLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (mIsOver)
        {
            // A change of scenes has given everything back by itself.
            if (inObject is SceneObject && Runtime.Current.Scenes.Active == mScene)
            {
                ResourceManager.Unload(mPath);
            }
            return;
        }
        ShowGear(false);
        if (inObject is not SceneObject template)
        {
            RetryDialog.Ask(Send, mOnGivenUp is null ? null : GiveUp);
            return;
        }
        mIsOver = true;
        SceneObject copy = Instantiate(template);
        copy.Name = template.Name;
        BundleUser.Add(copy, mPath);
        mOnOpened(copy);
    }

    private void GiveUp()
    {
        if (!mIsOver)
        {
            mIsOver = true;
            mOnGivenUp!();
        }
    }

    /// <summary>The gear turns as long as one of the requests wants it.</summary>
    private void ShowGear(bool show)
    {
        if (show == mHasGear)
        {
            return;
        }
        mHasGear = show;
        mGears += show ? 1 : -1;
        UICursorManager.ShowExclusiveLoadingGear(mGears > 0);
    }
}
