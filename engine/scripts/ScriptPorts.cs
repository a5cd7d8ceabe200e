namespace Korvo.Engine;

/// <summary>
/// Where a node can be entered: it does its work at once, or as a routine that goes on across frames.
/// </summary>
public sealed class ControlInput
{
    internal string Key { get; init; }

    /// <summary>Does the work, and says where the script goes on; null if nowhere.</summary>
    internal Func<Flow, ControlOutput> Action { get; init; }

    /// <summary>
    /// Yields null to wait for the next frame, or what it waits for; the output that it yields is where the script goes
    /// on.
    /// </summary>
    internal Func<Flow, IEnumerator<object>> Routine { get; init; }
}

/// <summary>Where the script goes on after a node.</summary>
public sealed class ControlOutput
{
    internal string Key { get; init; }
    internal ControlInput Target { get; set; }
}

/// <summary>
/// A value that a node reads: what the script has written there, or what another node gives when it is asked.
/// </summary>
public class ValueInput(string key, Type type, object value)
{
    internal string Key => key;
    internal Type Type => type;

    /// <summary>What holds while nothing is connected.</summary>
    internal object Default { get; set; } = value;
    internal ValueOutput Source { get; set; }

    public bool IsConnected => Source != null;

    internal object Read(Flow flow) => Source == null ? Default : Fit(Source.Read(flow), type);

    /// <summary>
    /// Whether what is one can be given where the other is asked for: an object stands for its components, and they for
    /// it.
    /// </summary>
    internal static bool Fits(Type given, Type asked) =>
        asked.IsAssignableFrom(given) || given == typeof(object) || IsPartOfScene(given) && IsPartOfScene(asked);

    static bool IsPartOfScene(Type type) => type.IsAssignableTo(typeof(EngineObject));

    static object Fit(object given, Type asked)
    {
        if (given == null || asked.IsInstanceOfType(given))
            return given;
        var place = given as SceneObject ?? (given as Component)?.Object;
        if (place != null && asked == typeof(SceneObject))
            return place;
        if (place != null && asked.IsAssignableTo(typeof(Component)))
            return place.Get(asked);
        throw new InvalidCastException($"A {given.GetType().Name} is no {asked.Name}");
    }
}

/// <inheritdoc/>
public sealed class ValueInput<T>(string key, T value) : ValueInput(key, typeof(T), value);

/// <summary>A value that a node gives, computed anew each time it is asked for.</summary>
public sealed class ValueOutput
{
    internal string Key { get; init; }
    internal Type Type { get; init; }
    internal Func<Flow, object> Read { get; init; }
}
