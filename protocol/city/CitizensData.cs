namespace Citizens;

/// <summary>The citizens who walk the streets.</summary>
public sealed class CitizensData
{
    public List<CitizetDto> Citizens;
}

public sealed class CitizetDto
{
    public string Id;
    public string VisualId;
}
