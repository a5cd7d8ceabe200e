namespace Korvo.Engine;

using System.Globalization;
using System.Reflection;

/// <summary>Calls the methods of clip events, on all components of an object that have a method of this name.</summary>
static class ClipEvents
{
    static readonly Dictionary<(Type, string), MethodInfo> Methods = [];

    /// <summary>
    /// Invokes the events after <paramref name="from"/> and up to <paramref name="to"/>. Both are seconds since the
    /// clip was started, also in later rounds of a loop.
    /// </summary>
    public static void InvokeEvents(AnimationClip clip, float from, float to, SceneObject target)
    {
        if (clip.Events.Length == 0 || to <= from)
            return;

        bool isRepeated = clip.Loops && clip.Length > 0;
        // After a long pause, each event of a loop is invoked once, not a hundred times.
        if (isRepeated && to - from > clip.Length)
            from = to - clip.Length;

        // At the start of the clip, "from" is negative, so that events at time 0 are invoked.
        float roundStart = isRepeated ? MathF.Floor(Math.Max(from, 0) / clip.Length) * clip.Length : 0;
        do
        {
            foreach (var e in clip.Events)
                if (roundStart + e.Time > from && roundStart + e.Time <= to)
                    InvokeEvent(target, e, clip);
            roundStart += clip.Length;
        } while (isRepeated && roundStart <= to);
    }

    static void InvokeEvent(SceneObject target, ClipEvent e, AnimationClip clip)
    {
        // An event can destroy the target.
        for (int i = 0; target && i < target.Components.Count; i++)
        {
            var component = target.Components[i];
            var method = FindMethod(component.GetType(), e.Method);
            if (method == null)
                continue;
            try
            {
                method.Invoke(component, ParseArguments(method, e.Argument));
            }
            catch (Exception error)
            {
                Faults.Report(
                    (error as TargetInvocationException)?.InnerException ?? error,
                    $"The event {e.Method} of the clip \"{clip}\" failed"
                );
            }
        }
    }

    static MethodInfo FindMethod(Type type, string name)
    {
        if (Methods.TryGetValue((type, name), out var cached))
            return cached;
        MethodInfo found = null;
        // Searches class by class, because a derived class does not list the private methods of its base classes.
        for (var t = type; t != typeof(Component) && t != null && found == null; t = t.BaseType)
            found = t.GetMethods(
                    BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
                )
                .FirstOrDefault(m => m.Name == name && m.GetParameters().Length <= 1); // An event has at most one.
        Methods[(type, name)] = found;
        return found;
    }

    /// <summary>The argument of an event is a text or a number; a missing number is 0.</summary>
    static object[] ParseArguments(MethodInfo method, string text)
    {
        if (method.GetParameters() is not [var parameter])
            return null; // The method has no parameters.
        var type = parameter.ParameterType;
        bool isMissingNumber = text is "" && type != typeof(string);
        string value = isMissingNumber ? "0" : text;
        return [Convert.ChangeType(value, type, CultureInfo.InvariantCulture)];
    }
}
