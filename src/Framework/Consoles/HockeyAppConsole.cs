namespace Veltrix.Consoles;

/// <summary>Has no function; the console's object in the content uses this component.</summary>
public class HockeyAppConsole : Component;
