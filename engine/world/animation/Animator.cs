namespace Korvo.Engine;

using System.Numerics;

/// <summary>Animates the transforms below its object with the states of a controller.</summary>
public sealed class Animator : Component
{
    readonly HashSet<string> _triggers = [];
    readonly Dictionary<string, float> _floats = [];
    AnimatorController _controller;
    PoseTarget _target;

    /// <summary>The current pose, in the order of the controller's nodes.</summary>
    NodePose[] _pose = [];

    /// <summary>
    /// The pose of the current clip, in the order of the clip's own nodes (see <see cref="_clipNodes"/>).
    /// </summary>
    NodePose[] _clipPose = [];

    /// <summary>
    /// The last pose before the current state, from which the animator blends into the state. In the order of the
    /// controller's nodes.
    /// </summary>
    NodePose[] _fadePose = [];

    /// <summary>Rotations that are added to every pose, by node.</summary>
    readonly Dictionary<string, Quaternion> _extraRotations = [];

    /// <summary>For each state, the indices of its clip's nodes among the controller's nodes.</summary>
    int[][] _clipNodes = [];

    /// <summary>
    /// The tracks of each state, with the objects that they change. Created when the state is first played.
    /// </summary>
    TrackTarget[] _tracks = [];
    StateBehaviour[][] _behaviours = [];
    int _stateIndex = -1;
    float _time;

    /// <summary>The time up to which the events of the current state were invoked.</summary>
    float _lastEventTime;
    float _fadeTime;
    ContentHandle<AnimatorController> _loading;

    /// <summary>The states that can be played. A new controller starts with its first state.</summary>
    public AnimatorController Controller
    {
        get => _controller;
        set
        {
            _controller = value;
            _triggers.Clear();
            _floats.Clear();
            _stateIndex = -1;
            IsReady = false;
            if (value == null)
                return;

            foreach (var (name, first) in value.Floats)
                _floats[name] = first;
            _behaviours = Array.ConvertAll(value.States, StateBehaviours.CreateBehaviours);
            if (Object != null)
                Rebind();
        }
    }

    /// <summary>The address of the controller to load when the object is created; empty for none.</summary>
    [Authored("moves"), RefersTo(RefersToAttribute.Address)]
    public string ControllerAddress { get; set; } = "";

    /// <summary>The state to start with after loading; empty for the controller's first state.</summary>
    [Authored("state")]
    public string StartState { get; set; } = "";
    public float Speed { get; set; } = 1;

    /// <summary>Whether there is a controller and it has posed the object at least once.</summary>
    public bool IsReady { get; private set; }
    public IEnumerable<StateBehaviour> Behaviours => _behaviours.SelectMany(b => b);

    public AnimatorState State => _stateIndex < 0 ? null : _controller.States[_stateIndex];

    /// <summary>-1 without a state.</summary>
    public int StateHash => State?.Hash ?? -1;

    /// <summary>
    /// The time in the current clip, as a multiple of its length: 1.5 is the middle of the second loop.
    /// </summary>
    public float NormalizedTime => State == null || State.Clip.Length <= 0 ? 0 : _time / State.Clip.Length;
    public bool IsInTransition => _stateIndex >= 0 && _fadeTime < State.Blend;

    /// <summary>Raised when a state was entered. Handlers must not change the state.</summary>
    public event Action<Animator, AnimatorState> StateEntered;

    /// <summary>
    /// The FNV-1a hash of a name. It is the same in every run of the program, unlike .NET's own hash of a string.
    /// </summary>
    public static int GetStateHash(string name)
    {
        uint hash = 2166136261;
        foreach (char c in name)
            hash = (hash ^ c) * 16777619;
        return (int)hash;
    }

    // ---- parameters ----

    /// <summary>The trigger stays set until it takes effect. In each frame, only one trigger does.</summary>
    public void SetTrigger(string name)
    {
        if (_controller != null && _controller.Triggers.Contains(name))
            _triggers.Add(name);
    }

    public bool IsTriggerSet(string name) => _triggers.Contains(name);

    public void ResetTrigger(string name) => _triggers.Remove(name);

    public void ResetTriggers() => _triggers.Clear();

    public float GetFloat(string name) => name == "" ? 0 : _floats.GetValueOrDefault(name);

    public void SetFloat(string name, float value)
    {
        if (_floats.ContainsKey(name))
            _floats[name] = value;
    }

    /// <summary>Rotates a node in every pose from now on, such as a head that looks at someone.</summary>
    public void SetExtraRotation(string node, Vector3 degrees) => _extraRotations[node] = Angles.FromEuler(degrees);

    // ---- states ----

    public bool IsInState(string state) => State?.Name == state;

    /// <summary>
    /// Enters a state immediately, without blending. The time is a fraction of the clip's length. An unknown state is
    /// reported once, and nothing changes.
    /// </summary>
    public void Play(string state, float normalizedTime = 0)
    {
        if (_controller == null)
            return;

        int index = FindStateIndex(state);
        if (index >= 0)
            EnterWithoutBlending(index, normalizedTime);
        else
            Faults.ReportMissing($"The animator \"{_controller}\" has no state \"{state}\".");
    }

    /// <summary>The same for the <see cref="GetStateHash"/> of a state's name. An unknown one is ignored.</summary>
    public void Play(int stateHash, float normalizedTime = 0)
    {
        int index = _controller == null ? -1 : Array.FindIndex(_controller.States, s => s.Hash == stateHash);
        if (index >= 0)
            EnterWithoutBlending(index, normalizedTime);
    }

