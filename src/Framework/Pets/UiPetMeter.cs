/*
 * Finds its widgets by name once, then copies values of SanctuaryManager's current pet into them
 * when SetMeter, SetAllMeters or RefreshAll is called. Energy and mood are drawn at once through
 * TryGetMeter, which refuses while data is missing. Attachment, rank and portrait depend on things
 * that may be ready later, so each has a flag that makes OnFrame wait until the work can be done.
 * Widgets that weren't found stay null and are skipped.
 */
using System.Globalization;
using Veltrix.Tutorials;
using Veltrix.Ui;

namespace Veltrix.Pet;

/// <summary>
/// Display of the current pet in the corner of the screen: its portrait, name, rank, progress to the next rank, energy and mood. It
/// is attached to the toolbar.
/// </summary>
public class UiPetMeter : UI, IPetMeterDisplay
{
    public TutorialManager? _EnergyTutorial;

    /// <summary>Name of the toolbar's object to which the display is attached.</summary>
    public string _PetMeterAnchorName = "PetMeterAnchor";
    /// <summary>
    /// X and Y place the display relative to the anchor; Z is overwritten in AttachToToolbar with
    /// the display's own depth.
    /// </summary>
    public Vector3 _PositionOffset = new(-130f, 50f, 0f);

    private const string MENU = "PfPetCSM";
    /// <summary>
    /// Animations of the energy background (the first two) and of the arrow. IsMeterFlashing
    /// compares the running animation with FLASHING, so the name also serves as state.
    /// </summary>
    private const string CALM = "Normal", FLASHING = "FlashRed", POINTING = "Play";
    private const string FIRED_UP = "FiredUp", HAPPY = "Happy", ANGRY = "Angry";

    private UIWidget? mPetLevelTxt;
    private UIWidget? mPetNameTxt;
    private UIProgressBar? mPetXpMeterProgress;
    private UIWidget? mMeterBarEnergyTxt;
    private UIProgressBar? mMeterBarEnergyProgress;
    private UIWidget? mMeterBarEnergyBkg;
    private UIWidget? mPetMoodBkg;
    private UIWidget? mAniPointer;
    private UIWidget? mPetPortrait;

    /// <summary>The pet's own menu.</summary>
    private SceneObject? mPetCSM;
    // Whether the pet's portrait is up to date, or is being taken.
    private bool mIsPetPicTaken;
    /// <summary>
    /// Set when level and progress have to be redrawn; OnFrame does that as soon as both kinds of
    /// rank data are ready.
    /// </summary>
    private bool mUpdateRankUi;

    /// <summary>Whether it has been attached once. The toolbar may appear later than the display.</summary>
    private bool mWasAttached;

    /// <summary>Its parent before it was attached to the toolbar.</summary>
    private Transform? mOriginalParent;

    /// <summary>
    /// Without a toolbar this changes nothing, and OnFrame calls it again in the next frame.
    /// </summary>
    public void AttachToToolbar()
    {
        if (AvAvatar.pToolbar == null)
        {
            return;
        }
        // The parent is remembered at the first attachment only. Later the parent may be the
        // anchor itself, and DetachFromToolbar would then leave the display in the toolbar.
        mOriginalParent = mWasAttached ? mOriginalParent : Transform.Parent;
        // Set before the anchor is looked for, so that a missing anchor is logged once and not in
        // every frame.
        mWasAttached = true;
        Transform? anchor = Utilities.FindChildTransform(AvAvatar.pToolbar, _PetMeterAnchorName);
        if (anchor == null)
        {
            VlxDebug.LogError($"Could not find {_PetMeterAnchorName} under PfToolbar");
            return;
        }
        Transform.SetParent(anchor);
        // Has to follow SetParent, because the local depth is relative to the new parent.
        _PositionOffset.Z = Transform.LocalPosition.Z;
        Transform.LocalPosition = _PositionOffset;
    }

    /// <summary>Moves the display to the middle of the screen.</summary>
    public void DetachFromToolbar()
    {
        Transform.SetParent(mOriginalParent);
        Transform.LocalPosition = new Vector3(0f, 0f, Transform.LocalPosition.Z);
    }

    /// <summary>Updates the display for another pet.</summary>
    public void RefreshAll()
    {
        // Portrait and rank are left to OnFrame, which waits for a dressed pet and for the rank
        // data; the name is replaced at once.
        mIsPetPicTaken = false;
        mUpdateRankUi = true;
        SetPetName("");
    }

    /// <param name="petName">Empty to use the name of the current pet.</param>
    public void SetPetName(string petName) => SetText(mPetNameTxt, petName.Length > 0 ? petName : SanctuaryManager.pCurPetData?.Name ?? "");

