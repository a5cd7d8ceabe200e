namespace Korvo.Social;

using Korvo.Remote;

/// <summary>What members of the player's clan ask each other for.</summary>
public sealed class AidRequestsConroller
{
    AidRequestsDto _data = new();

    /// <summary>What the player has earned by giving.</summary>
    public long GainedHonorPoints => _data.GainedHonorPoints;

    public void UpdateData(AidRequestsDto data) => _data = data;
}
