namespace Korvo.Core.Signals;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>A building stands in the city and can be heard from there.</summary>
public sealed class SetBuildingAudioSignal(CityHouse building, Transform transform) : IGameSignal
{
    public readonly CityHouse Building = building;
    public readonly Transform Transform = transform;
}
