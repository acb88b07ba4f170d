/*
 * Fills the part of the details screen that describes the character itself. UpdateStats chooses
 * between the player's character and an enemy; both paths run through Show and CardStats and then
 * draw the stars, and only the player's path adds the training button and the next-step hint.
 * ShowCharacter starts this, and rune changes call UpdateCharacterStats directly. The background
 * sprite comes from a bundle that is held for one element at a time and released when the element
 * changes or the screen is destroyed.
 */
using Brindlemoor.Battles;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// The character's name, figure and strength.
public partial class UICharacterDetails
{
    /// <summary>Maximum size of the figure.</summary>
    public Vector2 _FigureSpace = new(620f, 520f);
    public UIFigure? _IconWidget;
    public UIWidget? _ElementalBackground;
    public UIWidget? _NameWidget;
    public UIWidget? _LevelWidget;
    public UIWidget? _RarityWidget;
    public UIWidget? _ElementTypeWidget;
    public UIWidget? _AscendMaterialWidget;
    public UIWidget? _PowerStats;
    public UIWidget? _HealthWidget;
    public UIWidget? _AttackWidget;
    public UIWidget? _DefenceWidget;
    public UIWidget? _SizeLabel;
    public UIWidget? _SizeValue;

    /// <summary>Tells the player how the character can grow next.</summary>
    public UIWidget? _NextStepWidget;

    /// <summary>Duplicated for each star.</summary>
    public UIWidget? _StarTemplate;
    public UIWidget? _StarsParent;
    public Sprite? _DisabledSprite;
    public Color _DisabledStarColor = new(0.5f, 0.5f, 0.5f, 1f);
    public LocaleString _RarityText = new("Rarity: ");
    public LocaleString _MaxLevelText = new("MAX LEVEL");
    public LocaleString _TrainNextText = new("At level {0} it can earn its next star.");
    public LocaleString _EvolveNextText = new("Ready to evolve and earn the next star!");
    public LocaleString _GrowNextText = new("It can still grow to level {0}.");
    public LocaleString _NothingNextText = new("It has grown as far as it can.");

    /// <summary>
    /// Element whose background bundle is held at the moment, or null if none is.
    /// </summary>
    private ElementType? mBackground;
    /// <summary>
    /// The normal caption of the training button, kept so that it can return after "MAX LEVEL" was
    /// shown.
    /// </summary>
    private string? mTrainText;

    /// <summary>Updates the screen after the player's character has changed.</summary>
    public void UpdateCharacterStats()
    {
        if (pManager.pCurrentCharacterItem is { } character && pManager.GetCurrentCharacterData() is { } data)
        {
            bool isMaterial = ItemCategory.IsAscendMaterial(character.Item);
            if (isMaterial)
            {
                // Set before ShowNextStep below and the later ShowButtons call in ShowCharacter,
                // since both read these flags.
                pManager.pDisableRuneButtons = pManager.pDisableEvolveButtons = true;
            }
            if (_BtnTrain != null)
            {
                // Captured only once. A later update could find "MAX LEVEL" on the button and
                // would store that as the normal caption.
                mTrainText ??= _BtnTrain.pText;
                _BtnTrain.pText = isMaterial ? _MaxLevelText.GetLocalizedString() : mTrainText;
                _BtnTrain.pState = isMaterial ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
            }
            Show(data, DataManager.pInstance.GetCharacterPartySize(character));
            SetVisible(_AscendMaterialWidget, isMaterial);
            ShowStars(character);
            ShowNextStep(data, isMaterial);
        }
    }

    public void UpdateEnemyStats()
    {
        if (pManager.pCurrentEnemyCharacterData is { } data)
        {
            // Without a selected item there is no party to measure, so the size is shown as 0.
            Show(data, pManager.pCurrentCharacterItem is { } entry ? DataManager.pInstance.GetCharacterPartySize(entry, data) : 0);
            SetVisible(_AscendMaterialWidget, visible: false);
            SetVisible(_NextStepWidget, visible: false);
            ShowStars(pManager.pCurrentCharacterItem, data);
        }
    }

    /// <summary>
    /// Writes the values that depend on CharacterData alone. GameData must already exist when this
    /// is called.
    /// </summary>
    public void CardStats(CharacterData characterData)
    {
        GameData game = GameData.pInstance!;
        ShowBackground(characterData.pElementType);
        SetText(_PowerStats, CharacterStrength.FormatNumber(characterData.GetTotalPower()));
        SetText(_RarityWidget, _RarityText.GetLocalizedString() + characterData.pRarityType);
        if (_RarityWidget != null && _RarityWidget._Background != null)
        {
            _RarityWidget.pColor = game.GetRarityColor(characterData.pRarityType);
        }
        if (_ElementTypeWidget != null)
        {
            _ElementTypeWidget.pSprite = game.GetCharacterElementIconSprite(characterData.pElementType);
        }
        SetVisible(_LevelWidget, _ShowLevel);
        if (_ShowLevel)
        {
            // A SOLOTITAN has no upper limit, and neither has a star level without data. Level 12
            // with a limit of 30 reads "Lv. 12/30", and without a limit "Lv. 12".
            int? maxLevel = characterData.pCharacterType == CharacterType.SOLOTITAN
                ? null
                : DataManager.pInstance.GetStarLevelUpData(characterData.pStarLevel)?._MaxLevels;
            SetText(_LevelWidget, $"Lv. {characterData.pLevel}{(maxLevel is null ? "" : $"/{maxLevel}")}");
        }
        SetText(_HealthWidget, CharacterStrength.FormatNumber(characterData.pStats._Health.pCurrentValue));
        SetText(_AttackWidget, CharacterStrength.FormatNumber(characterData.pStats._Attack.pCurrentValue));
        SetText(_DefenceWidget, CharacterStrength.FormatNumber(characterData.pStats._Armor.pCurrentValue));
    }

