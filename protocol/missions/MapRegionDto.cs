namespace Korvo.Game.DTO;

/// <summary>A region of the campaign map.</summary>
public sealed class MapRegionDto
{
    public string Id;
    public string Name;
    public string Description;
    public string Icon;
    public string Image;
    public List<ShortItemDto> Requirements;
    public List<BattleCampaignClientView> Campaign;
}

/// <summary>A campaign: a chain of missions in a region.</summary>
public sealed class BattleCampaignClientView
{
    public string Id;
    public List<MissionDTO> MissionInfos;
    public int SortOrder;
    public bool ComingSoon;

    [JsonIgnore]
    public string VisualId => Id;
}
