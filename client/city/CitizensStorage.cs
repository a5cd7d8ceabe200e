namespace Citizens;

/// <summary>The citizens who walk the streets.</summary>
public sealed class CitizensStorage(CitizenUnit.Factory citizenFactory)
{
    public event Action OnCitizensUpdate;

    public List<CitizenUnit> Citizens { get; private set; } = [];

    public void UpdateCitizens(List<CitizetDto> citizens)
    {
        Citizens = citizens?.ConvertAll(citizen => citizenFactory.Create(citizen)) ?? [];
        OnCitizensUpdate?.Invoke();
    }
}
