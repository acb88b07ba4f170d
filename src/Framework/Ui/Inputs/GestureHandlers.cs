namespace Veltrix.Inputs;

// All positions are measured from the upper left of the screen. The return values of handlers are ignored.
public delegate void OnTouch(int fingerID, Vector2 position);

public delegate void OnFingerDown(int fingerID, Vector2 position);

public delegate bool OnTouchMove(int fingerID, Vector2 position);

public delegate void OnDragStart(Vector2 position, int fingerID);

public delegate bool OnDrag(Vector2 newPosition, Vector2 oldPosition, int fingerID);

public delegate void OnDragEnd(Vector2 position, int fingerID);

public delegate void OnFingerUp(int fingerID, Vector2 position);

public delegate void OnTap(int fingerID, Vector2 position);

/// <summary><paramref name="direction"/> is a <see cref="FlickDir"/>; in <paramref name="deltaPosition"/>, Y points upwards.</summary>
public delegate void OnFlick(int fingerID, Vector2 position, Vector2 deltaPosition, int direction, int magnitude);

/// <summary>Called when two fingers come closer (positive <paramref name="distance"/>) or move apart (negative).</summary>
public delegate bool OnZoom(bool zoomOut, float distance);

public delegate bool OnRotate(bool right);

public delegate void OnGesture(string gesture);
