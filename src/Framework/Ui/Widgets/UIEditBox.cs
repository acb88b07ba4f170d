using System.Linq;
using System.Text.RegularExpressions;
using Veltrix.Inputs;

namespace Veltrix.Ui;

/// <summary>A widget to type text into, which can refuse characters by a pattern.</summary>
public class UIEditBox : UIWidget
{
    /// <summary>What the text has to match; the pattern may match anywhere in it.</summary>
    public string _RegularExpression = "";

    /// <summary>Checks each character as it is typed.</summary>
    public bool _CheckRegularExpression = true;

    /// <summary>The button that the enter key presses; in the last field of a form.</summary>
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
            mInputField.Accepts = (text, place, typed) => !_CheckRegularExpression || IsMatch(text.Insert(place, typed.ToString()));
        }
    }

    /// <summary>Lets the player type at once.</summary>
    public void Activate() => mInputField.Focus();

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mInitialized && mInputField.IsFocused && VlxInput.GetKeyDown(KeyCode.Tab))
        {
            StartRoutine(FocusOther(VlxInput.GetKey(KeyCode.LeftShift) || VlxInput.GetKey(KeyCode.RightShift) ? -1 : 1));
        }
    }

    /// <summary>Goes on to the screen's next or previous field, a frame later: it would take the same stroke for its own.</summary>
    private IEnumerator FocusOther(int step)
    {
        yield return null;
        List<UIEditBox> boxes = FindForm();
        int place = boxes.IndexOf(this);
        if (place >= 0)
        {
            boxes[(place + step + boxes.Count) % boxes.Count].Activate();
        }
    }

    /// <summary>
    /// The enter key sends the form, or goes on to its next field; a frame later, when the button knows what was typed. As long as
    /// the button can't be used, one types on.
    /// </summary>
    private IEnumerator Submit()
    {
        yield return null;
        if (_EnterButton != null)
        {
            if (!UIManager.PressByKey(_EnterButton))
            {
                Activate();
            }
        }
        else if (FindForm() is var boxes && boxes.IndexOf(this) + 1 is var next && next > 0 && next < boxes.Count)
        {
            boxes[next].Activate();
        }
    }

    /// <summary>The fields of the screen that can be used.</summary>
    private List<UIEditBox> FindForm() =>
        pParentUI == null ? [this] : [.. pParentUI.Owner.GetAllBelow<UIEditBox>().Where(static box => box.pInteractableInHierarchy)];

    private bool IsMatch(string text) => Regex.IsMatch(text, _RegularExpression, RegexOptions.CultureInvariant, TimeSpan.FromSeconds(1));
}
