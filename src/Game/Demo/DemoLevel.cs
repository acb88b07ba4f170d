namespace Brindlemoor.Demo;

/// <summary>Closes the loading screen when the demo scene has started.</summary>
public class DemoLevel : Component
{
    protected override void OnStarted() => ResourceManager.DestroyLoadScreen();
}
