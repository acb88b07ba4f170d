namespace Engine;

/// <summary>Shows one of several texts and opens a list of all to choose another.</summary>
public class DropDownControl : Selectable, IClickHandler
{
    /// <summary>The open list lies above all screens.</summary>
    private const int ListOrder = 30000;

    private readonly List<SceneObject> rows = [];
    private int value;

    [Authored]
    public List<string> Options { get; set; } = [];

    /// <summary>Shows the chosen text.</summary>
    [Authored]
    public TextElement? Display { get; set; }

    /// <summary>What opens: the panel around the rows.</summary>
    [Authored]
    public ElementRect? List { get; set; }

    /// <summary>The pattern of all rows, within the list: a button with a text on it or below it.</summary>
    [Authored]
    public ButtonControl? Row { get; set; }

    /// <summary>The number of the chosen option, from 0.</summary>
    [Authored]
    public int Value
    {
        get => value;
        set
        {
            if (this.value != value)
            {
                SetQuietly(value);
                if (!Owner.IsTemplate)
                {
                    Changed.Raise(value);
                }
            }
        }
    }

    [Authored]
    public BoundEvent<int> Changed { get; } = new();

    public bool IsOpen { get; private set; }

    /// <summary>Chooses an option without telling anyone.</summary>
    public void SetQuietly(int option)
    {
        value = option;
        ShowChosen();
    }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (IsUsable && pointer.Button == 0)
        {
            if (IsOpen)
            {
                Close();
            }
            else
            {
                Open();
            }
        }
    }

    public void Open()
    {
        if (IsOpen || List == null || Row == null)
        {
            return;
        }
        IsOpen = true;
        for (int i = 0; i < Options.Count; i++)
        {
            AddRow(Row, i);
        }
        SceneObject list = List.Owner;
        list.IsActive = true;
        Canvas canvas = list.Get<Canvas>() ?? list.Add<Canvas>();
        canvas.OverridesSorting = true;
        canvas.SortingOrder = ListOrder;
        if (list.Get<CanvasRaycaster>() is null)
        {
            list.Add<CanvasRaycaster>();
        }
    }

    public void Close()
    {
        IsOpen = false;
        foreach (SceneObject row in rows)
        {
            Destroy(row);
        }
        rows.Clear();
        HideList();
    }

    protected override void OnFrame()
    {
        PointerSystem pointer = Runtime.Current.Pointer;
        if (IsOpen && Runtime.Current.Input.WasButtonStruck(0) && !pointer.IsOver(List!.Owner) && !pointer.IsOver(Owner))
        {
            Close();
        }
    }

    private protected override void OnSwitched(bool on)
    {
        base.OnSwitched(on);
        if (on)
        {
            HideList();
            ShowChosen();
        }
        else if (IsOpen)
        {
            Close();
        }
    }

    private void AddRow(ButtonControl pattern, int option)
    {
        ButtonControl row = Instantiate(pattern, pattern.Transform.Parent);
        rows.Add(row.Owner);
        row.Owner.IsActive = true;
        if (row.GetBelow<TextElement>(includeInactive: true) is { } text)
        {
            text.Text = Options[option];
        }
        row.Clicked.Add(() =>
        {
            Close();
            Value = option;
        });
    }

    private void HideList()
    {
        if (List != null)
        {
            List.Owner.IsActive = false;
        }
        if (Row != null)
        {
            Row.Owner.IsActive = false;
        }
    }

    private void ShowChosen()
    {
        if (Display != null && !Owner.IsTemplate)
        {
            Display.Text = value >= 0 && value < Options.Count ? Options[value] : "";
        }
    }
}
