using Veltrix.Sounds;
using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// The cells with food, and the feeding.
public partial class UIPetFeedPopup
{
    public int _PetFeedCategoty = 590;

    /// <summary>Number of cells that the popup has from the start: one for each kind of food, in the order of the energy data.</summary>
    public int _DefaultFoodItems = 3;

    /// <summary>Particle effects that are activated when the leader has eaten.</summary>
    public List<SceneObject> _ParticleWidgets = [];
    public float _AnimationStartDelay = 1f;
    public float _AnimationDuration = 1.5f;
    public Vector3 _ScalePunch = new(2f, 2f, 2f);
    public int _ScalePunchVibration = 1;
    public float _ScalePunchElasticity = 1f;
    public AudioClip? _EatSFX;

    /// <summary>Template for the food that flies to the leader.</summary>
    public UIWidget? _FlyingFood;

    private const string ENERGY_UNITS = "EnergyUnits";
    private const string EMPTY_FOOD_ICON = "RS_DATA/brmfoodicons/IcoBRMFoodEmpty";

    /// <summary>Whether a feeding has not ended yet; the next one has to wait for it.</summary>
    private bool mIsFeeding;

    /// <summary>
    /// Whether the chosen food is used up and the player must choose another one. It is not chosen automatically, so that a quick tap
    /// does not use up the best food.
    /// </summary>
    private bool pMustChoose => _Menu.pSelectedWidget != null
        && _Menu.pSelectedWidget.pData is not UserItemData
        && _Menu.pChildWidgets.Exists(static cell => cell.pData is UserItemData);

    /// <param name="energy">Energy of the food; null leaves the text unchanged.</param>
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
        List<EnergyData> foodKinds = DataManager.pInstance._EnergyFeedData;
        for (int i = 0; i < _Menu.pChildWidgets.Count; i++)
        {
            UIWidget cell = _Menu.pChildWidgets[i];
            cell.pData = null;
            SetCell(cell, 0, i < Math.Min(_DefaultFoodItems, foodKinds.Count) ? foodKinds[i]._EnergyUnits : null);
        }
        UserItemData[] ownedFood = CommonInventoryData.pInstance.GetItems(_PetFeedCategoty) ?? [];
        foreach (UserItemData food in ownedFood)
        {
            UIWidget? cell = _Menu.FindWidget(food.Item.ItemName, recursive: false);
            cell = cell != null ? cell : _Menu.AddWidget(food.Item.ItemName)!;
            CharacterInfo.SetImage(cell, food.Item.IconName);
            cell.pData = food;
            SetCell(cell, food.Quantity, DataManager.pInstance.GetEnergyUnitsByItemID(food.Item.ItemID));
        }
        foreach (UIWidget cell in _Menu.pChildWidgets)
        {
            cell.pState = cell.pData is not UserItemData && ownedFood.Length > 0 ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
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
            GameUtilities.DisplayGenericDB(
                "PfUiGenericDB",
                _InsufficientFoodDBText.GetLocalizedString(),
                _TitleText.GetLocalizedString(),
                Owner,
                null,
                nameof(GoToStore),
                GameUtilities.JUST_CLOSE);
            return;
        }
        if (mIsFeeding || EnergyManager.pInstance == null)
        {
            return;
        }
        if (food.Quantity < 1)
        {
            // The food was used up on another device.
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
            UpgradeFailure.Show();
        }
        if (this == null)
        {
            return;
        }
        mIsFeeding = false;
        if (success)
        {
            StartRoutine(AnimateFeeding(cell));
            if (food.Quantity < 1)
            {
                StartRoutine(ShowEmptyFood(cell));
            }
        }
        else
        {
            StartRoutine(UpdateAfterFeeding());
        }
        PopulateMenu();
        UpdateEnergy();
    }

    private IEnumerator UpdateAfterFeeding()
    {
        yield return Wait.Until(static () => !PaidChange.pIsRunning);
        PopulateMenu();
        UpdateEnergy();
    }

    private IEnumerator ShowEmptyFood(UIWidget cell)
    {
        BundleItemData? picture = CharacterInfo.SetImage(cell, EMPTY_FOOD_ICON);
        while (picture is { pIsEnded: false })
        {
            yield return null;
        }
        // Loading the image has enabled the cell, so set its state again.
        PopulateMenu();
    }

    /// <summary>Moves a piece of food to the leader, who then cheers.</summary>
    private IEnumerator AnimateFeeding(UIWidget cell)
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
        _IconWidget.SetAnimationTrigger("tCheer");
        SoundChannel.Play(_EatSFX, "SFX_Pool");
        _ParticleWidgets.ForEach(static effect => effect.IsActive = true);
    }
}
