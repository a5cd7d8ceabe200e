namespace Korvo.Core.Signals;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>A building was added to the city. Its sounds come from its position.</summary>
public sealed class SetBuildingAudioSignal(CityHouse building, Transform transform) : IGameSignal
{
    public readonly CityHouse Building = building;
    public readonly Transform Transform = transform;
}
