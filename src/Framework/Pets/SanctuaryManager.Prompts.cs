using System.Linq;
using Veltrix.Inputs;
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Veltrix.Pet;

// What the player is asked and told about the pet: whether it shall sleep, that it has grown.
public partial class SanctuaryManager
{
    private const string SMALL_DIALOG = "PfMrwUIGenericDBSm", DIALOG = "PfMrwUIGenericDB";
    private const string SLEEP = "Sleep";

    /// <summary>How high a pet lies in its bed.</summary>
    private static readonly Vector3 mInBed = new(0f, 0.25f, 0f);

    /// <summary>Where the others sleep.</summary>
    private static readonly Vector3 mOutOfSight = new(0f, -500f, 0f);

    private UIGenericDB? mUIGenericDB;

    /// <summary>The player is asked about sleep, or told about growth.</summary>
    private bool mDlgUp;

    /// <summary>After so many seconds a pet has slept its fill.</summary>
    private const float WHOLE_NAP = 60f;

    private float mAsleepSince;

    /// <summary>Asks whether the pet shall sleep, or wake up; the answer is whether the question is asked.</summary>
    /// <param name="pet">The present pet.</param>
    /// <param name="sleepOnly">A pet that sleeps is left alone.</param>
    public bool DoSleepPrompt(SanctuaryPet pet, bool sleepOnly)
    {
        bool isSleeping = pet.pData is { pIsSleeping: true };
        // One that is only lent for a ride has its bed elsewhere.
        if (mDlgUp || pet.mNPC || (sleepOnly && isSleeping))
        {
            return false;
        }
        AudioClip? voice = null;
        string question = isSleeping ? pet.GetWakeMsg(out voice) : pet.GetSleepMsg(out _);
        if (!Open(SMALL_DIALOG, "PetSleepConfirm", question, yes: nameof(OnSleepDBYes), no: nameof(OnSleepDBNo)))
        {
            return false;
        }
        mDlgUp = true;
        VlxInput.ResetInputAxes();
        PauseAvatar();
        if (voice != null)
        {
            SoundChannel.Play(voice, VOICES, 0, inForce: true);
        }
        return true;
    }

    public void OnSleepDBYes()
    {
        EndQuestion();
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
            mAsleepSince = Runtime.Current.Time.Now;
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
        EndQuestion();
        EnableAvatar();
    }

    /// <summary>A little pet sleeps in the bed for its gender, a grown one out of sight.</summary>
    public void SendPetToBed(SanctuaryPet pet)
    {
        if (pet.pIsMounted && AvAvatar.pObject != null)
        {
            pet.OnFlyDismount(AvAvatar.pObject, true);
        }
        pet.SetClickableActive(false);
        pet.SetState(Character_State.sleep);
        Transform? bed = pet.pData?.Gender == Gender.Female ? _PetSleepMarkerFemale : _PetSleepMarkerMale;
        bool isLittle = pet.pData is { } data && _NurseryAges.Contains(data.pStage);
        if (bed != null)
        {
            pet.transform.Rotation = bed.Rotation;
            if (isLittle && _AttachPetToBed)
            {
                pet.transform.SetParent(bed);
                pet.transform.LocalPosition = mInBed;
            }
            else
            {
                pet.SetPosition(bed.Position + (isLittle ? mInBed : mOutOfSight));
            }
        }
        else if (!isLittle)
        {
            pet.SetPosition(mOutOfSight);
        }
        // Its mind would lead it out of its bed.
        if (pet.AIActor != null)
        {
            pet.AIActor.SetState(AISanctuaryPetFSM.IDLE);
        }
        pet.pAnimToPlay = SLEEP;
        pet.PlayAnimLoop(SLEEP);
        if (!IsGone(pet.pUiPetMeter))
        {
            pet.pUiPetMeter.SetVisibility(false);
        }
        ShowSleep();
    }

    /// <summary>Shows or ends the effect of sleep on a pet.</summary>
    public void HandleZzzParticles(bool emit, SanctuaryPet pet) => pet.SetSleepParticle(emit, _PetZZZParticle);

    /// <summary>Lets the pet grow, and tells the player.</summary>
    public void DoGrowPrompt(SanctuaryPet pet)
    {
        if (mDlgUp || !pet.GrowToNextAge())
        {
            return;
        }
        string news = pet.GetGrowthMsg(out AudioClip? voice);
        ShowGrowthPrompt(news, voice);
    }

    public void OnGrowDBClose()
    {
        EndQuestion();
        EnableAvatar();
    }

    public void OnCloseFerrunAgeUI()
    {
        EnableAvatar();
        KillGenericDB();
    }

    /// <summary>Tells the player something about the pet.</summary>
    public void ShowDialog(string inText)
    {
        if (inText.Length > 0 && Open(DIALOG, "PetUnhappyDB", inText, ok: nameof(OkMessage)))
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
            // Something else comes in its place, which is as good as a no.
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

    /// <summary>Without a text there is nothing to tell.</summary>
    private void ShowGrowthPrompt(string news, AudioClip? voice)
    {
        if (news.Length == 0 || !Open(DIALOG, "PetGrowth", news, ok: nameof(OnGrowDBClose)))
        {
            return;
        }
        mDlgUp = true;
        PauseAvatar();
        if (voice != null)
        {
            SoundChannel.Play(voice, VOICES, 0, inForce: true);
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
        float share = Math.Clamp((Runtime.Current.Time.Now - mAsleepSince) / WHOLE_NAP, 0f, 1f);
        pet.UpdateActionMeters(PetActions.SLEEP, share, doUpdateSkill: share == 1f, doSave: true);
        pet.SetState(Character_State.idle);
        pet.pAnimToPlay = "";
        pet.SetFollowAvatar(_FollowAvatar);
        pet.MoveToAvatar(postponed: true);
        EnableAvatar();
        pet.SetClickableActive(true);
        pCheckPetAge = true;
        ShowSleep();
    }

    private void ShowSleep()
    {
        if (pCurPetInstance != null)
        {
            HandleZzzParticles(mCurPetData is { pIsSleeping: true }, pCurPetInstance);
        }
    }

    private void EndQuestion()
    {
        mDlgUp = false;
        VlxInput.ResetInputAxes();
        KillGenericDB();
        SoundChannel.StopPool(VOICES);
    }

    /// <summary>Opens a dialog in place of the last one, with a button for each message; false where there is no such dialog.</summary>
    private bool Open(string template, string name, string text, string yes = "", string no = "", string ok = "")
    {
        KillGenericDB();
        mUIGenericDB = GameUtilities.CreateUIGenericDB(template, name);
        if (mUIGenericDB == null)
        {
            VlxDebug.LogError("There is no dialog " + template);
            return false;
        }
        mUIGenericDB.SetMessage(gameObject, yes, no, ok, "");
        mUIGenericDB.SetButtonVisibility(yes.Length > 0, no.Length > 0, ok.Length > 0, false);
        mUIGenericDB.SetText(text, interactive: false);
        return true;
    }
}
