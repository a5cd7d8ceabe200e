namespace Korvo.Engine;

using System.Xml.Linq;

/// <summary>Parses the parameters that a template declares: <c>parameters="text, icon, style=secondary"</c>.</summary>
public static class TemplateParameters
{
    /// <summary>Returns the names with their default values. The default is null if there is none.</summary>
    public static IEnumerable<(string Name, string Default)> Parse(XElement root)
    {
        string all = (string)root.Attribute("parameters") ?? "";
        foreach (string one in all.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            var parts = one.Split('=', 2);
            yield return (parts[0], parts.ElementAtOrDefault(1));
        }
    }
}
