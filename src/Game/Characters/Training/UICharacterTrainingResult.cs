using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>
/// Shows the result of a training or an ascension: the cards fly into the character, its experience bar fills or its new star lights
/// up, and its stats rise. Everything is already saved, so any click may close the screen.
/// </summary>
public partial class UICharacterTrainingResult : UICharacterGrowth
{
    /// <summary>Shows the background of the character's element.</summary>
    public UIWidget? _BackgroundWidget;
    public UIWidget? _HealthWidget;
    public UIWidget? _AttackWidget;
    public UIWidget? _DefenceWidget;
    public UIWidget? _PowerWidget;

    /// <summary>Holds the experience bar and the widget that replaces it at the last level.</summary>
    public UIWidget? _ProgressWidget;
    public UIProgressBar? _XPProgressBar;
    public UIWidget? _MaxLevelWidget;
    public UIWidget? _MessageWidget;
    public LocaleString _PowerText = new("Power:");
    public LocaleString _LeveledUpText = new("Hero Leveled Up!");
    public LocaleString _EvolvedText = new("Hero Evolved!");
    public LocaleString _XpIncreasedText = new("");

    private UserItemData mTarget = null!;
    private ElementType? mBackground;
    private CharacterStrength mGain;
    private CharacterStrength mStrength;
    private bool mIsLeveledUp;
    private bool mIsEvolved;

    public event Action? OnHandleOK;

    /// <summary>Level and experience before the change; must be set before <see cref="ShowResult"/>.</summary>
    public CharacterGrowth pPreviousGrowth { get; set; }

    /// <summary>Starts the animations for the manager's current character.</summary>
    /// <param name="feedCharacters">The cards that were consumed.</param>
    public void ShowResult(IReadOnlyList<UserItemData> feedCharacters, bool isLeveledUp, bool isAbilityLeveledUp, bool inIsEvolved)
    {
        mTarget = pManager.pCurrentCharacterItem!;
        mIsLeveledUp = isLeveledUp;
        mIsEvolved = inIsEvolved;
        SetExclusive(new Color(0.05f, 0.08f, 0.16f, 1f));
        PopulateFeedCharacters(feedCharacters);
        SetCharacterDetails();
        StartRoutine(PlayAnimations());
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        Action? onClosed = OnHandleOK;
        OnHandleOK = null;
        Dismiss();
        onClosed?.Invoke();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (mBackground is { } element && GameData.pInstance != null)
        {
            GameData.pInstance.UnloadElementBackgroundBundle(element);
        }
    }

    private void SetCharacterDetails()
    {
        CharacterData character = pManager.GetCurrentCharacterData()!;
        // The gain is calculated without runes, because they add the same before and after.
        int id = mTarget.Item.ItemID;
        mGain = CharacterStrength.Of(id, DataManager.GetLevel(mTarget), DataManager.GetStarLevel(mTarget))
            - CharacterStrength.Of(id, pPreviousGrowth.Level, pPreviousGrowth.StarLevel);
        mStrength = CharacterStrength.Of(character) - mGain;
        ShowFigure(character);
        ShowStrength(showGain: false);
        ShowStars(mTarget, (int)pPreviousGrowth.StarLevel, isNextMoving: false);
        SetVisible(_StarsParent, mIsEvolved);
        SetVisible(_ProgressWidget, !mIsEvolved);
        SetVisible(_MaxLevelWidget, visible: false);
        SetVisible(_MessageWidget, visible: false);
        ShowLevel(pPreviousGrowth.TotalXP, pPreviousGrowth.Level, pPreviousGrowth.StarLevel);
        if (_BackgroundWidget != null)
        {
            mBackground = character.pElementType;
            GameData.pInstance!.GetCharacterCardElementBackgroundSpriteFromBundle(character.pElementType, _BackgroundWidget);
        }
    }

    private void ShowStrength(bool showGain)
    {
        Show(_HealthWidget, mStrength.Health, mGain.Health);
        Show(_AttackWidget, mStrength.Attack, mGain.Attack);
        Show(_DefenceWidget, mStrength.Armor, mGain.Armor);
        Show(_PowerWidget, mStrength.Power, mGain.Power, _PowerText.GetLocalizedString() + " ");

        void Show(UIWidget? widget, float value, float gain, string label = "")
        {
            string gainText = showGain && gain > 0f ? $" <color=Positive>+{CharacterStrength.FormatNumber(gain)}</color>" : "";
            SetText(widget, label + CharacterStrength.FormatNumber(value) + gainText);
        }
    }

    private void ShowLevel(float totalXP, int level, StarLevel star)
    {
        int maxLevel = DataManager.pInstance.GetStarLevelUpData(star)?._MaxLevels ?? level;
        SetText(_LevelWidget, $"Lv.{level}/{maxLevel}");
        var progress = LevelProgress.Get((int)MathF.Round(totalXP), level, star);
        if (_XPProgressBar != null)
        {
            _XPProgressBar.pText = progress.Text;
            _XPProgressBar.pProgress = progress.Share;
        }
    }
}
