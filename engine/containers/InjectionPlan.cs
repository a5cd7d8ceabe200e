namespace Korvo.Engine;

using System.Collections.Concurrent;
using System.Reflection;

/// <summary>The constructor and [Inject] methods of a type, with their parameters. Cached for each type.</summary>
/// <remarks>
/// Method invokers are not cached. .NET compiles an invoker when it is used a second time. This takes as long as a
/// thousand normal calls, and few types have so many instances.
/// </remarks>
sealed class InjectionPlan
{
    static readonly ConcurrentDictionary<Type, InjectionPlan> Cache = new();

    readonly Type _type;
    readonly ConstructorInfo _constructor;
    readonly Dependency[] _dependencies;
    readonly (MethodInfo Method, Dependency[] Dependencies)[] _methods;

    public static InjectionPlan GetForType(Type type) => Cache.GetOrAdd(type, static type => new InjectionPlan(type));

    InjectionPlan(Type type)
    {
        _type = type;
        _constructor = type.IsAbstract
            ? null
            : type.GetConstructors()
                .OrderByDescending(c => c.IsDefined(typeof(InjectAttribute)))
                .ThenByDescending(c => c.GetParameters().Length)
                .FirstOrDefault();
        if (_constructor != null)
            _dependencies = Dependency.GetForParameters(_constructor);
        _methods = [.. GetInjectMethods(type).Select(m => (m, Dependency.GetForParameters(m)))];
    }

    /// <param name="sharedInstance">Receives the object before its [Inject] methods are called.</param>
    public object CreateInstance(
        Container container,
        ReadOnlySpan<object> arguments,
        SharedInstance sharedInstance = null
    )
    {
        if (_constructor == null)
            throw new BindingException($"{_type} has no public constructor");
        ulong used = 0;
        var instance = ConstructorInvoker
            .Create(_constructor)
            .Invoke(ResolveDependencies(_dependencies, container, arguments, ref used).AsSpan());
        if (instance is Factory factory)
            factory.Container = container;
        if (sharedInstance != null)
            sharedInstance.Value = instance;
        Inject(instance, container, arguments, ref used);
        for (int i = 0; i < arguments.Length; i++)
            if ((used & 1ul << i) == 0)
                throw new BindingException($"{_type} has no parameter for the argument {arguments[i] ?? "null"}");
        return instance;
    }

    public void Inject(object target, Container container)
    {
        ulong used = 0;
        Inject(target, container, [], ref used);
    }

    void Inject(object target, Container container, ReadOnlySpan<object> arguments, ref ulong used)
    {
        foreach (var (method, dependencies) in _methods)
            MethodInvoker
                .Create(method)
                .Invoke(target, ResolveDependencies(dependencies, container, arguments, ref used).AsSpan());
    }

    // Each dependency takes the first unused argument of its type. The container resolves the others.
    object[] ResolveDependencies(
        Dependency[] dependencies,
        Container container,
        ReadOnlySpan<object> arguments,
        ref ulong used
    )
    {
        if (dependencies.Length == 0)
            return [];
        var resolved = new object[dependencies.Length];
        for (int n = 0; n < dependencies.Length; n++)
        {
            int argument = dependencies[n].Id == null ? FindUnusedArgument(dependencies[n].Type, arguments, used) : -1;
            if (argument < 0)
                resolved[n] = ResolveFromContainer(dependencies[n], container);
            else
            {
                used |= 1ul << argument;
                resolved[n] = arguments[argument] is NullArgument ? null : arguments[argument];
            }
        }
        return resolved;
    }

    static int FindUnusedArgument(Type type, ReadOnlySpan<object> arguments, ulong used)
    {
        for (int i = 0; i < arguments.Length; i++)
        {
            bool fits = arguments[i] is NullArgument none
                ? type.IsAssignableFrom(none.Type)
                : type.IsInstanceOfType(arguments[i]);
            if (fits && (used & 1ul << i) == 0)
                return i;
        }
        return -1;
    }

    object ResolveFromContainer(Dependency dependency, Container container)
    {
        try
        {
            if (container.TryResolve(dependency.Type, dependency.Id, _type, out var found))
                return found;
            return dependency.IsOptional
                ? dependency.Default
                : throw Container.CreateNotBoundException(dependency.Type, dependency.Id);
        }
        catch (BindingException e)
        {
            e.AddNeededBy(_type);
            throw;
        }
    }

    static IEnumerable<MethodInfo> GetInjectMethods(Type type)
    {
        if (type == null || type == typeof(object))
            return [];
        var ownMethods = type.GetMethods(
                BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
            )
            .Where(m => m.IsDefined(typeof(InjectAttribute), false));
        // An overridden method is called only once, together with the methods of its base class.
        return GetInjectMethods(type.BaseType).Concat(ownMethods).DistinctBy(m => m.GetBaseDefinition());
    }

    sealed record Dependency(Type Type, string Id, bool IsOptional, object Default)
    {
        public static Dependency[] GetForParameters(MethodBase method) =>
            [
                .. method
                    .GetParameters()
                    .Select(p => new Dependency(
                        p.ParameterType,
                        p.GetCustomAttribute<IdAttribute>()?.Id,
                        p.HasDefaultValue,
                        p.HasDefaultValue ? p.DefaultValue : null
                    )),
            ];
    }
}

/// <summary>Stands for a null among the arguments, because null has no type by which it could be matched.</summary>
sealed record NullArgument(Type Type);
