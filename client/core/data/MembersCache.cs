namespace Korvo.Core.DataProvider;

using System.Reflection;

/// <summary>How to read the members of one class by name, found out once.</summary>
internal sealed class MembersCache
{
    const BindingFlags Declared =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    readonly Dictionary<string, Func<object, object>> _readers = [];

    public MembersCache(Type type)
    {
        IsList = type.IsArray || type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>);
        for (var owner = type; owner != null; owner = owner.BaseType)
        {
            // Private members count only in the class itself.
            foreach (var property in owner.GetProperties(Declared))
                if (
                    property.GetMethod is { } getter
                    && getter.GetParameters().Length == 0
                    && (owner == type || !getter.IsPrivate)
                )
                    Add(property, MethodInvoker.Create(getter).Invoke);
            foreach (var field in owner.GetFields(Declared))
                if (owner == type || !field.IsPrivate)
                    Add(field, field.GetValue);
        }
    }

    /// <summary>Arrays and lists are searched for an element instead of a member.</summary>
    public bool IsList { get; }

    /// <summary>The first member marked as the key, or the empty text.</summary>
    public string Key { get; private set; } = "";

    /// <summary>Null for a name that is no member.</summary>
    public Func<object, object> Reader(string name) => _readers.GetValueOrDefault(name);

    void Add(MemberInfo member, Func<object, object> read)
    {
        if (_readers.TryAdd(member.Name, read) && Key == "" && member.IsDefined(typeof(IsKeyAttribute)))
            Key = member.Name;
    }
}
