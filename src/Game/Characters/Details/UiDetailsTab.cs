/*
 * Fills the tab from the character that CharacterTrainingManager currently holds, each time the
 * tab is enabled. OnEnabled subscribes to the manager's two rune events, writes the story and the
 * total power, and runs ShowRuneBonuses, ShowCharacterType and ShowElements; OnDisabled ends the
 * subscriptions. A rune event while the tab is open reruns only ShowRuneBonuses. No character is
 * kept in a field.
 */
using System.Globalization;
using System.Linq;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>The tab with further details: the bonuses of the runes, the character's type, its damage against other elements, and its story.</summary>
public class UiDetailsTab : UI
{
    /// <summary>
    /// Only these stats are read from a rune, and ShowRuneBonuses expects GetStat to find each of
    /// them.
    /// </summary>
    private static readonly StatType[] RuneStatTypes = [StatType.ATTACK, StatType.ARMOR, StatType.HEALTH];

    public SceneObject? _RuneBonusesParent;
    public UIWidget? _PowerStats;
    public UIMenu? _RuneBonusesMenu;
    public LocaleString _DamageText = new("Damage");
    public LocaleString _AscendMaterialType = new("Ascend Material");
    public TextElement? _LoreDescriptionWidget;

    /// <summary>These three lists belong together: the character's element, the opponent's element, and the difference in damage.</summary>
    public List<UIWidget> _PlayerElementWidget = [];
    public List<UIWidget> _OpponentElementWidget = [];
    public List<UIWidget> _AttributeDataWidget = [];

    /// <summary>Duplicated for each label.</summary>
    public UIWidget? _TypeTemplate;
    public UIWidget? _TypeContainer;
    public UIWidget? _LoreWidget;
    public UICharacterDetails? _CharDetailsUI;

    /// <summary>Shows the type of the character as labels.</summary>
    public void ShowCharacterType(CharacterData character)
    {
        if (_TypeTemplate == null || _TypeContainer == null)
        {
            return;
        }
        // Labels are copies added at run time, so the earlier ones must go first, or they would
        // pile up each time the tab is enabled.
        _TypeContainer.ClearChildren();
        // A missing link in this chain, from the stats row to the subtype entry, only drops this
        // label. The check for ascend material below is separate, so a character can get zero, one
        // or two labels.
        if (_CharDetailsUI != null
            && DataManager.pInstance.GetCharacterStatsByIndex(character.pIndex) is { } row
            && _CharDetailsUI._CharSubTypeDetailsList.Find(details => details._CharacterType == row._CharacterSubType) is { } subType)
        {
            AddHeroType(subType._CharacterName._Text);
        }
        if (character.pCharacterItemData is { } entry && ItemCategory.IsAscendMaterial(entry.Item))
        {
            AddHeroType(_AscendMaterialType.GetLocalizedString());
        }
    }

    /// <summary>
    /// Needs _TypeTemplate and _TypeContainer to be set; ShowCharacterType checks both before
    /// calling. The copy is activated here, so the template itself may stay inactive. The scale is
    /// set after the label has been added, so that it ends at one whatever adding did to it.
    /// </summary>
    public void AddHeroType(string type)
    {
        UIWidget label = _TypeTemplate!.Duplicate();
        label.Owner.IsActive = true;
        _TypeContainer!.AddWidget(label);
        label.pLocalScale = Vector3.One;
        label.pText = type;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        CharacterTrainingManager? manager = CharacterTrainingManager.pInstance;
        if (manager == null || manager.GetCurrentCharacterData() is not { } character)
        {
            return;
        }
        // Both handlers must be removed again in OnDisabled, or enabling the tab a second time
        // would add them twice.
        manager._OnRuneEquipped += OnRunesChanged;
        manager._OnRuneUnequipped += OnRunesChanged;
        string story = manager.pCurrentCharacterItem?.Item.Description ?? "";
        if (_LoreWidget != null)
        {
            bool isChoosingLevel = StateManager.pInstance != null && StateManager.pInstance.pState == HubState.LEVEL_SELECTION;
            _LoreWidget.Owner.IsActive = story.Length > 0 && !isChoosingLevel;
        }
        if (_LoreDescriptionWidget != null)
        {
            _LoreDescriptionWidget.Text = story;
        }
        ShowRuneBonuses();
        ShowCharacterType(character);
        ShowElements(character.pElementType);
        if (_PowerStats != null)
        {
            _PowerStats.pText = GameUtilities.FormatNumber(character.GetTotalPower());
        }
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Removing a handler that was not added does nothing, so this also works when OnEnabled
        // returned early.
        if (CharacterTrainingManager.pInstance != null)
        {
            CharacterTrainingManager.pInstance._OnRuneEquipped -= OnRunesChanged;
            CharacterTrainingManager.pInstance._OnRuneUnequipped -= OnRunesChanged;
        }
    }

