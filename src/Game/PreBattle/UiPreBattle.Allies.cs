using Brindlemoor.Creatures;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// The list of possible allies, of whom one can join the party.
public partial class UiPreBattle
{
    private const string TOGGLE = "ToggleButton";
    private const string CARD = "CardTemplate";

    /// <summary>The ally who joins the party, or null.</summary>
    public CharacterData? pSelectedAlly { get; private set; }

    /// <summary>Shows another player's creature, which can't be changed here.</summary>
    public static void LoadCharacterCard(ItemData? item, WumbleData wumble) => OtherPlayer.ShowCard(item, wumble);

    /// <summary>Selects an ally, or deselects the one that is already selected.</summary>
    private void OnAllySelected(UIWidget widget)
    {
        if (widget.Name != TOGGLE || widget is not UIToggleButton toggle || FindAlly(widget) is not { } ally)
        {
            return;
        }
        pSelectedAlly = ally == pSelectedAlly ? null : ally;
        toggle.pChecked = pSelectedAlly is not null;
        ShowTokens();
        UpdatePower();
    }

    private static void OnAllyClick(UIWidget widget)
    {
        if (widget is UiPreBattleAllyDetails { pUserId.Length: > 0 } player)
        {
            UIPlayerProfile.DisplayPlayerProfile(player.pUserId);
        }
        else if (widget.Name == CARD && FindAlly(widget) is { } ally)
        {
            ShowAlly(ally);
        }
    }

    private static void ShowAlly(CharacterData ally)
    {
        if (ally.pCharacterItemData is { } entry)
        {
            if (WumbleData.Parse(DataManager.GetPairDataAttribute(entry.UserItemAttributes, DataManager.WUMBLE_DATA, "")) is { } wumble)
            {
                LoadCharacterCard(entry.Item, wumble);
            }
        }
        else if (CharacterTrainingManager.pInstance != null)
        {
            CharacterTrainingManager.pInstance.LoadCharacterCard(ally, isEnemy: ally.pId == -1, null);
        }
    }

    /// <summary>Returns the ally of the row that contains a widget, or null while the ally is loading.</summary>
    private static CharacterData? FindAlly(UIWidget widget)
    {
        UiPreBattleAllyDetails? row = widget.GetAbove<UiPreBattleAllyDetails>(includeInactive: true);
        return row == null ? null : row.pCharacter;
    }
}
