namespace Korvo.Engine;

using System.Collections.Concurrent;
using System.Reflection;

/// <summary>
/// Makes the services of the project, of a place or of one battle unit, connects them, and runs their hooks.
/// Everything happens in the order of binding. A child sees what its parents have bound and may hide it.
/// </summary>
public sealed class Container : IDisposable
{
    static readonly ConcurrentDictionary<Type, Func<Container, string, Type, object>> LateForms = new();

    readonly Container _parent;
    readonly OrderedDictionary<(Type Contract, string Id), List<Binding>> _offers = [];
    readonly Dictionary<Type, Shared> _shared = [];
    readonly List<Binding> _bindings = [];
    readonly List<Action> _afterCreation = [];
    readonly List<Action> _ticks = [];
    readonly List<Action> _lateTicks = [];
    readonly List<Action> _disposals = [];
    Container[] _children = []; // Replaced, never changed: a child may come or go while they tick.
    int _started;
    bool _isDisposed;

    public Container(Container parent = null)
    {
        _parent = parent;
        if (parent != null)
            parent._children = [.. parent._children, this];
    }

    public Binding Bind<T>(string id = null) => Add(new Binding(this, typeof(T), id, null));

    /// <summary>Binds what the method makes.</summary>
    public Binding Bind<T>(Func<Container, T> make, string id = null) =>
        Add(new Binding(this, typeof(T), id, c => make(c)));

    public Binding BindInstance<T>(T instance, string id = null) =>
        Add(new Binding(this, typeof(T), id, _ => instance));

    /// <summary>
    /// Binds a factory that puts each product into a container of its own; the installer gets the factory's arguments.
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

    /// <summary>Adds a group of bindings; arguments and services go to the installer's constructor.</summary>
    public void Install<T>(params ReadOnlySpan<object> arguments)
        where T : IInstaller => Create<T>(arguments).Install(this);

    /// <summary>Runs once during the next start, when the services exist and none is initialised.</summary>
    public void AfterCreation(Action action) => _afterCreation.Add(action);

    /// <summary>
    /// Makes and initialises what was bound since the last call, so it is also called after late bindings.
    /// </summary>
    public void Start()
    {
        int from = _started;
        int to = _bindings.Count;
        _started = to;
        for (int i = from; i < to; i++)
            if (_bindings[i].IsMadeAtStart)
                MakeOrReport(_bindings[i]);
        RunOnce(_afterCreation);

        var initializations = new List<Action>();
        for (int i = from; i < to; i++)
            Hook(_bindings[i], initializations);
        RunOnce(initializations);
    }

    /// <summary>The tick of this container's services, then that of its children.</summary>
    public void Tick()
    {
        Run(_ticks);
        foreach (var child in _children)
            child.Tick();
    }

    public void LateTick()
    {
        Run(_lateTicks);
        foreach (var child in _children)
            child.LateTick();
    }

    /// <summary>Disposes the children, which use these services, and then the services.</summary>
    public void Dispose()
    {
        if (_isDisposed)
            return;
        _isDisposed = true;
        _ticks.Clear();
        _lateTicks.Clear();
        foreach (var child in _children)
            child.Dispose();
        RunOnce(_disposals);
        if (_parent != null)
            _parent._children = Array.FindAll(_parent._children, child => child != this);
    }

    public T Resolve<T>(string id = null) => (T)Resolve(typeof(T), id);

    public object Resolve(Type type, string id = null) =>
        TryResolve(type, id, null, out var found) ? found : throw NotBound(type, id);

    /// <summary>Everything bound for a type, the nearest container first.</summary>
    public T[] ResolveAll<T>(string id = null) => (T[])ResolveAll(typeof(T), id, null);

    /// <summary>
    /// A new object that belongs to the caller. Arguments are matched by type, the rest comes from the bindings.
    /// </summary>
    public T Create<T>(params ReadOnlySpan<object> arguments) => (T)Create(typeof(T), arguments);

    public object Create(Type type, params ReadOnlySpan<object> arguments) => Blueprint.Of(type).Make(this, arguments);

    /// <summary>Calls the marked methods of an object made elsewhere, those of its base class first.</summary>
    public void Inject(object target) => Blueprint.Of(target.GetType()).Inject(target, this);

    internal T CreateInside<T>(Type installer, ReadOnlySpan<object> arguments)
    {
        var inside = new Container(this);
        try
        {
            ((IInstaller)Create(installer, arguments)).Install(inside);
            inside.Start();
            return inside.Resolve<T>();
        }
        catch
        {
            inside.Dispose();
            throw;
        }
    }

