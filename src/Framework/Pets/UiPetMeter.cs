using System.Globalization;
using Veltrix.Tutorials;
using Veltrix.Ui;

namespace Veltrix.Pet;

/// <summary>
/// The present pet in the corner of the screen: its portrait, its name, its rank with the way to the next one, its energy and its
/// mood. It hangs under the bar with the figure's controls.
/// </summary>
public class UiPetMeter : UI, IPetMeterDisplay
{
    public TutorialManager? _EnergyTutorial;

    /// <summary>The object of the bar under which it hangs.</summary>
    public string _PetMeterAnchorName = "PetMeterAnchor";
    public Vector3 _PositionOffset = new(-130f, 50f, 0f);

    private const string MENU = "PfPetCSM";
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
    private bool mIsPetPicTaken;
    private bool mUpdateRankUi;

    /// <summary>It has looked for its place; the bar may come later than the display.</summary>
    private bool mIsPlaced;

    /// <summary>Below what it was before.</summary>
    private Transform? mHome;

    public void AttachToToolbar()
    {
        if (AvAvatar.pToolbar == null)
        {
            return;
        }
        mHome = mIsPlaced ? mHome : Transform.Parent;
        mIsPlaced = true;
        Transform? anchor = Utilities.FindChildTransform(AvAvatar.pToolbar, _PetMeterAnchorName);
        if (anchor == null)
        {
            VlxDebug.LogError($"Could not find {_PetMeterAnchorName} under PfToolbar");
            return;
        }
        Transform.SetParent(anchor);
        _PositionOffset.Z = Transform.LocalPosition.Z;
        Transform.LocalPosition = _PositionOffset;
    }

    /// <summary>Puts it into the middle of the screen.</summary>
    public void DetachFromToolbar()
    {
        Transform.SetParent(mHome);
        Transform.LocalPosition = new Vector3(0f, 0f, Transform.LocalPosition.Z);
    }

    /// <summary>Shows another pet.</summary>
    public void RefreshAll()
    {
        mIsPetPicTaken = false;
        mUpdateRankUi = true;
        SetPetName("");
    }

    /// <param name="petName">Empty for that of the present pet.</param>
    public void SetPetName(string petName) => SetText(mPetNameTxt, petName.Length > 0 ? petName : SanctuaryManager.pCurPetData?.Name ?? "");

    /// <summary>A meter of the pet has changed.</summary>
    /// <param name="inType">Which one.</param>
    /// <param name="val">Has no effect: the display asks the pet.</param>
    public void SetMeter(SanctuaryPetMeterType inType, float val)
    {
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
        SetPetEnergy();
        SetPetHappiness();
        SetPetName(SanctuaryManager.pCurPetInstance == null ? "" : SanctuaryManager.pCurPetInstance.pData?.Name ?? "");
        mUpdateRankUi = true;
    }

    public void SetLevelandRankProgress()
    {
        mUpdateRankUi = false;
        RaisedPetData? pet = SanctuaryManager.pCurPetData;
        int points = PetRankData.GetUserAchievementInfo(pet)?.AchievementPointTotal ?? 0;
        UserRank rank = PetRankData.GetUserRank(pet);
        UserRank next = UserRankData.GetNextRankByType(UserRankType.PetRank, rank.RankID);
        if (mPetXpMeterProgress != null)
        {
            mPetXpMeterProgress.pProgress = next.RankID == rank.RankID ? 1f : (points - rank.Value) / (float)(next.Value - rank.Value);
        }
        if (pet is not null)
        {
            SetText(mPetLevelTxt, rank.RankID.ToString(CultureInfo.InvariantCulture));
        }
    }

    public void SetVisibility(bool visible) => pVisible = visible;

    public void SetDisabled(bool isDisabled) => pState = isDisabled ? WidgetState.DISABLED : WidgetState.INTERACTIVE;

    /// <summary>Points at the energy, or no longer.</summary>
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

