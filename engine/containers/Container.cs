namespace Korvo.Engine;

using System.Collections.Concurrent;
using System.Reflection;

/// <summary>
/// A dependency injection container for the project, for a place (the city or a battle) or for a battle unit. It
/// creates services, injects them and calls their hooks, all in the order of the bindings. A child container can use
/// the services of its parents, and replace them by its own.
/// </summary>
public sealed class Container : IDisposable
{
    static readonly ConcurrentDictionary<Type, Func<Container, string, Type, object>> LazyFactories = new();

    readonly Container _parent;
    readonly Dictionary<(Type Contract, string Id), List<Binding>> _bindingsByContract = [];
    readonly Dictionary<Type, SharedInstance> _shared = [];
    readonly List<Binding> _bindings = [];
    readonly List<Action> _beforeInitialization = [];
    readonly List<Action> _ticks = [];
    readonly List<Action> _lateTicks = [];
    readonly List<Action> _disposals = [];
    Container[] _children = []; // Replaced, never modified: a tick can add and remove children.
    int _startedCount;
    bool _isDisposed;

    public Container(Container parent = null)
    {
        _parent = parent;
        if (parent != null)
            parent._children = [.. parent._children, this];
    }

    public Binding Bind<T>(string id = null) => AddBinding(new Binding(this, typeof(T), id, factory: null));

    /// <summary>Binds a service that is created by the given method.</summary>
    public Binding Bind<T>(Func<Container, T> factory, string id = null) =>
        AddBinding(new Binding(this, typeof(T), id, c => factory(c)));

    public Binding BindInstance<T>(T instance, string id = null) =>
        AddBinding(new Binding(this, typeof(T), id, _ => instance));

    /// <summary>
    /// Binds a factory that creates each product in its own child container. The installer receives the arguments of
    /// the factory.
    /// </summary>
    public Binding BindFactory<TFactory, TInstaller>()
        where TFactory : Factory
        where TInstaller : IInstaller =>
        Bind(c =>
        {
            var factory = c.Create<TFactory>();
            factory.Installer = typeof(TInstaller);
            return factory;
        });

    /// <summary>Adds the bindings of an installer, whose constructor receives the arguments and any services.</summary>
    public void Install<T>(params ReadOnlySpan<object> arguments)
        where T : IInstaller => Create<T>(arguments).Install(this);

    /// <summary>Runs the action once at the next start, when services exist but are not initialised yet.</summary>
    public void RunAfterCreation(Action action) => _beforeInitialization.Add(action);

    /// <summary>Creates and initialises the services that were bound since the last call.</summary>
    public void Start()
    {
        int from = _startedCount;
        int to = _bindings.Count; // Services that are bound meanwhile wait for the next call.
        _startedCount = to;
        for (int i = from; i < to; i++)
            if (_bindings[i].IsCreatedAtStart)
                CreateOrReportError(_bindings[i]);
        RunAndClear(_beforeInitialization);

        var initializations = new List<Action>();
        for (int i = from; i < to; i++)
            AddHooks(_bindings[i], initializations);
        RunAndClear(initializations);
    }

    /// <summary>Ticks the services of this container, then the child containers.</summary>
    public void Tick()
    {
        RunAll(_ticks);
        foreach (var child in _children)
            child.Tick();
    }

    public void LateTick()
    {
        RunAll(_lateTicks);
        foreach (var child in _children)
            child.LateTick();
    }

    /// <summary>
    /// Disposes the child containers first, because they use the services of this one. Then disposes the services in
    /// the order of their bindings, so earlier ones are already disposed when a later one ends.
    /// </summary>
    public void Dispose()
    {
        if (_isDisposed)
            return;
        _isDisposed = true;

        _ticks.Clear();
        _lateTicks.Clear();
        foreach (var child in _children)
            child.Dispose();
        RunAndClear(_disposals);
        if (_parent != null)
            _parent._children = Array.FindAll(_parent._children, child => child != this);
    }

    public T Resolve<T>(string id = null) => (T)Resolve(typeof(T), id);

    public object Resolve(Type type, string id = null) =>
        TryResolve(type, id, consumer: null, out var found) ? found : throw CreateNotBoundException(type, id);

    /// <summary>Returns all services that are bound for a type, those of the nearest container first.</summary>
    public T[] ResolveAll<T>(string id = null) => (T[])ResolveAll(typeof(T), id, consumer: null);

    /// <summary>
    /// Creates an object that the container does not keep. Arguments are matched by type, and all other parameters are
    /// resolved.
    /// </summary>
    public T Create<T>(params ReadOnlySpan<object> arguments) => (T)Create(typeof(T), arguments);

    public object Create(Type type, params ReadOnlySpan<object> arguments) =>
        InjectionPlan.GetForType(type).CreateInstance(this, arguments);

    /// <summary>Calls the [Inject] methods of an existing object, those of its base class first.</summary>
    public void Inject(object target) => InjectionPlan.GetForType(target.GetType()).Inject(target, this);

    /// <summary>
    /// Creates an object in a container of its own, which is disposed with this one if nobody does it earlier.
    /// </summary>
    internal T CreateInChildContainer<T>(Type installer, ReadOnlySpan<object> arguments)
    {
        var child = new Container(this);
        try
        {
            ((IInstaller)Create(installer, arguments)).Install(child);
            child.Start();
            return child.Resolve<T>();
        }
        catch
        {
            child.Dispose();
            throw;
        }
    }

