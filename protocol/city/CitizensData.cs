namespace Citizens;

/// <summary>The citizens who are in the streets now.</summary>
public sealed class CitizensData
{
    public List<CitizetDto> Citizens;
}

public sealed class CitizetDto
{
    public string Id;
    public string VisualId;
}
