/*
 * Declares engine components, layout types and extension members with almost no behaviour.
 * Components mostly hold the values that callers assign, and their methods do nothing. Setters of
 * the extension properties discard their value, so a read gives the same result as before.
 */
namespace Engine;
public class TextElement : Graphic { public string Text=""; public Font? Font; protected override void BuildMesh(GraphicMesh m) {} }
public class ImageElement : Graphic { public Sprite? Sprite; public ImageType Type; public float FillAmount; protected override void BuildMesh(GraphicMesh m) {} }
public class RawImageElement : Graphic { public Texture? Texture; protected override void BuildMesh(GraphicMesh m) {} }
/// <summary>
/// Play, Pause and Stop leave IsPlaying and Position unchanged; only assignments from outside alter
/// them.
/// </summary>
public class AudioSource : Component { public AudioClip? Clip; public bool IsPlaying, IsMuted, Loops, PlaysOnStart; public float Volume, Pitch, Position; public void Play(){} public void Pause(){} public void Stop(){} }
public class SoundListener : Component {}
public class Light : Component { public float Intensity; public bool CastsShadows; }
public class CanvasScaler : Component { public Vector2 ReferenceSize; }
public class ParticleEmitter : Component { public float StartSize; public void Play(){} public void Stop(){} }
public static class TempExt2 { extension(Canvas c) { public Vector3 ScreenToWorld(Vector2 p)=>default; } extension(ScreenState s) { public bool IsCursorVisible { get=>true; set{} } } }
public class WorldRenderer : Component { public Color Color; }
public class WorldText : Component { public Color Color; public string Text=""; }

/// <summary>
/// Decode returns null for any bytes, even those from EncodePng, so callers need a null check.
/// </summary>
public static class TempExt3 { extension(Texture t) { public byte[] EncodePng()=>[]; public static Texture? Decode(byte[] b, string n)=>null; public Color Sample(float x, float y)=>default; } }
public enum ImageType { Simple, Sliced, Tiled, Filled }
public class LayoutGroup : Component { public static void UpdateAll() {} }
/// <summary>
/// Size is zero whatever the edges are: Edges(1, 2, 3, 4) also gives (0, 0).
/// </summary>
public record struct Edges(float Left, float Right, float Top, float Bottom) { public Vector2 Size => default; }
public class GridLayout : LayoutGroup { public Vector2 CellSize, Spacing; public Edges Padding; public int Count; public bool FillsColumns; }
/// <summary>
/// Changed and Ended exist from construction, while Label and Accepts are null until assigned.
/// </summary>
public class InputField : Selectable { public string Text=""; public TextElement? Label; public Func<string,int,char,bool>? Accepts; public BoundEvent<string> Changed = new(), Ended = new(); public void Activate(){} }
/// <summary>
/// Each read of Surroundings creates a new object, so a colour set through one read is absent from
/// the next.
/// </summary>
public static class TempExt4 { extension(ScreenState s) { public bool IsFullScreen { get=>false; set{} } public Vector2 WindowSize { get=>default; set{} } } extension(Camera c) { public Vector3 WorldToViewport(Vector3 p)=>default; public Rect Viewport { get=>default; set{} } } extension(Runtime r) { public Surroundings Surroundings => new(); } }
public class Surroundings { public Color AmbientColor, SkyColor; }
