namespace Korvo.Remote;

/// <summary>Takes the reward of a finished season.</summary>
public sealed class TakeLadderRewardRequestDto : RemoteRequest
{
    public string LadderRewardId;
}
