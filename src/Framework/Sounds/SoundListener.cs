namespace Veltrix.Sounds;

/// <summary>Marks the position from which the scene is heard; sounds get quieter with the distance from it.</summary>
public class SoundListener : Component
{
}
