/*
 * Keeps one overlay across scene changes and fills its two text widgets from the frame rate,
 * memory, exception count and quality. OnSceneLoaded discards the mesh figures and schedules
 * ComputeStats, and GetSceneStats turns its results into the line that OnFrame shows. Both widgets
 * have to be assigned before the first refresh or tap.
 */
using System.Globalization;
using System.Linq;
using Veltrix.Ui;

namespace Veltrix.Device;

/// <summary>An overlay for developers: frame rate, memory, size of the scene's meshes, and quality, updated once a second. A tap changes its colour.</summary>
public class UiDebugInfo : UI
{
    /// <summary>
    /// A factor, not a size: bytes times this give megabytes, so 52428800 becomes 50.
    /// </summary>
    private const float MB_SIZE = 1f / 1048576f;
    private const int BUDGET_NUM_VERTS_TOTAL = 800000;
    private const float SECONDS_BEFORE_STATS = 2f;

    public Color[] _Colors = [Color.Red, Color.Green, Color.Blue, Color.White, Color.Black];
    public UIWidget? _TxtFPS;
    public UIWidget? _TxtMemInfo;

    private static bool mCreated;

    private int mColorIndex;
    private float mLastUpdateTime;
    private int mStats_NumMeshes = -1;
    private int mStats_NumVertsTotal = -1;

    public static UiDebugInfo? Instance { get; private set; }

    protected override void OnStarted()
    {
        // A further overlay destroys its own object and returns before it can replace Instance or
        // join the persistent scripts.
        if (mCreated)
        {
            Destroy(Owner);
            return;
        }
        mCreated = true;
        Instance = this;
        base.OnStarted();
        Runtime.Current.Scenes.KeepOnSceneChange(Owner);
        MobileUtilities.AddToPersistentScriptList(this);
    }

    protected override void OnFrame()
    {
        float now = Runtime.Current.Time.RealSecondsSinceStart;
        // A hidden overlay leaves the time untouched, so it refreshes in its first visible frame
        // if a second has passed.
        if (!pVisible || now - mLastUpdateTime < 1f)
        {
            return;
        }
        mLastUpdateTime = now;
        _TxtFPS!.pText = "FPS : " + GrFPS.pFrameRate.ToString("f2", CultureInfo.InvariantCulture);
        string memory = (MobileUtilities.GetMemoryInUse() * MB_SIZE).ToString(CultureInfo.InvariantCulture);
        string threshold = MemoryManager.pInstance == null ? "" : "\nMem Threshold : " + MemoryManager.pInstance.pMemoryThreshold;
        _TxtMemInfo!.pText =
            $"InUse : {memory}{threshold}\nExcpt : {LogConsole.pNumExceptions}\n{GetSceneStats()}\nQuality :{QualityLevels.GetName(QualityLevels.pCurrent)}";
    }

    protected override void OnSceneLoaded(string sceneName)
    {
        // A negative count marks the figures as pending, so those of the previous scene are not
        // shown during the delay.
        mStats_NumMeshes = -1;
        CallLater(nameof(ComputeStats), SECONDS_BEFORE_STATS);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        // The colour is applied before the index advances, so the first tap gives _Colors[0]. The
        // remainder wraps around: with five colours, (4 + 1) % 5 = 0.
        _TxtMemInfo!.pTextColor = _Colors[mColorIndex];
        _TxtFPS!.pTextColor = _Colors[mColorIndex];
        mColorIndex = (mColorIndex + 1) % _Colors.Length;
    }

    private void ComputeStats()
    {
        // Animated figures come and go; the budget is for the scenery only.
        SolidMesh[] meshes = [.. MemDump.FindMeshes().Where(static mesh => mesh.Skin is null)];
        mStats_NumMeshes = meshes.Length;
        // A mesh shared by several renderers counts once, since FindMeshes returns distinct
        // meshes.
        mStats_NumVertsTotal = meshes.Sum(static mesh => mesh.Positions.Length);
    }

    private string GetSceneStats()
    {
        if (mStats_NumMeshes < 0)
        {
            return "Stats: WAITING...";
        }
        // Exactly 800000 is still in budget. The verdict uses the full number but the text rounds
        // down to thousands, so 800999 reads "OVER BUDGET" with "800K".
        string verdict = mStats_NumVertsTotal <= BUDGET_NUM_VERTS_TOTAL ? "In Budget" : "OVER BUDGET";
        return $"{verdict}: Meshes: {mStats_NumMeshes}, Verts: {mStats_NumVertsTotal / 1000}K, Budget: {BUDGET_NUM_VERTS_TOTAL / 1000}K";
    }
}
