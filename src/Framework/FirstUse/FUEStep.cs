namespace Veltrix.FirstUse;

/// <summary>A part of what a new user is shown. It is noted as done under its id; without one it comes each time.</summary>
public class FUEStep
{
    public string _Id = "";
    public FUESubStep[] _SubStep = [];
}

/// <summary>One thing of a step: widgets change, and then a scene is entered, an object is placed or calls are made.</summary>
public class FUESubStep
{
    public string _Id = "";

    /// <summary>Goes on by itself; otherwise somebody has to report the end.</summary>
    public bool _AutoComplete;

    /// <summary>The scene that has to be there. Where it must be loaded first, nothing else happens here.</summary>
    public string _SceneName = "";

    /// <summary>A bundle's template to place in the scene.</summary>
    public string _PrefabURL = "";

    public HudAction[] _WidgetActions = [];

    /// <summary>What to call when there is nothing to place. Where this is left out, there is nothing to wait for either; an empty one waits.</summary>
    public BoundEvent? _StepEvent;
}

/// <summary>What becomes of a widget.</summary>
public class HudAction
{
    /// <summary>The name of the object that bears the widget.</summary>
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
