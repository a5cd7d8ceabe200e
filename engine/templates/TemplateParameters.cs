namespace Korvo.Engine;

using System.Xml.Linq;

/// <summary>What a template declares at its root: <c>parameters="text, icon, style=secondary"</c>.</summary>
public static class TemplateParameters
{
    /// <summary>Each name with its default, or null.</summary>
    public static IEnumerable<(string Name, string Default)> Of(XElement root)
    {
        string all = (string)root.Attribute("parameters") ?? "";
        foreach (string one in all.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            var parts = one.Split('=', 2);
            yield return (parts[0], parts.ElementAtOrDefault(1));
        }
    }
}
