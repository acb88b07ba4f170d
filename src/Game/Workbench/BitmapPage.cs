/*
 * Connects the buttons of the page with a PaintTable, which holds the sheet, and with a menu of
 * blend modes. OnStarted builds the table, the world with the pen and the brook, and the menu. A
 * choice in the menu sets either the colour or the alpha mode, depending on the toggle, and later
 * stamps and writing use both modes. The world must exist before the writing and the brook are set
 * up, because both look for their objects in it.
 */
using System.IO;
using Veltrix.Graphics;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Pictures that the program draws itself: a sheet to stamp, fill and write on, samples of all blend modes, and a brook with running water.</summary>
public class BitmapPage : UI
{
    /// <summary>
    /// Indexed with the number of a BlendOp, so it needs one name for each value below NUMBLENDOP,
    /// in the order of the enum.
    /// </summary>
    private static readonly string[] mBlendNames =
    [
        "None", "Replace", "Add", "Multiply", "Constant", "Inverse", "And", "Bright", "Dark", "From alpha", "Use alpha", "Times const", "Overlay",
    ];

    public SceneObject _World;
    public Sprite _Stamp;
    public Sprite _Pattern;
    public UIWidget _Paper;
    public RawImageElement _Brook;
    public UIMenu _Blends;

    /// <summary>Checked while the samples show how colours blend, unchecked while they show how alpha does.</summary>
    public UIToggleButton _Colours;

    public UIButton _BtnStretch;
    public UIButton _BtnTile;
    public UIButton _BtnAligned;
    public UIButton _BtnFlip;
    public UIButton _BtnWrite;
    public UIButton _BtnSave;
    public UIButton _BtnRead;
    public UIButton _BtnAnew;

    /// <summary>
    /// One bitmap serves all writing. It needs its text renderer from OnStarted before RenderText
    /// is called, and gives it back in OnDestroyed.
    /// </summary>
    private readonly Bitmap mWriting = new(new Texture(400, 100, name: "Writing"));
    private PaintTable mTable;
    private SceneObject mWorld;
    private BlendOp mColorOp = BlendOp.USEALPHA;
    private BlendOp mAlphaOp = BlendOp.NONE;

    /// <summary>
    /// Saving, reading and deleting share this path, so they always mean the same file.
    /// </summary>
    private static string pFile => Path.Combine(Runtime.Current.UserFolder.Root, "WorkbenchSheet.png");

    protected override void OnStarted()
    {
        base.OnStarted();
        mTable = new PaintTable(_Stamp, _Pattern);
        _Paper.pTexture = mTable.pSheet.GetTexture();
        mWorld = Instantiate(_World);
        mWriting.InitializeTextRenderer(mWorld.Transform.Find("Pen"), mWorld.Transform.Find("Writing")!);
        DrawBrook();
        // The widget's name is the enum name, which OnSelected parses back into a BlendOp.
        // ShowSamples finds the widgets by number, so they must be added in the order of the enum
        // to a menu that is still empty.
        for (BlendOp op = 0; op < BlendOp.NUMBLENDOP; op++)
        {
            _Blends.AddWidget(op.ToString())!.pText = mBlendNames[(int)op];
        }
        ShowSamples();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        mWriting.ReleaseTextRenderer();
        // File.Delete accepts a file that doesn't exist, so this also works if nothing was saved.
        File.Delete(pFile);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _Paper)
        {
            Rect area = _Paper.pRectTransform.WorldRect;
            // Turns the click into fractions of the paper, then turns Y over for Fill. With a
            // corner at (100, 200) and a size of (400, 200), a click at (200, 250) gives (0.25,
            // 0.25), and Fill gets (0.25, 0.75).
            Vector2 position = (eventData.Position - area.Min) / area.Size;
            mTable.Fill(position with { Y = 1f - position.Y });
        }
        else if (widget == _BtnStretch || widget == _BtnTile || widget == _BtnAligned)
        {
            mTable.Stamp(mColorOp, mAlphaOp, widget == _BtnStretch ? RepeatMode.STAMP : widget == _BtnTile ? RepeatMode.REPEAT : RepeatMode.ALIGNEDREPEAT);
        }
        else if (widget == _BtnFlip)
        {
            mTable.pSheet.FlipUpDown();
            mTable.pSheet.Apply();
        }
        else if (widget == _BtnWrite)
        {
            mWriting.RenderText("Quillhaven", syncBuffer: true);
            mTable.DrawPicture(mWriting, mColorOp, mAlphaOp);
        }
        else if (widget == _BtnSave)
        {
            mTable.pSheet.SaveToExtFile(pFile);
            _BtnRead.pState = WidgetState.INTERACTIVE;
        }
        else if (widget == _BtnRead)
        {
            mTable.pSheet.LoadFromExtFile(pFile, loadPix: true);
        }
        else if (widget == _BtnAnew)
        {
            mTable.Clear();
        }
    }

    protected override void OnSelected(UIWidget? widget, UI fromUI)
    {
        // The toggle decides which of the two modes changes, and the other keeps its value. A
        // widget whose name is no BlendOp changes nothing.
        if (widget != null && Enum.TryParse(widget.Name, out BlendOp op))
        {
            (mColorOp, mAlphaOp) = _Colours.pChecked ? (op, mAlphaOp) : (mColorOp, op);
        }
    }

    protected override void OnCheckedChanged(UIToggleButton toggleButton, bool isChecked)
    {
        if (toggleButton == _Colours)
        {
            ShowSamples();
        }
    }

    private void ShowSamples()
    {
        bool isColour = _Colours.pChecked;
        for (BlendOp op = 0; op < BlendOp.NUMBLENDOP; op++)
        {
            _Blends.pChildWidgets[(int)op].pTexture = isColour ? mTable.CreateSample(op, BlendOp.NONE) : mTable.CreateSample(BlendOp.NONE, op);
        }
        // Switching the toggle moves the selection to the mode in use for that kind. Should this
        // call OnSelected, it only stores the same mode again.
        _Blends.pSelectedWidget = _Blends.pChildWidgets[(int)(isColour ? mColorOp : mAlphaOp)];
    }

    /// <summary>Draws the brook's texture with its waves, and shows the running water through a camera.</summary>
    private void DrawBrook()
    {
        var wave = new Bitmap(new Texture(128, 112) { Repeats = true }, c: true, new Color(0.3f, 0.7f, 0.92f));
        for (int i = 0; i < 3; i++)
        {
            for (int x = 0; x < 128; x++)
            {
                // Each wave runs through one full sine over the 128 columns, so its ends meet
                // where the texture repeats. The middle heights are 20, 52 and 84, and each swings
                // by 8. With the stripe's 5 pixels everything lies between 12 and 97, inside the
                // height of 112.
                float height = 20f + (i * 32f) + (8f * MathF.Sin((x / 128f * MathF.Tau) + (i * 2f)));
                wave.ClearRect(new Color(0.75f, 0.91f, 0.98f), new Rect(x, height, 1f, 5f));
            }
        }
        wave.Apply();
        mWorld.GetBelow<MeshRenderer>()!.OwnMaterial(0).Texture = wave.GetTexture();
        Camera view = mWorld.Transform.Find("Brook/BrookView")!.Get<Camera>()!;
        view.Target = new Texture(920, 112) { IsRenderTarget = true };
        // The camera draws into this texture and the element shows the same one, so the picture
        // follows the water without copying.
        _Brook.Texture = view.Target;
    }
}
