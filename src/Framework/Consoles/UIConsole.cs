/*
 * Connects the input line, the output and the suggestions with the command registry in VlxConsole.
 * Enter or the execute button leads to ProcessCurrentCommand, which hands the line to
 * VlxConsole.Execute; commands answer through WriteLine. Each change of the input refreshes the
 * suggestions, and the arrow keys step through earlier lines. Focusing and scrolling run as
 * routines one frame later, and start only while the component is active.
 */
using Veltrix.Inputs;
using Veltrix.Ui;

namespace Veltrix.Consoles;

/// <summary>The window of the console, with the output and the input line. Until the console is unlocked, the input is treated as the password.</summary>
public partial class UIConsole : UI
{
    private const string MESSAGE_INVALID_COMMAND = "Invalid Command";
    private const string MESSAGE_PASSWORD_NOT_CONFIGURED = "Console locked.  No password found.  Can't unlock";
    private const string MESSAGE_CONSOLE_UNLOCKED = "Console unlocked.";
    private const string MESSAGE_CONSOLE_LOCKED = "Console locked.  Please enter correct password.";
    private const string MESSAGE_COMMAND_LIST = "Command List:";
    private const string PROMPT_WIDGET_NAME = "PromptWidget";
    private const int MAX_HISTORY = 100;
    private const int MAX_LINES = 500;

    public UIWidget? _ConsoleText;
    public UIEditBox? _CommandInput;
    public UIButton? _CloseButton;
    public UIButton? _ExecuteButton;
    public UIButton? _DeleteWordButton;
    public UIMenu? _PromptListMenu;

    private readonly Queue<string> mLines = [];
    private readonly List<string> mCommandHistory = [];
    /// <summary>
    /// Position in the history that the arrow keys start from. After a line has been processed it
    /// equals the number of entries, one past the newest: with 3 entries it is 3, and Up shows
    /// entry 2.
    /// </summary>
    private int mCurrentCommandHistoryIdx;

    public string pCurrentCommand
    {
        get => _CommandInput!.pText;
        set => _CommandInput!.pText = value;
    }

    public void WriteLine(string line)
    {
        mLines.Enqueue(line);
        // One line is added per call, so removing one is enough to keep the limit: the 501st line
        // pushes out the first. The text is then rebuilt from the whole queue.
        if (mLines.Count > MAX_LINES)
        {
            mLines.Dequeue();
        }
        _ConsoleText!.pText = string.Join('\n', mLines);
        ScrollToEnd();
    }

    public void ShowHelp()
    {
        WriteLine(MESSAGE_COMMAND_LIST);
        VlxConsole.pCommandList.ForEach(command => WriteLine(command.Help()));
    }

    public void ShowPrompts(List<string>? prompts)
    {
        // The old suggestions go first, so null or an empty list leaves the menu empty.
        _PromptListMenu!.ClearChildren();
        foreach (string prompt in prompts ?? [])
        {
            UIWidget? item = _PromptListMenu.AddWidget(PROMPT_WIDGET_NAME);
            if (item != null)
            {
                item.pVisible = true;
                item.pText = prompt;
            }
        }
    }

    /// <summary>Runs the typed line, or tries it as the password.</summary>
    public void ProcessCurrentCommand()
    {
        string line = pCurrentCommand;
        try
        {
            // Only lines typed while unlocked are echoed and kept in the history; a password
            // attempt appears in neither.
            if (VlxConsole.pUnlocked)
            {
                AddCommandHistory(line);
                WriteLine(line);
                if (!VlxConsole.Execute(line))
                {
                    WriteLine(MESSAGE_INVALID_COMMAND);
                }
            }
            else
            {
                CheckPassword(line);
            }
            // An exception from a command skips this step, so the typed text stays. An unknown
            // command only returns false, so its line is cleared like any other.
            pCurrentCommand = "";
            mCurrentCommandHistoryIdx = mCommandHistory.Count;
        }
        finally
        {
            // If a command fails, its line can be corrected.
            SetFocusOnCommandInput();
        }
    }

