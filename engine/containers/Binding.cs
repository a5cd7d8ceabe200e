namespace Korvo.Engine;

/// <summary>
/// What a container knows about one service. Without further calls it is found by its own type only,
/// made when the container starts, and shared with all other such bindings of its type.
/// </summary>
public sealed class Binding
{
    readonly Container _container;
    readonly string _id;
    readonly Func<Container, object> _make;
    Predicate<Type> _condition;
    Shared _shared;
    bool _isCached;
    bool _isTransient;
    bool _isLazy;

    internal Binding(Container container, Type type, string id, Func<Container, object> make)
    {
        _container = container;
        Type = type;
        _id = id;
        _make = make;
        container.Offer(type, id, this);
    }

    internal Type Type { get; }
    internal bool HasInterfaces { get; private set; }
    internal bool IsConditional => _condition != null;

    /// <summary>
    /// Also found by every interface it implements. Only through them does a service take part in the hooks.
    /// </summary>
    public Binding WithInterfaces()
    {
        HasInterfaces = true;
        foreach (var contract in Type.GetInterfaces())
            _container.Offer(contract, _id, this);
        return this;
    }

    /// <summary>Found by its interfaces, but not by its own type.</summary>
    public Binding AsInterfaces()
    {
        _container.Withdraw(Type, _id, this);
        return WithInterfaces();
    }

    /// <summary>Has an instance of its own, even if its type is bound again.</summary>
    public Binding Cached()
    {
        _isCached = true;
        return this;
    }

    /// <summary>Gives a new instance to everybody who asks. Such instances get no hooks.</summary>
    public Binding Transient()
    {
        _isTransient = true;
        return this;
    }

    /// <summary>Made when first asked for; a service with hooks is still made at the start.</summary>
    public Binding Lazy()
    {
        _isLazy = true;
        return this;
    }

    /// <summary>Given only to those types that pass. Goes before a binding without a condition.</summary>
    public Binding When(Predicate<Type> receiver)
    {
        _condition = receiver;
        return this;
    }

    public Binding WhenInjectedInto<T>() => When(receiver => typeof(T).IsAssignableFrom(receiver));

    internal bool Suits(Type receiver) => _condition == null || _condition(receiver);

    /// <summary>Bindings that share are one and the same service.</summary>
    internal Shared Shared => _shared ??= _make == null && !_isCached ? _container.SharedBy(Type) : new Shared();

    internal bool IsMadeAtStart =>
        Suits(null)
        && (
            !_isLazy || Takes<IInitializable>() || Takes<ITickable>() || Takes<ILateTickable>() || Takes<IDisposable>()
        );

    internal bool Takes<THook>() => HasInterfaces && !_isTransient && typeof(THook).IsAssignableFrom(Type);

    internal object Get()
    {
        if (_isTransient)
            return Make(null);
        // While its marked methods are called a service can be had already; so its own needs may know it.
        if (Shared.IsMade || Shared.Value != null)
            return Shared.Value;
        if (Shared.IsInTheMaking)
            throw new BindingException($"{Type} needs itself (take one of them as Lazy<T>)");
        Shared.IsInTheMaking = true;
        try
        {
            Shared.Value = Make(Shared);
            Shared.IsMade = true;
            return Shared.Value;
        }
        finally
        {
            Shared.IsInTheMaking = false;
            if (!Shared.IsMade)
                Shared.Value = null;
        }
    }

    object Make(Shared shared) => _make != null ? _make(_container) : Blueprint.Of(Type).Make(_container, [], shared);
}

/// <summary>The one instance of a service.</summary>
sealed class Shared
{
    public object Value;
    public bool IsMade;
    public bool IsInTheMaking;
    public bool IsHooked;
}
