namespace Korvo.Remote;

/// <summary>Researches the next level of a technology.</summary>
public sealed class TechnologyLevelupRequestDto : RemoteRequest
{
    public string TechId;
    public int Level;
}

public sealed class TechnologyLevelupResultModel : RemoteModel
{
    public string TechnologyId;
}
