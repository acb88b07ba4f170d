using System.Linq;
using System.Text.RegularExpressions;
using Veltrix.Inputs;

namespace Veltrix.Ui;

/// <summary>A text field that can reject characters by a regular expression.</summary>
public class UIEditBox : UIWidget
{
    /// <summary>Pattern of valid texts; it may match any part of the text.</summary>
    public string _RegularExpression = "";

    /// <summary>Whether each character is checked as it is typed.</summary>
    public bool _CheckRegularExpression = true;

    /// <summary>Button that the Enter key presses; set for the last field of a form.</summary>
    public UIButton? _EnterButton;

    private InputField mInputField;
    private bool mInitialized;

    public override string pText
    {
        get => mInputField.Text;
        set => mInputField.Text = value;
    }

    public bool IsValidText => IsMatch(pText);

    public override void Initialize(UI? parentUI, UIWidget? parentWidget)
    {
        base.Initialize(parentUI, parentWidget);
        if (mInitialized)
        {
            return;
        }
        mInitialized = true;
        mInputField = Get<InputField>()!;
        _Text = mInputField.Display;
        mInputField.EditEnded.Add(text => pEventTarget?.TriggerOnEdit(this, text));
        mInputField.Submitted.Add(_ => StartRoutine(Submit()));
        mInputField.Changed.Add(text => pEventTarget?.TriggerOnValueChanged(this, text));
        if (_RegularExpression.Length > 0)
        {
            mInputField.CharacterFilter = (text, index, character) => !_CheckRegularExpression || IsMatch(text.Insert(index, character.ToString()));
        }
    }

    /// <summary>Gives the field the focus, so that the player can type.</summary>
    public void Activate() => mInputField.Focus();

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mInitialized && mInputField.IsFocused && VlxInput.GetKeyDown(KeyCode.Tab))
        {
            StartRoutine(MoveFocus(VlxInput.GetKey(KeyCode.LeftShift) || VlxInput.GetKey(KeyCode.RightShift) ? -1 : 1));
        }
    }

    /// <summary>
    /// Moves to the next or previous field of the screen. Waits until the frame's end, because that field would react to the same key
    /// press; what is typed in the next frame already belongs to that field.
    /// </summary>
    private IEnumerator MoveFocus(int step)
    {
        yield return Wait.EndOfFrame;
        List<UIEditBox> boxes = FindUsableFields();
        int index = boxes.IndexOf(this);
        if (index >= 0)
        {
            boxes[(index + step + boxes.Count) % boxes.Count].Activate();
        }
    }

    /// <summary>
    /// On Enter, moves to the next field or presses the form's button. Waits a frame, until the button has reacted to the typed text.
    /// The field keeps the focus if the button cannot be used.
    /// </summary>
    private IEnumerator Submit()
    {
        if (_EnterButton == null)
        {
            yield return Wait.EndOfFrame;
            List<UIEditBox> boxes = FindUsableFields();
            if (boxes.IndexOf(this) + 1 is var next && next > 0 && next < boxes.Count)
            {
                boxes[next].Activate();
            }
            yield break;
        }
        yield return null;
        if (!UIManager.PressByKey(_EnterButton))
        {
            Activate();
        }
    }

    /// <summary>Returns the fields of the screen that can be used.</summary>
    private List<UIEditBox> FindUsableFields() =>
        pParentUI == null ? [this] : [.. pParentUI.Owner.GetAllBelow<UIEditBox>().Where(static box => box.pInteractableInHierarchy)];

    private bool IsMatch(string text) => Regex.IsMatch(text, _RegularExpression, RegexOptions.CultureInvariant, TimeSpan.FromSeconds(1));
}
