using Veltrix.Ui;

namespace Veltrix.LoadScreens;

public partial class UILoading
{
    private const string ENGLISH = "en-US";

    /// <summary>The English image; those for other languages are in the same folder.</summary>
    private const string mImagePath = "RS_DATA/LoadScreen_en-US.png";

    /// <summary>Shows the image: a sprite as its background, or a downloaded texture in front of that.</summary>
    public UIWidget? _LoadScreenBackground;

    public string _LoadScreenDataFileName = "RS_DATA/LoadScreenData.xml";
    public bool _GetGenderFromUserInfo = true;

    /// <summary>Built-in images, which are shown in turn.</summary>
    public List<Sprite> _Screens = [];

    /// <summary>For the first load screen after the start of the game.</summary>
    public Sprite? _WelcomeSprite;

    public Sprite? _WelcomeBackSprite;

    /// <summary>
    /// Images for players who came through a partner, instead of the welcome image. Only for players who have logged in before the
    /// first load screen.
    /// </summary>
    public List<PartnerLoadingSprite> _PartnerSprite = [];

    /// <summary>Position in <see cref="mSplashScreenIndexArray"/>, the random order in which the built-in images are shown.</summary>
    private static int mCurScreenIdx;
    private static int[]? mSplashScreenIndexArray;
    private static bool mShowWelcome = true;
    private static Texture? mLocalizedLoadingTexture;

    /// <summary>Whether to choose an image from the catalogue. <see cref="mCanUpdateLoadScreen"/> is set when it has loaded or failed.</summary>
    private bool mGetLoadingScreen = true;
    private bool mCanUpdateLoadScreen;
    private Texture? mLoadScreenImage;
    private LoadScreen? mLoadScreen;

    /// <summary>Whether the image in the player's language has loaded or failed.</summary>
    public static bool pLocalizedTextureReady { get; private set; }

    /// <summary>Loads the image in the player's language; the English one is built in.</summary>
    public static void LoadLocalizedLoadingScreen()
    {
        string language = LocaleData.pIsReady ? Utilities.GetLocaleLanguage() : "";
        if (language is "" or ENGLISH)
        {
            pLocalizedTextureReady = true;
            return;
        }
        ResourceManager.Load(mImagePath.Replace(ENGLISH, language, StringComparison.Ordinal), OnLocalizedPicture, ResourceType.IMAGE, inDontDestroy: true);
    }

    private static void OnLocalizedPicture(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ResourceLoadEvent.COMPLETE)
        {
            mLocalizedLoadingTexture = inObject as Texture;
        }
        pLocalizedTextureReady |= inEvent.IsFinal();
    }

    private void ShowFirstPicture()
    {
        if (_Screens.Count > 0)
        {
            mSplashScreenIndexArray ??= Utilities.GenerateShuffledInts(_Screens.Count);
        }
        if (!mShowWelcome)
        {
            mLoadScreenImage = mLocalizedLoadingTexture;
            ShowNextPicture();
            return;
        }
        string? partner = UserInfo.pInstance?.Partner;
        Sprite? partnerSprite = string.IsNullOrEmpty(partner)
            ? null
            : _PartnerSprite.Find(entry => string.Equals(entry._Partner, partner, StringComparison.OrdinalIgnoreCase))?._Sprite;
        if (partnerSprite != null)
        {
            // mShowWelcome stays set, so that the next load screen begins with this image too.
            Show(partnerSprite);
            return;
        }
        mShowWelcome = false;
        Sprite? welcome = _WelcomeSprite != null ? _WelcomeSprite : _WelcomeBackSprite;
        if (welcome != null)
        {
            Show(welcome);
        }
        else
        {
            ShowNextPicture();
        }
    }

    /// <summary>Requests an image from the catalogue as soon as that is ready, and shows it when it is loaded.</summary>
    private void UpdatePicture()
    {
        if (mGetLoadingScreen && LoadScreenData.pIsReady)
        {
            mLoadScreen = LoadScreenData.GetLoadScreen(getPriorityLoadScreen: true);
            if (mLoadScreen is not null)
            {
                mGetLoadingScreen = false;
                SetAreas(mLoadScreen.Area ?? []);
                ResourceManager.Load(mLoadScreen.Name, OnPicture, inDontDestroy: true);
            }
            else if (mSplashScreenIndexArray is not null)
            {
                mGetLoadingScreen = false;
                ShowNextPicture();
            }
        }
        if (mCanUpdateLoadScreen)
        {
            mCanUpdateLoadScreen = false;
            ShowNextPicture();
        }
    }

    private void OnPicture(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ResourceLoadEvent.COMPLETE && inObject is Texture picture)
        {
            mLoadScreenImage = picture;
        }
        mCanUpdateLoadScreen |= inEvent.IsFinal();
    }

    private void UnloadPicture()
    {
        if (mLoadScreen is not null)
        {
            ResourceManager.Unload(mLoadScreen.Name, splitURL: false);
        }
    }

    /// <summary>Shows the downloaded image, or else the next built-in one.</summary>
    private void ShowNextPicture()
    {
        if (mLoadScreenImage != null)
        {
            Show(mLoadScreenImage);
        }
        else if (mSplashScreenIndexArray is { } order && _Screens.Count > 0)
        {
            // The order may come from another load screen with more images.
            Show(_Screens[order[mCurScreenIdx] % _Screens.Count]);
            mCurScreenIdx = (mCurScreenIdx + 1) % order.Length;
        }
    }

    private void Show(Sprite sprite)
    {
        if (_LoadScreenBackground != null)
        {
            _LoadScreenBackground.pSprite = sprite;
            ShowTexture(null);
        }
    }

    private void Show(Texture picture)
    {
        if (_LoadScreenBackground != null)
        {
            ShowTexture(picture);
        }
    }

    private void ShowTexture(Texture? picture)
    {
        UIWidget background = _LoadScreenBackground!;
        if (background._RawImageBackground != null)
        {
            background.pTexture = picture;
            background.pTextureColor = background.pTextureColor.WithAlpha(picture == null ? 0f : 1f);
        }
    }
}

/// <summary>The load screen image for players who came through a partner.</summary>
public class PartnerLoadingSprite
{
    public string _Partner = "";
    public Sprite? _Sprite;
}
