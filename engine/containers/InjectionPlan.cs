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
        // The constructor with [Inject], or else the one with the most parameters.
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

    /// <param name="sharedInstance">
    /// Receives the object before its [Inject] methods are called, so that their arguments can depend on it.
    /// </param>
    public object CreateInstance(
        Container container,
        ReadOnlySpan<object> arguments,
        SharedInstance sharedInstance = null
    )
    {
        if (_constructor == null)
            throw new BindingException($"{_type} has no public constructor");

        Span<bool> isUsed = stackalloc bool[arguments.Length];
        var resolved = ResolveDependencies(_dependencies, container, arguments, isUsed);
        var instance = ConstructorInvoker.Create(_constructor).Invoke(resolved.AsSpan());
        if (instance is Factory factory)
            factory.Container = container;
        if (sharedInstance != null)
            sharedInstance.Value = instance;
        Inject(instance, container, arguments, isUsed);

        for (int i = 0; i < arguments.Length; i++)
            if (!isUsed[i])
                throw new BindingException($"{_type} has no parameter for the argument {arguments[i]}");
        return instance;
    }

    public void Inject(object target, Container container) => Inject(target, container, arguments: [], isUsed: []);

    void Inject(object target, Container container, ReadOnlySpan<object> arguments, Span<bool> isUsed)
    {
        foreach (var (method, dependencies) in _methods)
        {
            var resolved = ResolveDependencies(dependencies, container, arguments, isUsed);
            MethodInvoker.Create(method).Invoke(target, resolved.AsSpan());
        }
    }

    /// <summary>Each dependency takes the first unused argument of its type. The container resolves the others.</summary>
    /// <param name="isUsed">Whether each argument has been used.</param>
    object[] ResolveDependencies(
        Dependency[] dependencies,
        Container container,
        ReadOnlySpan<object> arguments,
        Span<bool> isUsed
    )
    {
        if (dependencies.Length == 0)
            return [];

        var resolved = new object[dependencies.Length];
        for (int i = 0; i < dependencies.Length; i++)
        {
            var dependency = dependencies[i];
            // An id names a binding, so the container must resolve this dependency.
            int argument = dependency.Id == null ? FindUnusedArgument(dependency.Type, arguments, isUsed) : -1;
            if (argument < 0)
                resolved[i] = ResolveFromContainer(dependency, container);
            else
            {
                isUsed[argument] = true;
                resolved[i] = arguments[argument] is NullArgument ? null : arguments[argument];
            }
        }
        return resolved;
    }

    /// <summary>Returns -1 if there is none.</summary>
    static int FindUnusedArgument(Type type, ReadOnlySpan<object> arguments, ReadOnlySpan<bool> isUsed)
    {
        for (int i = 0; i < arguments.Length; i++)
        {
            bool fits = arguments[i] is NullArgument none
                ? type.IsAssignableFrom(none.Type)
                : type.IsInstanceOfType(arguments[i]);
            if (fits && !isUsed[i])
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
            .Where(m => m.IsDefined(typeof(InjectAttribute), inherit: false));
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
sealed record NullArgument(Type Type)
{
    public override string ToString() => "null";
}
