namespace Korvo.Engine;

using System.Xml.Linq;

/// <summary>What a template declares at its root: <c>parameters="text, icon, style=secondary"</c>.</summary>
public static class TemplateParameters
{
    /// <summary>Each name with its default, or null.</summary>
    public static IEnumerable<(string Name, string Default)> Of(XElement root) =>
        from declaration in ((string)root.Attribute("parameters") ?? "").Split(
            ',',
            StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries
        )
        let parts = declaration.Split('=', 2)
        select (parts[0], parts.ElementAtOrDefault(1));
}
