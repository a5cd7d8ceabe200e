namespace Korvo.Game.DTO;

/// <summary>A page elsewhere that rewards players for following it.</summary>
public sealed class SocialMediaDTO
{
    public string Id;
    public string Icon;
    public string GroupId;
    public string Url;
    public List<ShortItemDto> Reward = [];
}
