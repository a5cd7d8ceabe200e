namespace Korvo.Engine;

/// <summary>
/// The registration of a service in a container. By default, the service is registered only for its own type, and is
/// created when the container starts. Several bindings of a type share one instance, except those with a factory and
/// those marked with <see cref="WithOwnInstance"/>.
/// </summary>
public sealed class Binding
{
    readonly Container _container;
    readonly string _id;
    readonly Func<Container, object> _factory;
    Predicate<Type> _condition;
    SharedInstance _shared;
    bool _hasOwnInstance;
    bool _isTransient;
    bool _isLazy;

    internal Binding(Container container, Type type, string id, Func<Container, object> factory)
    {
        _container = container;
        Type = type;
        _id = id;
        _factory = factory;
        container.RegisterBinding(type, id, this);
    }

    internal Type Type { get; }
    internal bool HasInterfaces { get; private set; }
    internal bool IsConditional => _condition != null;

    /// <summary>
    /// Also registers the service for its interfaces. Otherwise its hooks, such as <see cref="ITickable"/>, are not
    /// called.
    /// </summary>
    public Binding WithInterfaces()
    {
        HasInterfaces = true;
        foreach (var contract in Type.GetInterfaces())
            _container.RegisterBinding(contract, _id, this);
        return this;
    }

    /// <summary>Registers the service for its interfaces, but not for its own type.</summary>
    public Binding AsInterfaces()
    {
        _container.UnregisterBinding(Type, _id, this);
        return WithInterfaces();
    }

    /// <summary>Creates a separate instance for this binding, even if the container binds the type again.</summary>
    public Binding WithOwnInstance()
    {
        _hasOwnInstance = true;
        return this;
    }

    /// <summary>Creates a new instance for each request. The hooks of these instances are not called.</summary>
    public Binding Transient()
    {
        _isTransient = true;
        return this;
    }

    /// <summary>
    /// Creates the service at the first request. A service with hooks is still created at the start, because the
    /// container collects the hooks then.
    /// </summary>
    public Binding Lazy()
    {
        _isLazy = true;
        return this;
    }

    /// <summary>
    /// Uses this binding only for consumers that meet the condition. For them, it replaces unconditional bindings.
    /// </summary>
    /// <param name="condition">
    /// Receives the type of the consumer, or null to decide whether the service is created at the start.
    /// </param>
    public Binding When(Predicate<Type> condition)
    {
        _condition = condition;
        return this;
    }

    /// <summary>The service is not created at the start, but when the first of these consumers needs it.</summary>
    public Binding WhenInjectedInto<T>() => When(receiver => typeof(T).IsAssignableFrom(receiver));

    internal bool AppliesTo(Type consumer) => _condition == null || _condition(consumer);

    /// <summary>The instance and the state of its creation.</summary>
    internal SharedInstance Shared =>
        _shared ??=
            _factory == null && !_hasOwnInstance ? _container.GetOrCreateSharedInstance(Type) : new SharedInstance();

    internal bool IsCreatedAtStart =>
        !_isTransient
        && AppliesTo(consumer: null)
        && (
            !_isLazy
            || HasHook<IInitializable>()
            || HasHook<ITickable>()
            || HasHook<ILateTickable>()
            || HasHook<IDisposable>()
        );

    internal bool HasHook<THook>() => HasInterfaces && !_isTransient && typeof(THook).IsAssignableFrom(Type);

    internal object GetInstance()
    {
        if (_isTransient)
            return CreateInstance(shared: null);

        if (Shared.IsCreated)
            return Shared.Value; // Null if the factory has returned null.
        if (Shared.Value != null)
            return Shared.Value; // Its [Inject] methods are still running. Their arguments can depend on it.
        if (Shared.IsBeingCreated)
            throw new BindingException($"{Type} depends on itself (take one of the dependencies as Lazy<T>)");

        Shared.IsBeingCreated = true;
        try
        {
            Shared.Value = CreateInstance(Shared);
            Shared.IsCreated = true;
            return Shared.Value;
        }
        finally
        {
            Shared.IsBeingCreated = false;
            if (!Shared.IsCreated)
                Shared.Value = null;
        }
    }

    object CreateInstance(SharedInstance shared) =>
        _factory != null ? _factory(_container) : InjectionPlan.GetForType(Type).CreateInstance(_container, [], shared);
}

/// <summary>The instance of a service and the state of its creation. Several bindings can share it.</summary>
sealed class SharedInstance
{
    public object Value;
    public bool IsCreated;
    public bool IsBeingCreated;
    public bool AreHooksAdded;
}
