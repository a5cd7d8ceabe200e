namespace Korvo.Engine;

using System.Numerics;

/// <summary>Converts between quaternions and angles in degrees.</summary>
public static class Angles
{
    const float ToRadians = MathF.PI / 180;

    public static Quaternion FromEuler(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * ToRadians, degrees.X * ToRadians, degrees.Z * ToRadians);

    /// <summary>Returns each angle from 0 to below 360.</summary>
    public static Vector3 ToEuler(Quaternion q)
    {
        float sinPitch = 2 * (q.W * q.X - q.Y * q.Z);
        float pitch,
            yaw,
            roll;
        if (MathF.Abs(sinPitch) > 0.99999f)
        {
            // Gimbal lock: when looking straight up or down, yaw and roll rotate about the same axis. The whole
            // rotation is returned as yaw.
            pitch = MathF.CopySign(MathF.PI / 2, sinPitch);
            yaw = 2 * MathF.Atan2(q.Y, q.W);
            roll = 0;
        }
        else
        {
            pitch = MathF.Asin(sinPitch);
            yaw = MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y));
            roll = MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z));
        }
        return new(Wrap(pitch / ToRadians), Wrap(yaw / ToRadians), Wrap(roll / ToRadians));
    }

    /// <summary>The rotation that makes an object face a direction, without any roll.</summary>
    public static Quaternion LookRotation(Vector3 direction)
    {
        float flat = MathF.Sqrt(direction.X * direction.X + direction.Z * direction.Z);
        return Quaternion.CreateFromYawPitchRoll(
            MathF.Atan2(direction.X, direction.Z),
            -MathF.Atan2(direction.Y, flat),
            0
        );
    }

    /// <summary>The equivalent angle from 0 to below 360.</summary>
    public static float Wrap(float degrees)
    {
        degrees %= 360;
        if (degrees < 0)
            degrees += 360;
        return degrees >= 360 ? 0 : degrees; // The sum of 360 and a tiny negative angle is rounded to 360.
    }

    /// <summary>The signed difference between two angles, from -180 to 180.</summary>
    public static float GetDifference(float from, float to)
    {
        float difference = Wrap(to - from);
        return difference > 180 ? difference - 360 : difference;
    }

    /// <summary>
    /// A cheap replacement for the angle of a direction, to compare directions. During a full turn, it grows from 0 to
    /// 4: 0 along +x, 1 along +y, 2 along -x, 3 along -y. NaN if both numbers are 0.
    /// </summary>
    public static float ToDiamondAngle(float x, float y)
    {
        if (y >= 0)
            return x >= 0 ? y / (x + y) : 1 - x / (y - x);
        return x < 0 ? 2 - y / (-x - y) : 3 + x / (x - y);
    }
}
