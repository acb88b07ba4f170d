namespace Engine;

/// <summary>Base of data that is written as content, such as design tables and settings. Content sets its public fields.</summary>
public abstract class DesignAsset : EngineObject;