    /// <summary>The pet is tired.</summary>
    public bool IsMeterFlashing() => NameOfAnim(mMeterBarEnergyBkg) == FLASHING;

    public void EnableAnchor(bool enableAnchor)
    {
    }

    public void OnCompactUIStateChanged(bool isExpanded)
    {
    }

    public void OnPetPictureDone(object? inImage)
    {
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
        mPetXpMeterProgress = FindWidget("FerrunXpMeter") as UIProgressBar;
        mMeterBarEnergyTxt = FindWidget("TxtMeterBarEnergy");
        mMeterBarEnergyProgress = FindWidget("MeterBarEnergy") as UIProgressBar;
        mMeterBarEnergyBkg = FindWidget("MeterBarEnergyBkg");
        mPetMoodBkg = FindWidget("FerrunMood");
        mAniPointer = FindWidget("AniPointer");
        mPetPortrait = FindWidget("FerrunPic");
        SetVisible(mPetPortrait, false);
        mPetCSM = Finder.ByName(MENU);
        AttachToToolbar();
        // Who has bound it may have been earlier.
        SetAllMeters();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!mIsPlaced)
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
            mIsPetPicTaken = true;
            SanctuaryManager.pInstance.TakePicture(pet.gameObject, Owner, false);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        bool canSwitch = SanctuaryManager.pInstance == null || !SanctuaryManager.pInstance.pDisablePetSwitch;
        if (canSwitch && (widget == mMeterBarEnergyProgress || widget == mPetMoodBkg) && mPetCSM != null)
        {
            mPetCSM.Send("OnActivate");
        }
    }

    private void SetPetEnergy()
    {
        if (!TryRead(SanctuaryPetMeterType.ENERGY, out float value, out float most, out SanctuaryPetTypeSettings? rules))
        {
            return;
        }
        most = most == 0f ? 1f : most;
        if (mMeterBarEnergyProgress != null)
        {
            mMeterBarEnergyProgress.pProgress = value / most;
        }
        float unit = most <= 1f ? 100f : 1f;
        SetText(mMeterBarEnergyTxt, string.Create(CultureInfo.InvariantCulture, $"{MathF.Round(value * unit)} / {MathF.Round(most * unit)}"));
        Play(mMeterBarEnergyBkg, value / most >= rules._TiredThreshold ? CALM : FLASHING);
    }

    private void SetPetHappiness()
    {
        if (TryRead(SanctuaryPetMeterType.HAPPINESS, out float value, out float most, out SanctuaryPetTypeSettings? rules))
        {
            float share = value / most;
            Play(mPetMoodBkg, share >= rules._FiredUpThreshold ? FIRED_UP : share >= rules._HappyThreshold ? HAPPY : ANGRY);
        }
    }

    /// <summary>Reads a meter of the present pet, as soon as all is known for it.</summary>
    private static bool TryRead(SanctuaryPetMeterType type, out float value, out float most, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out SanctuaryPetTypeSettings? rules)
    {
        (value, most, rules) = (0f, 0f, null);
        SanctuaryPet? pet = SanctuaryManager.pCurPetInstance;
        if (SanctuaryData.pInstance == null || !UserRankData.pIsReady || pet == null || SanctuaryManager.pCurPetData is not { } record)
        {
            return false;
        }
        rules = SanctuaryData.GetSanctuaryPetSettings(pet.pTypeInfo?._Settings ?? "") ?? new SanctuaryPetTypeSettings();
        value = pet.GetMeterValue(type);
        most = SanctuaryData.GetMaxMeter(type, record);
        return true;
    }

    private static string? NameOfAnim(UIWidget? widget) => widget == null || widget.pAnim2D == null ? null : widget.pAnim2D.pCurrentAnimInfo?._Name;

    private static void Play(UIWidget? widget, string name)
    {
        if (widget != null && widget.pAnim2D != null && NameOfAnim(widget) != name)
        {
            widget.pAnim2D.Play(name);
        }
    }
}
