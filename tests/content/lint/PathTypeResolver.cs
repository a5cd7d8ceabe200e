namespace Korvo.Tests.Content;

using System.Collections;
using System.Reflection;
using Korvo.Core.DataProvider;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>
/// Follows data paths through the game's types, without any values. A step may use a member of any type that is
/// possible there. An empty set means that the type is unknown and may have every member.
/// </summary>
/// <param name="caches">The type of each entry in the UI cache.</param>
sealed class PathTypeResolver(IReadOnlyDictionary<string, Type> caches)
{
    const BindingFlags Declared =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    static readonly Type[] UnknownType = [];
    static readonly Type[] Classes =
    [
        .. typeof(Player).Assembly.GetTypes(),
        .. typeof(DynamicConfig).Assembly.GetTypes(),
    ];

    static readonly Dictionary<string, Type[]> Sources = Classes
        .Where(t => !t.IsAbstract && t.IsAssignableTo(typeof(IDataProviderSource)))
        .Select(FindModelType)
        .Where(m => m != null)
        .ToDictionary(
            model => model.GetCustomAttribute<DataRootAttribute>()?.ClassName ?? model.Name,
            model => new[] { model },
            StringComparer.OrdinalIgnoreCase
        );

    static PathTypeResolver() => Sources[nameof(PlayerSelector)] = [typeof(Player), typeof(PublicPlayer)];

    static Type FindModelType(Type sourceType)
    {
        for (var t = sourceType.BaseType; t != null; t = t.BaseType)
            if (t.IsGenericType && t.GetGenericTypeDefinition() == typeof(DataSource<>))
                return t.GetGenericArguments()[0];
        return null;
    }

    /// <summary>The possible types at the end of a path that starts at a model.</summary>
    /// <exception cref="FormatException">The path does not exist.</exception>
    public Type[] Resolve(string path)
    {
        var steps = path.Split('.');
        if (steps[0].Equals("Cache", StringComparison.OrdinalIgnoreCase))
            return ResolveCache(steps);
        return Resolve(
            Sources.GetValueOrDefault(steps[0]) ?? throw new FormatException($"there is no model \"{steps[0]}\""),
            steps.Skip(1)
        );
    }

    Type[] ResolveCache(string[] steps)
    {
        if (steps.Length < 3 || steps[2] != nameof(DataCache.Data))
            throw new FormatException("write Cache.NAME.Data");
        var held =
            caches.GetValueOrDefault(steps[1])
            ?? throw new FormatException($"there is no \"{steps[1]}\" in content/cache/");
        return Resolve(held == typeof(object) ? UnknownType : [held], steps.Skip(3));
    }

    /// <summary>The possible types at the end of a path that starts at one of these types.</summary>
    public static Type[] Resolve(Type[] types, IEnumerable<string> steps)
    {
        foreach (string step in steps)
        {
            if (step.StartsWith('('))
                types = NarrowTypes(types, step.Trim('(', ')'));
            else if (types.Length == 0)
                return UnknownType;
            else
            {
                var next = types
                    .SelectMany(GetPossibleTypes)
                    .Select(t => FindMemberType(t, step))
                    .Where(t => t != null)
                    .Distinct()
                    .ToArray();
                if (next.Length == 0)
                    throw new FormatException(
                        $"{string.Join(" or ", types.Select(t => t.Name))} has no member \"{step}\""
                    );
                types = next.Contains(typeof(object)) ? UnknownType : next;
            }
        }
        return types;
    }

    // "(RuneItem)" names the type of the value, and "(this)" has no effect.
    static Type[] NarrowTypes(Type[] types, string name)
    {
        if (name == "this")
            return types;
        var named = Classes
            .Where(t =>
                t.Name == name && (types.Length == 0 || types.Any(f => t.IsAssignableTo(f) || f.IsAssignableTo(t)))
            )
            .ToArray();
        return named.Length > 0 ? named : throw new FormatException($"the value cannot be a \"{name}\"");
    }

    static IEnumerable<Type> GetPossibleTypes(Type type) =>
        type.IsSealed
            ? [type]
            : Classes.Where(t => t.IsSubclassOf(type) || type.IsInterface && t.IsAssignableTo(type)).Prepend(type);

    static Type FindMemberType(Type type, string name)
    {
        // In lists and dictionaries, a step is a key and not a member, except for "Count".
        if (type.IsArray || type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return name is not ("Count" or "Length") && HasKey(GetElementType(type)) ? GetElementType(type) : null;
        if (FindEntryType(type)?.GetGenericArguments() is [var key, var held])
            return
                name != "Count"
                && (key == typeof(string) || key == typeof(int) && int.TryParse(name, out _) || HasKey(key))
                ? held
                : null;
        for (var owner = type; owner != null; owner = owner.BaseType)
        {
            // Private members are visible only in the class itself.
            if (
                owner.GetProperty(name, Declared) is { GetMethod: { } getter } property
                && (owner == type || !getter.IsPrivate)
            )
                return RequireUsed(property, property.PropertyType);
            if (owner.GetField(name, Declared) is { } field && (owner == type || !field.IsPrivate))
                return RequireUsed(field, field.FieldType);
        }
        return null;
    }

    static Type RequireUsed(MemberInfo member, Type type) =>
        member.IsDefined(typeof(UnusedAttribute), false)
            ? throw new FormatException($"{member.DeclaringType.Name}.{member.Name} is used, so remove its [Unused]")
            : type;

    public static bool IsClass(string name) =>
        Classes.Any(t => t.Name == name) || Type.GetType("System." + name) != null;

    static bool HasKey(Type type) =>
        type == typeof(object)
        || GetPossibleTypes(type)
            .SelectMany(t => t.GetMembers(Declared & ~BindingFlags.DeclaredOnly))
            .Any(m => m.IsDefined(typeof(IsKeyAttribute)));

    /// <summary>The types of a list's elements, of a dictionary's entries, or of the single value itself.</summary>
    public static Type[] GetElementTypes(Type[] types) =>
        types.Select(GetElementType).Contains(typeof(object)) ? UnknownType : [.. types.Select(GetElementType)];

    // An interface may stand for a list. A set or a queue is shown as a single value.
    static Type GetElementType(Type type) =>
        FindEntryType(type)
        ?? (type.IsInterface || type.IsAssignableTo(typeof(IList)) ? FindEnumeratedType(type) : null)
        ?? type;

    static Type FindEntryType(Type type) =>
        FindEnumeratedType(type) is { IsGenericType: true } entry
        && entry.GetGenericTypeDefinition() == typeof(KeyValuePair<,>)
            ? entry
            : null;

    static Type FindEnumeratedType(Type type) =>
        type.GetInterfaces()
            .Append(type)
            .FirstOrDefault(i => i.IsGenericType && i.GetGenericTypeDefinition() == typeof(IEnumerable<>))
            ?.GetGenericArguments()[0];
}
