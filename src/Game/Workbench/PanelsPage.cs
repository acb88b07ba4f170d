/*
 * Connects buttons to four independent parts of the game and writes their results into the report.
 * The guide and the world choice answer through handlers set in OnStarted, the egg through ticks
 * of the shared timer, and the clearing through a routine that waits for a scene.
 */
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Small parts of the game: a guide in pictures, a countdown, the choice of a world, and the message about a new level.</summary>
public class PanelsPage : UI
{
    public GameFlow.TutorialManager _Guide;
    public UIButton _BtnGuide;
    public UIButton _BtnEgg;
    public UIWidget _Report;
    public UiWorldSelect _Worlds;
    public UIButton _BtnLevel;
    public UiPlayerLeveledup _LevelUp;
    public UIButton _BtnClearing;
    public int _EggSeconds = 10;

    /// <summary>
    /// Raised before it is shown, so the first click announces level 2.
    /// </summary>
    private int mLevel = 1;

    protected override void OnStarted()
    {
        base.OnStarted();
        _Guide.TutorialCompleteEvent = () => _Report.pText = "That was the guide. It begins again from its first picture.";
        _Worlds.pEventReceiver.OnClick += (world, _) => _Report.pText = $"You chose {world.pText}.";
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        // One button does both jobs: it moves a running guide on, and starts one that isn't
        // running.
        if (widget == _BtnGuide && _Guide.pIsActive)
        {
            _Guide.TakeStep();
        }
        else if (widget == _BtnGuide)
        {
            _Guide.ShowTutorial();
        }
        else if (widget == _BtnEgg)
        {
            // Disabled at once, so a second timer can't start before OnTick reports the end.
            _BtnEgg.pState = WidgetState.DISABLED;
            GameFlow.TimerManager.pInstance!.AddTimer(_EggSeconds, OnTick);
        }
        else if (widget == _BtnLevel)
        {
            _LevelUp.SetLevel(++mLevel);
        }
        else if (widget == _BtnClearing)
        {
            StartRoutine(EnterClearing());
        }
    }

    private IEnumerator EnterClearing()
    {
        // Prevents a second load while the first is under way.
        _BtnClearing.pState = WidgetState.DISABLED;
        yield return WorkbenchGuest.LoadGameScene("Clearing");
        // Enabled before the result is checked, so the player can try again after a failure.
        _BtnClearing.pState = WidgetState.INTERACTIVE;
        if (!WorkbenchGuest.pIsReady)
        {
            _Report.pText = "The path is overgrown. Come back later.";
        }
    }

    private void OnTick(double secondsLeft)
    {
        // The page may be closed before the egg is done.
        if (this == null)
        {
            return;
        }
        _BtnEgg.pText = secondsLeft > 0 ? $"{secondsLeft} seconds" : "The egg is ready";
        // Worked out at each tick: at 7 the button reads "7 seconds" and stays disabled, at 0 it
        // can start a new egg.
        _BtnEgg.pState = secondsLeft > 0 ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
    }
}
