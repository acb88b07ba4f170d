/*
 * Shows frame rate, memory, exception count and quality level in two text widgets, both of which
 * must be assigned. The first overlay to start registers itself and survives scene changes; later
 * copies destroy their owner. OnFrame rewrites the texts while the overlay is visible, and OnClick
 * recolours them.
 */
using System.Globalization;
using Veltrix.Ui;

namespace Veltrix.Device;

/// <summary>The developers' overlay: frame rate, memory and quality, refreshed once a second. A tap changes its colour.</summary>
public class UiDebugInfo : UI
{
    public Color[] _Colors = [Color.Red, Color.Green, Color.Blue, Color.White, Color.Black];
    public UIWidget? _TxtFPS;
    public UIWidget? _TxtMemInfo;

    private static bool mCreated;

    private int mColorIndex;
    private float mLastUpdateTime;

    public static UiDebugInfo? Instance { get; private set; }

    protected override void OnStarted()
    {
        if (mCreated)
        {
            Destroy(Owner);
            return;
        }
        mCreated = true;
        Instance = this;
        base.OnStarted();
        Runtime.Current.Scenes.Keep(Owner);
        MobileUtilities.AddToPersistentScriptList(this);
    }

    protected override void OnFrame()
    {
        float now = Runtime.Current.Time.SinceStart;
        // Hidden frames don't move the time stamp, so an overlay hidden for over a second
        // refreshes on its first visible frame.
        if (!pVisible || now - mLastUpdateTime < 1f)
        {
            return;
        }
        mLastUpdateTime = now;
        _TxtFPS!.pText = "FPS : " + GrFPS.pFrameRate.ToString("f2", CultureInfo.InvariantCulture);
        string memory = MobileUtilities.FormatBytes(Runtime.Current.Device.UsedMemory);
        string threshold = MemoryManager.pInstance == null ? "" : "\nMem Threshold : " + MemoryManager.pInstance.pMemoryThreshold;
        _TxtMemInfo!.pText = $"InUse : {memory}{threshold}\nExcpt : {LogConsole.pNumExceptions}\nQuality :{QualityLevels.NameOf(QualityLevels.pCurrent)}";
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        _TxtMemInfo!.pTextColor = _Colors[mColorIndex];
        _TxtFPS!.pTextColor = _Colors[mColorIndex];
        // The index is advanced after use, so with the default colours the first tap gives red,
        // the fifth black and the sixth red again. The array needs at least one colour.
        mColorIndex = (mColorIndex + 1) % _Colors.Length;
    }
}
