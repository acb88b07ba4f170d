/*
 * Fills a panel with one rune's positive bonuses, thumbnail and owner, and turns button clicks
 * into calls to the training manager or into events for selling and upgrading. Show subscribes to
 * the manager's equip and unequip events, and Close removes those handlers; the base Show calls
 * Close first, so showing another rune does not subscribe twice. A click on equip does not update
 * the buttons itself: the manager raises its event, and OnRuneMoved reads the link again through
 * ShowEquipped.
 */
using System.Globalization;
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>Shows the bonuses of a rune, the character that has it, and the buttons for using it.</summary>
public class UiRuneDetails : UiRunePanel
{
    private const float DOUBLE_TAP_SECONDS = 0.4f;

    private static readonly StatType[] StatTypes = [StatType.ATTACK, StatType.ARMOR, StatType.HEALTH];

    /// <summary>Duplicated for each stat.</summary>
    public UIWidget? _StatsBonusTemplate;
    public UIWidget? _StatsBonusParent;
    public TextElement? _CharacterNameText;
    public UIButton? _UpgradeButton;
    public UIButton? _EquipButton;
    public UIButton? _UnequipButton;
    public UIButton? _SellButton;
    public UIWidget? _EquippedInfoParent;

    /// <summary>Visible while the character has no free slot for the rune.</summary>
    public UIWidget? _FullHint;
    public UiCardThumbnail? _Thumbnail;

    /// <summary>Unscaled time at which the rune was last put on or taken off here.</summary>
    private float mMoveTime = float.NegativeInfinity;

    public event Action<UserItemData>? _OnTriggerSell;

    public event Action<UserItemData>? _OnTriggerUpgrade;

    public override void Show(UserItemData rune)
    {
        base.Show(rune);
        RuneStats stats = RuneStats.Get(rune);
        // Stats at zero get no line, so a rune that only gives attack shows one line. The
        // invariant culture keeps the decimal point the same in every language.
        ShowLines(_StatsBonusParent, _StatsBonusTemplate, StatTypes
            .Where(type => stats.GetStat(type)!.pCurrentValue > 0f)
            .Select(type => string.Create(CultureInfo.InvariantCulture, $"{type}: {stats.GetStat(type)!.pCurrentValue}")));
        if (_Thumbnail != null)
        {
            _Thumbnail.Setup(rune, loadIcon: true);
            _Thumbnail.SetLevelText($"{DataManager.GetLevel(rune)}", IsLevel: true);
        }
        ShowEquipped();
        pManager._OnRuneEquipped += OnRuneMoved;
        pManager._OnRuneUnequipped += OnRuneMoved;
    }

    public override void Close()
    {
        base.Close();
        // The base class also closes the panel on destruction, when the manager may already be
        // gone and pManager would be null.
        if (CharacterTrainingManager.pInstance != null)
        {
            pManager._OnRuneEquipped -= OnRuneMoved;
            pManager._OnRuneUnequipped -= OnRuneMoved;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (mRuneItemData is not { } rune)
        {
            return;
        }
        if (widget == _EquipButton || widget == _UnequipButton)
        {
            // Each button takes the other one's place, so a double tap would press both.
            float now = Runtime.Current.Time.UnscaledNow;
            // The initial negative infinity lets the first tap through. After an accepted tap at
            // 10.0, one at 10.3 is ignored and one at 10.5 counts; an ignored tap does not restart
            // the wait.
            if (now > mMoveTime + DOUBLE_TAP_SECONDS)
            {
                mMoveTime = now;
                Action<UserItemData> moveRune = widget == _EquipButton ? pManager.EquipRune : pManager.UnequipRune;
                moveRune(rune);
            }
        }
        else if (widget == _SellButton)
        {
            _OnTriggerSell?.Invoke(rune);
        }
        else if (widget == _UpgradeButton)
        {
            // The panel is closed and unsubscribed before the event is raised, so a handler can
            // open other UI without this panel still reacting.
            Close();
            _OnTriggerUpgrade?.Invoke(rune);
        }
    }

    /// <summary>
    /// Refreshes even when another rune moved, because that can change whether the shown character
    /// has a free slot.
    /// </summary>
    private void OnRuneMoved(UserItemData rune, int slot) => ShowEquipped();

    private void ShowEquipped()
    {
        UserItemData? character = RuneLinks.GetCharacter(mRuneItemData!);
        // Concerns the character that the manager shows, which may differ from the rune's owner
        // above. If none is shown, the index is -1 and the panel counts as full.
        bool isFull = pManager.GetAvailableRuneSlotIndex() < 0;
        SetVisible(_EquipButton, character is null);
        SetVisible(_UnequipButton, character is not null);
        if (_EquipButton != null)
        {
            _EquipButton.pState = isFull ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        }
        if (_SellButton != null)
        {
            // A rune in use must be taken off before it can be sold.
            _SellButton.pState = character is null ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        }
        SetVisible(_EquippedInfoParent, character is not null);
        if (_FullHint != null)
        {
            _FullHint.pVisible = isFull && character is null;
        }
        if (_CharacterNameText != null)
        {
            _CharacterNameText.Text = character?.Item.ItemName ?? "";
        }
    }
}
