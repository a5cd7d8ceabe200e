namespace Korvo.Core.DataProvider;

using System.Reflection;

/// <summary>Reads the members of a class by their names. The reflection is only done once.</summary>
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
            // Ignores private members of base classes.
            foreach (var property in owner.GetProperties(Declared))
                if (
                    property.GetMethod is { } getter
                    && getter.GetParameters().Length == 0
                    && (owner == type || !getter.IsPrivate)
                )
                    AddIfNew(property, MethodInvoker.Create(getter).Invoke);
            foreach (var field in owner.GetFields(Declared))
                if (owner == type || !field.IsPrivate)
                    AddIfNew(field, field.GetValue);
        }
    }

    /// <summary>Whether this is an array or a list. Paths then refer to elements instead of members.</summary>
    public bool IsList { get; }

    /// <summary>The name of the first member with <see cref="IsKeyAttribute"/>, or an empty text.</summary>
    public string Key { get; private set; } = "";

    /// <summary>The function that reads a member; null if it does not exist.</summary>
    public Func<object, object> FindReader(string name) => _readers.GetValueOrDefault(name);

    /// <summary>Adds a member, unless a derived class has one with the same name.</summary>
    void AddIfNew(MemberInfo member, Func<object, object> read)
    {
        bool isNew = _readers.TryAdd(member.Name, read);
        if (isNew && Key == "" && member.IsDefined(typeof(IsKeyAttribute)))
            Key = member.Name;
    }
}
