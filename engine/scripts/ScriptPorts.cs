namespace Korvo.Engine;

/// <summary>Starts the work of a node, which completes at once or takes several frames.</summary>
public sealed class ControlInput
{
    internal string Key { get; init; }

    /// <summary>Does the work, and returns the output where the script continues. Null stops the steps.</summary>
    internal Func<Flow, ControlOutput> Action { get; init; }

    /// <summary>
    /// Yields null to wait for the next frame, a <see cref="YieldInstruction"/> to wait for a condition, or the output
    /// where the script continues.
    /// </summary>
    internal Func<Flow, IEnumerator<object>> Routine { get; init; }
}

/// <summary>An exit of a node, connected to the next step.</summary>
public sealed class ControlOutput
{
    internal string Key { get; init; }
    internal ControlInput Target { get; set; }
}

/// <summary>A parameter of a node. Its value is written in the script, or read from another node.</summary>
public class ValueInput(string key, Type type, object value)
{
    internal string Key => key;
    internal Type Type => type;

    /// <summary>The value if no other node is connected.</summary>
    internal object Default { get; set; } = value;
    internal ValueOutput Source { get; set; }

    public bool IsConnected => Source != null;

    internal object Read(Flow flow) => Source == null ? Default : Fit(Source.Read(flow), type);

    /// <summary>
    /// Whether an output can be connected to an input of another type. A scene object can be connected where one of its
    /// components is expected, and the other way round.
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

/// <summary>A result of a node. It is computed each time it is read.</summary>
public sealed class ValueOutput
{
    internal string Key { get; init; }
    internal Type Type { get; init; }
    internal Func<Flow, object> Read { get; init; }
}
