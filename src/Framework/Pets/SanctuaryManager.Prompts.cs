using System.Linq;
using Veltrix.Inputs;
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Veltrix.Pet;

// Dialogs about the pet: whether it should sleep, and that it has grown.
public partial class SanctuaryManager
{
    private const string SMALL_DIALOG = "PfMrwUIGenericDBSm", DIALOG = "PfMrwUIGenericDB";
    private const string SLEEP = "Sleep";

    /// <summary>Position of a pet relative to its bed.</summary>
    private static readonly Vector3 mBedOffset = new(0f, 0.25f, 0f);

    /// <summary>Position of pets that sleep out of sight, relative to the bed.</summary>
    private static readonly Vector3 mHiddenPosition = new(0f, -500f, 0f);

    private UIGenericDB? mUIGenericDB;

    /// <summary>Whether the dialog about sleep or growth is open.</summary>
    private bool mDlgUp;

    /// <summary>Seconds of sleep after which a pet is fully rested.</summary>
    private const float FULL_SLEEP_SECONDS = 60f;

    private float mSleepStartTime;

    /// <summary>Asks the player whether the pet should sleep or wake up; returns whether the dialog was opened.</summary>
    /// <param name="pet">The current pet.</param>
    /// <param name="sleepOnly">Whether to do nothing if the pet is asleep.</param>
    public bool DoSleepPrompt(SanctuaryPet pet, bool sleepOnly)
    {
        bool isSleeping = pet.pData is { pIsSleeping: true };
        // A pet that the player has only borrowed for a ride has no bed here.
        if (mDlgUp || pet.mNPC || (sleepOnly && isSleeping))
        {
            return false;
        }
        AudioClip? voice = null;
        string question = isSleeping ? pet.GetWakeMsg(out voice) : pet.GetSleepMsg(out _);
        if (!OpenDialog(SMALL_DIALOG, "PetSleepConfirm", question, yes: nameof(OnSleepDBYes), no: nameof(OnSleepDBNo)))
        {
            return false;
        }
        mDlgUp = true;
        VlxInput.ResetInputAxes();
        PauseAvatar();
        if (voice != null)
        {
            SoundChannel.Play(voice, VOICE_POOL, 0, inForce: true);
        }
        return true;
    }

    public void OnSleepDBYes()
    {
        ClosePrompt();
        SanctuaryPet? pet = pCurPetInstance;
        if (pet == null || mCurPetData is not { } data)
        {
            EnableAvatar();
            return;
        }
        if (data.pIsSleeping)
        {
            WakeUp(pet);
        }
        else
        {
            pet.pMeterPaused = true;
            mSleepStartTime = Runtime.Current.Time.Now;
            pet.DoSleep();
            EnableAvatar();
            SendPetToBed(pet);
        }
        if (AvAvatar.pToolbar != null)
        {
            AvAvatar.pToolbar.Send("OnPetReady", pet);
        }
    }

    public void OnSleepDBNo()
    {
        ClosePrompt();
        EnableAvatar();
    }

    /// <summary>Puts a young pet into the bed for its gender, and an older one out of sight.</summary>
    public void SendPetToBed(SanctuaryPet pet)
    {
        if (pet.pIsMounted && AvAvatar.pObject != null)
        {
            pet.OnFlyDismount(AvAvatar.pObject, true);
        }
        pet.SetClickableActive(false);
        pet.SetState(Character_State.sleep);
        Transform? bed = pet.pData?.Gender == Gender.Female ? _PetSleepMarkerFemale : _PetSleepMarkerMale;
        bool isYoung = pet.pData is { } data && _NurseryAges.Contains(data.pStage);
        if (bed != null)
        {
            pet.transform.Rotation = bed.Rotation;
            if (isYoung && _AttachPetToBed)
            {
                pet.transform.SetParent(bed);
                pet.transform.LocalPosition = mBedOffset;
            }
            else
            {
                pet.SetPosition(bed.Position + (isYoung ? mBedOffset : mHiddenPosition));
            }
        }
        else if (!isYoung)
        {
            pet.SetPosition(mHiddenPosition);
        }
        // Otherwise its AI would lead it out of the bed.
        if (pet.AIActor != null)
        {
            pet.AIActor.SetState(AISanctuaryPetFSM.IDLE);
        }
        pet.pAnimToPlay = SLEEP;
        pet.PlayAnimLoop(SLEEP);
        if (!IsNullOrDestroyed(pet.pUiPetMeter))
        {
            pet.pUiPetMeter.SetVisibility(false);
        }
        UpdateSleepParticles();
    }

