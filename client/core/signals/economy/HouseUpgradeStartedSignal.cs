namespace Korvo.Core.Signals;

/// <summary>A building is being upgraded to this one.</summary>
public sealed class HouseUpgradeStartedSignal(string toHouseId) : IGameSignal
{
    public readonly string ToHouseId = toHouseId;
}
