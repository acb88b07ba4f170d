using Veltrix.Ui;

namespace Veltrix.LoadScreens;

public partial class UILoading
{
    private const string ENGLISH = "en-US";

    /// <summary>The English picture; those of the other languages lie beside it.</summary>
    private const string mImagePath = "RS_DATA/LoadScreen_en-US.png";

    /// <summary>Shows the picture; a sprite on its image, a downloaded picture on the raw image above that.</summary>
    public UIWidget? _LoadScreenBackground;

    public string _LoadScreenDataFileName = "RS_DATA/LoadScreenData.xml";
    public bool _GetGenderFromUserInfo = true;

    /// <summary>The pictures that take turns.</summary>
    public List<Sprite> _Screens = [];

    /// <summary>For the first load screen of a run.</summary>
    public Sprite? _WelcomeSprite;

    public Sprite? _WelcomeBackSprite;

    /// <summary>For the first load screen of players who came by way of a partner.</summary>
    public List<PartnerLoadingSprite> _PartnerSprite = [];

    private static int mCurScreenIdx;
    private static int[]? mSplashScreenIndexArray;
    private static bool mShowWelcome = true;
    private static Texture? mLocalizedLoadingTexture;

    private bool mGetLoadingScreen = true;
    private bool mCanUpdateLoadScreen;
    private Texture? mLoadScreenImage;
    private LoadScreen? mLoadScreen;

    /// <summary>Whether the picture in the player's language is there, or can't be had.</summary>
    public static bool pLocalizedTextureReady { get; private set; }

    /// <summary>Fetches the picture in the player's language; the English one is built in.</summary>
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
        Sprite? ofPartner = string.IsNullOrEmpty(partner)
            ? null
            : _PartnerSprite.Find(entry => string.Equals(entry._Partner, partner, StringComparison.OrdinalIgnoreCase))?._Sprite;
        if (ofPartner != null)
        {
            Show(ofPartner);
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

    /// <summary>Asks the catalogue for a picture as soon as it can answer, and shows that when it has come.</summary>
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

    private void LetGoOfPicture()
    {
        if (mLoadScreen is not null)
        {
            ResourceManager.Unload(mLoadScreen.Name, splitURL: false);
        }
    }

    /// <summary>Shows the downloaded picture; without one, the next of those that take turns.</summary>
    private void ShowNextPicture()
    {
        if (mLoadScreenImage != null)
        {
            Show(mLoadScreenImage);
        }
        else if (mSplashScreenIndexArray is { } order && _Screens.Count > 0)
        {
            // Another load screen can have made the order out of more pictures.
            Show(_Screens[order[mCurScreenIdx] % _Screens.Count]);
            mCurScreenIdx = (mCurScreenIdx + 1) % order.Length;
        }
    }

    private void Show(Sprite sprite)
    {
        if (_LoadScreenBackground != null)
        {
            _LoadScreenBackground.pSprite = sprite;
            ShowRaw(null);
        }
    }

    private void Show(Texture picture)
    {
        if (_LoadScreenBackground != null)
        {
            ShowRaw(picture);
        }
    }

    private void ShowRaw(Texture? picture)
    {
        UIWidget background = _LoadScreenBackground!;
        if (background._RawImageBackground != null)
        {
            background.pTexture = picture;
            background.pTextureColor = background.pTextureColor.WithAlpha(picture == null ? 0f : 1f);
        }
    }
}

/// <summary>The picture for the players of a partner.</summary>
public class PartnerLoadingSprite
{
    public string _Partner = "";
    public Sprite? _Sprite;
}
