namespace Engine;

/// <summary>Turns the state of the input devices into pointer events for the objects under the pointer.</summary>
public sealed partial class PointerSystem
{
    private readonly PointerTracker mouse;
    private readonly PointerTracker[] otherButtons;
    private readonly List<PointerTracker> fingers = [];
    private SceneObject? selected;

    public PointerSystem()
    {
        mouse = new PointerTracker(this, new PointerEvent { PointerId = -1, Button = 0 });
        otherButtons =
        [
            new PointerTracker(this, new PointerEvent { PointerId = -2, Button = 1 }),
            new PointerTracker(this, new PointerEvent { PointerId = -3, Button = 2 }),
        ];
    }

    /// <summary>Distance in canvas units that a pressed pointer has to move before a drag begins.</summary>
    public int DragThreshold { get; set; } = 10;

    /// <summary>The object that has the keyboard focus: the one pressed last, if it can be selected.</summary>
    public SceneObject? Selected => selected == null ? null : selected;

    /// <summary>Gives an object the keyboard focus; null takes it from the object that has it.</summary>
    public void Select(SceneObject? target)
    {
        // A destroyed object counts as null.
        target = target == null ? null : target;
        if (ReferenceEquals(selected, target))
        {
            return;
        }
        SceneObject? previous = selected;
        selected = target;
        previous.CallHandlers<ISelectHandler, bool>(false, static (handler, on) => handler.OnSelectionChanged(on));
        // The object that lost the focus may have given it to another one in its handler.
        if (ReferenceEquals(selected, target))
        {
            target.CallHandlers<ISelectHandler, bool>(true, static (handler, on) => handler.OnSelectionChanged(on));
        }
    }

    /// <summary>Whether the mouse or a finger is over an object or something below it in the hierarchy.</summary>
    public bool IsOver(SceneObject target)
    {
        if (mouse.IsOver(target))
        {
            return true;
        }
        foreach (PointerTracker finger in fingers)
        {
            if (finger.IsOver(target))
            {
                return true;
            }
        }
        return false;
    }

    internal void Process(InputState input)
    {
        if (input.IsMouseFromTouch)
        {
            mouse.Leave();
        }
        else
        {
            UpdateMouse(input);
        }
        UpdateFingers(input.Fingers);
    }

    private void UpdateMouse(InputState input)
    {
        InputSample sample = input.Current;
        PointerHit hit = CastTop(sample.MousePosition);
        mouse.MoveTo(sample.MousePosition, hit);
        mouse.Enter(hit.Target);
        mouse.UpdatePress((sample.MouseButtons & 1) != 0);
        for (int i = 0; i < otherButtons.Length; i++)
        {
            otherButtons[i].MoveTo(sample.MousePosition, hit);
            otherButtons[i].UpdatePress((sample.MouseButtons & (2 << i)) != 0);
        }
        if (sample.Wheel != Vector2.Zero)
        {
            mouse.Scroll(sample.Wheel);
        }
    }

    private void UpdateFingers(IReadOnlyList<Finger> all)
    {
        for (int i = 0; i < all.Count; i++)
        {
            Finger finger = all[i];
            PointerTracker? tracker = fingers.Find(finger.Id);
            if (tracker is null)
            {
                tracker = new PointerTracker(this, new PointerEvent { PointerId = finger.Id });
                fingers.Add(tracker);
            }
            PointerHit hit = CastTop(finger.Position);
            tracker.MoveTo(finger.Position, hit);
            tracker.Enter(hit.Target);
            if (finger.Phase == FingerPhase.Cancelled)
            {
                tracker.Cancel();
            }
            tracker.UpdatePress(!finger.HasEnded);
            if (finger.HasEnded)
            {
                tracker.Leave();
                fingers.Remove(tracker);
            }
        }
    }
}