    /// <summary>Called when a meter of the pet has changed.</summary>
    /// <param name="inType">The meter that has changed.</param>
    /// <param name="val">Not used, as the display reads the level from the pet.</param>
    public void SetMeter(SanctuaryPetMeterType inType, float val)
    {
        // Other meters have no bar here, but still trigger the particles below.
        if (inType == SanctuaryPetMeterType.HAPPINESS)
        {
            SetPetHappiness();
        }
        else if (inType == SanctuaryPetMeterType.ENERGY)
        {
            SetPetEnergy();
        }
        if (SanctuaryManager.pCurPetInstance != null)
        {
            SanctuaryManager.pCurPetInstance.PlayPetMoodParticle(inType, false);
        }
    }

    public void SetAllMeters()
    {
        // While TryGetMeter fails, energy and mood keep what they showed before. An empty name
        // makes SetPetName fall back to the stored data of the current pet.
        SetPetEnergy();
        SetPetHappiness();
        SetPetName(SanctuaryManager.pCurPetInstance == null ? "" : SanctuaryManager.pCurPetInstance.pData?.Name ?? "");
        mUpdateRankUi = true;
    }

    public void SetLevelandRankProgress()
    {
        // One redraw answers all requests made so far; a later change has to set the flag again.
        mUpdateRankUi = false;
        RaisedPetData? pet = SanctuaryManager.pCurPetData;
        int points = PetRankData.GetUserAchievementInfo(pet)?.AchievementPointTotal ?? 0;
        UserRank rank = PetRankData.GetUserRank(pet);
        UserRank next = UserRankData.GetNextRankByType(UserRankType.PetRank, rank.RankID);
        if (mPetXpMeterProgress != null)
        {
            // Share of the way between two ranks: with 150 points, a rank from 100 and the next
            // from 300, it is 50 / 200 = 0.25. If there is no higher rank, both are the same and
            // the divisor would be 0, so the bar is shown full.
            mPetXpMeterProgress.pProgress = next.RankID == rank.RankID ? 1f : (points - rank.Value) / (float)(next.Value - rank.Value);
        }
        // Without a pet, the level text stays as it was.
        if (pet is not null)
        {
            SetText(mPetLevelTxt, rank.RankID.ToString(CultureInfo.InvariantCulture));
        }
    }

    public void SetVisibility(bool visible) => pVisible = visible;

    public void SetDisabled(bool isDisabled) => pState = isDisabled ? WidgetState.DISABLED : WidgetState.INTERACTIVE;

    /// <summary>Shows or hides the arrow that points at the energy.</summary>
    public void FlashPointer(bool flash)
    {
        if (mAniPointer == null)
        {
            return;
        }
        mAniPointer.pVisible = flash;
        if (mAniPointer.pAnim2D == null)
        {
            return;
        }
        if (flash)
        {
            mAniPointer.pAnim2D.Play(POINTING);
        }
        else
        {
            mAniPointer.pAnim2D.Stop();
        }
    }

    /// <summary>Whether the energy meter flashes because the pet is tired.</summary>
    public bool IsMeterFlashing() => GetAnimName(mMeterBarEnergyBkg) == FLASHING;

    public void EnableAnchor(bool enableAnchor)
    {
    }

    public void OnCompactUIStateChanged(bool isExpanded)
    {
    }

    public void OnPetPictureDone(object? inImage)
    {
        // Also set if no usable picture arrived, so that OnFrame doesn't ask again in each frame.
        // RefreshAll allows another attempt.
        mIsPetPicTaken = true;
        if (inImage is not Texture picture)
        {
            VlxDebug.LogError("Failed to get Pet Picture");
        }
        else if (mPetPortrait != null)
        {
            mPetPortrait.pTexture = picture;
            mPetPortrait.pVisible = true;
        }
    }

