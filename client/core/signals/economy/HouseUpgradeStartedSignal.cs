namespace Korvo.Core.Signals;

/// <summary>The upgrade of a building has started.</summary>
/// <param name="toHouseId">The id of the building on its next level.</param>
public sealed class HouseUpgradeStartedSignal(string toHouseId) : IGameSignal
{
    public readonly string ToHouseId = toHouseId;
}
