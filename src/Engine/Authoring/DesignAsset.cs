namespace Engine;

/// <summary>Base of data that is authored as content: design tables, settings records. Its public fields are what content sets.</summary>
public abstract class DesignAsset : EngineObject;
