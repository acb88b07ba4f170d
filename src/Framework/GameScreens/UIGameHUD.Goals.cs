/*
 * Keeps the goal count and the player's health, and shows both in the display. The goal methods
 * write their texts at once, while the health methods store a count and leave the bar to
 * DisplayHealth. That either sets the bar immediately or raises mHealthUpdate, after which OnFrame
 * moves it a little per frame through MoveHealthBar. SetMaxHealth has to come first, because the
 * bar shows a share of the maximum.
 */
namespace Veltrix.Ui;

public partial class UIGameHUD
{
    /// <summary>Speed of the health bar, in percent of its length per second.</summary>
    public float _HealthUpdatePerSec;

    private int mGoalCount;
    private int mHealthCount;
    private int mMaxHealthCount;
    /// <summary>
    /// Scale of the bar before its first change, taken once by ShowMissingHealth. All later widths
    /// are computed from it, so rounding doesn't add up.
    /// </summary>
    private Vector3? mHealthScale;
    private bool mHealthUpdate;

    /// <summary>The missing share of the health, from 0 to 1, which the bar shows.</summary>
    private float pMissingHealth => mMaxHealthCount > 0 ? 1f - (mHealthCount / (float)mMaxHealthCount) : 0f;

    public void SetGoalDesc(string text)
    {
        SetVisible(_HUDItems._GoalDescGroup, true);
        Write(_HUDItems._GoalDescText, text);
    }

    public void SetGoalText(string text)
    {
        SetVisible(_HUDItems._GoalGroup, true);
        Write(_HUDItems._GoalText, text);
    }

    /// <summary>
    /// Sets the target and the remaining count to the same number; UpdateGoal later changes only
    /// the latter.
    /// </summary>
    public void SetGoal(int count)
    {
        mGoalCount = count;
        if (_HUDItems._GoalCountText != null)
        {
            Write(_HUDItems._GoalTargetText, count);
            Write(_HUDItems._GoalCountText, count);
            SetVisible(_HUDItems._GoalGroup, true);
        }
    }

    /// <summary>
    /// Pass a negative delta to count down. The count stops at 0, so 3 with a delta of -5 becomes
    /// 0, and the game is told the new count.
    /// </summary>
    public void UpdateGoal(int delta)
    {
        mGoalCount = Math.Max(0, mGoalCount + delta);
        Write(_HUDItems._GoalCountText, mGoalCount);
        NotifyGame("OnGoalUpdate", mGoalCount);
    }

    public void SetMaxHealth(int count)
    {
        SetVisible(_HUDItems._HealthGroup, true);
        // The maximum must be stored before SetHealth, which computes the bar's share from it.
        mMaxHealthCount = count;
        SetHealth(count);
    }

    public void ResetHealth() => SetHealth(mMaxHealthCount);

    public void SetHealth(int count)
    {
        mHealthCount = count;
        DisplayHealth(false);
    }

    public void UpdateHealth(int delta)
    {
        mHealthCount += delta;
        // With a maximum of 10 and a health of 9, a delta of 1 reports 10 to the game, while a
        // delta of 2 is cut to 10 without a message.
        if (mHealthCount > mMaxHealthCount)
        {
            mHealthCount = mMaxHealthCount;
        }
        else
        {
            mHealthCount = Math.Max(0, mHealthCount);
            NotifyGame("OnHealthUpdate", mHealthCount);
        }
        DisplayHealth(true);
    }

    /// <summary>Shows the current health. If <paramref name="damp"/> is true, the bar moves there gradually.</summary>
    public virtual void DisplayHealth(bool damp)
    {
        mHealthUpdate = damp && _HealthUpdatePerSec > 0f;
        if (!mHealthUpdate)
        {
            ShowMissingHealth(pMissingHealth);
        }
    }

    private void MoveHealthBar(float seconds)
    {
        if (!mHealthUpdate || _HUDItems._HealthItem == null)
        {
            return;
        }
        float target = pMissingHealth;
        // The share is read back from the widget: an original width of 2 and a present width of
        // 0.5 give 0.25. An original width of 0 would divide by zero, so it counts as 0.
        float currentShare = mHealthScale is { X: not 0f } scale ? _HUDItems._HealthItem.pLocalScale.X / scale.X : 0f;
        float step = _HealthUpdatePerSec / 100f * seconds;
        // Min and Max return the target itself once a step would pass it, so the bar can't
        // overshoot and the exact comparison below ends the movement.
        float nextShare = target > currentShare ? Math.Min(target, currentShare + step) : Math.Max(target, currentShare - step);
        mHealthUpdate = nextShare != target;
        ShowMissingHealth(nextShare);
    }

    private void ShowMissingHealth(float share)
    {
        if (_HUDItems._HealthItem == null)
        {
            return;
        }
        // The bar covers the missing health, so its original size means a health of 0.
        mHealthScale ??= _HUDItems._HealthItem.pLocalScale;
        _HUDItems._HealthItem.pLocalScale = new Vector3(share * mHealthScale.Value.X, mHealthScale.Value.Y, 1f);
    }
}
