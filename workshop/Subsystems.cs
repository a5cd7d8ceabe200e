namespace Korvo.Workshop;

/// <summary>
/// Finds the classes that each subsystem adds to saved games, consistency checks and the gallery. A new feature needs
/// no entry in a shared list.
/// </summary>
static class Subsystems
{
    /// <summary>Creates one object of each class that implements an interface, sorted by class name.</summary>
    public static T[] CreateImplementations<T>() =>
        [
            .. typeof(Subsystems)
                .Assembly.GetTypes()
                .Where(type => type.IsClass && type.IsAssignableTo(typeof(T)))
                .OrderBy(type => type.Name, StringComparer.Ordinal)
                .Select(type => (T)Activator.CreateInstance(type)),
        ];
}
