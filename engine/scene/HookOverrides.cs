namespace Korvo.Engine;

using System.Reflection;

/// <summary>Checks whether a class overrides a hook of <see cref="Component"/>.</summary>
static class HookOverrides
{
    public static bool IsOverridden(Type type, string name) =>
        type.GetMethod(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, []).DeclaringType
        != typeof(Component);
}
