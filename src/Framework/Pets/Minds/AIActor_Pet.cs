namespace Veltrix.Pet;

/// <summary>
/// The AI of a sanctuary pet, on the pet's object. Other code selects a state, which is found by its name in the behaviour tree. The
/// AI runs only while the pet is enabled.
/// </summary>
public class AIActor_Pet : AIActor
{
    private const string PLAY_ACTIONS_PATH = "AI_Root_Pet(Clone)/FSM_PetState/PetPlay/Actions";

    private static readonly (AISanctuaryPetFSM State, string Name)[] StateNames =
    [
        (AISanctuaryPetFSM.NORMAL, "Normal"),
        (AISanctuaryPetFSM.PET_PLAY, "PetPlay"),
        (AISanctuaryPetFSM.MOUNTED, "Mounted"),
        (AISanctuaryPetFSM.SCIENCE_LAB, "ScienceLab"),
        (AISanctuaryPetFSM.REST, "Rest"),
        (AISanctuaryPetFSM.SWIMMING, "Swim"),
        (AISanctuaryPetFSM.NAVMESHFOLLOW, "NavMeshFollow"),
        (AISanctuaryPetFSM.SPLINEFOLLOW, "SplineFollow"),
    ];

    [RunTime]
    public AISanctuaryPetFSM _State = AISanctuaryPetFSM.CUSTOM;

    [RunTime]
    public SanctuaryPet? SanctuaryPet;

    private readonly Dictionary<AISanctuaryPetFSM, int> mStateMap = [];
    private AIBehavior_Arbiter? mPetPlayGoalHolder;
    private AIEvaluator? mPetPlayGoal;

    internal override SanctuaryPet? pPet => SanctuaryPet == null ? null : SanctuaryPet;

    /// <summary>Selects a state; one that isn't in the behaviour tree leaves none running.</summary>
    public void SetState(AISanctuaryPetFSM newState)
    {
        _State = newState;
        UpdateCharacterFSM();
        SetState(mStateMap.GetValueOrDefault(newState, -1));
    }

    public override void UpdateStateMap()
    {
        if (mStateMap.Count == 0)
        {
            foreach ((AISanctuaryPetFSM state, string name) in StateNames)
            {
                mStateMap.Add(state, mFSMCharacter!.FindStateIndex(name));
            }
            SetState(_State);
        }
    }

    /// <summary>Sets the behaviour that the pet runs while it plays, instead of the previous one. It is on the same object as the evaluator.</summary>
    /// <param name="MakeACopy">Has no effect.</param>
    public void PushPetPlayGoal(AIEvaluator Evaluator, bool MakeACopy)
    {
        if (!UpdatePetPlayGoalHolder())
        {
            return;
        }
        if (mPetPlayGoal != null)
        {
            mPetPlayGoalHolder!.RemoveEvaluator(mPetPlayGoal, this);
        }
        mPetPlayGoal = Evaluator;
        Evaluator.CheckForChildEvaluators();
        mPetPlayGoalHolder!.PushEvaluator(Evaluator);
    }

    public void RemovePetPlayGoal(AIEvaluator Evaluator)
    {
        if (!UpdatePetPlayGoalHolder())
        {
            return;
        }
        if (mPetPlayGoal == Evaluator)
        {
            mPetPlayGoalHolder!.RemoveEvaluator(Evaluator, this);
        }
        mPetPlayGoal = null;
    }

    public override void DoAction(string action, params object[] values)
    {
        if (action == "MissionComplete")
        {
            SetState(AISanctuaryPetFSM.NORMAL);
        }
    }

    public override Transform? GetAvatar() => SanctuaryPet == null ? null : SanctuaryPet.mAvatar;

    public override Transform? GetAvatarTarget()
    {
        if (SanctuaryPet == null)
        {
            return null;
        }
        SanctuaryPet.UpdateAvatarTargetPosition();
        return SanctuaryPet.mAvatarTarget;
    }

    public override Camera? GetCamera() => SanctuaryPet == null ? base.GetCamera() : SanctuaryPet.GetCamera();

    public override void TeleportTo(Vector3 position, Quaternion rotation, bool spawnTeleportEffect)
    {
        if (SanctuaryPet != null)
        {
            SanctuaryPet.TeleportTo(position, rotation, spawnTeleportEffect);
        }
    }

    public override void FallToGround()
    {
        if (SanctuaryPet == null)
        {
            base.FallToGround();
        }
        else
        {
            SanctuaryPet.FallToGround();
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        SanctuaryPet = Get<SanctuaryPet>();
        if (SanctuaryPet == null)
        {
            EngineLog.Error("Error : Pet is null", this);
            return;
        }
        SanctuaryPet.AIActor = this;
    }

    protected override void OnFrame()
    {
        if (SanctuaryPet != null && SanctuaryPet.Enabled)
        {
            base.OnFrame();
        }
    }

    private bool UpdatePetPlayGoalHolder()
    {
        if (mPetPlayGoalHolder == null)
        {
            Transform? holder = _BehaviorsRoot == null ? null : _BehaviorsRoot.Transform.Find(PLAY_ACTIONS_PATH);
            mPetPlayGoalHolder = holder == null ? null : holder.Get<AIBehavior_Arbiter>();
        }
        return mPetPlayGoalHolder != null;
    }
}

/// <summary>The main states of a pet's AI.</summary>
public enum AISanctuaryPetFSM
{
    NORMAL = 0,
    PET_PLAY = 1,
    MOUNTED = 2,
    SCIENCE_LAB = 3,
    CINEMATIC = 4,
    REST = 5,

    /// <summary>Other code controls the pet; none of the AI's states runs.</summary>
    CUSTOM = 6,

    /// <summary>The AI is paused, and the pet chooses its animations itself. A pet that has nothing to do is in the state NORMAL.</summary>
    IDLE = 7,
    SWIMMING = 8,
    NAVMESHFOLLOW = 9,
    SPLINEFOLLOW = 10,
}
