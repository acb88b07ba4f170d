/*
 * Plays rounds of a small star hunt on the HUD. The start button resets the counters and begins
 * the HUD's countdown, and play opens when OnStartGame sets mIsRunning. Nothing in the class calls
 * OnStartGame, OnGoalUpdate, OnTimeUp or OnGameOver: they are how the HUD reports back through
 * _EventObject, so their names have to stay as they are. A round ends in End, and OnGameOver frees
 * the start button for the next.
 */
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>A small game that tries out the HUD: the HUD reports what happens, and the page decides what follows.</summary>
public class HudPage : UI
{
    public UIGameHUD _Hud;
    public UIButton _BtnStart;
    public UIButton _BtnStar;
    public UIButton _BtnHit;
    public UIButton _BtnSay;
    public int _Seconds = 30;
    public int _Lives = 3;
    public int _Health = 100;
    public int _Stars = 5;

    /// <summary>
    /// The page counts lives and health itself, beside the HUD's display, so each change has to be
    /// made in both.
    /// </summary>
    private int mLives;
    private int mHealth;
    private bool mIsRunning;
    private Vector3 mMessagePosition;

    protected override void OnStarted()
    {
        base.OnStarted();
        _Hud._EventObject = Owner;
        mMessagePosition = _Hud._HUDItems._MessageText!.pLocalPosition;
        ResetGame();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnStart)
        {
            ResetGame();
            // Stays disabled until OnGameOver, so a second countdown can't begin during a round.
            _BtnStart.pState = WidgetState.DISABLED;
            _Hud.StartCountDown();
        }
        else if (widget == _BtnStar && mIsRunning)
        {
            _Hud.AddScore(100);
            _Hud.UpdateGoal(-1);
        }
        else if (widget == _BtnHit && mIsRunning)
        {
            // With 100 health, three hits leave 60, 20 and -20, so the third costs a life.
            mHealth -= 40;
            _Hud.UpdateHealth(-40);
            if (mHealth <= 0)
            {
                LoseLife();
            }
        }
        else if (widget == _BtnSay)
        {
            Say("The owl says hoo.");
        }
    }

    private void ResetGame()
    {
        mIsRunning = false;
        mLives = _Lives;
        mHealth = _Health;
        _Hud.SetScore(0);
        _Hud.SetLives(_Lives);
        _Hud.SetMaxHealth(_Health);
        _Hud.SetGoalText("Stars to find");
        _Hud.SetGoal(_Stars);
        _Hud.SetTimer(_Seconds);
        _Hud._HUDItems._GameOver!.pLocalScale = Vector3.One;
        _Hud._HUDItems._GameOver.pVisible = false;
    }

    /// <summary>Shows a message at the original position, because messages move while they are shown.</summary>
    private void Say(string message)
    {
        _Hud.SetTextMessagePosition(mMessagePosition.X, mMessagePosition.Y);
        _Hud.ShowTextMessage(message);
    }

    private void LoseLife()
    {
        mLives--;
        mHealth = _Health;
        _Hud.SetLives(mLives);
        _Hud.ResetHealth();
        if (mLives == 0)
        {
            End("That was one goblin too many.");
        }
    }

    private void End(string message)
    {
        // Cleared first, so stars and hits no longer count while the banner is shown.
        mIsRunning = false;
        _Hud.PauseTimer(true);
        Say(message);
        _Hud.ShowGameOver();
        CallLater(nameof(OnBannerGone), _Hud._GameOverScaleTime);
    }

    private void OnBannerGone() => _Hud.EndScaleTo(_Hud._HUDItems._GameOver!);

    private void OnStartGame()
    {
        mIsRunning = true;
        // Set before the timer starts, so that it runs down from _Seconds.
        _Hud._TimerDirection = -1f;
        _Hud.StartTimer();
        Say("Find the stars!");
    }

    private void OnGoalUpdate(int remaining)
    {
        // With five stars, the fifth click brings the goal from 1 to 0 and wins the round.
        if (remaining == 0)
        {
            End("All the stars are yours.");
        }
    }

    private void OnTimeUp() => End("The time is up.");

    private void OnGameOver()
    {
        _Hud.pVisible = true;
        _BtnStart.pState = WidgetState.INTERACTIVE;
    }
}
