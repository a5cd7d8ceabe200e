namespace Korvo.Core.Signals;

using Korvo.Game.Player;

/// <summary>The player looks at a building; null when he turns away.</summary>
public sealed class BuildingClickSignal(CityHouse building) : IGameSignal
{
    public readonly CityHouse Building = building;
}
