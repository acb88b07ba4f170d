namespace Engine;

/// <summary>Turns the devices' state into pointer events on the objects under the pointer.</summary>
public sealed partial class PointerSystem
{
    private readonly PointerCourse mouse;
    private readonly PointerCourse[] otherButtons;
    private readonly List<PointerCourse> fingers = [];
    private SceneObject? selected;

    public PointerSystem()
    {
        mouse = new PointerCourse(this, new PointerEvent { PointerId = -1, Button = 0 });
        otherButtons =
        [
            new PointerCourse(this, new PointerEvent { PointerId = -2, Button = 1 }),
            new PointerCourse(this, new PointerEvent { PointerId = -3, Button = 2 }),
        ];
    }

    /// <summary>How far, in canvas units, a pressed pointer moves before a drag begins.</summary>
    public int DragThreshold { get; set; } = 10;

    /// <summary>The object that has the keyboard: the one pressed last, if it can be selected.</summary>
    public SceneObject? Selected => selected == null ? null : selected;

    /// <summary>Gives an object the keyboard, or takes it from the one that has it.</summary>
    public void Select(SceneObject? target)
    {
        target = target == null ? null : target;
        if (ReferenceEquals(selected, target))
        {
            return;
        }
        SceneObject? before = selected;
        selected = target;
        before.Send<ISelectHandler, bool>(false, static (handler, on) => handler.OnSelectionChanged(on));
        // The one that lost the keyboard may have passed it on itself.
        if (ReferenceEquals(selected, target))
        {
            target.Send<ISelectHandler, bool>(true, static (handler, on) => handler.OnSelectionChanged(on));
        }
    }

    /// <summary>Whether the mouse or a finger is over an object or something below it.</summary>
    public bool IsOver(SceneObject target)
    {
        if (mouse.IsOver(target))
        {
            return true;
        }
        foreach (PointerCourse finger in fingers)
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
        if (input.IsMouseFinger)
        {
            mouse.Leave();
        }
        else
        {
            FollowMouse(input);
        }
        FollowFingers(input.Fingers);
    }

    private void FollowMouse(InputState input)
    {
        InputSample now = input.Current;
        PointerHit hit = CastTop(now.MousePosition);
        mouse.MoveTo(now.MousePosition, hit);
        mouse.Enter(hit.Target);
        mouse.Hold((now.MouseButtons & 1) != 0);
        for (int i = 0; i < otherButtons.Length; i++)
        {
            otherButtons[i].MoveTo(now.MousePosition, hit);
            otherButtons[i].Hold((now.MouseButtons & (2 << i)) != 0);
        }
        if (now.Wheel != Vector2.Zero)
        {
            mouse.Scroll(now.Wheel);
        }
    }

    private void FollowFingers(IReadOnlyList<Finger> all)
    {
        for (int i = 0; i < all.Count; i++)
        {
            Finger finger = all[i];
            PointerCourse? course = fingers.Find(finger.Id);
            if (course is null)
            {
                course = new PointerCourse(this, new PointerEvent { PointerId = finger.Id });
                fingers.Add(course);
            }
            PointerHit hit = CastTop(finger.Position);
            course.MoveTo(finger.Position, hit);
            course.Enter(hit.Target);
            if (finger.Phase == FingerPhase.Cancelled)
            {
                course.Cancel();
            }
            course.Hold(!finger.IsGone);
            if (finger.IsGone)
            {
                course.Leave();
                fingers.Remove(course);
            }
        }
    }
}
