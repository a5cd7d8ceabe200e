namespace Korvo.Remote;

/// <summary>Collects the reward for a finished season.</summary>
public sealed class TakeLadderRewardRequestDto : RemoteRequest
{
    public string LadderRewardId;
}
