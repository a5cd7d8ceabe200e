namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// What a swung blade leaves in the air: a band between the ways of its two ends, which narrows and fades towards where
/// it began. It grows while the particles on the same object play.
/// </summary>
public sealed class Ribbon : Renderer
{
    const int MostSamples = 15;

    /// <summary>A blade turns far from one frame to the next; its way is rounded.</summary>
    const int Steps = 4;

    struct Sample
    {
        public Vector3 Near;
        public Vector3 Far;
        public float Age;
    }

    readonly Sample[] _samples = new Sample[MostSamples];
    int _count;
    ParticleSystem _source;
    Mesh _mesh;
    DrawGroup _group;

    /// <summary>Where the other end is, seen from this object.</summary>
    public Vector3 Edge { get; set; } = Vector3.UnitY;

    /// <summary>Seconds until what is left is gone.</summary>
    public float Life { get; set; } = 0.16f;
    public Color Color { get; set; } = Color.White;

    protected override void Created() => _source = Get<ParticleSystem>();

    /// <summary>After the animators, which swing the blade.</summary>
    protected override void LateFrame()
    {
        if (_count == 0 && !_source.IsPlaying)
            return;
        for (int i = 0; i < _count; i++)
            _samples[i].Age += Transform.Delta;
        while (_count > 0 && _samples[_count - 1].Age >= Life)
            _count--;
        if (!_source.IsPlaying)
            return;
        // The newest goes with the blade until it is far enough from the one before, or many frames would use them all up.
        if (_count < 2 || _samples[1].Age - _samples[0].Age >= Life / (MostSamples - 2))
        {
            _count = Math.Min(_count + 1, MostSamples);
            Array.Copy(_samples, 0, _samples, 1, _count - 1);
        }
        _samples[0] = new() { Far = Transform.Position, Near = Transform.ToWorld(Edge) };
    }

    public override (Vector3 Min, Vector3 Max) Bounds =>
        Group == null ? (Transform.Position, Transform.Position) : (_mesh.Min, _mesh.Max);

    internal override Surface Surface => Unlit(Color);

    internal override DrawGroup Group
    {
        get
        {
            if (_count < 2)
                return null;
            if (_mesh == null)
                Reserve();
            int written = 0;
            for (int i = 0; i + 1 < _count; i++)
            for (int step = 0; step <= Steps; step++)
                if (step < Steps || i + 2 == _count)
                    Write(ref written, i, (float)step / Steps);
            _mesh.Vertices.AsSpan(written).Fill(_mesh.Vertices[written - 1]); // triangles without an area
            _mesh.Rewritten();
            _group.Update();
            return _group;
        }
    }

    void Write(ref int written, int sample, float part)
    {
        ref var a = ref _samples[Math.Max(sample - 1, 0)];
        ref var b = ref _samples[sample];
        ref var c = ref _samples[sample + 1];
        ref var d = ref _samples[Math.Min(sample + 2, _count - 1)];
        float left = Math.Max(0, 1 - float.Lerp(b.Age, c.Age, part) / Life);
        var far = Between(a.Far, b.Far, c.Far, d.Far, part);
        var near = Between(a.Near, b.Near, c.Near, d.Near, part);
        var vertex = Vertex.White with { Clear = (byte)(255 * (1 - left)) };
        _mesh.Vertices[written++] = vertex with { Position = far };
        _mesh.Vertices[written++] = vertex with { Position = Vector3.Lerp(far, near, left) };
    }

    /// <summary>On the curve that goes through b and c, and heads as their neighbours say.</summary>
    static Vector3 Between(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
        0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t));

    void Reserve()
    {
        const int pairs = (MostSamples - 1) * Steps + 1;
        var indices = new ushort[(pairs - 1) * 6];
        for (int i = 0; i < pairs - 1; i++)
        for (int corner = 0; corner < 6; corner++)
            indices[i * 6 + corner] = (ushort)(2 * i + "021123"[corner] - '0');
        _mesh = new("ribbon", new Vertex[2 * pairs], indices);
        _group = new(_mesh, [null], [], this);
        DrawGroup.SetRows(_group.Rows, Matrix4x4.Identity);
    }
}
