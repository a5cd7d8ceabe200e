namespace Korvo.Core.Signals;

/// <summary>Sets the volume of the city's sounds for the current screen.</summary>
public sealed class SetCitySoundStatusSignal(CitySoundsStatus citySoundsStatus) : IGameSignal
{
    public readonly CitySoundsStatus CitySoundsStatus = citySoundsStatus;
}
