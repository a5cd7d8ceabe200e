/*
 * Separates the description of a campaign from a player's state in it; both list missions as
 * strings, not as MissionDTO objects.
 */
namespace Korvo.Game.DTO;

public sealed class CampaignDTO
{
    public string Id;
    public string Name;
    public string Description;
    public string Image;
    public string Type;
    public List<ShortItemDto> Requirements;
    public List<ShortItemDto> Price;
    public List<ShortItemDto> Reward;
    public List<string> Missions;
}

public sealed class PlayerCampaignDTO
{
    public string Id;
    public string Status;
    public int CurrentStep;
    public List<string> Missions;
}
