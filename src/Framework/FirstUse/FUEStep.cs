namespace Veltrix.FirstUse;

/// <summary>A step of the introduction for new users. It is stored as done under its id; without an id it is shown every time.</summary>
public class FUEStep
{
    public string _Id = "";
    public FUESubStep[] _SubStep = [];
}

/// <summary>A part of a step: changes widgets, then loads a scene, creates a prefab or raises an event.</summary>
public class FUESubStep
{
    public string _Id = "";

    /// <summary>Whether the part completes by itself; otherwise other code must call <see cref="FUEManager.OnStepComplete"/>.</summary>
    public bool _AutoComplete;

    /// <summary>The scene in which it takes place. If that has to be loaded first, the prefab and the event are skipped.</summary>
    public string _SceneName = "";

    /// <summary>URL of the bundle asset to create in the scene.</summary>
    public string _PrefabURL = "";

    public HudAction[] _WidgetActions = [];

    /// <summary>
    /// Raised if there is no prefab. If null, the part is complete at once; an empty event waits for
    /// <see cref="FUEManager.OnStepComplete"/>.
    /// </summary>
    public BoundEvent? _StepEvent;
}

/// <summary>A change to a widget.</summary>
public class HudAction
{
    /// <summary>Name of the object with the widget.</summary>
    public string _ItemName = "";

    public HUDWidgetState _Action;
}

public enum HUDWidgetState
{
    DISABLE,
    ENABLE,
    VISIBLE,
    INVISIBLE,
    FLASH,
}
