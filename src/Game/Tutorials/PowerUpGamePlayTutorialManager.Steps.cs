/*
 * Moves the power-up tutorial along with the battle's own power-up controls. PrepareStep chooses
 * the button that a step points at, and OnFrame polls for the closing of the list. OnCreated and
 * OnDestroyed pair the subscription that deletes the tutorial when the battle ends, won or lost.
 */
using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

// What the steps do with the battle's power-ups.
public partial class PowerUpGamePlayTutorialManager
{
    private const string CLOSE = "End";

    /// <summary>
    /// Looked up anew on each call and null without a game manager, so callers keep the result in a
    /// local and check it.
    /// </summary>
    private static UiPowerUp? pPowerUps => GameManager.pInstance == null ? null : GameManager.pInstance._UiPowerUp;

    protected override void PrepareStep(string step)
    {
        UiPowerUp? powerUps = pPowerUps;
        if (powerUps == null)
        {
            return;
        }
        UIBase.SetVisible(_DummyPowerUpTray, step == "ShowPowerup" && powerUps._PowerupMenu != null && powerUps._PowerupMenu.pChildWidgets.Count == 0);
        // A step without a button of its own clears the target, so the previous step's button
        // doesn't stay marked.
        pTarget = step switch
        {
            "PowerupButton" => powerUps._ButtonPowerupTray,
            CLOSE => powerUps._ButtonCloseMenu,
            _ => null,
        };
    }

    protected override bool ContinuesIn(HubState place) => place == HubState.BATTLE;

    protected override void OnFrame()
    {
        base.OnFrame();
        UiPowerUp? powerUps = pPowerUps;
        if (GetStepName() == CLOSE && powerUps != null && powerUps._ButtonCloseMenu != null && !powerUps._ButtonCloseMenu.pVisible)
        {
            // Using a power-up closes the list as well.
            StartNextTutorial();
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        BattleManager.BattleEnded += OnBattleEnded;
    }

    protected override void OnDestroyed()
    {
        BattleManager.BattleEnded -= OnBattleEnded;
        base.OnDestroyed();
    }

    private void OnBattleEnded(bool won) => DeleteInstance();
}
