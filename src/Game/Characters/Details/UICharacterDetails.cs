using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>The full-screen details of a character: who it is, its abilities, its strength and how it can grow.</summary>
public partial class UICharacterDetails : UI
{
    /// <summary>Whether the level is shown, and whether all stars are filled instead of only the earned ones. Set both before the screen opens.</summary>
    public static bool _ShowLevel = true;
    public static bool _ShowMaxStarFilled;

    public UI? _GeneralUI;
    public UiRunesTab? _RunesUI;
    public UiDetailsTab? _DetailsUI;
    public SceneObject? _AscendObject;
    public UiRuneWheel? _RuneWheelWidget;
    public UIButton? _BtnRunes;
    public UIButton? _BtnAscend;
    public UIButton? _BtnTrain;
    public UIToggleButton? _BtnGeneral;
    public UIToggleButton? _BtnDetails;
    public UIButton? _BtnClose;
    public SceneObject? _FeedContainer;
    public UICharacterTraining? _TrainingUI;
    public UICharacterTraining? _AscendUI;
    public UICharactersMenu? _TraininMenu;
    public UICharactersMenu? _AscendMenu;

    /// <summary>Background of the tabs. It reaches further down when there are no buttons below it.</summary>
    public ElementRect? _Sheet;
    public SceneObject? _ButtonRow;
    public List<CharacterSubTypeDetails> _CharSubTypeDetailsList = [];
    public string _CharacterAnimTrigger = "";
    public string _CharacterDefaultTrigger = "";

    private float mSheetBottom;

    /// <summary>Raised when the player closes the screen.</summary>
    public static event Action? OnHandleClose;

    private static CharacterTrainingManager pManager => CharacterTrainingManager.pInstance!;

    /// <summary>Restores the default display. The codex changes it to show characters at their best.</summary>
    public static void ResetDisplayOptions() => (_ShowLevel, _ShowMaxStarFilled) = (true, false);

    /// <summary>Shows the character that is selected in <see cref="CharacterTrainingManager"/>.</summary>
    public void ShowCharacter()
    {
        TrainingTutorialManager.PointAt(_BtnTrain);
        UpdateStats();
        ShowButtons();
        if (_RuneWheelWidget != null && pManager.pCurrentCharacterItem is { } character)
        {
            _RuneWheelWidget.Setup(pManager.GetEquippedRunes(character));
        }
    }

    public void ShowTab(CharacterTab currentTab)
    {
        if (currentTab == CharacterTab.ASCEND && _AscendObject == null)
        {
            // The panel for ascending only covers the open tab.
            return;
        }
        // A tab updates its content when it is activated, so deactivate all of them first.
        foreach (SceneObject? content in (SceneObject?[])[OwnerOf(_GeneralUI), OwnerOf(_RunesUI), OwnerOf(_DetailsUI), _AscendObject])
        {
            SetActive(content, isActive: false);
        }
        if (_RuneWheelWidget != null)
        {
            _RuneWheelWidget.pVisible = (currentTab is CharacterTab.RUNES or CharacterTab.DETAILS) && !pManager.pDisableRuneButtons;
        }
        (SceneObject? shownContent, UIButton? button) = currentTab switch
        {
            CharacterTab.RUNES => (OwnerOf(_RunesUI), _BtnRunes),
            CharacterTab.DETAILS => (OwnerOf(_DetailsUI), _BtnDetails),
            CharacterTab.ASCEND => (_AscendObject, null),
            _ => (OwnerOf(_GeneralUI), _BtnGeneral),
        };
        SetActive(shownContent, isActive: true);
        if (button is UIToggleButton toggle && toggle != null)
        {
            toggle.pChecked = true;
        }
    }

    public void ShowGeneralUI() => ShowTab(CharacterTab.GENERAL);

    /// <summary>Plays the opening animation, or shows the screen without one.</summary>
    public void ShowEffect(bool popUpAnim)
    {
        string trigger = popUpAnim ? _CharacterAnimTrigger : _CharacterDefaultTrigger;
        GraphPlayer? animator = Get<GraphPlayer>();
        if (animator != null && animator.HasParameter(trigger))
        {
            animator.SetTrigger(trigger);
        }
    }

    /// <summary>Called when the opening animation has ended.</summary>
    public void OnPopupEffectDone() => AscendTutorialManager.Advance(AscendTutorialManager.DETAILS);

    protected override void OnInitialize()
    {
        base.OnInitialize();
        mSheetBottom = _Sheet == null ? 0f : _Sheet.OffsetMin.Y;
        if (CharacterTrainingManager.pInstance != null)
        {
            pManager._OnRuneEquipped += OnRunesChanged;
            pManager._OnRuneUnequipped += OnRunesChanged;
            pManager._OnRuneUpgradeResult += OnRuneUpgraded;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget != _BtnAscend)
        {
            pManager.SetAscendState();
        }
        if (widget == _BtnTrain)
        {
            TrainingTutorialManager.PointAt(null);
            pManager.ShowTrainingUI(TrainingType.TRAIN);
        }
        else if (widget == _BtnGeneral)
        {
            pManager.pCurrentTab = CharacterTab.GENERAL;
        }
        else if (widget == _BtnRunes)
        {
            pManager.pCurrentTab = CharacterTab.RUNES;
        }
        else if (widget == _BtnDetails)
        {
            pManager.pCurrentTab = CharacterTab.DETAILS;
        }
        else if (widget == _BtnAscend)
        {
            pManager.ShowTrainingUI(TrainingType.EVOLVE);
            pManager.pCurrentTab = CharacterTab.ASCEND;
        }
        else if (widget == _BtnClose)
        {
            OnHandleClose?.Invoke();
        }
    }

    protected override void OnDisabled() => ResetDisplayOptions();

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ReleaseBackground();
        if (CharacterTrainingManager.pInstance != null)
        {
            pManager._OnRuneEquipped -= OnRunesChanged;
            pManager._OnRuneUnequipped -= OnRunesChanged;
            pManager._OnRuneUpgradeResult -= OnRuneUpgraded;
        }
    }

    private static SceneObject? OwnerOf(UI? screen) => screen == null ? null : screen.Owner;

    private void OnRunesChanged(UserItemData rune, int slot) => UpdateCharacterStats();

    private void OnRuneUpgraded(UserItemData rune, UpgradeResult result)
    {
        if (result == UpgradeResult.SUCCESS)
        {
            UpdateCharacterStats();
        }
    }

    /// <summary>Shows the buttons that can be used for the character. A button without its panel is hidden.</summary>
    private void ShowButtons()
    {
        SetActive(_BtnRunes, !pManager.pDisableRuneButtons);
        SetActive(_BtnTrain, !pManager.pDisableTrainButtons && _TrainingUI != null);
        SetActive(_BtnAscend, !pManager.pDisableEvolveButtons && _AscendUI != null);
        SetActive(_FeedContainer, !pManager.pDisableFeedContainer);
        bool hasButtons = ((UIButton?[])[_BtnTrain, _BtnAscend]).Any(static button => button != null && button.Owner.IsActive);
        SetActive(_ButtonRow, hasButtons);
        if (_Sheet != null)
        {
            // Without buttons, the sheet's lower margin is as wide as its left one.
            _Sheet.OffsetMin = _Sheet.OffsetMin with { Y = hasButtons ? mSheetBottom : _Sheet.OffsetMin.X };
        }
    }
}

/// <summary>Name of a subtype of characters.</summary>
public class CharacterSubTypeDetails
{
    public CharacterSubType _CharacterType;
    public LocaleString _CharacterName = new("");
}
