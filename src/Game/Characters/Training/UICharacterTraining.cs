/*
 * Serves training and ascension with one panel and asks the manager which of the two applies
 * whenever it matters. Enabling the panel resets title, bars, price, button, sort menu and notices
 * for the manager's current character; the public methods then update price, experience and level
 * preview while cards are being chosen. Clicks leave through the callback properties, except that
 * closing calls the manager directly. Character and chosen cards are read from the manager each
 * time, so the panel itself remembers little more than the timer of a running notice.
 */
using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>
/// Panel on which the player chooses cards for training or ascension and sees what they bring and cost. It only reports clicks; <see
/// cref="CharacterTrainingManager"/> handles them.
/// </summary>
public partial class UICharacterTraining : UICharacterGrowth
{
    public UIWidget? _TitleWidget;
    /// <summary>
    /// OnEnabled activates one of the two bars and deactivates the other, so the button in use is
    /// the one that belongs to the current training type.
    /// </summary>
    public SceneObject? _TrainBottomBar;
    public SceneObject? _EvolveBottomBar;
    public UIButton? _TrainBtn;
    public UIButton? _EvolveBtn;
    public UIButton? _CloseBtn;

    /// <summary>The price with its coin icon, or a hint while there is no price.</summary>
    public UIWidget? _TrainPrice;
    public UIWidget? _FeedXPWidget;
    public UIProgressBar? _XPProgressBar;

    /// <summary>Lies under <see cref="_XPProgressBar"/>; the part that stays visible is what the chosen cards add.</summary>
    public UIProgressBar? _FeedXPProgressBar;
    public UIWidget? _MaxLevelWidget;
    public UIWidget? _MaxCardSelectedWidget;
    public UIWidget? _ElementalWidget;

    /// <summary>Shows how much stronger the character becomes.</summary>
    public UIWidget? _GainWidget;
    public UIDropDown? _DropDownUI;
    public LocaleString _TrainTitleText = new("Select Heroes to Train with:");
    public LocaleString _EvolveTitleText = new("Select Heroes to use for Evolution:");

    private const float NOTICE_TIME = 1.6f;

    /// <summary>
    /// Timer that hides the current notice. It is kept so that a new notice can stop it; otherwise
    /// the old timer would hide the new notice too early.
    /// </summary>
    private Routine? mNotice;

    /// <summary>
    /// While this is null, a click on the train button has no effect: the button stays enabled and
    /// no loading gear appears, as nobody would remove it.
    /// </summary>
    public Action? OnHandleTrain { get; set; }

    public Action? OnHandleEvolve { get; set; }

    /// <summary>
    /// Receives the name of the clicked menu widget. FillDropDown creates these widgets from the
    /// names of ItemSorting.SortingType.
    /// </summary>
    public Action<string>? OnHandleSortingSelected { get; set; }

    public Action<EvolveCardRequirements>? OnHandleAscendRequired { get; set; }

    public Action<UserItemData>? OnItemSelected { get; set; }

    private static bool pIsEvolving => pManager.pType == TrainingType.EVOLVE;

    /// <summary>Enables the button only while cards are chosen.</summary>
    public void UpdateButtonState()
    {
        // Only the button of the current type is updated; the other one lies in the bar that
        // OnEnabled has switched off.
        UIButton? button = pIsEvolving ? _EvolveBtn : _TrainBtn;
        if (button != null)
        {
            button.pState = pManager.pSelectedItems.Count > 0 ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        }
    }

    /// <summary>Shows the price, or a hint about helpers if it is null.</summary>
    public void ShowPrice(int? price)
    {
        if (_TrainPrice != null)
        {
            // A price of 0 still counts as a price and is shown as a number with the icon; only
            // null brings the hint and hides the icon.
            _TrainPrice.pText = price is { } coins ? GameUtilities.FormatNumber(coins) : pManager._SelectHeroText.GetLocalizedString();
            if (_TrainPrice._Background != null)
            {
                _TrainPrice._Background.Enabled = price is not null;
            }
        }
    }

