namespace Engine;

public partial class ScrollView
{
    /// <summary>Motion is computed in steps of this length, so that it is the same at every frame rate.</summary>
    private const float StepSeconds = 1f / 120f;

    /// <summary>Speed in units per second below which the content stops.</summary>
    private const float MinSpeed = 8f;

    private Vector2 wheelDistance;
    private Vector2 lastContentPosition;

    private void Stop()
    {
        Velocity = Vector2.Zero;
        wheelDistance = Vector2.Zero;
    }

    private void UpdateMotion(float seconds)
    {
        if (dragPointer is { IsDragging: true })
        {
            MeasureSpeed(seconds);
            return;
        }
        // A dragged object that is removed doesn't report the end of the drag, so the drag is ended here.
        dragPointer = null;
        ScrollExtent extent = Measure();
        for (int axis = 0; axis < 2; axis++)
        {
            bool isOut = Limit != ScrollLimit.Unlimited && Math.Abs(extent.GetGapCorrection(axis)) > 0.01f;
            if (CanScroll(axis) && (isOut || Velocity[axis] != 0f || wheelDistance[axis] != 0f))
            {
                Shift(axis, extent, SimulateMotion(axis, extent, seconds));
            }
        }
    }

    /// <summary>
    /// Measures the speed of the dragged content, smoothed over the last moments, so that the content isn't flung after a pause
    /// before the release.
    /// </summary>
    private void MeasureSpeed(float seconds)
    {
        if (seconds > 0f)
        {
            Vector2 speed = (Content!.AnchoredPosition - lastContentPosition) * Measure().Scale / seconds;
            Velocity = HasInertia ? Vector2.Lerp(Velocity, speed, 1f - MathF.Exp(-25f * seconds)) : Vector2.Zero;
            lastContentPosition = Content.AnchoredPosition;
        }
    }

    /// <summary>
    /// Simulates the content's own motion in this frame, after a fling, a turn of the wheel or a pull beyond its end, and returns how
    /// far it moves.
    /// </summary>
    private float SimulateMotion(int axis, in ScrollExtent extent, float seconds)
    {
        float lowest = Limit == ScrollLimit.Unlimited ? float.NegativeInfinity : extent.GetLowestMove(axis);
        float highest = Limit == ScrollLimit.Unlimited ? float.PositiveInfinity : Math.Max(lowest, extent.GetHighestMove(axis));
        float offset = 0f;
        float speed = Velocity[axis];
        float wheel = wheelDistance[axis];
        int steps = Math.Max(1, (int)MathF.Round(seconds / StepSeconds));
        float step = seconds / steps;
        for (int i = 0; i < steps; i++)
        {
            // The distance of the wheel is covered quickly at first and then more and more slowly.
            float wheelMove = wheel * (1f - MathF.Exp(-20f * step));
            float offsetAfterWheel = Math.Clamp(offset + wheelMove, Math.Min(offset, lowest), Math.Max(offset, highest));
            wheel = offsetAfterWheel == offset + wheelMove && Math.Abs(wheel) > 0.5f ? wheel - wheelMove : 0f;
            offset = offsetAfterWheel;
            float nearestEnd = Math.Clamp(offset, lowest, highest);
            if (offset == nearestEnd)
            {
                speed = HasInertia ? speed * MathF.Pow(Glide, step) : 0f;
                offset += speed * step;
            }
            else if (Limit == ScrollLimit.Elastic)
            {
                SpringBack(ref offset, ref speed, nearestEnd, step);
            }
            if (Limit == ScrollLimit.Clamped && offset != Math.Clamp(offset, lowest, highest))
            {
                offset = Math.Clamp(offset, lowest, highest);
                speed = 0f;
            }
        }
        SetMotion(axis, Math.Abs(speed) < MinSpeed && offset == Math.Clamp(offset, lowest, highest) ? 0f : speed, wheel);
        return offset;
    }

    /// <summary>Pulls the content back to its end like a spring without overshoot.</summary>
    private void SpringBack(ref float offset, ref float speed, float nearestEnd, float step)
    {
        float stiffness = 5f / Math.Max(ReturnSeconds, 0.01f);
        float excess = offset - nearestEnd;
        float rise = speed + (stiffness * excess);
        float fade = MathF.Exp(-stiffness * step);
        excess = (excess + (rise * step)) * fade;
        speed = (speed - (stiffness * rise * step)) * fade;
        bool isBack = Math.Abs(excess) < 0.5f && Math.Abs(speed) < 30f;
        offset = isBack ? nearestEnd : nearestEnd + excess;
        speed = isBack ? 0f : speed;
    }

    private void SetMotion(int axis, float speed, float wheel)
    {
        Vector2 velocity = Velocity;
        velocity[axis] = speed;
        Velocity = velocity;
        wheelDistance[axis] = wheel;
    }
}
