using Veltrix.Inputs;
using Veltrix.Ui;

namespace Veltrix.Pet;

// How the player pets and brushes it, and pulls a rope with it.
public partial class SanctuaryPet
{
    private const string HEAD = "PettingHead", HIP = "PettingHip";
    private const int PETTING_SLOTS = 3;

    /// <summary>While it can be petted, its parts feel the pointer and not all of it.</summary>
    private const float TINY = 0.001f;

    /// <summary>The seconds until it lets go of a rope that nobody pulls, at first and later.</summary>
    private const float ROPE_OFFERED = 10f, ROPE_HELD = 2f;

    /// <summary>The seconds of pulling that count as play.</summary>
    private const float ROPE_PLAYED = 3f;

    private const float ROPE_DEPTH = 1.2f;

    public string _PettingLieDownAnim = "LieDownPetting01";

    /// <summary>What it plays when its head is petted, and its body.</summary>
    public string[] _PettingPartAnim = ["GlassDownPetHead", "GlassDownPetBody"];

    /// <summary>Played for all parts instead.</summary>
    public string _CustomPettingAnim = "";

    public float _PettingHeadSize = 0.09f;
    public float _PettingBodySize = 0.18f;
    public string _Bone_Hip = "Hip_J";

    private Transform? mBrushObj;
    private bool mIsPointedAt;
    private SceneObject? mTOWObj;
    private float mTOWTimer;
    private float mTOWPlayTime;

    /// <summary>It lies while it is petted.</summary>
    public bool pPettingDown { get; set; }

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
            pClickCollider.Radius = TINY;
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
        TellPlayer("OnPettingStart");
    }

    public override void ProcessPettingEnded(string part)
    {
        bool hasHadEnough = pIsPetting && mPettingTimer <= 0f;
        base.ProcessPettingEnded(part);
        LetMindGoOn();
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
        TellPlayer("OnPettingEnd");
        pPettingDown = false;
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

    /// <summary>Plays what belongs to a part; the answer is whether there is something.</summary>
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
            PlayInHand(name, ClipWrap.Loop);
        }
        return true;
    }

    public string GetPettingAnimName(string part) =>
        _CustomPettingAnim.Length > 0 ? _CustomPettingAnim
        : pPettingDown ? _PettingLieDownAnim
        : part == HEAD && _PettingPartAnim.Length > 0 ? _PettingPartAnim[0]
        : part == HIP && _PettingPartAnim.Length > 1 ? _PettingPartAnim[1]
        : "";

    /// <summary>It is brushed from now on, or no more.</summary>
    public void SetBrush(Transform? brush) => mBrushObj = brush;

    /// <summary>Gives it a rope to pull, unless it refuses, or ends that.</summary>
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
            (mTOWTimer, mTOWObj) = (ROPE_OFFERED, toy);
            SetPettingToy(toy.GetBelow<Collider>());
            // It waits for somebody to pull, and doesn't nap with a rope in its mouth.
            LetMindRest();
            return true;
        }
        if (mTOWObj == null)
        {
            return true;
        }
        SceneObject held = mTOWObj;
        bool counts = mTOWPlayTime >= ROPE_PLAYED;
        (mTOWObj, mTOWTimer, mTOWPlayTime) = (null, 0f, 0f);
        SetPettingToy(null);
        if (mState == Character_State.action && mAction == Character_Action.userAction1)
        {
            SetState(Character_State.idle);
        }
        else if (mState == Character_State.idle)
        {
            LetMindGoOn();
        }
        held.Transform.SetParent(null);
        Destroy(held);
        if (counts)
        {
            UpdateActionMeters(PetActions.TOW, 1f, doUpdateSkill: true, doSave: true);
        }
        TellPlayer("OnActionDone", PetActions.TOW);
        return true;
    }

    public virtual void AttachTOW(SceneObject toy) => PutIntoMouth(toy, PetToyType.TOW);

    public void DoTOW(Transform toy) => DoAction(toy, Character_Action.userAction1);

    private void TellPlayer(string message, object? argument = null)
    {
        if (_ActionDoneMessageObject != null)
        {
            _ActionDoneMessageObject.Send(message, argument);
        }
    }

    /// <summary>While the rope is pulled it looks where the pointer is.</summary>
    private void PullRope()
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
        mTOWTimer = ROPE_HELD;
        mTOWPlayTime += Runtime.Current.Time.Delta;
        if (mCamera != null)
        {
            Vector3 pointer = VlxInput.mousePosition;
            Ray ray = mCamera.ScreenToRay(new Vector2(pointer.X, pointer.Y));
            SetLookAt(ray.At(ROPE_DEPTH) + (Vector3.UnitY * 0.2f), tween: true);
        }
    }

    private void PassCareTime()
    {
        if (mTOWTimer > 0f && mTOWObj != null && (mTOWTimer -= Runtime.Current.Time.Delta) <= 0f)
        {
            SetTOW(null);
        }
    }
}
