/*
 * Shows one CharacterData at a time: SetUpData fills the special slots, the note and the secondary
 * stats, and keeps the data for later clicks. Clicks arrive by two routes, the event receiver of
 * each slot and the menu's own OnClick, and both end in ShowInfo, which opens the popup for the
 * kept character.
 */
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>The specials and the secondary stats of a character. A click on an "InfoWidget" explains its special.</summary>
public class UICTGeneralMenu : UIMenu
{
    private const string INFO = "InfoWidget";

    public UiSpecialAbilityDetails[] _UiSpecialAbilityDetails = [];
    public UIStatsMenu? _StatsMenu;

    /// <summary>Explains when the player's characters use their further specials. Shown if a character has more than one.</summary>
    public SceneObject? _FurtherSpecialsNote;

    private CharacterData? mCharacterData;

    public void SetUpData(CharacterData? character)
    {
        mCharacterData = character;
        for (int i = 0; i < _UiSpecialAbilityDetails.Length; i++)
        {
            // A null character makes the comparison false, so its slots are all switched off. With
            // two abilities and three slots, the third gives 2 < 2 and is hidden too. An ID below
            // 1 counts as an empty slot.
            bool hasAbility = i < character?.pAbilityData.Count && character.pAbilityData[i].pID >= 1;
            _UiSpecialAbilityDetails[i].Owner.IsActive = hasAbility;
            if (hasAbility)
            {
                _UiSpecialAbilityDetails[i].SetUpSpecialAbilityDetails(character!, i);
            }
        }
        if (_FurtherSpecialsNote != null)
        {
            _FurtherSpecialsNote.IsActive = character is not null
                && CharacterInventoryManager.IsListedInCodex(character.pId)
                && character.pAbilityData.Count(static ability => ability.pID >= 1) > 1;
        }
        if (_StatsMenu != null && character is not null)
        {
            _StatsMenu.SetupStats(character.pStats, StatFilter.SECONDARY);
        }
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        for (int i = 0; i < _UiSpecialAbilityDetails.Length; i++)
        {
            // Each handler needs its own copy. A captured loop variable would have reached the
            // array length by the time of a click.
            int number = i;
            _UiSpecialAbilityDetails[i].pEventReceiver.OnClick += (widget, _) => ShowInfo(widget, number);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        // Clicks that reach the menu itself carry no slot number and count as the first special.
        ShowInfo(widget, 0);
    }

    private void ShowInfo(UIWidget widget, int ability)
    {
        if (widget.Name == INFO && CharacterTrainingManager.pInstance != null)
        {
            CharacterTrainingManager.pInstance.ShowAbilityPopup(mCharacterData, ability);
        }
    }
}
