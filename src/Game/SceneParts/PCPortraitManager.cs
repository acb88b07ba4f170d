namespace Brindlemoor.SceneParts;

/// <summary>Shows the game in a portrait window of a fixed size.</summary>
public class PCPortraitManager : Component
{
    public int _Width;
    public int _Height;

    protected override void OnCreated()
    {
        Runtime.Current.Screen.IsFullScreen = false;
        Runtime.Current.Screen.WindowSize = new Vector2(_Width, _Height);
        Runtime.Current.Scenes.KeepOnSceneChange(Owner);
    }
}
