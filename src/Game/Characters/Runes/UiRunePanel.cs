using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>A panel about one rune, which closes when the player touches something else.</summary>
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

    /// <summary>Closes when the player no longer has the rune.</summary>
    public void CloseIfGone()
    {
        if (pVisible && mRuneItemData is { } rune && CommonInventoryData.pIsReady && CommonInventoryData.pInstance.FindItemByUserInventoryID(rune.UserInventoryID) != rune)
        {
            Close();
        }
    }

    protected override void OnDestroyed()
    {
        Close();
        base.OnDestroyed();
    }

    /// <summary>Writes a line for each text, made from a template.</summary>
    protected static void WriteLines(UIWidget? parent, UIWidget? template, IEnumerable<string> lines)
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
        // A dialog above takes its own.
        if (_GlobalExclusiveUI == pManager.pCharacterDetailsUI && !pRectTransform.WorldRect.Contains(TouchManager.ConvertToScreenPoint(position)))
        {
            Close();
        }
    }
}
