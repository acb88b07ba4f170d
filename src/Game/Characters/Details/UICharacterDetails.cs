using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>All about one character, on the whole screen: who it is, what it does, how strong it is, and what comes next.</summary>
public partial class UICharacterDetails : UI
{
    /// <summary>The level is written, and only earned stars are filled. Whoever wants it otherwise says so before the screen opens.</summary>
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

    /// <summary>What the tabs lie on. It reaches further down when nothing stands below it.</summary>
    public ElementRect? _Sheet;
    public SceneObject? _ButtonRow;
    public List<CharacterSubTypeDetails> _CharSubTypeDetailsList = [];
    public string _CharacterAnimTrigger = "";
    public string _CharacterDefaultTrigger = "";

    private float mSheetBottom;

    /// <summary>The player closes the screen.</summary>
    public static event Action? OnHandleClose;

    private static CharacterTrainingManager pManager => CharacterTrainingManager.pInstance!;

    /// <summary>The next character is shown as it is, not at its best as in the album.</summary>
    public static void ForgetAlbum() => (_ShowLevel, _ShowMaxStarFilled) = (true, false);

    /// <summary>Fills the screen with the character that the manager has at hand.</summary>
    public void ShowCharacter()
    {
        TrainingTutorialManager.PointAt(_BtnTrain);
        ShowName();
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
            // The panel for evolving covers the tab that is open, and uncovers it again.
            return;
        }
        // What is switched on fills itself anew.
        foreach (SceneObject? content in (SceneObject?[])[OwnerOf(_GeneralUI), OwnerOf(_RunesUI), OwnerOf(_DetailsUI), _AscendObject])
        {
            Switch(content, on: false);
        }
        if (_RuneWheelWidget != null)
        {
            _RuneWheelWidget.pVisible = (currentTab is CharacterTab.RUNES or CharacterTab.DETAILS) && !pManager.pDisableRuneButtons;
        }
        (SceneObject? shown, UIButton? button) = currentTab switch
        {
            CharacterTab.RUNES => (OwnerOf(_RunesUI), _BtnRunes),
            CharacterTab.DETAILS => (OwnerOf(_DetailsUI), _BtnDetails),
            CharacterTab.ASCEND => (_AscendObject, null),
            _ => (OwnerOf(_GeneralUI), _BtnGeneral),
        };
        Switch(shown, on: true);
        if (button is UIToggleButton toggle && toggle != null)
        {
            toggle.pChecked = true;
        }
    }

    public void ShowGeneralUI() => ShowTab(CharacterTab.GENERAL);

    /// <summary>Comes in with a flourish, or is simply there.</summary>
    public void ShowEffect(bool popUpAnim)
    {
        string trigger = popUpAnim ? _CharacterAnimTrigger : _CharacterDefaultTrigger;
        GraphPlayer? motion = Get<GraphPlayer>();
        if (motion != null && motion.HasParameter(trigger))
        {
            motion.SetTrigger(trigger);
        }
    }

    /// <summary>The screen has come in.</summary>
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

    protected override void OnDisabled() => ForgetAlbum();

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

    private static void Switch(SceneObject? content, bool on)
    {
        if (content != null)
        {
            content.IsActive = on;
        }
    }

    private void OnRunesChanged(UserItemData rune, int slot) => UpdateCharacterStats();

    private void OnRuneUpgraded(UserItemData rune, UpgradeResult result)
    {
        if (result == UpgradeResult.SUCCESS)
        {
            UpdateCharacterStats();
        }
    }

    /// <summary>Shows what can be done with the character; a button without its panel would lead nowhere.</summary>
    private void ShowButtons()
    {
        Switch(_BtnRunes == null ? null : _BtnRunes.Owner, !pManager.pDisableRuneButtons);
        Switch(_BtnTrain == null ? null : _BtnTrain.Owner, !pManager.pDisableTrainButtons && _TrainingUI != null);
        Switch(_BtnAscend == null ? null : _BtnAscend.Owner, !pManager.pDisableEvolveButtons && _AscendUI != null);
        Switch(_FeedContainer, !pManager.pDisableFeedContainer);
        bool hasButtons = ((UIButton?[])[_BtnTrain, _BtnAscend]).Any(static button => button != null && button.Owner.IsActive);
        Switch(_ButtonRow, hasButtons);
        if (_Sheet != null)
        {
            _Sheet.OffsetMin = _Sheet.OffsetMin with { Y = hasButtons ? mSheetBottom : _Sheet.OffsetMin.X };
        }
    }
}

/// <summary>The name of a kind of characters.</summary>
public class CharacterSubTypeDetails
{
    public CharacterSubType _CharacterType;
    public LocaleString _CharacterName = new("");
}