    internal void Offer(Type contract, string id, Binding binding)
    {
        if (!_offers.TryGetValue((contract, id), out var offers))
        {
            offers = [];
            _offers.Add((contract, id), offers);
        }
        offers.Add(binding);
    }

    internal void Withdraw(Type contract, string id, Binding binding)
    {
        var offers = _offers[(contract, id)];
        offers.Remove(binding);
        if (offers.Count == 0)
            _offers.Remove((contract, id));
    }

    internal Shared SharedBy(Type type)
    {
        if (!_shared.TryGetValue(type, out var shared))
        {
            shared = new();
            _shared[type] = shared;
        }
        return shared;
    }

    internal bool TryResolve(Type type, string id, Type receiver, out object found)
    {
        for (var c = this; c != null; c = c._parent)
            if (c._offers.TryGetValue((type, id), out var offers) && Choose(offers, receiver) is { } binding)
            {
                found = binding.Get();
                return true;
            }
        found = GiveUnbound(type, id, receiver);
        return found != null;
    }

    /// <summary>What every container has without a binding: itself, arrays, and services that are made later.</summary>
    object GiveUnbound(Type type, string id, Type receiver)
    {
        if (type == typeof(Container))
            return this;
        if (type.IsArray)
            return ResolveAll(type.GetElementType(), id, receiver);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Lazy<>))
            return LateForms.GetOrAdd(type, LateForm)(this, id, receiver);
        return null;
    }

    internal static BindingException NotBound(Type type, string id) =>
        new($"Nothing is bound for {type}{(id == null ? "" : $" with the id \"{id}\"")}");

    static Binding Choose(List<Binding> offers, Type receiver)
    {
        Binding best = null;
        foreach (var offer in offers)
        {
            if (!offer.Suits(receiver))
                continue;
            if (best == null || offer.IsConditional && !best.IsConditional)
                best = offer;
            else if (offer.IsConditional == best.IsConditional && offer.Shared != best.Shared)
                throw new BindingException($"{best.Type} and {offer.Type} are bound for the same request");
        }
        return best;
    }

    Array ResolveAll(Type type, string id, Type receiver)
    {
        var found = new List<object>();
        for (var c = this; c != null; c = c._parent)
            if (c._offers.TryGetValue((type, id), out var offers))
                foreach (var offer in offers.ToArray()) // Making a service may bind more.
                    if (offer.Suits(receiver))
                        found.Add(offer.Get());
        var all = Array.CreateInstance(type, found.Count);
        for (int i = 0; i < found.Count; i++)
            all.SetValue(found[i], i);
        return all;
    }

    static Func<Container, string, Type, object> LateForm(Type lazy) =>
        typeof(Container)
            .GetMethod(nameof(Late), BindingFlags.NonPublic | BindingFlags.Static)
            .MakeGenericMethod(lazy.GetGenericArguments())
            .CreateDelegate<Func<Container, string, Type, object>>();

    static object Late<T>(Container container, string id, Type receiver) =>
        new Lazy<T>(() =>
            container.TryResolve(typeof(T), id, receiver, out var found) ? (T)found : throw NotBound(typeof(T), id)
        );

    Binding Add(Binding binding)
    {
        _bindings.Add(binding);
        return binding;
    }

    static void MakeOrReport(Binding binding)
    {
        try
        {
            binding.Get();
        }
        catch (Exception e)
        {
            Faults.Report(e, $"{binding.Type} could not be made");
        }
    }

    void Hook(Binding binding, List<Action> initializations)
    {
        if (!binding.HasInterfaces || !binding.Suits(null))
            return;
        if (binding.Shared is not { Value: not null, IsHooked: false } shared)
            return;
        shared.IsHooked = true;
        if (binding.Takes<IInitializable>())
            initializations.Add(((IInitializable)shared.Value).Initialize);
        if (binding.Takes<ITickable>())
            _ticks.Add(((ITickable)shared.Value).Tick);
        if (binding.Takes<ILateTickable>())
            _lateTicks.Add(((ILateTickable)shared.Value).LateTick);
        if (binding.Takes<IDisposable>())
            _disposals.Add(((IDisposable)shared.Value).Dispose);
    }

    static void RunOnce(List<Action> actions)
    {
        Run(actions);
        actions.Clear();
    }

    static void Run(List<Action> actions)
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
