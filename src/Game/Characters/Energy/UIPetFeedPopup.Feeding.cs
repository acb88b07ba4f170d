using Veltrix.Sounds;
using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// The cells with food, and what happens to a piece that is eaten.
public partial class UIPetFeedPopup
{
    public int _PetFeedCategoty = 590;

    /// <summary>Cells that the pop-up has from the beginning: one for each kind of food, in the order of the energy data.</summary>
    public int _DefaultFoodItems = 3;

    /// <summary>Switched on when the leader has eaten.</summary>
    public List<SceneObject> _ParticleWidgets = [];
    public float _AnimationStartDelay = 1f;
    public float _AnimationDuration = 1.5f;
    public Vector3 _ScalePunch = new(2f, 2f, 2f);
    public int _ScalePunchVibration = 1;
    public float _ScalePunchElasticity = 1f;
    public AudioClip? _EatSFX;

    /// <summary>Copied for each piece that flies to the leader.</summary>
    public UIWidget? _FlyingFood;

    private const string ENERGY_UNITS = "EnergyUnits";
    private const string EATEN_UP = "RS_DATA/brmfoodicons/IcoBRMFoodEmpty";

    /// <summary>A piece is on its way; the next one waits for it.</summary>
    private bool mIsFeeding;

    /// <summary>The chosen kind is eaten up, and there is another one. A quick tap must not cost the best food.</summary>
    private bool pMustChoose => _Menu.pSelectedWidget != null && _Menu.pSelectedWidget.pData is not UserItemData && _Menu.pChildWidgets.Exists(static cell => cell.pData is UserItemData);

    /// <param name="energy">None where the cell goes on showing what it shows.</param>
    private static void SetCell(UIWidget cell, int quantity, int? energy)
    {
        cell.pText = "x" + GameUtilities.FormatNumber(quantity);
        UIWidget? units = cell.FindWidget(ENERGY_UNITS);
        if (units != null && energy is not null)
        {
            units.pText = $"+{energy}";
        }
    }

    private void PopulateMenu()
    {
        List<EnergyData> kinds = DataManager.pInstance._EnergyFeedData;
        for (int i = 0; i < _Menu.pChildWidgets.Count; i++)
        {
            UIWidget cell = _Menu.pChildWidgets[i];
            cell.pData = null;
            SetCell(cell, 0, i < Math.Min(_DefaultFoodItems, kinds.Count) ? kinds[i]._EnergyUnits : null);
        }
        UserItemData[] held = CommonInventoryData.pInstance.GetItems(_PetFeedCategoty) ?? [];
        foreach (UserItemData food in held)
        {
            UIWidget? cell = _Menu.FindWidget(food.Item.ItemName, recursive: false);
            cell = cell != null ? cell : _Menu.AddWidget(food.Item.ItemName)!;
            CharacterInfo.SetImage(cell, food.Item.IconName);
            cell.pData = food;
            SetCell(cell, food.Quantity, DataManager.pInstance.GetEnergyUnitsByItemID(food.Item.ItemID));
        }
        foreach (UIWidget cell in _Menu.pChildWidgets)
        {
            cell.pState = cell.pData is not UserItemData && held.Length > 0 ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        }
        if (_Menu.pSelectedWidget == null)
        {
            Select(_Menu.pChildWidgets.Find(static cell => cell.pData is UserItemData));
        }
    }

    private void Select(UIWidget? cell)
    {
        _Menu.pSelectedWidget = cell;
        if (cell is UIToggleButton toggle)
        {
            toggle.pChecked = true;
        }
    }

    private void Feed()
    {
        if (_Menu.pSelectedWidget == null || _Menu.pSelectedWidget.pData is not UserItemData food)
        {
            GameUtilities.DisplayGenericDB("PfUiGenericDB", _InsufficientFoodDBText.GetLocalizedString(), _TitleText.GetLocalizedString(), Owner, null, nameof(GoToStore), "No");
            return;
        }
        if (mIsFeeding || EnergyManager.pInstance == null)
        {
            return;
        }
        if (food.Quantity < 1)
        {
            // It was eaten on another device.
            PopulateMenu();
            UpdateEnergy();
            return;
        }
        mIsFeeding = true;
        UIWidget cell = _Menu.pSelectedWidget;
        EnergyManager.pInstance.Feed(food, success => OnFed(cell, food, success));
    }

    private void OnFed(UIWidget cell, UserItemData food, bool success)
    {
        if (!success)
        {
            UpgradeFailure.Tell();
        }
        if (this == null)
        {
            return;
        }
        mIsFeeding = false;
        if (success)
        {
            StartRoutine(Fly(cell));
            if (food.Quantity < 1)
            {
                StartRoutine(ShowEatenUp(cell));
            }
        }
        else
        {
            StartRoutine(ShowLateMeal());
        }
        PopulateMenu();
        UpdateEnergy();
    }

    private IEnumerator ShowLateMeal()
    {
        yield return Wait.Until(static () => !PaidChange.pIsRunning);
        PopulateMenu();
        UpdateEnergy();
    }

    private IEnumerator ShowEatenUp(UIWidget cell)
    {
        BundleItemData? picture = CharacterInfo.SetImage(cell, EATEN_UP);
        while (picture is { pIsEnded: false })
        {
            yield return null;
        }
        // A picture that arrives lets its cell be pressed.
        PopulateMenu();
    }

    /// <summary>The piece flies to the leader, who is glad of it.</summary>
    private IEnumerator Fly(UIWidget cell)
    {
        if (_FlyingFood != null)
        {
            UIWidget piece = _FlyingFood.Duplicate(autoAdd: true);
            piece.pVisible = true;
            piece.pSprite = cell.pSprite;
            piece.pPosition = cell.pPosition;
            yield return Wait.Seconds(_AnimationStartDelay);
            Tween.PunchScale(piece.Owner, _ScalePunch, _AnimationDuration, _ScalePunchVibration, _ScalePunchElasticity);
            Tween.MoveFromHere(piece.Owner, _IconWidget.pPosition, _AnimationDuration);
            yield return Wait.Seconds(_AnimationDuration);
            Destroy(piece.Owner);
        }
        _IconWidget.Act("tCheer");
        SoundChannel.Play(_EatSFX, "SFX_Pool");
        _ParticleWidgets.ForEach(static effect => effect.IsActive = true);
    }
}
