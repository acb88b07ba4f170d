namespace Veltrix.Tutorials;

/// <summary>One step of a lesson: what is said, what is done to screens and objects, and what ends it.</summary>
public class TutorialStep
{
    public string _Name = "";

    /// <summary>What is spoken; a downloaded voice is kept here, too.</summary>
    public AudioClip? _VO;

    /// <summary>A voice that is downloaded: "folder/bundle/clip".</summary>
    public string _VO_URL = "";

    /// <summary>The guide's mood: an animation of the board's figure.</summary>
    public string _IconName = "";

    /// <summary>The step goes on after its voice has ended.</summary>
    public bool _WaitForUserEvent;

    public bool _IsMobileOnly;
    public bool _IsWebOnly;
    public TutorialInterface[] _Interfaces = [];
    public TutorialInterface[] _StepEndInterfaces = [];

    /// <summary>Whoever leaves the lesson here goes on here.</summary>
    public bool _SaveProgress;

    public LocaleString _StepText = new();
    public TutorialPlayerActions[] _PlayerControls = [];
    public TutorialGameObject[] _GameObjectControls = [];
    public TutorialPlayerActions[] _StepEndPlayerControls = [];
    public TutorialGameObject[] _StepEndGameObjectControls = [];
    public TutorialReward[] _StepRewards = [];
    public bool _IsInteractiveStep;

    /// <summary>The board has no buttons that lead on: the end of the voice does.</summary>
    public bool _DisableBoardButtons;

    /// <summary>Where the board stands in this step, unless both are 0.</summary>
    public Rect _BoardPosition;

    public TutorialStepDetails _StepDetails = new();

    /// <summary>The board can be closed, which offers to skip the lesson.</summary>
    public bool _CanSkipStep;

    /// <summary>The downloaded voice is there.</summary>
    internal bool mIsVoiceLoaded;

    /// <summary>What the step brings has been paid.</summary>
    internal bool mIsPaid;

    /// <summary>Whether the player has to do something. An unknown kind of step asks for nothing.</summary>
    public bool pIsInteractive => _StepDetails._StepType is > TutorialStepTypes.STEP_TYPE_NON_INTERACTIVE and <= TutorialStepTypes.STEP_TYPE_CUSTOM;
}

public enum TutorialStepTypes
{
    STEP_TYPE_NON_INTERACTIVE,
    STEP_TYPE_UI_CLICK,
    STEP_TYPE_GAMEOBJECT_CLICK,
    STEP_TYPE_PROXIMITY_CHECK,
    STEP_TYPE_TIMED_STEP,
    STEP_TYPE_ASYNC,
    STEP_TYPE_CUSTOM,
}

public enum TutorialRewardTypes
{
    GAME_CURRENCY,
}

public class TutorialReward
{
    public LocaleString _RewardDescription = new();
    public TutorialRewardTypes _Type;
    public int _Count;
    public int _ItemId;
}
