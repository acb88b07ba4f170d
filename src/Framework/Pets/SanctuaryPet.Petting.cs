using Veltrix.Inputs;
using Veltrix.Ui;

namespace Veltrix.Pet;

// Petting and brushing the pet, and pulling a rope with it.
public partial class SanctuaryPet
{
    private const string HEAD = "PettingHead", HIP = "PettingHip";
    private const int PETTING_SLOTS = 3;

    /// <summary>Radius of the tap collider while the pet can be petted, so that its parts react to the pointer instead.</summary>
    private const float PETTING_CLICK_RADIUS = 0.001f;

    /// <summary>Seconds until it lets go of a rope that the player doesn't pull: before the first pull, and after the last one.</summary>
    private const float SECONDS_BEFORE_FIRST_PULL = 10f, SECONDS_AFTER_LAST_PULL = 2f;

    /// <summary>Seconds of pulling that count as playing.</summary>
    private const float MIN_PULL_SECONDS = 3f;

    private const float ROPE_LOOK_DISTANCE = 1.2f;

    public string _PettingLieDownAnim = "LieDownPetting01";

    /// <summary>Animations for petting its head and its body.</summary>
    public string[] _PettingPartAnim = ["GlassDownPetHead", "GlassDownPetBody"];

    /// <summary>If set, played for all parts instead.</summary>
    public string _CustomPettingAnim = "";

    public float _PettingHeadSize = 0.09f;
    public float _PettingBodySize = 0.18f;
    public string _Bone_Hip = "Hip_J";

    private Transform? mBrushObj;
    private bool mIsPointedAt;
    // The rope (for a tug of war) that it has in its mouth, or null.
    private SceneObject? mTOWObj;
    // Seconds until it lets go of the rope.
    private float mTOWTimer;
    // Seconds for which the player has pulled the rope.
    private float mTOWPlayTime;

    /// <summary>Whether it lies down while it is petted.</summary>
    public bool pIsPettedLyingDown { get; set; }

    public virtual void InitBones()
    {
        foreach (string bone in _BoneHeads)
        {
            SetHeadBoneFind(bone);
        }
        SetPettingBone(GetHeadBoneName(), HEAD, Vector3.Zero, _PettingHeadSize);
        SetPettingBone(_Bone_Hip, HIP, Vector3.Zero, _PettingBodySize);
    }

    public override void EnablePetting(bool enable)
    {
        if (!mCanBePetted)
        {
            return;
        }
        base.EnablePetting(enable);
        SizeClickCollider();
        if (enable && pClickCollider != null)
        {
            pClickCollider.Radius = PETTING_CLICK_RADIUS;
        }
    }

    public override void PettingStarted(string part)
    {
        base.PettingStarted(part);
        UICursorManager.SetCursor("Activate", true);
        if (mBrushObj != null)
        {
            mBrushObj.Owner.Send("StartBrushing");
        }
        SendActionMessage("OnPettingStart");
    }

    public override void ProcessPettingEnded(string part)
    {
        bool hasHadEnough = pIsPetting && mPettingTimer <= 0f;
        base.ProcessPettingEnded(part);
        ResumeAI();
        UICursorManager.SetCursor("Arrow", true);
        if (mBrushObj != null)
        {
            mBrushObj.Owner.Send("StopBrushing", false);
            return;
        }
        if (mTOWObj != null)
        {
            return;
        }
        if (hasHadEnough)
        {
            UpdateActionMeters(PetActions.BRUSH, 1f, doUpdateSkill: true, doSave: true);
        }
        SendActionMessage("OnPettingEnd");
        pIsPettedLyingDown = false;
    }

    public override bool CheckPetting()
    {
        bool isPetted = base.CheckPetting();
        bool isPointedAt = !isPetted && FindPointedPart() != null;
        if (!isPetted && isPointedAt != mIsPointedAt)
        {
            UICursorManager.SetCursor(isPointedAt ? "Activate" : "Arrow", true);
        }
        mIsPointedAt = isPointedAt;
        return isPetted;
    }

