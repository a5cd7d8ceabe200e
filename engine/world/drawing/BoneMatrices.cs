namespace Korvo.Engine;

using System.Numerics;

/// <summary>The matrices from the bones of a draw call to world space, in the form that the shaders need.</summary>
sealed class BoneMatrices(int count)
{
    /// <summary>
    /// Three rows for each matrix. They are transposed, because OpenGL multiplies vectors from the other side, and the
    /// fourth row is the same for all.
    /// </summary>
    readonly Vector4[] _rows = new Vector4[count * 3];

    public ReadOnlySpan<Vector4> Rows => _rows;

    public Matrix4x4 this[int bone]
    {
        get
        {
            var rows = GetRows(bone);
            return Matrix4x4.Transpose(Matrix4x4.Create(rows[0], rows[1], rows[2], Vector4.UnitW));
        }
        set
        {
            var rows = GetRows(bone);
            rows[0] = new(value.M11, value.M21, value.M31, value.M41);
            rows[1] = new(value.M12, value.M22, value.M32, value.M42);
            rows[2] = new(value.M13, value.M23, value.M33, value.M43);
        }
    }

    public Vector3 ToWorld(int bone, Vector3 point)
    {
        var rows = GetRows(bone);
        var p = new Vector4(point, 1);
        return new(Vector4.Dot(rows[0], p), Vector4.Dot(rows[1], p), Vector4.Dot(rows[2], p));
    }

    public Vector3 GetPosition(int bone)
    {
        var rows = GetRows(bone);
        return new(rows[0].W, rows[1].W, rows[2].W);
    }

    /// <summary>The largest scale along the three axes.</summary>
    public float GetScale(int bone)
    {
        var rows = GetRows(bone);
        var squares = rows[0] * rows[0] + rows[1] * rows[1] + rows[2] * rows[2];
        return MathF.Sqrt(Math.Max(squares.X, Math.Max(squares.Y, squares.Z)));
    }

    /// <summary>Whether the scale is negative, which reverses the winding of triangles.</summary>
    public bool IsMirrored(int bone)
    {
        var rows = GetRows(bone);
        return Vector3.Dot(rows[0].AsVector3(), Vector3.Cross(rows[1].AsVector3(), rows[2].AsVector3())) < 0;
    }

    Span<Vector4> GetRows(int bone) => _rows.AsSpan(bone * 3, 3);
}
