using System.Linq;
using Veltrix.Sounds;
using Veltrix.Tutorials;
using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>The screen where the player dresses the figure. Chosen items are put on at once, and the changes are saved however the screen is left.</summary>
public partial class UIAvatarCustomization : UI
{
    public const string TEXTURE_TYPE_DECAL = "Decal";

    public UIAvatarDisplay _UIAvatarDisplay;
    public UIAvatarItemsMenu _ItemsMenu;

    /// <summary>Menu of the body parts; its template is a toggle button.</summary>
    public UIMenu _PartCategoriesMenu;

    public UIToggleButton _HairColorButton;
    public UIToggleButton _EyeColorButton;
    public UIToggleButton _SkinColorButton;
    public UIColorPicker _ColorPickerUI;
    public PartSuperCategory[] _PartSuperCategories = [];

    /// <summary>The tabs, one for each body part.</summary>
    public AvatarPartTab[] _PartTabs = [];

    public bool _ShowNameOnCategories;

    /// <summary>Configuration key of the scene that comes next.</summary>
    public string _LevelToLoadOnClose = "";

    /// <summary>The group that is shown first, and the part that is open; if empty, the first ones.</summary>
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

    /// <summary>Whether the figure was still loading in the last frame.</summary>
    private bool mWasLoading;

    public AvatarCustomization pAvatarCustomization => mAvatarCustomization ??= new AvatarCustomization();

    public CustomAvatarState? pCustomAvatar => pAvatarCustomization.pCustomAvatar;

    /// <summary>Saves the changes of a player who logs out while the screen is open.</summary>
    public static void LogOut()
    {
        foreach (UIAvatarCustomization screen in Finder.AllOfType<UIAvatarCustomization>())
        {
            screen.SaveAvatarCustomization();
        }
    }

    /// <summary>Saves the changes and shows the player's own figure again.</summary>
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
        // Nothing can be put on before the figure is loaded.
        pState = WidgetState.NOT_INTERACTIVE;
        ShowSuperCategory(Array.Find(_PartSuperCategories, superCategory => superCategory._Name == _DefaultSuperCategory) ?? _PartSuperCategories[0]);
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
            // Newly loaded parts don't have the chosen colours yet.
            mWasLoading = false;
            MarkDirty();
        }
        PutOnPendingItem();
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

    /// <summary>Leaves the screen, as soon as the figure wears the last chosen item.</summary>
    protected virtual void OnClose()
    {
        mIsClosing = mPendingItem is not null;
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
        if (GameConfig.GetKeyData(_LevelToLoadOnClose) is { } sceneName)
        {
            ResourceManager.LoadLevel(sceneName);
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

    /// <summary>Shows a copy of the figure on the turntable.</summary>
    private void Begin()
    {
        AvatarCustomization customization = pAvatarCustomization;
        customization.SetAvatarData(AvatarData.pInstance);
        customization.pPrevPosition = AvAvatar.GetPosition();
        customization.LoadAvatarForPreview(AvatarData.GetGender() == Gender.Male, "PfAvatarSubstance", OutOfSight, new Vector3(0.8f), out _);
        // An outfit from an earlier visit is removed like one that is chosen now.
        mUpdatedManyParts = AvatarData.IsDefaultSaved();
        MarkDirty();
        ShowColors();
        _ItemsMenu.SelectWornItem();
        _UIAvatarDisplay.PositionAvatar();
        pState = WidgetState.INTERACTIVE;
        PlayTutorial();
    }

    private void OnSceneLeft(string sceneName) => SaveAvatarCustomization();

    /// <summary>Shows the buttons for a group of body parts, and selects one.</summary>
    private void ShowSuperCategory(PartSuperCategory superCategory)
    {
        _PartCategoriesMenu.ClearChildren();
        foreach (PartCategory category in superCategory._Categories)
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
                VlxDebug.LogError($"{Name} has no tab for {category._PartName}: the category is disabled.");
                button.pState = WidgetState.DISABLED;
            }
        }
        PartCategory[] availableCategories = Array.FindAll(superCategory._Categories, category => FindTab(category._PartName) is not null);
        PartCategory? firstCategory = Array.Find(availableCategories, category => category._PartName == _DefaultPartName)
            ?? availableCategories.FirstOrDefault();
        UIToggleButton? first = firstCategory?._Button;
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
