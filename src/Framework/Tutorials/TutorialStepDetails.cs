namespace Veltrix.Tutorials;

/// <summary>The type of a step, and the conditions that end steps of each type.</summary>
public class TutorialStepDetails
{
    public TutorialStepTypes _StepType;
    public ClickableUiProperties[] _WaitForClickableUi = [];

    /// <summary>Names of scene objects; a click on any of them ends the step.</summary>
    public string[] _WaitForClickableObject = [];

    /// <summary>In a custom step, the object whose position and rotation <see cref="_SpawnObject"/> takes on in every frame.</summary>
    public string _SpawnAt = "";
    public string _SpawnObject = "";

    public string _ProximityItem1 = "";
    public string _ProximityItem2 = "";

    /// <summary>Distance within which the two objects must come; also the range of objects that must be clicked.</summary>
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

/// <summary>Actions of a step on a screen and its widgets.</summary>
public class TutorialInterface
{
    /// <summary>Path of the screen's object, or "path/TypeName" if the object has several screens.</summary>
    public string _Interface = "";

    /// <summary>Whether the items name child widgets by index.</summary>
    public bool _MenuInterface;

    public TutorialItem[] _Items = [];
    public TutorialActions _Action;
}

public class TutorialItem
{
    /// <summary>The widget's name, "parent/child", or its index.</summary>
    public string _Button = "";

    public TutorialActions _Action;
}

/// <summary>An action of a step on scene objects. Names and tags are separated by commas.</summary>
public class TutorialGameObject
{
    public string _GameObjectNames = "";
    public string _GameObjectTags = "";
    public TutorialGameObjectActions _Action;
    public string _AnimName = "";
}

/// <summary>Reports the progress of a custom step; derive a class for each such step.</summary>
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

/// <summary>Actions on the player's avatar. Tutorials contain them, but the game ignores them.</summary>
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
