namespace Citizens;

/// <summary>The citizens who walk the streets.</summary>
public sealed class CitizensStorage
{
    public List<CitizetDto> Citizens { get; private set; } = [];

    public void UpdateCitizens(List<CitizetDto> citizens) => Citizens = citizens ?? [];
}
