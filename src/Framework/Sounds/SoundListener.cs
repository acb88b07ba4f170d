namespace Veltrix.Sounds;

/// <summary>The ear of a scene; sounds grow softer with the distance from it.</summary>
public class SoundListener : Component
{
}
