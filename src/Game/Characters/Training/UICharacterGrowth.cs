using Brindlemoor.Battles;
using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>Base of the screens for training and ascension: shows the character's figure and stars.</summary>
public abstract class UICharacterGrowth : UI
{
    public UIFigure _IconWidget;

    /// <summary>Maximum size of the figure.</summary>
    public Vector2 _FigureSpace = new(300f, 300f);
    public UIWidget? _NameWidget;
    public UIWidget? _LevelWidget;

    /// <summary>Copied for each star.</summary>
    public UIWidget? _StarTemplate;
    public UIWidget? _StarsParent;
    public Sprite? _DisabledSprite;
    public Color _DisabledStarColor = new(0.5f, 0.5f, 0.5f, 1f);

    protected static CharacterTrainingManager pManager => CharacterTrainingManager.pInstance!;

    protected void ShowFigure(CharacterData character)
    {
        SetText(_NameWidget, character.pName);
        _IconWidget.ShowFigure(character, _FigureSpace);
    }

    /// <summary>Shows as many stars as the character can have, the first <paramref name="filled"/> of them filled.</summary>
    /// <param name="isNextMoving">Whether the first star that isn't filled pulses.</param>
    protected void ShowStars(UserItemData character, int filled, bool isNextMoving)
    {
        if (_StarsParent == null || _StarTemplate == null || DataManager.pInstance.GetCharacterStats(character.Item.ItemID) is not { } row)
        {
            return;
        }
        // A pulsing star can't be reused, so all stars are created anew.
        _StarsParent.ClearChildren();
        StarRow.Show(_StarsParent, _StarTemplate, row._MaxStarLevel, filled, _DisabledSprite, _DisabledStarColor);
        if (isNextMoving && filled < row._MaxStarLevel)
        {
            Tween.ScaleTo(
                _StarsParent.pChildWidgets[filled].Owner, Vector3.One, Vector3.One * 1.3f, new TweenParam(0.6f, 0f, -1, true, EaseType.EaseInOutSine));
        }
    }
}