    /// <summary>Sets the focus on the input line in the next frame, so that the key press that ended the last line does not end this one too.</summary>
    public void SetFocusOnCommandInput()
    {
        if (IsActiveAndEnabled)
        {
            StartRoutine(FocusInNextFrame());
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!pVisibleInHierarchy)
        {
            return;
        }
        if (VlxInput.GetKeyDown(KeyCode.Up))
        {
            ShowHistory(mCurrentCommandHistoryIdx - 1);
        }
        else if (VlxInput.GetKeyDown(KeyCode.Down))
        {
            ShowHistory(mCurrentCommandHistoryIdx + 1);
        }
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        // The input line has now received the letters that were typed in the same frame.
        if (pVisibleInHierarchy && VlxInput.GetKeyDown(KeyCode.Enter))
        {
            ProcessCurrentCommand();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _ExecuteButton)
        {
            ProcessCurrentCommand();
        }
        else if (widget == _DeleteWordButton)
        {
            string line = pCurrentCommand;
            // The search starts at the second-last character, so that a space at the end does not
            // count as the word's beginning. "give item 5" becomes "give item ", then "give ",
            // then empty. Lines of one character or none are handled apart, because the start
            // index would be negative.
            pCurrentCommand = line.Length > 1 ? line[..(line.LastIndexOf(' ', line.Length - 2) + 1)] : "";
        }
        else if (widget == _CloseButton && VlxConsole.pShowConsoleLauncher)
        {
            // With a launcher, closing hides just the window and brings up the small button;
            // without one, the next branch turns the whole console off.
            VlxConsole.pConsoleWindowVisible = false;
        }
        else if (widget == _CloseButton)
        {
            VlxConsole.pConsoleEnabled = false;
        }
    }

    protected override void OnVisibleInHierarchyChanged(bool newVisible)
    {
        base.OnVisibleInHierarchyChanged(newVisible);
        if (newVisible)
        {
            // The suggestions depend on the registered commands, which may have changed while the
            // window was hidden. With an empty input line, all command names are listed.
            ShowPrompts(VlxConsole.GetPrompts(pCurrentCommand));
            ScrollToEnd();
            SetFocusOnCommandInput();
        }
    }

    protected override void OnValueChanged(UIEditBox editBox, string text)
    {
        base.OnValueChanged(editBox, text);
        if (editBox == _CommandInput)
        {
            ShowPrompts(VlxConsole.GetPrompts(text));
        }
    }

    protected override void OnSelected(UIWidget? widget, UI fromUI)
    {
        base.OnSelected(widget, fromUI);
        if (fromUI == _PromptListMenu && widget != null)
        {
            pCurrentCommand += widget.pText + " ";
        }
    }

    private void AddCommandHistory(string commandText)
    {
        if (mCommandHistory.Count == MAX_HISTORY)
        {
            mCommandHistory.RemoveAt(0);
        }
        mCommandHistory.Add(commandText);
    }

    private void ShowHistory(int index)
    {
        // An index outside the history is ignored, so Up at the oldest entry and Down at the
        // newest change nothing.
        if (index >= 0 && index < mCommandHistory.Count)
        {
            mCurrentCommandHistoryIdx = index;
            pCurrentCommand = mCommandHistory[index];
        }
    }

    private void CheckPassword(string password)
    {
        string? expected = ProductConfig.pInstance?.ConsolePassword;
        if (string.IsNullOrEmpty(expected))
        {
            WriteLine(MESSAGE_PASSWORD_NOT_CONFIGURED);
        }
        // The configuration holds the MD5 hash, not the password itself. The comparison is
        // case-sensitive, so the stored hash needs the same letter case that GetMd5Hash returns.
        VlxConsole.pUnlocked = Utilities.GetMd5Hash(password) == expected;
        WriteLine(VlxConsole.pUnlocked ? MESSAGE_CONSOLE_UNLOCKED : MESSAGE_CONSOLE_LOCKED);
    }

    private void ScrollToEnd()
    {
        if (IsActiveAndEnabled)
        {
            StartRoutine(ScrollToEndInNextFrame());
        }
    }

    private IEnumerator FocusInNextFrame()
    {
        yield return null;
        // The window may have been hidden during the wait, so visibility is checked again.
        if (pVisibleInHierarchy)
        {
            _CommandInput!.Activate();
        }
    }

    private IEnumerator ScrollToEndInNextFrame()
    {
        yield return null;
        if (_ConsoleText!.TryGet(out ScrollView? view))
        {
            view.NormalizedPosition = Vector2.Zero;
        }
    }
}