    /// <summary>Starts or stops the sleep effect on a pet.</summary>
    public void HandleZzzParticles(bool emit, SanctuaryPet pet) => pet.SetSleepParticle(emit, _PetZZZParticle);

    /// <summary>Makes the pet grow to its next age, and tells the player.</summary>
    public void DoGrowPrompt(SanctuaryPet pet)
    {
        if (mDlgUp || !pet.GrowToNextAge())
        {
            return;
        }
        string message = pet.GetGrowthMsg(out AudioClip? voice);
        ShowGrowthPrompt(message, voice);
    }

    public void OnGrowDBClose()
    {
        ClosePrompt();
        EnableAvatar();
    }

    public void OnCloseFerrunAgeUI()
    {
        EnableAvatar();
        KillGenericDB();
    }

    /// <summary>Shows the player a message about the pet.</summary>
    public void ShowDialog(string inText)
    {
        if (inText.Length > 0 && OpenDialog(DIALOG, "PetUnhappyDB", inText, ok: nameof(OkMessage)))
        {
            PauseAvatar();
        }
    }

    public void OkMessage()
    {
        EnableAvatar();
        KillGenericDB();
    }

    public void KillGenericDB()
    {
        if (mDlgUp)
        {
            // Another dialog replaces this one, which counts as a "no".
            OnSleepDBNo();
            return;
        }
        if (mUIGenericDB != null)
        {
            mUIGenericDB.Destroy();
        }
        mUIGenericDB = null;
    }

    public void PauseAvatar()
    {
        AvAvatar.pState = AvatarState.PAUSED;
        AvAvatar.SetUIActive(false);
    }

    public void EnableAvatar()
    {
        AvAvatar.pState = AvatarState.IDLE;
        AvAvatar.SetUIActive(true);
    }

    /// <summary>Tells the player that the pet has grown; does nothing if the text is empty.</summary>
    private void ShowGrowthPrompt(string message, AudioClip? voice)
    {
        if (message.Length == 0 || !OpenDialog(DIALOG, "PetGrowth", message, ok: nameof(OnGrowDBClose)))
        {
            return;
        }
        mDlgUp = true;
        PauseAvatar();
        if (voice != null)
        {
            SoundChannel.Play(voice, VOICE_POOL, 0, inForce: true);
        }
    }

    private void WakeUp(SanctuaryPet pet)
    {
        if (_AttachPetToBed)
        {
            pet.transform.SetParent(null);
        }
        pet.pMeterPaused = false;
        pet.DoWakeUp();
        pet.UpdateAllMeters();
        float fraction = Math.Clamp((Runtime.Current.Time.Now - mSleepStartTime) / FULL_SLEEP_SECONDS, 0f, 1f);
        pet.UpdateActionMeters(PetActions.SLEEP, fraction, doUpdateSkill: fraction == 1f, doSave: true);
        pet.SetState(Character_State.idle);
        pet.pAnimToPlay = "";
        pet.SetFollowAvatar(_FollowAvatar);
        pet.MoveToAvatar(postponed: true);
        EnableAvatar();
        pet.SetClickableActive(true);
        pCheckPetAge = true;
        UpdateSleepParticles();
    }

    private void UpdateSleepParticles()
    {
        if (pCurPetInstance != null)
        {
            HandleZzzParticles(mCurPetData is { pIsSleeping: true }, pCurPetInstance);
        }
    }

    private void ClosePrompt()
    {
        mDlgUp = false;
        VlxInput.ResetInputAxes();
        KillGenericDB();
        SoundChannel.StopPool(VOICE_POOL);
    }

    /// <summary>Opens a dialog in place of the previous one, with a button for each message that is set. Returns false if the dialog doesn't exist.</summary>
    private bool OpenDialog(string template, string name, string text, string yes = "", string no = "", string ok = "")
    {
        KillGenericDB();
        mUIGenericDB = GameUtilities.CreateUIGenericDB(template, name);
        if (mUIGenericDB == null)
        {
            VlxDebug.LogError("Dialog not found: " + template);
            return false;
        }
        mUIGenericDB.SetMessage(gameObject, yes, no, ok, "");
        mUIGenericDB.SetButtonVisibility(yes.Length > 0, no.Length > 0, ok.Length > 0, false);
        mUIGenericDB.SetText(text, interactive: false);
        return true;
    }
}
