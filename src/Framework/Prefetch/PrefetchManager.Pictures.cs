/*
 * Keeps the prefetch screen lively with changing background pictures and hint texts.
 * RotatePictures runs from OnFrame until the state is DONE and counts down the timers set by
 * BeginPictures: first the splash time, then the interval between picture requests.
 * OnPictureLoaded puts the texture into the background widget and keeps its URL in mPictureURL, so
 * that ReleasePicture can unload it on replacement or in OnDestroyed. The hints run separately, as
 * a routine started when the downloads begin.
 */
namespace Veltrix.Product;

public partial class PrefetchManager
{
    private const string PREFETCH_TAG = "Prefetch";

    /// <summary>Seconds for which the splash screen is shown before other pictures follow.</summary>
    public float _SplashTime = 10f;

    public float _LoadScreenTime = 3f;

    private float mSplashTimer;
    private float mLoadScreenTimer;
    private string mPictureURL = "";

    private void BeginPictures()
    {
        mSplashTimer = _SplashTime;
        // Zero lets the first picture be requested in the same frame in which the splash time runs
        // out.
        mLoadScreenTimer = 0f;
    }

    private void RotatePictures(float seconds)
    {
        if (_Splash == null || !_Splash.IsActive)
        {
            return;
        }
        mSplashTimer -= seconds;
        if (mSplashTimer > 0f)
        {
            return;
        }
        mLoadScreenTimer -= seconds;
        if (mLoadScreenTimer <= 0f)
        {
            mLoadScreenTimer = _LoadScreenTime;
            RequestPicture();
        }
    }

    private void RequestPicture()
    {
        if (mBackground != null && LoadScreenData.GetLoadScreenWithTag(PREFETCH_TAG) is { } picture)
        {
            ResourceManager.Load(picture.Name, OnPictureLoaded, ResourceType.IMAGE);
        }
    }

    private void OnPictureLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent != ResourceLoadEvent.COMPLETE)
        {
            return;
        }
        if (inObject is Texture texture && mBackground != null)
        {
            mBackground.pTexture = texture;
            mBackground.pTextureColor = Color.White;
            // Must come before the assignment below, because ReleasePicture unloads whatever
            // mPictureURL still names, here the previous picture.
            ReleasePicture();
            mPictureURL = inURL;
        }
        else
        {
            // Nothing will show this result or remember its URL, so it is unloaded at once.
            ResourceManager.Unload(inURL, splitURL: false);
        }
    }

    private void ReleasePicture()
    {
        ResourceManager.Unload(mPictureURL, splitURL: false);
        mPictureURL = "";
    }

    private void ShowHints()
    {
        List<LocaleString> texts = [];
        float delay = 0f;
        LoadingTextData.pInstance.GetLoadTextData(LoadingTextType.PREFETCH, "", ref texts, ref delay);
        if (texts.Count > 0)
        {
            Utilities.Shuffle(texts);
            StartRoutine(ShowHints(texts, delay));
        }
    }

    private IEnumerator ShowHints(List<LocaleString> texts, float delay)
    {
        // Goes through the shuffled texts once; the last one then stays on the screen.
        foreach (LocaleString text in texts)
        {
            if (mDownloadMessage != null)
            {
                mDownloadMessage.pText = text.GetLocalizedString();
            }
            yield return Wait.Seconds(delay);
        }
    }
}