    public void OnPetPictureDoneFailed()
    {
        mIsPetPicTaken = true;
        VlxDebug.LogError("Failed to get Pet Picture");
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        mPetLevelTxt = FindWidget("TxtFerrunLevel");
        mPetNameTxt = FindWidget("TxtPetName");
        // A widget of another type gives null here, and its bar is then left out.
        mPetXpMeterProgress = FindWidget("FerrunXpMeter") as UIProgressBar;
        mMeterBarEnergyTxt = FindWidget("TxtMeterBarEnergy");
        mMeterBarEnergyProgress = FindWidget("MeterBarEnergy") as UIProgressBar;
        mMeterBarEnergyBkg = FindWidget("MeterBarEnergyBkg");
        mPetMoodBkg = FindWidget("FerrunMood");
        mAniPointer = FindWidget("AniPointer");
        mPetPortrait = FindWidget("FerrunPic");
        // Hidden until OnPetPictureDone has a picture to show.
        SetVisible(mPetPortrait, false);
        mPetCSM = Finder.ByName(MENU);
        AttachToToolbar();
        // The pet may have been connected before the widgets were found.
        SetAllMeters();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!mWasAttached)
        {
            AttachToToolbar();
        }
        if (mUpdateRankUi && UserRankData.pIsReady && PetRankData.pIsReady)
        {
            SetLevelandRankProgress();
        }
        SanctuaryPet? pet = SanctuaryManager.pCurPetInstance;
        if (!mIsPetPicTaken && pet != null && pet.pIsDressed && SanctuaryManager.pInstance != null)
        {
            // Set before the request, as the picture may arrive some frames later and each frame
            // until then would request another one.
            mIsPetPicTaken = true;
            SanctuaryManager.pInstance.TakePicture(pet.gameObject, Owner, false);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        // Without a manager nothing forbids switching, so the click is allowed.
        bool canSwitch = SanctuaryManager.pInstance == null || !SanctuaryManager.pInstance.pDisablePetSwitch;
        if (canSwitch && (widget == mMeterBarEnergyProgress || widget == mPetMoodBkg) && mPetCSM != null)
        {
            mPetCSM.Send("OnActivate");
        }
    }

    private void SetPetEnergy()
    {
        if (!TryGetMeter(SanctuaryPetMeterType.ENERGY, out float value, out float maximum, out SanctuaryPetTypeSettings? rules))
        {
            return;
        }
        // Prevents a division by zero in the bar and in the comparison with the threshold.
        maximum = maximum == 0f ? 1f : maximum;
        if (mMeterBarEnergyProgress != null)
        {
            mMeterBarEnergyProgress.pProgress = value / maximum;
        }
        // A maximum up to 1 is taken as a fraction and shown in percent: 0.5 of 1 becomes "50 /
        // 100", whereas 45 of 150 stays "45 / 150".
        float displayFactor = maximum <= 1f ? 100f : 1f;
        SetText(
            mMeterBarEnergyTxt, string.Create(CultureInfo.InvariantCulture, $"{MathF.Round(value * displayFactor)} / {MathF.Round(maximum * displayFactor)}"));
        // With the default threshold of 0.1, 5 of 100 flashes, while exactly 10 of 100 is still
        // calm.
        Play(mMeterBarEnergyBkg, value / maximum >= rules._TiredThreshold ? CALM : FLASHING);
    }

    private void SetPetHappiness()
    {
        if (TryGetMeter(SanctuaryPetMeterType.HAPPINESS, out float value, out float maximum, out SanctuaryPetTypeSettings? rules))
        {
            float fraction = value / maximum;
            // The higher threshold has to be checked first, as a fired up pet also passes the
            // lower one. With the defaults, 85 of 100 is fired up, 50 is happy and 10 is angry.
            Play(mPetMoodBkg, fraction >= rules._FiredUpThreshold ? FIRED_UP : fraction >= rules._HappyThreshold ? HAPPY : ANGRY);
        }
    }

    /// <summary>Reads a meter of the current pet; returns false if the necessary data isn't loaded yet.</summary>
    private static bool TryGetMeter(
        SanctuaryPetMeterType type, out float value, out float maximum, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out SanctuaryPetTypeSettings? rules)
    {
        (value, maximum, rules) = (0f, 0f, null);
        SanctuaryPet? pet = SanctuaryManager.pCurPetInstance;
        // The level comes from the pet in the scene and the maximum from its stored data, so both
        // must exist.
        if (SanctuaryData.pInstance == null || !UserRankData.pIsReady || pet == null || SanctuaryManager.pCurPetData is not { } record)
        {
            return false;
        }
        // A pet type without settings gets the default thresholds, so callers can rely on rules
        // when the result is true.
        rules = SanctuaryData.GetSanctuaryPetSettings(pet.pTypeInfo?._Settings ?? "") ?? new SanctuaryPetTypeSettings();
        value = pet.GetMeterValue(type);
        maximum = SanctuaryData.GetMaxMeter(type, record);
        return true;
    }

    /// <summary>
    /// Null if the widget, its animation component or a current animation is missing.
    /// </summary>
    private static string? GetAnimName(UIWidget? widget) => widget == null || widget.pAnim2D == null ? null : widget.pAnim2D.pCurrentAnimInfo?._Name;

    private static void Play(UIWidget? widget, string name)
    {
        // An animation that is already current isn't started again, however often the meter
        // changes.
        if (widget != null && widget.pAnim2D != null && GetAnimName(widget) != name)
        {
            widget.pAnim2D.Play(name);
        }
    }
}
