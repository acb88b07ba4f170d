namespace Veltrix.Tutorials;

/// <summary>One step of a tutorial: its text and voice-over, its actions on screens and objects, and what ends it.</summary>
public class TutorialStep
{
    public string _Name = "";

    /// <summary>The voice-over; a downloaded one is stored here too.</summary>
    public AudioClip? _VO;

    /// <summary>A voice-over to download: "folder/bundle/clip".</summary>
    public string _VO_URL = "";

    /// <summary>Animation of the guide on the board, which shows its mood.</summary>
    public string _IconName = "";

    /// <summary>Whether the step continues after its voice-over has ended.</summary>
    public bool _WaitForUserEvent;

    public bool _IsMobileOnly;
    public bool _IsWebOnly;
    public TutorialInterface[] _Interfaces = [];
    public TutorialInterface[] _StepEndInterfaces = [];

    /// <summary>Whether an interrupted tutorial can continue from this step.</summary>
    public bool _SaveProgress;

    public LocaleString _StepText = new();
    public TutorialPlayerActions[] _PlayerControls = [];
    public TutorialGameObject[] _GameObjectControls = [];
    public TutorialPlayerActions[] _StepEndPlayerControls = [];
    public TutorialGameObject[] _StepEndGameObjectControls = [];
    public TutorialReward[] _StepRewards = [];
    public bool _IsInteractiveStep;

    /// <summary>Whether the board has no buttons; the step then ends with its voice-over.</summary>
    public bool _DisableBoardButtons;

    /// <summary>Position of the board in this step; ignored if X and Y are 0.</summary>
    public Rect _BoardPosition;

    public TutorialStepDetails _StepDetails = new();

    /// <summary>Whether the board has a close button, which offers to skip the tutorial.</summary>
    public bool _CanSkipStep;

    /// <summary>Whether the voice-over has been downloaded.</summary>
    internal bool mIsVoiceLoaded;

    /// <summary>Whether the rewards have been given.</summary>
    internal bool mIsRewarded;

    /// <summary>Whether the player has to do something; false for unknown types of steps.</summary>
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
