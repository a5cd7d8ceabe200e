namespace Korvo.Engine;

/// <summary>
/// Plays single clips on the objects below its own, in the world or in the interface, such as a movement of the camera.
/// </summary>
public sealed class ClipPlayer : Component
{
    readonly Dictionary<string, AnimationClip> _clips = [];
    readonly List<ContentHandle<AnimationClip>> _loads = [];
    PoseTarget _poseTarget;
    TrackTarget _trackTarget;
    NodePose[] _pose = [];

    /// <summary>The clip that has set the current pose; null until the first one.</summary>
    AnimationClip _shownClip;

    /// <summary>
    /// The time up to which the events of the playing clip were invoked. Negative at its start, for events at time 0.
    /// </summary>
    float _lastEventTime;
    int _loadingCount;

    /// <summary>The calls that arrived while clips were still loading. Executed when all clips are loaded.</summary>
    Action _pendingActions;

    /// <summary>The clip that <see cref="Play()"/> plays.</summary>
    public AnimationClip Default { get; set; }

    /// <summary>The addresses of the clips to load when the object is created. The first one is the default.</summary>
    [Authored("clips"), RefersTo(RefersToAttribute.Address)]
    public string[] ClipAddresses { get; set; } = [];
    public bool PlaysAtStart { get; set; }
    public float Speed { get; set; } = 1;
    public AnimationClip Playing { get; private set; }

    /// <summary>
    /// In seconds; 0 when a clip starts. After a jump forwards, the skipped events are invoked in the next frame. For a
    /// clip that may still be loading, use <see cref="SkipAhead"/>.
    /// </summary>
    public float Time { get; set; }

    /// <summary>
    /// The time as a fraction of the playing clip's length. 1 skips to its end. If a clip is still loading, the value
    /// is set when it is loaded.
    /// </summary>
    public float NormalizedTime
    {
        get => Playing is { Length: > 0 } ? Time / Playing.Length : 0;
        set
        {
            if (_pendingActions != null)
                _pendingActions += () => NormalizedTime = value;
            else if (Playing != null)
                Time = value * Playing.Length;
        }
    }

    /// <summary>Jumps ahead in the playing clip, or in one that is still loading, as soon as it plays.</summary>
    public void SkipAhead(float seconds)
    {
        if (_pendingActions != null)
            _pendingActions += () => SkipAhead(seconds);
        else if (Playing != null)
            Time += seconds;
    }

    public void AddClip(AnimationClip clip, string name) => _clips[name] = clip;

    /// <summary>Null if there is no clip with this name.</summary>
    public AnimationClip FindClip(string name) =>
        _clips.GetValueOrDefault(name) ?? (Default?.Name == name ? Default : null);

    public void Play() => RunWhenLoaded(name: null, StartClip);

    /// <summary>
    /// A clip that is still loading starts when it is loaded. A missing clip is reported once, and nothing is played.
    /// </summary>
    public void Play(string name) => RunWhenLoaded(name, StartClip);

    /// <summary>Shows a single moment of a clip, without playing it.</summary>
    public void Sample(string name, float time) => RunWhenLoaded(name, clip => ApplyPose(clip, time));

    void RunWhenLoaded(string name, Action<AnimationClip> onFound)
    {
        var clip = name == null ? Default : FindClip(name);
        bool isLoading = _loadingCount > 0 || !IsCreated && ClipAddresses.Length > 0;
        // A loaded clip also waits for earlier calls. Otherwise, they would replace it later.
        if (isLoading && (clip == null || _pendingActions != null))
            _pendingActions += () => RunWhenLoaded(name, onFound);
        else if (clip != null)
            onFound(clip);
        else
        {
            // No clip is loading any more, so an authored one that is missing has failed to load. That was already
            // reported.
            bool hasFailedToLoad = ClipAddresses.Contains(name ?? ClipAddresses.FirstOrDefault());
            if (!hasFailedToLoad)
                Faults.ReportMissing($"\"{Name}\" has no clip{(name == null ? "" : $" \"{name}\"")}.");
        }
    }

    void StartClip(AnimationClip clip)
    {
        Playing = clip;
        Time = 0;
        _lastEventTime = -1;
        ApplyPose(clip, 0);
    }

    /// <summary>Stops the clip. All objects stay in their current pose.</summary>
    public void Stop()
    {
        Playing = null;
        // Also stops a clip that only starts when it is loaded.
        if (_pendingActions != null)
            _pendingActions += () => Playing = null;
    }

    public void Stop(string name)
    {
        StopNow();
        // Also stops a clip that only starts when it is loaded.
        if (_pendingActions != null)
            _pendingActions += StopNow;

        void StopNow()
        {
            if (Playing != null && Playing == FindClip(name))
                Playing = null;
        }
    }

    protected override void Created()
    {
        foreach (string address in ClipAddresses)
        {
            var load = ContentSystem.Load<AnimationClip>(address);
            _loads.Add(load);
            _loadingCount++;
            load.Completed += _ => OnClipLoaded(address, load.Exception == null ? load.Result : null);
        }
    }

    void OnClipLoaded(string address, AnimationClip clip)
    {
        if (!IsAlive)
            return;
        if (clip != null)
            AddClip(clip, address);
        if (address == ClipAddresses[0])
            Default ??= clip;
        _loadingCount--;
        if (_loadingCount > 0)
            return;

        var actions = _pendingActions;
        _pendingActions = null;
        actions?.Invoke();
    }

    protected override void Destroyed() => _loads.ForEach(load => load.Release());

    protected override void Started()
    {
        bool wasUsed = _shownClip != null || _pendingActions != null; // Other code has already decided what to show.
        if (PlaysAtStart && !wasUsed)
            Play();
    }

    protected override void Frame()
    {
        if (Playing is not { } clip)
            return;

        // Not the old Time, because that can have jumped ahead since the last frame.
        float lastEventTime = _lastEventTime;
        Time += Transform.DeltaTime * Speed;
        _lastEventTime = Time;
        ApplyPose(clip, Time);
        // Ends before the events, because one of them can start another clip.
        if (!clip.Loops && Time >= clip.Length)
            Playing = null;
        ClipEvents.InvokeEvents(clip, lastEventTime, Time, Object);
    }

    void ApplyPose(AnimationClip clip, float time)
    {
        _poseTarget ??= new(Object); // It knows the initial poses, so all clips share it.
        if (_shownClip != clip)
        {
            _shownClip = clip;
            _poseTarget.Bind(clip.Nodes);
            _trackTarget = new(clip, Object);
            _pose = new NodePose[clip.Nodes.Length];
        }
        clip.Sample(time, _pose);
        _poseTarget.Apply(_pose);
        _trackTarget.Apply(time);
    }
}
