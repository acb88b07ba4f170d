namespace Engine;

/// <summary>Calculations with rotations. Euler angles are in degrees, applied about z, then x, then y.</summary>
public static class Rotations
{
    public static Quaternion FromEuler(Vector3 degrees)
    {
        Vector3 radians = degrees * (MathF.PI / 180f);
        return Quaternion.CreateFromYawPitchRoll(radians.Y, radians.X, radians.Z);
    }

    public static Quaternion FromEuler(float x, float y, float z) => FromEuler(new Vector3(x, y, z));

    /// <summary>Returns the Euler angles of a rotation, each from 0 to less than 360 degrees.</summary>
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
        return new Vector3(ToPositiveDegrees(x), ToPositiveDegrees(y), ToPositiveDegrees(z));

        static float ToPositiveDegrees(float radians)
        {
            float degrees = radians * (180f / MathF.PI);
            degrees = MathF.Abs(degrees) < 0.00001f ? 0f : degrees;
            return degrees < 0f ? degrees + 360f : degrees;
        }
    }

    /// <summary>Returns the rotation that turns the forward axis into a direction.</summary>
    public static Quaternion FromDirection(Vector3 direction, Vector3 up)
    {
        if (direction.LengthSquared() < 1e-12f)
        {
            return Quaternion.Identity;
        }
        Vector3 forward = Vector3.Normalize(direction);
        Vector3 right = Vector3.Cross(up, forward);
        right = right.LengthSquared() < 1e-8f ? Vector3.UnitX : Vector3.Normalize(right);
        Vector3 correctedUp = Vector3.Cross(forward, right);
        var matrix = new Matrix4x4(
            right.X, right.Y, right.Z, 0f,
            correctedUp.X, correctedUp.Y, correctedUp.Z, 0f,
            forward.X, forward.Y, forward.Z, 0f,
            0f, 0f, 0f, 1f);
        return Quaternion.CreateFromRotationMatrix(matrix);
    }

    /// <summary>Returns the angle between two rotations, from 0 to 180 degrees.</summary>
    public static float GetAngle(Quaternion from, Quaternion to) =>
        2f * float.RadiansToDegrees(MathF.Acos(Math.Clamp(Math.Abs(Quaternion.Dot(from, to)), 0f, 1f)));

    /// <summary>Rotates towards another rotation by at most the given number of degrees.</summary>
    public static Quaternion RotateTowards(Quaternion from, Quaternion to, float maxDegrees)
    {
        float angle = GetAngle(from, to);
        return angle <= maxDegrees ? to : Quaternion.Slerp(from, to, Math.Max(0f, maxDegrees) / angle);
    }

    /// <summary>Interpolates between two vectors along an arc; the fraction is 0 for the first and 1 for the second.</summary>
    public static Vector3 Slerp(Vector3 from, Vector3 to, float fraction)
    {
        fraction = Math.Clamp(fraction, 0f, 1f);
        float fromLength = from.Length();
        float toLength = to.Length();
        if (fromLength < 1e-6f || toLength < 1e-6f)
        {
            return Vector3.Lerp(from, to, fraction);
        }
        Vector3 start = from / fromLength;
        float cosine = Math.Clamp(Vector3.Dot(start, to / toLength), -1f, 1f);
        Vector3 perpendicular = (to / toLength) - (start * cosine);
        if (perpendicular.LengthSquared() < 1e-10f)
        {
            if (cosine > 0f)
            {
                return Vector3.Lerp(from, to, fraction);
            }
            // There is no unique arc between opposite vectors, so turn about the vertical axis if possible.
            perpendicular = Vector3.Cross(Math.Abs(start.Y) < 0.99f ? Vector3.UnitY : Vector3.UnitX, start);
        }
        (float sin, float cos) = MathF.SinCos(MathF.Acos(cosine) * fraction);
        return ((start * cos) + (Vector3.Normalize(perpendicular) * sin)) * float.Lerp(fromLength, toLength, fraction);
    }

    /// <summary>Interpolates between two angles in degrees, the short way round; the fraction is 0 for the first and 1 for the second.</summary>
    public static float LerpAngles(float from, float to, float fraction) => from + (MathF.IEEERemainder(to - from, 360f) * Math.Clamp(fraction, 0f, 1f));
}
