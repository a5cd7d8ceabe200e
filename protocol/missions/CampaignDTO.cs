namespace Korvo.Game.DTO;

public sealed class CampaignDTO
{
    public string Id,
        Name,
        Description,
        Image,
        Type;
    public List<ShortItemDto> Requirements,
        Price,
        Reward;
    public List<string> Missions;
}

public sealed class PlayerCampaignDTO
{
    public string Id,
        Status;
    public int CurrentStep;
    public List<string> Missions;
}
