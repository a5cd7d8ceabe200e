namespace Korvo.Engine;

using System.Reflection;

/// <summary>Finds component classes by the names that templates use.</summary>
public sealed class ComponentTypes
{
    readonly Dictionary<string, Type> _byName = [];
    readonly Dictionary<(Type Owner, string Member), (Type Type, BindsAttribute Attribute)> _binders = [];

    /// <summary>Registers the engine's own components, and those of the given assemblies.</summary>
    public ComponentTypes(params ReadOnlySpan<Assembly> assemblies)
    {
        Add(typeof(Component).Assembly);
        foreach (var assembly in assemblies)
            Add(assembly);
    }

    void Add(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
        {
            // Skips transforms, because they are created together with their object.
            if (!type.IsSubclassOf(typeof(Component)) || type.IsAssignableTo(typeof(Transform)))
                continue;
            if (type.IsAbstract || type.IsGenericType)
                continue;
            // If two classes have the same name, templates must use their full names.
            bool isUnique = _byName.TryAdd(type.Name, type) || _byName[type.Name] == type;
            if (!isUnique)
                _byName[type.Name] = null;
            _byName[type.FullName] = type;
            foreach (var attribute in type.GetCustomAttributes<BindsAttribute>(inherit: false))
                _binders[(attribute.Owner, attribute.BoundMember)] = (type, attribute);
        }
    }

    /// <summary>Returns the component that can bind this member to data. Its type is null if there is none.</summary>
    internal (Type Type, BindsAttribute Attribute) FindBinder(Type owner, string member)
    {
        for (var t = owner; t != null; t = t.BaseType)
            if (_binders.TryGetValue((t, member), out var binder))
                return binder;
        return default;
    }

    public IEnumerable<Type> All => _byName.Values.Where(t => t != null).Distinct();

    /// <summary>Returns null if there is no such class, or if several have this name.</summary>
    public Type Find(string name) => _byName.GetValueOrDefault(name);
}
