/*
 * Turns the loot of defeated enemies into flying chests and a tally by rarity. ShowLootDropped
 * copies the template chest, starts it at the enemy's figure and tweens its colour, place and
 * size. When the move ends, its callback runs ShowLootBoxes, which removes the copies and rebuilds
 * the menu from the game manager's collected boxes. The tally therefore comes from that list and
 * not from the chests on screen.
 */
using System.Linq;
using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class UiBattle
{
    /// <summary>The chest to which found chests fly. They are copies of it.</summary>
    public UIWidget? _DroppedChestWidget;

    /// <summary>Number of chests found so far, by rarity.</summary>
    public UIMenu? _ChestMenu;
    public Color _FinalLootColor;
    public float _FadeInLootTimer = 0.5f;
    public float _MoveTimer = 0.5f;
    public float _MoveDelay = 0.2f;
    public Vector3 _FinalScale = Vector3.One;
    public float _ScaleDuration = 0.5f;

    /// <summary>
    /// Copies not yet removed. ShowLootBoxes destroys them all at once, so the first chest to land
    /// also ends the flight of the others.
    /// </summary>
    private readonly List<SceneObject> mCreatedDrops = [];

    /// <summary>Lets a chest fly from a defeated enemy to the chests found so far.</summary>
    public void ShowLootDropped(RarityType rarity, Character character)
    {
        if (_DroppedChestWidget == null || _BattleArea == null || character._UiCharacterBattle == null)
        {
            return;
        }
        SceneObject drop = Instantiate(_DroppedChestWidget.Owner, _BattleArea);
        drop.IsActive = true;
        UIWidget chest = drop.Get<UIWidget>()!;
        AddWidgetTo(_BattleArea, chest);
        // Set after the change of parent, which does not keep the world placement and would shift
        // a position set earlier.
        chest.pPosition = character._UiCharacterBattle.pBodyPosition;
        ShowRarity(chest, rarity);
        mCreatedDrops.Add(drop);
        // The tween works in local coordinates of the copy's parent, so the template's world
        // position is converted into the space of _BattleArea.
        Vector3 destination = _BattleArea.InverseTransformPoint(_DroppedChestWidget.pPosition);
        if (chest._Background != null)
        {
            Tween.ColorTo(chest._Background.Owner, chest.pColor, _FinalLootColor, new TweenParam(_FadeInLootTimer));
        }
        var moveParam = new TweenParam(_MoveTimer, _MoveDelay, 1, false, EaseType.EaseInOutQuad, _ => ShowLootBoxes());
        Tween.MoveLocalTo(drop, chest.pLocalPosition, destination, moveParam);
        Tween.ScaleTo(drop, chest.pLocalScale, _FinalScale, new TweenParam(_ScaleDuration));
    }

    /// <summary>Removes the flying chests and updates the number of chests found.</summary>
    public void ShowLootBoxes()
    {
        // Done before the null checks, so that the copies disappear even when there is no menu to
        // update.
        mCreatedDrops.ForEach(static drop => Destroy(drop));
        mCreatedDrops.Clear();
        GameManager? game = GameManager.pInstance;
        if (_ChestMenu == null || game == null)
        {
            return;
        }
        _ChestMenu.ClearChildren();
        // Three boxes, two of them of the same rarity, give two entries with the texts 2 and 1. A
        // rarity without boxes gets no entry.
        foreach (IGrouping<RarityType, LootRarity> boxes in game._CollectedLootBoxList.GroupBy(static box => box._Rarity))
        {
            UIWidget? item = _ChestMenu.AddWidget(boxes.Key.ToString());
            if (item != null)
            {
                item.pText = $"{boxes.Count()}";
                ShowRarity(item, boxes.Key);
            }
        }
    }

    private static void ShowRarity(UIWidget chest, RarityType rarity)
    {
        // Without game data or an entry for the rarity, the chest keeps the sprite it has.
        Sprite? sprite = GameData.pInstance == null ? null : GameData.pInstance._GameplayLootBoxSprites.Find(sprites => sprites._RarityType == rarity)?._Sprite;
        if (sprite != null)
        {
            chest.pSprite = sprite;
        }
    }

    /// <summary>Adds a copied widget to this screen, under a parent of its own.</summary>
    private void AddWidgetTo(Transform holder, UIWidget widget)
    {
        widget.Initialize(this, null);
        widget.Transform.SetParent(holder, keepWorldPlacement: false);
    }
}
