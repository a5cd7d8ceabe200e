namespace Korvo.Core.Signals;

using Korvo.Game.Player;

/// <summary>The player has selected a building, or none if it is null.</summary>
public sealed class BuildingClickSignal(CityHouse building) : IGameSignal
{
    public readonly CityHouse Building = building;
}
