namespace Korvo.Settings.Models;

/// <summary>A shield with a pattern of its own.</summary>
public sealed class PatternOverrideData
{
    public string ModelName;
    public string PatternId;
}