    private void OnRunesChanged(UserItemData rune, int slot) => ShowRuneBonuses();

    /// <summary>Lists the total bonus of all runes for each stat.</summary>
    private void ShowRuneBonuses()
    {
        // Without a current character item the list is empty, which hides the parent and leaves
        // the menu cleared.
        List<UserItemData> runes = CharacterTrainingManager.pInstance!.pCurrentCharacterItem is { } character
            ? CharacterTrainingManager.pInstance.GetEquippedRunes(character)
            : [];
        if (_RuneBonusesParent != null)
        {
            _RuneBonusesParent.IsActive = runes.Count > 0;
        }
        if (_RuneBonusesMenu == null)
        {
            return;
        }
        _RuneBonusesMenu.ClearChildren();
        // Adds up each stat over all runes: one rune with ATTACK 5 and HEALTH 2 and another with
        // ATTACK 3 give the rows "ATTACK: +8" and "HEALTH: +2". Values of zero or less are dropped
        // before the sum, so they neither make a row nor lower one. Rows follow the order in which
        // the stats first occur.
        var bonuses = runes.Select(RuneStats.Get)
            .SelectMany(static stats => RuneStatTypes.Select(type => (Type: type, Value: stats.GetStat(type)!.pCurrentValue)))
            .Where(static bonus => bonus.Value > 0f)
            .GroupBy(static bonus => bonus.Type, static bonus => bonus.Value);
        foreach (IGrouping<StatType, float> bonus in bonuses)
        {
            UIWidget? row = _RuneBonusesMenu.AddWidget(bonus.Key.ToString());
            if (row != null)
            {
                row.pText = string.Create(CultureInfo.InvariantCulture, $"{bonus.Key}: +{bonus.Sum()}");
            }
        }
    }

    private void ShowElements(ElementType element)
    {
        GameData game = GameData.pInstance!;
        List<ElementAttributeInfo> strengths = game.GetElementAttribute(element) ?? [];
        // The widget lists may be shorter than the strengths and differ in length, so each has its
        // own bound check.
        for (int i = 0; i < strengths.Count; i++)
        {
            if (i < _PlayerElementWidget.Count)
            {
                _PlayerElementWidget[i].pSprite = game.GetCharacterElementIconSprite(element);
            }
            if (i < _OpponentElementWidget.Count)
            {
                _OpponentElementWidget[i].pSprite = game.GetCharacterElementIconSprite(strengths[i]._Element);
            }
            if (i < _AttributeDataWidget.Count)
            {
                // The fraction is scaled by hand because the percent sign stands outside the
                // number format: 0.25 gives +25% and -0.125 gives -12.5%. Zero takes the first
                // format and gives +0%.
                _AttributeDataWidget[i].pText = string.Create(
                    CultureInfo.InvariantCulture, $"{strengths[i]._DamagePercentage * 100f:+0.##;-0.##}% {_DamageText.GetLocalizedString()}");
            }
        }
    }
}
