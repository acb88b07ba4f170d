using Veltrix.Ui;

namespace Game.Tests.Content;

/// <summary>Checks that buttons with the same text have the same colour on all screens.</summary>
public sealed class ButtonColorCheck : IContentCheck
{
    /// <summary>Text of buttons whose own text is set by code.</summary>
    private const string Placeholder = "Button";

    private readonly Dictionary<string, (string Sprite, string Button)> first = [];

    public IEnumerable<string> Check(EngineObject asset)
    {
        foreach (UIButton button in asset is SceneObject root ? root.GetAllBelow<UIButton>(includeInactive: true) : [])
        {
            if (button._Text == null || button._Text.Text is "" or Placeholder || button._Background == null || button._Background.Sprite == null)
            {
                continue;
            }
            string text = button._Text.Text;
            string sprite = button._Background.Sprite.Name;
            if (sprite.StartsWith("Button", StringComparison.Ordinal) && !first.TryAdd(text, (sprite, button.ToString())) && first[text].Sprite != sprite)
            {
                yield return $"\"{text}\" is a {sprite} in {button}, but a {first[text].Sprite} in {first[text].Button}.";
            }
        }
    }
}
