namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Smoke, dust, sparks and similar particles, which start at a point or on a mesh. On an object with a rectangle, they
/// are flat images in the interface: they start anywhere in the rectangle, move with it, and use its units instead of
/// metres.
/// </summary>
public sealed class ParticleSystem : Renderer
{
    /// <summary>The maximum number of particles. Each takes one of the bones of a draw call.</summary>
    public const int MaxParticles = DrawGroup.MaxBones;

    const int MinCapacity = 8;

    /// <summary>In metres. An object that moves further in a frame was teleported, and leaves no trail.</summary>
    const float TeleportDistance = 2;

    /// <summary>The value of <see cref="_time"/> while no particles are emitted.</summary>
    const float Stopped = -1;

    internal struct Particle
    {
        public Vector3 Position;
        public Vector3 Velocity;
        public float Age;

        /// <summary>0 for a free place in the array.</summary>
        public float Lifetime;

        /// <summary>A random factor around 1, so that not all particles have the same size.</summary>
        public float SizeFactor;

        /// <summary>A random rotation, in radians.</summary>
        public float StartAngle;
    }

    readonly Random _random = new(1);
    ParticleGraphic _graphic;
    Particle[] _particles = [];
    DrawGroup _group;
    MeshRenderer _source;
    float _time = Stopped;
    float _particlesDue;
    Vector3 _lastPosition;

    /// <summary>How long particles are emitted, in seconds.</summary>
    public float Duration { get; set; } = 5;
    public float StartDelay { get; set; }
    public bool Loops { get; set; } = true;
    public bool PlaysAtStart { get; set; } = true;

    /// <summary>If true, the system starts with particles as if it had already been playing.</summary>
    public bool IsWarm { get; set; }

    /// <summary>If false, no new particles are emitted. The existing ones stay for their lifetime.</summary>
    public bool Emits { get; set; } = true;

    /// <summary>
    /// Particles per second. Has no effect if <see cref="Burst"/> is set, which emits that many at once at the start.
    /// </summary>
    public float Rate { get; set; } = 5;
    public int Burst { get; set; }
    public float Life { get; set; } = 2;

    /// <summary>In metres per second, in the object's own space.</summary>
    public Vector3 Speed { get; set; } = Vector3.UnitY;

    /// <summary>How much the speed varies between particles, as a fraction of <see cref="Speed"/>.</summary>
    public float Scatter { get; set; } = 0.3f;

    /// <summary>An additional speed in a random direction, for bursts.</summary>
    public float Spread { get; set; }

    /// <summary>The fraction of its speed that a particle loses per second.</summary>
    public float Drag { get; set; }

    /// <summary>In degrees per second, clockwise for some particles and anticlockwise for others.</summary>
    public float Spin { get; set; }

    /// <summary>An acceleration in world space, such as wind or gravity.</summary>
    public Vector3 Pull { get; set; }
    public float StartSize { get; set; } = 0.3f;
    public float EndSize { get; set; } = 0.6f;

    /// <summary>Scales each particle along its axes, such as for a drop of rain or a leaf.</summary>
    public Vector3 Stretch { get; set; } = Vector3.One;

    /// <summary>The size of a box around the object. Particles start at random points in it.</summary>
    public Vector3 Area { get; set; }

    /// <summary>The mesh of each particle; null for a small ball.</summary>
    public Mesh Shape { get; set; }

    /// <summary>The image of each particle in the interface; null for a soft dot.</summary>
    public Sprite Picture { get; set; }
    public Color Color { get; set; } = Color.White;

    internal ReadOnlySpan<Particle> Particles => _particles;
    internal override Surface Surface => GetTintedSurface(Color);

    public bool IsPlaying => _time >= 0;

    /// <summary>Whether the system is playing or still has particles.</summary>
    public bool IsVisible => IsPlaying || Array.Exists(_particles, p => p.Lifetime > 0);

    public void Play(bool withChildren = true)
    {
        _time = 0;
        _particlesDue = 0;
        _lastPosition = Transform.Position;
        if (IsWarm)
            for (float t = 0; t < Life; t += 0.1f)
                Simulate(0.1f);
        if (withChildren)
            ForEachDescendant(static p => p.Play(withChildren: false));
    }

    /// <summary>
    /// Stops emitting. The existing particles fade out, or disappear at once if <paramref name="clear"/> is true.
    /// </summary>
    public void Stop(bool clear = false, bool withChildren = true)
    {
        _time = Stopped;
        if (clear)
            Array.Clear(_particles);
        if (withChildren)
            ForEachDescendant(p => p.Stop(clear, withChildren: false));
    }

    void ForEachDescendant(Action<ParticleSystem> action)
    {
        var found = ListPool<ParticleSystem>.Rent();
        Object.GetComponentsInChildren(found);
        foreach (var system in found)
            if (system != this)
                action(system);
        ListPool<ParticleSystem>.Return(found);
    }

    /// <summary>Lets particles start at the vertices of a mesh; null for the position of the object.</summary>
    public void EmitFrom(MeshRenderer source) => _source = source;

    protected override void Created()
    {
        if (Object.Rect != null)
            _graphic = (ParticleGraphic)Object.AddComponent(new ParticleGraphic(this));
    }

    protected override void Destroyed() => _graphic?.Destroy();

    protected override void Started()
    {
        if (PlaysAtStart && !IsPlaying)
            Play();
    }

    protected override void Frame() => Simulate(Transform.DeltaTime);

