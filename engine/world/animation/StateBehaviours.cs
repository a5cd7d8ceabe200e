/*
 * Turns the text definitions in a state's `Behaviours` into live objects through reflection. For
 * each source, the class name is resolved to a type, an instance is created, and its fields are
 * filled from text converted to each field's type. An unknown class or field throws, so no partial
 * array is returned.
 */
namespace Korvo.Engine;

using System.Globalization;
using System.Reflection;

/// <summary>Creates the behaviours that are defined in animation files.</summary>
static class StateBehaviours
{
    static readonly Dictionary<string, Type> Types = [];

    public static StateBehaviour[] CreateBehaviours(AnimatorState state) =>
        Array.ConvertAll(
            state.Behaviours,
            source =>
            {
                // Needs a public parameterless constructor, which runs before `State` and the
                // fields are set.
                var behaviour = (StateBehaviour)Activator.CreateInstance(GetBehaviourType(source.Type));
                behaviour.State = state;
                foreach (var (name, text) in source.Fields)
                    SetField(behaviour, name, text);
                return behaviour;
            }
        );

    static Type GetBehaviourType(string name)
    {
        if (Types.TryGetValue(name, out var known))
            return known;
        // Matches the simple class name without its namespace, so the first match wins. A failed
        // lookup throws before the assignment and is not cached.
        return Types[name] =
            AppDomain
                .CurrentDomain.GetAssemblies()
                .Where(a => a.GetName().Name.StartsWith("Korvo.", StringComparison.Ordinal))
                .SelectMany(a => a.GetTypes())
                .FirstOrDefault(t => t.Name == name && t.IsSubclassOf(typeof(StateBehaviour)))
            ?? throw new InvalidDataException($"There is no state behaviour \"{name}\".");
    }

    static void SetField(StateBehaviour behaviour, string name, string text)
    {
        const BindingFlags all = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        FieldInfo field = null;
        // Climbs the base classes because `GetField` does not return their private fields.
        for (var t = behaviour.GetType(); t != null && field == null; t = t.BaseType)
            field = t.GetField(name, all);
        if (field == null)
            throw new InvalidDataException($"{behaviour.GetType().Name} has no field \"{name}\".");
        field.SetValue(behaviour, ParseValue(field.FieldType, text));
    }

    static object ParseValue(Type type, string text)
    {
        if (type == typeof(EventReference))
            return new EventReference(text);
        if (type.IsEnum)
            return Enum.Parse(type, text);
        // "0.5,2" gives two elements; an empty text throws, because `Split` still returns one
        // empty part.
        if (type == typeof(List<float>))
            return text.Split(',').Select(t => float.Parse(t, CultureInfo.InvariantCulture)).ToList();
        return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
    }
}
