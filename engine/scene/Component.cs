namespace Korvo.Engine;

/// <summary>
/// A behaviour of a <see cref="SceneObject"/>. Frame hooks that a class does not override cost nothing. The hooks of
/// this class do nothing, so an override only has to call its base method if another class in between has one.
/// </summary>
public abstract class Component : EngineObject
{
    bool _enabled = true;

    /// <summary>Whether the component waits for <see cref="Lifecycle.EndBatch"/>, which injects and creates it.</summary>
    internal bool IsBatched;

    /// <summary>Whether <see cref="Created"/> was called.</summary>
    internal bool IsCreated;

    /// <summary>Whether <see cref="OnEnabled"/> was called, and <see cref="OnDisabled"/> not since then.</summary>
    internal bool IsRunning;

    /// <summary>Whether <see cref="Started"/> was called.</summary>
    internal bool IsStarted;

    /// <summary>The position in each <see cref="HookList"/>, or -1.</summary>
    internal readonly int[] HookListPositions = [-1, -1, -1];

    /// <summary>Null until the component is added to an object. Properties can already be set before.</summary>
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
                Lifecycle.UpdateEnabled(this);
        }
    }

    /// <summary>Whether the component is enabled, and its object and all parents of the object are active.</summary>
    public bool IsActiveAndEnabled => IsAlive && _enabled && Object is { ActiveInHierarchy: true };

    public T GetComponent<T>()
        where T : class => Object.GetComponent<T>();

    /// <summary>
    /// Called once, when the object is active for the first time. By then, fields are set and dependencies injected.
    /// </summary>
    protected virtual void Created() { }

    protected virtual void OnEnabled() { }

    /// <summary>Called once after the component was enabled, before its first frame hook.</summary>
    protected virtual void Started() { }

    /// <summary>Called 50 times per second of scaled time.</summary>
    protected virtual void FixedFrame() { }

    protected virtual void Frame() { }

    protected virtual void LateFrame() { }

    /// <summary>Called during layout when the size of the object's rectangle has changed.</summary>
    protected virtual void RectChanged() { }

    protected virtual void OnDisabled() { }

    /// <summary>Called once when the component is destroyed, if <see cref="Created"/> was called before.</summary>
    protected virtual void Destroyed() { }

    /// <summary>
    /// Called once after all other hooks, even if the object was never active. Cleans up what an injection method has
    /// set up.
    /// </summary>
    protected virtual void LetGo() { }

    public void Destroy() => Lifecycle.Destroy(this);

    internal void MarkDestroyed() => IsAlive = false;

    /// <summary>Lets the engine call the protected hooks above.</summary>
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

        /// <summary>
        /// Calls the hook. Reports an exception instead of throwing it, so that other components still run.
        /// </summary>
        public void Invoke(Component component)
        {
            try
            {
                Call(component);
            }
            catch (Exception e)
            {
                Faults.Report(e, $"{component.GetType().Name}.{Name} of \"{component.Name}\" failed");
            }
        }
    }
}
