namespace Korvo.Engine;

/// <summary>
/// What can be destroyed while others still hold it. A destroyed object tests as absent:
/// <c>if (target)</c> is false for null and for destroyed objects alike.
/// </summary>
public abstract class EngineObject
{
    public bool IsAlive { get; private protected set; } = true;

    public static implicit operator bool(EngineObject o) => o is { IsAlive: true };

    /// <summary>The one rule for absence, for references of any type.</summary>
    public static bool Exists(object o) => o is EngineObject e ? e.IsAlive : o != null;
}

public static class EngineObjectExtensions
{
    /// <summary>Null for a destroyed object, so that <c>?.</c> and <c>??</c> can be used.</summary>
    public static T OrNull<T>(this T o)
        where T : EngineObject => o ? o : null;
}
