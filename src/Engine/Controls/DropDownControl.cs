namespace Engine;

/// <summary>Shows the chosen option, and opens a list of all options to choose another.</summary>
public class DropDownControl : Selectable, IClickHandler
{
    /// <summary>The sorting order of the open list, which puts it above all screens.</summary>
    private const int ListSortingOrder = 30000;

    private readonly List<SceneObject> rows = [];
    private int value;

    [Authored]
    public List<string> Options { get; set; } = [];

    /// <summary>The text that shows the chosen option.</summary>
    [Authored]
    public TextElement? Display { get; set; }

    /// <summary>The panel around the rows, which is shown while the list is open.</summary>
    [Authored]
    public ElementRect? List { get; set; }

    /// <summary>The original of all rows, inside the list: a button that has a text, on its own object or below it.</summary>
    [Authored]
    public ButtonControl? Row { get; set; }

    /// <summary>The index of the chosen option, from 0.</summary>
    [Authored]
    public int Value
    {
        get => value;
        set
        {
            if (this.value != value)
            {
                SetWithoutEvent(value);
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

    /// <summary>Chooses an option without raising <see cref="Changed"/>.</summary>
    public void SetWithoutEvent(int option)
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
        canvas.SortingOrder = ListSortingOrder;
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
        if (IsOpen && Runtime.Current.Input.WasButtonPressed(0) && !pointer.IsOver(List!.Owner) && !pointer.IsOver(Owner))
        {
            Close();
        }
    }

    private protected override void OnEnabledChanged(bool on)
    {
        base.OnEnabledChanged(on);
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

    private void AddRow(ButtonControl original, int option)
    {
        ButtonControl row = Instantiate(original, original.Transform.Parent);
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
