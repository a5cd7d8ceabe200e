namespace Korvo.Engine;

/// <summary>An entry of a node. Starts its work, which completes at once or takes several frames.</summary>
public sealed class StepEntry
{
    internal string Key { get; init; }

    /// <summary>Does the work, and returns the exit where the script continues. Null stops the steps.</summary>
    internal Func<Flow, StepExit> Action { get; init; }

    /// <summary>
    /// Yields null to wait for the next frame, a <see cref="YieldInstruction"/> to wait for a condition, or the exit
    /// where the script continues.
    /// </summary>
    internal Func<Flow, IEnumerator<object>> Routine { get; init; }
}

/// <summary>An exit of a node, connected to the next step.</summary>
public sealed class StepExit
{
    internal string Key { get; init; }
    internal StepEntry Target { get; set; }
}

/// <summary>A value that a node needs. It is written in the script, or read from another node.</summary>
public class ValueInput(string key, Type type, object value)
{
    internal string Key => key;
    internal Type Type => type;

    /// <summary>The value if no other node is connected.</summary>
    internal object Default { get; set; } = value;
    internal ValueOutput Source { get; set; }

    public bool IsConnected => Source != null;

    internal object GetValue(Flow flow) => Source == null ? Default : ConvertTo(Source.Read(flow), type);

    /// <summary>
    /// Whether an output can be connected to an input of another type. A scene object can be connected where one of its
    /// components is expected, and the other way round.
    /// </summary>
    internal static bool CanConvert(Type from, Type to) =>
        to.IsAssignableFrom(from) || from == typeof(object) || IsPartOfScene(from) && IsPartOfScene(to);

    static bool IsPartOfScene(Type type) => type.IsAssignableTo(typeof(EngineObject));

    /// <summary>Returns null if the object does not have the component.</summary>
    static object ConvertTo(object value, Type type)
    {
        if (value == null || type.IsInstanceOfType(value))
            return value;

        var sceneObject = value as SceneObject ?? (value as Component)?.Object;
        if (sceneObject != null && type == typeof(SceneObject))
            return sceneObject;
        if (sceneObject != null && type.IsAssignableTo(typeof(Component)))
            return sceneObject.GetComponent(type);
        throw new InvalidCastException($"{value.GetType().Name} cannot be converted to {type.Name}");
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
