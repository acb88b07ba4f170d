/*
 * Think counts down the time of the current clip and, when it runs out or nothing is playing,
 * plays another clip or, once the clip count is used up, calls GotoNextIdleState. The base version
 * only advances mIdleState; AIBehavior_PetIdle overrides it to limit the state, draw a new count
 * and start the first clip of a higher state. Sleep also switches the particles and
 * _LookAtToDisable, and termination switches both back.
 */
namespace Veltrix.Pet;

/// <summary>Plays idle animations: the creature first stands, then sits, then sleeps. Subclasses decide for how long.</summary>
public class AIBehavior_Idle : AIBehavior
{
    protected const int STAND = 0;
    protected const int SIT = 1;
    protected const int SLEEP = 2;

    private const float FADE_SECONDS = 0.5f;

    /// <summary>
    /// A name's chance grows with how often it is listed: IdleStand is drawn first three times out
    /// of four.
    /// </summary>
    public string[] _StandIdleAnims = ["IdleStand", "IdleStand", "IdleStand", "PersonalityFidget01"];
    public string[] _SitIdleAnims = ["IdleSit"];
    public string[] _SleepIdleAnims = ["IdleSleep"];

    /// <summary>Node that is disabled while the creature sleeps.</summary>
    public AIBehavior_LookAtMouse? _LookAtToDisable;

    /// <summary>STAND, SIT or SLEEP; -1 before the first one.</summary>
    protected int mIdleState = -1;

    /// <summary>Number of clips left before the idle state changes.</summary>
    protected int mNumAnimsRemaining;

    private PlayedClip? mCurrentAnim;
    private float mAnimRemainingTime;
    private string mMissingAnim = "";

    public override void OnStart(AIActor Actor)
    {
        mIdleState = -1;
        GotoNextIdleState(Actor);
        base.OnStart(Actor);
    }

    public override AIBehaviorState Think(AIActor Actor)
    {
        mAnimRemainingTime -= Actor.DeltaTime;
        // Hiding a creature stops its clips.
        if (mAnimRemainingTime <= 0f || (Actor.animation is var clips && clips != null && !clips.IsPlaying))
        {
            if (mNumAnimsRemaining < 1)
            {
                GotoNextIdleState(Actor);
            }
            else
            {
                PlayNextAnimation(Actor);
            }
        }
        return SetState(AIBehaviorState.ACTIVE);
    }

    public override void OnTerminate(AIActor Actor)
    {
        base.OnTerminate(Actor);
        mCurrentAnim = null;
        if (_LookAtToDisable != null)
        {
            _LookAtToDisable.Enabled = true;
        }
    }

    protected virtual void GotoNextIdleState(AIActor Actor) => mIdleState = Math.Min(SLEEP, mIdleState + 1);

    /// <summary>Plays a random clip for the current idle state, if possible one that the creature has.</summary>
    protected void PlayNextAnimation(AIActor actor)
    {
        string[] names = mIdleState switch { SIT => _SitIdleAnims, SLEEP => _SleepIdleAnims, _ => _StandIdleAnims };
        if (names.Length == 0)
        {
            return;
        }
        ClipPlayer? clips = actor.animation;
        int first = Runtime.Current.Random.Range(0, names.Length);
        int index = first;
        // Starts at a random name and steps through the list, wrapping round, until the creature
        // has the clip. With four names and first = 2 it tries 2, 3, 0 and 1; if all are missing,
        // index ends at 2 again and PlayAnim reports that name.
        for (int i = 0; i < names.Length && clips != null && !clips.Has(names[index]); i++)
        {
            index = (first + i + 1) % names.Length;
        }
        PlayAnim(actor, names[index]);
    }

    private void PlayAnim(AIActor actor, string name)
    {
        // A clip that is drawn again while still playing is neither faded nor rewound; only the
        // timer and the count change.
        if (mCurrentAnim?.Name != name || !mCurrentAnim.IsPlaying)
        {
            mCurrentAnim = actor.FadeTo(name, FADE_SECONDS);
            mCurrentAnim?.Time = 0f;
        }
        if (mCurrentAnim is not null)
        {
            // Ending the wait 0.2 seconds early lets the next fade begin while this clip still
            // plays: a 3-second clip is followed after 2.8 seconds.
            mAnimRemainingTime = mCurrentAnim.Length - 0.2f;
            mNumAnimsRemaining--;
        }
        else if (mMissingAnim != name)
        {
            // A missing clip leaves timer and count as they are, so Think tries again; remembering
            // the name keeps the same error from being logged on every try.
            mMissingAnim = name;
            VlxDebug.LogError("mCurrentAnim is null. Could not find : " + name);
        }
    }
}

/// <summary>Idle animations of a pet. Only the player's current pet falls asleep.</summary>
public class AIBehavior_PetIdle : AIBehavior_Idle
{
    public bool _AllowGoToSleep = true;
    public bool _AllowPetFallToGround;

    public override AIBehaviorState Think(AIActor Actor)
    {
        if (_AllowPetFallToGround && Actor.pPet is var pet && pet != null)
        {
            pet.FallToGround();
        }
        return base.Think(Actor);
    }

    public override void OnTerminate(AIActor Actor)
    {
        ShowSleepParticles(Actor, false);
        base.OnTerminate(Actor);
    }

    protected override void GotoNextIdleState(AIActor Actor)
    {
        int previous = mIdleState;
        base.GotoNextIdleState(Actor);
        // With sleep allowed, a low-memory device keeps the pet at STAND, so it doesn't even sit.
        // Otherwise a pet that can't sleep falls back to SIT, also when it was asleep and is no
        // longer the current pet.
        if (_AllowGoToSleep && Platform.IsLowMemoryDevice())
        {
            mIdleState = STAND;
        }
        else if (mIdleState == SLEEP && !CanSleep(Actor))
        {
            mIdleState = SIT;
        }
        mNumAnimsRemaining = Runtime.Current.Random.Range(4, 7);
        // Only a higher state plays at once; if the state stays the same or drops, the next Think
        // that finds the timer run out plays from the new count.
        if (mIdleState > previous)
        {
            PlayNextAnimation(Actor);
        }
        if ((mIdleState == SLEEP) != (previous == SLEEP))
        {
            ShowSleepParticles(Actor, mIdleState == SLEEP);
        }
        if (_LookAtToDisable != null && mIdleState == SLEEP)
        {
            _LookAtToDisable.Enabled = false;
        }
    }

    private bool CanSleep(AIActor actor) => _AllowGoToSleep && actor.pPet is var pet && pet != null && pet == SanctuaryManager.pCurPetInstance;

    private static void ShowSleepParticles(AIActor actor, bool isAsleep)
    {
        if (SanctuaryManager.pInstance != null && actor.pPet is var pet && pet != null)
        {
            SanctuaryManager.pInstance.HandleZzzParticles(isAsleep, pet);
        }
    }
}
