namespace Brindlemoor.Demo;

/// <summary>Opens the demo as soon as it is there.</summary>
public class DemoLevel : Component
{
    protected override void OnStarted() => ResourceManager.DestroyLoadScreen();
}
