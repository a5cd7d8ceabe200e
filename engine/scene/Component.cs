namespace Korvo.Engine;

/// <summary>
/// Behaviour that hangs on a <see cref="SceneObject"/>. Only the hooks that a class overrides cost anything.
/// </summary>
public abstract class Component : EngineObject
{
    bool _enabled = true;
    internal bool IsCreated;
    internal bool IsLive;
    internal bool IsStarted;
    internal readonly int[] HookSlots = [-1, -1, -1];

    public SceneObject Object { get; internal set; }
    public Transform Transform => Object.Transform;
    public string Name => Object.Name;

    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            _enabled = value;
            if (Object != null)
                Lifecycle.Sync(this);
        }
    }

    /// <summary>Enabled, on an object that is active with all its parents.</summary>
    public bool IsActiveAndEnabled => IsAlive && _enabled && Object is { ActiveInHierarchy: true };

    public T Get<T>()
        where T : class => Object.Get<T>();

    /// <summary>Once, when the object is active for the first time; fields are set and services injected.</summary>
    protected virtual void Created() { }

    protected virtual void OnEnabled() { }

    /// <summary>
    /// Once, at the start of the first frame after the component was enabled, before any of its frames.
    /// </summary>
    protected virtual void Started() { }

    /// <summary>50 times a second of scaled time.</summary>
    protected virtual void FixedFrame() { }

    protected virtual void Frame() { }

    protected virtual void LateFrame() { }

    /// <summary>The size of the object's rectangle has changed; called during layout.</summary>
    protected virtual void RectChanged() { }

    protected virtual void OnDisabled() { }

    /// <summary>Once, if <see cref="Created"/> ran.</summary>
    protected virtual void Destroyed() { }

    /// <summary>Once, at the very end, even if it was never active: to end what has begun with the injection.</summary>
    protected virtual void LetGo() { }

    public void Destroy() => Lifecycle.Destroy(this);

    internal void Die() => IsAlive = false;

    /// <summary>The engine's way to the hooks above, which stay closed to everybody else.</summary>
    internal sealed record Hook(string Name, Action<Component> Call)
    {
        public static readonly Hook Created = new(nameof(Component.Created), c => c.Created());
        public static readonly Hook OnEnabled = new(nameof(Component.OnEnabled), c => c.OnEnabled());
        public static readonly Hook Started = new(nameof(Component.Started), c => c.Started());
        public static readonly Hook FixedFrame = new(nameof(Component.FixedFrame), c => c.FixedFrame());
        public static readonly Hook Frame = new(nameof(Component.Frame), c => c.Frame());
        public static readonly Hook LateFrame = new(nameof(Component.LateFrame), c => c.LateFrame());
        public static readonly Hook RectChanged = new(nameof(Component.RectChanged), c => c.RectChanged());
        public static readonly Hook OnDisabled = new(nameof(Component.OnDisabled), c => c.OnDisabled());
        public static readonly Hook Destroyed = new(nameof(Component.Destroyed), c => c.Destroyed());
        public static readonly Hook LetGo = new(nameof(Component.LetGo), c => c.LetGo());

        /// <summary>A failing hook is reported and takes nobody else down.</summary>
        public void Run(Component c)
        {
            try
            {
                Call(c);
            }
            catch (Exception e)
            {
                Faults.Report(e, $"{c.GetType().Name}.{Name} of \"{c.Name}\"");
            }
        }
    }
}
