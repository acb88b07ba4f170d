using System.Linq;
using Veltrix.Sounds;
using Veltrix.Tutorials;
using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>
/// The screen on which the player's figure is dressed. What is chosen is worn at once, and kept when the screen is left,
/// whichever way that happens.
/// </summary>
public partial class UIAvatarCustomization : UI
{
    public const string TEXTURE_TYPE_DECAL = "Decal";

    public UIAvatarDisplay _UIAvatarDisplay;
    public UIAvatarItemsMenu _ItemsMenu;

    /// <summary>The places of the body; its template is a toggle.</summary>
    public UIMenu _PartCategoriesMenu;

    public UIToggleButton _HairColorButton;
    public UIToggleButton _EyeColorButton;
    public UIToggleButton _SkinColorButton;
    public UIColorPicker _ColorPickerUI;
    public PartSuperCategory[] _PartSuperCategories = [];

    /// <summary>What each place of the body changes.</summary>
    public AvatarPartTab[] _PartTabs = [];

    public bool _ShowNameOnCategories;

    /// <summary>The configuration's key for the scene that comes next.</summary>
    public string _LevelToLoadOnClose = "";

    /// <summary>Which places are shown first, and which of them is open; the first ones if they are left out.</summary>
    public string _DefaultSuperCategory = "";
    public string _DefaultPartName = "";

    public TutorialManager? _TutorialManager;
    public AudioSequencer _ShortIntroVO = new();

    private static readonly Vector3 OutOfSight = new(0f, 5000f, 0f);

    private AvatarCustomization? mAvatarCustomization;
    private UIToggleButton mSelectedColorButton;
    private bool mIsInitDone;
    private bool mModified;
    private bool mIsClosing;

    /// <summary>The figure was being dressed in the last frame.</summary>
    private bool mWasLoading;

    public AvatarCustomization pAvatarCustomization => mAvatarCustomization ??= new AvatarCustomization();

    public CustomAvatarState? pCustomAvatar => pAvatarCustomization.pCustomAvatar;

    /// <summary>Keeps what a player has chosen who signs out while the screen is open.</summary>
    public static void SignOut()
    {
        foreach (UIAvatarCustomization screen in Finder.AllOfType<UIAvatarCustomization>())
        {
            screen.SaveAvatarCustomization();
        }
    }

    /// <summary>Keeps what was chosen, and brings the player's own figure back.</summary>
    public void SaveAvatarCustomization()
    {
        if (mAvatarCustomization is not { } customization || !AvatarData.pInitialized)
        {
            return;
        }
        _UIAvatarDisplay.ReleaseAvatar();
        AvatarData.SetDontDestroyOnBundles(true);
        if (mModified)
        {
            mModified = false;
            customization.SaveCustomAvatar();
        }
        else
        {
            customization.SwapAvatars();
        }
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        ResourceManager.LoadLevelStarted += OnSceneLeft;
        _ColorPickerUI.OnColorSelected += OnColorSelected;
        _ItemsMenu.OnItemsListed += OnItemsListed;
        mSelectedColorButton = _EyeColorButton;
        _ColorPickerUI.SetSkinColorPickersVisibility(false);
        // Nothing can be put on before the figure is there.
        pState = WidgetState.NOT_INTERACTIVE;
        ShowSuperCategory(Array.Find(_PartSuperCategories, shown => shown._Name == _DefaultSuperCategory) ?? _PartSuperCategories[0]);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ResourceManager.LoadLevelStarted -= OnSceneLeft;
    }

    protected override void OnQuitting() => SaveAvatarCustomization();

    protected override void OnFrame()
    {
        if (!AvatarData.pIsReady)
        {
            mWasLoading = true;
            return;
        }
        if (!mIsInitDone)
        {
            mIsInitDone = true;
            Begin();
        }
        if (mWasLoading)
        {
            // What is new on the figure has its own colours.
            mWasLoading = false;
            MarkDirty();
        }
        PutOnLater();
        pAvatarCustomization.DoUpdate();
        if (mIsClosing)
        {
            OnClose();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _EyeColorButton || widget == _HairColorButton || widget == _SkinColorButton)
        {
            mSelectedColorButton = (UIToggleButton)widget;
            _ColorPickerUI.SetSkinColorPickersVisibility(widget == _SkinColorButton);
        }
        else if (_BackButton != null && widget == _BackButton)
        {
            OnClose();
        }
    }

    /// <summary>Leaves the screen, as soon as the figure wears what was chosen last.</summary>
    protected virtual void OnClose()
    {
        mIsClosing = mNext is not null;
        if (mIsClosing)
        {
            pState = WidgetState.NOT_INTERACTIVE;
            return;
        }
        SaveAvatarCustomization();
        LoadNextScene();
    }

    protected virtual void LoadNextScene()
    {
        if (GameConfig.GetKeyData(_LevelToLoadOnClose) is { } next)
        {
            ResourceManager.LoadLevel(next);
        }
    }

    protected void PlayTutorial()
    {
        if (_TutorialManager != null && !_TutorialManager.TutorialComplete())
        {
            _TutorialManager.PlayTutorial();
        }
        else
        {
            _ShortIntroVO.Play(Owner);
        }
    }

    /// <summary>Puts a copy of the figure on the turntable.</summary>
    private void Begin()
    {
        AvatarCustomization customization = pAvatarCustomization;
        customization.SetAvatarData(AvatarData.pInstance);
        customization.pPrevPosition = AvAvatar.GetPosition();
        customization.LoadAvatarForPreview(AvatarData.GetGender() == Gender.Male, "PfAvatarSubstance", OutOfSight, new Vector3(0.8f), out _);
        // An outfit of the last time comes off like one of this time.
        mUpdatedManyParts = AvatarData.IsDefaultSaved();
        MarkDirty();
        ShowColors();
        _ItemsMenu.MarkWorn();
        _UIAvatarDisplay.PositionAvatar();
        pState = WidgetState.INTERACTIVE;
        PlayTutorial();
    }

    private void OnSceneLeft(string next) => SaveAvatarCustomization();

    /// <summary>Shows places of the body, and opens one.</summary>
    private void ShowSuperCategory(PartSuperCategory shown)
    {
        _PartCategoriesMenu.ClearChildren();
        foreach (PartCategory category in shown._Categories)
        {
            if (_PartCategoriesMenu.AddWidget(category._PartName) is not UIToggleButton button)
            {
                continue;
            }
            category._Button = button;
            button.pData = category;
            button.pIconSprite = category._Icon;
            if (_ShowNameOnCategories)
            {
                button.pText = category._PartName;
            }
            if (FindTab(category._PartName) is null)
            {
                VlxDebug.LogError($"{Name} has no tab for {category._PartName}: nothing can be chosen there.");
                button.pState = WidgetState.DISABLED;
            }
        }
        PartCategory[] open = Array.FindAll(shown._Categories, category => FindTab(category._PartName) is not null);
        UIToggleButton? first = (Array.Find(open, category => category._PartName == _DefaultPartName) ?? open.FirstOrDefault())?._Button;
        if (first != null)
        {
            first.pChecked = true;
            _PartCategoriesMenu.pSelectedWidget = first;
        }
    }

    private AvatarPartTab? FindTab(string partType) => Array.Find(_PartTabs, tab => tab._PrtTypeName == partType);

    private void MarkDirty()
    {
        if (pCustomAvatar is { } look)
        {
            look.mIsDirty = true;
        }
    }
}
