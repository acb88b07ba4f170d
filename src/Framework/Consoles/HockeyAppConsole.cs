namespace Veltrix.Consoles;

/// <summary>Stands on the console's object in content; it has no commands.</summary>
public class HockeyAppConsole : Component;
