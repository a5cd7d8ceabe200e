namespace Korvo.Engine;

using System.Numerics;
using System.Text;
using Raylib_cs;

/// <summary>A vertex and a fragment shader from the engine's resources, and their uniforms by name.</summary>
sealed unsafe class ShaderProgram
{
    readonly Dictionary<string, int> _uniformLocations = [];
    readonly uint _id;

    /// <param name="vertex">The file name of the vertex shader.</param>
    /// <param name="fragment">The file name of the fragment shader.</param>
    /// <param name="defines">Symbols for the preprocessor, separated by spaces.</param>
    public ShaderProgram(string vertex, string fragment, string defines = "")
    {
        fixed (
            byte* v = LoadSource(vertex, defines),
                f = LoadSource(fragment, defines)
        )
            _id = Rlgl.LoadShaderCode((sbyte*)v, (sbyte*)f);
        // If our shader does not compile, raylib returns its own default shader.
        if (_id == 0 || _id == Rlgl.GetShaderIdDefault())
            throw new WindowException(
                "The game cannot be drawn: this computer's OpenGL is too old. It needs version 3.3 with texture gathering."
            );
    }

    static byte[] LoadSource(string file, string defines)
    {
        using var stream = typeof(ShaderProgram).Assembly.GetManifestResourceStream(file);
        using var reader = new StreamReader(stream);
        string switches = string.Concat(
            defines.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(d => $"#define {d}\n")
        );
        return Encoding.ASCII.GetBytes("#version 330\n" + switches + reader.ReadToEnd() + "\0");
    }

    public void Use() => Rlgl.EnableShader(_id);

    int GetUniformLocation(string name)
    {
        if (_uniformLocations.TryGetValue(name, out int place))
            return place;
        fixed (byte* text = Encoding.ASCII.GetBytes(name + "\0"))
            return _uniformLocations[name] = Rlgl.GetLocationUniform(_id, (sbyte*)text);
    }

    // These methods only affect the program that is in use.
    public void SetUniform(string name, float value) =>
        Rlgl.SetUniform(GetUniformLocation(name), &value, (int)ShaderUniformDataType.Float, 1);

    public void SetUniform(string name, int value) =>
        Rlgl.SetUniform(GetUniformLocation(name), &value, (int)ShaderUniformDataType.Int, 1);

    public void SetUniform(string name, Vector2 value) =>
        Rlgl.SetUniform(GetUniformLocation(name), &value, (int)ShaderUniformDataType.Vec2, 1);

    public void SetUniform(string name, Vector3 value) =>
        Rlgl.SetUniform(GetUniformLocation(name), &value, (int)ShaderUniformDataType.Vec3, 1);

    public void SetUniform(string name, Vector4 value) =>
        Rlgl.SetUniform(GetUniformLocation(name), &value, (int)ShaderUniformDataType.Vec4, 1);

    public void SetUniform(string name, ReadOnlySpan<Vector4> values)
    {
        fixed (Vector4* first = values)
            Rlgl.SetUniform(GetUniformLocation(name), first, (int)ShaderUniformDataType.Vec4, values.Length);
    }

    /// <summary>
    /// Transposes the matrix, because System.Numerics multiplies vectors from the left and OpenGL from the right.
    /// </summary>
    public void SetUniform(string name, Matrix4x4 value) =>
        Rlgl.SetUniformMatrix(GetUniformLocation(name), Matrix4x4.Transpose(value));
}