    public void ShowStars(UserItemData userItemData) =>
        ShowStars((int)DataManager.GetStarLevel(userItemData), DataManager.pInstance.GetCharacterStats(userItemData.Item.ItemID));

    /// <summary>
    /// The item only decides whether stars are drawn at all. The star level and the maximum come
    /// from the character data, which for an enemy is the enemy's own.
    /// </summary>
    public void ShowStars(UserItemData? userItemData, CharacterData characterData)
    {
        if (userItemData is not null)
        {
            ShowStars((int)characterData.pStarLevel, DataManager.pInstance.GetCharacterStatsByIndex(characterData.pIndex));
        }
    }

    /// <summary>
    /// Missing data gives a row of zero stars. With 3 of 5 stars earned, 3 are filled, or all 5 if
    /// _ShowMaxStarFilled is set.
    /// </summary>
    public void ShowStars(int starLevel, CharacterStatsImportData? data)
    {
        int maxStars = data?._MaxStarLevel ?? 0;
        StarRow.Show(_StarsParent, _StarTemplate, maxStars, _ShowMaxStarFilled ? maxStars : starLevel, _DisabledSprite, _DisabledStarColor);
    }

    private void UpdateStats()
    {
        // Enemy data takes precedence: while it is set, the enemy is shown even if an item is
        // selected as well.
        if (pManager.pCurrentEnemyCharacterData is null)
        {
            UpdateCharacterStats();
        }
        else
        {
            UpdateEnemyStats();
        }
    }

    private void Show(CharacterData data, int partySize)
    {
        SetText(_NameWidget, data.pName);
        if (_IconWidget != null)
        {
            _IconWidget.ShowFigure(data, _FigureSpace);
        }
        // Party size and rarity are hidden for a SOLOTITAN. Their texts are still written, which
        // has no visible effect.
        bool isTitan = data.pCharacterType == CharacterType.SOLOTITAN;
        SetVisible(_SizeLabel, !isTitan);
        SetVisible(_SizeValue, !isTitan);
        SetVisible(_RarityWidget, !isTitan);
        SetText(_SizeValue, $"{partySize}");
        CardStats(data);
    }

    private void ShowNextStep(CharacterData data, bool isMaterial)
    {
        // The hint speaks of training and evolving, so it is hidden as soon as either is disabled.
        SetVisible(_NextStepWidget, !isMaterial && !pManager.pDisableTrainButtons && !pManager.pDisableEvolveButtons);
        if (DataManager.pInstance.GetStarLevelUpData(data.pStarLevel) is not { } limits)
        {
            return;
        }
        // If the character has no stats entry, the comparison with null is false and the star does
        // not count as the last one.
        bool isLastStar = (int)data.pStarLevel >= DataManager.pInstance.GetCharacterStats(data.pId)?._MaxStarLevel;
        // At level 20 of 30 with star 3 of 5 the pair is (true, false), giving "At level 30 it can
        // earn its next star." At level 30 with star 5 of 5 it is (false, true), and nothing is
        // left to reach.
        LocaleString next = (data.pLevel < limits._MaxLevels, isLastStar) switch
        {
            (true, true) => _GrowNextText,
            (true, false) => _TrainNextText,
            (false, true) => _NothingNextText,
            (false, false) => _EvolveNextText,
        };
        // Two of the texts have no placeholder, and Replace leaves them unchanged.
        SetText(_NextStepWidget, next.GetLocalizedString().Replace("{0}", $"{limits._MaxLevels}", StringComparison.Ordinal));
    }

    private void ShowBackground(ElementType element)
    {
        // Updates are frequent, for example after each rune change, so a background that already
        // fits is not requested again. On the first call mBackground is null and differs from any
        // element.
        if (_ElementalBackground != null && mBackground != element)
        {
            // Must come before the assignment, because the release reads the old element from
            // mBackground.
            ReleaseBackground();
            mBackground = element;
            GameData.pInstance!.GetCharacterCardElementBackgroundSpriteFromBundle(element, _ElementalBackground);
        }
    }

    private void ReleaseBackground()
    {
        // GameData may already be gone when the screen is destroyed. Then only the field is
        // cleared.
        if (mBackground is { } element && GameData.pInstance != null)
        {
            GameData.pInstance.UnloadElementBackgroundBundle(element);
        }
        mBackground = null;
    }
}
