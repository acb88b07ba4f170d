namespace Engine;

public partial class ScrollView
{
    /// <summary>Motion is worked out in steps of this length, so that it is the same at every frame rate.</summary>
    private const float StepSeconds = 1f / 120f;

    /// <summary>Slower than this the content stands still.</summary>
    private const float LeastSpeed = 8f;

    private Vector2 wheelWay;
    private Vector2 lastPlace;

    private void Stop()
    {
        Velocity = Vector2.Zero;
        wheelWay = Vector2.Zero;
    }

    private void MoveOn(float seconds)
    {
        if (dragger is { IsDragging: true })
        {
            MeasureSpeed(seconds);
            return;
        }
        // An item that goes while it is dragged does not pass on the end of the drag.
        dragger = null;
        ScrollExtent extent = Measure();
        for (int axis = 0; axis < 2; axis++)
        {
            bool isOut = Limit != ScrollLimit.Unlimited && Math.Abs(extent.WayBack(axis)) > 0.01f;
            if (Scrolls(axis) && (isOut || Velocity[axis] != 0f || wheelWay[axis] != 0f))
            {
                Shift(axis, extent, Coast(axis, extent, seconds));
            }
        }
    }

    /// <summary>The speed of a dragged content, smoothed over the last moments, so that a pause before letting go ends in no fling.</summary>
    private void MeasureSpeed(float seconds)
    {
        if (seconds > 0f)
        {
            Vector2 speed = (Content!.AnchoredPosition - lastPlace) * Measure().Scale / seconds;
            Velocity = HasInertia ? Vector2.Lerp(Velocity, speed, 1f - MathF.Exp(-25f * seconds)) : Vector2.Zero;
            lastPlace = Content.AnchoredPosition;
        }
    }

    /// <summary>Works out how far the content moves by itself.</summary>
    private float Coast(int axis, in ScrollExtent extent, float seconds)
    {
        float lowest = Limit == ScrollLimit.Unlimited ? float.NegativeInfinity : extent.LowestMove(axis);
        float highest = Limit == ScrollLimit.Unlimited ? float.PositiveInfinity : Math.Max(lowest, extent.HighestMove(axis));
        float way = 0f;
        float speed = Velocity[axis];
        float wheel = wheelWay[axis];
        int steps = Math.Max(1, (int)MathF.Round(seconds / StepSeconds));
        float step = seconds / steps;
        for (int i = 0; i < steps; i++)
        {
            float turn = wheel * (1f - MathF.Exp(-20f * step));
            float turned = Math.Clamp(way + turn, Math.Min(way, lowest), Math.Max(way, highest));
            wheel = turned == way + turn && Math.Abs(wheel) > 0.5f ? wheel - turn : 0f;
            way = turned;
            float end = Math.Clamp(way, lowest, highest);
            if (way == end)
            {
                speed = HasInertia ? speed * MathF.Pow(Glide, step) : 0f;
                way += speed * step;
            }
            else if (Limit == ScrollLimit.Elastic)
            {
                Return(ref way, ref speed, end, step);
            }
            if (Limit == ScrollLimit.Clamped && way != Math.Clamp(way, lowest, highest))
            {
                way = Math.Clamp(way, lowest, highest);
                speed = 0f;
            }
        }
        SetMotion(axis, Math.Abs(speed) < LeastSpeed && way == Math.Clamp(way, lowest, highest) ? 0f : speed, wheel);
        return way;
    }

    /// <summary>Draws the content back to its end like a spring that doesn't swing.</summary>
    private void Return(ref float way, ref float speed, float end, float step)
    {
        float stiffness = 5f / Math.Max(ReturnSeconds, 0.01f);
        float off = way - end;
        float rise = speed + (stiffness * off);
        float fade = MathF.Exp(-stiffness * step);
        off = (off + (rise * step)) * fade;
        speed = (speed - (stiffness * rise * step)) * fade;
        bool isBack = Math.Abs(off) < 0.5f && Math.Abs(speed) < 30f;
        way = isBack ? end : end + off;
        speed = isBack ? 0f : speed;
    }

    private void SetMotion(int axis, float speed, float wheel)
    {
        Vector2 velocity = Velocity;
        velocity[axis] = speed;
        Velocity = velocity;
        wheelWay[axis] = wheel;
    }
}
