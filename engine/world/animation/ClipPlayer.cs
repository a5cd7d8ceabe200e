namespace Korvo.Engine;

/// <summary>Plays single clips on the transforms below its object: a flight of the camera, an opening door.</summary>
public sealed class ClipPlayer : Component
{
    readonly Dictionary<string, Clip> _clips = [];
    PoseTarget _target;
    NodePose[] _pose = [];
    Clip _bound, _playing;
    float _time;
    ContentHandle<Clip> _loading;

    /// <summary>What <see cref="Play()"/> plays.</summary>
    public Clip Default { get; set; }
    /// <summary>Where to load the default clip from when the object is made; empty for none.</summary>
    [Authored("clip")]
    public string ClipAddress { get; set; } = "";
    public bool PlaysAtStart { get; set; }
    public float Speed { get; set; } = 1;
    public Clip Playing => _playing;
    public float Time => _time;

    public void Add(Clip clip, string name) => _clips[name] = clip;
    /// <summary>Null if there is none of that name.</summary>
    public Clip Find(string name) => _clips.GetValueOrDefault(name) ?? (Default?.Name == name ? Default : null);

    public void Play() => Start(Default);
    public void Play(string name) => Start(Find(name));

    void Start(Clip clip)
    {
        if (clip == null) return;
        (_playing, _time) = (clip, 0);
    }

    /// <summary>Leaves everything as it stands now.</summary>
    public void Stop() => _playing = null;

    public void Stop(string name)
    {
        if (_playing != null && _playing == Find(name)) Stop();
    }

    /// <summary>Shows a moment of a clip without playing it.</summary>
    public void Sample(string name, float time)
    {
        if (Find(name) is { } clip) Pose(clip, time);
    }

    protected override void Created()
    {
        if (ClipAddress == "") return;
        _loading = ContentSystem.Load<Clip>(ClipAddress);
        _loading.Completed += done =>
        {
            if (!IsAlive || done.Exception != null) return;
            Default = _loading.Result;
            if (PlaysAtStart && _playing == null) Play();
        };
    }

    protected override void Destroyed() => _loading?.Release();

    protected override void Started()
    {
        if (PlaysAtStart && _playing == null) Play();
    }

    protected override void Frame()
    {
        if (_playing == null) return;
        var clip = _playing;
        float before = _time;
        _time += Clock.Delta * Speed;
        Pose(clip, _time);
        if (!clip.Loops && _time >= clip.Length) _playing = null;
        ClipEvents.Fire(clip, before == 0 ? -1 : before, _time, Object);
    }

    void Pose(Clip clip, float time)
    {
        _target ??= new(Object);
        if (_bound != clip)
        {
            _target.Bind(clip.Nodes);
            _bound = clip;
            _pose = new NodePose[clip.Nodes.Length];
        }
        clip.Sample(time, _pose);
        _target.Apply(_pose);
    }
}
