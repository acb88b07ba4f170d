using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>Base class of panels for a single rune. The panel closes when the player touches the screen outside of it.</summary>
public abstract class UiRunePanel : UI
{
    public TextElement? _TitleText;

    protected UserItemData? mRuneItemData;

    protected static CharacterTrainingManager pManager => CharacterTrainingManager.pInstance!;

    public virtual void Show(UserItemData rune)
    {
        Close();
        mRuneItemData = rune;
        pVisible = true;
        if (_TitleText != null)
        {
            _TitleText.Text = rune.Item.ItemName;
        }
        TouchManager.OnFingerDownEvent += OnFingerDown;
    }

    public virtual void Close()
    {
        pVisible = false;
        TouchManager.OnFingerDownEvent -= OnFingerDown;
    }

    /// <summary>Closes the panel if the player no longer has the rune.</summary>
    public void CloseIfGone()
    {
        if (pVisible
            && mRuneItemData is { } rune
            && CommonInventoryData.pIsReady
            && CommonInventoryData.pInstance.FindItemByUserInventoryID(rune.UserInventoryID) != rune)
        {
            Close();
        }
    }

    protected override void OnDestroyed()
    {
        Close();
        base.OnDestroyed();
    }

    /// <summary>Adds a copy of the template for each line of text, in place of the previous lines.</summary>
    protected static void ShowLines(UIWidget? parent, UIWidget? template, IEnumerable<string> lines)
    {
        if (parent == null || template == null)
        {
            return;
        }
        parent.ClearChildren();
        foreach (string text in lines)
        {
            UIWidget line = template.Duplicate();
            line.Owner.IsActive = true;
            parent.AddWidget(line);
            line.pLocalScale = Vector3.One;
            line.pText = text;
        }
    }

    private void OnFingerDown(int finger, Vector2 position)
    {
        // Touches on a dialog above the details do not close the panel.
        if (_GlobalExclusiveUI == pManager.pCharacterDetailsUI && !pRectTransform.WorldRect.Contains(TouchManager.ConvertToScreenPoint(position)))
        {
            Close();
        }
    }
}