    public override bool DoPettingAction(string part)
    {
        if (mBrushObj != null || mTOWObj == null)
        {
            return DoBrushPetting(part);
        }
        if (mAction != Character_Action.userAction1)
        {
            DoTOW(mTOWObj.Transform);
        }
        return true;
    }

    /// <summary>Plays the animation for a part; returns false if there is none.</summary>
    public bool DoBrushPetting(string part)
    {
        string name = GetPettingAnimName(part);
        if (name.Length == 0)
        {
            return false;
        }
        if (pAnimToPlay != name)
        {
            StopLookAtObject();
            PlayActionClip(name, ClipWrap.Loop);
        }
        return true;
    }

    public string GetPettingAnimName(string part) =>
        _CustomPettingAnim.Length > 0 ? _CustomPettingAnim
        : pIsPettedLyingDown ? _PettingLieDownAnim
        : part == HEAD && _PettingPartAnim.Length > 0 ? _PettingPartAnim[0]
        : part == HIP && _PettingPartAnim.Length > 1 ? _PettingPartAnim[1]
        : "";

    /// <summary>Sets the brush that is used on the pet; null for none.</summary>
    public void SetBrush(Transform? brush) => mBrushObj = brush;

    /// <summary>Gives it a rope to pull; null takes the rope away. Returns false if the pet refuses.</summary>
    public bool SetTOW(SceneObject? toy)
    {
        if (toy != null)
        {
            if (RefusesToy(toy))
            {
                return false;
            }
            SetTOW(null);
            toy.Layer = Math.Max(0, Utilities.GetLayer("IgnoreGroundRay"));
            AttachTOW(toy);
            (mTOWTimer, mTOWObj) = (SECONDS_BEFORE_FIRST_PULL, toy);
            SetPettingToy(toy.GetBelow<Collider>());
            // It waits for the player to pull, and must not fall asleep with a rope in its mouth.
            PauseAI();
            return true;
        }
        if (mTOWObj == null)
        {
            return true;
        }
        SceneObject rope = mTOWObj;
        bool hasPlayed = mTOWPlayTime >= MIN_PULL_SECONDS;
        (mTOWObj, mTOWTimer, mTOWPlayTime) = (null, 0f, 0f);
        SetPettingToy(null);
        if (mState == Character_State.action && mAction == Character_Action.userAction1)
        {
            SetState(Character_State.idle);
        }
        else if (mState == Character_State.idle)
        {
            ResumeAI();
        }
        rope.Transform.SetParent(null);
        Destroy(rope);
        if (hasPlayed)
        {
            UpdateActionMeters(PetActions.TOW, 1f, doUpdateSkill: true, doSave: true);
        }
        SendActionMessage("OnActionDone", PetActions.TOW);
        return true;
    }

    public virtual void AttachTOW(SceneObject toy) => PutIntoMouth(toy, PetToyType.TOW);

    public void DoTOW(Transform toy) => DoAction(toy, Character_Action.userAction1);

    private void SendActionMessage(string message, object? argument = null)
    {
        if (_ActionDoneMessageObject != null)
        {
            _ActionDoneMessageObject.Send(message, argument);
        }
    }

    /// <summary>Makes it look at the pointer while the player pulls the rope.</summary>
    private void UpdateRopePull()
    {
        if (mAction != Character_Action.userAction1)
        {
            return;
        }
        if (!VlxInput.GetMouseButton(0))
        {
            SetState(Character_State.idle);
            StopLookAtObject();
            return;
        }
        mTOWTimer = SECONDS_AFTER_LAST_PULL;
        mTOWPlayTime += Runtime.Current.Time.Delta;
        if (mCamera != null)
        {
            Vector3 pointer = VlxInput.mousePosition;
            Ray ray = mCamera.ScreenToRay(new Vector2(pointer.X, pointer.Y));
            SetLookAt(ray.At(ROPE_LOOK_DISTANCE) + (Vector3.UnitY * 0.2f), tween: true);
        }
    }

    private void UpdateRopeTimer()
    {
        if (mTOWTimer > 0f && mTOWObj != null && (mTOWTimer -= Runtime.Current.Time.Delta) <= 0f)
        {
            SetTOW(null);
        }
    }
}