    public void SetFeedXP(int inTotalFeedXP)
    {
        SetVisible(_FeedXPWidget, inTotalFeedXP > 0);
        // The text is set even for 0, but the widget is hidden then, so "(+0)" isn't seen.
        SetText(_FeedXPWidget, $"(+{GameUtilities.FormatNumber(inTotalFeedXP)})");
    }

    /// <summary>Shows the level that the character reaches with the chosen cards.</summary>
    public void SetPlayerLevel(TrainingPreview preview)
    {
        // Without feed experience the gain is 0, whatever new level the preview holds. For
        // example, level 4 with a new level of 6 gains 2 and shows "Lv.4(+2)"; a gain of 0 shows
        // "Lv.4".
        int gained = preview.pFeedXP > 0 ? preview.pNewLevel - preview.pLevel : 0;
        SetText(_LevelWidget, gained > 0 ? $"Lv.{preview.pLevel}(+{gained})" : $"Lv.{preview.pLevel}");
        if (_FeedXPProgressBar != null)
        {
            // Measured against the current level, not the reached one, because SetUpLevelXP
            // measures the upper bar that way too and the two must share one scale.
            _FeedXPProgressBar.pProgress = preview.pFeedXP > 0 ? LevelProgress.Get(preview.pTotalXP, preview.pLevel, preview.pStarLevel).Share : 0f;
            _FeedXPProgressBar.pState = preview.pIsLastLevelReached ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        }
        SetVisible(_MaxLevelWidget, preview.pIsLastLevelReached);
        // The manager must have a current character when this method is called.
        int id = pManager.pCurrentCharacterItem!.Item.ItemID;
        // Both strengths use the same star level, so the difference comes from the levels alone
        // and is zero when no level is gained.
        ShowGains(CharacterStrength.Of(id, preview.pLevel + gained, preview.pStarLevel) - CharacterStrength.Of(id, preview.pLevel, preview.pStarLevel));
    }

    /// <summary>Shows for a moment that no more cards can be chosen.</summary>
    public void ShowMaxCardSelected() => ShowNotice(_MaxCardSelectedWidget);

    /// <summary>
    /// Leaves the timer running. It hides the widget once more later, which changes nothing, and
    /// ShowNotice stops it before showing a new notice.
    /// </summary>
    public void HideMaxCardSelected() => SetVisible(_MaxCardSelectedWidget, visible: false);

