namespace Korvo.Core.Signals;

/// <summary>A building has become this one.</summary>
public sealed class HouseUpdateCompleteSignal(string toHouseId) : IGameSignal
{
    public readonly string ToHouseId = toHouseId;
}
