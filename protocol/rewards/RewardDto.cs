namespace Korvo.Game.DTO;

/// <summary>A reward that the server sends without a request.</summary>
public sealed class RewardDto
{
    public BaseRewardContainer RewardContainer;

    /// <summary>The key of the headline. Null for the usual one.</summary>
    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)]
    public string Caption;
}
