using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>The bar with the power-ups that the player chose for the battle. It also shows the one that has been started.</summary>
public partial class UiPowerUp : UI
{
    private const string QUANTITY = "WidgetQuantity";

    public UIButton? _ConfirmButton;

    /// <summary>Seconds for which the confirm button is disabled after it appears.</summary>
    public float _ConfirmDelay = 0.5f;

    /// <summary>Buttons of the free power-ups, in the order of the game data.</summary>
    public UIButton[] _PowerUps = [];

    /// <summary>Masks that darken the parts of the screen that the started power-up does not concern.</summary>
    public UIWidget? _UpperMask;
    public UIWidget? _LowerMask;
    public UIWidget? _InvalidTip;
    public float _InvalidTipDuration = 1f;

    /// <summary>Panel with the list, the free power-ups and the button that closes them.</summary>
    public SceneObject? _PowerUpTrayPanel;
    public UIButton? _ButtonPowerupTray;
    public UIButton? _ButtonCloseMenu;
    public UIGamePowerupMenu? _PowerupMenu;

    /// <summary>Panel with the icon, title and description of the started power-up.</summary>
    public UIWidget? _PowerupDataPanelWidget;
    public UIWidget? _PowerupIcon;
    public TextElement? _TextPowerupTitle;
    public TextElement? _TextPowerupDescription;

    /// <summary>Text that explains how to use the started power-up.</summary>
    public TextElement? _TextPowerupTip;

    private Routine? mInvalidTip;
    private Routine? mConfirmDelay;
    private bool mIsConfirmDelayed;
    private bool mIsReady;

    public event Action? ConfirmClicked;

    public event Action? CancelClicked;

    /// <summary>Cancels a started power-up, like the back button.</summary>
    public void SimulateCancel() => CancelClicked?.Invoke();

    /// <summary>Cancels a started power-up if its back button can be pressed. Returns whether that was possible.</summary>
    public bool CancelStarted()
    {
        if (_BackButton == null || !_BackButton.pVisibleInHierarchy || !_BackButton.pInteractableInHierarchy)
        {
            return false;
        }
        SimulateCancel();
        return true;
    }

    /// <summary>Closes the tray. Returns whether it was open.</summary>
    public bool CloseTray()
    {
        if (_PowerUpTrayPanel == null || !_PowerUpTrayPanel.IsActive)
        {
            return false;
        }
        ShowTray(false);
        return true;
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        SetVisible(_InvalidTip, false);
        ShowActivePowerUp(null);
        ShowTray(false);
        Subscribe();
        // There may be more buttons than free power-ups.
        PowerUp[] free = GameData.pInstance!.GetPowerup(free: true);
        for (int i = 0; i < _PowerUps.Length; i++)
        {
            _PowerUps[i].pData = i < free.Length ? free[i] : null;
            _PowerUps[i].pIconSprite = i < free.Length ? free[i]._Icon : null;
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        SetSelectedPowerups();
    }

    protected override void OnDestroyed()
    {
        Unsubscribe();
        base.OnDestroyed();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            SimulateCancel();
        }
        else if (widget == _ConfirmButton)
        {
            ConfirmClicked?.Invoke();
        }
        else if (widget == _ButtonPowerupTray)
        {
            ShowTray(true);
        }
        else if (widget == _ButtonCloseMenu)
        {
            ShowTray(false);
        }
        else if (widget is UIButton button && Array.IndexOf(_PowerUps, button) >= 0)
        {
            Start(widget);
        }
    }

    internal static void Start(UIWidget widget)
    {
        if (widget.pData is PowerUp powerUp)
        {
            powerUp.Initialize();
        }
        else
        {
            VlxDebug.LogError("Powerup is null");
        }
    }

    /// <summary>Lists the power-ups that the player chose, with the quantity left of each.</summary>
    private void SetSelectedPowerups()
    {
        if (_PowerupMenu == null)
        {
            return;
        }
        _PowerupMenu.ClearChildren();
        foreach (PowerUp powerUp in StateManager.FindParam<BattleConfig>()?._SelectedPowerUps ?? [])
        {
            UIWidget item = _PowerupMenu.AddWidget(powerUp.Owner.Name)!;
            item.pData = powerUp;
            item.pSprite = powerUp._Icon;
            item.FindWidget(QUANTITY)!.pText = $"{powerUp.pQuantity}/{GameData.pInstance!._MaxPowerUps}";
            item.pState = powerUp.pQuantity < 1 ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        }
    }

    /// <summary>Opens the tray, or closes it and shows only the button that opens it.</summary>
    private void ShowTray(bool isOpen)
    {
        if (_PowerUpTrayPanel != null)
        {
            _PowerUpTrayPanel.IsActive = isOpen;
        }
        SetVisible(_ButtonPowerupTray, !isOpen);
        SetVisible(_ButtonCloseMenu, isOpen);
        if (_PowerupMenu != null)
        {
            _PowerupMenu.pVisible = isOpen;
        }
        foreach (UIButton button in _PowerUps)
        {
            button.pVisible = isOpen && !IsNullOrDestroyed(button.pData);
        }
    }
}

/// <summary>The list of power-ups that the player chose for the battle.</summary>
public class UIGamePowerupMenu : UIMenu
{
    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        UiPowerUp.Start(widget);
    }
}
