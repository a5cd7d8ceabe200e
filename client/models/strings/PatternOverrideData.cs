namespace Korvo.Settings.Models;

/// <summary>Replaces the pattern of a shield.</summary>
public sealed class PatternOverrideData
{
    public string ModelName;
    public string PatternId;
}
