/*
 * Loads the credits table that the configuration names, turns each record into a label and moves
 * all labels up together. OnStarted requests the file, CreditsListReady reads the table from it,
 * and StartCredits copies the template once per record and places the copies under the anchor.
 * OnFrame then moves only the anchor, so the labels keep their distances. It waits until
 * mCreditsTable is set, and needs that table's record count to know when to start over.
 */
using Veltrix.Content.Util;

namespace Veltrix.Ui;

/// <summary>Shows the credits as lines that scroll upwards in an endless loop.</summary>
public class UICreditsScroll : UI
{
    private const string CREDITS_FILE = "CreditsFile";
    private const string CREDITS_TABLE = "tnCredits";

    public Font? _Font;
    public Vector2 _LabelSize;
    public UIWidget _labelTemplate;

    /// <summary>Width and height of the label of a bold line.</summary>
    public float _BoldTextScale = 50f;

    public Color _BoldTextColor = new(1f, 0.92f, 0.016f, 1f);
    public Color _UnderlineTextColor = new(0f, 1f, 1f, 1f);
    public Color _TextColor = Color.White;

    /// <summary>Distance by which the lines move up per frame, at up to 60 frames per second.</summary>
    public float _ScrollRate = 3f;

    /// <summary>The object that contains the lines and is scrolled.</summary>
    public SceneObject? _AnchorObject;

    /// <summary>Receives "EndScroll" when <see cref="EndCredits"/> closes the credits.</summary>
    public SceneObject? _MessageObject;

    /// <summary>
    /// Serves twice: as the height of the first label below the anchor and as the height to which
    /// the anchor returns for each new round.
    /// </summary>
    public float _TextStartOffset = -300f;
    public float _NextLineOffset = 2f;

    /// <summary>Distance past the last line after which the credits start again.</summary>
    public float _ResetOffset = 30f;

    private Table? mCreditsTable;

    public void EndCredits()
    {
        Destroy(Owner);
        if (_MessageObject != null)
        {
            _MessageObject.Send("EndScroll");
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        // Without this configuration key nothing is loaded, mCreditsTable stays null and OnFrame
        // never scrolls.
        if (GameConfig.GetKeyData(CREDITS_FILE) is { } file)
        {
            ResourceManager.Load(file, CreditsListReady);
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mCreditsTable is null || _AnchorObject == null)
        {
            return;
        }
        // With the default rate, a frame at 120 frames per second adds 3 * 0.5 = 1.5. At 30 the
        // factor is capped at 1, so the frame still adds 3.
        Vector3 position = _AnchorObject.Transform.LocalPosition;
        // On a faster screen each frame moves them less, so that they stay readable.
        position.Y += _ScrollRate * Math.Min(1f, Runtime.Current.Time.UnscaledDelta * 60f);
        // The limit grows with the number of records: 100 records with the default offsets give 2
        // * 100 + 30 = 230. Empty lines count too, because they also take up a row.
        if (position.Y > (_NextLineOffset * mCreditsTable.GetRecordCount()) + _ResetOffset)
        {
            position.Y = _TextStartOffset;
        }
        _AnchorObject.Transform.LocalPosition = position;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BackButton)
        {
            Destroy(Owner);
        }
    }

    private void CreditsListReady(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        // Nothing here cancels the load when the screen closes, so the callback checks the screen
        // itself as well as the event.
        if (inEvent == ResourceLoadEvent.COMPLETE && this != null)
        {
            var creditsFile = new TableXMLReader();
            creditsFile.TryLoadString((string)inObject!);
            StartCredits(creditsFile[CREDITS_TABLE]);
        }
    }

    private void StartCredits(Table? credits)
    {
        if (credits is null)
        {
            VlxDebug.LogError($"The credits file has no table {CREDITS_TABLE}", 0);
            return;
        }
        (int text, int bold, int underline) = (credits.GetFieldIndex("tfString"), credits.GetFieldIndex("tfBold"), credits.GetFieldIndex("tfUnderLine"));
        for (int i = 0; i < credits.GetRecordCount(); i++)
        {
            AddLine(i, credits.GetValue<string>(text, i) ?? "", credits.GetValue<int>(bold, i) == 1, credits.GetValue<int>(underline, i) == 1);
        }
        // AddLine doesn't set the visibility of its copies, so the template is hidden only after
        // the last one has been made.
        _labelTemplate.pVisible = false;
        // Setting the table is what lets OnFrame scroll, so it comes after all labels are in
        // place.
        mCreditsTable = credits;
    }

    private void AddLine(int index, string text, bool isBold, bool isUnderlined)
    {
        UIWidget label = _labelTemplate.Duplicate();
        label.Transform.SetParent(_AnchorObject!.Transform);
        label.Name = "Label " + index;
        if (_Font != null)
        {
            label._Text!.Font = _Font;
        }
        label.pSize = new Vector2((int)_LabelSize.X, (int)_LabelSize.Y);
        label.pText = text;
        // Rows go downwards from the start offset: with the defaults, index 3 lies at -300 - 2 * 3
        // = -306.
        label.pLocalPosition = new Vector3(0f, _TextStartOffset - (_NextLineOffset * index), 0f);
        label.pTextColor = _TextColor;
        // An empty text keeps its row as a gap between sections; its bold and underline flags have
        // no effect.
        if (text.Length == 0)
        {
            return;
        }
        // The two flags combine: underlined gives the underline colour, underlined and bold gives
        // the bold colour, and bold alone keeps the normal colour but changes the label's size.
        if (isUnderlined)
        {
            label.pTextColor = isBold ? _BoldTextColor : _UnderlineTextColor;
        }
        else if (isBold)
        {
            label.pSize = new Vector2(_BoldTextScale);
        }
    }
}
