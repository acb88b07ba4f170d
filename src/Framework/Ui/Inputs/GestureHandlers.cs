namespace Veltrix.Inputs;

// All positions are measured from the upper left of the screen. The flags that some handlers return mean nothing here.
public delegate void OnTouch(int fingerID, Vector2 position);

public delegate void OnFingerDown(int fingerID, Vector2 position);

public delegate bool OnTouchMove(int fingerID, Vector2 position);

public delegate void OnDragStart(Vector2 position, int fingerID);

public delegate bool OnDrag(Vector2 newPosition, Vector2 oldPosition, int fingerID);

public delegate void OnDragEnd(Vector2 position, int fingerID);

public delegate void OnFingerUp(int fingerID, Vector2 position);

public delegate void OnTap(int fingerID, Vector2 position);

/// <summary>The direction is a <see cref="FlickDir"/>; the way itself has y upwards.</summary>
public delegate void OnFlick(int fingerID, Vector2 position, Vector2 deltaPosition, int direction, int magnitude);

/// <summary>Two fingers came closer by a distance, or parted by a negative one.</summary>
public delegate bool OnZoom(bool zoomOut, float distance);

public delegate bool OnRotate(bool right);

public delegate void OnGesture(string gesture);
