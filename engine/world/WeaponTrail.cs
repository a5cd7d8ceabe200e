namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// The trail of a swung blade: a band between the paths of its two ends, which gets narrower and more transparent with
/// age. It grows while the particle system on the same object is playing.
/// </summary>
public sealed class WeaponTrail : Renderer
{
    const int MaxSamples = 15;

    /// <summary>
    /// The number of segments between two samples. A blade moves far in one frame, so its path is drawn as a curve.
    /// </summary>
    const int Steps = 4;

    struct Sample
    {
        public Vector3 Near;
        public Vector3 Far;
        public float Age;
    }

    readonly Sample[] _samples = new Sample[MaxSamples];
    int _count;
    ParticleSystem _source;
    Mesh _mesh;
    DrawGroup _group;

    /// <summary>The other end of the blade, in the object's own space.</summary>
    public Vector3 Edge { get; set; } = Vector3.UnitY;

    /// <summary>How long each part of the trail is visible, in seconds.</summary>
    public float Life { get; set; } = 0.16f;
    public Color Color { get; set; } = Color.White;

    protected override void Created() => _source = GetComponent<ParticleSystem>();

    /// <summary>Runs after the animators, which move the blade.</summary>
    protected override void LateFrame()
    {
        if (_count == 0 && !_source.IsPlaying)
            return;

        for (int i = 0; i < _count; i++)
            _samples[i].Age += Transform.DeltaTime;
        while (_count > 0 && _samples[_count - 1].Age >= Life)
            _count--;
        if (!_source.IsPlaying)
            return;

        // Sample 0 moves with the blade. A copy of it stays behind as sample 1, but not in each frame: at a high frame
        // rate, that would use up all samples before the trail has its full length.
        const int completeIntervals = MaxSamples - 2; // Not the one between samples 0 and 1, which is still growing.
        float newestInterval = _samples[1].Age - _samples[0].Age;
        bool isCopyDue = _count < 2 || newestInterval >= Life / completeIntervals;
        if (isCopyDue)
        {
            _count = Math.Min(_count + 1, MaxSamples);
            Array.Copy(_samples, 0, _samples, 1, _count - 1);
        }
        _samples[0] = new() { Far = Transform.Position, Near = Transform.ToWorld(Edge) };
    }

    internal override Surface Surface => GetUnlitSurface(Color);

    internal override DrawGroup UpdateGroup()
    {
        if (_count < 2)
            return null;
        if (_mesh == null)
            CreateMesh();

        int written = 0;
        for (int i = 0; i + 1 < _count; i++)
        for (int step = 0; step <= Steps; step++)
            if (step < Steps || i + 2 == _count)
                WriteVertexPair(ref written, i, (float)step / Steps);

        _mesh.Vertices.AsSpan(written).Fill(_mesh.Vertices[written - 1]); // Unused triangles get an area of 0.
        _mesh.OnVerticesChanged();
        _group.Update();
        return _group;
    }

    void WriteVertexPair(ref int written, int sample, float fraction)
    {
        ref var a = ref _samples[Math.Max(sample - 1, 0)];
        ref var b = ref _samples[sample];
        ref var c = ref _samples[sample + 1];
        ref var d = ref _samples[Math.Min(sample + 2, _count - 1)];
        float left = Math.Max(0, 1 - float.Lerp(b.Age, c.Age, fraction) / Life);
        var far = CatmullRom(a.Far, b.Far, c.Far, d.Far, fraction);
        var near = CatmullRom(a.Near, b.Near, c.Near, d.Near, fraction);
        var vertex = Vertex.White with { Transparency = (byte)(255 * (1 - left)) };
        _mesh.Vertices[written++] = vertex with { Position = far };
        _mesh.Vertices[written++] = vertex with { Position = Vector3.Lerp(far, near, left) };
    }

    /// <summary>A point on the Catmull-Rom curve between b and c.</summary>
    static Vector3 CatmullRom(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
        0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t));

    void CreateMesh()
    {
        const int pairs = (MaxSamples - 1) * Steps + 1;
        var indices = new ushort[(pairs - 1) * 6];
        for (int i = 0; i < pairs - 1; i++)
        for (int corner = 0; corner < 6; corner++)
            indices[i * 6 + corner] = (ushort)(2 * i + "021123"[corner] - '0');
        _mesh = new("ribbon", new Vertex[2 * pairs], indices);
        _group = new(_mesh, [null], [], this);
        _group.Matrices[0] = Matrix4x4.Identity;
    }
}
