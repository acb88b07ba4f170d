namespace Desktop;

/// <summary>A reason why the program can't run that its user can do something about; shown without a stack.</summary>
internal sealed class DesktopException(string message) : Exception(message);
