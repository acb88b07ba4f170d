/*
 * Plays the result as two routines, one after the other. PopulateFeedCharacters fills the widgets
 * and collects the cards to fly; PlayAnimations sends them off one at a time and finally starts
 * ShowStatIncrease, which shows the new star or fills the experience bar, then the gains and the
 * message. ShowResult must set the target and the flags and fill the cards before it starts the
 * first routine. DataManager already returns the new values here, while pPreviousGrowth holds the
 * old ones.
 */
using Veltrix.Sounds;
using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// The animations: the cards fly into the character one by one, then its gains are shown.
public partial class UICharacterTrainingResult
{
    /// <summary>Widgets for the consumed cards, as many as one training or ascension can use.</summary>
    public UiCardThumbnail[] _FeederCharacter = [];
    public LayoutGroup? _FeederCharactersGroup;

    /// <summary>Shows how much experience a card gave.</summary>
    public UIWidget? _FloatingXP;
    public float _AnimationStartDelay = 1f;
    public float _AnimationDuration = 1.5f;
    /// <summary>
    /// Pause after each card's flight. With the default values, three cards take 1 + 3 * (1.5 +
    /// 0.5) = 7 seconds before the stats rise.
    /// </summary>
    public float _AnimationsInterval = 0.5f;
    public Vector3 _ScalePunch = new(2f, 2f, 2f);
    public int _ScalePunchVibration;
    public float _ScalePunchElasticity = 1f;
    public float _CharacterAnimationDuration = 0.5f;
    public Vector3 _CharacterScalePunch = new(1.2f, 1.2f, 1.2f);
    public int _CharacterScalePunchVibration = 1;
    public float _CharacterScalePunchElasticity = 1f;
    public float _XPBarFillDuration = 2f;
    public float _StarUpgradeDelay = 1f;
    public AudioClip? _FlySFX;
    public AudioClip? _DoneSFX;

    private const string SOUND_POOL = "SFX_Pool";

    /// <summary>
    /// The widgets in use, in slot order. PopulateFeedCharacters only appends to this list, so it
    /// expects to run once per screen.
    /// </summary>
    private readonly List<UiCardThumbnail> mFeedCharacterCards = [];

    private void PopulateFeedCharacters(IReadOnlyList<UserItemData> cards)
    {
        // Widgets without a card are switched off; cards beyond the number of widgets are not
        // shown.
        for (int i = 0; i < _FeederCharacter.Length; i++)
        {
            UiCardThumbnail card = _FeederCharacter[i];
            card.Owner.IsActive = i < cards.Count;
            if (i < cards.Count)
            {
                card.Setup(cards[i], loadIcon: true);
                mFeedCharacterCards.Add(card);
            }
        }
    }

    private IEnumerator PlayAnimations()
    {
        yield return Wait.Seconds(_AnimationStartDelay);
        if (_FeederCharactersGroup != null)
        {
            // An active layout group would keep arranging its children and so disturb the flying
            // cards.
            _FeederCharactersGroup.Enabled = false;
        }
        for (int i = mFeedCharacterCards.Count - 1; i >= 0; i--)
        {
            UiCardThumbnail card = mFeedCharacterCards[i];
            // Moves the card behind its siblings in the order, so that it is drawn above them. The
            // loop follows the list, which this doesn't change.
            card.Transform.SiblingIndex = int.MaxValue;
            Tween.PunchScale(card.Owner, _ScalePunch, _AnimationDuration, _ScalePunchVibration, _ScalePunchElasticity);
            Tween.MoveFromHere(card.Owner, _IconWidget.pPosition, _AnimationDuration);
            SoundChannel.Play(_FlySFX, SOUND_POOL);
            // Lasts as long as the flight, so the card disappears when it reaches the character.
            yield return Wait.Seconds(_AnimationDuration);
            card.pVisible = false;
            if (!mIsEvolved)
            {
                SetText(_FloatingXP, "+" + GameUtilities.FormatNumber(CardFeeding.GetFeedXP((UserItemData)card.pData!, mTarget.Item.ItemID)));
                SetVisible(_FloatingXP, visible: true);
            }
            // Ends the punch for the previous card if it is still running, so that the scales
            // don't add up.
            Tween.Complete(_IconWidget.Owner);
            Tween.PunchScale(
                _IconWidget.Owner, _CharacterScalePunch, _CharacterAnimationDuration, _CharacterScalePunchVibration, _CharacterScalePunchElasticity);
            yield return Wait.Seconds(_AnimationsInterval);
            SetVisible(_FloatingXP, visible: false);
        }
        StartRoutine(ShowStatIncrease());
    }

    private IEnumerator ShowStatIncrease()
    {
        StarLevel star = DataManager.GetStarLevel(mTarget);
        int level = DataManager.GetLevel(mTarget);
        if (mIsEvolved)
        {
            yield return Wait.Seconds(_StarUpgradeDelay);
            ShowStars(mTarget, (int)star, isNextMoving: false);
            SetText(_LevelWidget, $"Lv.{level}/{DataManager.pInstance.GetStarLevelUpData(star)?._MaxLevels}");
        }
        else
        {
            int targetXP = CharacterTrainingManager.GetCharactersXP(mTarget, isForFeed: false);
            for (float time = 0f; time < _XPBarFillDuration; time += Runtime.Current.Time.Delta)
            {
                // Fast at first, then slower: after half the time the share is 1 - 0.5 * 0.5 =
                // 0.75, so a rise from 100 to 300 stands at 250.
                float share = 1f - MathF.Pow(1f - (time / _XPBarFillDuration), 2f);
                float totalXP = pPreviousGrowth.TotalXP + ((targetXP - pPreviousGrowth.TotalXP) * share);
                // The clamp keeps the level between the old and the saved one while the bar fills.
                // The old level must not exceed the saved one, or Math.Clamp throws.
                ShowLevel(totalXP, Math.Clamp(DataManager.pInstance.GetLevelByXP((int)totalXP, star) + 1, pPreviousGrowth.Level, level), star);
                yield return null;
            }
            // The loop ends without reaching the exact target, and doesn't run at all for a
            // duration of 0, so the final values are set here.
            ShowLevel(targetXP, level, star);
            // Without data for the star level the comparison with null is false, and the bar
            // stays.
            bool isMaxLevel = level == DataManager.pInstance.GetStarLevelUpData(star)?._MaxLevels;
            SetVisible(_XPProgressBar, !isMaxLevel);
            SetVisible(_MaxLevelWidget, isMaxLevel);
        }
        ShowStrength(showGain: true);
        SetText(_MessageWidget, (mIsEvolved ? _EvolvedText : mIsLeveledUp ? _LeveledUpText : _XpIncreasedText).GetLocalizedString());
        SetVisible(_MessageWidget, visible: true);
        _IconWidget.SetAnimationTrigger("tCheer");
        SoundChannel.Play(_DoneSFX, SOUND_POOL);
    }
}
