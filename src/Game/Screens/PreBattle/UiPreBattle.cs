using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The party before a battle, and the button that begins it.</summary>
public class UiPreBattle : UI
{
    public UIMenu _PartyMenu;
    public UIWidget _TxtLevel;
    public UIButton _BattleButton;

    public event Action? OnBackClicked;

    public event Action<CharacterData?, List<PowerUp>>? OnBattleClicked;

    public void Setup(SelectedLevelInfo selected)
    {
        _TxtLevel.pText = selected._Level?._Name ?? "";
        _PartyMenu.ClearChildren();
        foreach (UserItemData member in CharacterInventoryManager.pCurrentParty)
        {
            if (CharacterData.GetDataForInventoryItem(member) is { } character)
            {
                UIWidget card = _PartyMenu.AddWidget(character.pName)!;
                card.pText = character.pName;
                card.pData = character;
                ShowPortrait(card, character);
                ((UIButton)card).pIconSprite = GameData.pInstance!.GetCharacterElementIconSprite(character.pElementType);
            }
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            OnBackClicked?.Invoke();
        }
        else if (widget == _BattleButton)
        {
            OnBattleClicked?.Invoke(null, TakePowerUps());
        }
    }

    /// <summary>All that the player owns, of each as many as a battle allows.</summary>
    private static List<PowerUp> TakePowerUps()
    {
        List<PowerUp> taken = [.. GameData.pInstance!.GetPowerup(free: false)];
        foreach (PowerUp powerUp in taken)
        {
            powerUp.ReInitQuantity();
            powerUp.pQuantity = Math.Min(powerUp.pQuantity, GameData.pInstance._MaxPowerUps);
        }
        taken.RemoveAll(static powerUp => powerUp.pQuantity < 1);
        return taken;
    }

    private static void ShowPortrait(UIWidget card, CharacterData character)
    {
        string icon = character.pInfo?._CardIconName ?? "";
        Sprite? portrait = icon.Length == 0 ? null : Runtime.Current.Assets.Load<Sprite>(icon);
        if (portrait != null)
        {
            card.pSprite = portrait;
        }
    }
}
