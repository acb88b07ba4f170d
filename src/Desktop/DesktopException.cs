namespace Desktop;

/// <summary>An error that the user can fix, such as a wrong option. It is shown without a stack trace.</summary>
internal sealed class DesktopException(string message) : Exception(message);
