using Veltrix.Ui;

namespace Brindlemoor.Characters;

// Energy of the party's leader.
public partial class UICharacterInventory
{
    public UIWidget? _EnergyTimerWidget;
    public UIProgressBar? _EnergyProgressBar;
    public UIProgressBar? _EditEnergyProgressBar;

    private bool mForceEnergyVisibility = true;

    /// <summary>Shows or hides the energy. It is hidden while a character's details show it, and before titan battles, which do not use it.</summary>
    public void SetEnergyWigetVisibility(bool inStatus)
    {
        inStatus &= !IsTitanMode;
        mForceEnergyVisibility = inStatus;
        SetVisible(_EnergyTimerWidget, inStatus);
        SetVisible(_EnergyProgressBar, inStatus);
        SetVisible(_EditEnergyProgressBar, !IsTitanMode);
    }

    public void HandleOnEnergyUpdate(int inCurrentEnergy, int inMaxEnergy)
    {
        foreach (UIProgressBar? bar in (ReadOnlySpan<UIProgressBar?>)[_EnergyProgressBar, _EditEnergyProgressBar])
        {
            if (bar != null)
            {
                bar.ShowCount(inCurrentEnergy, inMaxEnergy);
            }
        }
        bool isRefilling = inCurrentEnergy < inMaxEnergy;
        SetVisible(_EnergyTimerWidget, mForceEnergyVisibility && isRefilling);
        if (isRefilling && EnergyManager.pInstance != null)
        {
            EnergyManager.pInstance.EnergyCountdown();
        }
    }

    public void OnEnergyRefillCountdown(double inTimerValue) => SetText(_EnergyTimerWidget, GameUtilities.FormatTimeMMSS((float)inTimerValue));

    protected override void OnStarted()
    {
        base.OnStarted();
        PrepareTutorials();
        if (EnergyManager.pInstance != null)
        {
            EnergyManager.pInstance.OnEnergyUpdate += HandleOnEnergyUpdate;
            EnergyManager.pInstance.OnEnergyRefillCountdown += OnEnergyRefillCountdown;
            SetVisible(_EnergyTimerWidget, false);
        }
        if (CharacterInventoryManager.pInstance != null && Battles.GameManager.pGameMode == Battles.GameMode.NORMAL)
        {
            CharacterInventoryManager.pInstance.SetupLeaderForEnergy();
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (EnergyManager.pInstance != null)
        {
            EnergyManager.pInstance.OnEnergyUpdate -= HandleOnEnergyUpdate;
            EnergyManager.pInstance.OnEnergyRefillCountdown -= OnEnergyRefillCountdown;
        }
    }
}
