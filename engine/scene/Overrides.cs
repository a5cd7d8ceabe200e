namespace Korvo.Engine;

using System.Reflection;

/// <summary>Checks whether a class overrides a hook of <see cref="Component"/>.</summary>
static class Overrides
{
    public static bool Method(Type type, string name) =>
        type.GetMethod(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, []).DeclaringType
        != typeof(Component);
}
