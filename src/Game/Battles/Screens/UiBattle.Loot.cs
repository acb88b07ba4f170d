using System.Linq;
using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class UiBattle
{
    /// <summary>The chest to which loot flies; the flying chests are copies of it.</summary>
    public UIWidget? _DroppedChestWidget;

    /// <summary>The loot so far, by rarity.</summary>
    public UIMenu? _ChestMenu;
    public Color _FinalLootColor;
    public float _FadeInLootTimer = 0.5f;
    public float _MoveTimer = 0.5f;
    public float _MoveDelay = 0.2f;
    public Vector3 _FinalScale = Vector3.One;
    public float _ScaleDuration = 0.5f;

    private readonly List<SceneObject> mCreatedDrops = [];

    /// <summary>A chest flies from a fallen enemy to the others.</summary>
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
        chest.pPosition = character._UiCharacterBattle.pBodyPosition;
        ShowRarity(chest, rarity);
        mCreatedDrops.Add(drop);
        Vector3 goal = _BattleArea.InverseTransformPoint(_DroppedChestWidget.pPosition);
        if (chest._Background != null)
        {
            Tween.ColorTo(chest._Background.Owner, chest.pColor, _FinalLootColor, new TweenParam(_FadeInLootTimer));
        }
        Tween.MoveLocalTo(drop, chest.pLocalPosition, goal, new TweenParam(_MoveTimer, _MoveDelay, 1, false, EaseType.EaseInOutQuad, _ => ShowLootBoxes()));
        Tween.ScaleTo(drop, chest.pLocalScale, _FinalScale, new TweenParam(_ScaleDuration));
    }

    /// <summary>Takes the flying chests away and counts what was found.</summary>
    public void ShowLootBoxes()
    {
        mCreatedDrops.ForEach(static drop => Destroy(drop));
        mCreatedDrops.Clear();
        GameManager? game = GameManager.pInstance;
        if (_ChestMenu == null || game == null)
        {
            return;
        }
        _ChestMenu.ClearChildren();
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
        Sprite? sprite = GameData.pInstance == null ? null : GameData.pInstance._GameplayLootBoxSprites.Find(sprites => sprites._RarityType == rarity)?._Sprite;
        if (sprite != null)
        {
            chest.pSprite = sprite;
        }
    }

    /// <summary>Makes a copied widget part of this screen, in a place of its own.</summary>
    private void AddWidgetTo(Transform holder, UIWidget widget)
    {
        widget.Initialize(this, null);
        widget.Transform.SetParent(holder, keepWorldPlacement: false);
    }
}
