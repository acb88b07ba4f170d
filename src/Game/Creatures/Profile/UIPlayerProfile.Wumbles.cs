/*
 * Loads another player's creatures and shows the one that the menu reports as current. LoadWumbles
 * fetches the shared data, puts the active creature first and hands the list to the menu. The
 * menu's two events lead to ShowOwnWumble for inventory entries and to ShowWumble for records.
 * Both turn their input into CharacterData, and ShowCharacter writes it into the widgets and
 * removes the cover.
 */
using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

// The player's creatures, one per page, with the stats and abilities of the current one.
public partial class UIPlayerProfile
{
    public UIPlayerWumblesMenu _UIPlayerWumblesMenu;
    public UIWidget _WumbleLevel;
    public UIWidget _WumbleName;
    public UIWidget _WumbleHealth;
    public UIWidget _WumbleAttack;
    public UIWidget _WumbleDefence;
    /// <summary>
    /// Slots that are filled by position; abilities beyond the last slot aren't shown.
    /// </summary>
    public List<WumbleAbilityWidget> _WumbleAbilityList = [];
    public LocaleString _LevelText = new("Lv.");
    public UIWidget? _StarTemplate;
    public UIWidget? _StarsParent;
    public UiSpecialAbilityPopup? _UiSpecialAbilityPopUp;

    /// <summary>Covers the creatures' area until a creature is shown.</summary>
    public UIWidget? _NoWumbles;

    /// <summary>The line on the cover that says that the player has no creature, or that the creatures could not be loaded.</summary>
    public UIWidget? _NoWumblesLine;
    public LocaleString _LostWumblesText = new("The creatures have been lost in the post.");

    private void LoadWumbles(string userId)
    {
        SetVisible(_NoWumblesLine, visible: false);
        UICursorManager.ShowExclusiveLoadingGear(true);
        OtherPlayer.Load(userId, shared =>
        {
            // Comes before the check for a closed screen, as the loading gear would otherwise stay
            // on after the player has left.
            UICursorManager.ShowExclusiveLoadingGear(false);
            if (this == null)
            {
                return;
            }
            if (shared is null)
            {
                // The cover stays, and its line now tells a failed load from an empty list.
                SetText(_NoWumblesLine, _LostWumblesText.GetLocalizedString(), visible: true);
                return;
            }
            PlayerWumbles wumbles = PlayerWumbles.GetPlayerWumbles(shared);
            SetVisible(_NoWumblesLine, wumbles._Wumbles.Count == 0);
            // The menu starts with its first entry, so the active creature moves to the front:
            // with 11, 12, 13 and 12 active, the order becomes 12, 11, 13. This must happen before
            // LoadMenu, which copies the list.
            if (wumbles.FindPlayerWumble(shared.GetIntValue(DataManager.ACTIVE_WUMBLE, -1)) is { } active)
            {
                wumbles._Wumbles.Remove(active);
                wumbles._Wumbles.Insert(0, active);
            }
            _UIPlayerWumblesMenu.LoadMenu(wumbles);
        });
    }

    private void ShowOwnWumble(UserItemData wumble)
    {
        if (CharacterData.GetDataForInventoryItem(wumble) is { } character)
        {
            ShowCharacter(character, character.pName);
        }
    }

    private void ShowWumble(WumbleData wumble)
    {
        if (CharacterData.GetDataForItemId(wumble._Id, wumble._Level, wumble._StarLevel) is { } character)
        {
            // A creature without a name of its own gets the one from its character data.
            ShowCharacter(character, wumble._Name is { Length: > 0 } name ? name : character.pName);
        }
    }

    private void ShowCharacter(CharacterData character, string name)
    {
        SetVisible(_NoWumbles, visible: false);
        _WumbleName.pText = name;
        _WumbleLevel.pText = string.Create(CultureInfo.InvariantCulture, $"{_LevelText.GetLocalizedString()}{character.pLevel}");
        StarRow.Show(_StarsParent, _StarTemplate, (int)character.pStarLevel, (int)character.pStarLevel);
        _WumbleHealth.pText = CharacterStrength.FormatNumber(character.pStats._Health.pCurrentValue);
        _WumbleAttack.pText = CharacterStrength.FormatNumber(character.pStats._Attack.pCurrentValue);
        _WumbleDefence.pText = CharacterStrength.FormatNumber(character.pStats._Armor.pCurrentValue);
        for (int i = 0; i < _WumbleAbilityList.Count; i++)
        {
            // Slots without a valid ability are switched off, as they may still show the previous
            // creature's. With three slots and ability ids 5 and 0, only the first slot stays on.
            bool hasAbility = i < character.pAbilityData.Count && character.pAbilityData[i].pID > 0;
            _WumbleAbilityList[i].Owner.IsActive = hasAbility;
            if (hasAbility)
            {
                _WumbleAbilityList[i].SetUp(character, i);
            }
        }
    }
}
