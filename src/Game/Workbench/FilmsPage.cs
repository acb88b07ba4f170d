/*
 * Creates a cutscene manager at the start and lets three buttons play a URL through it. The
 * buttons are enabled once the product configuration is ready, and are disabled from a click until
 * the manager reports back. Meanwhile each frame matches the visibility of the workbench to
 * whether a cutscene is active.
 */
using Veltrix.Cutscenes;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Plays an animated scene, a film, and a film that doesn't exist, over the whole screen.</summary>
public class FilmsPage : UI
{
    public SceneObject _Cutscenes;
    public string _SceneURL = "";
    public string _FilmURL = "";
    public UIButton _BtnScene;
    public UIButton _BtnFilm;
    public UIButton _BtnMissing;
    public UIWidget _Report;

    private CutsceneManager mCutscenes;
    private WorkbenchScreen mWorkbench;

    protected override IEnumerator OnStartedRoutine()
    {
        mWorkbench = GetAbove<WorkbenchScreen>()!;
        mCutscenes = Instantiate(_Cutscenes).GetBelow<CutsceneManager>()!;
        // Without a host the routine ends here, before the buttons are enabled.
        if (LaunchSettings.pHost.Length == 0)
        {
            _Report.pText = "There are no services that bring films.";
            yield break;
        }
        yield return Wait.Until(static () => ProductConfig.pIsReady);
        SetButtons(WidgetState.INTERACTIVE);
        _Report.pText = "What would you like to see?";
    }

    /// <summary>Hides the workbench while a cutscene plays.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        // Frames can come before the routine has created the manager. The routine sets mWorkbench
        // first, so this check covers both fields.
        if (mCutscenes != null)
        {
            mWorkbench.pVisible = !mCutscenes.pIsCutSceneActive;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnScene || widget == _BtnFilm)
        {
            Show(widget == _BtnScene ? _SceneURL : _FilmURL, "That was it. Once more?");
        }
        else if (widget == _BtnMissing)
        {
            // The added "x" turns the film's URL into a different one. The final report appears
            // only if the manager calls back for it too.
            Show(_FilmURL + "x", "There is no such film, and the game goes on.");
        }
    }

    private void Show(string url, string finalReport)
    {
        SetButtons(WidgetState.DISABLED);
        _Report.pText = "It is being fetched...";
        mCutscenes.Play(url, () =>
        {
            _Report.pText = finalReport;
            SetButtons(WidgetState.INTERACTIVE);
        });
    }

    private void SetButtons(WidgetState state) => _BtnScene.pState = _BtnFilm.pState = _BtnMissing.pState = state;
}