    /// <summary>Shows the character's level and its progress towards the next one.</summary>
    public void SetUpLevelXP()
    {
        if (pManager.pCurrentCharacterItem is not { } character)
        {
            return;
        }
        int level = DataManager.GetLevel(character);
        SetText(_LevelWidget, $"Lv.{level}");
        var progress = LevelProgress.Get(CharacterTrainingManager.GetCharactersXP(character, isForFeed: false), level, DataManager.GetStarLevel(character));
        if (_XPProgressBar != null)
        {
            _XPProgressBar.pText = progress.Text;
            _XPProgressBar.pProgress = progress.Share;
        }
        if (_FeedXPProgressBar != null)
        {
            // Drops an earlier preview, so that only the experience the character already has is
            // visible until SetPlayerLevel is called.
            _FeedXPProgressBar.pProgress = 0f;
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Without a manager, a current character or its data there is nothing to show, and the
        // widgets keep their former content. The instance is checked before the manager's
        // character is read.
        if (CharacterTrainingManager.pInstance == null
            || pManager.pCurrentCharacterItem is not { } character
            || CharacterData.GetDataForInventoryItem(character) is not { } data)
        {
            return;
        }
        SetText(_TitleWidget, (pIsEvolving ? _EvolveTitleText : _TrainTitleText).GetLocalizedString());
        SetActive(_TrainBottomBar, !pIsEvolving);
        SetActive(_EvolveBottomBar, pIsEvolving);
        ShowPrice(null);
        UpdateButtonState();
        if (pIsEvolving)
        {
            BeginAscending();
        }
        else
        {
            SetUpLevelXP();
            // The default value has no gains, which clears what an earlier selection left in the
            // widget.
            ShowGains(default);
        }
        FillDropDown();
        // The panel is reused, so these widgets may still be visible from the last time it was
        // open.
        SetVisible(_FeedXPWidget, visible: false);
        SetVisible(_MaxLevelWidget, visible: false);
        HideMaxCardSelected();
        if (_ElementalWidget != null && GameData.pInstance != null)
        {
            _ElementalWidget.pSprite = GameData.pInstance.GetCharacterElementIconSprite(data.pElementType);
        }
        ShowFigure(data);
        ShowStars(character, (int)data.pStarLevel, isNextMoving: true);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _TrainBtn)
        {
            if (OnHandleTrain is not null)
            {
                // Disabled before the handler runs, so that a second click can't start another
                // training meanwhile. This class doesn't remove the loading gear; the button comes
                // back with UpdateButtonState.
                _TrainBtn.pState = WidgetState.DISABLED;
                UICursorManager.ShowExclusiveLoadingGear(true);
                OnHandleTrain();
            }
        }
        else if (widget == _EvolveBtn)
        {
            OnHandleEvolve?.Invoke();
        }
        else if (widget == _CloseBtn)
        {
            Close();
        }
        else if (widget is UiCardThumbnail slot && _EvolveRequiredCards.Contains(slot))
        {
            SetAscendCard(slot);
        }
        else if (TrainingTutorialManager.pInstance != null && TrainingTutorialManager.pInstance.pPointerTarget == widget && _TrainBtn != null)
        {
            // The player has clicked what the tutorial points at. The pointer moves on to the
            // train button, and the clicked widget stops taking clicks, so that this step can't be
            // repeated.
            TrainingTutorialManager.Advance(TrainingTutorialManager.HELPER);
            TrainingTutorialManager.pInstance.pPointerTarget = _TrainBtn;
            TrainingTutorialManager.pInstance.LockWidget(widget, WidgetState.NOT_INTERACTIVE);
        }
        else if (widget.pParentUI == (_DropDownUI == null ? null : _DropDownUI._Menu))
        {
            OnHandleSortingSelected?.Invoke(widget.Name);
            // Comes after the handler, so that the button matches the cards that are chosen once
            // the sorting is done.
            UpdateButtonState();
        }
    }

    private void ShowGains(CharacterStrength gains) => SetText(_GainWidget, gains.FormatGains());

    private void Close()
    {
        if (_DropDownUI != null)
        {
            _DropDownUI.pIsDropped = false;
        }
        pManager.OnTrainUIClosed();
        Owner.IsActive = false;
        TrainingTutorialManager.ReturnTo(TrainingTutorialManager.HELPER, pManager.pCharacterDetailsUI == null ? null : pManager.pCharacterDetailsUI._BtnTrain);
    }

    private void FillDropDown()
    {
        if (_DropDownUI == null)
        {
            return;
        }
        _DropDownUI.pIsDropped = false;
        // The menu is filled each time the panel is enabled; without clearing it, the entries
        // would pile up.
        _DropDownUI._Menu.ClearChildren();
        foreach (string sorting in Enum.GetNames<ItemSorting.SortingType>())
        {
            _DropDownUI._Menu.AddWidget(sorting)!.pText = sorting;
        }
    }

    /// <summary>Shows a notice for <see cref="NOTICE_TIME"/> seconds.</summary>
    private void ShowNotice(UIWidget? notice)
    {
        StopRoutine(mNotice);
        SetVisible(notice, visible: true);
        if (notice != null)
        {
            // Ends a punch that is still running, so that the new one starts from the normal scale
            // and not from an enlarged one.
            Tween.Complete(notice.Owner);
            Tween.PunchScale(notice.Owner, Vector3.One * 0.15f, 0.4f, 1, 1f);
            mNotice = StartRoutine(HideLater(notice));
        }
    }

    private static IEnumerator HideLater(UIWidget notice)
    {
        yield return Wait.Seconds(NOTICE_TIME);
        SetVisible(notice, visible: false);
    }
}
