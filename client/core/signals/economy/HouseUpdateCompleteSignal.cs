namespace Korvo.Core.Signals;

/// <summary>A building was upgraded.</summary>
/// <param name="toHouseId">The id of the building on its new level.</param>
public sealed class HouseUpdateCompleteSignal(string toHouseId) : IGameSignal
{
    public readonly string ToHouseId = toHouseId;
}