    internal void RegisterBinding(Type contract, string id, Binding binding)
    {
        if (!_bindingsByContract.TryGetValue((contract, id), out var candidates))
        {
            candidates = [];
            _bindingsByContract.Add((contract, id), candidates);
        }
        candidates.Add(binding);
    }

    internal void UnregisterBinding(Type contract, string id, Binding binding)
    {
        var candidates = _bindingsByContract[(contract, id)];
        candidates.Remove(binding);
        if (candidates.Count == 0)
            _bindingsByContract.Remove((contract, id));
    }

    internal SharedInstance GetOrCreateSharedInstance(Type type)
    {
        if (!_shared.TryGetValue(type, out var shared))
        {
            shared = new();
            _shared[type] = shared;
        }
        return shared;
    }

    internal bool TryResolve(Type type, string id, Type consumer, out object found)
    {
        for (var c = this; c != null; c = c._parent)
            if (
                c._bindingsByContract.TryGetValue((type, id), out var candidates)
                && SelectBinding(candidates, consumer) is { } binding
            )
            {
                found = binding.GetInstance();
                return true;
            }
        found = ResolveBuiltIn(type, id, consumer);
        return found != null;
    }

    /// <summary>Resolves what needs no binding: the container itself, arrays and <see cref="Lazy{T}"/>.</summary>
    object ResolveBuiltIn(Type type, string id, Type consumer)
    {
        if (type == typeof(Container))
            return this;
        if (type.IsArray)
            return ResolveAll(type.GetElementType(), id, consumer);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Lazy<>))
            return LazyFactories.GetOrAdd(type, CreateLazyFactory)(this, id, consumer);
        return null;
    }

    internal static BindingException CreateNotBoundException(Type type, string id) =>
        new($"There is no binding for {type}{(id == null ? "" : $" with the id \"{id}\"")}");

    /// <summary>Prefers a binding for certain consumers to a general one. Returns null if none applies.</summary>
    static Binding SelectBinding(List<Binding> bindings, Type consumer)
    {
        Binding best = null;
        Binding rival = null;
        foreach (var binding in bindings)
        {
            if (!binding.AppliesTo(consumer))
                continue;
            if (best == null || binding.IsConditional && !best.IsConditional)
            {
                best = binding;
                rival = null;
            }
            else if (binding.IsConditional == best.IsConditional)
            {
                // Several bindings can share one instance. Then it does not matter which of them is used.
                bool isSameInstance = binding.Shared == best.Shared;
                if (!isSameInstance)
                    rival ??= binding;
            }
        }

        if (rival != null)
            throw new BindingException($"Ambiguous binding: both {best.Type} and {rival.Type} match");
        return best;
    }

    Array ResolveAll(Type type, string id, Type consumer)
    {
        var found = new List<object>();
        for (var c = this; c != null; c = c._parent)
            if (c._bindingsByContract.TryGetValue((type, id), out var candidates))
                foreach (var binding in candidates.ToArray()) // A copy, because creating a service can add bindings.
                    if (binding.AppliesTo(consumer))
                        found.Add(binding.GetInstance());

        var all = Array.CreateInstance(type, found.Count);
        for (int i = 0; i < found.Count; i++)
            all.SetValue(found[i], i);
        return all;
    }

    static Func<Container, string, Type, object> CreateLazyFactory(Type lazyType) =>
        typeof(Container)
            .GetMethod(nameof(CreateLazy), BindingFlags.NonPublic | BindingFlags.Static)
            .MakeGenericMethod(lazyType.GetGenericArguments())
            .CreateDelegate<Func<Container, string, Type, object>>();

    static object CreateLazy<T>(Container container, string id, Type consumer) =>
        new Lazy<T>(() =>
            container.TryResolve(typeof(T), id, consumer, out var found)
                ? (T)found
                : throw CreateNotBoundException(typeof(T), id)
        );

    Binding AddBinding(Binding binding)
    {
        _bindings.Add(binding);
        return binding;
    }

    static void CreateOrReportError(Binding binding)
    {
        try
        {
            binding.GetInstance();
        }
        catch (Exception e)
        {
            Faults.Report(e, $"{binding.Type} could not be created");
        }
    }

    void AddHooks(Binding binding, List<Action> initializations)
    {
        // A service for certain consumers is only created for them, so its hooks are not called.
        if (!binding.HasInterfaces || !binding.AppliesTo(consumer: null))
            return;

        // All others with hooks exist by now, unless their creation has failed.
        var shared = binding.Shared;
        if (shared.Value == null || shared.AreHooksAdded)
            return;

        shared.AreHooksAdded = true;
        if (binding.HasHook<IInitializable>())
            initializations.Add(((IInitializable)shared.Value).Initialize);
        if (binding.HasHook<ITickable>())
            _ticks.Add(((ITickable)shared.Value).Tick);
        if (binding.HasHook<ILateTickable>())
            _lateTicks.Add(((ILateTickable)shared.Value).LateTick);
        if (binding.HasHook<IDisposable>())
            _disposals.Add(((IDisposable)shared.Value).Dispose);
    }

    static void RunAndClear(List<Action> actions)
    {
        RunAll(actions);
        actions.Clear();
    }

    static void RunAll(List<Action> actions)
    {
        for (int i = 0; i < actions.Count; i++)
        {
            var action = actions[i];
            try
            {
                action();
            }
            catch (Exception e)
            {
                Faults.Report(e, $"{action.Target}.{action.Method.Name} failed");
            }
        }
    }
}
