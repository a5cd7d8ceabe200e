namespace Korvo.Engine;

using System.Collections.Concurrent;
using System.Reflection;

/// <summary>The constructor and [Inject] methods of a type, with their parameters. Found only once per type.</summary>
/// <remarks>
/// Invokers are not cached. An invoker compiles itself when it is used a second time, which takes as long as a thousand
/// normal calls, and few types have so many instances.
/// </remarks>
sealed class Blueprint
{
    static readonly ConcurrentDictionary<Type, Blueprint> Known = new();

    readonly Type _type;
    readonly ConstructorInfo _constructor;
    readonly Need[] _needs;
    readonly (MethodInfo Method, Need[] Needs)[] _methods;

    public static Blueprint Of(Type type) => Known.GetOrAdd(type, static type => new Blueprint(type));

    Blueprint(Type type)
    {
        _type = type;
        _constructor = type.IsAbstract
            ? null
            : type.GetConstructors()
                .OrderByDescending(c => c.IsDefined(typeof(InjectAttribute)))
                .ThenByDescending(c => c.GetParameters().Length)
                .FirstOrDefault();
        if (_constructor != null)
            _needs = Need.Of(_constructor);
        _methods = [.. MarkedMethods(type).Select(m => (m, Need.Of(m)))];
    }

    /// <param name="shared">Receives the object before its [Inject] methods are called.</param>
    public object Make(Container container, ReadOnlySpan<object> given, Shared shared = null)
    {
        if (_constructor == null)
            throw new BindingException($"{_type} has no public constructor");
        ulong used = 0;
        var made = ConstructorInvoker.Create(_constructor).Invoke(Fill(_needs, container, given, ref used).AsSpan());
        if (made is Factory factory)
            factory.Container = container;
        if (shared != null)
            shared.Value = made;
        Inject(made, container, given, ref used);
        for (int i = 0; i < given.Length; i++)
            if ((used & 1ul << i) == 0)
                throw new BindingException($"{_type} takes no {given[i] ?? "null"}");
        return made;
    }

    public void Inject(object target, Container container)
    {
        ulong used = 0;
        Inject(target, container, [], ref used);
    }

    void Inject(object target, Container container, ReadOnlySpan<object> given, ref ulong used)
    {
        foreach (var (method, needs) in _methods)
            MethodInvoker.Create(method).Invoke(target, Fill(needs, container, given, ref used).AsSpan());
    }

    // Each dependency takes the first unused argument of its type. The container resolves the others.
    object[] Fill(Need[] needs, Container container, ReadOnlySpan<object> given, ref ulong used)
    {
        if (needs.Length == 0)
            return [];
        var filled = new object[needs.Length];
        for (int n = 0; n < needs.Length; n++)
        {
            int taken = needs[n].Id == null ? Find(needs[n].Type, given, used) : -1;
            if (taken < 0)
                filled[n] = FromContainer(needs[n], container);
            else
            {
                used |= 1ul << taken;
                filled[n] = given[taken] is NoValue ? null : given[taken];
            }
        }
        return filled;
    }

    static int Find(Type type, ReadOnlySpan<object> given, ulong used)
    {
        for (int i = 0; i < given.Length; i++)
        {
            bool fits = given[i] is NoValue none ? type.IsAssignableFrom(none.Type) : type.IsInstanceOfType(given[i]);
            if (fits && (used & 1ul << i) == 0)
                return i;
        }
        return -1;
    }

    object FromContainer(Need need, Container container)
    {
        try
        {
            if (container.TryResolve(need.Type, need.Id, _type, out var found))
                return found;
            return need.IsOptional ? need.Default : throw Container.NotBound(need.Type, need.Id);
        }
        catch (BindingException e)
        {
            e.AddNeededBy(_type);
            throw;
        }
    }

    static IEnumerable<MethodInfo> MarkedMethods(Type type)
    {
        if (type == null || type == typeof(object))
            return [];
        var own = type.GetMethods(
                BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
            )
            .Where(m => m.IsDefined(typeof(InjectAttribute), false));
        // An overridden method is called only once, together with the methods of its base class.
        return MarkedMethods(type.BaseType).Concat(own).DistinctBy(m => m.GetBaseDefinition());
    }

    sealed record Need(Type Type, string Id, bool IsOptional, object Default)
    {
        public static Need[] Of(MethodBase method) =>
            [
                .. method
                    .GetParameters()
                    .Select(p => new Need(
                        p.ParameterType,
                        p.GetCustomAttribute<IdAttribute>()?.Id,
                        p.HasDefaultValue,
                        p.HasDefaultValue ? p.DefaultValue : null
                    )),
            ];
    }
}

/// <summary>Replaces an argument that is null, because null has no type by which it could be matched.</summary>
sealed record NoValue(Type Type);
