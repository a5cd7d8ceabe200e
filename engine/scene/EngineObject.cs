namespace Korvo.Engine;

/// <summary>
/// An object that can be destroyed while there are still references to it. <c>if (target)</c> is false for null and for
/// destroyed objects.
/// </summary>
public abstract class EngineObject
{
    public bool IsAlive { get; private protected set; } = true;

    public static implicit operator bool(EngineObject o) => o is { IsAlive: true };

    /// <summary>
    /// False for null and for destroyed objects. Works for references of any type, such as interfaces.
    /// </summary>
    public static bool Exists(object o) => o is EngineObject e ? e.IsAlive : o != null;
}

public static class EngineObjectExtensions
{
    /// <summary>Returns null for a destroyed object, so that <c>?.</c> and <c>??</c> can be used.</summary>
    public static T OrNull<T>(this T o)
        where T : EngineObject => o ? o : null;
}
