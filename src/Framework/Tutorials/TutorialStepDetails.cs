namespace Veltrix.Tutorials;

/// <summary>The kind of a step, and what steps of that kind wait for.</summary>
public class TutorialStepDetails
{
    public TutorialStepTypes _StepType;
    public ClickableUiProperties[] _WaitForClickableUi = [];

    /// <summary>Names of scene objects; a click on any of them ends the step.</summary>
    public string[] _WaitForClickableObject = [];

    /// <summary>In a custom step, one object stays where the other is.</summary>
    public string _SpawnAt = "";
    public string _SpawnObject = "";

    public string _ProximityItem1 = "";
    public string _ProximityItem2 = "";

    /// <summary>How near the two have to come; also the range of objects that are to be clicked.</summary>
    public float _ProximityDistance;

    public float _StepTimeSeconds;
    public string _AsyncMessageString = "";
    public string _RollOverCursorName = "";
    public CustomStepHandlerInterface? _CustomHandler;
}

/// <summary>A widget to be clicked: its screen, and its name or "parent/child".</summary>
public class ClickableUiProperties
{
    public string _WaitForClickableUi = "";
    public string _WaitForClickableUiItem = "";
}

/// <summary>What a step does to a screen and to widgets of it.</summary>
public class TutorialInterface
{
    /// <summary>The path of the screen's object, or "path/TypeName" where the object holds several.</summary>
    public string _Interface = "";

    /// <summary>The items name child widgets by their numbers.</summary>
    public bool _MenuInterface;

    public TutorialItem[] _Items = [];
    public TutorialActions _Action;
}

public class TutorialItem
{
    /// <summary>The widget's name, "parent/child", or its number.</summary>
    public string _Button = "";

    public TutorialActions _Action;
}

/// <summary>What a step does to scene objects. Names and tags are parted by commas.</summary>
public class TutorialGameObject
{
    public string _GameObjectNames = "";
    public string _GameObjectTags = "";
    public TutorialGameObjectActions _Action;
    public string _AnimName = "";
}

/// <summary>Tells how far a step is that only the game can judge; derive from it.</summary>
public class CustomStepHandlerInterface
{
    public virtual TutorialStepProgress GetTutorialStepProgress() => new(0f, 0f);
}

public class TutorialStepProgress(float completed, float total)
{
    public float _Completed = completed;
    public float _Total = total;
}

public enum TutorialActions
{
    NONE,
    FLASH,
    SHOW,
    ENABLE,
    DISABLE,
    VISIBLE,
    INVISIBLE,
    STOP_FLASH,
    BLINK_ON,
    BLINK_OFF,
    ENABLE_ALL_ITEMS,
    DISABLE_ALL_ITEMS,
    SHOW_ALL_ITEMS,
    HIDE_ALL_ITEMS,
}

public enum TutorialGameObjectActions
{
    NONE,
    ENABLE,
    DISABLE,
    VISIBLE,
    INVISIBLE,
    START_ANIM,
    STOP_ANIM,
}

/// <summary>Kept in lessons for the player's figure; nothing obeys them.</summary>
public enum TutorialPlayerActions
{
    NONE,
    ENABLE,
    DISABLE,
    VISIBLE,
    INVISIBLE,
    ENABLE_CONTROL,
    DISABLE_CONTROL,
}
