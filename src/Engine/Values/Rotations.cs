namespace Engine;

/// <summary>Rotations as Euler angles in degrees, applied about z, then x, then y.</summary>
public static class Rotations
{
    public static Quaternion FromEuler(Vector3 degrees)
    {
        Vector3 radians = degrees * (MathF.PI / 180f);
        return Quaternion.CreateFromYawPitchRoll(radians.Y, radians.X, radians.Z);
    }

    public static Quaternion FromEuler(float x, float y, float z) => FromEuler(new Vector3(x, y, z));

    /// <summary>The angles of a rotation, each from 0 up to 360 degrees.</summary>
    public static Vector3 ToEuler(Quaternion rotation)
    {
        Matrix4x4 m = Matrix4x4.CreateFromQuaternion(rotation);
        float sinX = Math.Clamp(-m.M32, -1f, 1f);
        float x = MathF.Asin(sinX);
        float y;
        float z;
        if (MathF.Abs(sinX) < 0.99999f)
        {
            y = MathF.Atan2(m.M31, m.M33);
            z = MathF.Atan2(m.M12, m.M22);
        }
        else
        {
            y = MathF.Atan2(-m.M13, m.M11);
            z = 0f;
        }
        return new Vector3(Degrees(x), Degrees(y), Degrees(z));

        static float Degrees(float radians)
        {
            float degrees = radians * (180f / MathF.PI);
            degrees = MathF.Abs(degrees) < 0.00001f ? 0f : degrees;
            return degrees < 0f ? degrees + 360f : degrees;
        }
    }

    /// <summary>The rotation that turns forward into a direction.</summary>
    public static Quaternion Looking(Vector3 direction, Vector3 up)
    {
        if (direction.LengthSquared() < 1e-12f)
        {
            return Quaternion.Identity;
        }
        Vector3 forward = Vector3.Normalize(direction);
        Vector3 right = Vector3.Cross(up, forward);
        right = right.LengthSquared() < 1e-8f ? Vector3.UnitX : Vector3.Normalize(right);
        Vector3 above = Vector3.Cross(forward, right);
        var matrix = new Matrix4x4(
            right.X, right.Y, right.Z, 0f,
            above.X, above.Y, above.Z, 0f,
            forward.X, forward.Y, forward.Z, 0f,
            0f, 0f, 0f, 1f);
        return Quaternion.CreateFromRotationMatrix(matrix);
    }

    /// <summary>The angle between two rotations, from 0 to 180 degrees.</summary>
    public static float Angle(Quaternion from, Quaternion to) =>
        2f * float.RadiansToDegrees(MathF.Acos(Math.Clamp(Math.Abs(Quaternion.Dot(from, to)), 0f, 1f)));

    /// <summary>Turns a rotation towards another one by at most some degrees.</summary>
    public static Quaternion Towards(Quaternion from, Quaternion to, float mostDegrees)
    {
        float apart = Angle(from, to);
        return apart <= mostDegrees ? to : Quaternion.Slerp(from, to, Math.Max(0f, mostDegrees) / apart);
    }

    /// <summary>A way between two, along the arc from one to the other; the share is 0 for the first and 1 for the second.</summary>
    public static Vector3 Mix(Vector3 from, Vector3 to, float share)
    {
        share = Math.Clamp(share, 0f, 1f);
        float fromLength = from.Length();
        float toLength = to.Length();
        if (fromLength < 1e-6f || toLength < 1e-6f)
        {
            return Vector3.Lerp(from, to, share);
        }
        Vector3 start = from / fromLength;
        float cosine = Math.Clamp(Vector3.Dot(start, to / toLength), -1f, 1f);
        Vector3 aside = (to / toLength) - (start * cosine);
        if (aside.LengthSquared() < 1e-10f)
        {
            if (cosine > 0f)
            {
                return Vector3.Lerp(from, to, share);
            }
            // Opposite ways have no arc of their own; it goes round about the upright axis where that is possible.
            aside = Vector3.Cross(Math.Abs(start.Y) < 0.99f ? Vector3.UnitY : Vector3.UnitX, start);
        }
        (float sin, float cos) = MathF.SinCos(MathF.Acos(cosine) * share);
        return ((start * cos) + (Vector3.Normalize(aside) * sin)) * float.Lerp(fromLength, toLength, share);
    }

    /// <summary>An angle between two, the short way round, in degrees; the share is 0 for the first and 1 for the second.</summary>
    public static float MixAngles(float from, float to, float share) => from + (MathF.IEEERemainder(to - from, 360f) * Math.Clamp(share, 0f, 1f));
}
