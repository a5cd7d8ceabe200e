namespace Korvo.Game.DTO;

/// <summary>A reward that the server grants unasked.</summary>
public sealed class RewardDto
{
    public BaseRewardContainer RewardContainer;

    /// <summary>The key of its headline, where the usual one would not say what has happened.</summary>
    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)]
    public string Caption;
}