    /// <summary>Advances the time of this system alone.</summary>
    public void Simulate(float seconds)
    {
        for (int i = 0; i < _particles.Length; i++)
        {
            ref var p = ref _particles[i];
            if (p.Lifetime <= 0)
                continue;
            p.Age += seconds;
            p.Velocity = p.Velocity * MathF.Pow(1 - Drag, seconds) + Pull * seconds;
            p.Position += p.Velocity * seconds;
            if (p.Age >= p.Lifetime)
                p.Lifetime = 0;
        }

        if (!IsPlaying)
            return;
        EmitDuring(seconds);
        _lastPosition = Transform.Position;
    }

    void EmitDuring(float seconds)
    {
        float timeBefore = _time - StartDelay;
        _time += seconds;
        float timeNow = _time - StartDelay;
        if (timeNow <= 0)
            return;

        // A frame that ends exactly at 0 has returned above, so only one frame emits the burst.
        bool hasJustStarted = timeBefore <= 0;
        if (Emits && hasJustStarted)
            for (int i = 0; i < Burst; i++)
                EmitParticle();
        if (Emits && Burst == 0)
        {
            // After a long frame, the particles from its start would already have disappeared, so they are not emitted.
            _particlesDue += Math.Min(seconds, Life) * Rate;
            for (; _particlesDue >= 1; _particlesDue--)
                EmitParticle();
        }

        if (timeNow >= Duration)
            _time = Loops ? StartDelay : Stopped;
    }

    void EmitParticle()
    {
        int free = Array.FindIndex(_particles, static p => p.Lifetime <= 0);
        if (free < 0)
        {
            if (_particles.Length == MaxParticles)
                return;
            free = _particles.Length;
            // Grows step by step, because the mesh contains a copy for every particle, visible or not.
            Array.Resize(ref _particles, Math.Clamp(free * 2, MinCapacity, MaxParticles));
        }

        var speed = _graphic ? Speed : Vector3.Transform(Speed, Transform.Rotation);
        var away = new Vector3(RandomSigned(), RandomSigned(), _graphic ? 0 : RandomSigned());
        _particles[free] = new()
        {
            Position = GetStartPoint() - GetMovement() * _random.NextSingle(),
            Lifetime = Life * (1 + 0.15f * RandomSigned()),
            SizeFactor = 1 + 0.2f * RandomSigned(),
            StartAngle = _random.NextSingle() * MathF.Tau,
            Velocity =
                speed
                + away * (speed.Length() * Scatter)
                + away / (away.Length() + 0.001f) * (Spread * (0.7f + 0.3f * RandomSigned())),
        };

        // From -1 to 1.
        float RandomSigned() => _random.NextSingle() * 2 - 1;
    }

    /// <summary>
    /// How far the object has moved since the last frame. New particles are spread over this distance, so that a trail
    /// has no gaps.
    /// </summary>
    Vector3 GetMovement()
    {
        var movement = Transform.Position - _lastPosition;
        return _graphic || movement.LengthSquared() > TeleportDistance * TeleportDistance ? default : movement;
    }

    Vector3 GetStartPoint()
    {
        if (Object.Rect is { LocalRect: var area })
            return new(area.Min + area.Size * new Vector2(_random.NextSingle(), _random.NextSingle()), 0);
        if (!_source || _source.Mesh is not { Vertices.Length: > 0 } mesh)
        {
            if (Area == default)
                return Transform.Position;
            var fraction = new Vector3(_random.NextSingle(), _random.NextSingle(), _random.NextSingle());
            return Transform.ToWorld(Area * (fraction - new Vector3(0.5f)));
        }

        // A vertex moves with its bone. Without one, it moves with the object.
        var vertex = mesh.Vertices[_random.Next(mesh.Vertices.Length)];
        var bone = vertex.Bone < _source.Bones.Length ? _source.Bones[vertex.Bone] : null;
        return (bone ? bone : _source.Transform).ToWorld(vertex.Position);
    }

    internal override DrawGroup UpdateGroup()
    {
        if (_graphic || !Array.Exists(_particles, static p => p.Lifetime > 0))
            return null;

        var shape = Shape ?? ParticleMeshes.Lump;
        var mesh = ParticleMeshes.GetRepeatedMesh(shape, _particles.Length);
        if (_group == null || _group.Mesh != mesh)
            _group = new(mesh, bones: new Transform[mesh.Bones.Length], tints: [], this);
        _group.Update();

        int aliveCount = 0;
        float reach = 0;
        Vector3 min = new(float.MaxValue);
        Vector3 max = new(float.MinValue);
        foreach (ref readonly var p in _particles.AsSpan())
        {
            bool isMeshFull = aliveCount == mesh.Bones.Length;
            if (p.Lifetime <= 0 || isMeshFull)
                continue;
            var size = Stretch * GetSize(p);
            _group.Matrices[aliveCount] =
                Matrix4x4.CreateScale(size)
                * Matrix4x4.CreateRotationY(GetRotation(p))
                * Matrix4x4.CreateTranslation(p.Position);
            aliveCount++;
            min = Vector3.Min(min, p.Position);
            max = Vector3.Max(max, p.Position);
            reach = Math.Max(reach, size.Length() * shape.BoundingRadius);
        }

        _group.Part = new(0, aliveCount * shape.Indices.Length); // Draws only the particles that are alive.
        _group.ParticleBounds = ((min + max) / 2, Vector3.Distance(min, max) / 2 + reach);
        return _group;
    }

    internal float GetSize(in Particle p)
    {
        float t = p.Age / p.Lifetime;
        float size = StartSize + (EndSize - StartSize) * t;
        float appearing = Math.Min(1, t * 8);
        float disappearing = Math.Min(1, (1 - t) * 2.6f);
        return p.SizeFactor * size * disappearing * appearing;
    }

    internal float GetRotation(in Particle p)
    {
        bool isReversed = p.StartAngle >= MathF.PI; // Half of the particles, because the angle is random.
        return p.StartAngle + float.DegreesToRadians(isReversed ? -Spin : Spin) * p.Age;
    }
}
