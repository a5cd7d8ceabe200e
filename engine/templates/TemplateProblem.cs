namespace Korvo.Engine;

using System.Xml;
using System.Xml.Linq;

/// <summary>An error in a template, graph or script, and its position.</summary>
public sealed record TemplateProblem(string File, int Line, string Message)
{
    internal static TemplateProblem Create(string file, XObject source, string message) =>
        new(file, ((IXmlLineInfo)source).LineNumber, message);

    public override string ToString() => $"{File}:{Line}: {Message}";
}