    /// <summary>Finds the transforms again, after bones were renamed, added or replaced.</summary>
    public void Rebind()
    {
        if (_controller == null)
            return;
        _target ??= new(Object);
        _target.Bind(_controller.Nodes);

        int count = _controller.Nodes.Length;
        if (_pose.Length != count)
        {
            _pose = new NodePose[count];
            _clipPose = new NodePose[count];
            _fadePose = new NodePose[count];
        }
        Array.Fill(_pose, NodePose.Rest);

        // The tracks themselves are created when their state is first played.
        _tracks = new TrackTarget[_controller.States.Length];
        _clipNodes = Array.ConvertAll(_controller.States, state => GetNodeIndices(state.Clip));

        int[] GetNodeIndices(AnimationClip clip) =>
            Array.ConvertAll(clip.Nodes, node => Array.IndexOf(_controller.Nodes, node));
    }

    protected override void Created()
    {
        Rebind();
        if (ControllerAddress == "")
            return;
        _loading = ContentSystem.Load<AnimatorController>(ControllerAddress);
        _loading.Completed += _ =>
        {
            if (!IsAlive || _loading.Exception != null)
                return;
            Controller = _loading.Result;
            if (StartState != "")
                Play(StartState);
        };
    }

    protected override void Destroyed() => _loading?.Release();

    protected override void Frame() => Advance(Transform.DeltaTime);

    /// <summary>
    /// Runs a frame of this animator alone. With 0 seconds, triggers and new states still take effect, but the clip
    /// does not advance.
    /// </summary>
    public void Advance(float seconds)
    {
        if (_controller == null || _target == null)
            return;
        if (_stateIndex < 0)
            EnterWithoutBlending(stateIndex: 0);
        ProcessTriggers();

        var state = State;
        float stateSpeed = state.SpeedParameter == "" ? 1 : GetFloat(state.SpeedParameter);
        _time += seconds * Speed * stateSpeed;
        _fadeTime += seconds;
        ApplyPose();
        IsReady = true;

        // Stored before the events are invoked, because an event can enter another state, which has its own time.
        float lastEventTime = _lastEventTime;
        _lastEventTime = _time;
        ClipEvents.InvokeEvents(state.Clip, lastEventTime, _time, Object);
        if (State != state)
            return; // An event has changed the state.
        foreach (var behaviour in _behaviours[_stateIndex])
            behaviour.OnFrame(this);
        if (State != state)
            return; // A behaviour has changed the state.

        bool hasEnded = !state.Clip.Loops && _time >= state.Clip.Length;
        if (hasEnded && state.Then != "")
            Enter(FindStateIndex(state.Then));
    }

    void ProcessTriggers()
    {
        if (_triggers.Count == 0)
            return;
        for (int i = 0; i < _controller.States.Length; i++)
        {
            var to = _controller.States[i];
            bool canFollow = to.From == "" || to.From == State.Name;
            if (to.Trigger == "" || !canFollow)
                continue;
            bool wasTriggered = _triggers.Remove(to.Trigger);
            if (!wasTriggered)
                continue;

            // A loop that is triggered again does not restart.
            bool isSameLoop = i == _stateIndex && to.Clip.Loops;
            if (!isSameLoop)
                Enter(i);
            return;
        }
    }

    int FindStateIndex(string state)
    {
        for (int i = 0; i < _controller.States.Length; i++)
            if (_controller.States[i].Name == state)
                return i;
        return -1;
    }

    void EnterWithoutBlending(int stateIndex, float normalizedTime = 0)
    {
        Enter(stateIndex, normalizedTime);
        _fadeTime = float.MaxValue;
    }

    void Enter(int stateIndex, float normalizedTime = 0)
    {
        if (_stateIndex >= 0)
            foreach (var behaviour in _behaviours[_stateIndex])
                behaviour.OnExit(this);
        _pose.CopyTo(_fadePose, 0);
        _stateIndex = stateIndex;
        _time = normalizedTime * State.Clip.Length;
        _lastEventTime = _time > 0 ? _time : -1; // At the start of the clip, its events at time 0 are still due.
        _fadeTime = 0;
        foreach (var behaviour in _behaviours[stateIndex])
            behaviour.OnEnter(this);
        StateEntered?.Invoke(this, _controller.States[stateIndex]);
    }

    void ApplyPose()
    {
        var clip = State.Clip;
        var sampled = _clipPose.AsSpan(0, clip.Nodes.Length);
        float time = _time + GetFloat(State.OffsetParameter) * clip.Length;
        clip.Sample(time, sampled);

        Array.Fill(_pose, NodePose.Rest);
        var nodes = _clipNodes[_stateIndex];
        for (int i = 0; i < nodes.Length; i++)
            _pose[nodes[i]] = sampled[i];

        if (IsInTransition)
            for (int i = 0; i < _pose.Length; i++)
                _pose[i] = NodePose.Blend(_fadePose[i], _pose[i], _fadeTime / State.Blend);

        _target.Apply(_pose);
        foreach (var (name, rotation) in _extraRotations)
        {
            int node = Array.IndexOf(_controller.Nodes, name);
            if (node >= 0)
                _target.Apply(node, _pose[node] with { Rotation = rotation * _pose[node].Rotation });
        }
        if (clip.Tracks.Length > 0)
            (_tracks[_stateIndex] ??= new(clip, Object)).Apply(time, this);
    }
}
