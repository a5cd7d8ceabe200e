namespace Korvo.Engine;

using System.Reflection;

/// <summary>A member that a template can set: a field, a property or an event.</summary>
sealed record AuthoredMember(string Name, Type Type, MemberInfo Info)
{
    public void SetValue(object target, object value)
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
                // The value is a method call from the template, which becomes one more handler.
                @event.GetAddMethod(nonPublic: true).Invoke(target, [value]);
                break;
        }
    }

    public object GetValue(object target) =>
        Info switch
        {
            FieldInfo field => field.GetValue(target),
            PropertyInfo property => property.GetValue(target),
            _ => null,
        };
}

/// <summary>
/// The members of a class that templates can set: fields, properties and events, including private and inherited ones.
/// They are found by their name in code or by the short name in <see cref="AuthoredAttribute"/>. If neither matches
/// exactly, case and a leading underscore are ignored.
/// </summary>
sealed class AuthoredMembers
{
    const BindingFlags Own =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    static readonly System.Collections.Concurrent.ConcurrentDictionary<Type, AuthoredMembers> Cache = new();

    readonly Dictionary<string, AuthoredMember> _exact = [];
    readonly Dictionary<string, AuthoredMember> _loose = new(StringComparer.OrdinalIgnoreCase);

    public static AuthoredMembers GetForType(Type type) => Cache.GetOrAdd(type, t => new(t));

    AuthoredMembers(Type type)
    {
        // Starts with the most derived class, because its members hide inherited ones with the same name.
        for (var t = type; t != null && t != typeof(object) && t != typeof(Component); t = t.BaseType)
        {
            // Events come first, because each has a private field with the same name.
            foreach (var e in t.GetEvents(Own))
                Add(new(e.Name, e.EventHandlerType, e));
            foreach (var p in t.GetProperties(Own))
                if (p.SetMethod != null && p.GetIndexParameters().Length == 0)
                    Add(new(p.Name, p.PropertyType, p));
            foreach (var f in t.GetFields(Own))
                if (!f.IsInitOnly && !f.Name.StartsWith('<'))
                    Add(new(f.Name, f.FieldType, f));
        }
        if (type.IsSubclassOf(typeof(Component)))
            Add(new(nameof(Component.Enabled), typeof(bool), typeof(Component).GetProperty(nameof(Component.Enabled))));
    }

    void Add(AuthoredMember member)
    {
        if (member.Type == typeof(object))
            return; // It cannot be parsed from text. The name may be meant for another component of the same object.
        _exact.TryAdd(member.Name, member);
        if (member.Info.GetCustomAttribute<AuthoredAttribute>() is { Name: { } name })
            _exact.TryAdd(name, member);
        _loose.TryAdd(member.Name.TrimStart('_'), member);
    }

    public AuthoredMember FindMember(string name) =>
        _exact.GetValueOrDefault(name) ?? _loose.GetValueOrDefault(name.TrimStart('_'));
}
