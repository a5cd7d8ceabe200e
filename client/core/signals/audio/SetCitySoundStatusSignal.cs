namespace Korvo.Core.Signals;

/// <summary>How loud the city's own sounds are under the present screen.</summary>
public sealed class SetCitySoundStatusSignal(CitySoundsStatus citySoundsStatus) : IGameSignal
{
    public readonly CitySoundsStatus CitySoundsStatus = citySoundsStatus;
}
