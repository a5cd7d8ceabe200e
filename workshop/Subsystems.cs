namespace Korvo.Workshop;

/// <summary>
/// Each subsystem adds to saved games, consistency checks and gallery by a class of its own, so that two features meet in no
/// file.
/// </summary>
static class Subsystems
{
    /// <summary>One of each class that implements an interface, in the order of their names.</summary>
    public static T[] CreateAll<T>() =>
        [
            .. typeof(Subsystems)
                .Assembly.GetTypes()
                .Where(type => type.IsClass && type.IsAssignableTo(typeof(T)))
                .OrderBy(type => type.Name, StringComparer.Ordinal)
                .Select(type => (T)Activator.CreateInstance(type)),
        ];
}
