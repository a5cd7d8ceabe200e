namespace Korvo.Engine;

using System.Reflection;

/// <summary>One thing that a template can set: a field, a property, or an event to be answered by a method.</summary>
sealed record AuthoredMember(string Name, Type Type, MemberInfo Info)
{
    public void Set(object target, object value)
    {
        switch (Info)
        {
            case FieldInfo field:
                field.SetValue(target, value);
                break;
            case PropertyInfo property:
                property.SetValue(target, value);
                break;
            case EventInfo @event:
                @event.AddEventHandler(target, (Delegate)value);
                break;
        }
    }

    public object Get(object target) =>
        Info switch
        {
            FieldInfo field => field.GetValue(target),
            PropertyInfo property => property.GetValue(target),
            _ => null,
        };
}

/// <summary>
/// What templates can set on a class: its fields, properties and events by their names in code, private and inherited
/// ones included, or by a short name that the member declares. Case and a leading underscore do not matter where no
/// name fits exactly.
/// </summary>
sealed class AuthoredMembers
{
    const BindingFlags Own =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    static readonly System.Collections.Concurrent.ConcurrentDictionary<Type, AuthoredMembers> Known = new();

    readonly Dictionary<string, AuthoredMember> _exact = [];
    readonly Dictionary<string, AuthoredMember> _loose = new(StringComparer.OrdinalIgnoreCase);

    public static AuthoredMembers Of(Type type) => Known.GetOrAdd(type, t => new(t));

    AuthoredMembers(Type type)
    {
        // The most derived class first: its names win.
        for (var t = type; t != null && t != typeof(object) && t != typeof(Component); t = t.BaseType)
        {
            foreach (var e in t.GetEvents(Own))
                Add(new(e.Name, e.EventHandlerType, e));
            foreach (var p in t.GetProperties(Own))
                if (p.SetMethod != null && p.GetIndexParameters().Length == 0)
                    Add(new(p.Name, p.PropertyType, p));
            foreach (var f in t.GetFields(Own))
                if (!f.IsInitOnly && !f.Name.StartsWith('<') && !_exact.ContainsKey(f.Name))
                    Add(new(f.Name, f.FieldType, f));
        }
        if (type.IsSubclassOf(typeof(Component)))
            Add(new(nameof(Component.Enabled), typeof(bool), typeof(Component).GetProperty(nameof(Component.Enabled))));
    }

    void Add(AuthoredMember member)
    {
        if (member.Type == typeof(object))
            return; // No text can become one, and its name must not hide that of another component's member.
        _exact.TryAdd(member.Name, member);
        if (member.Info.GetCustomAttribute<AuthoredAttribute>() is { Name: { } name })
            _exact.TryAdd(name, member);
        _loose.TryAdd(member.Name.TrimStart('_'), member);
    }

    public AuthoredMember Find(string name) =>
        _exact.GetValueOrDefault(name) ?? _loose.GetValueOrDefault(name.TrimStart('_'));
}
