namespace Brindlemoor.GameFlow;

/// <summary>The framework's level controller: shows its notices one after another.</summary>
public partial class CommonLevel : Component
{
    /// <summary>A notice has ended: the next one begins.</summary>
    public void OnWaitEnd() => throw new NotImplementedException();
}
