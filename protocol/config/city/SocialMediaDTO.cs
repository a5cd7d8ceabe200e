namespace Korvo.Game.DTO;

/// <summary>A page of the game in a social network, and the reward for opening it.</summary>
public sealed class SocialMediaDTO
{
    public string Id;
    public string Icon;
    public string GroupId;
    public string Url;
    public List<ShortItemDto> Reward = [];
}
